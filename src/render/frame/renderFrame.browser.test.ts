/*
 * Runs whole frames on a real WebGL context and checks the order of their steps, the time each
 * step gets, the pixels that come out and the sprites chosen. The bare imports are there for their
 * side effects: modules such as `renderer` and `scenes` set the globals that a frame reads. Stubs
 * and spies write into one shared `log`, and time stands still unless a test moves `now` on.
 * Renderer, scene and clock are shared as well, so a test has to put back what would disturb the
 * next one.
 */
import * as THREE from 'three';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import '../../helpers/staff/FreeCam';
import '../../helpers/views/PreviewRender';
import '../../objects/CharObject';
import '../../objects/MC';
import '../../objects/ZoneManager';
import '../../pawns/Pawn';
import '../../states/StateManager';
import '../../effects/quests/QuestTrail';
import '../../effects/escorts/courier/EggCourierWorld';
import '../../effects/arena/KingOfTheDragonWorld';
import '../../gamedata/arena/KingOfTheDragon';
import '../../gamedata/escorts/EggCourier';
import '../../gamedata/seasons/SeasonEvent';
import '../../helpers/shell/screens/DualClient';
import '../../helpers/shell/Settings';
import { AnimationHandler } from '../../platform/scene/AnimationHandler';
import '../sprites/DamageRender';
import '../renderer';
import '../scenes';
import '../debugView';
import type { ScreenSprite } from '../sprites/spritePass';
import { MAX_FRAME_DELTA } from './movementWatch';
import { hiddenTick, renderFrame } from './renderFrame';

let log: string[];
/**
 * Milliseconds. It runs on from test to test, since the clock and the hitch report keep their last
 * times as well.
 */
let now = 1000;

// The stubbed `requestAnimationFrame` only logs, so a frame runs when a test calls for it and not
// by itself.
beforeAll(() => {
  vi.stubGlobal('requestAnimationFrame', () => log.push('refresh'));
  vi.stubGlobal('ui', { flushNamePlates: () => log.push('plates') });
  vi.stubGlobal('AndroidShell', { isNativeApp: () => false });
  vi.stubGlobal('TORVLoader', { drainParseQueue: () => log.push('parse') });
  vi.stubGlobal('SoundManager', { setDualHidden() {}, update: (delta: number) => log.push(`sound ${delta}`) });
  AnimationHandler.play({ resetBlendWeights() {}, update: (delta) => log.push(`animate ${delta}`) });
});
beforeEach(() => {
  log = [];
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  vi.spyOn(StateManager, 'update').mockImplementation((delta) => log.push(`state ${delta}`));
  // Read and thrown away, so that a test's first step holds no time from before it.
  clock.getDelta();
});
afterEach(() => {
  vi.restoreAllMocks();
  // A frame limit left over from one test could skip frames in the next, where `now` may not move
  // at all.
  Settings.reset();
});
afterAll(() => renderer.getContext!().getExtension('WEBGL_lose_context')!.loseContext());

test('a frame moves the game on by the capped time, then draws it', () => {
  vi.spyOn(console, 'warn').mockImplementation((line) => log.push(line.slice(0, 32)));
  // 30 s is over the cap, so each step gets 0.1, and over the 5 s between two hitch reports, so
  // the warning comes in this same frame.
  now += 30_000;
  renderFrame();
  const delta = MAX_FRAME_DELTA;
  expect(log).toEqual([
    'refresh',
    'parse',
    `animate ${delta}`,
    `state ${delta}`,
    `sound ${delta}`,
    '[frame hitch] 1 frame(s) over 10',
    'plates',
  ]);
});

test('a refresh beyond the limit only parses, and its time goes to the next frame', () => {
  Settings.set('fpsLimit', '30');
  renderFrame();
  log = [];
  now += 16;
  renderFrame();
  expect(log).toEqual(['refresh', 'parse']);
  // 16 + 16 ms: the skipped refresh left the clock unread, so this step is 0.032 s.
  now += 16;
  renderFrame();
  expect(log).toContain('state 0.032');
});

test('a hidden screen lives on its tick alone', () => {
  DualClient._setHidden(true);
  renderFrame();
  expect(log).toEqual(['refresh']);
  // Below the cap of 0.1 s, so the steps get it whole. The tick neither asks for a refresh nor
  // draws, hence no `refresh` and no `plates` from it.
  now += 80;
  hiddenTick();
  expect(log).toEqual(['refresh', 'parse', 'animate 0.08', 'state 0.08', 'sound 0.08']);
  // Otherwise `renderFrame` would return early in the tests that follow.
  DualClient._setHidden(false);
});

