/*
 * Draws the live objects on a map sheet, then the placed NPCs that no live one stands for. Dots
 * are painted at once, while people are gathered first and painted after them. Marks with a name
 * also go into the sheet's markers, where the pointer finds them. Names and quest states are kept
 * between draws, so one layer should serve many sheets.
 */
import { NpcStats } from '#src/gamedata/character/NpcStats';
import { type NpcPlacement, npcsOnMap } from '#src/gamedata/quests/guide/whereabouts';
import { npcName } from '#src/gamedata/quests/guide/wording';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { NpcPawn } from '#src/pawns/npc/NpcPawn';
import type { QuestMarkerState } from '#src/pawns/npc/QuestMarker';
import { distanceBetween } from '#src/util/distanceBetween';
import type { CanvasPoint, MapSheet, Marker } from './MapSheet';
import {
  DOT_MARKER_RADIUS,
  drawDot,
  drawNpc,
  drawQuestGiver,
  MARKER_COLOURS,
  NPC_MARKER_RADIUS,
  QUEST_MARKER_COLOURS,
  QUEST_MARKER_RADIUS,
} from './marks';

/** Metres. Somebody in sight who is this near their place stands for it. */
const KNOWN_NPC_MATCH_RANGE = 50;
/** Each look at a quest state walks a villager's quests; milliseconds. */
const KNOWN_QUEST_REFRESH = 2000;

/** Everybody and everything in sight, and the zone's people who are not. */
export class ObjectLayer {
  /**
   * An empty name counts as not found here, and is looked up again at the next draw.
   */
  readonly #names = new Map<number, string | null>();
  #states = new Map<number, QuestMarkerState | null | undefined>();
  #statesOf = { mapIdx: -1, time: 0 };

  draw(sheet: MapSheet): void {
    const inSight: ZoneObject[] = [];
    const people: Marker[] = [];
    for (const object of GZM.objects?.liveObjects ?? []) {
      // Noted before the check for visibility: an NPC just off the canvas still keeps its table
      // place from being drawn as a second mark.
      if (object.type === 'npc') inSight.push(object);
      const point = sheet.visiblePoint(object.position);
      const marker = point && markerOf(object, point);
      if (!marker) continue;
      if (object.type === 'npc') people.push(marker);
      else drawDot(sheet.pen, marker, marker.colour);
      if (marker.name) sheet.markers.push(marker);
    }

    const placements = npcsOnMap(sheet.map.mapIdx);
    this.#refreshStates(sheet.map.mapIdx, placements);
    for (const place of placements) {
      const point = sheet.visiblePoint(place);
      // Only a live NPC near this very place hides it. Another place of the same id, farther off
      // than the range, keeps its mark.
      if (!point || inSight.some((npc) => standsFor(npc, place))) continue;
      const marker = person(point, this.#nameOf(place.id), this.#states.get(place.id));
      people.push(marker);
      if (marker.name) sheet.markers.push(marker);
    }

    // No dot covers a villager, and no villager one who has a quest.
    for (const each of people) if (!each.questState) drawNpc(sheet.pen, each);
    for (const each of people) if (each.questState) drawQuestGiver(sheet.pen, each, each.colour);
  }

  #refreshStates(mapIdx: number, placements: readonly NpcPlacement[]): void {
    const time = performance.now();
    // Another map refreshes at once, since the states held are only those of the last map's
    // people.
    if (mapIdx === this.#statesOf.mapIdx && time - this.#statesOf.time < KNOWN_QUEST_REFRESH) return;
    const scripts = GDM.getIfLoaded('quest_scripts');
    // An id placed several times is asked about once.
    const ids = new Set(placements.map(({ id }) => id));
    // Until the quest scripts are loaded the states are undefined, and these people are drawn as
    // plain NPCs until a later refresh.
    this.#states = new Map([...ids].map((id) => [id, scripts?.getQuestMarkerState(id)]));
    this.#statesOf = { mapIdx, time };
  }

  #nameOf(id: number): string {
    if (!this.#names.get(id)) this.#names.set(id, npcName(id));
    return this.#names.get(id) ?? '';
  }
}

function markerOf(object: ZoneObject, point: CanvasPoint): Marker | null {
  const { type, name = '', pawn, stats } = object;
  const level = stats instanceof NpcStats ? stats.getLevel() : object.level;
  // NPCs return here, ahead of the stealth check below, which therefore never hides them.
  if (type === 'npc') return { ...person(point, name, pawn instanceof NpcPawn ? pawn.questMarkerState : null), level };
  if ((type !== 'char' && type !== 'mob' && type !== 'item') || GC.isStealthHidden(object)) return null;
  // Party membership wins over the type, so a member doesn't get the colour of other characters.
  const colour = MARKER_COLOURS[GC.isPartyMember(object) ? 'party' : type];
  return { ...point, name, level, colour, radius: DOT_MARKER_RADIUS };
}

function person(point: CanvasPoint, name: string, questState: Marker['questState']): Marker {
  if (!questState) return { ...point, name, colour: MARKER_COLOURS.npc, radius: NPC_MARKER_RADIUS };
  // Colour and radius both follow the quest state, and the larger radius also widens the pointer's
  // reach.
  return { ...point, name, questState, colour: QUEST_MARKER_COLOURS[questState], radius: QUEST_MARKER_RADIUS };
}

function standsFor({ charIdx, position }: ZoneObject, npc: NpcPlacement): boolean {
  return charIdx === npc.id && distanceBetween(position, npc) <= KNOWN_NPC_MATCH_RANGE;
}
