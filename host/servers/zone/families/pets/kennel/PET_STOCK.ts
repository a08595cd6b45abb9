/*
 * Builds the pet vendor's two price lists: pets with their abilities, and costumes. A pet's row
 * starts from the defaults of a tier and overrides what differs, so the spread has to come first
 * in it. The pet's number follows from its place in the list, so a row put in or moved renumbers
 * those behind it.
 */
import { PetItems } from '#src/gamedata/pets/PetItems';
import type { CostumeOffer, PetOffer } from '#src/gamedata/pets/PetShop';
import { FLAGS, LOOT } from '#src/gamedata/pets/petAbilities';
import { NPC_FIRST } from '#src/gamedata/pets/petKinds';

const { RUZE, GEAR, MATS, CONS, GEMS, ALL } = LOOT;
const { SMART, AUTOCLAIM, STORE, HOLD } = FLAGS;

/**
 * Has no `loot`, so a row built on it must name its own. `storage` counts slots, `claimWait` is in
 * seconds.
 */
const BASIC = { tier: 1, flags: 0, rangeMult: 1, storage: 12, claimWait: 0, ruze: 0, rp: 0, diamonds: 0 };
const ADVANCED = { ...BASIC, tier: 2, loot: ALL, storage: 24 };
const HIGH = { ...ADVANCED, tier: 3, rangeMult: 2, storage: 36 };

/** What each colour does and costs, in the order of the colours. A newcomer can afford the first five. */
export const PET_STOCK: readonly PetOffer[] = [
  { ...BASIC, loot: RUZE | MATS, ruze: 1000 },
  { ...BASIC, loot: RUZE | GEAR, ruze: 1000 },
  { ...BASIC, loot: ALL, claimWait: 120, ruze: 2000 },
  { ...BASIC, loot: 0, storage: 0, ruze: 250 },
  { ...BASIC, loot: MATS | CONS | GEMS, ruze: 1250 },
  { ...ADVANCED, claimWait: 3600, ruze: 20_000 },
  { ...ADVANCED, ruze: 2000, rp: 50 },
  { ...ADVANCED, flags: AUTOCLAIM, rp: 150, diamonds: 50 },
  { ...ADVANCED, flags: SMART, rp: 150, diamonds: 50 },
  { ...ADVANCED, rangeMult: 2, rp: 200, diamonds: 60 },
  { ...HIGH, flags: SMART | AUTOCLAIM | STORE, diamonds: 150 },
  { ...HIGH, flags: AUTOCLAIM | STORE, diamonds: 120 },
  { ...HIGH, flags: AUTOCLAIM | STORE | HOLD, diamonds: 90 },
  { ...HIGH, flags: SMART, rangeMult: 3, diamonds: 100 },
].map((offer, i) => ({ ...offer, npcIdx: NPC_FIRST + i }));

/**
 * Numbers run on from the accessories to the clothes without a gap. The first ACCE_COUNT entries
 * cost 15, the rest 25.
 */
export const COSTUME_STOCK: readonly CostumeOffer[] = Array.from(
  { length: PetItems.ACCE_COUNT + PetItems.CLOTH_COUNT },
  (_, i) => ({ itemNo: PetItems.ACCE_FIRST + i, diamonds: i < PetItems.ACCE_COUNT ? 15 : 25 }),
);
