/*
 * Builds the solid parts of effects out of tubes and blobs, and the one motion among them. The
 * table holds functions, not finished shapes, so nothing is built until effectFiles calls them; a
 * null motion means that no motion file is written. Its keys serve both as the type that plans
 * choose from and as file names.
 */
import * as THREE from 'three';
import { CHANNEL_TYPE, MotionChannel } from '#src/loaders/models/MotionChannel';
import { blob } from '../shapes/blob';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';

/** What is solid in an effect, and how it moves as a whole. */
export const EFFECT_MESHES = {
  /** Flies to +x. */
  ARROW: { shape: arrow, motion: null },
  CRYSTAL: { shape: crystal, motion: () => floating(4) },
  LOGS: { shape: logs, motion: null },
};

export type EffectMesh = keyof typeof EFFECT_MESHES;

function arrow() {
  const shaft = tube(
    [
      { at: [-0.4, 0, 0], width: 0.007 },
      { at: [0.32, 0, 0], width: 0.007 },
    ],
    { sides: 5, paint: 'ash' },
  );
  const head = tube(
    [
      { at: [0.3, 0, 0], width: 0.02, depth: 0.008 },
      { at: [0.42, 0, 0], width: 0.002, depth: 0.002 },
    ],
    { sides: 5, paint: 'steel' },
  );
  // Set off from the shaft first and turned afterwards, which spreads the three at 0, 120 and 240
  // degrees around it.
  const feathers = [0, 1, 2].map((i) =>
    blob([-0.34, 0, 0.022], [0.07, 0.003, 0.02], { sides: 6, rows: 4, paint: 'ember' }).turn((i * 2 * Math.PI) / 3),
  );
  return shaft.add(head, ...feathers).light();
}

/** A cut stone, a hand high. */
function crystal() {
  const rings = [
    { at: [0, 0, -0.34], width: 0.01 },
    { at: [0, 0, -0.06], width: 0.17 },
    { at: [0, 0, 0.1], width: 0.15 },
    { at: [0, 0, 0.36], width: 0.01 },
  ] as const;
  return tube(rings, { sides: 6, paint: 'charm' }).facet().light({ contrast: 0.5 });
}

/** Up and down over the ground, and once around. */
function floating(seconds: number) {
  const fps = 10;
  const frameCount = seconds * fps;
  const way = new MotionChannel(CHANNEL_TYPE.Position, 0);
  const turn = new MotionChannel(CHANNEL_TYPE.Rotation, 0);
  const up = new THREE.Vector3(0, 0, 1);
  // Stops short of the full turn: 4 seconds make 40 frames of 9 degrees, the last at 351. A frame
  // at 360 would repeat the first and make the loop stutter. The height swings between 1.1 and
  // 1.3.
  for (let frame = 0; frame < frameCount; frame++) {
    const angle = (2 * Math.PI * frame) / frameCount;
    way.frames.push(new THREE.Vector3(0, 0, 1.2 + 0.1 * Math.sin(angle)));
    turn.frames.push(new THREE.Quaternion().setFromAxisAngle(up, angle));
  }
  return { fps, frameCount, channels: [way, turn] };
}

/** Firewood in a ring of stones. */
function logs() {
  const all = new Shape();
  for (let i = 0; i < 5; i++) {
    const log = tube(
      [
        { at: [0.42, 0, 0.05], width: 0.065 },
        { at: [0.02, 0.03, 0.34], width: 0.045 },
      ],
      { sides: 6, paint: i % 2 ? 'hide' : 'oak' },
    );
    // 1.257 is a fifth of a full turn in radians, so it goes with the count of five; the 0.698 of
    // the stones is a ninth.
    all.add(log.turn(0, 0, i * 1.257));
  }
  for (let i = 0; i < 9; i++) {
    const size = 0.1 + 0.03 * Math.sin(i * 2.4);
    all.add(
      blob([0.62, 0, 0.05], [size, size * 1.2, size * 0.8], { sides: 6, rows: 4, paint: 'iron' }).turn(0, 0, i * 0.698),
    );
  }
  return all.facet().light();
}
