import * as THREE from 'three';
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { ModelMaker, type WorldFiles } from '#sampleworld/shapes/ModelMaker';
import { stall } from '#sampleworld/things/stall';
import { AVTBODYPART } from '#src/constants/avatar';
import { MODEL_LIST_PATHS } from '#src/datamanagers/dataPaths';
import { Effect } from '#src/effects/Effect';
import { FLAG_ING } from '#src/gamedata/combat/statusFlags';
import { SHOP_TYPE_DIAMOND } from '#src/gamedata/trade/stalls/shopTypes';
import { isStealthHidden } from '#src/helpers/control/allies';
import { WingFlap } from '#src/helpers/looks/wings/WingFlap';
import { AnimationHandler } from '#src/platform/scene/AnimationHandler';
import type { Int64 } from '#src/types/Int64';
import { Pawn } from '../../Pawn';
import type { CharPawn } from '../CharPawn';
import { openWardrobe, player, type Worn } from '../testing/openWardrobe';
import { VENDING_DIAMOND_TEXTURE, VENDING_MODEL_BASE } from './stallModels';

// A single empty frame takes the place of the lightning's pictures; the tests look only at the
// sprite's visibility and position.
vi.mock('#src/helpers/looks/shine/lightningFrames', () => ({ _refineLightningFrames: () => [null] }));

const { Cap, Body, Back, Weapon } = AVTBODYPART;
const FRAME = 1 / 50;
const [PALE_GARNET, RADIANT_GARNET, RADIANT_SAPPHIRE, ENCHANTED] = [301, 309, 329, 500];
const [HERON_WINGS, BASKET] = [3, 1];

let world: ReturnType<typeof openWardrobe>;
let pawn: CharPawn;
let isFighting: boolean;
/** Every effect that was asked for. Each comes with the next frame. */
let glows: { row: number; effect: Effect; arrive?: () => void }[];

/** Two looks of a stall; the third is missing. */
function stallFiles() {
  // Only models 20 and 21 are written, so shop type 2, which asks for 22, has to fall back to 20.
  const files: WorldFiles = new Map();
  const list = new ModelMaker(files, 'ITEM');
  for (const i of [0, 1])
    list.model(VENDING_MODEL_BASE + i, [{ name: `STALL${i}`, shape: () => stall('ember', 'linen') }]);
  list.write(MODEL_LIST_PATHS.fielditem_models);
  return Object.fromEntries(files);
}

// The first opening has a minute's limit of its own, so that its cost doesn't count against the
// first test.
beforeAll(() => void openWardrobe(), 60_000);
beforeEach(() => {
  world = openWardrobe(stallFiles());
  glows = [];
  isFighting = false;
  // The effect is returned at once but handed to the callback only through `arrive`. One that was
  // disposed in between arrives as null, as a cancelled load would.
  const loadEffectByIdx = (row: number, callback: (effect: Effect | null) => void) => {
    const effect = new Effect();
    glows.push({ row, effect, arrive: () => callback(effect.isDisposed ? null : effect) });
    return effect;
  };
  Object.assign(globalThis, {
    ui: { createNamePlate: () => new THREE.Texture({ width: 256, height: 128 }) },
    Settings: { get: () => true },
    EffectManager: { loadEffectByIdx },
    CombatFx: { active: () => isFighting },
    camera: new THREE.PerspectiveCamera(),
    MC: null,
    document: { hidden: false },
  });
});
// Some tests have destroyed their pawn by now, so `destroy` has to bear a second call.
afterEach(() => {
  pawn.destroy();
  vi.restoreAllMocks();
});

/**
 * Plays whole frames: 2.5 seconds are 125 of them, rounded because the division may not come out
 * even.
 */
function pass(seconds: number): void {
  for (let frame = Math.round(seconds / FRAME); frame > 0; frame--) {
    world.settle();
    // Effects come before the pawn's update, so one that is requested in an update arrives a frame
    // later. Clearing `arrive` keeps a callback from running twice.
    for (const glow of glows) {
      glow.arrive?.();
      glow.arrive = undefined;
    }
    AnimationHandler.update(FRAME);
    Pawn.beginFrame();
    pawn.update(FRAME);
    // Nothing is rendered here, so the world matrices that some tests read must be brought up to
    // date by hand.
    pawn.rootObj.updateMatrixWorld();
  }
}

/**
 * Plays at least one frame, then goes on while meshes load or the wardrobe has changes to take in.
 * `setImmediate` gives pending promises their turn between frames. A destroyed pawn ends the wait,
 * as it may never finish loading.
 */
