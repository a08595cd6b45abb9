/*
 * Runs emitters by hand-fed time steps and compares what their particles show with worked-out
 * numbers. The tests go from births and deaths, through the timeline of a single particle, to how
 * planes lie in the world, which sprite cell they show and whether a lazily updated scene sees
 * them move. Ranges with equal ends take chance out of the results. Services are stubbed anew for
 * each test, while the camera and the scene's lazy flag are shared state that tests set
 * themselves.
 */
import * as THREE from 'three';
import { beforeEach, expect, test } from 'vitest';
import { ALIGN_TYPE, COORD_TYPE, type Emitter, EVENT_TYPE } from '../../loaders/effects/ParticleSystemData';
import { RangeColor4, RangeVector2, RangeVector3 } from '../../loaders/effects/ranges';
import { WorldScene } from '../../platform/scene/WorldScene';
import { Color4 } from '../../types/Color4';
import '../EffectManager';
import { emitterRecord, event, just, stubEffectServices } from '../testing/effectFiles';
import type { ParticleEmitter } from './ParticleEmitter';
import { VALUE } from './values';

beforeEach(stubEffectServices);

/** One unit of the particle clock in seconds. */
const UNIT = 1 / 4.8;

function run(emitter: ParticleEmitter, seconds: number, steps = 1): void {
  for (let i = 0; i < steps; i++) emitter.update(seconds);
}

test('particles come at their rate, never too many at once, and end with the last loop', () => {
  // Half a particle is due in each frame, and one is born only when the sum exceeds 1: 0.5, 1,
  // then 1.5, which bears one and leaves 0.5.
  const steady = EffectManager._createEmitter(emitterRecord({ emitRate: just(32), particleCount: 99 }));
  const alive = Array.from({ length: 7 }, () => {
    steady.update(1 / 64);
    return steady.particles.length;
  });
  expect(alive).toEqual([0, 0, 1, 1, 2, 2, 3]);

  // 500 are due in each frame, but only 5 may live at once. A life of 4.8 units is one second, or
  // two frames. Two loops allow 2 * 5 births: the second five come in the frame in which the first
  // five die, and the fifth frame finds nothing left.
  const short = emitterRecord({ emitRate: just(1000), particleCount: 5, loopCount: 2, lifeTime: just(4.8) });
  const emitter = EffectManager._createEmitter(short);
  const runs: [alive: number, running: boolean][] = [];
  for (let i = 0; i < 5; i++) {
    const running = emitter.update(0.5);
    runs.push([emitter.particles.length, running]);
  }
  expect(runs).toEqual([
    [5, true],
    [5, true],
    [5, true],
    [5, true],
    [0, false],
  ]);
  // Ten lives need only five objects, since the dead are put in the cache before the frame's
  // births and are used again.
  expect([emitter.totalParticleLives, emitter.particleCache.length]).toEqual([10, 5]);
});

const { ALPHA, COLOR, RED, ROTATION, SIZE, TEXTURE, TIMER, VELOCITY_X } = EVENT_TYPE;
const grey = (value: number) => new RangeColor4(new Color4(value, value, value, 1), new Color4(value, value, value, 1));
const size = (x: number, y: number) => new RangeVector2(new THREE.Vector2(x, y), new THREE.Vector2(x, y));

interface Course {
  what: string;
  events: Emitter['events'];
  value: number;
  /** At each whole unit of the particle's life. */
  course: number[];
}

// A ramp's step is the distance to its aim divided by the time between. Alpha falls from 1 to 0 in
// 2 units, so by 0.5 each, and keeps that step after its aim. Red first aims at 8, jumps to 6 at
// time 1 and goes on by 2. The size timer sets the clock from 3 back to 1, where the second size
// applies again. The spin moves by -900 a unit: 10 - 900 = -890, which is 190 within a turn.
test.for<Course>([
  { what: 'has its first size until an event sets one', events: [], value: VALUE.WIDTH, course: [10, 10] },
  {
    what: 'fades in a straight line, and runs on behind its aim',
    events: [event(ALPHA, 2, { alpha: just(0) }, true), event(ALPHA, 0, { alpha: just(1) })],
    value: VALUE.ALPHA,
    course: [1, 0.5, 0, -0.5],
  },
  {
    what: 'aims at the next fading event of its kind, past those that jump',
    events: [
      event(RED, 0, { red: just(0) }),
      event(COLOR, 1, { color: grey(9) }, true),
      event(RED, 1, { red: just(6) }),
      event(RED, 2, { red: just(8) }, true),
    ],
    value: VALUE.RED,
    course: [0, 6, 8, 10],
  },
  {
    what: 'jumps where a ramp has no time',
    events: [event(ROTATION, 0, { rotation: just(20) }), event(ROTATION, 0, { rotation: just(90) }, true)],
    value: VALUE.ROTATION,
    course: [90, 90],
  },
  {
    what: 'repeats a stretch of its events',
    events: [
      event(SIZE, 0, { size: size(1, 1) }),
      event(SIZE, 1, { size: size(2, 2) }),
      event(SIZE, 2, { size: size(3, 3) }),
      event(TIMER, 3, { timer: just(1) }),
    ],
    value: VALUE.HEIGHT,
    course: [1, 2, 3, 2, 3, 2],
  },
  {
    what: 'goes on living when an event leads to itself',
    events: [event(TIMER, 1, { timer: just(1) }), event(VELOCITY_X, 0, { velocityX: just(3) })],
    value: VALUE.X,
    course: [0, 3, 6],
  },
  {
    what: 'applies nothing more once its clock is past the last event',
    events: [event(TIMER, 1, { timer: just(50) }), event(TEXTURE, 2, { textureIndex: just(7) })],
    value: VALUE.TEXTURE_INDEX,
    course: [0, 0, 0],
  },
  {
    what: 'spins within a full turn, either way',
    events: [event(ROTATION, 0, { rotation: just(10) }), event(ROTATION, 1, { rotation: just(-890) }, true)],
    value: VALUE.ROTATION,
    course: [10, 190, 10],
  },
])('a particle $what', ({ events, value, course }) => {
  const emitter = EffectManager._createEmitter(emitterRecord({ events }));
  const { values } = emitter.createParticle();
  // `createParticle` has already applied the events of time 0, so the first sample is taken before
  // any time passes.
  const seen = course.map((_, i) => {
    if (i > 0) run(emitter, UNIT);
    // Rounding removes the error that adding up steps of 1 / 4.8 seconds leaves.
    return Math.round(values[value] * 1e6) / 1e6;
  });
  expect(seen).toEqual(course);
});

