/*
 * Holds the looks of the villagers and turns one into an Npc: a skeleton, a shape and the acts
 * STOP and RUN. villager looks up the folder's name, reads the stance into joint angles and lays
 * these over the shared standing and walking motions. dress builds the shape from the same look:
 * face and hair go on the head's bone, then come body, hands and feet, and last the things worn,
 * each on the bone of its own point.
 */
import { DummyIndex } from '#src/constants/avatar';
import type { Paint } from '../palette';
import { AVATAR_RIGS } from '../people/avatarRigs';
import { type BodyLook, body } from '../people/body';
import { type FaceLook, face } from '../people/face';
import { faceLook } from '../people/faceLook';
import { type FeetLook, feet } from '../people/feet';
import type { Gender } from '../people/figure';
import { film } from '../people/film';
import { hair, UNDER_A_HAT } from '../people/hair';
import { type HandsLook, hands } from '../people/hands';
import { CAPS, glasses } from '../people/headgear';
import { atEase, WALK_CYCLE, walk } from '../people/motions/gaits';
import { poseOf } from '../people/motions/poses';
import { WEAPONS } from '../people/weapons';
import { plainKitten } from '../pets/kitten';
import { wave } from '../rigs/timing';
import { blob } from '../shapes/blob';
import { strand } from '../shapes/limb';
import type { Place } from '../shapes/Place';
import { Shape } from '../shapes/Shape';
import type { Npc } from './Npc';

/**
 * All that dress needs. How somebody stands is a matter for the acts, so a figure can be dressed
 * without a stance.
 */
export type Figure = Omit<Villager, 'stance'>;

interface Villager {
  /**
   * Chooses the skeleton, and is passed to the makers of every part and of everything worn, so
   * that the sizes agree with that skeleton.
   */
  gender: Gender;
  /**
   * Laid over the features faceLook gives for the gender; what is left out here keeps the value
   * from there.
   */
  face: Partial<FaceLook>;
  /**
   * The number of a hair style. A villager who wears something on the Cap point gets the same
   * style in its form for under a hat.
   */
  hair: number;
  body: BodyLook;
  hands: HandsLook;
  feet: FeetLook;
  /** What hangs on the points of the body. */
  wears?: Readonly<Partial<Record<keyof typeof DummyIndex, (gender: Gender) => Shape>>>;
  /** How the arms are held while standing; what isn't told breathes along. */
  stance: string;
}

/**
 * Shared by several villagers, as BOOTS is: a change here changes all of them. To alter one, write
 * the look out in that villager's own entry.
 */
const BAREHANDED: HandsLook = { sleeve: 'skin', hand: 'skin' };
const BOOTS: FeetLook = { boot: 'saddle', sole: 'ink', cuff: 'sand', height: 0.33 };