async function land(): Promise<void> {
  do {
    pass(FRAME);
    await new Promise(setImmediate);
  } while (!pawn._destroyed && (pawn.isLoading || pawn.wardrobe.hasChanged));
  // One more frame lets the pawn act on what came last.
  pass(FRAME);
}

/**
 * Returns with the meshes in place. Tests that need to act before that call `player` themselves.
 */
async function dress(worn: Worn): Promise<void> {
  Pawn.beginFrame();
  pawn = player(worn);
  Object.assign(GZM, { pawns: [pawn] });
  await land();
}

const meshOf = (slot: number) => pawn.modelParts[slot]!.meshes[0];
const overlayOf = (slot: number) => pawn.shine.parts[slot]?.overlays[0];
/**
 * The rows of the effects that hang in a scene, in the order in which they were requested.
 */
const burning = () => glows.filter(({ effect }) => effect.rootObj.parent).map(({ row }) => row);
const socket = () => pawn.gems.socketOf(Weapon);

test('wings beat with the legs, fold in death, and are forgotten with the item', async () => {
  await dress({ Back: HERON_WINGS });
  const { flap } = pawn.wings;
  // Acts, lets the amplitude settle for 2.5 seconds and returns a matcher around it. The constant
  // therefore stands on the left of each comparison and the measured value on the right.
  const ampAfter = (act: () => unknown) => {
    act();
    pass(2.5);
    return expect.closeTo(flap.amp, 2);
  };
  Object.assign(pawn.owner!, { moveSpeed: 550 });
  expect(WingFlap.IDLE_AMP).toEqual(ampAfter(() => pawn.playIdleMotion()));
  expect(WingFlap.MOVE_AMP).toEqual(ampAfter(() => pawn.playRunMotion()));
  // The run motion was never stopped: death has to win over it, as `Wings.beat` asks for it first.
  expect(0).toEqual(ampAfter(() => Object.assign(pawn.owner!, { isDead: true })));
  // The basket goes into the same slot but has nothing that flaps, so the old wings must be
  // dropped and none added.
  pawn.setModelPart(Back, BASKET);
  await land();
  expect(flap.isEmpty()).toBe(true);
});

describe('the shine', () => {
  // The rows sit on both sides of each threshold: 2 shows nothing and 3 only a glow, while 16 adds
  // a band. At 26 the body trades its bands for bolts but the weapon keeps them, and at 31 the cap
  // has bands again and no bolts.
  test.for([
    [2, Body, undefined],
    [3, Body, { percent: 4.76, bands: 0, intensity: 0, color: 0x9fc9ee, bolts: false }],
    [10, Cap, { percent: 24.5, bands: 0, intensity: 0, color: 0xffdc55, bolts: false }],
    [16, Body, { percent: 35.7, bands: 1, intensity: 0.5, color: 0x72ccff, bolts: false }],
    [25, Body, { percent: 43.4, bands: 2, intensity: 0.78, color: 0x72ccff, bolts: false }],
    [26, Body, { percent: 43.4, bands: 0, intensity: 0, color: 0x72ccff, bolts: true }],
    [26, Weapon, { percent: 43.4, bands: 2, intensity: 0.8, color: 0x72ccff, bolts: false }],
    [31, Cap, { percent: 50.4, bands: 2, intensity: 0.94, color: 0x72ccff, bolts: false }],
  ] as const)('of grade %i in slot %i', async ([grade, slot, expected]) => {
    await dress({ Cap: 4, Body: 3, Weapon: 1 });
    pawn.setRefineShine({ [slot]: grade });
    const uniforms = overlayOf(slot)?.material.uniforms;
    // Without an overlay this stays undefined, which is what the row of grade 2 expects. Rounding
    // takes off the floating-point noise.
    expect(
      uniforms && {
        percent: Number((100 * uniforms.uBaseGlow.value).toFixed(2)),
        bands: uniforms.uSweepCount.value,
        intensity: Number(uniforms.uIntensity.value.toFixed(4)),
        color: uniforms.uPrimary.value.getHex(),
        bolts: pawn.shine.parts[slot]!.lightning !== undefined,
      },
    ).toEqual(expected);
  });

  test('comes with late meshes, follows what is stowed and changed, and leaves the other parts alone', async () => {
    // The grades are set before any mesh has come, so the overlays must be made when the meshes
    // arrive.
    pawn = player({ Body: 3, Weapon: 1 });
    pawn.setRefineShine({ [Body]: 9, [Weapon]: 9 });
    await land();
    const [coat, blade] = [overlayOf(Body)!, overlayOf(Weapon)!];
    // The blade's own overlay material is watched, to see that stowing frees it exactly once.
    const freed = vi.spyOn(blade.material, 'dispose');
    pawn._setWeaponVisible(false);
    await land();
    expect([overlayOf(Weapon), freed.mock.calls.length]).toEqual([undefined, 1]);
    pawn._setWeaponVisible(true);
    pawn.setModelPart(Weapon, 3);
    await land();
    expect(overlayOf(Weapon)!.geometry).toBe(meshOf(Weapon).geometry);
    // The very same overlay object shows that the body wasn't rebuilt while the weapon changed
    // twice.
    expect(overlayOf(Body)).toBe(coat);
  });

  test('flashes its lightning to the left and to the right, and is dark between', async () => {
    await dress({ Body: 3 });
    pawn.setRefineShine({ [Body]: 30 });
    const { sprite } = pawn.shine.parts[Body]!.lightning!;
    const seen = new Set<number>();
    // 200 frames are 4 seconds. Each one counts as -1 or 1 by the side of a visible bolt, or as 0
    // in the dark.
    for (let frame = 0; frame < 200; frame++) {
      pass(FRAME);
      seen.add(sprite.visible ? Math.sign(sprite.position.x) : 0);
    }
    expect(seen).toEqual(new Set([-1, 0, 1]));
  });
});

