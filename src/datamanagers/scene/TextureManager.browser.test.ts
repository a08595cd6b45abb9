/*
 * Draws a square with a real WebGL renderer and reads a pixel back, so that filling a texture
 * after it was handed out is tested up to the graphics card. It runs once with WebGPU off and once
 * with it on in the settings, which decides whether the manager hooks the release of pixels to the
 * upload.
 */
import * as THREE from 'three';
import { afterAll, expect, test, vi } from 'vitest';
import { encodeTexture } from '#sampleworld/formats/textures/encodeTexture';
import { config } from '../../config';
import '../../loaders/textures/DDS';
import { serveFiles } from '../../loaders/testing/serveFiles';
import { createWebGLRenderer } from '../../platform/scene/SceneRenderer';
import { _TextureManager } from './TextureManager';

const SIDE = 8;
const ORANGE = [200, 100, 40, 255];

const drawer = createWebGLRenderer({});
drawer.setSize(1, 1, false);
afterAll(() => {
  drawer.forceContextLoss();
  delete config.webgpu;
  vi.unstubAllGlobals();
});

test.for([false, true])('a phone keeps no copy of what the graphics card has, except for WebGPU (%s)', (webgpu) => {
  config.webgpu = webgpu;
  config.textureQuality = 'high';
  vi.stubGlobal('renderer', drawer);
  vi.stubGlobal('APPLE_MOBILE', true);
  // The small copy that is listed isn't there, so the pixels come by way of a second texture.
  vi.stubGlobal('LowTextures', { lowPathFor: () => 'GONE', reportFailure() {} });
  const data = new Uint8ClampedArray(SIDE * SIDE * 4);
  for (let i = 0; i < data.length; i += 4) data.set(ORANGE, i);
  const files = serveFiles({ A: encodeTexture({ width: SIDE, height: SIDE, data }, 'RGBA') });
  const texture = new _TextureManager().load('A');

  const draw = () => {
    const mesh = new THREE.Mesh(new THREE.PlaneGeometry(2, 2), new THREE.MeshBasicMaterial({ map: texture }));
    drawer.render(new THREE.Scene().add(mesh), new THREE.OrthographicCamera(-1, 1, 1, -1, -1, 1));
    const pixel = new Uint8Array(4);
    const gl = drawer.getContext();
    gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
    return [...pixel];
  };
  // Others may draw with it before it has come.
  expect(draw()).toEqual([0, 0, 0, 255]);
  // The first round leaves GONE unanswered by any file, so the manager asks for A in full; the
  // second round brings A.
  files.deliver();
  files.deliver();
  // The first draw uploads the pixels and may empty the mipmaps; the second has to show the same
  // colour from what was uploaded.
  expect([draw(), draw()]).toEqual([ORANGE, ORANGE]);
  // Only the mipmaps are let go, so the image still tells its width of 8.
  expect([texture.mipmaps?.length === 0, texture.image.width]).toEqual([!webgpu, SIDE]);
});