/** The people of the lake, by the name of their folder. */
const VILLAGERS: Readonly<Record<string, Villager>> = {
  ELDER: {
    gender: 'female',
    face: { iris: 'irisViolet', brows: 'silver', open: 0.85, slant: 0, thick: 0.8, stern: 0, smile: 0.9 },
    hair: 12,
    body: {
      shirt: 'dusk',
      trousers: 'night',
      belt: 'gold',
      buckle: 'frost',
      hem: 0.66,
      trim: 'gold',
      collar: 'dusk',
      wide: true,
    },
    hands: BAREHANDED,
    feet: { boot: 'night', sole: 'ink', cuff: 'dusk', height: 0.3 },
    wears: { RightHand: WEAPONS[8] },
    stance: 'rSwing 26  rOut 16  rElbow 62  lSwing 6  lOut 14  lElbow 34  lean 5',
  },
  FERRYWOMAN: {
    gender: 'female',
    face: { iris: 'irisGreen', brows: 'copper', stern: 0.6, smile: 0.3, freckles: true },
    hair: 3,
    body: {
      shirt: 'snow',
      vest: 'lake',
      trousers: 'hide',
      belt: 'saddle',
      buckle: 'iron',
      hem: 0.16,
      slit: 0.1,
      strap: 'saddle',
      trim: 'night',
    },
    hands: { sleeve: 'skin', hand: 'saddle', cuff: 'hide' },
    feet: { boot: 'hide', sole: 'ink', cuff: 'lake', height: 0.39 },
    wears: { RightHand: WEAPONS[3] },
    stance: 'rSwing 30  rOut 14  rElbow 58  lSwing -14  lOut 48  lElbow 96  lRoll -20',
  },
  GROCER: {
    gender: 'male',
    face: { iris: 'irisBrown', brows: 'chestnut', beard: 'moustache', smile: 1, open: 1.1, nose: 1.15, stern: 0 },
    hair: 1,
    body: {
      shirt: 'linen',
      vest: 'moss',
      trousers: 'saddle',
      belt: 'hide',
      buckle: 'bronze',
      hem: 0.3,
      slit: 0.02,
      trim: 'sand',
      pouch: 'saddle',
    },
    hands: BAREHANDED,
    feet: BOOTS,
    wears: { Cap: CAPS[1] },
    stance: 'lSwing 28  lOut 26  lElbow 74  rSwing 28  rOut 26  rElbow 74',
  },
  CHILD: {
    gender: 'female',
    face: { iris: 'irisBlue', brows: 'wheat', open: 1.2, smile: 1, nose: 0.7, stern: 0, thick: 0.6, freckles: true },
    hair: 13,
    body: { shirt: 'rose', trousers: 'sand', belt: 'ash', buckle: 'ash', hem: 0.26, trim: 'snow' },
    hands: BAREHANDED,
    feet: { boot: 'hide', sole: 'saddle', cuff: 'sand', height: 0.14 },
    wears: { RightHand: fishingRod },
    stance: 'rSwing 34  rOut 10  rElbow 52  rWrist -10  lSwing -16  lOut 16  lElbow 30  nod -6',
  },
  TRAINER: {
    gender: 'female',
    face: { iris: 'irisGold', brows: 'copper', open: 1.1, smile: 1, stern: 0, freckles: true },
    hair: 3,
    body: {
      shirt: 'linen',
      vest: 'rose',
      trousers: 'dusk',
      belt: 'saddle',
      buckle: 'gold',
      hem: 0.3,
      trim: 'blossom',
      pouch: 'sand',
    },
    hands: { sleeve: 'skin', hand: 'sand', cuff: 'saddle' },
    feet: BOOTS,
    wears: { Cap: kittenOnTop },
    stance: 'lSwing -10  lOut 44  lElbow 92  rSwing 30  rOut 22  rElbow 84  nod 3',
  },
  SMITH: {
    gender: 'male',
    face: { iris: 'irisGold', brows: 'raven', beard: 'full', thick: 1.5, stern: 0.8, smile: 0.1 },
    hair: 6,
    body: {
      shirt: 'ember',
      vest: 'hide',
      trousers: 'night',
      belt: 'saddle',
      buckle: 'iron',
      hem: 0.4,
      slit: 0.01,
      pouch: 'iron',
    },
    hands: { sleeve: 'skin', hand: 'hide', cuff: 'iron' },
    feet: { boot: 'hide', sole: 'ink', cuff: 'iron', height: 0.36 },
    wears: { RightHand: WEAPONS[2] },
    stance: 'rSwing 14  rOut 20  rElbow 70  lSwing 12  lOut 40  lElbow 90  lRoll -10',
  },
  KEEPER: {
    gender: 'female',
    face: { iris: 'irisBrown', brows: 'silver', open: 0.9, smile: 0.5, stern: 0.3 },
    hair: 4,
    body: {
      shirt: 'moss',
      trousers: 'hide',
      belt: 'saddle',
      buckle: 'gold',
      hem: 0.64,
      trim: 'linen',
      collar: 'linen',
      pouch: 'gold',
    },
    hands: BAREHANDED,
    feet: BOOTS,
    wears: { Mouse: glasses },
    stance: 'lSwing 30  lOut -6  lElbow 84  rSwing 30  rOut -6  rElbow 80  rRoll 10  lRoll 10',
  },
  REGISTRAR: {
    gender: 'male',
    face: { iris: 'irisBrown', brows: 'silver', beard: 'moustache', open: 0.85, stern: 0.5, smile: 0.3 },
    hair: 4,
    body: {
      shirt: 'lake',
      trousers: 'night',
      belt: 'gold',
      buckle: 'bronze',
      hem: 0.64,
      trim: 'gold',
      collar: 'linen',
    },
    hands: BAREHANDED,
    feet: BOOTS,
    wears: { Mouse: glasses },
    stance: 'lSwing 30  lOut -6  lElbow 84  rSwing 30  rOut -6  rElbow 80  nod 6',
  },
  MARSHAL: {
    gender: 'female',
    face: { iris: 'irisGreen', brows: 'raven', stern: 0.9, smile: 0.2 },
    hair: 6,
    body: { shirt: 'ember', vest: 'steel', trousers: 'night', belt: 'hide', buckle: 'gold', hem: 0.3, trim: 'gold' },
    hands: { sleeve: 'ember', hand: 'iron', cuff: 'steel' },
    feet: { boot: 'iron', sole: 'ink', cuff: 'steel', height: 0.39 },
    wears: { RightHand: WEAPONS[3] },
    stance: 'rSwing 30  rOut 14  rElbow 58  lSwing -14  lOut 48  lElbow 96  lRoll -20',
  },
  STEWARD: {
    gender: 'male',
    face: { iris: 'irisBlue', brows: 'chestnut', beard: 'full', smile: 0.8, stern: 0.1 },
    hair: 1,
    body: { shirt: 'linen', vest: 'rose', trousers: 'hide', belt: 'saddle', buckle: 'gold', hem: 0.36, pouch: 'gold' },
    hands: BAREHANDED,
    feet: BOOTS,
    stance: 'lSwing -14  lOut 48  lElbow 96  lRoll -20  rSwing 24  rOut 22  rElbow 60',
  },
  UNIONIST: {
    gender: 'female',
    face: { iris: 'irisGold', brows: 'raven', stern: 0.7, smile: 0.4 },
    hair: 3,
    body: {
      shirt: 'pine',
      trousers: 'hide',
      belt: 'hide',
      buckle: 'silver',
      hem: 0.4,
      trim: 'silver',
      plates: 'steel',
    },
    hands: { sleeve: 'pine', hand: 'hide', cuff: 'silver' },
    feet: BOOTS,
    wears: { RightHand: WEAPONS[4] },
    stance: 'rSwing 26  rOut 16  rElbow 62  lSwing -14  lOut 48  lElbow 96  lRoll -20',
  },
  EGGMASTER: {
    gender: 'male',
    face: { iris: 'irisGold', brows: 'copper', beard: 'full', thick: 1.3, stern: 0.3, smile: 0.7 },
    hair: 3,
    body: { shirt: 'ember', vest: 'hide', trousers: 'night', belt: 'gold', buckle: 'lamp', hem: 0.6, plates: 'gold' },
    hands: { sleeve: 'ember', hand: 'saddle', cuff: 'gold' },
    feet: BOOTS,
    wears: { RightHand: WEAPONS[8] },
    stance: 'rSwing 26  rOut 16  rElbow 62  lSwing -14  lOut 48  lElbow 96  lRoll -20',
  },
  INVESTIGATOR: {
    gender: 'male',
    face: { iris: 'irisGreen', brows: 'raven', beard: 'moustache', open: 1.2, nose: 1.3, stern: 0.7, smile: 0 },
    hair: 2,
    body: { shirt: 'night', vest: 'amber', trousers: 'ink', belt: 'hide', buckle: 'silver', hem: 0.5, slit: 0.16 },
    hands: { sleeve: 'night', hand: 'ink', cuff: 'amber' },
    feet: BOOTS,
    wears: { Mouse: glasses, RightHand: WEAPONS[9] },
    stance: 'rSwing 40  rOut 16  rElbow 66  lSwing 30  lOut -6  lElbow 84  lean 8',
  },
  WATCHER: {
    gender: 'male',
    face: { iris: 'irisBlue', brows: 'wheat', open: 1.25, smile: 0.4, nose: 1.3, stern: 0, freckles: true },
    hair: 2,
    body: {
      shirt: 'sand',
      vest: 'moss',
      trousers: 'moss',
      belt: 'hide',
      buckle: 'iron',
      hem: 0.2,
      strap: 'saddle',
      trim: 'hide',
    },
    hands: BAREHANDED,
    feet: { boot: 'moss', sole: 'ink', cuff: 'hide', height: 0.39 },
    wears: { Mouse: glasses },
    stance: 'rSwing 52  rOut 12  rElbow 70  lSwing -14  lOut 14  lElbow 30  lean 7',
  },
  BURNER: {
    gender: 'female',
    face: { iris: 'irisGold', brows: 'raven', open: 0.9, stern: 0.5, smile: 0.6 },
    hair: 6,
    body: {
      shirt: 'ash',
      vest: 'night',
      trousers: 'hide',
      belt: 'ember',
      buckle: 'iron',
      hem: 0.36,
      slit: 0.04,
      trim: 'ember',
    },
    hands: { sleeve: 'skin', hand: 'night', cuff: 'hide' },
    feet: BOOTS,
    wears: { RightHand: WEAPONS[5] },
    stance: 'rSwing 18  rOut 18  rElbow 66  lSwing -14  lOut 48  lElbow 96  lRoll -20',
  },
  LIGHTKEEPER: {
    gender: 'male',
    face: { iris: 'irisViolet', brows: 'silver', beard: 'full', open: 0.85, thick: 1.3, stern: 0.4, smile: 0.5 },
    hair: 12,
    body: {
      shirt: 'night',
      trousers: 'dusk',
      belt: 'hide',
      buckle: 'gold',
      hem: 0.44,
      slit: 0.03,
      trim: 'gold',
      collar: 'snow',
    },
    hands: BAREHANDED,
    feet: { boot: 'night', sole: 'ink', cuff: 'snow', height: 0.36 },
    wears: { RightHand: WEAPONS[9] },
    stance: 'rSwing 30  rOut 16  rElbow 66  lSwing -10  lOut 14  lElbow 34  lean 4',
  },
};

