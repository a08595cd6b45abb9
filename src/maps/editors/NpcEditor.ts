/*
 * Turns drags of floor rings and clicks on panel buttons into changes of where villagers stand and
 * face. Each change is shown on the local villager first, then sent to the server, while its
 * former stand is kept both for undo and for putting it back. `noteResult` settles the change when
 * the answer comes, and `update` does so when none comes in time. `update` also keeps one ring for
 * each villager in view and refreshes the panel, looking villagers up by index each time.
 */
import * as THREE from 'three';
import type { NpcObject } from '../../objects/NpcObject';
import type { MapManager } from '../MapManager';
import { EditorPanel, type InfoLines, placeText } from './EditorPanel';
import { Handle, type HandleLook } from './Handle';
import { isDragged, type Pointer, PRIMARY_BUTTON, WorldEditor } from './WorldEditor';

const LOOK: HandleLook = {
  inner: 0.55,
  outer: 0.85,
  segments: 24,
  stemHeight: 2.2,
  stemRadius: 0.06,
  idleColour: 0xffa53d,
};
/** For an answer that was lost: a refusal is answered too. */
const COMMIT_TIMEOUT_MS = 4000;
const TURNS = [-45, -15, 15, 45];
/** Metres that the player walks before the list's distances are told anew. */
const LIST_STRIDE = 5;

/** Metres, and degrees from 0 to below 360. */
interface Stand {
  x: number;
  y: number;
  dir: number;
}

const { degToRad, radToDeg, euclideanModulo } = THREE.MathUtils;
/**
 * Also right for negative angles: -15 becomes 345, where `%` would leave -15.
 */
const wrap = (degrees: number) => euclideanModulo(degrees, 360);
/**
 * The villager's own direction is in radians, a stand's in degrees; `put` turns it back.
 */
const standOf = ({ position: { x, y }, direction }: NpcObject): Stand => ({ x, y, dir: wrap(radToDeg(direction)) });
const labelOf = ({ name, charIdx }: NpcObject) => name || `NPC ${charIdx || '?'}`;

/**
 * Empty while there is no object manager. The class is read from the global, as the import above
 * brings in the type alone.
 */
const npcsInView = () =>
  (GZM.objects?.objects ?? []).filter((object): object is NpcObject => object instanceof globalThis.NpcObject);
const npcByIdx = (idx: number) => npcsInView().find(({ serverObjectIdx }) => serverObjectIdx === idx);

/**
 * Does nothing without a villager. A stand has no height, so the old one is kept until the drop.
 */
function put(npc: NpcObject | undefined, { x, y, dir }: Stand): void {
  npc?.setPosition(x, y, npc.position.z);
  npc?.dropFromSky();
  npc?.setDirection(degToRad(dir));
}

/**
 * Moves and turns villagers; each change is saved at once. They are known by the server's index, never held: the server
 * shows a move by taking the villager away and sending a new one.
 */
export class _NpcEditor extends WorldEditor {
  /**
   * Server index, or -1 for none. It is kept while the villager is away, so the choice outlasts a
   * respawn.
   */
  selected = -1;
  #map: MapManager | null = null;
  readonly #handles = new Map<number, Handle>();
  /**
   * `origin` stays as it was at the press; `at` follows the pointer. `moved` tells a drag from a
   * click that only selects.
   */
  #drag: { idx: number; press: Pointer; origin: THREE.Vector3; at: THREE.Vector3; moved: boolean } | null = null;
  /**
   * The change not yet answered; after `until`, in milliseconds of `Date.now()`, `origin` is put
   * back.
   */
  #pending: { idx: number; origin: Stand; until: number } | null = null;
  /** What the last change replaced. */
  #undo: { idx: number; origin: Stand } | null = null;

