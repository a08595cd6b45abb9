import * as THREE from 'three';
import '#src/gui/testing/windowSystem';
import '#src/gui/plates/namePlates';
import '#src/helpers/control/GC';
import '#src/render/DamageRender';
import type { AnimationData } from '#src/loaders/models/AnimationData';
import { CHANNEL_TYPE } from '#src/loaders/models/MotionChannel';
import { ParseQueue } from '#src/loaders/transfer/ParseQueue';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { openWardrobe, player } from '#src/pawns/avatar/testing/openWardrobe';
import { Pawn } from '#src/pawns/Pawn';
import { AnimationHandler } from '#src/platform/scene/AnimationHandler';
import { WorldScene } from '#src/platform/scene/WorldScene';
import { OrthoSprite } from '#src/render/OrthoSprite';
import { _renderSprites } from '#src/render/spritePass';
import { createRenderer } from './createRenderer';
import type { Comparison, Measurement } from './measure';

const STEP = 1 / 60;
/** Who is there before: the game's shaders are built behind the load screen. */
const REGULARS = 3;
const IN_A_ROW = 15;
/** Metres between neighbours, and that each goes in a second. */
const BETWEEN = 2;
const SPEED = 2;

const queue = new ParseQueue();
const crowd: CharPawn[] = [];
let arrivals = 0;
let seconds = 0;

/** A square in full view, whose files come as from a near host: at once, and then by the parse budget. */
function openSquare(): ReturnType<typeof createRenderer> {
  dismiss();
  const { files } = openWardrobe();
  TORVLoader.load = (path, callback) => {
    const response = (files[path] as Uint8Array).slice().buffer;
    queue.push({ callback, response, path, npc: false }, false);
  };
  const drawing = createRenderer();
  const settings: Record<string, unknown> = { showShadows: true, nameplateMode: 'all' };
  Object.assign(globalThis, {
    Settings: { get: (key: string) => settings[key] },
    renderer: drawing.renderer,
    scene: new WorldScene().add(...lights()),
    camera: new THREE.PerspectiveCamera(45, 16 / 9, 0.1, 4000),
    spriteScene: new THREE.Scene(),
    spriteCam: new THREE.OrthographicCamera(-640, 640, 360, -360, -1000, 1000),
  });
  Object.assign(GZM, { inScene: true, pawns: crowd });
  camera.up.set(0, 0, 1);
  camera.position.set(0, -18, 12);
  camera.lookAt(0, 8, 0);
  return drawing;
}

const lights = () => [new THREE.AmbientLight(), new THREE.DirectionalLight()];

/** No two are dressed alike. */
function arrive(): void {
  const i = arrivals++;
  const worn = { Hair: 5 * (i % 21), Cap: 1 + (i % 5), Body: i % 4, Arms: i % 3, Foot: i % 3, Weapon: 1 + (i % 13) };
  const pawn = player({ ...worn, Back: i % 3 }, { name: `Walker ${i}`, gender: i % 2, walking: true, moveSpeed: 200 });
  pawn.playRunMotion();
  scene.add(pawn.rootObj);
  crowd.push(pawn);
}

function dismiss(staying = 0): void {
  for (const pawn of crowd.splice(staying)) {
    pawn.rootObj.removeFromParent();
    pawn.destroy();
  }
}

const middle = (numbers: number[]) => numbers.sort((a, b) => a - b)[numbers.length >> 1];

function walk({ position }: THREE.Object3D, i: number): void {
  const ahead = (seconds * SPEED) % BETWEEN;
  position.set(((i % IN_A_ROW) - IN_A_ROW / 2) * BETWEEN, Math.floor(i / IN_A_ROW) * BETWEEN - ahead, 0);
}

