/*
 * Builds creatures from tiny encoded files and checks what hangs in their scene graph as those
 * files arrive, fail or come too late. The setup stubs the globals that a pawn reads and installs
 * fake timers, so nothing loads until a test calls deliver() and no retry or delay passes until it
 * advances the time. spawn() gives a pawn that has asked for its model but has none yet; bodyOf()
 * and signsOf() then read the results from its root object.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { encodeMesh } from '#sampleworld/formats/models/encodeMesh';
import { encodeMotion } from '#sampleworld/formats/models/encodeMotion';
import { encodeSkeleton } from '#sampleworld/formats/models/encodeSkeleton';
import { DataManager } from '../../datamanagers/DataManager';
import { ModelListManager } from '../../datamanagers/scene/ModelListManager';
import { Effect } from '../../effects/Effect';
import { NpcStats } from '../../gamedata/character/NpcStats';
import { PetCosmetics } from '../../gamedata/pets/PetCosmetics';
import { NPC_DATA } from '../../loaders/columns';
import { serveFiles } from '../../loaders/testing/serveFiles';
import { MobObject } from '../../objects/MobObject';
import { NpcObject } from '../../objects/NpcObject';
import type { LitMaterial } from '../../platform/scene/LitMaterial';
import type { OrthoSprite } from '../../render/sprites/OrthoSprite';
import { EventEmitter } from '../../util/EventEmitter';
import { NPCANI, NpcPawn } from './NpcPawn';
import type { QuestMarkerState } from './QuestMarker';

/**
 * Serves as the only bone and also as the only dummy, so weapon and accessories are looked for
 * under `dummies[0]`.
 */
const BONE = { parent: 0, name: '', position: new THREE.Vector3(), rotation: new THREE.Quaternion() };
/** Two metres high. */
const MESH = encodeMesh({
  vertices: [0, 0, 0, 1, 0, 0, 0, 0, 2],
  faces: [0, 1, 2],
  skinIndices: new Array(12).fill(0),
  skinWeights: new Array(12).fill(0.25),
});
/**
 * Cells are text, as in a table file. Weapon 1 leads to the second model of the weapon list, and
 * the run speed of 400 is what the gait is measured against.
 */
const ROW = Object.assign(new Array(50).fill(''), { [NPC_DATA.RUN_SPEED]: '400', [NPC_DATA.WEAPON_ITEM]: '1' });

/** What has loaded is shared for good, so each test has a body of its own. */
let bodyCount = 0;
/**
 * Path to content, or to a status number for a failure. Tests change entries after the setup, to
 * break a file, mend it or add one.
 */
let served: Record<string, Uint8Array | number>;
let files: ReturnType<typeof serveFiles>;
let body: string;
let glow: Effect;

/**
 * The same model stands at 0 and at 1, so the body's index 0 and the weapon's number 1 both find a
 * part.
 */
const modelsOf = (mesh: string) => {
  const model = { parts: [{ meshIdx: 0, materialIdx: 0 }] };
  return new ModelListManager({ meshes: [mesh], materials: [], models: [model, model] } as never);
};

