import type { ZoneEvents } from '../../helpers/dispatch/types';
import type { Item } from '../../net/packets/values/packedItem';
import type { MobObject } from '../../objects/MobObject';
import { EventEmitter } from '../../util/EventEmitter';
import * as abilities from './petAbilities';
import * as kinds from './petKinds';

type State = ZoneEvents['pet_state'];
export type RosterEntry = State['roster'][number];
export type ExploreResult = Record<'itemType' | 'itemIdx' | 'quantity' | 'at', number>;

export interface PouchEntry {
  /** An address that packets name: an empty slot keeps its place. */
  slotNo: number;
  item: Item | null;
  /** When a held item is gone, by the local clock; 0 for one that stays until it is claimed. */
  expiresAt: number;
}

const BAG_MAX = 300;

/** What the server has told of a character without a pet, or of none yet. */
const untold = () => ({
  accessLevel: 0,
  owned: false,
  // The active pet
  npcIdx: 0,
  colour: 0,
  level: 1,
  familiarity: 0,
  summoned: false,
  /** 0 while it is put away. */
  objectIdx: 0,
  name: '',
  /** Head, back, accessory and outfit. */
  worn: [0, 0, 0, 0] as readonly number[],
  roster: [] as readonly RosterEntry[],
  // The character's one trip; seconds, as they stood at `_exploreAt`. The first is 0 unless the active pet is on it.
  exploreRemain: 0,
  tripRemain: 0,
  exploreNpc: 0,
  _exploreAt: 0,
  exploreResult: null as ExploreResult | null,
  // The pouch, which a bigger pet may have filled beyond this one's `storage`
  bag: [] as PouchEntry[],
  pouchLoaded: false,
  heldRuze: 0,
  claimRemain: 0,
  _claimAt: 0,
  // What the active colour does
  autoLoot: false,
  tier: 0,
  lootCan: 0,
  lootActive: 0,
  smart: false,
  autoClaim: false,
  store: false,
  hold: false,
  rangeMult: 1,
  storage: 0,
  claimWait: 0,
});

export interface _Pet extends ReturnType<typeof untold> {}

