/*
 * Keeps the map and the player's coordinates current. `#layOut` sizes the canvas for the present
 * layout, and `#draw` clears it, builds a new `MapSheet` around the player and lets each layer
 * paint on it. The ground picture is fetched once per change of zone, and the canvas stays blank
 * until it is there. The sheet of the last drawing is kept so that the tooltip can ask which
 * marker is under the pointer.
 */
import './minimap.css';
import type { MapManager } from '#src/maps/MapManager';
import type { ScreenPoint } from '#src/types/ScreenPoint';
import { attachTooltip } from '../../pointer/attachTooltip';
import { Dialog } from '../../widgets/Dialog';
import { HOVER_RADIUS, MapSheet } from './map/MapSheet';
import { drawnGround, type MapGround, plainGround } from './map/mapGround';
import { mapLayers, zoneTitle } from './map/mapLayers';
import { markerTooltip, QUEST_HINTS } from './map/markerTooltip';

ui.loadTemplateFile('minimap');

const ZOOM_LEVELS = [1, 1.5, 2, 3];
const DEFAULT_ZOOM = 1;
const REDRAW_MS = 100;
/** A denser screen gains nothing that one could see. */
const MOST_PIXEL_RATIO = 3;

/**
 * The map in the top-right corner: a disc around the player, or the whole zone. It draws on a timer of its own, never in
 * the game's frame; `map/mapLayers.ts` lists its marks. It emits `open-settings` and `layout-changed`.
 */
export class MiniMapDialog extends Dialog<{ 'open-settings': []; 'layout-changed': [] }> {
  static readonly HOVER_RADIUS = HOVER_RADIUS;
  static readonly QUEST_HINTS = QUEST_HINTS;

  /** What the canvas shows; none while it is blank. */
  sheet: MapSheet | null = null;
  readonly #canvas = this.find<HTMLCanvasElement>('canvas');
  readonly #pen = this.#canvas.getContext('2d')!;
  readonly #zone = ui.label(this, '.map-zone')!;
  readonly #coordinates = ui.label(this, '.map-coordinates')!;
  readonly #fold = ui.button(this, '.map-fold')!;
  readonly #layers = mapLayers();
  /** None while the zone's picture is on its way. */
  #ground: MapGround | null = null;
  /**
   * Set when a load starts, not when it ends, so that the redraws in between do not ask for the
   * same picture again.
   */
  #groundZone: number | undefined;
  #zoomIdx = DEFAULT_ZOOM;
  /**
   * The canvas's side in CSS pixels; `#ratio` says how many real pixels go to each.
   */
  #edge = 0;
  #ratio = 1;