/**
 * Gives undefined for a name that isn't in the table, and leaves it to the caller to decide
 * whether that is an error. RUN lasts WALK_CYCLE / pace, so twice the pace halves the time of a
 * cycle, and a pace of 0 would give no finite length.
 */
export function villager(folder: string, pace: number): Npc | undefined {
  const look = VILLAGERS[folder];
  if (!look) return undefined;
  const { gender } = look;
  const rig = AVATAR_RIGS[gender];
  // The stance is read together with AT_EASE because the acts need more than it tells: STOP uses
  // stance.lean for everybody, and the GROCER's string, for one, names no lean.
  const stance = poseOf(`AT_EASE  ${look.stance}`);
  // Picks the names of the joints out of the string and passes over the numbers, which start with
  // a digit or a minus: 'rSwing 26  rOut 16' gives rSwing and rOut. A stance must name at least
  // one joint, since match gives null when it finds nothing.
  const told = look.stance.match(/[a-z]\w+/gi)!;
  // Keeps the angles the look itself names and drops those that came in with AT_EASE. Were these
  // held too, they would cover the moving ones and the figure would stop breathing.
  const held = Object.fromEntries(Object.entries(stance).filter(([key]) => told.includes(key)));
  // While walking, a right arm that carries something stays as the stance has it, and the rest
  // swings freely. The FERRYWOMAN keeps rSwing 30, rOut 14 and rElbow 58; the GROCER has nothing
  // in that hand, so this is empty and both his arms swing.
  const arms = Object.fromEntries(Object.entries(held).filter(([key]) => /^r/.test(key) && look.wears?.RightHand));
  return {
    rig,
    shape: () => dress(look),
    acts: {
      STOP: film(rig, {
        seconds: 4,
        loops: true,
        // Later entries win, so the order matters: held covers the breathing joints, then lean and
        // look cover both. A lean that was told is the middle of a sway and not a fixed angle: the
        // ELDER's 5 goes from 3.7 to 6.3 as the wave goes from -1 to 1. A look written in a stance
        // would have no effect here.
        pose: (part) => ({ ...atEase(part), ...held, lean: stance.lean + 1.3 * wave(part), look: 9 * wave(part, 0.3) }),
      }),
      RUN: film(rig, { seconds: WALK_CYCLE / pace, loops: true, pose: (part) => ({ ...walk(part), ...arms }) }),
    },
  };
}

