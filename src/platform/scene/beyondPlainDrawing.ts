import * as THREE from 'three';
import type { Drawable, SceneNode } from './drawRules';
import { LitMaterial } from './LitMaterial';
import { SceneShaderMaterial } from './SceneShaderMaterial';
import { StillBasicMaterial, StillLitMaterial } from './stillMaterials';

/** Each is off until somebody sets it, and then changes the library's program or its way to draw. */
const NODE_SWITCHES = ['isInstancedMesh', 'isBatchedMesh', 'isLineLoop', 'morphTargetInfluences'];
// biome-ignore format: names read best in rows
const MATERIAL_SWITCHES = [
  'alphaMap', 'aoMap', 'bumpMap', 'displacementMap', 'emissiveMap', 'envMap', 'lightMap', 'normalMap',
  'specularMap', 'alphaHash', 'alphaToCoverage', 'clippingPlanes', 'flatShading', 'premultipliedAlpha',
  'stencilWrite', 'isLineDashedMaterial',
];
const SCENE_SWITCHES = ['fog', 'background', 'environment', 'overrideMaterial'] as const;
const LIGHTS = [THREE.AmbientLight, THREE.DirectionalLight];

const KNOWN_PROGRAM_CHANGES = [
  THREE.Material,
  LitMaterial,
  SceneShaderMaterial,
  StillBasicMaterial,
  StillLitMaterial,
].map(({ prototype }) => prototype.onBeforeCompile);

/** The name of what a node asks of the library beyond one geometry in a colour and a map, if it asks anything. */
export function beyondPlainDrawing(node: Drawable): string | undefined {
  const { material } = node;
  if (Array.isArray(material)) return 'a list of materials';
  if (!KNOWN_PROGRAM_CHANGES.includes(material.onBeforeCompile)) return 'onBeforeCompile';
  if (material.onBeforeRender !== THREE.Material.prototype.onBeforeRender) return 'onBeforeRender';
  if (node.onBeforeRender !== THREE.Object3D.prototype.onBeforeRender) return 'onBeforeRender';
  return (
    NODE_SWITCHES.find((name) => Reflect.get(node, name)) ??
    MATERIAL_SWITCHES.find((name) => Reflect.get(material, name))
  );
}

/** The same of what surrounds the things, and of their maps. To leave it out changes a picture, but leaves no hole in it. */
export function beyondPlainLooks(node: SceneNode): string | undefined {
  if (node instanceof THREE.Scene) return SCENE_SWITCHES.find((name) => node[name]);
  if (node.isLight) return LIGHTS.some((kind) => node instanceof kind) ? undefined : node.type;
  const map = (node as Partial<THREE.Sprite>).material?.map;
  if (map?.rotation) return 'a turned map';
  return map instanceof THREE.DataTexture && map.flipY ? 'flipped texels' : undefined;
}
