/*
 * Makes a map out of arithmetic: one function gives the height of the ground, and the mesh, the
 * trees, placeAt and the ground queries all take it from there, so they agree. The constructor
 * builds the scenery at once, while zone settings and sky follow when their tables have come.
 * Inside, places are metres from the clearing's middle; callers use world coordinates, which
 * differ by MAP_ORIGIN. The materials share the world's tint, so ground and trees change with the
 * hour.
 */
import * as THREE from 'three';
import { ZONE_TABLE } from '#src/loaders/columns';
import { MAP_ORIGIN } from '#src/maps/const';
import { MapManager } from '#src/maps/MapManager';

const ZONE = 1;
const GROUND = 20;
/** Of the square of ground; metres. */
const SIZE = 700;
/** Around the middle it is flat. */
const CLEARING = 26;
const SHADE = new THREE.Color('#4d7a35');
const LIGHT = new THREE.Color('#a9c25c');

const TREES = [
  [-27, 32, 1.2],
  [-19, 38, 1],
  [-33, 21, 0.9],
  [24, 34, 1.25],
  [31, 26, 1],
  [17, 43, 0.85],
  [-9, 47, 1.1],
  [5, 52, 1.2],
  [40, 40, 1.1],
  [-42, 44, 1.2],
] as const;

/** Low hills around a clearing. */
function heightAt(x: number, y: number): number {
  // Zero within the clearing, which makes the rise 0 and the height exactly GROUND. The hills then
  // swell to full strength over 60 metres, so there is no step at the edge. At (0, 86) away is 60
  // and rise 1: 20 + 2.34 + 2.4, about 24.7.
  const away = Math.max(0, Math.hypot(x, y) - CLEARING);
  const rise = Math.min(1, away / 60);
  return GROUND + rise * (3 * Math.sin(x / 21) + 2.4 * Math.cos(y / 17 + 1) + away * 0.04);
}

/** A zone without files: grass, a few trees and the sky over Willowmere. */
export class Meadow extends MapManager {
  constructor() {
    super();
    this.mapIdx = ZONE;
    const ground = createGround();
    this.rootObj.add(ground, ...TREES.map(([x, y, size]) => createTree(x, y, size)));
    this.colObjects.push(ground);
    // Runs once both tables are there. The zone's row names the row of the sky.
    GDM.get('list_zone', 'list_sky', (zones, skies) => {
      const sky = skies.row(Number(zones.row(ZONE)[ZONE_TABLE.BG_IMAGE]));
      WorldEnv.setZone(zones.row(ZONE), sky);
      this.loadSky(sky);
    });
  }

  /** The place in the world, so many metres from the clearing's middle and above the grass. */
  placeAt(x: number, y: number, above = 0, target = new THREE.Vector3()): THREE.Vector3 {
    // Writes into the target and answers that same vector. Without a target each call makes a new
    // one.
    return target.set(MAP_ORIGIN + x, MAP_ORIGIN + y, heightAt(x, y) + above);
  }

  override _chunkLoadedAt(): boolean {
    // The whole ground exists from the constructor on, so no place has to wait for a chunk.
    return true;
  }

  override findGroundHeight(x: number, y: number): number {
    // Takes world coordinates back to the clearing's: MAP_ORIGIN + 10 becomes 10.
    return heightAt(x - MAP_ORIGIN, y - MAP_ORIGIN);
  }

  override getTerrainHeight(x: number, y: number): number {
    return this.findGroundHeight(x, y);
  }
}

