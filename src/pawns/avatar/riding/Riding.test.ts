/*
 * Runs a rider through mounting, riding, getting off and sitting behind a driver, and checks the
 * posed bones, the pick box, the sway and the weapon. The model files are encoded once into a
 * shared map, and before each test a new wardrobe is opened on them and a new armed pawn made.
 * Time goes on only through pass, so a change that needs frames shows up after the next call of
 * it. What a test reads in between is the state that the last frame or setter left.
 */
import * as THREE from 'three';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { encodeCharacterList } from '#sampleworld/formats/models/encodeCharacterList';
import { encodeMotion } from '#sampleworld/formats/models/encodeMotion';
import { encodeSkeleton } from '#sampleworld/formats/models/encodeSkeleton';
import { MOUNT_BODIES } from '#sampleworld/npcs/mounts/MOUNT_BODIES';
import { ModelMaker, type WorldFiles } from '#sampleworld/shapes/ModelMaker';
import { NPC_LOOKS, paceOf } from '#sampleworld/tables/npcs/npcs';
import { AVTBODYPART } from '#src/constants/avatar';
import { CHARACTER_LIST_PATH, MODEL_LIST_PATHS } from '#src/datamanagers/dataPaths';
import { MOUNTS } from '#src/gamedata/pets/MOUNTS';
import { CharacterList } from '#src/loaders/models/CharacterList';
import { AnimationHandler } from '#src/platform/scene/AnimationHandler';
import type { CharPawn } from '../CharPawn';
import { openWardrobe, player } from '../testing/openWardrobe';
import { RIDER_BONE_CHEST, RIDER_BONE_HEAD, RIDER_BONE_LFOOT, RIDER_BONE_LHAND } from './riderPose';

const [HEN, HORSE] = [3820, 3826];

const files: WorldFiles = new Map([[CHARACTER_LIST_PATH, encodeCharacterList(NPC_LOOKS)]]);
let world: ReturnType<typeof openWardrobe>;
let pawn: CharPawn;

beforeAll(() => {
  new ModelMaker(files, '').write(MODEL_LIST_PATHS.npc_models);
  for (const [name, make] of Object.entries(MOUNT_BODIES)) {
    const { rig, acts } = make(paceOf(name));
    files.set(`3DDATA/NPC/${name}/${name}.QMD`, encodeSkeleton(rig));
    for (const [act, motion] of Object.entries(acts)) files.set(`3DDATA/NPC/${name}/${act}.QMO`, encodeMotion(motion));
  }
  openWardrobe();
}, 60_000);

beforeEach(() => {
  world = openWardrobe(Object.fromEntries(files));
  GDM.register('npc_chars', CharacterList, CHARACTER_LIST_PATH);
  vi.stubGlobal('ui', {
    createNamePlate: () => Object.assign(new THREE.Texture({ width: 8, height: 8 }), { plateTopExtra: 0 }),
  });
  // The weapon has to be worn from the start, since isArmed reads the visibility of its first
  // mesh.
  pawn = player({ Weapon: 1 }, { moveSpeed: 850, type: 'local' as 'char' });
  pawn.playIdleMotion();
  pass(0.1);
});
afterEach(() => pawn.destroy());

/** At so many metres a second. */
function pass(seconds: number, speed = 0, rate = 60): void {
  for (let frame = Math.round(seconds * rate); frame > 0; frame--) {
    world.settle();
    AnimationHandler.update(1 / rate);
    pawn.rootObj.position.y -= speed / rate;
    pawn.update(1 / rate);
  }
}

/** Lets the clothes come, by whose bounds a click finds their wearer. */
async function land(): Promise<void> {
  while (pawn.isLoading) {
    pass(1 / 60);
    await Promise.resolve();
  }
}

const placeOf = (bone: number) => pawn.skel!.bones[bone].getWorldPosition(new THREE.Vector3());
const isArmed = () => pawn.modelParts[AVTBODYPART.Weapon]!.meshes[0].visible;