/** Where the emitter's only particle has the corners of its plane: the right and the upper direction, and its middle. */
function placeOf(emitter: ParticleEmitter): number[][] {
  // Starts at the parent, because its turn and position are part of the result.
  emitter.rootObj.parent!.updateMatrixWorld(true);
  const { mesh } = emitter.particles[0];
  // Elements 0, 4 and 12 begin the matrix's x axis, y axis and position. Adding 0 turns -0 into 0,
  // which `toEqual` holds apart.
  return [0, 4, 12].map((column) =>
    mesh!.matrixWorld.elements.slice(column, column + 3).map((x) => Math.round(x * 1000) / 1000 + 0),
  );
}

test('planes face the camera, stand upright or lie as they are, and drift by the world', () => {
  // Looks west and down.
  camera.quaternion.setFromEuler(new THREE.Euler(Math.PI / 3, 0, Math.PI / 2, 'ZXY'));
  const parent = new THREE.Object3D();
  parent.position.set(5, 0, 0);
  parent.rotation.z = Math.PI / 2;
  // The emitter reads the parent's `matrixWorld` as it stands when it cancels the parent's turn,
  // so it must be up to date before the run.
  parent.updateMatrixWorld();
  const up = new THREE.Vector3(1, 0, 0);
  const record = { emitRadius: new RangeVector3(up, up), events: [event(SIZE, 0, { size: size(2, 4) })] };
  const show = (alignType: number, coordType: number) => {
    const emitter = EffectManager._createEmitter(emitterRecord({ ...record, alignType, coordType }));
    // Must come before the run: without a parent there is no turn to cancel.
    parent.add(emitter.rootObj);
    run(emitter, 1.01);
    return placeOf(emitter);
  };
  // The camera is tilted by 60 degrees, so a height of 4 splits into 4 * cos 60° = 2 sideways and
  // 4 * sin 60° = 3.464 upward.
  const [half, steep] = [4 * 0.5, 3.464];
  expect(show(ALIGN_TYPE.BILLBOARD, COORD_TYPE.WORLD)).toEqual([
    [0, 2, 0],
    [-half, 0, steep],
    [6, 0, 0],
  ]);
  expect(show(ALIGN_TYPE.AXIS_ALIGNED, COORD_TYPE.LOCAL_WORLD)).toEqual([
    [0, 2, 0],
    [0, 0, 4],
    [6, 0, 0],
  ]);
  // Here the parent's quarter turn stays in: the offset (1, 0, 0) becomes (0, 1, 0), and the
  // middle lies at (5, 1, 0) instead of (6, 0, 0).
  expect(show(ALIGN_TYPE.WORLD_MESH, COORD_TYPE.LOCAL)).toEqual([
    [0, 2, 0],
    [-4, 0, 0],
    [5, 1, 0],
  ]);
});

test('a sprite sheet shows the cell of the moment, and 0 columns are one', () => {
  const events = [event(TEXTURE, 0, { textureIndex: just(5.9) }), event(SIZE, 0, { size: size(0, 1) })];
  const cellOf = (spriteCols: number, spriteRows: number) => {
    const emitter = EffectManager._createEmitter(emitterRecord({ spriteCols, spriteRows, events }));
    // No update has run, so `_batch` is still undefined and the particle gets a mesh.
    const { mesh } = emitter.createParticle();
    const { uvOffset, uvScale } = mesh!.material.uniforms;
    return [uvOffset.value.x, uvOffset.value.y, uvScale.value.x, uvScale.value.y];
  };
  // 5.9 counts as cell 5: left is (5 % 4) / 4 = 0.25, and top is trunc(5 / 2) / 2 = 1.
  expect(cellOf(4, 2)).toEqual([0.25, 1, 0.25, 0.5]);
  expect(cellOf(0, 0)).toEqual([0, 0, 1, 1]);
});

test('a scene that only looks at what moved still sees particles move', () => {
  const world = new WorldScene();
  const emitter = EffectManager._createEmitter(
    emitterRecord({ events: [event(VELOCITY_X, 0, { velocityX: just(2) })] }),
  );
  world.add(emitter.rootObj);
  // The emitter's update has to flag its group of meshes as changed, or the scene would pass it
  // by.
  WorldScene.__tbLazyWorld = true;
  const { values, mesh } = emitter.createParticle();
  for (let frame = 0; frame < 3; frame++) {
    run(emitter, UNIT);
    world.updateMatrixWorld();
    expect(mesh!.matrixWorld.elements[12]).toBeCloseTo(values[VALUE.X]);
  }
  // The flag is static, so it would carry over into later tests.
  WorldScene.__tbLazyWorld = false;
  // Three frames of one unit each, at a speed of 2 a unit.
  expect(values[VALUE.X]).toBeCloseTo(6);
});