function createGround(): THREE.Mesh {
  // 200 pieces a side make 201 × 201 vertices, 3.5 metres apart; between them the grass is flat
  // and only approximates heightAt.
  const geometry = new THREE.PlaneGeometry(SIZE, SIZE, 200, 200);
  const { position } = geometry.attributes;
  const colours: number[] = [];
  const colour = new THREE.Color();
  for (let i = 0; i < position.count; i++) {
    const [x, y] = [position.getX(i), position.getY(i)];
    position.setZ(i, heightAt(x, y));
    // The waves add up to something from 0 to 1. With the factor 0.8 and the random grain the
    // blend stays below 0.92, so pure LIGHT is not reached.
    const patches = 0.5 + 0.25 * Math.sin(x / 5 + Math.sin(y / 9)) + 0.25 * Math.sin(y / 4 + x / 11);
    colours.push(...colour.lerpColors(SHADE, LIGHT, patches * 0.8 + Math.random() * 0.12).toArray());
  }
  geometry.setAttribute('color', new THREE.Float32BufferAttribute(colours, 3));
  const material = new THREE.MeshBasicMaterial({ vertexColors: true });
  // Held by reference, so that the grass follows the hour.
  material.color = WorldEnv.worldTintUniform.value;
  return new THREE.Mesh(geometry, material);
}

/**
 * Made for the first tree and shared by the rest.
 */
let bark: THREE.CanvasTexture | undefined;

/** Bark on the left, and leaves from shade to light on the right. */
function treeTexture(): THREE.CanvasTexture {
  if (bark) return bark;
  const canvas = Object.assign(document.createElement('canvas'), { width: 8, height: 32 });
  const pen = canvas.getContext('2d')!;
  pen.fillStyle = '#6b4a35';
  pen.fillRect(0, 0, 4, 32);
  const leaves = pen.createLinearGradient(0, 0, 0, 32);
  leaves.addColorStop(0, '#9dbb55');
  leaves.addColorStop(1, '#3f6b34');
  pen.fillStyle = leaves;
  pen.fillRect(4, 0, 4, 32);
  return (bark = new THREE.CanvasTexture(canvas));
}

function createTree(x: number, y: number, size: number): THREE.Object3D {
  const material = ShaderManager.get('staticobj_tree')!.clone();
  // Cloning a shader material copies its uniforms too. Putting the world's own tint and autumn
  // objects back by reference lets the trees follow later changes.
  Object.assign(material.uniforms, {
    texture1: { value: treeTexture() },
    texture2: { value: null },
    vLmOffset: { value: new THREE.Vector2() },
    vLmScale: { value: new THREE.Vector2(1, 1) },
    worldTint: WorldEnv.worldTintUniform,
    autumn: WorldEnv.autumnTreeUniform,
    opacity: { value: 1 },
    alphaTest: { value: 0 },
  });
  const tree = new THREE.Group();
  // Recolours a shape through its texture coordinates: u picks the half, 0.2 for bark and 0.8 for
  // leaves, and v runs from 0.05 at the lowest point to 0.95 at the highest, so crowns are light
  // on top and dark below.
  const grow = (geometry: THREE.BufferGeometry, u: number, ...place: [x: number, y: number, z: number]) => {
    const { position, uv } = geometry.attributes;
    geometry.computeBoundingBox();
    const { min, max } = geometry.boundingBox!;
    for (let i = 0; i < uv.count; i++) uv.setXY(i, u, 0.05 + (0.9 * (position.getZ(i) - min.z)) / (max.z - min.z));
    geometry.setAttribute('uv2', uv);
    const part = new THREE.Mesh(geometry, material);
    part.position.set(...place);
    tree.add(part);
  };
  const crown = (radius: number) => new THREE.IcosahedronGeometry(radius, 1).scale(1, 1, 0.85);
  // A cylinder stands along y, so its geometry is turned to z before grow measures heights there.
  // Five metres long around 2.2, it reaches from -0.3 to 4.7.
  grow(new THREE.CylinderGeometry(0.25, 0.45, 5, 7).rotateX(Math.PI / 2), 0.2, 0, 0, 2.2);
  grow(crown(2.6), 0.8, 0, 0, 6);
  grow(crown(1.9), 0.8, 1.7, 0.6, 5);
  grow(crown(2), 0.8, -1.5, -0.7, 5.3);
  grow(crown(1.6), 0.8, 0.2, 0.4, 8);
  tree.position.set(x, y, heightAt(x, y) - 0.3);
  // The metres serve as radians merely to turn each tree differently, and the same way on every
  // load.
  tree.rotation.z = x;
  tree.scale.setScalar(size);
  return tree;
}
