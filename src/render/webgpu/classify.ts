import * as THREE from 'three';
import { beyondPlainDrawing, beyondPlainLooks } from '../../platform/scene/beyondPlainDrawing';
import { type Drawable, isDrawable } from '../../platform/scene/drawRules';
import { EFFECTS } from './programs/EFFECTS';
import { type Program, type ProgramName, programFor } from './programs/Programs';
import { WORLD } from './programs/WORLD';

/** Why a node isn't drawn. */
export interface Refusal {
  /** The warning is given once for each key. */
  key: string;
  warning: string;
  /** None where no player would miss it. */
  failure?: string;
}

/** `ShaderManager` holds their twins under the same names, and the game draws with copies of those. */
const REGISTERED = Object.keys({ ...WORLD, ...EFFECTS }) as ProgramName[];

/** Materials that are made in code are known by their uniforms. */
const BY_UNIFORMS: readonly [ProgramName, string[]][] = [
  ['refine', ['uSweepCount', 'uPrism']],
  ['eggModel', ['baseTex', 'mrTex', 'c1']],
  ['eggColumn', ['tint', 'alpha', 'clock']],
];

/** The program that draws a node as the scene library would, or why there is none. */
export function classify(node: Drawable): Program | Refusal {
  const { material } = node;
  // Only a developer's boxes are made of wire.
  if ('wireframe' in material && material.wireframe) {
    return { key: 'wireframe', warning: 'wireframe materials are not drawn' };
  }
  const extra = beyondPlainDrawing(node);
  if (extra) return unported(`with:${extra}`, `${material.type ?? node.type} with ${extra}`);

  const name = nameOf(node);
  const program = name && programFor(name, node instanceof THREE.SkinnedMesh && !isRigid(name));
  if (program) return program;
  if (!(material instanceof THREE.ShaderMaterial)) return unported(`mat:${material.type}`, material.type);
  const called = material.name || 'unnamed';
  return {
    ...unported(`shader:${material.name || material.id}`, `a ShaderMaterial ${called}`),
    warning: `no WebGPU port for a ShaderMaterial (${called}); skipped`,
  };
}

/** What would send a player back to WebGL or look otherwise than there, of all under a node. It needs no device. */
export function findUnported(root: THREE.Object3D): string[] {
  const failures = new Set<string>();
  root.traverse((node) => {
    const found = isDrawable(node) && node.material ? classify(node) : undefined;
    if (found && 'failure' in found && found.failure) failures.add(found.failure);
    const ignored = beyondPlainLooks(node);
    if (ignored) failures.add(`something this renderer ignores (${ignored})`);
  });
  return [...failures];
}

function unported(key: string, what: string): Refusal {
  return {
    key,
    warning: `no WebGPU port for ${what}; skipped`,
    failure: `something this renderer cannot draw yet (${what})`,
  };
}

/** The registered shaders know nothing of bones, whatever mesh they draw. */
function isRigid(name: ProgramName): boolean {
  return REGISTERED.includes(name);
}

function nameOf(node: Drawable): ProgramName | undefined {
  const { material } = node;
  if (node instanceof THREE.Sprite) return material instanceof THREE.SpriteMaterial ? 'sprite' : undefined;
  if (node instanceof THREE.Points) return material instanceof THREE.PointsMaterial ? 'points' : undefined;
  if (material instanceof THREE.MeshBasicMaterial) return 'basic';
  if (node instanceof THREE.Line) return material instanceof THREE.LineBasicMaterial ? 'line' : undefined;
  if (material instanceof THREE.MeshLambertMaterial || material instanceof THREE.MeshPhongMaterial) return 'lambert';
  return material instanceof THREE.ShaderMaterial ? shaderNameOf(material) : undefined;
}

function shaderNameOf({ fragmentShader, vertexShader, uniforms }: THREE.ShaderMaterial): ProgramName | undefined {
  // Asked anew each time: the shader files may arrive after the renderer was made.
  const registered = REGISTERED.find((name) => {
    const twin = ShaderManager.get(name);
    return twin?.fragmentShader === fragmentShader && twin.vertexShader === vertexShader;
  });
  if (registered) return registered;
  if (Object.keys(uniforms).join() === 'tint') return 'eggTint';
  return BY_UNIFORMS.find(([, names]) => names.every((name) => name in uniforms))?.[0];
}
