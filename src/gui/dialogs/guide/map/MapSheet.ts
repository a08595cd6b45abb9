import type { MapManager } from '#src/maps/MapManager';
import type { GroundPoint } from '#src/maps/types';
import type { QuestMarkerState } from '#src/pawns/npc/QuestMarker';
import { distanceBetween } from '#src/util/distanceBetween';
import type { MapGround } from './mapGround';
import { DOT_MARKER_RADIUS } from './marks';

/** In the canvas's logical pixels. */
export interface CanvasPoint {
  x: number;
  y: number;
}

/** A mark that the pointer can ask about. */
export interface Marker extends CanvasPoint {
  name: string;
  colour: string;
  radius: number;
  level?: number;
  questState?: QuestMarkerState | null;
}

/** How near the pointer must come to a dot; a larger mark reaches as much farther as it is larger. */
export const HOVER_RADIUS = 5;

/** One drawing of the map: the picture, the one way from the world onto it, and the marks that have a name. */
export class MapSheet {
  readonly pen: CanvasRenderingContext2D;
  readonly edge: number;
  readonly map: MapManager;
  /** Only the disc inside the canvas is seen. */
  readonly isRound: boolean;
  readonly markers: Marker[] = [];
  readonly #ground: MapGround;
  readonly #scale: number;
  readonly #origin: CanvasPoint;

  /** With `view` the ground is shown around a place of the world, without it whole. */
  constructor(
    pen: CanvasRenderingContext2D,
    edge: number,
    map: MapManager,
    ground: MapGround,
    view: { centre: GroundPoint; scale: number } | null,
  ) {
    this.pen = pen;
    this.edge = edge;
    this.map = map;
    this.isRound = view !== null;
    this.#ground = ground;
    const art = ground.picture;
    const scale = view?.scale ?? edge / Math.max(art.width, art.height);
    const middle = view ? ground.pixelOf(view.centre) : { x: art.width / 2, y: art.height / 2 };
    this.#scale = scale;
    this.#origin = { x: edge / 2 - middle.x * scale, y: edge / 2 - middle.y * scale };
    pen.drawImage(art, this.#origin.x, this.#origin.y, art.width * scale, art.height * scale);
  }

  project(place: GroundPoint): CanvasPoint {
    const { x, y } = this.#ground.pixelOf(place);
    return { x: this.#origin.x + x * this.#scale, y: this.#origin.y + y * this.#scale };
  }

  /** None for a place outside the canvas. */
  visiblePoint(place: GroundPoint): CanvasPoint | null {
    const point = this.project(place);
    return point.x >= 0 && point.x <= this.edge && point.y >= 0 && point.y <= this.edge ? point : null;
  }

  /** The nearest within reach; of two as near, the later. */
  markerAt(point: CanvasPoint): Marker | null {
    let found: Marker | null = null;
    let nearest = Infinity;
    for (const marker of this.markers) {
      const distance = distanceBetween(marker, point);
      if (distance > nearest || distance > HOVER_RADIUS + marker.radius - DOT_MARKER_RADIUS) continue;
      found = marker;
      nearest = distance;
    }
    return found;
  }
}