  update(): void {
    const { map } = GZM;
    if (!this.panel || !map) return;
    if (map !== this.#map) this.leaveZone();
    this.#map = map;
    if (this.#pending && Date.now() > this.#pending.until) {
      put(npcByIdx(this.#pending.idx), this.#pending.origin);
      this.#pending = null;
    }
    // Read after the steps above, so that rings and list already show a stand that was just put
    // back.
    const npcs = npcsInView();
    this.#showHandles(map, npcs);
    this.panel.showInfo(this.#describe(map));
    this.#showList(this.panel, map, npcs);
  }

  /** In the next zone the same indexes are other villagers'. */
  leaveZone(): void {
    for (const handle of this.#handles.values()) handle.dispose();
    this.#handles.clear();
    this.selected = -1;
    this.#map = this.#drag = this.#pending = this.#undo = null;
  }

  onMouseDown(press: Pointer, ray: THREE.Raycaster): boolean {
    if (!this.enabled || press.button !== PRIMARY_BUTTON) return false;
    // Of two rings equally near, `pick` keeps the earlier, so sorting lets the lower index win
    // whatever order the rings were made in.
    const idx = Handle.pick(
      [...this.#handles].sort(([a], [b]) => a - b),
      ray,
    );
    const npc = idx < 0 ? undefined : npcByIdx(idx);
    if (!npc) return false;
    this.selected = idx;
    // Two clones, since `at` is overwritten during the drag and `origin` must not change with it.
    this.#drag = { idx, press, origin: npc.position.clone(), at: npc.position.clone(), moved: false };
    return true;
  }

  onMouseMove(pointer: Pointer, ray: THREE.Raycaster): boolean {
    const drag = this.#drag;
    if (!drag) return false;
    // Once set it stays set, so a villager dragged out and back to the start is still a drag.
    drag.moved ||= isDragged(drag.press, pointer);
    // Where the ray meets no ground, the last point stands.
    const point = drag.moved && this.#map?.rayPick(ray)?.point;
    if (point) npcByIdx(drag.idx)?.setPosition(...drag.at.copy(point).toArray());
    return true;
  }

  onMouseUp(): boolean {
    if (!this.#drag) return false;
    const { idx, at, origin, moved } = this.#drag;
    this.#drag = null;
    // A plain click sends nothing, nor does a drag whose villager is gone at the release.
    const npc = moved && npcByIdx(idx);
    if (npc) {
      const { dir } = standOf(npc);
      this.#commit(idx, { x: at.x, y: at.y, dir }, { x: origin.x, y: origin.y, dir });
    }
    return true;
  }

  /** A refusal says where the villager still stands; 0, 0 if the server has none by that index. */
  noteResult({ objectIdx, ok, ...stand }: Stand & { objectIdx: number; ok: boolean }): void {
    const awaited = this.#pending?.idx === objectIdx ? this.#pending : null;
    if (awaited) this.#pending = null;
    if (ok) return;
    // A stand of 0, 5 is taken as real; only 0, 0 falls back to the stand kept here, and without
    // that nothing moves.
    const back = stand.x || stand.y ? stand : awaited?.origin;
    if (back) put(npcByIdx(objectIdx), back);
    // A refused change leaves nothing to undo.
    if (this.#undo?.idx === objectIdx) this.#undo = null;
  }

  nudge(dx: number, dy: number): void {
    this.#change(({ x, y }) => ({ x: x + dx, y: y + dy }));
  }

  /**
   * From 350, a turn of 15 gives 5.
   */
  turn(degrees: number): void {
    this.#change(({ dir }) => ({ dir: wrap(dir + degrees) }));
  }

  faceMe(): void {
    const me = MC?.position;
    // The quarter turn is there because `atan2` measures from +x, while a villager at 0 degrees
    // looks along -y. A player straight towards +x gives 0 + 90 = 90.
    if (me) this.#change(({ x, y }) => ({ dir: wrap(radToDeg(Math.atan2(me.y - y, me.x - x) + Math.PI / 2)) }));
  }

  toMe(): void {
    const me = MC?.position;
    // Not dropped from the sky: the player may stand under a roof.
    if (me)
      this.#change(
        () => ({ x: me.x, y: me.y }),
        (npc) => npc?.setPosition(me.x, me.y, me.z),
      );
  }

  undo(): void {
    const last = this.#undo;
    if (!last || !npcByIdx(last.idx)) {
      GCM.system('Nothing to undo here.');
      return;
    }
    // `#change` works on the selected villager, so the choice must move first.
    this.selected = last.idx;
    this.#change(() => last.origin);
    // `#change` has just recorded the undone stand as a new undo; without this line a second undo
    // would bring the change back.
    this.#undo = null;
  }

  protected buildPanel(): EditorPanel {
    const panel = new EditorPanel('npcs', 'NPC editor');
    panel.addInfo();
    panel.addCompass((dx, dy) => this.nudge(dx, dy));
    // The labels, such as "+15°", are no integer keys, so the object keeps the buttons in the
    // order of `TURNS`.
    const turns = TURNS.map((degrees) => [`${degrees > 0 ? '+' : ''}${degrees}°`, () => this.turn(degrees)]);
    panel.addButtons('turn', Object.fromEntries(turns));
    panel.addButtons(null, { 'face me': () => this.faceMe(), 'to me': () => this.toMe(), undo: () => this.undo() });
    panel.addHint('drag a ring to move  ·  every change is saved');
    panel.addList();
    return panel;
  }

  protected opened(): void {
    GCM.system("NPC editor open. Drag an NPC's ring to move it -- each drop is saved.");
    GCM.system('/npcedit off closes it.');
  }

  protected closed(): void {
    // Must come before `leaveZone`, which forgets the drag. A drag not yet dropped was never sent,
    // so it is taken back here.
    if (this.#drag) npcByIdx(this.#drag.idx)?.setPosition(...this.#drag.origin.toArray());
    this.leaveZone();
    GCM.system('NPC editor closed.');
  }

  /** Of the selected villager: shown here at once, and sent. */
  #change(alter: (now: Stand) => Partial<Stand>, show = put): void {
    const npc = npcByIdx(this.selected);
    if (!npc) {
      GCM.system("Click an NPC's ring first.");
      return;
    }
    const origin = standOf(npc);
    // What `alter` leaves out stays as it was: a turn gives only `dir`, so x and y come from
    // `origin`.
    const stand = { ...origin, ...alter(origin) };
    show(npc, stand);
    this.#commit(this.selected, stand, origin);
  }

  /**
   * Expects the villager to be shown in its new stand already. It keeps one undo and one awaited
   * answer, replacing the earlier ones.
   */
  #commit(idx: number, { x, y, dir }: Stand, origin: Stand): void {
    this.#undo = { idx, origin };
    this.#pending = { idx, origin, until: Date.now() + COMMIT_TIMEOUT_MS };
    netGame?.npcEditMove(idx, x, y, dir);
  }

  #showHandles(map: MapManager, npcs: NpcObject[]): void {
    for (const { serverObjectIdx: idx, position } of npcs) {
      const handle = this.#handles.get(idx) ?? new Handle(map.rootObj, LOOK);
      this.#handles.set(idx, handle);
      // During a drag the ring follows the pointer's point rather than the villager, which the
      // server may replace meanwhile.
      const dragged = this.#drag?.idx === idx ? this.#drag.at : null;
      handle.show(dragged ?? position, (dragged ?? position).z, idx === this.selected, dragged !== null);
    }
    for (const [idx, handle] of this.#handles) {
      if (npcs.some(({ serverObjectIdx }) => serverObjectIdx === idx)) continue;
      handle.dispose();
      this.#handles.delete(idx);
    }
  }

  #describe({ mapIdx }: MapManager): InfoLines {
    if (this.selected < 0) return [[['muted', 'No NPC selected.']], [['muted', 'Click a ring, or a row below.']]];
    const npc = npcByIdx(this.selected);
    if (!npc) return [[['muted', 'Respawning…']]];
    // Wrapped again after rounding: 359.7 rounds to 360 and is shown as 0.
    return [
      [['chosen', labelOf(npc)]],
      [['muted', `type ${npc.charIdx} · map ${mapIdx}`]],
      [placeText(npc.position)],
      [`facing ${wrap(Math.round(standOf(npc).dir))}°`, ['muted', this.#pending ? ' saving…' : '']],
    ];
  }

  #showList(panel: EditorPanel, { mapIdx }: MapManager, npcs: NpcObject[]): void {
    const me = MC?.position;
    // At x = 12 this is 2, at x = 13 it is 3, which changes the list's key below.
    const stride = me && [me.x, me.y].map((metres) => Math.round(metres / LIST_STRIDE));
    // Sorted, since a villager that respawns gets a new ring at the end of the map, and that alone
    // should not alter the key.
    const indexes = [...this.#handles.keys()].sort((a, b) => a - b);
    const away = (npc: NpcObject) => me?.distanceTo(npc.position) ?? 0;
    panel.showList([mapIdx, indexes, this.selected, stride].join(':'), () =>
      npcs
        .toSorted((a, b) => away(a) - away(b))
        .map((npc) => ({
          label: `${labelOf(npc)}  ${me ? `${Math.round(away(npc))}m` : ''}`,
          isSelected: npc.serverObjectIdx === this.selected,
          select: () => (this.selected = npc.serverObjectIdx),
        })),
    );
  }
}

declare global {
  var NpcEditor: _NpcEditor;
}
// `editors.ts` imports this module for its effect and reads the editor from this global.
globalThis.NpcEditor = new _NpcEditor();
