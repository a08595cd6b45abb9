/*
 * Builds small player objects through whose eyes the tooltips are judged: level, job, gender, one
 * weapon, some skills and a monster as target. TooltipsState calls an entry of READERS when it is
 * chosen and puts the result in the global MC, so each choice starts from a fresh player.
 */
import { INVEQUIPIDX, ITEMLOC, ITEMTYPE } from '#src/constants/items';
import { InventoryData } from '#src/gamedata/bag/InventoryData';
import { McStats } from '#src/gamedata/character/McStats';
import { NpcStats } from '#src/gamedata/character/NpcStats';
import { SkillData } from '#src/gamedata/skills/SkillData';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { EventEmitter } from '#src/util/EventEmitter';

const FIRST_MONSTER = 1;

/** As much of a player as tooltips judge by, with a monster selected. */
function reader(who: Pick<MyCharacter, 'level' | 'job' | 'gender'>, weapon: number, learned: number[]): MyCharacter {
  const inventory = new InventoryData();
  // Location and slot together mark the weapon as worn in the hand, not merely carried in the bag.
  const held = { location: ITEMLOC.EQUIPPED_EQUIP, slotNo: INVEQUIPIDX.WEAPON };
  inventory.setItems([{ ...held, itemType: ITEMTYPE.WEAPON, itemNo: weapon } as PlacedItem]);
  const skills = new SkillData();
  // The skills take their slots from their order in the list: [501, 921, 986] fill 0, 1 and 2.
  skills.setSkills(learned.map((skillIdx, slot) => ({ slot, skillIdx, expireSec: 0 })));
  const monster = new NpcStats({}, FIRST_MONSTER);
  const target = { object: { name: monster.data[0], stats: monster } };
  // The stats are missing at first, because McStats wants the player itself. They are joined on in
  // the last step.
  const player = Object.assign(new EventEmitter(), who, { union: 0, skillPoints: 1, inventory, skills, target });
  // Level 7 gives 24 points and level 20 gives 50, used alike for str, int and cha.
  const points = 10 + 2 * who.level;
  const stats = Object.assign(new McStats(player), {
    str: points,
    dex: 15,
    int: points,
    con: 15,
    cha: points,
    sen: 10,
  });
  // The cast goes through unknown because this object has just a part of what MyCharacter
  // declares. A tooltip that reads another member finds undefined.
  return Object.assign(player, { stats }) as unknown as MyCharacter;
}

/** Through whose eyes the things are seen. */
export const READERS: Readonly<Record<string, () => MyCharacter | null>> = {
  'Soldier, level 7': () => reader({ level: 7, job: 111, gender: 0 }, 1, [201]),
  'Muse, level 20': () => reader({ level: 20, job: 211, gender: 1 }, 8, [501, 921, 986]),
  Nobody: () => null,
};
