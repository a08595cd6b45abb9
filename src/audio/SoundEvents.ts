/*
 * Turns happenings of the game into sound ids and hands them to `SoundManager`. Usually a method
 * finds the row of the item, monster, skill or ground concerned, reads the sound's column through
 * `cell`, and plays the result at an actor through `playAt`. A missing table, row or number
 * becomes 0 on the way, and `playAt` takes 0 for silence, so lookups can be chained with `||`. The
 * one state kept between calls is the time of each figure's last step.
 */
import { INVEQUIPIDX, ITEMTYPE } from '../constants/items';
import { ITEM_DATA, NPC_DATA, SKILL, WEAPON_DATA } from '../loaders/columns';
import type { DataTable } from '../loaders/tables/DataTable';
import type { Place } from './distanceGain';
import { SND } from './SND';
import type { SoundId } from './SoundManager';

type Row = readonly string[];

/** A player, or with a row of the monster table a creature or a villager. */
interface Actor {
  readonly position?: Place;
  /**
   * Its presence alone, even as 0, makes the actor a creature.
   */
  readonly charIdx?: number;
  readonly stats?: object;
}

interface Figure {
  readonly owner?: Actor | null;
}

const RANGED_TYPES = [231, 232, 233, 271];
const MAGIC_TYPES = [241, 242];
const POTION = 311;
/** The row of hit sounds for bare hands. */
const HANDS_FAMILY = 1;
/** Frame events of motions. Those of a player's beyond the last swing belong to skills, which have sounds of their own. */
const FOOTFALLS = [1, 2];
const FIRST_SWING = 31;
/**
 * Both ends count: event 34 is a swing of a creature's, but nothing for a player.
 */
const LAST_SWING = { player: 33, creature: 36 };
/** Two motions that blend may both report one step. */
const STEP_MIN_INTERVAL_MS = 120;

/**
 * Keyed by the figure itself and held weakly, so figures that are gone needn't be removed.
 */
const lastSteps = new WeakMap<Figure, number>();

