/** A square for crowds of dressed figures, and its frame. */
import * as THREE from 'three';
import '#src/gui/testing/windowSystem';
import '#src/gui/plates/namePlates';
import '#src/effects/escorts/DragonEggWorld';
import '#src/effects/quests/QuestTrail';
import '#src/effects/escorts/courier/EggCourierWorld';
import '#src/effects/arena/KingOfTheDragonWorld';
import '#src/helpers/control/GC';
import '#src/render/sprites/DamageRender';
import { ParseQueue } from '#src/loaders/transfer/ParseQueue';
import type { Files } from '#src/maps/testing/testZone';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { openWardrobe, player } from '#src/pawns/avatar/testing/openWardrobe';
import { Pawn } from '#src/pawns/Pawn';
import { AnimationHandler } from '#src/platform/scene/AnimationHandler';
import { WorldScene } from '#src/platform/scene/WorldScene';
import { _renderSprites } from '#src/render/sprites/spritePass';
import { createRenderer } from './createRenderer';

export const STEP = 1 / 60;
/** Who is there before: the game's shaders are built behind the load screen. */
export const REGULARS = 3;
const IN_A_ROW = 15;
/** Metres between neighbours, and that each goes in a second. */
const BETWEEN = 2;
const SPEED = 2;

const queue = new ParseQueue();
export const crowd: CharPawn[] = [];
let arrivals = 0;
let seconds = 0;

/** A square in full view, whose files come as from a near host: at once, and then by the parse budget. */
export function openSquare(more: Files = {}): ReturnType<typeof createRenderer> {
  dismiss();
  const { files } = openWardrobe(more);
  TORVLoader.load = (path, callback) => {
    const response = (files[path] as Uint8Array).slice().buffer;
    queue.push({ callback, response, path, npc: false }, false);
  };
  const drawing = createRenderer();
  const settings: Record<string, unknown> = {
    showShadows: true,
    showEffects: true,
    showDamage: true,
    nameplateMode: 'all',
  };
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

export const lights = () => [new THREE.AmbientLight(), new THREE.DirectionalLight()];

/** No two are dressed alike. */
function arrive(): void {
  const i = arrivals++;
  const worn = { Hair: 5 * (i % 21), Cap: 1 + (i % 5), Body: i % 4, Arms: i % 3, Foot: i % 3, Weapon: 1 + (i % 13) };
  const pawn = player({ ...worn, Back: i % 3 }, { name: `Walker ${i}`, gender: i % 2, walking: true, moveSpeed: 200 });
  pawn.playRunMotion();
  scene.add(pawn.rootObj);
  crowd.push(pawn);
}

export function dismiss(staying = 0): void {
  for (const pawn of crowd.splice(staying)) {
    pawn.rootObj.removeFromParent();
    pawn.destroy();
  }
}

export const middle = (numbers: number[]) => numbers.sort((a, b) => a - b)[numbers.length >> 1];

export function walk({ position }: THREE.Object3D, i: number): void {
  const ahead = (seconds * SPEED) % BETWEEN;
  position.set(((i % IN_A_ROW) - IN_A_ROW / 2) * BETWEEN, Math.floor(i / IN_A_ROW) * BETWEEN - ahead, 0);
}

export function tick(): void {
  seconds += STEP;
}

function stroll(pawn: CharPawn, i: number): void {
  walk(pawn.rootObj, i);
  pawn.update(STEP);
}

/** What the game's frame does for its figures. */
export function frame(move = stroll): void {
  tick();
  queue.drain();
  AnimationHandler.update(STEP);
  Pawn.beginFrame(camera);
  crowd.forEach(move);
  renderer.render(scene, camera);
  ui.flushNamePlates();
  _renderSprites();
}

/** Milliseconds, with what the frame has left to be done right after it. */
export async function timeFrame(before?: () => void): Promise<number> {
  await new Promise((go) => setTimeout(go));
  const start = performance.now();
  before?.();
  frame();
  await Promise.resolve();
  return performance.now() - start;
}

/** The times of the frames until everybody is dressed. */
export async function letArrive(count: number): Promise<number[]> {
  const times = [await timeFrame(() => Array.from({ length: count }, arrive))];
  while (crowd.some((pawn) => pawn.isLoading || pawn.wardrobe.hasChanged)) times.push(await timeFrame());
  return times;
}
