/*
 * Turns drags on ring handles and clicks in a panel into requests that move a warp gate or pin its
 * portal's height. `update` has to be called again and again: it rebuilds the handles when the map
 * or its number of gates changes, expires an unanswered request, lets a held click go and
 * repaints. A request opens a wait in `#pending`, which ends with `noteServerUpdate`, the timeout,
 * a request for another gate or a refresh. Handles, selection, drag and wait share one index into
 * the map's `warps`, so `refresh` clears them together.
 */
import * as THREE from 'three';
import { distanceBetween } from '../../util/distanceBetween';
import type { WarpGate } from '../gates/MapGates';
import type { MapManager } from '../MapManager';
import { EditorPanel, type InfoLines, placeText } from './EditorPanel';
import { Handle, type HandleLook } from './Handle';
import { isDragged, type Pointer, PRIMARY_BUTTON, WorldEditor } from './WorldEditor';

const LOOK: HandleLook = {
  inner: 1.1,
  outer: 1.6,
  segments: 28,
  stemHeight: 2.6,
  stemRadius: 0.09,
  idleColour: 0x37c8ff,
};
/**
 * Dragging up from clientY 400 to 374 is 26 pixels, so the portal rises by 1 metre.
 */
const Z_PIXELS_PER_METRE = 26;
/** The server answers a refusal with a chat line alone. */
const COMMIT_TIMEOUT_MS = 3000;
/** What the wire's small floats lose far from the map's corner; metres. */
const SAME_POINT = 0.015;

interface Drag {
  idx: number;
  press: Pointer;
  /**
   * Height at the press. A shift-drag is measured from here and not from the last move, so going
   * back to the first pixel gives back the first height.
   */
  originZ: number;
  /**
   * Changed in place by the moves, then handed to `#await` on release, so it outlives the drag.
   */
  at: THREE.Vector3;
  /**
   * Once true it stays true, so a drag that returns to where it began isn't taken for a click.
   */
  moved: boolean;
}

/**
 * Moves the zone's warp gates, and pins their portals' heights. It only shows a portal elsewhere; the gate moves when the
 * server tells everybody. Gates are known by their place in the map's list, since several may share an id.
 */
export class _GateEditor extends WorldEditor {
  selected = -1;
  /** The one that the handles were made for. */
  #map: MapManager | null = null;
  #handles: Handle[] = [];
  #drag: Drag | null = null;
  /** The change that the server hasn't confirmed yet; a dropped gate is shown `at` its new place meanwhile. */
  #pending: { idx: number; at?: THREE.Vector3; until: number } | null = null;
  /** A request names its gate by where it stands, so the panel's clicks wait for the answer to the one before. */
  #held: (() => void)[] = [];

