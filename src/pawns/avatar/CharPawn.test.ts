/*
 * Puts avatars into a sample world and looks at what ends up on them: the meshes that are seen,
 * the motion on top, the skeleton, and what floats over the head. Each test opens the world anew,
 * spawn and dressed add avatars to a shared list, and pass and land move that list on frame by
 * frame. Files arrive as frames go by, so a test of a finished look has to land first, while a
 * test of a race makes its calls with no frame between them. Whatever is in the list is destroyed
 * after the test.
 */
import * as THREE from 'three';
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { FILE_MOTION, TYPE_MOTION } from '#sampleworld/tables/motions';
import { AVTANI, AVTBODYPART, DummyIndex } from '../../constants/avatar';
import { SET_VISUAL_FLAG } from '../../constants/items';
import { SKELETON_PATHS, TABLE_PATHS } from '../../datamanagers/dataPaths';
import type { StickerArt } from '../../helpers/chat/loadStickerTexture';
import { AnimationHandler } from '../../platform/scene/AnimationHandler';
import { Pawn } from '../Pawn';
import { CharPawn } from './CharPawn';
import { openWardrobe, player, type Worn } from './testing/openWardrobe';
import type { WornMesh } from './wardrobe/WornPart';

const { Hair, Cap, Body, Arms, Back, Weapon } = AVTBODYPART;
const FRAME = 1 / 50;

let world: ReturnType<typeof openWardrobe>;
let pawns: CharPawn[];

