/*
 * Decides whose health and mana may be seen, reads them, and places them as bars under a plate's
 * text. The readers answer null where a value or a usable maximum is missing, and callers take
 * that as no bar. For the local player the maxima come from MC's stats, not from the object.
 */
import { isPlayer, type ZoneObject } from '#src/objects/ZoneObject';
import {
  GAUGE_AREA_HEIGHT,
  HP_BAR_HEIGHT,
  HP_BAR_WIDTH,
  MP_BAR_HEIGHT,
  MP_BAR_WIDTH,
  NAME_AREA_HEIGHT,
} from '../const';
import { drawPill, PILL, pillFill } from '../drawing/drawPill';
import type { Sketch } from '../Sketch';

interface Gauge {
  value: number;
  max: number;
}

/** Health, and mana where it is known, under the text. */
export function addGauges(sketch: Sketch, object: ZoneObject, textBottom: number): void {
  const hp = showsGauges(object) && readHp(object);
  if (!hp) return;
  const mp = readMp(object);
  const height = HP_BAR_HEIGHT + (mp ? 1 + MP_BAR_HEIGHT : 0);
  // Follows the text, but moves up where the bars would leave the plate: were the areas 100 high
  // together and the bars 9, a text ending at 95 would put them at 91. The limit of 40 wins over
  // both.
  const y = Math.max(40, Math.min(textBottom, NAME_AREA_HEIGHT + GAUGE_AREA_HEIGHT - height));
  addBar(sketch, y, HP_BAR_WIDTH, HP_BAR_HEIGHT, hp, PILL.HP);
  if (mp) addBar(sketch, y + HP_BAR_HEIGHT + 1, MP_BAR_WIDTH, MP_BAR_HEIGHT, mp, PILL.MP);
}

/** A bar in the middle of the plate. */
export function addBar(
  sketch: Sketch,
  y: number,
  width: number,
  height: number,
  { value, max }: Gauge,
  colours: (typeof PILL)[keyof typeof PILL],
): void {
  sketch.add(drawPill, sketch.centre - width / 2, y, width, height, pillFill(width, value, max), colours);
}

/** Other players keep theirs to themselves, unless they may be fought here and now. */
function showsGauges(object: ZoneObject): boolean {
  if (!isPlayer(object)) return true;
  // Tested before the local player is, so a stall hides even one's own gauges.
  if (object.vending) return false;
  if (object.type === 'local' || GC.isPvpZone()) return true;
  if (GZM.map?.mapIdx === LastManStanding.ARENA_MAP) return true;
  return Duel.isActive() && Duel.opponentIdx === object.serverObjectIdx;
}

export function readHp({ type, hp, maxHp }: ZoneObject): Gauge | null {
  return gauge(hp, type === 'local' ? MC?.stats.getMaxHp() : maxHp);
}

function readMp(object: ZoneObject): Gauge | null {
  if (object.type === 'local') return gauge(object.mp, MC?.stats.getMaxMp());
  if (object.type !== 'char') return null;
  const member = MC?.party?.findMemberByIdx(object.serverObjectIdx);
  // The object's own values come first; the party's are used if either of them is missing.
  return gauge(object.mp, object.maxMp) ?? gauge(member?.mp, member?.maxMP);
}

function gauge(value: number | undefined, max: number | undefined): Gauge | null {
  // 0 of 50 is an empty gauge, but 0 of 0 is none, so nobody has to divide by a maximum of zero.
  return value !== undefined && max !== undefined && max > 0 ? { value, max } : null;
}

/** Whether it can be hurt. */
export const hasGauges = (object: ZoneObject): boolean => object.type === 'mob' || isPlayer(object);
