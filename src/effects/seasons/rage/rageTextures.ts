/*
 * Paints three pictures once and hands the same textures to later callers, so disposing of one
 * would affect them all.
 */
import * as THREE from 'three';
import { paintDisc, paintEmber, paintFlames } from '../../stage/pictures';

const RING_SIZE = 128;
/**
 * Brightest at 0.78 of the radius, about 50 of the 64 pixels.
 */
const RING = {
  0: 'rgba(255,200,90,0)',
  0.55: 'rgba(255,200,90,0.05)',
  0.78: 'rgba(255,245,210,0.95)',
  0.9: 'rgba(255,170,60,0.35)',
  1: 'rgba(255,140,30,0)',
};

let textures: Record<'flame' | 'ember' | 'ring', THREE.Texture> | undefined;

/** Painted for the first aura, and kept for all. */
export function rageTextures() {
  textures ??= {
    flame: new THREE.CanvasTexture(paintFlames()),
    ember: new THREE.CanvasTexture(paintEmber()),
    ring: new THREE.CanvasTexture(paintDisc(RING_SIZE, RING)),
  };
  return textures;
}