/** One body with everything on it, tied to the skeleton. */
export function dress({ gender, face: features, hair: style, ...look }: Figure): Shape {
  const rig = AVATAR_RIGS[gender];
  // The bone's number, used both to find its place at rest and to bind to it.
  const head = rig.number('b1_head');
  // These two are made around the head's joint as their origin and have yet to be carried up to
  // it.
  const onHead = [
    face(gender, { ...faceLook(gender, 0), ...features }),
    hair(gender, style, look.wears?.Cap ? UNDER_A_HAT : 0),
  ];
  // Face and hair are moved to the head's place at rest and bound to that one bone with full
  // weight, so they turn with it and don't bend. Body, hands and feet are added as their makers
  // return them, which means they must come already placed and bound.
  const whole = new Shape().add(
    ...onHead.map((shape) => shape.transform(rig.rest[head]).bind(() => [[head, 1]])),
    body(gender, look.body),
    hands(gender, look.hands),
    feet(gender, look.feet),
  );
  // Without anything to wear the loop has nothing to do. Each thing is made around its own origin,
  // which ends up on the point it hangs from.
  for (const [point, thing] of Object.entries(look.wears ?? {})) {
    const dummy = DummyIndex[point as keyof typeof DummyIndex];
    // A point isn't a bone: its place comes from dummyRest, but the weight goes to the bone that
    // carries it. Something in the RightHand therefore follows the hand stiffly.
    const bone = rig.dummies[dummy].parent;
    whole.add(
      thing(gender)
        .transform(rig.dummyRest[dummy])
        .bind(() => [[bone, 1]]),
    );
  }
  return whole;
}