  refresh(): void {
    // Comes first, since it puts portals back through `#map`, which must still be the map they
    // belong to.
    this.#cancel();
    this.selected = -1;
    for (const handle of this.#handles) handle.dispose();
    const map = (this.#map = (this.enabled && GZM.map) || null);
    this.#handles = map?.warps.map(() => new Handle(map.rootObj, LOOK)) ?? [];
  }

  update(): void {
    const { map } = GZM;
    if (!this.panel || !map) return;
    // Handles pair with gates by index; with a list of another length, the loop below could call
    // `show` on a handle that doesn't exist.
    if (map !== this.#map || map.warps.length !== this.#handles.length) this.refresh();
    if (this.#pending && Date.now() > this.#pending.until) this.#giveUp(map, this.#pending.idx);
    // One click per call: its request opens a new wait, and the rest stay until that ends. After a
    // timeout just above, the next one goes out at once.
    if (!this.#pending) this.#held.shift()?.();

    for (const [idx, gate] of map.warps.entries()) {
      const isDragging = this.#drag?.idx === idx;
      // The drag wins over the wait, as a gate may be picked up again before the server has
      // answered for its last drop. A wait that the panel began has no `at`, so its ring stays at
      // the gate.
      const at = isDragging ? this.#drag?.at : this.#pending?.idx === idx ? this.#pending.at : undefined;
      this.#handles[idx].show(at ?? gate, at?.z ?? floorOf(map, idx), idx === this.selected, isDragging);
    }
    this.#paint(this.panel, map);
  }

  onMouseDown(press: Pointer, ray: THREE.Raycaster): boolean {
    // -1 is no index of `warps`, so a press of another button ends at the check below.
    const idx = press.button === PRIMARY_BUTTON ? Handle.pick(this.#handles.entries(), ray) : -1;
    const gate = this.#gate(idx);
    if (!gate) return false;
    const originZ = floorOf(this.#map!, idx);
    this.selected = idx;
    this.#drag = { idx, press, originZ, at: new THREE.Vector3(gate.x, gate.y, originZ), moved: false };
    return true;
  }

  onMouseMove(pointer: Pointer, ray: THREE.Raycaster): boolean {
    const drag = this.#drag;
    if (!drag) return false;
    drag.moved ||= isDragged(drag.press, pointer);
    if (!drag.moved) return true;
    const { at, press } = drag;
    // Shift counts as it was at the press; letting go of it midway doesn't turn a lift into a
    // move. clientY grows downwards, hence press minus pointer.
    if (press.shiftKey) at.z = drag.originZ + (press.clientY - pointer.clientY) / Z_PIXELS_PER_METRE;
    else at.copy(this.#map?.rayPick(ray)?.point ?? at);
    this.#map?.previewWarpGate(drag.idx, at.x, at.y, at.z);
    return true;
  }

  onMouseUp(): boolean {
    if (!this.#drag) return false;
    const { idx, at, press, moved } = this.#drag;
    this.#drag = null;
    if (!moved || !this.#gate(idx)) return true;
    // Height or place is sent, not both: after a plain drag `at.z` is just where the ray met the
    // ground, and serves the display alone.
    if (press.shiftKey) this.pinHeight(idx, at.z);
    else this.#move(idx, at.x, at.y);
    // The request above has already begun a wait without a point; this one replaces it, so that
    // the ring stays where it was dropped.
    this.#await(idx, at);
    return true;
  }

  /** Somebody's change is about to be applied to the gate that stands here. */
  noteServerUpdate(id: number, x: number, y: number): void {
    // Compares with the gate's old place, so it has to run before the new one is written. With the
    // gate at x 100 and 100.01 arriving, the distance of 0.01 is below `SAME_POINT` and the wait
    // ends.
    const gate = this.#pending && this.#gate(this.#pending.idx);
    if (gate?.warpId === id && distanceBetween(gate, { x, y }) < SAME_POINT) this.#endWait();
  }

  nudge(idx: number, dx: number, dy: number): void {
    const gate = this.#gate(idx);
    if (gate) this.#move(idx, gate.x + dx, gate.y + dy);
  }

  nudgeHeight(idx: number, dz: number): void {
    // A pinned gate counts from its pin, another from the floor found for it: floor 12.4 and a
    // nudge of 0.5 ask for a pin at 12.9. With no floor known, nothing is sent.
    const floor = this.#gate(idx)?.z ?? this.#map?.warpFloorZ(idx);
    if (floor !== undefined) this.pinHeight(idx, floor + dz);
  }

  pinHeight(idx: number, z: number): void {
    this.#setHeight(idx, true, z);
  }

  autoHeight(idx: number): void {
    this.#setHeight(idx, false, 0);
  }

  protected buildPanel(): EditorPanel {
    const panel = new EditorPanel('gates', 'Gate editor');
    panel.addInfo();
    panel.addCompass((dx, dy) => this.#withSelection((idx) => this.nudge(idx, dx, dy)));
    const lift = (dz: number) => this.#withSelection((idx) => this.nudgeHeight(idx, dz));
    panel.addButtons('height', {
      // The step is read at the click, so these keys follow the one chosen for the compass.
      up: () => lift(panel.step),
      down: () => lift(-panel.step),
      auto: () => this.#withSelection((idx) => this.autoHeight(idx)),
    });
    panel.addHint('drag a ring to move  ·  shift-drag for height');
    panel.addList();
    return panel;
  }

  protected opened(): void {
    this.refresh();
    GCM.system('Gate editor open. Drag a ring to move a portal, shift-drag for height.');
    GCM.system('/gate off closes it. /gate help lists the typed commands.');
  }

  protected closed(): void {
    this.refresh();
    GCM.system('Gate editor closed.');
  }

  /** None on a map that has been left. */
  #gate(idx: number): WarpGate | undefined {
    return this.#map === GZM.map ? this.#map?.warps[idx] : undefined;
  }

  #withSelection(act: (idx: number) => void): void {
    // Fixed at the click: a held action keeps its gate even if another row is selected before its
    // turn.
    const idx = this.selected;
    if (!this.#gate(idx)) GCM.system('Click a gate ring first.');
    else if (this.#pending || this.#held.length > 0) this.#held.push(() => act(idx));
    else act(idx);
  }

  #move(idx: number, x: number, y: number): void {
    // The caller must have checked that the gate exists, as `nudge` and `onMouseUp` do.
    const gate = this.#gate(idx)!;
    netGame?.gateSetXY(gate.warpId, this.#map!.mapIdx, gate.x, gate.y, x, y);
    this.#await(idx);
  }

  #setHeight(idx: number, pinned: boolean, z: number): void {
    const gate = this.#gate(idx);
    if (!gate) return;
    netGame?.gateSetZ(gate.warpId, this.#map!.mapIdx, gate.x, gate.y, pinned, z);
    this.#await(idx);
  }

  #await(idx: number, at?: THREE.Vector3): void {
    // There is room for one wait. Turning to another gate first sends the former's portal back;
    // for the same gate the preview stays and the time starts anew.
    if (this.#pending?.idx !== idx) this.#endWait();
    this.#pending = { idx, at, until: Date.now() + COMMIT_TIMEOUT_MS };
  }

  /** However it ends, the portal goes back to its gate, and moves only with that. */
  #endWait(): void {
    if (this.#pending) this.#map?.previewWarpGate(this.#pending.idx);
    this.#pending = null;
  }

  #giveUp(map: MapManager, idx: number): void {
    console.warn(
      `[gate edit] gate ${map.warps[idx]?.warpId ?? '?'} was not confirmed by the server; putting it back. ` +
        'Check the chat line for why -- the usual cause is the row not being found.',
    );
    this.#endWait();
  }

  #cancel(): void {
    this.#endWait();
    // A drag that is cut off before its release has no wait yet, so `#endWait` may not reach its
    // portal.
    if (this.#drag) this.#map?.previewWarpGate(this.#drag.idx);
    this.#drag = null;
    // Held clicks carry indices into the former list and would hit the wrong gates in a new one.
    this.#held = [];
  }

  #paint(panel: EditorPanel, map: MapManager): void {
    panel.showInfo(this.#describe(map));
    const labels = map.warps.map(
      ({ warpId, x, y, z }) => `gate ${warpId}  (${x.toFixed(0)}, ${y.toFixed(0)})${z === undefined ? '' : '  pinned'}`,
    );
    // Labels round to whole metres, so a nudge from 100.1 to 100.2 leaves the key, and with it the
    // list, as it was.
    panel.showList(`${this.selected}:${labels}`, () =>
      labels.map((label, idx) => ({ label, isSelected: idx === this.selected, select: () => (this.selected = idx) })),
    );
  }

  #describe(map: MapManager): InfoLines {
    const gate = this.#gate(this.selected);
    if (!gate) return [[['muted', 'No gate selected.']], [['muted', 'Click a ring, or a row below.']]];
    const height = this.#drag?.idx === this.selected ? this.#drag.at.z : map.warpFloorZ(this.selected);
    return [
      [['chosen', `gate ${gate.warpId} · map ${map.mapIdx}`]],
      [placeText(gate)],
      [`height ${height?.toFixed(2) ?? '?'} `, gate.z === undefined ? ['muted', 'auto'] : ['chosen', 'pinned']],
    ];
  }
}

function floorOf(map: MapManager, idx: number): number {
  const { x, y } = map.warps[idx];
  // Falls back from the portal's floor to the ground at the gate, then to 0, so that a ring has a
  // height even where neither is known.
  return map.warpFloorZ(idx) ?? map.findGroundHeight(x, y) ?? 0;
}

declare global {
  var GateEditor: _GateEditor;
}
globalThis.GateEditor = new _GateEditor();
