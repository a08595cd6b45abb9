import * as THREE from 'three';
import type { ShaderOptions } from '../datamanagers/scene/ShaderManager';
// Their files include these.
import './shaderPieces';

/** Drawn after everything solid, from back to front, without hiding each other. */
const PARTICLE = { transparent: true, depthWrite: false };

/** The game's own materials: the world's surfaces, the sky and the effects draw with copies of them. */
const MATERIALS: Record<string, [vertexFile: string, fragmentFile: string, options?: ShaderOptions]> = {
  terrain: ['terrain.vert', 'terrain.frag'],
  terrain_lmonly: ['terrain.vert', 'terrain_lmonly.frag'],
  staticobj: ['staticobj.vert', 'staticobj.frag'],
  staticobj_tree: ['staticobj.vert', 'staticobj_tree.frag'],
  staticobj_lmonly: ['staticobj.vert', 'staticobj_lmonly.frag'],
  // Surfaces may be given by either pair of corners, so they are seen from both sides.
  water: ['water.vert', 'water.frag', { transparent: true, depthWrite: false, side: THREE.DoubleSide }],
  // Seen from within, and drawn first: however small the dome is, it hides nothing of the world.
  skydome: ['skydome.vert', 'skydome.frag', { side: THREE.DoubleSide, depthWrite: false }],
  particle: ['particle.vert', 'particle.frag', PARTICLE],
  particlebatch: ['particlebatch.vert', 'particlebatch.frag', PARTICLE],
  // A default reaches the shader only with two or three components, so the one number is said three times.
  partmesh: ['partmesh.vert', 'partmesh.frag', { defaultAttributeValues: { alpha: [1, 1, 1] } }],
};

for (const [name, [vertex, fragment, options]] of Object.entries(MATERIALS)) {
  ShaderManager.register(name, vertex, fragment, options);
}
