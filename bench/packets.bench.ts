/*
 * Compares the client's whole way from socket data to event with a loop that reads the same bytes
 * at fixed offsets. recordCrowd builds one stream; our way gets it in chunks that cut through
 * packets, the other reads it in one piece. Both hand their records to the same listener.
 */
import * as THREE from 'three';
import '#src/net/testing/withoutPage';
import { GameClient } from '#src/net/GameClient';
import { blow } from '#src/net/packets/game/combat/combat';
import { mobMove, objectStop, playerMove } from '#src/net/packets/game/zone/objects';
import type { Comparison } from './measure';

const PACKETS = 100_000;
/** What a line delivers at once; packets begin and end anywhere in it. */
const CHUNK_BYTES = 1460;

/** What a fighting crowd sends most. */
function recordCrowd(): Uint8Array {
  const posTo = new THREE.Vector2(5200, 5180);
  const frames = [
    playerMove.build({ objectIdx: 7, posTo, posZ: 3 }),
    mobMove.build({ objectIdx: 8, serverDist: 400, posTo, posZ: 3, moveMove: 1 }),
    blow.build({ attackerObjectIdx: 7, defenderObjectIdx: 8, amount: 120, flags: 1 }),
    objectStop.build({ objectIdx: 7, posTo }),
  ].map((packet) => packet.toBuffer());
  // The four kinds take turns, 25,000 of each.
  return Buffer.concat(Array.from({ length: PACKETS }, (_, i) => frames[i % frames.length]));
}

/** The same fields into the same records, without any of what makes a protocol bearable. */
function readPlainly(view: DataView, hear: (record: object) => void): void {
  // Coordinates travel as hundredths in little-endian floats: a stored 520000 reads as 5200.
  const point = (at: number) => new THREE.Vector2(view.getFloat32(at, true) / 100, view.getFloat32(at + 4, true) / 100);
  // A frame begins with its own length, which leads to the next one. A length of 0 would keep the
  // loop here for ever.
  for (let frame = 0; frame < view.byteLength; frame += view.getUint16(frame, true)) {
    const cmd = view.getUint16(frame + 2, true);
    // The fields start after six bytes of header, of which only the length and the command are
    // read.
    const at = frame + 6;
    if (cmd === blow.cmd) {
      hear({
        attackerObjectIdx: view.getUint16(at, true),
        defenderObjectIdx: view.getUint16(at + 2, true),
        amount: view.getUint32(at + 4, true),
        flags: view.getUint8(at + 8),
      });
    } else if (cmd === objectStop.cmd) {
      hear({ objectIdx: view.getUint16(at, true), posTo: point(at + 2) });
    } else if (cmd === playerMove.cmd) {
      hear({
        objectIdx: view.getUint16(at, true),
        targetObjectIdx: view.getUint16(at + 2, true),
        serverDist: view.getUint16(at + 4, true),
        posTo: point(at + 6),
        posZ: view.getInt16(at + 14, true) / 100,
      });
    } else {
      // Whatever is none of the three above is read as a mobMove. A further kind in recordCrowd
      // needs a branch of its own, or its bytes would be misread here.
      hear({
        objectIdx: view.getUint16(at, true),
        targetObjectIdx: view.getUint16(at + 2, true),
        serverDist: view.getUint16(at + 4, true),
        posTo: point(at + 6),
        posZ: view.getInt16(at + 14, true) / 100,
        moveMove: view.getUint8(at + 16),
        moveSpeed: view.getUint16(at + 4, true),
      });
    }
  }
}

export default [
  {
    name: 'receive 100,000 packets of a crowd / a bare DataView loop',
    limit: 30,
    prepare() {
      const stream = recordCrowd();
      // A Buffer may lie inside a larger ArrayBuffer, so the view needs its offset and length.
      const view = new DataView(stream.buffer, stream.byteOffset, stream.length);
      const chunks: Uint8Array[] = [];
      // Chunks share the stream's memory, and subarray stops at its end, so the last may be
      // shorter.
      for (let at = 0; at < stream.length; at += CHUNK_BYTES) chunks.push(stream.subarray(at, at + CHUNK_BYTES));

      // The record is kept, as the game keeps it, so that neither way can save itself from making one
      let last: object | undefined;
      const hear = (record: object) => {
        last = record;
      };
      const client = new GameClient();
      client.on('obj_moveto', hear).on('obj_stop', hear);
      client.on('damage', hear);
      return {
        ours() {
          // The stream ends with a whole packet, so no half of one is left over to spoil the next
          // run.
          for (const chunk of chunks) client.socket.emit('data', chunk);
          return last;
        },
        other() {
          readPlainly(view, hear);
          return last;
        },
      };
    },
  },
] satisfies Comparison[];