describe('a gem', () => {
  test('that is changed or lost while its glow loads leaves nothing behind', async () => {
    await dress({ Weapon: 1 });
    pawn.setWeaponGemEffect(PALE_GARNET);
    pawn.setWeaponGemEffect(RADIANT_SAPPHIRE);
    // The repeated gem must not request another glow: three calls give two effects, and the first
    // of them was disposed before it came.
    pawn.setWeaponGemEffect(RADIANT_SAPPHIRE);
    pass(FRAME);
    expect([glows.length, burning()]).toEqual([2, [1158]]);
    pawn.setWeaponGemEffect(PALE_GARNET);
    // Destroyed while the third glow is under way. The frame after that delivers it as null, and
    // nothing may be hung up.
    pawn.destroy();
    pass(FRAME);
    expect(glows.map(({ effect }) => effect.isDisposed)).toEqual([true, true, true]);
    expect(socket().aura!.cloud!.parent).toBeNull();
  });

  // Three ways to lose sight of the weapon, each with its way back. The glow must go at once,
  // whereas the halo's cloud stays attached until it has faded.
  test.for<[string, (isAway: boolean) => void]>([
    ['stowed', (isAway) => pawn._setWeaponVisible(!isAway)],
    ['taken off', (isAway) => pawn.setModelPart(Weapon, isAway ? 0 : 1)],
    ['behind a stall', (isAway) => (isAway ? pawn.setVendingModel() : pawn.clearVendingModel())],
  ])('goes out while its weapon is %s, and its halo fades', async ([, putAway]) => {
    pawn = player({ Weapon: 1 });
    pawn.setWeaponGemEffect(RADIANT_GARNET);
    await land();
    pass(1);
    const { cloud } = socket().aura!;
    putAway(true);
    await land();
    expect([burning(), cloud!.parent !== null]).toEqual([[], true]);
    pass(0.5);
    expect(cloud!.parent).toBeNull();
    putAway(false);
    await land();
    // The weapon may have come back as a new mesh, so the cloud must hang on the one that is worn
    // now.
    expect([burning(), cloud!.parent]).toEqual([[1153], meshOf(Weapon)]);
  });

  test("glows at the staff's trial point, else at the saved one, else at the default", async () => {
    await dress({ Weapon: 3 });
    pawn.setWeaponGemEffect(PALE_GARNET);
    const { min, max } = pawn.modelParts[Weapon]!.bounds!;
    // Gives the glow's height as a fraction of the weapon's bounds, from 0 at the lowest z to 1 at
    // the highest.
    const heightAfter = (act: () => void) => {
      act();
      pass(FRAME);
      return THREE.MathUtils.inverseLerp(min.z, max.z, socket().glow!.rootObj.position.z).toFixed(2);
    };
    // The order matters, as each step builds on the last. The sub-weapon's point leaves the
    // default 0.25, and the weapon's own gives 0.90. An empty sync with false keeps that, one with
    // true clears it, and the preview's 0.40 then beats a saved 0.9.
    const heights = [
      heightAfter(() => GemAnchors.apply(GemAnchors.SLOT_SUBWPN, 3, [0, 0, 0.1])),
      heightAfter(() => GemAnchors.apply(GemAnchors.SLOT_WEAPON, 3, [0, 0, 0.9])),
      heightAfter(() => GemAnchors.applySync(false, [])),
      heightAfter(() => GemAnchors.applySync(true, [])),
      heightAfter(() => {
        pawn._gemAnchorPreview = { [Weapon]: [0, 0, 0.4] };
        GemAnchors.apply(GemAnchors.SLOT_WEAPON, 3, [0, 0, 0.9]);
      }),
    ];
    expect(heights).toEqual(['0.25', '0.90', '0.90', '0.25', '0.40']);
    // The sub-weapon's row was none of this avatar's business.
    expect(glows).toHaveLength(5);
    // Clears the saved 0.9 again, so that it isn't left behind for other tests.
    GemAnchors.applySync(true, []);
  });

  test('that has just been set bursts once on its blade, beside its glow, and the burst never stays', async () => {
    await dress({ Weapon: 1 });
    pawn.setWeaponGemEffect(RADIANT_SAPPHIRE);
    // Faked before the bursts begin, so that the timers that end them are caught and can be run at
    // will.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    pawn.playWeaponGemBurst(false);
    pawn.playWeaponGemBurst(true);
    // Delivered by hand instead of through `pass`, so that no frame goes by between the arrival
    // and the check.
    for (const { arrive } of glows) arrive!();
    expect(burning()).toEqual([1158, 1158, 1151]);
    expect(glows[1].effect.rootObj.parent).toBe(meshOf(Weapon));
    vi.runAllTimers();
    vi.useRealTimers();
    expect(burning()).toEqual([1158]);
  });

  test('that is enchanted sheds dust, which stays where it fell and finishes falling', async () => {
    await dress({ Weapon: 1 });
    pawn.setWeaponGemEffect(ENCHANTED);
    pass(0.5);
    pawn.setWeaponGemEffect(0);
    // The pawn leaps away after the gem is gone. Dust that was tied to it would go along and fail
    // the distance check below.
    pawn.rootObj.position.x = 100;
    pass(FRAME);
    const cloud = socket().dust!.cloud!;
    // The first three numbers are one grain's position, taken into the world. It must still be
    // within 3 of the origin, not near x = 100.
    const first = new THREE.Vector3().fromArray(cloud.positions).applyMatrix4(cloud.matrixWorld);
    expect([glows, socket().aura, cloud.visible, first.length() < 3]).toEqual([[], undefined, true, true]);
    pass(1.5);
    expect(cloud.visible).toBe(false);
  });

  test('keeps its glow in a fight, while halo and wings pause, also a halo that comes meanwhile', async () => {
    await dress({ Weapon: 1, Back: HERON_WINGS });
    isFighting = true;
    // Copies the number, not a live view, so the comparison after a second of fighting proves that
    // the wings stood still.
    const { phase } = pawn.wings.flap;
    pawn.setWeaponGemEffect(RADIANT_GARNET);
    pass(1);
    const cloud = socket().aura!.cloud!;
    expect([burning(), cloud.visible, pawn.wings.flap.phase]).toEqual([[1153], false, phase]);
    isFighting = false;
    pass(1);
    expect(cloud.visible).toBe(true);

    // A halo that is removed during a fight must not flash up again to fade once the fight is
    // over.
    isFighting = true;
    pawn.setWeaponGemEffect(0);
    pass(FRAME);
    isFighting = false;
    pass(FRAME);
    expect(cloud.visible).toBe(false);
  });
});

