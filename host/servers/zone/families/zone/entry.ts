import * as THREE from 'three';
import { restore } from '#host/servers/makeCharacter';
import { serve } from '#host/servers/PacketServer';
import { PLACES } from '#sampleworld/tables/zones/places';
import * as packets from '#src/net/packets/game/zone/entry';
import { wakeAtHome } from '../../rules/events/Venue';
import { isDead } from '../../rules/presence';
import type { Player, ZoneFamily } from '../../types';

/** One tick of the zones' clock, which turns day into night. */
const MAP_TICK_MS = 10_000;
/** A host begins in the morning. */
const FIRST_MAP_TICK = 5;
/** How near to a gate one must stand, in metres. */
const GATE_RANGE = 10;
const GATE_RECHECK_MS = 250;

interface GateEnd {
  zoneNo: number;
  position: THREE.Vector2;
}

/** The gates by their warp id: where they stand, and where they lead. */
export const GATES: Record<number, { from: GateEnd; to: GateEnd }> = Object.fromEntries(
  Object.entries(PLACES).flatMap(([zoneNo, { gates }]) =>
    gates.map(({ warpId, x, y, to }) => [
      warpId,
      {
        from: { zoneNo: Number(zoneNo), position: new THREE.Vector2(x, y) },
        to: { zoneNo: to.zoneNo, position: new THREE.Vector2(to.x, to.y) },
      },
    ]),
  ),
);

const awaited = new WeakSet<Player>();

/** After a cut line, the order to walk and the arrival at the gate come together: who is on the way is waited for. */
function passGate(player: Player, warpId: number, objectIdx = player.objectIdx): void {
  const gate = GATES[warpId];
  if (player.objectIdx !== objectIdx || isDead(player) || gate?.from.zoneNo !== player.character.zoneNo) return;
  const isAtGate = (place: THREE.Vector2 | null) => place && gate.from.position.distanceTo(place) <= GATE_RANGE;
  if (isAtGate(player.position)) player.zones.send(player, gate.to.zoneNo, gate.to.position);
  else if (isAtGate(player.goal) && !awaited.has(player)) {
    awaited.add(player);
    player.zones.later(GATE_RECHECK_MS, () => {
      awaited.delete(player);
      passGate(player, warpId, objectIdx);
    });
  }
}

/** Entering a zone, moving on to another, and leaving the game. */
export const entry: ZoneFamily = {
  greet({ character }) {
    // Who left the game dead, begins anew at home
    if (character.hp > 0) return;
    const { start } = PLACES[character.homeZoneNo];
    character.zoneNo = character.homeZoneNo;
    character.position.set(start.x, start.y);
    restore(character);
  },

  /** The answer to the request; all that is around follows it. */
  join(player) {
    const { objectIdx, account, character } = player;
    player.push(packets.joinZoneReply, {
      objectIdx,
      curHp: Math.max(0, character.hp),
      curMp: character.mp,
      curExp: character.exp,
      worldRate: 100,
      townRate: 100,
      itemRate: Array(12).fill(100),
      mapTime: FIRST_MAP_TICK + Math.floor(player.zones.now / MAP_TICK_MS),
      accessLevel: account.accessLevel,
    });
  },

  quit: wakeAtHome,

  answers: [
    serve(packets.joinZone, (player) => {
      if (player.joinsDue === 0) return;
      player.joinsDue--;
      player.zones.join(player);
    }),
    serve(packets.exitGame, (player) => player.zones.dismiss(player)),
    serve(packets.warpGate, (player, { warpId }) => passGate(player, warpId)),
  ],
};