/**
 * An anchor in the world with a blue picture of 20 by 20 pixels. The picture isn't added to the
 * parent: it gets into `spriteScene` when a frame draws it.
 */
function spriteAt(parent: THREE.Object3D, fields: Partial<ScreenSprite> = {}): ScreenSprite {
  const renderSprite = new THREE.Sprite(new THREE.SpriteMaterial({ color: 0x2040c0, depthWrite: false }));
  const sprite = Object.assign(new THREE.Object3D(), {
    type: 'OrthoSprite',
    offset: new THREE.Vector2(),
    renderSprite,
  });
  Object.assign(sprite, fields);
  sprite.scale.set(20, 20, 1);
  parent.add(sprite);
  return sprite as unknown as ScreenSprite;
}

test('colours come out as stored, and a sprite sits in the pixels over its anchor', () => {
  camera.position.set(0, -10, 0);
  camera.lookAt(0, 0, 0);
  const wall = new THREE.Mesh(new THREE.PlaneGeometry(2, 2), new THREE.MeshLambertMaterial({ color: 0x804020 }));
  wall.rotation.x = Math.PI / 2;
  // With grey ambient light of 0.5 alone, the wall's 0x804020 comes out halved: 0x40, 0x20, 0x10.
  directionalLight.visible = false;
  ambientLight.color.setScalar(0.5);
  scene.add(wall);
  const number = spriteAt(scene);
  number.position.set(0, -1, 0);
  number.offset.set(100, 50);
  const hidden = spriteAt(scene);
  hidden.position.set(0, 5, 0);
  const armed = spriteAt(scene);
  armed.position.set(0, 0.5, 0);
  armed.offset.set(-50, 0);
  vi.stubGlobal('DamageRender', { sprites: [number, hidden, armed] });

  renderFrame();
  const gl = renderer.getContext!();
  const ratio = renderer.getPixelRatio();
  // Takes y downwards from the centre, as the offsets do, while `readPixels` counts from the
  // bottom. It has to run in the same task as the frame, before the browser may clear the drawing
  // buffer.
  const pixel = (x: number, y: number) => {
    const bytes = new Uint8Array(4);
    gl.readPixels((innerWidth / 2 + x) * ratio, (innerHeight / 2 - y) * ratio, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, bytes);
    return [...bytes.subarray(0, 3)];
  };
  expect(pixel(300, 0), 'background').toEqual([0x88, 0x88, 0x88]);
  expect(pixel(0, 0), 'half lit wall, with the other sprite behind it').toEqual([0x40, 0x20, 0x10]);
  expect(pixel(100, 50), 'to the right, and down').toEqual([0x20, 0x40, 0xc0]);
  expect(pixel(-50, 0), 'over what is hardly nearer than its anchor').toEqual([0x20, 0x40, 0xc0]);
  scene.remove(wall, number, hidden, armed);
  vi.stubGlobal('DamageRender', { sprites: [] });
});

test('the player chooses whose names are drawn', () => {
  const pawn = new THREE.Group();
  scene.add(pawn);
  const plate = (name: string, owner: object, more: Partial<ScreenSprite> = {}) =>
    spriteAt(pawn, { name, isNamePlate: true, plateOwner: owner as ScreenSprite['plateOwner'], ...more });
  plate('player', new CharObject());
  plate('monster', { type: 'mob', selected: false });
  plate('target', { type: 'mob', selected: true });
  plate('npc', { type: 'npc', selected: false }, { alwaysShowPlate: true });
  spriteAt(pawn, { name: 'balloon' });
  const away = new THREE.Group();
  away.visible = false;
  pawn.add(away);
  spriteAt(away, { name: 'unseen' });
  vi.stubGlobal('GZM', { inScene: true, pawns: [{ rootObj: pawn }] });

  // The names come in the order in which the plates were added, so the expected texts keep that
  // order.
  const drawn = () => {
    renderFrame();
    const shown = pawn.children.filter((each) => spriteScene.children.includes((each as ScreenSprite).renderSprite));
    return shown.map(({ name }) => name).join(' ');
  };
  const modes = {
    all: 'player monster target npc balloon',
    target: 'player target npc balloon',
    off: 'player balloon',
  };
  for (const [mode, names] of Object.entries(modes)) {
    Settings.set('nameplateMode', mode);
    expect(drawn(), mode).toBe(names);
  }
  const platesHidden = vi.spyOn(FreeCam, 'platesHidden').mockReturnValue(true);
  expect(drawn(), 'hidden interface').toBe('balloon');
  platesHidden.mockRestore();
  GZM.inScene = false;
  expect(drawn(), 'logged out').toBe('');
});
