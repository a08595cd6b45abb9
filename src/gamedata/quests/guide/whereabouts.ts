/** Where people and monsters are: who is in sight is there for sure, all others are where the world puts them. */

import type { HuntingGround, Placement, QuestTargetData } from '#src/loaders/quests/QuestTargetData';
import type { GroundPoint } from '#src/maps/types';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { distanceBetween } from '#src/util/distanceBetween';
import type { MobReference, QuestTarget } from './types';
import { npcName, zoneName } from './wording';

/** Of the zone's fullest ground: nobody is sent to a nearer one where the monster is rare. */
const HUNT_MIN_SHARE = 0.5;

const METRES_PER_KM = 1000;

export interface NpcPlacement extends GroundPoint {
  id: number;
}

const NOBODY: readonly NpcPlacement[] = [];
/**
 * Belongs to the data object it was sorted from, and is built again once another one is loaded.
 */
let castOf: { data: QuestTargetData; byMap: Map<number, NpcPlacement[]> } | undefined;

/**
 * -1 without a map, so it cannot be mistaken for the 0 of a place step that holds anywhere.
 */
export const currentZone = (): number => GZM.map?.mapIdx ?? -1;

const objectsInSight = (): readonly ZoneObject[] => GZM.objects?.objects ?? [];

/** The first of equals; without a player, the first of all. */
function nearest<Thing>(things: readonly Thing[], placeOf: (thing: Thing) => GroundPoint): Thing | undefined {
  let best: Thing | undefined;
  let least = Number.POSITIVE_INFINITY;
  for (const thing of things) {
    // Without a player everything is 0 metres away; the strict comparison then keeps the first.
    const metres = metresTo(placeOf(thing)) ?? 0;
    if (metres < least) [best, least] = [thing, metres];
  }
  return best;
}

const metresTo = (place: GroundPoint): number | null => (MC?.position ? distanceBetween(place, MC.position) : null);

/**
 * Coordinates of another zone cannot be measured against the player's, hence null.
 */
export const distance = (target?: QuestTarget | null): number | null => (target?.sameZone ? metresTo(target) : null);

export function formatDistance(metres?: number | null): string {
  if (metres == null) return '';
  // Rounded before it is printed: `toFixed` makes 1.1 of 1.15.
  return metres < METRES_PER_KM ? `${Math.round(metres)}m` : `${(Math.round(metres / 100) / 10).toFixed(1)}km`;
}

const inZone = (name: string | null, zoneNo: number): string =>
  `${name ? `${name} — ` : ''}${zoneName(zoneNo) ?? 'another zone'}`;

function _liveMob(mobs: readonly MobReference[]): { object: ZoneObject; mob: MobReference } | null {
  if (!MC?.position) return null;
  // Keys may be undefined because an object's `charIdx` may be; such an object matches no monster.
  const wanted = new Map<number | undefined, MobReference>(mobs.map((mob) => [mob.id, mob]));
  const alive = objectsInSight().filter((each) => each.type === 'mob' && wanted.has(each.charIdx) && !isCorpse(each));
  const object = nearest(alive, ({ position }) => position);
  return object ? { object, mob: wanted.get(object.charIdx)! } : null;
}

/**
 * An object whose health is not known counts as alive unless it is marked dead.
 */
const isCorpse = ({ isDead, hp }: ZoneObject): boolean => isDead || (hp !== undefined && hp <= 0);

/**
 * Tries a living monster in sight, then the grounds of this zone, then the fullest ground
 * elsewhere. Null if the quest hunts nothing or no ground is known.
 */
export function _huntForMobs(mobs?: readonly MobReference[] | null): QuestTarget | null {
  if (!mobs?.length) return null;
  const zoneNo = currentZone();
  const live = _liveMob(mobs);
  if (live) {
    const { position, name } = live.object;
    // An empty name falls through as well, not just a missing one.
    const label = live.mob.name || name || 'Target';
    return { ...huntAt({ map: zoneNo, x: position.x, y: position.y, r: 0 }, label, true), live: true };
  }

  const areas = GDM.getIfLoaded('quest_targets')?.mobAreas;
  const grounds = mobs.flatMap(({ id, name }) => (areas?.[id] ?? []).map((ground) => ({ ...ground, name })));
  const local = grounds.filter(({ map }) => map === zoneNo);
  // The 0 keeps the maximum of an empty list from being minus infinity. Amounts of 10, 6 and 4
  // give a floor of 5, so the last is passed over however near it is.
  const floor = Math.max(0, ...local.map(({ n }) => n)) * HUNT_MIN_SHARE;
  const near = nearest(
    local.filter(({ n }) => n >= floor),
    (ground) => ground,
  );
  if (near) return huntAt(near, near.name ?? 'Hunting ground', true);

  // `filter` has made a new array, so sorting leaves the loaded table in its order. Equal amounts
  // keep the order of the monsters and their grounds.
  const [fullest] = grounds.filter(({ map }) => map !== zoneNo).sort((a, b) => b.n - a.n);
  return fullest ? huntAt(fullest, inZone(fullest.name, fullest.map), false) : null;
}

/**
 * Not ready, since arriving at a ground does not yet move the quest on.
 */
function huntAt({ map, x, y, r }: Omit<HuntingGround, 'n'>, label: string, sameZone: boolean): QuestTarget {
  return { kind: 'hunt', label, x, y, radius: r, zoneNo: map, sameZone, ready: false };
}

function _npcPosition(npcNo: number): (Placement & { sameZone: boolean }) | null {
  const map = currentZone();
  // Somebody in sight is taken from where they stand, even if the table puts them elsewhere.
  const seen = objectsInSight().find((each) => each.type === 'npc' && each.charIdx === npcNo);
  if (seen) return { x: seen.position.x, y: seen.position.y, map, sameZone: true };

  const spots = GDM.getIfLoaded('quest_targets')?.npcSpots[npcNo] ?? [];
  // The nearest spot on this map, or else the first one listed: spots in other zones cannot be
  // compared by distance.
  const spot =
    nearest(
      spots.filter((each) => each.map === map),
      (each) => each,
    ) ?? spots[0];
  return spot ? { ...spot, sameZone: spot.map === map } : null;
}

/** None for somebody whom nothing places. */
export function npcTarget(npcNo: number, ready: boolean): QuestTarget | null {
  const position = _npcPosition(npcNo);
  if (!position) return null;
  const { x, y, map, sameZone } = position;
  const name = npcName(npcNo) ?? 'Quest NPC';
  return { kind: 'npc', label: sameZone ? name : inZone(name, map), x, y, zoneNo: map, sameZone, ready };
}

/** Everybody whom the world places on a map, in sight or not; the same list each time. */
export function npcsOnMap(mapNo?: number | null): readonly NpcPlacement[] {
  const data = GDM.getIfLoaded('quest_targets');
  // The shared empty list keeps the promise of the same list even where there is nobody.
  if (!data || mapNo == null) return NOBODY;
  if (castOf?.data !== data) castOf = { data, byMap: sortByMap(data) };
  return castOf.byMap.get(mapNo) ?? NOBODY;
}

function sortByMap({ npcSpots }: QuestTargetData): Map<number, NpcPlacement[]> {
  const byMap = new Map<number, NpcPlacement[]>();
  for (const [id, spots = []] of Object.entries(npcSpots)) {
    // One entry for each spot, so somebody with two spots on a map is listed twice under one id.
    // Object keys are strings, hence the conversion.
    for (const { map, x, y } of spots) byMap.set(map, [...(byMap.get(map) ?? []), { id: Number(id), x, y }]);
  }
  return byMap;
}