beforeAll(() => void openWardrobe(), 60_000);
beforeEach(() => {
  world = openWardrobe();
  pawns = [];
  Pawn.beginFrame();
  const picture = (width: number, height: number) => new THREE.Texture({ width, height });
  vi.stubGlobal('ui', {
    createNamePlate: () => Object.assign(picture(256, 128), { plateTopExtra: 40 }),
    staffPlateLift: () => 0,
    createChatBalloon: (text: string) => text && { texture: picture(100, 50), width: 100, height: 50 },
  });
});
afterEach(() => {
  for (const pawn of pawns) pawn.destroy();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function pass(seconds: number): void {
  // Rounded, because the quotient may miss a whole number by a hair, and a count just above 5
  // would run a sixth frame.
  for (let frame = Math.round(seconds / FRAME); frame > 0; frame--) {
    world.settle();
    AnimationHandler.update(FRAME);
    Pawn.beginFrame();
    for (const pawn of pawns) pawn.update(FRAME);
  }
}

/** Lets all files come, and the avatars look at them. */
async function land(): Promise<void> {
  // A destroyed pawn with a change still noted must not count, or the loop below might wait for it
  // without end.
  const isBusy = (pawn: CharPawn) => pawn.isLoading || (pawn.wardrobe.hasChanged && !pawn._destroyed);
  do {
    // One frame passes before the first look, so that changes which were only just asked for get
    // under way. The await then lets promise callbacks run between frames.
    pass(FRAME);
    await Promise.resolve();
  } while (pawns.some(isBusy));
}

function spawn(...args: Parameters<typeof player>): CharPawn {
  pawns.push(player(...args));
  pawns.at(-1)!.playIdleMotion();
  return pawns.at(-1)!;
}

async function dressed(...args: Parameters<typeof player>): Promise<CharPawn> {
  const pawn = spawn(...args);
  await land();
  return pawn;
}

/** The files of the meshes that hang on the body and are seen. */
function seen({ rootObj }: CharPawn): string {
  const names: string[] = [];
  // A hidden node hides its children here too. Names are cut down to the bare file,
  // "3DDATA/AVATAR/MALE/ARMS2.QMS" to "ARMS2", and sorted, so the order in which meshes were hung
  // doesn't matter; doubles stay, as with a blade in each hand.
  rootObj.traverseVisible((node) => {
    const path = (node as Partial<WornMesh>).geometry?.path;
    if (path) names.push(path.replace(/.*\/|\..*/g, ''));
  });
  return names.sort().join(' ');
}

const geometryOf = (pawn: CharPawn, slot: number) => pawn.modelParts[slot]!.meshes[0].geometry;

function playing({ motionCache, activeMotions }: CharPawn): string {
  // The cache is searched backwards, from the top animator to its key, which is a row of the file
  // table. With no motion on top it falls back on row 0, so a name alone doesn't prove that
  // something plays.
  const [row] = [...motionCache].find(([, animator]) => animator === activeMotions[0]) ?? [0];
  return String(FILE_MOTION[Number(row)][0]).replace(/.*\/|\..*/g, '');
}

describe('the wardrobe', () => {
  // Each row names all the meshes that are seen, so one too many fails as surely as one missing.
  // Slots that a row leaves out still show their bare parts, such as ARMS0.
  test.each<[string, Worn, string]>([
    ['bare hands and feet', {}, 'ARMS0 BODY0 FACE1 FOOT0 HAIR0'],
    ['the hair that its hood asks for', { Hair: 10, Cap: 2 }, 'ARMS0 BODY0 CAP2 FACE1 FOOT0 HAIR12'],
    ['a blade in each hand', { Weapon: 13 }, 'ARMS0 BODY0 FACE1 FOOT0 HAIR0 WEAPON13 WEAPON13'],
    ['a set over all else', { Body: 1 | SET_VISUAL_FLAG, Cap: 1, FaceItem: 1, Back: 1 }, 'BASKET SET1'],
    ['no hair in a closed suit', { Body: 4001 }, 'ARMS0 FACE1 FOOT0'],
    ['its hair under a cap that has no model', { Cap: 77 }, 'ARMS0 BODY0 FACE1 FOOT0 HAIR0'],
  ])('shows %s', async (_, worn, meshes) => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const pawn = spawn(worn);
    expect(pawn.isLoading).toBe(true);
    await land();
    expect(seen(pawn)).toBe(meshes);
    expect(pawn.isLoading).toBe(false);
  });

  test('wears what was asked for last, whatever lands later', async () => {
    const pawn = await dressed({ Hair: 10 });
    // The list of sets has not come yet, that of bodies has.
    for (const [slot, itemNo] of [
      [Cap, 4],
      [Cap, 5],
      [Cap, 0],
      [Body, 1 | SET_VISUAL_FLAG],
      [Body, 2],
    ]) {
      pawn.setModelPart(slot, itemNo);
    }
    await land();
    expect(seen(pawn)).toBe('ARMS0 BODY2 FACE1 FOOT0 HAIR10');
  });

  test('keeps stowed what lands while it is stowed, and boots hidden under a set', async () => {
    const pawn = spawn({ Weapon: 5, Body: 1 | SET_VISUAL_FLAG });
    // Nothing has landed yet, so this has to be remembered and applied to the weapon when it
    // comes.
    pawn._setWeaponVisible(false);
    pawn._setFeetVisible(false);
    await land();
    expect(seen(pawn)).toBe('SET1');
    pawn._setWeaponVisible(true);
    pawn._setFeetVisible(true);
    // The feet are allowed again, yet no FOOT0 appears, because the set goes on hiding them.
    expect(seen(pawn)).toBe('SET1 WEAPON5');
  });

  test('asks again for a mesh that failed, and holds nobody up meanwhile', async () => {
    // The clock must be faked before the first request, or the timer for the second attempt would
    // be a real one and couldn't be run by hand.
    vi.useFakeTimers();
    const path = '3DDATA/AVATAR/MALE/ARMS2.QMS';
    const file = world.files[path];
    world.files[path] = 503;
    const pawn = await dressed({ Arms: 2 });
    expect([pawn.modelParts[Arms]!.meshes, pawn.isLoading]).toEqual([[], false]);
    // The file has to be back before the pending timers run, as it is then that the mesh is asked
    // for again.
    world.files[path] = file;
    vi.runOnlyPendingTimers();
    await land();
    expect(seen(pawn)).toContain('ARMS2');
  });

  test('cuts hair for one wearer alone, whichever came first, and lets it grow back', async () => {
    // Model 23 is the variant for a helmet, so it is the same mesh with and without one.
    const [hatted, late, bare] = [spawn({ Hair: 21, Cap: 4 }), spawn({ Hair: 23 }), spawn({ Hair: 23 })];
    await land();
    // Copied into a plain array, so that it keeps the faces of this moment.
    const facesOf = (pawn: CharPawn) => [...geometryOf(pawn, Hair).index!.array];
    // Here the hair is already on the head when the cap comes, while the first avatar was dressed
    // in both at once. Both ways must end in the same cut.
    late.setModelPart(Cap, 4);
    await land();
    expect(facesOf(late)).toEqual(facesOf(hatted));
    // Both wear the same hair model, so the cut must not touch the geometry that the bare head
    // shows.
    expect(facesOf(late)).not.toEqual(facesOf(bare));
    late.setModelPart(Cap, 0);
    await land();
    expect(facesOf(late)).toEqual(facesOf(bare));
  });

  test('frees its own meshes and no shared ones, and lets nothing land after its end', async () => {
    const pawn = await dressed({ Back: 1 });
    const freed: number[] = [];
    for (const slot of [Hair, Body, Back]) geometryOf(pawn, slot).addEventListener('dispose', () => freed.push(slot));
    pawn.setModelPart(Weapon, 11);
    // No frame passes before the end, so its skeleton is still on the way, as is the weapon of the
    // other.
    const unborn = spawn({}, { gender: 1 });
    for (const each of [pawn, pawn, unborn]) each.destroy();
    await land();
    // The body's geometry is shared and stays. The other two appear once each, although the pawn
    // was destroyed twice.
    expect(freed).toEqual([Hair, Back]);
    expect([seen(pawn), pawn.activeMotions, unborn.skel]).toEqual(['', [], null]);
  });
});

test.each([1, 4, 6, 8, 11, 13])('weapon %i of a corpse lies on the ground, not in it', async (weapon) => {
  const pawn = spawn({ Weapon: weapon });
  await land();
  // Set before the motion is asked for, because AvatarMotions.fall makes whoever isn't dead when
  // the motion begins stand up again.
  pawn.owner!.isDead = true;
  pawn.playDeathMotion();
  pass(2);
  // Nothing is rendered here, so the matrices of the bones above the weapon have to be brought up
  // to date by hand before it is measured.
  pawn.rootObj.updateMatrixWorld();
  const box = new THREE.Box3();
  // The second argument measures the vertices themselves. Turning the finished box of a slanted
  // weapon would give a larger one and fail for no reason.
  for (const mesh of pawn.modelParts[Weapon]!.meshes) box.expandByObject(mesh, true);
  expect(box.min.z).toBeGreaterThan(-0.02);
  expect(box.max.z).toBeLessThan(0.25);
});

test('of a crowd that comes at once each appears in its turn, as it is by then, and the player without waiting', async () => {
  // Every piece of work takes longer than a frame has to spare.
  let now = 0;
  // Each reading of the clock is 100 ms after the last, so work between two readings seems to take
  // at least that long.
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 100));
  const [, second] = [spawn(), spawn(), spawn(), spawn({}, { type: 'local' })];
  const shown = () => pawns.map(({ nameTag }) => nameTag !== null);
  expect(shown()).toEqual([true, false, false, true]);
  // A body is a turn of its own.
  expect(pawns.map(({ gender }) => gender)).toEqual([-1, -1, -1, 0]);
  // The second avatar is still waiting for its turn. When that comes it must show the weapon and
  // the stance of now, not those it was spawned with.
  second.owner!.visParts![Weapon].itemNo = 8;
  second.setModelPart(Weapon, 8);
  second.playSittingMotion();
  await land();
  expect(shown()).not.toContain(false);
  expect([seen(second), playing(second)]).toEqual(['ARMS0 BODY0 FACE1 FOOT0 HAIR0 WEAPON8', 'SIT_STAFF']);
});