/** Says what each happening sounds like, by the game's tables. While one of them is missing, it does without. */
export const SoundEvents = {
  SND,
  SKILL_SND: {
    CASTING1: SKILL.CASTING_SOUND1,
    CASTING2: SKILL.CASTING_SOUND2,
    CASTING3: SKILL.CASTING_SOUND3,
    CASTING4: SKILL.CASTING_SOUND4,
    SHOOT: SKILL.SHOOT_SOUND,
    HIT: SKILL.HIT_SOUND,
    HIT2: SKILL.HIT_SOUND2,
    AREA: SKILL.AREA_SOUND,
  },

  ui(id: SoundId): void {
    SoundManager.play(id);
  },

  motionEvent(pawn: Figure, event: number): void {
    const lastSwing = isCreature(pawn.owner) ? LAST_SWING.creature : LAST_SWING.player;
    if (FOOTFALLS.includes(event)) SoundEvents.footstep(pawn);
    else if (event >= FIRST_SWING && event <= lastSwing) SoundEvents.attackSwing(pawn);
  },

  footstep(pawn: Figure): void {
    const place = pawn.owner?.position;
    const now = performance.now();
    // A report that is turned down doesn't move the time: of reports at 0, 100 and 130 ms the
    // first and the last are heard.
    if (!place || now - (lastSteps.get(pawn) ?? -Infinity) < STEP_MIN_INTERVAL_MS) return;
    lastSteps.set(pawn, now);
    const ground = GZM.map?.getStepTexNo(place.x, place.y) ?? -1;
    // Asked of the table directly, since ground 0 is a row here and `rowOf` would refuse it.
    const step = cell(GDM.getIfLoaded('list_stepsound')?.row(ground), SoundManager.zoneType);
    playAt(step || SND.STEP_DEFAULT, pawn.owner);
  },

  // A creature's own sound goes before its weapon's. A player's ranged weapon prefers its shot and
  // falls back on the swing; bare hands have a fixed sound.
  attackSwing({ owner }: Figure): void {
    if (!owner) return;
    const weapon = weaponRowFor(owner);
    const swing = cell(weapon, WEAPON_DATA.SND_ATTACK);
    if (isCreature(owner)) playAt(cell(npcRowFor(owner), NPC_DATA.SND_ATTACK) || swing, owner);
    else if (!weapon) playAt(SND.HANDS_ATTACK, owner);
    else playAt((isOfClass(weapon, RANGED_TYPES) && cell(weapon, WEAPON_DATA.SND_SHOOT)) || swing, owner);
  },

  /** The weapon on the defender's body, and a creature's cry. */
  hitLanded(attacker: Actor | null | undefined, defender: Actor | null | undefined): void {
    if (!defender?.position) return;
    const body = npcRowFor(defender);
    const hits = GDM.getIfLoaded('list_hitsound');
    if (hits) {
      // No weapon, or one without a family, strikes like a fist.
      const family = cell(weaponRowFor(attacker), WEAPON_DATA.SND_HIT_ROW) || HANDS_FAMILY;
      // A player has no monster row and so material 0. A material beyond the last column takes
      // that column: 5 becomes 2 in a table of three.
      const material = Math.min(cell(body, NPC_DATA.HIT_MATERIAL), hits.columnCount - 1);
      playAt(cell(hits.row(family), material), defender);
    }
    // Outside the check above, so that the cry is heard even while the hit table is missing.
    playAt(cell(body, NPC_DATA.SND_HURT), defender);
  },

  attackMissed(attacker: Actor | null | undefined, defender: Actor | null | undefined): void {
    const weapon = weaponRowFor(attacker);
    // A miss sounds at its target, or at the attacker if the target has no place.
    const at = defender?.position ? defender : attacker;
    // Asked first, as a creature may carry a weapon too, which makes no difference to its miss.
    if (isCreature(attacker)) playAt(SND.MISS_MOB, at);
    else if (isOfClass(weapon, RANGED_TYPES)) playAt(SND.MISS_RANGED, at);
    else playAt(isOfClass(weapon, MAGIC_TYPES) ? SND.MISS_MAGIC : SND.MISS_MELEE, at);
  },

  // Silent for a player, whose missing `charIdx` leads to no row.
  actorDied(defender: Actor): void {
    playAt(cell(npcRowFor(defender), NPC_DATA.SND_DIE), defender);
  },

  mobIdleVoice(creature: Actor): void {
    playAt(cell(npcRowFor(creature), NPC_DATA.SND_IDLE), creature);
  },

  /** `column` is one of `SKILL_SND`. */
  skillSound(skill: Row | null | undefined, column: number, at?: Actor | null): void {
    playAt(cell(skill, column), at);
  },

  skillHit(skill: Row | null | undefined, defender?: Actor | null): void {
    const hits = [cell(skill, SKILL.HIT_SOUND), cell(skill, SKILL.HIT_SOUND2)];
    // The area's sound is only for a skill that names neither hit. A single 0 among the hits is
    // passed over by `playAt`.
    for (const id of hits.some(Boolean) ? hits : [cell(skill, SKILL.AREA_SOUND)]) playAt(id, defender);
  },

  // Number 0 has no row, so taking a thing off is silent.
  equipItem(itemType: number, itemNo: number, wearer?: Actor | null): void {
    playAt(cell(itemRow(itemType, itemNo), ITEM_DATA.EQUIP_SOUND), wearer);
  },

  useItem(itemNo: number): void {
    // An unknown item, or a table that isn't there yet, gives the common sound.
    SoundManager.play(isOfClass(itemRow(ITEMTYPE.USE, itemNo), [POTION]) ? SND.ITEM_USE_POTION : SND.ITEM_USE);
  },
};

function playAt(id: number, actor: Actor | null | undefined): void {
  if (id) SoundManager.play(id, { position: actor?.position });
}

/** 0 for whatever is no number above that. */
function cell(row: Row | null | undefined, column: number): number {
  // `parseInt` gives NaN for an empty or missing cell, which `||` turns into 0; a negative number
  // ends as 0 too.
  return Math.max(0, Number.parseInt(row?.[column] ?? '', 10) || 0);
}

function rowOf(table: DataTable | null | undefined, number = 0): Row | null {
  // Row 0 counts as none, and the default for `number` sends an actor or a weapon without one
  // there.
  return table && number > 0 && number < table.rowCount ? table.row(number) : null;
}

const isCreature = (actor: Actor | null | undefined) => actor?.charIdx !== undefined;
const isOfClass = (item: Row | null, classes: number[]) => classes.includes(cell(item, ITEM_DATA.TYPE));
const npcRowFor = (actor: Actor) => rowOf(GDM.getIfLoaded('list_npc'), actor.charIdx);
const itemRow = (type: number, number?: number) => rowOf(GDM.getIfLoaded('item_data')?.data[type], number);

function weaponRowFor(actor: Actor | null | undefined): Row | null {
  const stats: { getWeaponItemNo?(): number; _getEquipData?(slot: number): Row | null } | undefined = actor?.stats;
  // A creature knows its weapon by number, which must be looked up; a player's slot gives the row
  // itself.
  if (isCreature(actor)) return itemRow(ITEMTYPE.WEAPON, stats?.getWeaponItemNo?.());
  return stats?._getEquipData?.(INVEQUIPIDX.WEAPON) ?? null;
}

declare global {
  var SoundEvents: typeof import('./SoundEvents').SoundEvents;
}
globalThis.SoundEvents = SoundEvents;
