/*
 * Runs MorphAnimManager on a small table, mesh and motion made in memory, and looks at the nodes
 * it hands out. Nothing arrives until files.deliver() is called, so each test steps through table,
 * mesh and motion in turn. The first test covers sharing, movement and material settings; the
 * second covers a mesh that fails once and comes on a later try.
 */
import * as THREE from 'three';
import { expect, test, vi } from 'vitest';
import { encodeMesh } from '#sampleworld/formats/models/encodeMesh';
import { encodeMotion } from '#sampleworld/formats/models/encodeMotion';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { serveFiles } from '../../loaders/testing/serveFiles';
import { AnimationHandler } from '../../platform/scene/AnimationHandler';
import { MorphAnimManager } from './MorphAnimManager';

test('everything placed of one kind moves in step, and what is missing stays empty', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  globalThis.renderer = { supportsBlendMinMax: () => true } as never;
  globalThis.TextureManager = { load: () => new THREE.Texture() } as never;
  // Vertex 1 travels from z 0 to z 2 in one second, at one frame a second.
  const wave = [new THREE.Vector3(0, 0, 0), new THREE.Vector3(0, 0, 2)];
  const row = (mesh: string, texture: string, ...flags: string[]) => ['', mesh, 'W.QMO', texture, '0.5', ...flags];
  // Row 0 is complete, row 1 names no mesh and so is never stored, and row 2 names a mesh that is
  // not served.
  const files = serveFiles({
    'MORPH.STB': encodeDataTable([
      row('FLAG.QMS', 'FLAG.DDS', '0', '', '0', '1', '5', '6', '1'),
      row('', 'FLAG.DDS', '', '', '', '', '', '', ''),
      row('GONE.QMS', 'FLAG.DDS', '', '', '', '', '5', '2', '1'),
    ]),
    'FLAG.QMS': encodeMesh({ vertices: new Array(9).fill(0), faces: [0, 1, 2] }),
    'W.QMO': encodeMotion({ fps: 1, frameCount: 2, channels: [{ type: 2, index: 1, frames: wave }] }),
  });
  let manager: MorphAnimManager | undefined;
  MorphAnimManager.load('MORPH.STB', (loaded) => (manager = loaded));
  files.deliver();
  // Two deliveries follow, because the motion is asked for only once the mesh has arrived.
  const ready = vi.fn();
  const nodes = [0, 0, 1, 2].map((kind) => manager!.create(kind, ready));
  files.deliver();
  files.deliver();
  const meshes = nodes.map((node) => node.children[0] as THREE.Mesh<THREE.BufferGeometry, THREE.MeshBasicMaterial>);
  expect([ready.mock.calls.length, meshes[2], meshes[3]]).toEqual([2, undefined, undefined]);
  expect(meshes[0].geometry).toBe(meshes[1].geometry);
  expect(files.asked.filter((path) => path === 'FLAG.QMS')).toHaveLength(1);

  // Half a second is half a frame at this rate, so z lies midway between 0 and 2.
  AnimationHandler.update(0.5);
  expect(meshes[0].geometry.attributes.position.getZ(1)).toBe(1);
  // Where the flag goes it is still seen.
  expect(meshes[0].geometry.boundingSphere?.containsPoint(wave[1])).toBe(true);

  // The empty alpha test cell parses to NaN, which is not zero and so counts as on; the zeros for
  // two-sided and depth test switch those off.
  const { material } = meshes[0];
  expect(material).toMatchObject({
    side: THREE.FrontSide,
    alphaTest: 0.5,
    depthTest: false,
    depthWrite: true,
    opacity: 0.5,
    transparent: true,
    blending: THREE.CustomBlending,
    blendSrc: THREE.SrcAlphaFactor,
    blendDst: THREE.OneMinusSrcAlphaFactor,
    blendEquation: THREE.AddEquation,
  });
  expect([meshes[0].geometry.__sharedAcrossMaps, material.map?.__sharedAcrossMaps]).toEqual([true, true]);
  warn.mockRestore();
});

test('a mesh that did not come is asked for again, for what stands there and what is placed later', () => {
  vi.useFakeTimers();
  globalThis.TextureManager = { load: () => new THREE.Texture() } as never;
  // The status 503 stands for a failure that may pass, so the manager keeps asking.
  const served: Record<string, Uint8Array | number> = {
    'MORPH.STB': encodeDataTable([['', 'FLAG.QMS', 'STILL.QMO', 'FLAG.DDS', 1, 1, 1, 1, 1, 5, 6, 1]]),
    'FLAG.QMS': 503,
    'STILL.QMO': encodeMotion({ fps: 1, frameCount: 1, channels: [] }),
  };
  const files = serveFiles(served);
  let manager: MorphAnimManager | undefined;
  MorphAnimManager.load('MORPH.STB', (loaded) => (manager = loaded));
  files.deliver();
  const early = manager!.create(0);
  files.deliver();

  // Changed before the timers run, so that the retry already finds the mesh.
  served['FLAG.QMS'] = encodeMesh({ vertices: new Array(9).fill(0), faces: [0, 1, 2] });
  vi.runOnlyPendingTimers();
  vi.useRealTimers();
  files.deliver();
  files.deliver();
  // The early node is filled by the cache's second answer, the new one at once from what is
  // cached.
  for (const flag of [early, manager!.create(0)]) expect(flag.children).toHaveLength(1);
});
