/*
 * Draws small encoded textures with a WebGL renderer and onto 2D canvases, then compares corner
 * pixels with what was painted. Files come through serveFiles, so nothing arrives until deliver is
 * called, and DDS takes the renderer and the quality setting from globals that each test must set
 * before it loads. Transparent DXT1 blocks and loads that succeed only after a failure are covered
 * through the canvas path.
 */
import * as THREE from 'three';
import { expect, test, vi } from 'vitest';
import { encodeTexture, type TextureFormat } from '#sampleworld/formats/textures/encodeTexture';
import { config } from '../../config';
import { createWebGLRenderer } from '../../platform/scene/SceneRenderer';
import type { SceneTexture } from '../../platform/scene/SceneTexture';
import { serveFiles } from '../testing/serveFiles';
import { DDS } from './DDS';

const SIDE = 4;
const RED = [255, 0, 0, 255];
const BLUE = [0, 0, 255, 255];

test('every kind of texture is drawn as it was painted, its first row at the top of a canvas', () => {
  config.textureQuality = 'high';
  const renderer = createWebGLRenderer({});
  globalThis.renderer = renderer;
  const target = new THREE.WebGLRenderTarget(SIDE, SIDE);
  const camera = new THREE.OrthographicCamera();
  const data = new Uint8ClampedArray(SIDE * SIDE * 4);
  // Of the 64 bytes the first 32 are red, so rows 0 and 1 are red and rows 2 and 3 blue.
  for (let i = 0; i < data.length; i += 4) data.set(i < data.length / 2 ? RED : BLUE, i);

  for (const format of ['DXT1', 'DXT5', 'RGBA', 'RGB'] satisfies TextureFormat[]) {
    const files = serveFiles({ A: encodeTexture({ width: SIDE, height: SIDE, data }, format) });
    let texture: SceneTexture | undefined;
    DDS.load('A', (arrived) => {
      texture = arrived;
    });
    files.deliver();
    const scene = new THREE.Scene();
    scene.add(new THREE.Mesh(new THREE.PlaneGeometry(2, 2), new THREE.MeshBasicMaterial({ map: texture })));
    camera.position.z = 1;
    renderer.setRenderTarget(target);
    renderer.render(scene, camera);
    const pixels = new Uint8Array(data.length);
    renderer.readRenderTargetPixels(target, 0, 0, SIDE, SIDE, pixels);
    // The plane's v grows upwards, and v = 0 is the file's first row.
    expect([Array.from(pixels.slice(0, 4)), Array.from(pixels.slice(-4))], format).toEqual([RED, BLUE]);

    // A canvas counts its rows from the top, so the same order of colours here means that the
    // picture stands upright.
    const art = DDS.toCanvas(texture)!.getContext('2d')!.getImageData(0, 0, SIDE, SIDE).data;
    expect([Array.from(art.slice(0, 4)), Array.from(art.slice(-4))], format).toEqual([RED, BLUE]);
  }
  renderer.forceContextLoss();
});

test('a picture for the windows keeps its holes, whatever the card takes', () => {
  const file = encodeTexture({ width: 6, height: 6, data: new Uint8ClampedArray(6 * 6 * 4).fill(255) }, 'DXT1');
  // The first block with its lesser colour first, and the hole everywhere.
  file.set([0, 0, 255, 255, 255, 255, 255, 255], 128);
  // The card must make no difference: loadCanvas has blocks kept as they are and decodes them
  // itself, so code 3 with c0 = 0 below c1 = 0xffff gives alpha 0.
  for (const takesBlocks of [true, false]) {
    globalThis.renderer = { supportsCompressedTextureS3TC: () => takesBlocks } as typeof renderer;
    const files = serveFiles({ A: file });
    let art: HTMLCanvasElement | null = null;
    DDS.loadCanvas('A', (canvas) => {
      art = canvas;
    });
    files.deliver();
    const pixels = art!.getContext('2d')!.getImageData(0, 0, 6, 6).data;
    expect([pixels[3], pixels.at(-1)]).toEqual([0, 255]);
  }

  vi.useFakeTimers();
  const served: Record<string, Uint8Array | number> = { A: 503, B: file.slice(0, 9) };
  const files = serveFiles(served);
  const shown = vi.fn();
  for (const path in served) DDS.loadCanvas(path, shown);
  files.deliver();
  // serveFiles looks a path up on delivery, so changing this same object mends both files for the
  // next attempt.
  Object.assign(served, { A: file, B: file });
  vi.runAllTimers();
  vi.useRealTimers();
  // The first delivery emptied the queue, so this one answers only loads that were asked for while
  // the timers ran.
  files.deliver();
  const canvas = expect.any(HTMLCanvasElement);
  expect(shown.mock.calls, 'a picture that failed once comes later').toEqual([[null], [null], [canvas], [canvas]]);
});
