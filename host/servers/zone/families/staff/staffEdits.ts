/*
 * Lets staff move gates, pin their heights, place the glow of gems and shift villagers while the
 * zone runs. Changes to gates and gems are written into tables in memory and then told to
 * everybody; a villager's move is answered to whoever asked for it. The two sync requests stand
 * outside forStaff() and hand the present state to any player. Pins and anchors live in the maps
 * below and start afresh with the process.
 */
import { serve } from '#host/servers/PacketServer';
import { GEM_PLACES } from '#sampleworld/tables/items/gemPlaces';
import { isGround } from '#sampleworld/tables/zones/places';
import * as packets from '#src/net/packets/game/staff/staffEdits';
import { distanceBetween } from '#src/util/distanceBetween';
import { forStaff } from '../../rules/forStaff';
import { notice } from '../../rules/notices';
import type { ZoneFamily } from '../../types';
import { GATES } from '../zone/entry';

/** The heights of pinned portals, by gate. */
const pinned = new Map<number, number>();
/** Where gems glow, by weapon slot and model. */
const anchors = new Map(GEM_PLACES.map((place) => [`${place.slot}/${place.model}`, place]));
/** Rows a packet. */
const PAGE = 100;
const NO_SUCH_GATE = 'No such gate stands there.';

interface GatePoint {
  id: number;
  map: number;
  x: number;
  y: number;
}

/** The gate that stands at this very point. */
function findGate({ id, map, ...point }: GatePoint) {
  // Gives the live entry of GATES, so a caller that moves it changes the table. The place must
  // match as well as the id: once a gate has gone from x 10 to 20, an edit that still says 10 is
  // refused.
  const from = GATES[id]?.from;
  return from?.zoneNo === map && distanceBetween(from.position, point) < 0.1 ? from : undefined;
}

/**
 * Both ends count. NaN fails the comparisons and is refused.
 */
const isFraction = (value: number) => value >= 0 && value <= 1;

/** Corrections of the world by staff: everyone sees them, and whoever comes later asks for them. */
export const staffEdits: ZoneFamily = {
  answers: [
    serve(packets.gateRequestSync, (player) => {
      const rows = Object.entries(GATES).map(([key, { from }]) => {
        const id = Number(key);
        const { x, y } = from.position;
        return { id, srcmap: from.zoneNo, x, y, hasZ: pinned.has(id), z: pinned.get(id) ?? 0 };
      });
      player.push(packets.gateTable, { rows });
    }),

    serve(packets.gemAnchorRequestSync, (player) => {
      const rows = [...anchors.values()];
      // An empty table still sends one page, marked as the first, so the asker gets an answer. 250
      // rows go out as 100, 100 and 50.
      for (let at = 0; at === 0 || at < rows.length; at += PAGE) {
        player.push(packets.gemAnchorPage, { first: at === 0, rows: rows.slice(at, at + PAGE) });
      }
    }),

    ...forStaff([
      serve(packets.gateSetXY, (player, move) => {
        const gate = findGate(move);
        if (!gate) return notice(player, NO_SUCH_GATE);
        if (!isGround(gate.zoneNo, { x: move.newX, y: move.newY }))
          return notice(player, 'A gate must stand on dry land.');
        // Later syncs read the new point from the same entry, and the next edit of this gate has
        // to name it.
        gate.position.set(move.newX, move.newY);
        player.zones.tellEverybody(packets.gateMoved, move);
      }),

      serve(packets.gateSetZ, (player, change) => {
        if (!findGate(change)) return notice(player, NO_SUCH_GATE);
        // Holds for unpinning too, although that height isn't kept.
        if (!Number.isFinite(change.z)) return notice(player, 'That is no height.');
        if (change.pinned) pinned.set(change.id, change.z);
        else pinned.delete(change.id);
        player.zones.tellEverybody(packets.gateHeightSet, change);
      }),

      serve(packets.gemAnchorSet, (player, { slot, model, x, y, z }) => {
        if (![x, y, z].every(isFraction)) return notice(player, 'A gem must glow within its weapon.');
        const anchor = { slot, model, x, y, z };
        // Slot and model make the key, so a second anchor for the same pair replaces the first.
        anchors.set(`${slot}/${model}`, anchor);
        player.zones.tellEverybody(packets.gemAnchorSaved, { ...anchor, has: true });
      }),

      serve(packets.gemAnchorClear, (player, { slot, model }) => {
        anchors.delete(`${slot}/${model}`);
        player.zones.tellEverybody(packets.gemAnchorSaved, { slot, model, has: false });
      }),

      serve(packets.npcEditMove, (player, { objectIdx, x, y, dir }) => {
        const villager = player.zones.villagers.get(objectIdx);
        // An unknown objectIdx gives undefined, which equals no zone number, so this one check
        // turns away missing villagers and those of other maps.
        if (villager?.zoneNo !== player.character.zoneNo) {
          player.push(packets.npcEditResult, { objectIdx, ok: false });
          return;
        }
        if (!isGround(villager.zoneNo, { x, y }) || !Number.isFinite(dir)) {
          // The refusal carries the place and direction that the villager still has, as nothing
          // was changed yet.
          player.push(packets.npcEditResult, { objectIdx, ok: false, ...villager.position, dir: villager.direction });
          return notice(player, 'A villager must stand on dry land.');
        }
        villager.position.set(x, y);
        villager.direction = dir;
        villager.reappear();
        player.push(packets.npcEditResult, { objectIdx, ok: true, x, y, dir });
      }),
    ]),
  ],
};
