/*
 * Times how the assembled client takes in 500 move packets that arrive in one chunk, against a
 * loop that reads the same bytes at fixed offsets. Both ways hand a fresh record for each packet
 * to the same listener, and return the last one.
 */
import * as THREE from 'three';
import '../src/helpers/DualClient';
import '../src/util/logChannels';
import { assembleClient } from '../src/net/assembleClient';
import { i16, point, u16 } from '../src/net/fields';
import { GameClientCore } from '../src/net/game/GameClientCore';
import { push } from '../src/net/PacketType';
import type { Comparison } from './measure';

const MOVES = 500;
const move = push(0x79a, { objectIdx: u16, targetObjectIdx: u16, speed: u16, posTo: point, posZ: i16 });

const family = (Base: typeof GameClientCore) =>
  class extends Base {
    /**
     * The key is the event name under which the client's listener below is registered, so the two
     * must match.
     */
    static events = { obj_moveto: move };
  };

export default [
  {
    name: 'receive the moves of a crowded zone / a bare DataView loop',
    limit: 20,
    prepare() {
      netConsole.disable();
      const posTo = new THREE.Vector2(10, 20);
      const frame = move.build({ objectIdx: 7, posTo, posZ: 300 }).toBuffer();
      // The frames lie back to back without gaps, so one data event carries them all and the
      // receiver has to split them.
      const chunk = new Uint8Array(frame.length * MOVES);
      for (let i = 0; i < MOVES; i++) chunk.set(frame, i * frame.length);

      // The record is kept, as the game keeps it, so that neither way can save itself from making one
      let last: object | undefined;
      const hear = (record: object) => {
        last = record;
      };
      const client = new (assembleClient(GameClientCore, [family]))();
      client.on('obj_moveto', hear);
      return {
        ours() {
          client.socket.emit('data', chunk);
          return last;
        },
        other() {
          const view = new DataView(chunk.buffer);
          // Each frame begins with its own length, which leads to the next one. A length of 0
          // would keep this loop from ending.
          for (let at = 0; at < chunk.length; at += view.getUint16(at, true)) {
            hear({
              objectIdx: view.getUint16(at + 6, true),
              targetObjectIdx: view.getUint16(at + 8, true),
              speed: view.getUint16(at + 10, true),
              posTo: new THREE.Vector2(view.getFloat32(at + 12, true) / 100, view.getFloat32(at + 16, true) / 100),
              posZ: view.getInt16(at + 20, true),
            });
          }
          return last;
        },
      };
    },
  },
] satisfies Comparison[];
