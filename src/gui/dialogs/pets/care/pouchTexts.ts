/*
 * Chooses the pouch's wording from the shared `Pet` state, without changing it. The hints are
 * tried in order and the first that fits wins, so the order of the tests is part of their meaning.
 */
import { HOLD_HOURS } from '#src/gamedata/pets/petAbilities';

/** Whether loot would go into the pouch, and finds no room there. */
export function isPouchFull(): boolean {
  // A pet that claims by itself and has no `store` never fills the pouch, however much lies in it.
  const fillsPouch = Pet.lootCan !== 0 && (!Pet.autoClaim || Pet.store);
  return fillsPouch && Pet.storage > 0 && Pet.bagUsed() >= Pet.storage;
}

/**
 * Held items come before a full pouch, because they can be lost.
 */
export function pouchHint(): string {
  if (Pet.isPouchEmpty()) return emptyHint();
  if (Pet.hasHeld()) return 'Held items disappear when their timer runs out. Make room in your bag and Claim them.';
  if (isPouchFull()) return 'Full -- your pet has stopped collecting items.';
  return Pet.claimWait ? 'Claim takes everything that fits.' : 'Click an item to take it, or Claim for all.';
}

function emptyHint(): string {
  if (!Pet.lootCan) return `${Pet.getColour()?.name ?? 'This'} Divud does not collect loot.`;
  if (!Pet.autoClaim) return Pet.autoLoot ? 'Empty. Your pet collects while it is out.' : 'Empty. Auto-loot is off.';
  if (Pet.hold) {
    return `Loot goes into your bag. When your bag is full it is held here for ${HOLD_HOURS} hour, then disappears.`;
  }
  return Pet.store ? 'Loot goes into your bag, and here when your bag is full.' : 'Loot goes straight into your bag.';
}

/**
 * Minutes round up: 601 seconds give "11m", 600 give "10m", and 59 give "59s".
 */
export const holdText = (seconds: number): string => (seconds >= 60 ? `${Math.ceil(seconds / 60)}m` : `${seconds}s`);