/**
 * Its origin is the grip: the butt ends 0.25 below the hand and the tip is 1.35 above it.
 */
function fishingRod(): Shape {
  // All places of rod and line lie in the plane x = 0, so the front along x is square to every
  // stretch of them.
  const line = (places: readonly Place[], from: number, to: number, paint: Paint) =>
    strand(places, from, to, { sides: 5, paint, front: [1, 0, 0] });
  // Used as the end of the rod and the start of the line, so that the two stay joined if it is
  // moved.
  const tip = [0, -0.5, 1.35] as const;
  return line([[0, 0, -0.25], [0, 0, 0.3], [0, -0.14, 0.9], tip], 0.013, 0.003, 'ash').add(
    line([tip, [0, -0.52, 0.7]], 0.0018, 0.0018, 'linen'),
    blob([0, -0.52, 0.66], [0.018, 0.04, 0.055], { sides: 7, paint: 'frost' }).light(),
    blob([0, -0.52, 0.59], [0.008, 0.04, 0.03], { sides: 6, rows: 4, paint: 'frost' }).light(),
  );
}

/** The one that isn't for sale. */
function kittenOnTop(): Shape {
  // Scaled first and moved after, so the lift remains 0.02; the other way round it would shrink to
  // 0.011. As it is worn on the Cap point, the hair beneath is made as for a hat.
  return plainKitten('amber').scale(0.55).move(0, 0.02, 0);
}
