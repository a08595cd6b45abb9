import * as THREE from 'three';
import { LIGHT_STRENGTH } from '../platform/scene/plainColours';
import { WorldScene } from '../platform/scene/WorldScene';
import { Clock } from './frame/Clock';
import { fitSpriteCam } from './sprites/fitSpriteCam';

declare global {
  /** The world, Z up. */
  var scene: WorldScene;
  /** The game's camera. */
  var camera: THREE.PerspectiveCamera;
  var skyScene: THREE.Scene;
  /** The dome mesh in the sky scene, once a map has set one. */
  var skyObject: THREE.Object3D | undefined;
  /** Name plates and numbers, in window pixels around the window's centre, y up. */
  var spriteScene: THREE.Scene;
  var spriteCam: THREE.OrthographicCamera;
  var clock: Clock;
  /** The two lights of avatars, monsters and NPCs; the map brings its own, baked in. */
  var ambientLight: THREE.AmbientLight;
  var directionalLight: THREE.DirectionalLight;
  var AMBIENT_BASE: THREE.Color;
  var DIFFUSE_BASE: THREE.Color;
}

globalThis.scene = new WorldScene();
globalThis.camera = new THREE.PerspectiveCamera(45, innerWidth / innerHeight, 0.1, 4000);
camera.up.set(0, 0, 1);

globalThis.skyScene = new THREE.Scene();
globalThis.skyObject = undefined;

globalThis.spriteScene = new THREE.Scene();
globalThis.spriteCam = new THREE.OrthographicCamera();
spriteCam.near = -1000;
spriteCam.far = 1000;
fitSpriteCam();

globalThis.clock = new Clock();

// Strong enough from all around that nobody's far side turns into a silhouette.
globalThis.AMBIENT_BASE = new THREE.Color(0.64, 0.64, 0.68);
globalThis.DIFFUSE_BASE = new THREE.Color(0.52, 0.5, 0.46);
globalThis.ambientLight = new THREE.AmbientLight(0xffffff, LIGHT_STRENGTH);
globalThis.directionalLight = new THREE.DirectionalLight(0xffffff, LIGHT_STRENGTH);
directionalLight.position.set(0.4, -0.6, 1);
scene.add(ambientLight, directionalLight);

applyBrightness();
Settings.on('changed:brightness', applyBrightness);

function applyBrightness(): void {
  const brightness = Settings.get('brightness');
  ambientLight.color.copy(AMBIENT_BASE).multiplyScalar(brightness);
  directionalLight.color.copy(DIFFUSE_BASE).multiplyScalar(brightness);
}