describe('the skeleton', () => {
  test('of a preview is built once for a gender, and dressed anew for another', async () => {
    const pawn = new CharPawn();
    pawns.push(pawn);
    const built = vi.fn(() => pawn.setModelPart(Body, 3));
    pawn.setGender(0, built);
    // The gender is the same, so this returns at once and leaves the first build and its callback
    // alone.
    pawn.setGender(0, built);
    await land();
    // No callback goes along this time, so the body that is seen afterwards comes from what the
    // avatar remembers wearing.
    pawn.setGender(1);
    await land();
    expect(built).toHaveBeenCalledOnce();
    expect([seen(pawn), geometryOf(pawn, Body).path]).toEqual(['BODY3', expect.stringContaining('FEMALE')]);
    expect(() => pawn.setGender(2)).toThrow('Invalid gender specified (2)');
  });

  test('is given also to somebody whose gender has none', async () => {
    expect(seen(await dressed({ Body: 3 }, { gender: 77 }))).toContain('BODY3');
  });

  test('of somebody who arrives riding is dressed all the same', async () => {
    const pawn = new CharPawn();
    pawns.push(pawn);
    pawn.setGender(0, () => pawn.setModelPart(Cap, 1));
    // This starts a second build and makes the first one stale. The callback of the gender is kept
    // apart from both and runs with whichever lands, so the cap isn't lost.
    pawn._setRiderSkeleton(true);
    await land();
    // A standing skeleton has seven dummies, 0 to 6, and those for riding follow, so index 7 is
    // the first that a mount adds. The order matters, because parts find their dummy by its index.
    expect(pawn.skel!.dummies.map(({ name }) => name).slice(6, 8)).toEqual(['p_06', 'a_cart01']);
    expect(pawn.modelParts[Cap]!.meshes[0].parent).toBe(pawn.skel!.dummies[DummyIndex.Cap]);
  });

  test('is the one asked for last, with one tree of bones, its clothes and its stance', async () => {
    const pawn = await dressed({ Weapon: 1 });
    const before = seen(pawn);
    const told: string[] = [];
    pawn.playSittingMotion();
    pawn._setRiderSkeleton(true, () => told.push('on'));
    // Both builds are now in flight and only the newer token lands, so the callback of the first
    // is dropped for good.
    pawn._setRiderSkeleton(false, () => told.push('off'));
    await land();
    // Ten turns, each the opposite of the last, end with i = 9 and so with the standing skeleton.
    // Every rebuild that lands must take the old bones off the root, or more than one tree would
    // hang there.
    for (let i = 0; i < 10; i++) pawn._setRiderSkeleton(i % 2 === 0);
    await land();
    expect(told).toEqual(['off']);
    expect(pawn.rootObj.children.filter((node) => node instanceof THREE.Bone)).toHaveLength(1);
    expect([seen(pawn), playing(pawn), pawn.skel!.dummies.length]).toEqual([before, 'SIT_ONEHAND', 7]);
  });

  test('stays the standing one where the riding one has other bones', async () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    world.files[SKELETON_PATHS.ride_skel] = new Uint8Array([
      ...new TextEncoder().encode('QMD0003'),
      ...Array(8).fill(0),
    ]);
    const pawn = await dressed();
    pawn._setRiderSkeleton(true);
    await land();
    expect(pawn.skel!.bones).toHaveLength(21);
    expect(warn).toHaveBeenCalledExactlyOnceWith('CharPawn: ride skeleton unusable, riding on the standing rig');
  });
});

