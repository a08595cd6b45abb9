/*
 * Applies the corrections that the server announces to the running map and the editors, and sends
 * the ones staff make. A gate change is logged, reported to `GateEditor` if it concerns the
 * current map, and then applied through `GZM.map`; gem and villager packets go to their own
 * globals. One packet is a question: `_answerGateHeight` works out a height and replies with the
 * same packet that `gateSetZ` sends. A gate is identified by its id together with its old point.
 */
import { from } from '../../PacketEvents';
import type { Read } from '../../PacketType';
import * as packets from '../../packets/game/staff/staffEdits';
import type { GameClientCore, GameFamily } from '../GameClientCore';

/** A centimetre, and what the wire's small floats lose far from the map's corner. */
const SAME_POINT = 0.015;

/**
 * Lets the event handler call a method that is defined under `requests` below and is not part of
 * the core client type.
 */
interface EditingClient extends GameClientCore {
  _answerGateHeight(question: Read<typeof packets.gateHeightQuestion>): void;
}

/**
 * For log lines only; the map and the editor receive the unrounded values.
 */
const twoDecimals = (value: number): string => value.toFixed(2);

/**
 * Staff correct warp gates, gem glows and villagers while the game runs, and every client follows. An editor opens
 * only when the server says so.
 */
export const staffEdits = {
  labels: [
    [0x7e7, 'gate edit'],
    [0x839, 'gem position'],
  ],
  events: {
    _gate_moved: from(packets.gateMoved, ({ id, map, x, y, newX, newY }) => {
      const [fromX, fromY, toX, toY] = [x, y, newX, newY].map(twoDecimals);
      console.log(`[gate edit] gate ${id} zone ${map} ${fromX},${fromY} -> ${toX},${toY}`);
      if (!GZM.map) return;
      // The editor is given the old point, before the map moves the gate away from it. The map
      // call below gets the zone as an argument and is made for other zones too.
      if (map === GZM.map.mapIdx) GateEditor.noteServerUpdate(id, x, y);
      const isUnderPlayer = GZM.map.moveWarpGate(id, map, x, y, newX, newY);
      // A gate dropped onto the player would otherwise warp them at once.
      if (isUnderPlayer) StateManager.get('game').suppressWarpTrigger();
    }),
    _gate_height_question: from(packets.gateHeightQuestion, (question, client: EditingClient) => {
      // `_answerGateHeight` asserts that a map exists, so this check has to come first.
      if (GZM.map) client._answerGateHeight(question);
    }),
    _gate_height_set: from(packets.gateHeightSet, ({ id, map, x, y, pinned, z }) => {
      console.log(`[gate edit] gate ${id} zone ${map} height ${pinned ? twoDecimals(z) : 'auto'}`);
      if (!GZM.map) return;
      if (map === GZM.map.mapIdx) GateEditor.noteServerUpdate(id, x, y);
      GZM.map.setWarpGateZ(id, map, x, y, pinned, z);
    }),
    _gate_edit_mode: from(packets.gateEditMode, ({ on }) => GateEditor.setEnabled(on)),
    _gate_table: from(packets.gateTable, ({ rows }) => GZM.map?.applyGateSync(rows)),
    _gem_anchor_saved: from(packets.gemAnchorSaved, ({ slot, model, has, x, y, z }) => {
      // Without an anchor the coordinates are ignored, and null is handed over in place of a
      // point.
      GemAnchors.apply(slot, model, has ? [x, y, z] : null);
      GemEditor.noteServerUpdate(slot, model);
    }),
    _gem_edit_mode: from(packets.gemEditMode, ({ on }) => GemEditor.setEnabled(on)),
    _gem_anchor_page: from(packets.gemAnchorPage, ({ first, rows }) => GemAnchors.applySync(first, rows)),
    _npc_edit_mode: from(packets.npcEditMode, ({ on }) => NpcEditor.setEnabled(on)),
    _npc_edit_result: from(packets.npcEditResult, ({ objectIdx, ok, x, y, dir }) =>
      NpcEditor.noteResult({ objectIdx, ok, x, y, dir }),
    ),
  },

  requests: {
    /** The old point names the gate, since several may share an id. */
    gateSetXY(id: number, map: number, x: number, y: number, newX: number, newY: number): void {
      this.request(packets.gateSetXY, { id, map, x, y, newX, newY });
    },

    /** Not pinned, the portal finds its height on the ground by itself. */
    gateSetZ(id: number, map: number, x: number, y: number, pinned: boolean, z: number): void {
      this.request(packets.gateSetZ, { id, map, x, y, pinned, z });
    },

    gateRequestSync(): void {
      this.request(packets.gateRequestSync, {});
    },

    // The point comes as one array in the order x, y, z; a shorter array would leave coordinates
    // undefined.
    gemAnchorSet(slot: number, model: number, [x, y, z]: readonly number[]): void {
      this.request(packets.gemAnchorSet, { slot, model, x, y, z });
    },

    gemAnchorClear(slot: number, model: number): void {
      this.request(packets.gemAnchorClear, { slot, model });
    },

    gemAnchorRequestSync(): void {
      this.request(packets.gemAnchorRequestSync, {});
    },

    npcEditMove(objectIdx: number, x: number, y: number, dir: number): void {
      this.request(packets.npcEditMove, { objectIdx, x, y, dir });
    },

    /** The server shows what is around this point, for as long as it hears of it. */
    spectateAt(x: number, y: number): void {
      this.request(packets.spectateAt, { x, y });
    },

    spectateOff(): void {
      this.request(packets.spectateOff, {});
    },

    // Mode 0 takes the height of the player; any other mode takes the floor of the drawn portal
    // plus `delta`. When no height can be found, nothing is sent.
    _answerGateHeight({ id, map, x, y, mode, delta }: Read<typeof packets.gateHeightQuestion>): void {
      const near = (a: number, b: number) => Math.abs(a - b) < SAME_POINT;
      // Both axes must lie within `SAME_POINT`, because an exact comparison would fail on rounded
      // floats. For a gate at x 100, a question with 100.01 matches and one with 100.02 does not.
      const index = GZM.map!.warps.findIndex((warp) => warp.warpId === id && near(warp.x, x) && near(warp.y, y));
      if (index < 0) {
        GCM.system('That gate is not on this map -- stand on its map to set its height.');
        return;
      }
      let z = MC?.position?.z;
      if (mode !== 0) {
        const floor = GZM.map!.warpFloorZ(index);
        // A floor of 0 is a valid height, so only a missing value counts as not drawn.
        if (floor === undefined || floor === null) {
          GCM.system('That portal has not been drawn yet -- walk closer and try again.');
          return;
        }
        z = floor + delta;
      }
      // `z` is still undefined here if mode 0 was asked while there is no player position. The
      // reply repeats the point from the question, not the one stored in the map.
      if (z !== undefined) this.request(packets.gateSetZ, { id, map, x, y, pinned: true, z });
    },
  },
} satisfies GameFamily;
