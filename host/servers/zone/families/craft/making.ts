/*
 * Makes items by recipe: the player must be alive and know the craft, and the named slots must
 * hold what the recipe asks. Matching only reads the bag and returns a plan of which items pay and
 * how much each slot loses. The handler refuses on any doubt, then rolls, and only after that
 * spends the protection or the planned amounts. The client gets the result together with a marker
 * for each slot it sent. A second handler passes a finished change on to other players.
 */
import type { Bag } from '#host/servers/Bag';
import { skillCells } from '#host/servers/data/rows';
import { isBagSlot, makeItem } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { CraftData } from '#src/gamedata/craft/CraftData';
import { craftChance, crafterOf } from '#src/gamedata/craft/craftChance';
import type { CraftMatch, CraftRecipe } from '#src/gamedata/craft/types';
import { SKILL_ACTION_TYPE } from '#src/gamedata/skills/skillRules';
import { SKILL } from '#src/loaders/columns';
import * as packets from '#src/net/packets/game/craft';
import { encodePackedItem } from '#src/net/packets/values/packedItem';
import { tellSlots } from '../../rules/belongings';
import { noteDeed } from '../../rules/character/achievements';
import type { Player, ZoneFamily } from '../../types';
import { isLucky } from './outcomes';

/**
 * One and the same skill has to open a craft window, belong to the recipe's craft and reach its
 * level. For a recipe of level 3, a fitting skill of level 2 isn't enough.
 */
const knows = ({ character }: Player, { craftSkill, craftLevel }: CraftRecipe): boolean =>
  character.skills.skills.some(({ skillIdx }) => {
    const cells = skillCells(skillIdx);
    const isCraft = cells[SKILL.TYPE] === SKILL_ACTION_TYPE.CREATE_WINDOW && cells[SKILL.CRAFT_ID] === craftSkill;
    return isCraft && cells[SKILL.LEVEL] >= craftLevel;
  });

/** What the named slots pay of a recipe, and how much that takes of each; nothing unless they pay for all. */
function match(bag: Bag, recipe: CraftRecipe, slots: readonly number[]) {
  const matches: CraftMatch[] = [];
  const spent = new Map<number, number>();
  for (const ingredient of CraftData.ingredientsOf(recipe)) {
    const slot = slots[ingredient.slotIndex];
    const item = isBagSlot(slot) ? bag.at(slot) : null;
    // Adds up what earlier ingredients already claim from the same slot. If two of them name a
    // stack of 4 and need 3 and 2, the first passes and the second fails at 5. Checked one by one,
    // both would pass.
    const amount = (spent.get(slot) ?? 0) + ingredient.amount;
    if (!item || item.quantity < amount || !CraftData.itemQualifies(ingredient, item)) return null;
    spent.set(slot, amount);
    matches.push({ ingredient, item });
  }
  // A recipe without ingredients gives null, so that it can't be made for nothing.
  return matches.length > 0 ? { matches, spent } : null;
}

/**
 * The right item number alone isn't enough: numbers repeat between item types, so the type is
 * compared too.
 */
function isProtection(bag: Bag, slot: number, { itemType, itemNo }: CraftRecipe): boolean {
  const item = bag.at(slot);
  return item?.itemType === ITEMTYPE.NATURAL && item.itemNo === CraftData.protectionItemFor(itemType, itemNo);
}

/** Making things by their recipes. */
export const making: ZoneFamily = {
  answers: [
    serve(packets.craft, (player, { itemType, itemNo, slots, protectSlot = 0 }) => {
      const { bag } = player.character;
      const refuse = (code: number) => player.push(packets.modificationNews, { objectIdx: player.objectIdx, code });
      const recipe = CraftData.getCraftableList().find((each) => each.itemType === itemType && each.itemNo === itemNo);
      if (player.hp <= 0) return refuse(codes.CRAFT_STATUS_NOT_ENOUGH_RESOURCE);
      // Stands before the look at the materials, so a player without the skill hears NO_SKILL even
      // with empty slots.
      if (!recipe || !knows(player, recipe)) return refuse(codes.CRAFT_STATUS_NO_SKILL);

      const made = makeItem(itemType, itemNo);
      const paid = match(bag, recipe, slots);
      // One who counts on a protection that isn't there must not lose the materials.
      const isAsMeant = protectSlot === 0 || isProtection(bag, protectSlot, recipe);
      if (!made || !paid || !isAsMeant) return refuse(codes.CRAFT_STATUS_BAD_MATERIALS);
      // A stack that is used up whole leaves its slot to the new item: 3 out of 3 does, 3 out of 7
      // doesn't. The room is looked for only in the second case.
      const freesSlot = [...paid.spent].some(([slot, amount]) => bag.at(slot)!.quantity === amount);
      if (!freesSlot && !bag.hasRoomFor(made)) return refuse(codes.CRAFT_STATUS_BAD_MATERIALS);

      // The last refusal lies behind, so from here the try costs something. The chance is worked
      // out while the matched items are still in the bag.
      const succeeds = isLucky(player, craftChance(crafterOf(player.reckoned.stats), recipe, paid.matches));
      // Success skips the take, so the protection survives it. With protectSlot 0 this relies on
      // the take giving null, or a failure would cost no materials.
      const isSaved = !succeeds && bag.take(protectSlot) !== null;
      if (!isSaved) for (const [slot, amount] of paid.spent) bag.take(slot, amount);
      const newSlot = succeeds ? bag.add(made) : 0;
      // Read after the add; after a failure newSlot is 0 and stands for no item.
      const [head, data] = encodePackedItem(bag.at(newSlot));
      const burned = isSaved ? [] : paid.matches.map(({ ingredient }) => ingredient.slotIndex);
      // Marks by position in the request. A recipe that uses the first two of four slots gives
      // their two slot numbers and then twice kept; a saved failure gives kept throughout.
      const markers = slots.map((slot, i) => (burned.includes(i) ? slot : packets.MATERIAL_KEPT));
      player.push(packets.craftResult, { result: succeeds ? 0 : 1, newSlot, markers, head, data });
      tellSlots(player, ...paid.spent.keys(), protectSlot, newSlot);
      if (succeeds) noteDeed(player, 'crafts');
    }),

    serve(packets.modificationDone, (player, { payload }) =>
      player.tellOthers(packets.modificationNews, { objectIdx: player.objectIdx, payload }),
    ),
  ],
};