/** What the game's frame does for its figures. */
function frame(): void {
  seconds += STEP;
  queue.drain();
  AnimationHandler.update(STEP);
  Pawn.beginFrame(camera);
  crowd.forEach((pawn, i) => {
    walk(pawn.rootObj, i);
    pawn.update(STEP);
  });
  renderer.render(scene, camera);
  ui.flushNamePlates();
  _renderSprites();
}

/** Milliseconds, with what the frame has left to be done right after it. */
async function timeFrame(before?: () => void): Promise<number> {
  await new Promise((go) => setTimeout(go));
  const start = performance.now();
  before?.();
  frame();
  await Promise.resolve();
  return performance.now() - start;
}

/** The times of the frames until everybody is dressed. */
async function letArrive(count: number): Promise<number[]> {
  const times = [await timeFrame(() => Array.from({ length: count }, arrive))];
  while (crowd.some((pawn) => pawn.isLoading || pawn.wardrobe.hasChanged)) times.push(await timeFrame());
  return times;
}

function clipOf({ channels, fps, frameCount }: AnimationData, bones: readonly THREE.Bone[]): THREE.AnimationClip {
  const times = Array.from({ length: frameCount }, (_, i) => i / fps);
  const tracks = channels.map(({ type, index, frames }) => {
    const numbers = (frames as THREE.Vector3[]).flatMap((value) => value.toArray());
    return type === CHANNEL_TYPE.Position
      ? new THREE.VectorKeyframeTrack(`${bones[index].name}.position`, times, numbers)
      : new THREE.QuaternionKeyframeTrack(`${bones[index].name}.quaternion`, times, numbers);
  });
  return new THREE.AnimationClip('walk', frameCount / fps, tracks);
}

/** The same meshes on one skeleton of their own, without plate and pick box. */
function bareCopy(pawn: CharPawn): { root: THREE.Object3D; mixer: THREE.AnimationMixer } {
  const root = pawn.rootObj.clone();
  root.remove(...root.children.filter((node) => node instanceof OrthoSprite || !node.visible));
  const bones = pawn.skel!.bones.map(({ name }) => root.getObjectByName(name) as THREE.Bone);
  const skeleton = new THREE.Skeleton(bones, pawn.skel!.boneInverses);
  for (const node of root.children) if (node instanceof THREE.SkinnedMesh) node.skeleton = skeleton;
  const mixer = new THREE.AnimationMixer(root);
  mixer.clipAction(clipOf(pawn.activeMotions[0].data, bones)).play();
  return { root, mixer };
}

export default [
  {
    name: 'the worst frame while 60 players arrive / the usual one after it',
    limit: 3,
    async measure() {
      const { stub } = openSquare();
      await letArrive(REGULARS);
      stub();
      // The middle of three crowds, each with hair that nobody has worn: one hiccup of the machine decides nothing.
      const ratios: number[] = [];
      while (ratios.length < 3) {
        dismiss(REGULARS);
        await timeFrame();
        const worst = Math.max(...(await letArrive(60)));
        const usual: number[] = [];
        while (usual.length < 60) usual.push(await timeFrame());
        ratios.push(worst / middle(usual));
      }
      return middle(ratios);
    },
  },
  {
    name: '200 dressed, walking figures with plates / the same meshes with the mixer of three.js',
    limit: 1,
    async prepare() {
      const { renderer, stub } = openSquare();
      await letArrive(REGULARS);
      stub();
      await letArrive(200 - REGULARS);
      const copies = crowd.map(bareCopy);
      const bare = new THREE.Scene().add(...lights(), ...copies.map(({ root }) => root));
      const other = () => {
        seconds += STEP;
        copies.forEach(({ root, mixer }, i) => {
          walk(root, i);
          mixer.update(STEP);
        });
        renderer.render(bare, camera);
      };
      other();
      const drawn = renderer.info.render.calls;
      if (drawn < 1500) throw new Error(`Only ${drawn} meshes are in sight`);
      return { ours: frame, other };
    },
  },
] satisfies (Comparison | Measurement)[];
