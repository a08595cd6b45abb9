import * as THREE from 'three';
import { QQ_TICK_PER_SEC } from '#src/constants/units';
import { QQ_BLEND_OP } from '#src/loaders/effects/convertQadexBlendOp';
import { QQ_BLEND } from '#src/loaders/effects/convertQadexBlendType';
import {
  ALIGN_TYPE,
  COORD_TYPE,
  Emitter,
  EVENT_TYPE,
  type ParticleEvent,
} from '#src/loaders/effects/ParticleSystemData';
import { RangeColor4, RangeFloat, RangeVector2, RangeVector3 } from '#src/loaders/effects/ranges';
import { Color4 } from '#src/types/Color4';
import { colourOf, PALETTE, type Paint } from '../palette';
import type { Place } from '../shapes/Place';
import { SHEETS, type Sprite, spritePath } from './sprites';

type Span = readonly [least: number, greatest: number];

/** A source of particles in seconds and metres, z up. */
export interface EmitterPlan {
  sprite: Sprite;
  paint: Paint;
  /** The colour that they turn to as they age. */
  cools?: Paint;
  /** Particles a second, and most at once. */
  rate: number;
  count: number;
  /** How often it spends its particles; 0 is for ever. */
  loops?: number;
  life: Span;
  /** Where particles begin. */
  box?: readonly [Place, Place];
  speed?: readonly [Place, Place];
  /** Downwards, in metres a second squared. */
  fall?: number;
  /** Seconds in which the courses below run, again and again; the whole life unless told otherwise. */
  beat?: number;
  /** Width, or width x height, at percentages of that time, such as "0% 0.1x0.6  100% 0.04". */
  size: string;
  opacity: string;
  spin?: number;
  /** Lies on the ground instead of facing the camera. */
  flat?: boolean;
  /** Stands on the ground, and turns to the camera about the upright axis alone. */
  upright?: boolean;
  /** Covers what is behind it, instead of shining over it. */
  solid?: boolean;
}

/** The particle clock's units in a second. */
const CLOCK = QQ_TICK_PER_SEC / 1000;

export function emitter(plan: EmitterPlan): Emitter {
  const {
    life,
    box = [
      [0, 0, 0],
      [0, 0, 0],
    ],
    speed,
    fall = 0,
    spin,
  } = plan;
  const longest = life[1] * CLOCK;
  const course = (plan.beat ?? life[1]) * CLOCK;
  const events: ParticleEvent[] = [];
  const at = (part: number, whole = course) => new RangeFloat(part * whole, part * whole);
  const same = <T>(value: T): [T, T] => [value, value];

  for (const [part, width, height = width] of stepsOf(plan.size)) {
    const size = new RangeVector2(...same(new THREE.Vector2(width, height)));
    events.push({ type: EVENT_TYPE.SIZE, time: at(part), blended: part > 0, size });
  }
  const paint = colourOf(PALETTE[plan.paint][1]);
  const cools = colourOf(PALETTE[plan.cools ?? plan.paint][1]);
  for (const [part, opacity] of stepsOf(plan.opacity)) {
    const [r, g, b] = paint.map((channel, i) => (channel + (cools[i] - channel) * part) / 255);
    const color = new RangeColor4(...same(new Color4(r, g, b, opacity)));
    events.push({ type: EVENT_TYPE.COLOR, time: at(part), blended: part > 0, color });
  }
  if (speed) {
    const velocity = new RangeVector3(...speed.map((way) => new THREE.Vector3(...way).divideScalar(CLOCK)));
    events.push({ type: EVENT_TYPE.VELOCITY, time: at(0), blended: false, velocity });
  }
  if (spin) {
    events.push({ type: EVENT_TYPE.ROTATION, time: at(0), blended: false, rotation: new RangeFloat(0, 360) });
    const turned = new RangeFloat(360 + spin * life[1], 360 + spin * life[1]);
    events.push({ type: EVENT_TYPE.ROTATION, time: at(1, longest), blended: true, rotation: turned });
  }
  const { columns = 1, rows = 1 } = SHEETS[plan.sprite] ?? {};
  if (columns * rows > 1) {
    // Begins anywhere, so that neighbours don't flicker alike.
    const [first, last] = [new RangeFloat(0, columns * rows), new RangeFloat(...same(3 * columns * rows))];
    events.push({ type: EVENT_TYPE.TEXTURE, time: at(0), blended: false, textureIndex: first });
    events.push({ type: EVENT_TYPE.TEXTURE, time: at(1, longest), blended: true, textureIndex: last });
  }
  if (plan.beat) events.push({ type: EVENT_TYPE.TIMER, time: at(1), blended: false, timer: new RangeFloat(0, 0) });
  const gravity = new THREE.Vector3(0, 0, -fall / CLOCK ** 2);
  return Object.assign(new Emitter(), {
    name: plan.sprite.toLowerCase(),
    lifeTime: new RangeFloat(life[0] * CLOCK, longest),
    emitRate: new RangeFloat(plan.rate, plan.rate),
    loopCount: plan.loops ?? 0,
    emitRadius: new RangeVector3(new THREE.Vector3(...box[0]), new THREE.Vector3(...box[1])),
    gravity: new RangeVector3(gravity, gravity),
    texturePath: spritePath(plan.sprite),
    particleCount: plan.count,
    alignType: plan.flat ? ALIGN_TYPE.WORLD_MESH : plan.upright ? ALIGN_TYPE.AXIS_ALIGNED : ALIGN_TYPE.BILLBOARD,
    coordType: COORD_TYPE.LOCAL_WORLD,
    spriteCols: columns,
    spriteRows: rows,
    blendSrc: QQ_BLEND.SRC_ALPHA,
    blendDst: plan.solid ? QQ_BLEND.INV_SRC_ALPHA : QQ_BLEND.ONE,
    blendOp: QQ_BLEND_OP.ADD,
    events,
  });
}

/** Parts of the time, and the values that are reached then. */
function stepsOf(text: string): number[][] {
  return Array.from(text.matchAll(/([\d.]+)% ([\d.x]+)/g), ([, percent, values]) => [
    Number(percent) / 100,
    ...values.split('x').map(Number),
  ]);
}