describe('motions', () => {
  test.each([
    [0, 'STOP1'],
    [6, 'STOP1_BOW'],
    [12, 'STOP1_GUN'],
    [13, 'STOP1_CLAWS'],
    [999, 'STOP1'],
  ])('weapon %i is held in %s as soon as it is taken up', async (weapon, stance) => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const pawn = await dressed({ Weapon: 3 });
    // Nobody asks for a stance after this: AvatarMotions.setWeapon plays the last one again, and
    // the new motion type leads it to another file.
    pawn.setModelPart(Weapon, weapon);
    await land();
    expect(playing(pawn)).toBe(stance);
  });

  test('a swing fills its period, whatever is taken up meanwhile, and falls back on the first blow', async () => {
    const types = TYPE_MOTION.map((row, motion) => (motion === AVTANI.ATTACK3 ? [] : row));
    world = openWardrobe({ [TABLE_PATHS.char_motiontypes]: encodeDataTable(types) });
    // 0.9 × 3 rounds down to 2, which draws ATTACK3. Its row in the table is empty, so the avatar
    // falls back on ATTACK.
    vi.spyOn(Math, 'random').mockReturnValue(0.9);
    const pawn = await dressed({ Weapon: 1 });
    const ended = vi.fn();
    pawn.playAttackMotion(ended);
    pass(0.5);
    // Half a second into the swing. The new weapon must not put its stance on top, and the swing
    // keeps the file of the old one; it ends between 1.3 and 1.5 seconds.
    pawn.setModelPart(Weapon, 6);
    pass(0.8);
    expect([playing(pawn), ended.mock.calls.length]).toEqual(['ATTACK_ONEHAND', 0]);
    pass(0.2);
    expect(ended).toHaveBeenCalledOnce();
  });

  test('who was hit, fell and was called back to life between two frames stands up', async () => {
    const pawn = await dressed();
    pawn.playHitMotion();
    pawn.owner!.isDead = true;
    pawn.playDeathMotion();
    pawn.owner!.isDead = false;
    // The flinch holds stances back and the fall is a motion that plays to its end, so this stance
    // has to win over both.
    pawn.playIdleMotion();
    pass(2);
    expect(playing(pawn)).toBe('STOP1');
  });

  test('the legs keep up with speed and gait in the middle of a run', async () => {
    const pawn = await dressed();
    const stride = (fields: object) => {
      Object.assign(pawn.owner!, fields);
      pass(0.1);
      return [playing(pawn), pawn.activeMotions[0].timeScale, pawn.isMoveMotionPlaying()];
    };
    pawn.playRunMotion();
    // 825 / 550 = 1.5 for a run; the next line gives 200 / 200 = 1 for a walk. No motion is asked
    // for in between, so the change comes from the frames alone.
    expect(stride({ moveSpeed: 825 })).toEqual(['RUN', 1.5, true]);
    expect(stride({ moveSpeed: 200, walking: true })).toEqual(['WALK', 1, true]);
    pawn.playIdleMotion();
    // The owner still walks at 200, but a standing pawn has no stride to adjust, so the stance
    // keeps its own time scale.
    expect(stride({})).toEqual(['STOP1', 1, false]);
  });

  test.each([
    ['a gesture', AVTANI.PICKITEM, 'RUN'],
    ['"Sit Down"', AVTANI.SIT, 'SIT'],
  ])('after %s a runner is back in step, or stays seated', async (_, emote, after) => {
    const pawn = await dressed();
    pawn.playRunMotion();
    pawn.owner!._setMotion(emote);
    pass(0.3);
    // Shows that the gesture did take over, so that RUN at the end is a return and not a run that
    // was never left.
    expect(playing(pawn)).not.toBe('RUN');
    pass(5);
    expect(playing(pawn)).toBe(after);
  });

  test.each<[string, (pawn: CharPawn) => void]>([
    ['a new weapon', (pawn) => pawn.setModelPart(Weapon, 4)],
    ['a new skeleton', (pawn) => pawn._setRiderSkeleton(true)],
  ])('%s does not raise the dead', async (_, change) => {
    const pawn = await dressed();
    pawn.owner!.isDead = true;
    pawn.playDeathMotion();
    pass(2);
    change(pawn);
    // A rebuilt body starts the fall at its last frame and with full weight. Had it begun from the
    // top, so short a time might catch it still upright.
    pass(0.1);
    expect(playing(pawn)).toBe('DIE');
    expect(pawn.skel!.bones[0].position.z).toBeLessThan(0.3);
  });
});