beforeEach(() => {
  vi.useFakeTimers();
  body = `BODY${bodyCount++}`;
  served = {
    [`${body}.QMD`]: encodeSkeleton({ bones: [BONE], dummies: [BONE] }),
    [`${body}.QMS`]: MESH,
    'CLUB.QMS': MESH,
    'ANY.QMO': encodeMotion({ fps: 30, frameCount: 30, channels: [] }),
  };
  files = serveFiles(served);
  // It stands and runs, and no more.
  const animations = new Map([NPCANI.STOP, NPCANI.RUN].map((slot) => [slot, 0]));
  // Model 9 is not in the list, so a creature has to finish loading in spite of an index that
  // leads nowhere.
  const record = { skeletonIdx: 0, models: [0, 9], animations, effects: [{ boneIdx: 0, effectIdx: 0 }] };
  const data = new DataManager();
  const skeletons = [`${body}.QMD`];
  data.provide('npc_chars', { skeletons, animations: ['ANY.QMO'], effects: ['GLOW.EFT'], characters: [record] });
  data.provide('npc_models', modelsOf(`${body}.QMS`));
  data.provide('itm_weapon', modelsOf('CLUB.QMS'));
  data.provide('list_npc', { row: () => ROW });
  // One effect serves all creatures of a test, so its `isPlaying` tells what the last call to it
  // did, whichever pawn made it.
  glow = new Effect();
  vi.stubGlobal('GDM', data);
  vi.stubGlobal('EffectManager', { loadEffect: (_: string, done: (effect: Effect) => void) => done(glow) });
  vi.stubGlobal('Settings', { get: () => true });
  vi.stubGlobal('ui', { createNamePlate: () => new THREE.Texture({ width: 128, height: 64 }) });
  vi.stubGlobal('MC', Object.assign(new EventEmitter(), { quests: new EventEmitter() }));
  // The name is kept on the texture because a test reads from it which quest icon shows.
  vi.spyOn(THREE.TextureLoader.prototype, 'load').mockImplementation((name) =>
    Object.assign(new THREE.Texture<HTMLImageElement>(), { name }),
  );
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/**
 * The stats must be on the owner before the pawn is built around it. The idle motion is asked for
 * while no file has arrived yet.
 */
function spawn(owner = new MobObject()): NpcPawn {
  owner.stats = new NpcStats(owner, 0);
  const pawn = new NpcPawn(owner);
  pawn.setModel(0);
  pawn.playIdleMotion();
  return pawn;
}

/** The skeleton first, then what hangs on it. */
function deliverAll(): void {
  files.deliver();
  files.deliver();
}

const bodyOf = ({ rootObj }: NpcPawn) => rootObj.getObjectByProperty('type', 'SkinnedMesh') as THREE.Mesh | undefined;
/**
 * Only visible signs count. The name plate comes first and a quest marker second, which is why
 * tests look at index 1.
 */
const signsOf = ({ rootObj }: NpcPawn) =>
  rootObj.children.filter((node) => node.type === 'OrthoSprite' && node.visible) as OrthoSprite[];

test('a herd fetches each file once and draws one geometry, which outlives the map', () => {
  const herd = [spawn(), spawn()];
  deliverAll();
  // No delivery follows this one, so the third creature must be complete from what the first two
  // have loaded.
  herd.push(spawn());
  expect(files.asked.length).toBe(new Set(files.asked).size);
  // A Set of the three geometries leaves `others` empty only if all of them are the same object.
  const [geometry, ...others] = new Set(herd.map((pawn) => bodyOf(pawn)!.geometry));
  expect([geometry.__sharedAcrossMaps, others]).toEqual([true, []]);
  const { isLoading, nameTag, skel } = herd[2];
  expect([isLoading, nameTag!.position.z]).toEqual([false, 2]);
  expect(skel!.dummies[0].children.map(({ type }) => type)).toEqual(['Object3D', 'Object3D', 'Mesh']);
  herd[2].destroy();
  expect(glow.isPlaying).toBe(false);
});

// Loading ends even on a failure, so the creature can be named and seen as present. Without a mesh
// its height is unknown; the plate moves to 2, the top of the mesh, once the body comes.
test.each(['QMS', 'QMD'])('a creature whose %s file fails has its plate, and gets its body later', (kind) => {
  const path = `${body}.${kind}`;
  const file = served[path];
  served[path] = 503;
  const pawn = spawn();
  deliverAll();
  expect([pawn.isLoading, signsOf(pawn).length, bodyOf(pawn)]).toEqual([false, 1, undefined]);
  served[path] = file;
  // Time has to pass for the failed file to be asked for again; only then has deliverAll()
  // something to answer.
  vi.advanceTimersByTime(2000);
  deliverAll();
  expect([signsOf(pawn).map(({ position }) => position.z), bodyOf(pawn)?.type]).toEqual([[2], 'SkinnedMesh']);
});

// With 0 rounds the skeleton is still on its way, with 1 the files that hang on it are. Either
// must find the pawn destroyed when it arrives and leave nothing behind.
test.each([0, 1])('a creature that goes after %i of its two rounds of files stays gone', (rounds) => {
  const pawn = spawn();
  if (rounds) files.deliver();
  pawn.destroy();
  deliverAll();
  expect([bodyOf(pawn), pawn.nameTag, pawn.activeMotions, glow.isPlaying]).toEqual([undefined, null, [], false]);
});

test.each([50, 100, 300])('at %i % of its size a creature takes its name gently up a step', (size) => {
  const pawn = spawn();
  deliverAll();
  pawn.setScale(size);
  // The tag is a child of the root, so its own z is scaled: at 300 % a z of 2 stands 6 above the
  // root. Comparing unscaled values would hide a glide that is too fast or slow for the creature's
  // size.
  const nameHeight = () => pawn.rootObj.position.z + pawn.nameTag!.position.z * pawn.rootObj.scale.z;
  // Settles the height first, so that the difference below comes from the step alone: 0.08 of the
  // 1 climbed, after a hundredth of a second.
  pawn.update(0.01);
  const before = nameHeight();
  pawn.setPosition({ x: 0, y: 0, z: 1 });
  pawn.update(0.01);
  expect(nameHeight() - before).toBeCloseTo(0.08);
});

test('a creature that lacks a motion keeps nobody waiting', () => {
  const pawn = spawn();
  const done: string[] = [];
  pawn.playAttackMotion(() => done.push('attack'));
  pawn.playHitMotion(() => done.push('hit'));
  pawn.playDeathMotion(() => done.push('death'));
  // Hit and death call back within the call itself, while the attack does so only after a time.
  expect([done, pawn._flinchActive]).toEqual([['hit', 'death'], false]);
  vi.advanceTimersByTime(1000);
  expect(done.at(-1)).toBe('attack');
});

test('the gait follows the speed, also in mid-stride', () => {
  const pawn = spawn();
  deliverAll();
  pawn.playRunMotion();
  // The speed changes after the motion has begun, so each update must read it anew: 100 / 400 =
  // 0.25 and 400 / 400 = 1, while 9000 / 400 = 22.5 is held at 2.
  const scales = [100, 400, 9000].map((speed) => {
    pawn.owner!.moveSpeed = speed;
    pawn.update(0.01);
    return pawn.activeMotions[0].timeScale;
  });
  expect(scales).toEqual([0.25, 1, 2]);
});

test.each<[string, (pawn: NpcPawn) => void]>([
  ['dies', (pawn) => pawn.owner!.emit('died')],
  ['is left behind with the zone', (pawn) => pawn.destroy()],
])('a quest marker follows the player once a second, until its villager %s', (_, end) => {
  let state: QuestMarkerState | null = 'new';
  const getQuestMarkerState = vi.fn(() => state);
  const pawn = spawn(Object.assign(new NpcObject(), { getQuestMarkerState }));
  deliverAll();
  // Announces a change and answers the icon that shows right after it, or undefined if no marker
  // is visible.
  const change = (to: QuestMarkerState | null) => {
    state = to;
    MC!.emit('changed');
    return signsOf(pawn)[1]?.renderSprite.material.map?.name.match(/quest_(\w+)/)?.[1];
  };
  // Three changes within one second leave the first icon standing.
  expect([change('new'), change(null), change('complete')]).toEqual(['new', 'new', 'new']);
  vi.advanceTimersByTime(1000);
  // The icon is that of the last state before the second ran out; the null in between was never
  // shown. Four changes have been announced by now, yet the state was asked for three times.
  expect([change(null), getQuestMarkerState.mock.calls.length]).toEqual(['complete', 3]);
  vi.advanceTimersByTime(1000);
  // The null has taken effect by now, so no marker shows. This change is still waiting when the
  // villager ends, which puts its timer to the test below.
  expect(change('daily')).toBeUndefined();

  end(pawn);
  // A timer or listener left over would keep asking on behalf of a villager that is gone.
  expect([signsOf(pawn), vi.getTimerCount(), MC!.eventHandlers.get('changed')]).toEqual([[], 0, []]);
});

// The short side of a phone's window counts, whichever way it is turned. `spriteCam` holds half of
// each side, measured from the centre.
test.each([
  [1280, 720, -110],
  [844, 390, -70],
  [390, 844, -70],
])('in a window of %i by %i a quest marker hangs at %i', (width, height, offset) => {
  vi.stubGlobal('spriteCam', { right: width / 2, top: height / 2 });
  const pawn = spawn(Object.assign(new NpcObject(), { getQuestMarkerState: () => 'new' as const }));
  deliverAll();
  pawn.update(0);
  expect(signsOf(pawn)[1].offset.y).toBe(offset);
});

test('a pet wears what it was told last, also before it has a body, and no other of its kind does', () => {
  const [WINGS, HAT, SNOWMAN] = [1, 3, 20];
  // The wings get no file here, so putting them on must end in a warning and not disturb the rest.
  for (const id of [HAT, SNOWMAN]) for (const { mesh } of PetCosmetics.accessory(id)!.pieces) served[mesh] = MESH;
  vi.stubGlobal('TextureManager', { load: (name: string) => Object.assign(new THREE.Texture(), { name }) });
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const [pet, other] = [spawn(), spawn()];
  pet.setPetCosmetics([HAT]);
  files.deliver();
  // The skeleton has come but the hat's mesh has not, so the hat must be dropped while on its way.
  // The list mixes accessories with 0, which adds nothing, and 2, which is a cloth.
  pet.setPetCosmetics([SNOWMAN, WINGS, 0, 2]);
  deliverAll();
  const hung = ({ skel }: NpcPawn) => skel!.dummies[0].children.filter(({ type }) => type === 'Mesh').length;
  // Both hold the same club, so subtracting the other's count leaves only the accessories.
  const look = (pawn: NpcPawn) => [hung(pawn) - hung(other), (bodyOf(pawn)!.material as LitMaterial).map?.name];
  expect([look(pet), look(other)]).toEqual([
    [2, PetCosmetics.cloth(2)!.texture],
    [0, undefined],
  ]);
  expect(warn.mock.calls.flat()).toContain('Halloween Wings');
  // Taking everything off must also undo the cloth, which is a change of the material and not a
  // mesh that can be removed.
  pet.setPetCosmetics(null);
  expect(look(pet)).toEqual(look(other));
});
