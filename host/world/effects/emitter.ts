import * as THREE from 'three';
import { QQ_TICK_PER_SEC } from '../../../src/constants/units';
import { QQ_BLEND_OP } from '../../../src/loaders/convertQadexBlendOp';
import { QQ_BLEND } from '../../../src/loaders/convertQadexBlendType';
import {
  ALIGN_TYPE,
  COORD_TYPE,
  Emitter,
  EVENT_TYPE,
  type ParticleEvent,
} from '../../../src/loaders/ParticleSystemData';
import { RangeColor4, RangeFloat, RangeVector2, RangeVector3 } from '../../../src/loaders/ranges';
import { Color4 } from '../../../src/types/Color4';
import { colourOf, PALETTE, type Paint } from '../palette';
import { type Sprite, spritePath } from './sprites';

type Place = readonly [x: number, y: number, z: number];
type Span = readonly [least: number, greatest: number];

/** A source of particles in seconds and metres, z up. */
export interface EmitterPlan {
  sprite: Sprite;
  paint: Paint;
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
  /** Width, or width x height, at percentages of the longest life, such as "0% 0.1x0.6  100% 0.04". */
  size: string;
  opacity: string;
  spin?: number;
  /** Lies on the ground instead of facing the camera. */
  flat?: boolean;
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
  const events: ParticleEvent[] = [];
  const at = (part: number) => new RangeFloat(part * longest, part * longest);
  const same = <T>(value: T): [T, T] => [value, value];

  for (const [part, width, height = width] of course(plan.size)) {
    const size = new RangeVector2(...same(new THREE.Vector2(width, height)));
    events.push({ type: EVENT_TYPE.SIZE, time: at(part), blended: part > 0, size });
  }
  const [r, g, b] = colourOf(PALETTE[plan.paint][1]).map((channel) => channel / 255);
  for (const [part, opacity] of course(plan.opacity)) {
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
    events.push({ type: EVENT_TYPE.ROTATION, time: at(1), blended: true, rotation: turned });
  }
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
    alignType: plan.flat ? ALIGN_TYPE.WORLD_MESH : ALIGN_TYPE.BILLBOARD,
    coordType: COORD_TYPE.LOCAL_WORLD,
    spriteCols: 1,
    spriteRows: 1,
    blendSrc: QQ_BLEND.SRC_ALPHA,
    blendDst: plan.solid ? QQ_BLEND.INV_SRC_ALPHA : QQ_BLEND.ONE,
    blendOp: QQ_BLEND_OP.ADD,
    events,
  });
}

/** Parts of a life, and the values that are reached then. */
function course(text: string): number[][] {
  return Array.from(text.matchAll(/([\d.]+)% ([\d.x]+)/g), ([, percent, values]) => [
    Number(percent) / 100,
    ...values.split('x').map(Number),
  ]);
}
