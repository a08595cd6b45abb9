/*
 * Draws a single pixel with a real WebGL context and reads it back. Each case covers the whole
 * view with one lit square, so blue, the clear colour, means that nothing was drawn.
 */
import * as THREE from 'three';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { LitMaterial } from './LitMaterial';
import { LIGHT_STRENGTH } from './plainColours';
import { createWebGLRenderer, type SceneRenderer } from './SceneRenderer';
import { SceneTexture } from './SceneTexture';

let renderer: THREE.WebGLRenderer & SceneRenderer;

beforeAll(() => {
  renderer = createWebGLRenderer({});
  renderer.setSize(1, 1, false);
  renderer.setClearColor(0x0000ff, 1);
});
afterAll(() => renderer.forceContextLoss());

/**
 * Two equal texels, because the material's shader takes an empty texture one texel wide for one
 * that hasn't come.
 */
function textureOf(...texel: number[]): THREE.Texture {
  const texture = new THREE.DataTexture(new Uint8Array([...texel, ...texel]), 2, 1);
  texture.needsUpdate = true;
  return texture;
}
const NOT_THERE = new SceneTexture([], 0, 0);

// The plain surface is half of white, 127.5. At a threshold of 128/255 an alpha of 128 is still
// drawn and 127 is dropped.
test.each<[what: string, map: THREE.Texture, settings: THREE.MaterialParameters, shows: number[]]>([
  ['a texture in its own colours', textureOf(200, 100, 40, 255), {}, [200, 100, 40]],
  ['a plain surface while the texture is on its way', NOT_THERE, {}, [128, 128, 128]],
  ['black where an opaque texture is empty', textureOf(0, 0, 0, 0), {}, [0, 0, 0]],
  ['nothing of a leaf whose texture is on its way', NOT_THERE, { transparent: true, alphaTest: 0.5 }, [0, 0, 255]],
  ['what is as thick as the list asks', textureOf(200, 100, 40, 128), { alphaTest: 128 / 255 }, [200, 100, 40]],
  ['nothing of what is thinner', textureOf(200, 100, 40, 127), { alphaTest: 128 / 255 }, [0, 0, 255]],
])('shows %s', (_, map, settings, shows) => {
  const material = new LitMaterial({ map, ...settings });
  const light = new THREE.AmbientLight(0xffffff, LIGHT_STRENGTH);
  // Drawing a clone shows that the shader's change survives copying.
  const scene = new THREE.Scene().add(light, new THREE.Mesh(new THREE.PlaneGeometry(2, 2), material.clone()));
  renderer.render(scene, new THREE.OrthographicCamera(-1, 1, 1, -1, -1, 1));
  const pixel = new Uint8Array(4);
  const gl = renderer.getContext();
  // Must follow the render at once: the drawing buffer isn't kept after the frame is shown.
  gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
  const off = shows.map((value, channel) => Math.abs(value - pixel[channel]));
  expect(Math.max(...off), `[${pixel}]`).toBeLessThanOrEqual(1);
});