/**
 * The player's own pets, as the server tells of them; it decides nothing. The one that is out is an ordinary summon in
 * the zone. It emits `changed`, `bag-changed` with what was picked up, `explore-result` and `access-changed`.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: `reset` gives it all these fields, from the start.
export class _Pet extends EventEmitter<{
  changed: [];
  'bag-changed': [pickedUp: unknown];
  'explore-result': [ExploreResult];
  'access-changed': [level: number];
}> {
  readonly NPC_FIRST = kinds.NPC_FIRST;
  readonly NPC_LAST = kinds.NPC_LAST;
  readonly COLOURS = kinds.COLOURS;
  readonly TIER_THRESHOLDS = kinds.TIER_THRESHOLDS;
  readonly MAX_TIER = kinds.MAX_TIER;
  readonly LOOT = abilities.LOOT;
  readonly LOOT_NAMES = abilities.LOOT_NAMES;
  readonly FLAGS = abilities.FLAGS;
  readonly HOLD_SECS = abilities.HOLD_SECS;
  readonly TIER_NAMES = abilities.TIER_NAMES;
  readonly BAG_MAX = BAG_MAX;
  /** Metres by which every pet stands above the ground. */
  readonly GROUND_OFFSET = 0.08;

  readonly isPetNpc = kinds.isPetNpc;
  readonly abilityFlags = abilities.abilityFlags;
  readonly abilityText = abilities.abilityText;
  readonly claimText = abilities.claimText;

  constructor() {
    super();
    this.reset();
  }

  /** Another character may come next. */
  reset(): void {
    Object.assign(this, untold());
  }

  updateState(state: Partial<State>): void {
    const { owned = false, npcIdx = 0, colour = 0, level = 1, familiarity = 0, name = '', worn = this.worn } = state;
    const { summoned = false, objectIdx = 0, exploreRemain = 0, exploreNpc = 0, tripRemain = 0, roster = [] } = state;
    Object.assign(this, { owned, npcIdx, colour, level, familiarity, name, worn });
    Object.assign(this, { summoned, objectIdx, exploreRemain, exploreNpc, tripRemain, roster });
    this._exploreAt = Date.now();
    this.emit('changed');
  }

  /** What the push doesn't list is empty. */
  updatePouch(pouch: Partial<ZoneEvents['pet_pouch']>): void {
    const { autoLoot = false, smart = false, autoClaim = false, store = false, hold = false } = pouch;
    const { tier = 0, lootCan = 0, lootActive = 0, claimWait = 0, claimRemain = 0, heldRuze = 0 } = pouch;
    Object.assign(this, { autoLoot, smart, autoClaim, store, hold });
    Object.assign(this, { tier, lootCan, lootActive, claimWait, claimRemain, heldRuze });
    this.rangeMult = pouch.rangeMult || 1;
    this.storage = Math.min(pouch.storage ?? 0, BAG_MAX);
    this._claimAt = Date.now();
    this.bag = [];
    this.#growTo(this.storage);
    for (const { slotNo, item } of pouch.slots ?? []) this.#put(slotNo, item, pouch.holdRemain?.[slotNo]);
    this.pouchLoaded = true;
    this.emit('bag-changed', null);
  }

  updatePouchSlot({ slotNo, item, heldRuze = 0, holdRemain, pickedUp }: Partial<ZoneEvents['pet_pouch_slot']>): void {
    this.heldRuze = heldRuze;
    this.#put(slotNo ?? BAG_MAX, item, holdRemain);
    this.emit('bag-changed', pickedUp ?? null);
  }

  setWorn(worn: readonly number[] = [0, 0, 0, 0]): void {
    this.worn = worn;
    this.emit('changed');
  }

  setExploreResult({ itemType, itemIdx, quantity }: Omit<ExploreResult, 'at'>): void {
    this.exploreResult = { itemType, itemIdx, quantity, at: Date.now() };
    this.emit('explore-result', this.exploreResult);
  }

  setAccessLevel(level: unknown): void {
    this.accessLevel = Number(level) || 0;
    this.emit('access-changed', this.accessLevel);
  }

  getColour(): kinds.PetColour | null {
    return kinds.COLOURS[this.colour] ?? null;
  }

  displayName(): string {
    return this.name || 'Your pet';
  }

  owns(npcIdx: number): boolean {
    return this.roster.some((pet) => pet.npcIdx === npcIdx);
  }

  /** Its body, while it is out and in sight. */
  getObject(): MobObject | null {
    const object = this.summoned && this.objectIdx ? globalThis.GZM?.findByServerObjectIdx(this.objectIdx) : null;
    // After a change of zone the index may be somebody else's, until the next push.
    return object && 'charIdx' in object && kinds.isPetNpc(Number(object.charIdx)) ? (object as MobObject) : null;
  }

  /** Of familiarity, from 1: its hearts. */
  getTier(): number {
    return kinds.tierOf(this.familiarity);
  }

  /** To the next heart, from 0 to 1. */
  getTierProgress(): number {
    const [floor, ceiling] = kinds.TIER_THRESHOLDS.slice(this.getTier());
    return ceiling ? Math.max(0, (this.familiarity - floor) / (ceiling - floor)) : 1;
  }

  getExploreRemain(): number {
    return secondsLeft(this.exploreRemain, this._exploreAt);
  }

  isExploring(): boolean {
    return this.getExploreRemain() > 0;
  }

  getTripRemain(): number {
    return secondsLeft(this.tripRemain, this._exploreAt);
  }

  getClaimRemain(): number {
    return secondsLeft(this.claimRemain, this._claimAt);
  }

  /** Seconds; a held item is there until the server takes it, so never less than one. */
  holdRemain(slotNo: number): number {
    const entry = this.bag[slotNo];
    return entry && isHeld(entry) ? Math.max(1, Math.ceil((entry.expiresAt - Date.now()) / 1000)) : 0;
  }

  hasHeld(): boolean {
    return this.bag.some(isHeld);
  }

  pouchSize(): number {
    return this.bag.length;
  }

  bagUsed(): number {
    let used = 0;
    for (const { item } of this.bag) if (item) used++;
    return used;
  }

  isPouchEmpty(): boolean {
    return this.heldRuze === 0 && this.bagUsed() === 0;
  }

  /** Held items come out even while the rest must wait. */
  mayClaim(): boolean {
    return !this.isPouchEmpty() && (this.getClaimRemain() === 0 || this.hasHeld());
  }

  activeAbility(): abilities.AbilityRow {
    const { lootCan, smart, autoClaim, store, hold, rangeMult, claimWait } = this;
    return { loot: lootCan, smart, autoClaim, store, hold, rangeMult, claimWait };
  }

  #growTo(size: number): void {
    while (this.bag.length < size) this.bag.push({ slotNo: this.bag.length, item: null, expiresAt: 0 });
  }

  #put(slotNo: number, item: Item | null = null, holdSeconds = 0): void {
    if (slotNo >= BAG_MAX) return;
    this.#growTo(slotNo + 1);
    this.bag[slotNo] = { slotNo, item, expiresAt: item && holdSeconds ? Date.now() + holdSeconds * 1000 : 0 };
  }
}

const isHeld = ({ item, expiresAt }: PouchEntry): boolean => item !== null && expiresAt !== 0;

const secondsLeft = (told: number, at: number): number =>
  told && Math.max(0, Math.round(told - (Date.now() - at) / 1000));

declare global {
  var Pet: _Pet;
}
globalThis.Pet = new _Pet();
