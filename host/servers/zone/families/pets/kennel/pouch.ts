/** Where a pet puts what it fetches, and how its owner gets it. */

import { canGrow } from '#host/servers/Bag';
import { giveItem, giveMoney } from '#host/servers/zone/rules/belongings';
import { notice } from '#host/servers/zone/rules/notices';
import type { Drop, Player } from '#host/servers/zone/types';
import { ITEMTYPE } from '#src/constants/items';
import { FLAGS, HOLD_SECS, LOOT } from '#src/gamedata/pets/petAbilities';
import { petPouch, petPouchSlot } from '#src/net/packets/game/pets/pets';
import { isMoney } from '#src/net/packets/values/foundItem';
import { type Item, isStackable } from '#src/net/packets/values/packedItem';
import { type Kennel, kennelOf, secondsUntil } from './Kennel';

/** All else counts as equipment. */
const LOOT_BITS: Readonly<Record<number, number>> = {
  [ITEMTYPE.USE]: LOOT.CONS,
  [ITEMTYPE.GEM]: LOOT.GEMS,
  [ITEMTYPE.NATURAL]: LOOT.MATS,
};

/**
 * Without an active pet the flags count as 0, so the answer is false.
 */
const can = ({ active }: Kennel, flag: number): boolean => ((active?.kind.flags ?? 0) & flag) !== 0;

/**
 * The owner's filter narrows the loot of a SMART pet and is ignored for others. Being a mask, it
 * can't add a kind that the colour doesn't loot.
 */
const lootedNow = (kennel: Kennel): number =>
  (kennel.active?.kind.loot ?? 0) & (can(kennel, FLAGS.SMART) ? kennel.filter : LOOT.ALL);

/** -1 when the pouch takes no more of it. */
function slotFor(kennel: Kennel, item: Item): number {
  // Such a pet delivers into the bag or not at all, so its slots don't count, even empty ones.
  if (can(kennel, FLAGS.AUTOCLAIM) && !can(kennel, FLAGS.STORE)) return -1;
  // The pouch belongs to the kennel, not to one pet. After a change to a pet with less storage,
  // higher slots stay filled and can be claimed, but nothing new goes there.
  const slots = Array.from({ length: kennel.active!.kind.storage }, (_, slotNo) => kennel.pouch.get(slotNo));
  const stack = slots.findIndex((held) => isStackable(item.itemType) && canGrow(held?.item ?? null, item));
  // With no stack to grow and no empty slot, `indexOf` gives the -1 that means full.
  return stack >= 0 ? stack : slots.indexOf(undefined);
}

/** Whether the pet would pick it up, and has a place for it. */
export function wants(player: Player, { item }: Drop): boolean {
  const kennel = kennelOf(player);
  // Driftwood is NATURAL and so MATS. A sword has no entry in the table and falls to GEAR, which a
  // pet looting RUZE | MATS leaves lying.
  const bit = isMoney(item) ? LOOT.RUZE : (LOOT_BITS[item.itemType] ?? LOOT.GEAR);
  if (!kennel.autoLoot || !(lootedNow(kennel) & bit)) return false;
  // Money takes no slot, so a full pouch doesn't stop it.
  if (isMoney(item)) return true;
  return (can(kennel, FLAGS.AUTOCLAIM) && player.character.bag.hasRoomFor(item)) || slotFor(kennel, item) >= 0;
}