describe('a stall', () => {
  // Names the stall by its geometry's file and adds the roof if it wears the diamond texture;
  // undefined while no mesh is there.
  const standing = () => {
    type Part = THREE.Mesh<THREE.BufferGeometry, THREE.MeshLambertMaterial>;
    const mesh = pawn.stall.vendingObj?.getObjectByProperty('isMesh', true) as Part;
    const isDiamond = mesh?.material.map === TextureManager.load(VENDING_DIAMOND_TEXTURE);
    return mesh && `${Reflect.get(mesh.geometry, 'path').match(/STALL\d/)}${isDiamond ? ' diamond' : ''}`;
  };

  test('has the look of the last shop that was opened', async () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    await dress({});
    // Left without a wait, so the first diamond request in the loop overtakes it.
    pawn.setVendingModel(1);
    const looks: string[] = [];
    for (const type of [SHOP_TYPE_DIAMOND, 1, SHOP_TYPE_DIAMOND, 0, 2, 77, -1]) {
      pawn.setVendingModel(type);
      await land();
      looks.push(standing());
    }
    expect(looks).toEqual(['STALL0 diamond', 'STALL1', 'STALL0 diamond', 'STALL0', 'STALL0', 'STALL0', 'STALL0']);
    // Only type 2 warns. 77 and -1 are turned into the base model before the list is asked.
    expect(warn.mock.calls).toEqual([['No vending model at index 22; using the default stall.']]);
    // Exactly one object wears the material, so the six stalls before it are gone from the pawn.
    expect(
      pawn.rootObj.getObjectsByProperty('material', (pawn.stall.vendingObj!.children[0] as THREE.Mesh).material),
    ).toHaveLength(1);
  });

  test('has its look also where a part comes late', async () => {
    // Only `setTimeout` is faked, because `land` needs the real `setImmediate` to go on.
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    const path = Object.keys(world.files).find((file) => file.includes('STALL0'))!;
    const { [path]: whole } = world.files;
    // A number in place of the contents keeps this part from loading until the file is put back
    // and the waiting timer has run. The late mesh must then still get the diamond paint.
    world.files[path] = 500;
    await dress({});
    pawn.setVendingModel(SHOP_TYPE_DIAMOND);
    await land();
    expect(standing()).toBeUndefined();
    world.files[path] = whole;
    vi.runOnlyPendingTimers();
    vi.useRealTimers();
    await land();
    expect(standing()).toBe('STALL0 diamond');
  });

  test('hides what is put on meanwhile, and is released when it closes', async () => {
    await dress({ Body: 1 });
    // The grade is set before there is a cap. It must wait through the stall, where the hidden
    // mesh gets no overlay, and show once the stall has closed.
    pawn.setRefineShine({ [Cap]: 5 });
    pawn.setVendingModel();
    pawn.setModelPart(Cap, 4);
    await land();
    const model = pawn.stall.vendingObj!;
    expect([meshOf(Body).visible, meshOf(Cap).visible, overlayOf(Cap)]).toEqual([false, false, undefined]);
    pawn.clearVendingModel();
    await land();
    expect([model.parent, model.__released, overlayOf(Cap)!.parent!.visible]).toEqual([null, true, true]);
  });

  // Ends the stall before a single frame has passed, so the model's arrival must find that nobody
  // wants it any more.
  test.for(['clearVendingModel', 'destroy'] as const)('that has not come yet never does after %s', async (end) => {
    await dress({});
    pawn.setVendingModel();
    pawn[end]();
    await land();
    expect(standing()).toBeUndefined();
  });
});