test.each(MOUNTS)('a rider of $name holds on and can be clicked, at rest and on the way', async ({ npcId, stand }) => {
  pawn.owner!.setMount(npcId);
  await land();
  for (const speed of [0, 8]) {
    // Whether the creature gets its moving clip goes by the last stance, not by the speed of the
    // root, so both have to be set.
    if (speed) pawn.playRunMotion();
    pass(2.1, speed);
    const { body, seatRow } = pawn.riding.mount;
    // An entry is a bone of the creature followed by a point in that bone's space. The first one
    // must belong to the left side, and rows with feet to the creatures ridden standing, as the
    // left foot or hand is measured against it.
    const [bone, ...point] = (seatRow!.feet ?? seatRow!.grips)![0];
    const contact = body!.skel.bones[bone].localToWorld(new THREE.Vector3(...point));
    expect(placeOf(stand ? RIDER_BONE_LFOOT : RIDER_BONE_LHAND).distanceTo(contact)).toBeLessThan(0.03);
    const pickBox = new THREE.Box3().setFromObject(pawn.boundingBoxObj);
    expect(pickBox.containsPoint(placeOf(RIDER_BONE_CHEST))).toBe(true);
    // With a carrier the box is as high as its top is above the root: a top at 2.4 m gives a
    // height of 2.4 and a centre at 1.2, so the lower edge lies at the root.
    expect(pickBox.min.z, 'a click on the creature counts, too').toBeCloseTo(pawn.rootObj.position.z);
  }
});

test('setting off tips the rider back alike at any frame rate, and a teleport not at all', () => {
  const pitches = [30, 60, 144].map((rate) => {
    pawn.owner!.setMount(0);
    pawn.owner!.setMount(HORSE);
    pass(1, 0, rate);
    // The same sixth of a second and 1.33 m at each rate, cut into 5, 10 and 24 frames.
    pass(1 / 6, 8, rate);
    return pawn.riding.mount.sway!.pitch.shown;
  });
  expect(pitches[0]).toBeLessThan(-0.1);
  // One decimal means within 0.05, which leaves room for the different step sizes.
  for (const pitch of pitches) expect(pitch).toBeCloseTo(pitches[0], 1);

  pass(3);
  // Fifty metres between two frames would be 3000 m/s if it were taken for riding.
  pawn.rootObj.position.y += 50;
  pass(0.15);
  expect(Math.abs(pawn.riding.mount.sway!.pitch.shown)).toBeLessThan(0.01);
});

test('of two creatures the later is shown, and getting off leaves nothing behind', () => {
  const players = AnimationHandler.count;
  pawn.owner!.setMount(HEN);
  // No frame passes between the two requests, so the second overtakes the first.
  pawn.owner!.setMount(HORSE);
  pass(0.5);
  expect(pawn.riding.mount.body!.skel.bones.map(({ name }) => name)).toContain('neck');
  expect(isArmed()).toBe(false);
  pawn.owner!.setMount(0);
  // Leaves time for the jump down, whose motion would otherwise still be among the players counted
  // below.
  pass(2);
  // Without a carrier the box gets its plain height back, computed by the same subtraction, hence
  // the exact comparison.
  expect(pawn.boundingBoxObj.scale.z).toBe(pawn.boundingBox.getSize(new THREE.Vector3()).z);
  expect([AnimationHandler.count, isArmed(), pawn.rootObj.getObjectByName('body')]).toEqual([players, true, undefined]);
});

test('an egg is held overhead, but not in a back seat, where the weapon stays stowed after it', () => {
  const egg = { rootObj: new THREE.Object3D(), setMode() {} };
  // A copy, because posing changes the bone's quaternion in place.
  const chest = pawn.skel!.bones[RIDER_BONE_CHEST].quaternion.clone();
  pawn.setEggCarry(egg);
  expect(egg.rootObj.position.z).toBeGreaterThan(placeOf(RIDER_BONE_HEAD).z + 0.2);
  expect(isArmed()).toBe(false);
  pawn.clearEggCarry();
  // No frame has passed since the egg was taken up, so clearing it must itself restore the chest,
  // exactly and at once.
  expect([pawn.skel!.bones[RIDER_BONE_CHEST].quaternion.equals(chest), isArmed()]).toEqual([true, true]);

  const driver = player();
  pawn.setEggCarry(egg);
  pawn.setBackSeat(driver);
  // Only the passenger is updated here; its own update puts it behind the driver.
  pass(0.2);
  expect(egg.rootObj.visible).toBe(false);
  pawn.clearEggCarry();
  // Seated, with the root in the seat, a head is lower over it.
  expect(pawn.overhead.liftTarget).toBeLessThan(0);
  expect(isArmed()).toBe(false);
  // The hook after each test destroys the pawn alone.
  driver.destroy();
});
