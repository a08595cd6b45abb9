/*
 * Runs a motion on a geometry of three vertices and checks the positions, texture coordinates and
 * alpha written to it. The channels include one for a vertex that does not exist and one of a type
 * that is not handled; neither may change the arrays.
 */
import * as THREE from 'three';
import { expect, test, vi } from 'vitest';
import { AnimationData } from '../loaders/models/AnimationData';
import { CHANNEL_TYPE, type FrameValue } from '../loaders/models/MotionChannel';
import { GeometryAnimator } from './GeometryAnimator';

test('vertices move, slide over their texture and fade; the others stay as they are', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const geometry = new THREE.BufferGeometry();
  geometry.setAttribute('position', new THREE.BufferAttribute(new Float32Array(9), 3));
  geometry.setAttribute('uv', new THREE.BufferAttribute(new Float32Array(6), 2));
  const data = new AnimationData();
  data.frameCount = 2;
  const add = (type: number, index: number, ...frames: FrameValue[]) => {
    data.channels.push(Object.assign(new AnimationData.Channel(type, index), { frames }));
  };
  add(CHANNEL_TYPE.Position, 1, new THREE.Vector3(1, 2, 3), new THREE.Vector3(3, 2, 1));
  add(CHANNEL_TYPE.Uv1, 2, new THREE.Vector2(0, 1), new THREE.Vector2(1, 0));
  add(CHANNEL_TYPE.Alpha, 0, 1, 0);
  // The vertices are 0 to 2, so index 3 lies just past the end.
  add(CHANNEL_TYPE.Position, 3, new THREE.Vector3(9, 9, 9), new THREE.Vector3(9, 9, 9));
  add(CHANNEL_TYPE.Uv2, 0, new THREE.Vector2(9, 9), new THREE.Vector2(9, 9));

  // It is there before its motion, as when the file comes late.
  const { channels } = data;
  data.channels = [];
  const animator = new GeometryAnimator(geometry, data);
  data.channels = channels;
  animator.play();
  // The channels arrived after construction, so this warning shows that `play` reads them anew.
  expect(warn.mock.calls).toEqual([['Encountered unhandled vertex animation channel type:', 64]]);
  warn.mockRestore();
  animator.play(0.5);
  animator.update(0);
  animator.stop();
  const { position, uv, alpha } = geometry.attributes;
  // Halfway between (1, 2, 3) and (3, 2, 1) is (2, 2, 2), written to vertex 1 alone.
  expect([...position.array]).toEqual([0, 0, 0, 2, 2, 2, 0, 0, 0]);
  expect([...uv.array]).toEqual([0, 0, 0, 0, 0.5, 0.5]);
  // The geometry had no alpha attribute; vertices without an alpha channel get 1.
  expect([...alpha.array]).toEqual([0.5, 1, 1]);
  // In three.js the version rises when an attribute is marked for update, and the renderer uploads
  // it again because of that.
  for (const attribute of [position, uv, alpha])
    expect((attribute as THREE.BufferAttribute).version).toBeGreaterThan(0);
});