test.for([FLAG_ING.DISGUISE, FLAG_ING.TRANSPARENT])(
  'stealth fades a player for the party, and hides them from others',
  async (flag) => {
    await dress({ Body: 3 });
    // Kept from before the fade, to show that fading works on copies: this one must stay at
    // opacity 1 and be worn again at the end.
    const shared = meshOf(Body).material;
    let status: Int64 | null = flag;
    let isInParty = false;
    Object.assign(pawn.owner!, { ingStatus: { hasFlag: (asked: Int64) => asked === status } });
    // The closure reads `isInParty` at each call, so the test can change the party between frames.
    Object.assign(globalThis, { GC: { isStealthHidden: (other: never) => isStealthHidden(other) && !isInParty } });
    pawn.setRefineShine({ [Body]: 9 });
    pass(FRAME);
    expect(pawn.rootObj.visible).toBe(false);

    isInParty = true;
    // A weapon that is put on during stealth must come out faded too, not only what was worn when
    // it began.
    pawn.setModelPart(Weapon, 1);
    await land();
    const opacities = [meshOf(Body).material, meshOf(Weapon).material, shared].map(({ opacity }) => opacity);
    expect([pawn.rootObj.visible, opacities, overlayOf(Body)]).toEqual([true, [0.35, 0.35, 1], undefined]);

    // The player is hidden again before the stealth ends, so the last frame has to restore
    // visibility as well as the material and the shine.
    isInParty = false;
    pass(FRAME);
    status = null;
    pass(FRAME);
    expect([pawn.rootObj.visible, meshOf(Body).material === shared, overlayOf(Body)?.visible]).toEqual([
      true,
      true,
      true,
    ]);
  },
);