/** Of something that it `wants`. */
export function stow(player: Player, { item }: Drop): void {
  // Call it right after `wants` has agreed, as PetBody does: the slot search below could otherwise
  // give -1, which would be stored as a slot.
  const kennel = kennelOf(player);
  if (isMoney(item)) {
    if (can(kennel, FLAGS.AUTOCLAIM)) giveMoney(player, item.money);
    else kennel.heldRuze += item.money;
    player.push(petPouchSlot, { heldRuze: kennel.heldRuze, pickedUp: { ruze: item.money } });
    return;
  }
  const news = { heldRuze: kennel.heldRuze, pickedUp: item };
  // When the bag refuses, the item goes on to the pouch.
  if (can(kennel, FLAGS.AUTOCLAIM) && giveItem(player, item)) {
    player.push(petPouchSlot, news);
    return;
  }
  const slotNo = slotFor(kennel, item);
  // A copy with the sum: 2 on top of a held 3 makes 5, and an empty slot counts as 0.
  const stack = { ...item, quantity: item.quantity + (kennel.pouch.get(slotNo)?.item.quantity ?? 0) };
  const holdRemain = can(kennel, FLAGS.HOLD) ? HOLD_SECS : 0;
  // 0 means no deadline. The entry is replaced whole, so adding to a stack also sets its deadline
  // anew, by the abilities of the pet that is active now.
  kennel.pouch.set(slotNo, { item: stack, until: holdRemain && player.zones.now + holdRemain * 1000 });
  player.push(petPouchSlot, { ...news, slotNo, item: stack, holdRemain });
}

/** One slot, or all with the money. While a wait runs, only held items come out. */
export function claim(player: Player, onlySlot?: number): void {
  const kennel = kennelOf(player);
  const isDue = player.zones.isOver(kennel.nextClaimAt);
  let tookAny = false;
  let lacksRoom = false;
  for (const [slotNo, { item, until }] of kennel.pouch) {
    // `??` and not `||`, since slot 0 is a valid choice. A nonzero `until` marks a held item.
    if ((onlySlot ?? slotNo) !== slotNo || !(isDue || until)) continue;
    if (!giveItem(player, item)) {
      lacksRoom = true;
      // Goes on, because a later item may still fit, for instance onto a stack in the bag.
      continue;
    }
    kennel.pouch.delete(slotNo);
    // Held items don't start a new wait, or taking one would put off the claim of all the others.
    tookAny ||= until === 0;
  }
  if (isDue && onlySlot === undefined && kennel.heldRuze > 0) {
    giveMoney(player, kennel.heldRuze);
    kennel.heldRuze = 0;
    tookAny = true;
  }
  // The wait is that of the pet active now: 120 seconds become 120,000 ms, and 0 makes the next
  // claim due at once.
  if (tookAny) kennel.nextClaimAt = player.zones.now + (kennel.active?.kind.claimWait ?? 0) * 1000;
  if (lacksRoom) notice(player, 'Your bag is full. Your pet keeps what does not fit.');
  tellPouch(player);
}

/**
 * Runs on every tick for players in a zone. Entries with `until` 0 have no deadline and stay.
 */
export function loseOverdue(player: Player): void {
  const { pouch, heldRuze } = kennelOf(player);
  for (const [slotNo, { until }] of pouch) {
    if (until === 0 || until > player.zones.now) continue;
    pouch.delete(slotNo);
    player.push(petPouchSlot, { slotNo, heldRuze });
  }
}

export function tellPouch(player: Player): void {
  const kennel = kennelOf(player);
  const { active, autoLoot, heldRuze, nextClaimAt } = kennel;
  const filled = [...kennel.pouch].map(([slotNo, { item, until }]) => ({ slotNo, item, until }));
  // Only slots with a deadline are listed, each with the seconds it has left.
  const held = filled.filter(({ until }) => until).map(({ slotNo, until }) => [slotNo, secondsUntil(player, until)]);
  player.push(petPouch, {
    ...active?.kind,
    autoLoot,
    lootCan: active?.kind.loot,
    lootActive: lootedNow(kennel),
    smart: can(kennel, FLAGS.SMART),
    autoClaim: can(kennel, FLAGS.AUTOCLAIM),
    store: can(kennel, FLAGS.STORE),
    hold: can(kennel, FLAGS.HOLD),
    heldRuze,
    claimRemain: secondsUntil(player, nextClaimAt),
    slots: filled,
    holdRemain: Object.fromEntries(held),
  });
}
