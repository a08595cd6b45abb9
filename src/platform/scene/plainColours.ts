import * as THREE from 'three';

/** Colours stay as the game's files store them: nothing is converted on the way in, nor (see the renderer) out. */
THREE.ColorManagement.enabled = false;

/** Intensity at which a light of three.js adds exactly its own colour to a fully lit surface. */
export const LIGHT_STRENGTH = Math.PI;
