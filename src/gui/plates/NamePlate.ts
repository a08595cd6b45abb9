import type * as THREE from 'three';
import { isPlayer, type ZoneObject } from '../../objects/ZoneObject';
import type { Pawn } from '../../pawns/Pawn';
import { plainTexture } from '../../platform/scene/plainTexture';
import {
  BOSS_PLATE_WIDTH,
  CHAR_PLATE_WIDTH,
  GAUGE_AREA_HEIGHT,
  NAME_AREA_HEIGHT,
  PLATE_TOP_EXTRA,
  PLATE_WIDTH,
  SEL_ARROW_GAP,
  STAFF_PLATE_TOP_EXTRA,
} from './const';
import { crestOf } from './crests/crestOf';
import { measureName } from './drawing/outlinedText';
import { addBoss } from './rows/addBoss';
import { addItemRow } from './rows/addItemRow';
import { addPlayerRows } from './rows/addPlayerRows';
import { addCreatureRows, addTargetBar } from './rows/creatureRows';
import { addGauges, hasGauges } from './rows/gauges';
import { type Pen, Sketch } from './Sketch';

/** What the object's pawn hangs into the world; its image's size is the plate's, in window pixels. */
export interface PlateTexture extends THREE.CanvasTexture {
  /** Pixel rows above the name area. */
  plateTopExtra: number;
}

/** The picture over one object: its name, and what else is to be known about it at a glance. */
export class NamePlate {
  readonly object: ZoneObject;
  readonly texture: PlateTexture;
  /** Its player may wear a crest, which moves. */
  readonly isCrestPlate: boolean;
  /** It waits to be painted anew. */
  isQueued = false;
  /** Its object has left. */
  isOver = false;
  /** During which fight the crest, which then stands still, was last painted. */
  heldIn = 0;
  readonly #width: number;
  readonly #pen: Pen;
  #shown: Sketch | null = null;
  #pawn: Pawn | null = null;

  constructor(object: ZoneObject) {
    this.object = object;
    this.isCrestPlate = isPlayer(object) && crestOf(object) !== undefined;
    this.#width = widthOf(object);
    const topExtra = this.isCrestPlate ? STAFF_PLATE_TOP_EXTRA : isPlayer(object) ? PLATE_TOP_EXTRA : 0;
    const canvas = document.createElement('canvas');
    canvas.width = this.#width;
    canvas.height = topExtra + NAME_AREA_HEIGHT + (hasGauges(object) ? GAUGE_AREA_HEIGHT : 0);
    this.#pen = canvas.getContext('2d')!;
    this.#pen.translate(0, topExtra);
    this.texture = Object.assign(plainTexture(canvas), { plateTopExtra: topExtra });
    this.paint();
  }

  /** Unless it would look the same as before. */
  paint(): void {
    const sketch = sketchPlate(this.object, this.#width);
    if (this.#shown && sketch.isLike(this.#shown)) return;
    this.#shown = sketch;
    const { plateTopExtra } = this.texture;
    this.#pen.clearRect(0, -plateTopExtra, this.#width, this.#pen.canvas.height);
    sketch.paint(this.#pen);
    this.texture.needsUpdate = true;
  }

  /** Whether nobody will see it any more: not every object that leaves is reported. */
  hasEnded(): boolean {
    const { object } = this;
    this.#pawn = object.pawn ?? this.#pawn;
    const shown = this.#pawn?.nameTag;
    return (
      this.isOver ||
      this.#pawn?._destroyed === true ||
      (object.type === 'local' && MC !== object) ||
      (!!shown && shown.renderSprite.material.map !== this.texture)
    );
  }
}

function widthOf(object: ZoneObject): number {
  if (object.isBoss) return BOSS_PLATE_WIDTH;
  if (isPlayer(object)) return CHAR_PLATE_WIDTH;
  // Room for the darts beside a long name.
  if (object.type === 'item') return Math.max(PLATE_WIDTH, measureName(object.name ?? '').x + 2 * (SEL_ARROW_GAP + 13));
  return PLATE_WIDTH;
}

function sketchPlate(object: ZoneObject, width: number): Sketch {
  const sketch = new Sketch(width);
  if (object.isBoss) {
    addBoss(sketch, object);
  } else if (object.type === 'item') {
    addItemRow(sketch, object);
  } else if (isPlayer(object)) {
    addGauges(sketch, object, addPlayerRows(sketch, object));
  } else if (object.type === 'mob' && object.selected) {
    addTargetBar(sketch, object);
  } else {
    const textBottom = addCreatureRows(sketch, object);
    if (hasGauges(object)) addGauges(sketch, object, textBottom);
  }
  return sketch;
}
