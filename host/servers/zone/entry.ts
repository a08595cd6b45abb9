import * as THREE from 'three';
import * as packets from '../../../src/net/packets/game/entry';
import { serve } from '../PacketServer';
import type { Player } from './Player';
import type { ZoneFamily } from './Zones';

/** One tick of the zones' clock, which turns day into night. */
const TICK_MS = 10_000;
/** How near to a gate one must stand, in metres. */
const GATE_RANGE = 10;

/** The gates by their warp id: where they stand, and where they lead. */
const SHORE = { zoneNo: 1, position: new THREE.Vector2(0, 0) };
const HILL = { zoneNo: 1, position: new THREE.Vector2(50, 50) };
export const GATES: Record<number, { from: typeof SHORE; to: typeof SHORE }> = {
  1: { from: SHORE, to: HILL },
  2: { from: HILL, to: SHORE },
};

/** Entering a zone, moving on to another, and leaving the game. */
export const entry: ZoneFamily = {
  answers: [
    serve(packets.joinZone, (player: Player) => {
      const { account, character } = player;
      player.zones.join(player);
      player.push(packets.joinZoneReply, {
        objectIdx: player.objectIdx,
        curHp: character.hp,
        curMp: character.mp,
        curExp: character.exp,
        worldRate: 100,
        townRate: 100,
        itemRate: Array(12).fill(100),
        mapTime: Math.floor(Date.now() / TICK_MS),
        accessLevel: account.accessLevel,
      });
    }),
    serve(packets.exitGame, (player: Player) => player.zones.dismiss(player)),
    serve(packets.warpGate, (player: Player, { warpId }) => {
      const gate = GATES[warpId];
      const { zoneNo, position } = player.character;
      if (gate?.from.zoneNo !== zoneNo || gate.from.position.distanceTo(position) > GATE_RANGE) return;
      player.zones.send(player, gate.to.zoneNo, gate.to.position);
    }),
  ],
};