describe('over the head', () => {
  test('the name stands at one height on any plate, smooths bumps, and is gone while dead', async () => {
    const pawn = await dressed();
    const plate = pawn.nameTag!;
    expect(plate.offset.y).toBe(-56);
    const heightAt = (z: number) => {
      pawn.setPosition({ x: 0, y: 0, z });
      pass(FRAME);
      return z + plate.position.z;
    };
    // One frame after a step of 0.5 the plate is at 2.08, only 1.58 above the feet, because it
    // catches up slowly. After the leap to 40 it is there at once, 2 above them.
    expect(heightAt(0.5)).toBeCloseTo(2.08);
    expect(heightAt(40)).toBeCloseTo(42);
    pawn.owner!.emit('died');
    expect(plate.visible).toBe(false);
    pawn.owner!.emit('revived');
    expect(plate.visible).toBe(true);
  });

  test.each([
    [10, 5.05],
    [200, 9.6],
  ])('a line of %i letters replaces the last, and is gone after %f seconds', async (letters, seconds) => {
    const pawn = await dressed();
    const children = pawn.rootObj.children.length;
    pawn.showChatBalloon('Hello');
    pass(2);
    pawn.showChatBalloon('a'.repeat(letters));
    // 0.3 seconds before its end the balloon is halfway through fading. The 0.34 that follow go
    // just past the end, which leaves room for rounding to whole frames.
    pass(seconds - 0.3);
    expect(pawn.overhead.balloon!.sprite.renderSprite.material.opacity).toBeCloseTo(0.5, 1);
    pass(0.34);
    expect(pawn.rootObj.children).toHaveLength(children);
  });

  test('the newest sticker pops up, glides over a balloon, and leaves', async () => {
    const pawn = await dressed();
    const answers: ((art: StickerArt) => void)[] = [];
    vi.stubGlobal('loadStickerTexture', (_id: string, done: (typeof answers)[0]) => answers.push(done));
    pawn.showSticker('tall');
    pawn.showSticker('wide');
    answers[1]({ texture: new THREE.Texture(), aspect: 3 });
    // The older request is answered last and must be ignored: the sprite keeps the width of the
    // wide sticker, at a twentieth of its full size as it starts to pop up.
    answers[0]({ texture: new THREE.Texture(), aspect: 0.5 });
    const { sprite } = pawn.overhead.sticker!;
    expect([sprite.scale.x, sprite.renderSprite.material.opacity]).toEqual([expect.closeTo(211.2 * 0.05), 0]);

    // Offsets grow downwards, so the sign is turned and a larger result means higher up. One frame
    // after the balloon appears the sticker is still below 120, and a second later it has glided
    // past 140.
    const lowerEdge = () => -sprite.offset.y - sprite.scale.y / 2;
    pass(1);
    pawn.showChatBalloon('Look!');
    pass(FRAME);
    expect(lowerEdge()).toBeLessThan(120);
    pass(1);
    expect(lowerEdge()).toBeGreaterThan(140);
    pass(2.24);
    expect(sprite.parent).toBeNull();
  });
});
