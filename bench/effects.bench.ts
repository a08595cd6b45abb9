/*
 * Compares a frame of 50 playing effects, 50 particles each, with a frame that animates 2500
 * ordinary meshes. Both ways end in updateMatrixWorld and neither draws, so only the work on the
 * scene graph and the particles is timed. Our effects are started once and then driven through the
 * shared AnimationHandler, which the other way never touches.
 */
import * as THREE from 'three';
import { emitter } from '#sampleworld/effects/emitter';
import '#src/effects/EffectManager';
import { Effect } from '#src/effects/Effect';
import { ParticlePart } from '#src/effects/ParticlePart';
import { AnimationHandler } from '#src/platform/scene/AnimationHandler';
import type { Comparison } from './measure';

const EFFECTS = 50;
const PARTICLES = 50;
const STEP = 1 / 60;

// Node.js has no page to supply these globals, so they must be in place before prepare() makes the
// first effect. The texture is empty, so nothing waits for a file.
Object.assign(globalThis, {
  camera: new THREE.PerspectiveCamera(),
  AndroidShell: { isNativeApp: () => false },
  ShaderManager: { get: () => new THREE.ShaderMaterial() },
  TextureManager: { load: () => new THREE.Texture() },
});

/** A spring of sparks that rise, swell, turn and fade. */
const SPARKS = emitter({
  sprite: 'SPARK',
  paint: 'frost',
  rate: 2 * PARTICLES,
  count: PARTICLES,
  life: [1, 1.4],
  speed: [
    [-0.2, -0.2, 0.8],
    [0.2, 0.2, 1.6],
  ],
  fall: 1,
  size: '0% 0.05  30% 0.24  100% 0.03',
  opacity: '0% 0  20% 0.8  100% 0',
});

function playOurs(): () => void {
  const scene = new THREE.Scene();
  for (let i = 0; i < EFFECTS; i++) {
    const effect = new Effect();
    const part = new ParticlePart();
    part.emitters.push(EffectManager._createEmitter(SPARKS));
    part.rootObj.add(part.emitters[0].rootObj);
    effect.particleEffects.push(part);
    effect.rootObj.add(part.rootObj);
    scene.add(effect.rootObj);
    effect.play();
  }
  // The effects aren't called by name here: play() has set them going, and this one update moves
  // them on.
  const frame = () => {
    AnimationHandler.update(STEP);
    scene.updateMatrixWorld();
  };
  // 120 steps of 1/60 make two seconds, more than the longest life of 1.4, so timing starts once
  // the first sparks have had time to die and be replaced.
  for (let i = 0; i < 120; i++) frame();
  return frame;
}

/** As many planes with materials of their own, moved, scaled and coloured by the scene library's own means. */
function moveNodes(): () => void {
  const scene = new THREE.Scene();
  const plane = new THREE.PlaneGeometry();
  const material = new THREE.ShaderMaterial({
    uniforms: { vColor: { value: new THREE.Color() }, vAlpha: { value: 1 } },
  });
  const [pale, dark] = [new THREE.Color(0.9, 1, 1), new THREE.Color(0.2, 0.5, 0.8)];
  const nodes: { node: THREE.Mesh<THREE.PlaneGeometry, THREE.ShaderMaterial>; velocity: THREE.Vector3 }[] = [];
  for (let i = 0; i < EFFECTS; i++) {
    const group = new THREE.Group();
    scene.add(group);
    for (let k = 0; k < PARTICLES; k++) {
      // Cloning a ShaderMaterial clones its uniforms as well, colour included. With a shared
      // material, each node would overwrite the colour of the one before.
      const node = new THREE.Mesh(plane, material.clone());
      group.add(node);
      nodes.push({ node, velocity: new THREE.Vector3(Math.random(), Math.random(), 1) });
    }
  }
  let time = 0;
  return () => {
    time += STEP;
    for (let i = 0; i < nodes.length; i++) {
      const { node, velocity } = nodes[i];
      // Ages are spread evenly over 0 to 1: at time 0.5, node 0 is at 0.5 while node 1250 of 2500
      // has just wrapped round to 0.
      const age = (time + i / nodes.length) % 1;
      node.position.addScaledVector(velocity, STEP);
      node.scale.setScalar(1 - age / 2);
      const { vColor, vAlpha } = node.material.uniforms;
      vColor.value.lerpColors(pale, dark, age);
      vAlpha.value = 1 - age;
    }
    scene.updateMatrixWorld();
  };
}

export default [
  {
    name: `run ${EFFECTS} effects of ${PARTICLES} particles / move, scale and colour as many nodes with three.js`,
    limit: 2,
    prepare: () => ({ ours: playOurs(), other: moveNodes() }),
  },
] satisfies Comparison[];
