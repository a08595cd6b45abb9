import * as THREE from 'three';
import { CHANNEL_TYPE, MotionChannel } from '#src/loaders/models/MotionChannel';
import type { MeshSource } from '../formats/models/encodeMesh';

const STEPS = 24;
const FPS = 20;

/**
 * A ring of light that lies on the ground: two circles, the inner one with the texture's lower edge. At rest it is a
 * point, so that nothing shows before its motion starts.
 */
export function ringMesh(): MeshSource {
  const vertices: number[] = [];
  const uv: number[] = [];
  const faces: number[] = [];
  for (let i = 0; i <= STEPS; i++) {
    for (const edge of [0, 1]) {
      vertices.push(0, 0, 0);
      uv.push(0.5, edge ? 0.95 : 0.05);
    }
    if (i < STEPS) faces.push(2 * i, 2 * i + 1, 2 * i + 3, 2 * i, 2 * i + 3, 2 * i + 2);
  }
  return { vertices, faces, uv: [uv] };
}

/** Its vertices run outwards while the light goes out. */
export function ringMotion(seconds: number) {
  const frameCount = Math.round(seconds * FPS);
  const channels = Array.from({ length: 2 * (STEPS + 1) }, (_, vertex) => {
    const angle = (Math.floor(vertex / 2) / STEPS) * 2 * Math.PI;
    const way = new MotionChannel(CHANNEL_TYPE.Position, vertex);
    const light = new MotionChannel(CHANNEL_TYPE.Alpha, vertex);
    for (let frame = 0; frame < frameCount; frame++) {
      const part = frame / (frameCount - 1);
      way.frames.push(new THREE.Vector3(...placeOf(angle, vertex % 2, part)));
      // Out before the end: the last pose stays.
      light.frames.push(Math.max(0, 1 - 1.15 * part) ** 1.3);
    }
    return [way, light];
  }).flat();
  return { fps: FPS, frameCount, channels };
}

function placeOf(angle: number, edge: number, part: number): [number, number, number] {
  const out = 0.25 + 0.95 * (1 - (1 - part) ** 2);
  const radius = out + edge * (0.34 - 0.2 * part);
  return [radius * Math.cos(angle), radius * Math.sin(angle), 0.04 + edge * 0.1 * (1 - part)];
}