  constructor() {
    super('minimap');
    ui.button(this, '.map-zoom-in')!.on('clicked', () => this.#zoom(1));
    ui.button(this, '.map-zoom-out')!.on('clicked', () => this.#zoom(-1));
    ui.button(this, '.map-settings')!.on('clicked', () => this.emit('open-settings'));
    this.#fold.on('clicked', () => this.toggleCollapse());
    attachTooltip(this.#canvas, (point) => this.#describe(point), { live: true });
    const channel = ui.label(this, '.map-channel')!;
    // A name goes before the number. The id is compared with undefined, so channel 0 still shows
    // as `CH.0`.
    channel.text(ui.channelName || (ui.channelId === undefined ? '' : `CH.${ui.channelId}`));
    if (!channel.text()) channel.hide();

    this.onViewportChange(() => this.#layOut());
    this.every(REDRAW_MS, () => this.#draw());
    this.#layOut();
  }

  isWorldMap(): boolean {
    return this._element.classList.contains('world-map');
  }

  toggleWorldMap(): void {
    // A folded map is not drawn, so it has to be unfolded before it grows.
    if (!this.isWorldMap() && this.isCollapsed()) this.toggleCollapse();
    this._element.classList.toggle('world-map');
    this.#layOut();
  }

  /** The small map is part of the HUD; the large one covers the view, and goes like any window. */
  override dismiss(): boolean {
    if (!this.isWorldMap()) return super.dismiss();
    this.toggleWorldMap();
    // True tells the caller that something was closed, although the dialog itself stays.
    return true;
  }

  toggleCollapse(): void {
    // `toggle` answers whether the class is now on. An unfolded map is filled by the next redraw,
    // at most about `REDRAW_MS` later.
    const isFolded = this._element.classList.toggle('collapsed');
    this.#fold.text(isFolded ? '+' : '–');
    this.#fold._element.title = isFolded ? 'Show map' : 'Minimize map';
    this.emit('layout-changed');
  }

  #zoom(steps: number): void {
    // A step past either end finds no level, and the index stays as it was.
    if (ZOOM_LEVELS[this.#zoomIdx + steps]) this.#zoomIdx += steps;
    this.#draw();
  }

  /** The style sheet docks it. */
  #layOut(): void {
    this.#edge = canvasEdge(this.isWorldMap());
    this.#ratio = Math.min(devicePixelRatio || 1, MOST_PIXEL_RATIO);
    // An edge of 168 at ratio 1.5 gives 252 real pixels. Setting the size wipes the canvas and
    // resets its pen, hence the drawing straight after.
    this.#canvas.width = this.#canvas.height = Math.round(this.#edge * this.#ratio);
    this._element.style.setProperty('--edge', `${this.#edge}px`);
    this.#draw();
    this.emit('layout-changed');
  }

  #draw(): void {
    if (this._element.hidden) return;
    const pen = this.#pen;
    // Scales the pen so that the layers can work in CSS pixels on any screen. It replaces the old
    // transform, so the scale does not add up from one drawing to the next.
    pen.setTransform(this.#ratio, 0, 0, this.#ratio, 0, 0);
    pen.clearRect(0, 0, this.#edge, this.#edge);
    pen.imageSmoothingQuality = 'high';
    // Dropped before the early returns, so that no tooltip appears for markers that have just been
    // wiped.
    this.sheet = null;
    const { map } = GZM;
    if (!map?.isLoaded || !MC?.pawn) return;

    const { position } = MC;
    this.#wantGround(map);
    this.#zone.text(zoneTitle(map.mapIdx));
    this.#coordinates.text(`${Math.round(position.x)}, ${Math.round(position.y)}`);
    // Tested only now, so a folded map still updates its zone name and coordinates and loads its
    // ground.
    if (this.isCollapsed() || !this.#ground) return;

    // No view means the whole zone; the zoom applies to the small map alone.
    const view = this.isWorldMap() ? null : { centre: position, scale: ZOOM_LEVELS[this.#zoomIdx] };
    this.sheet = new MapSheet(pen, this.#edge, map, this.#ground, view);
    for (const layer of this.#layers) layer.draw(this.sheet);
  }

  #wantGround(map: MapManager): void {
    if (map.mapIdx === this.#groundZone) return;
    this.#groundZone = map.mapIdx;
    const path = map.minimap?.path;
    // Without a picture the plain ground is there at once. Otherwise the old ground is dropped, so
    // that one zone is not drawn on another's picture.
    this.#ground = path ? null : plainGround(map);
    if (!path) return;
    DDS.loadCanvas(path, (art) => {
      // The picture may arrive late, when the window is gone or another zone is wanted.
      if (!this._element || map.mapIdx !== this.#groundZone) return;
      if (!art) console.warn(`Minimap: could not decode ${path}`);
      // A picture that cannot be decoded leaves the plain ground, so the markers still show.
      this.#ground = art ? drawnGround(map, art) : plainGround(map);
      this.#draw();
    });
  }

  #describe(point: ScreenPoint): HTMLElement | null {
    const { left, top } = ui.rect(this.#canvas);
    const { x, y } = ui.pointerPoint(point);
    // Markers are looked up from the canvas's own corner: with its left edge at 900, a pointer at
    // 1000 asks for x = 100.
    const marker = this.sheet?.markerAt({ x: x - left, y: y - top });
    this.#canvas.classList.toggle('over-marker', Boolean(marker));
    return marker ? markerTooltip(marker) : null;
  }
}

/** In canvas pixels. */
function canvasEdge(isWorldMap: boolean): number {
  const { width, height } = ui.viewportSize();
  // The large map leaves room around itself: in a view of 800 by 480 the height decides, 480 - 120
  // = 360. It stays between 180 and 400.
  if (isWorldMap) return Math.max(180, Math.min(400, width - 40, height - 120));
  if (ui.isMobileLayout()) return height <= 460 ? 88 : 96;
  return width > 1500 ? 168 : 148;
}

declare global {
  interface UI {
    MiniMapDialog: typeof MiniMapDialog;
    miniMapDialog: () => MiniMapDialog;
  }
}
ui.MiniMapDialog = MiniMapDialog;
ui.miniMapDialog = () => new MiniMapDialog();
