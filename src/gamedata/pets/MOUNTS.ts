/** Metres in the space of a creature's bone, before the creature's scale. */
type Point = readonly [x: number, y: number, z: number];
/** Where a hand or a foot touches. The bone goes by number, for some rigs repeat a name. */
export type Contact = readonly [bone: number, ...point: Point];
export type DodgeZone = readonly [fromBone: number, toBone: number, radius: number];

/** How a rider sits or stands on a creature. Angles are radians. `/showroom/?riding` is where it is measured. */
export interface MountSeat {
  scale: number;
  /** The bone that is ridden; else the first. */
  seatBone?: string;
  /** Where on that bone the pelvis goes. */
  saddle?: Point;
  /** How much of the bone's turn the pelvis takes, and how far at most. */
  follow?: number;
  maxTilt?: number;
  /** What differs while the creature rests. */
  idle?: Partial<MountSeat>;
  /** A lean, more of it on the way, and the answer to each stride: for seats without a saddle, which don't sway. */
  riderLean?: number;
  moveLean?: number;
  gaitResponse?: number;
  armDrop?: number;
  legGrip?: number;
  /** Opens the thighs. */
  legSplay?: number;
  /** Take the knees down, the feet forward, and the toes up. */
  thigh?: number;
  knee?: number;
  toe?: number;
  /** The spine's pitch at rest, and on the way. */
  lean?: number;
  runLean?: number;
  /** The rider stands: in the motion of that row, or else with folded arms. */
  stand?: boolean;
  standMotion?: number;
  /** Left, then right. */
  grips?: readonly [Contact, Contact];
  feet?: readonly [Contact, Contact];
  /** A part of the creature that the rider's head keeps away from. */
  dodge?: DodgeZone;
}

export interface MountRow extends MountSeat {
  npcId: number;
  /** The consumable that tames it. */
  item: number;
  name: string;
  level: number;
  /** Centimetres a second. */
  speed: number;
  fly?: boolean;
}

/** On our creatures' first bones x points ahead, y up and z to the right. */
const apart = (bone: number, ahead: number, up: number, side: number): readonly [Contact, Contact] => [
  [bone, ahead, up, -side],
  [bone, ahead, up, side],
];

const SADDLED: MountSeat = {
  scale: 1,
  seatBone: 'body',
  saddle: [0.15, 0.46, 0],
  grips: apart(0, 0.44, 0.6, 0.13),
  legSplay: 0.3,
  knee: 0.35,
  lean: 0.14,
  runLean: 0.5,
};

const HEN: MountSeat = { ...SADDLED, legSplay: 0.42, runLean: 0.24 };

/** It stands up to rest, and its rider moves onto its shoulders. */
const BEAR: MountSeat = {
  ...SADDLED,
  saddle: [0.3, 0.56, 0],
  grips: apart(0, 0.59, 0.7, 0.13),
  follow: 0.1,
  legSplay: 0.55,
  idle: { saddle: [1.04, 0.38, 0], grips: apart(1, 0.04, 0.31, 0.13), legSplay: 0.55, lean: 0.15, runLean: 0.15 },
};

const SCORPION: MountSeat = {
  scale: 1,
  seatBone: 'body',
  saddle: [0, 1.05, 0],
  stand: true,
  standMotion: 271,
  feet: [
    [0, 0.28, 0.34, -0.06],
    [0, -0.28, 0.34, 0.06],
  ],
  dodge: [4, 5, 0.7],
};

const SPHINX: MountSeat = {
  scale: 1.25,
  seatBone: 'body',
  saddle: [0.05, 1.04, 0],
  stand: true,
  feet: apart(0, 0.05, 0.39, 0.09),
  runLean: 0.12,
};

/** The order is agreed with the server: a row's place is its bit in what a character owns. 32 rows at most. */
export const MOUNTS: readonly MountRow[] = [
  { npcId: 3820, item: 841, name: 'Neo Chicken', level: 1, speed: 750, ...HEN },
  { npcId: 3821, item: 842, name: 'Lucky Girl', level: 5, speed: 780, ...BEAR },
  { npcId: 3822, item: 843, name: 'Princess Wimble', level: 10, speed: 820, ...BEAR },
  { npcId: 3823, item: 844, name: 'Ember Scorpion', level: 15, speed: 850, ...SCORPION },
  { npcId: 3824, item: 845, name: 'Sphinx', level: 25, speed: 950, ...SPHINX },
  { npcId: 3825, item: 846, name: 'Silverhorn', level: 8, speed: 880, ...SADDLED },
  { npcId: 3826, item: 847, name: 'Aurelia', level: 3, speed: 850, ...SADDLED },
  { npcId: 3827, item: 848, name: 'Astral Steed', level: 20, speed: 950, ...SADDLED },
  { npcId: 3880, item: 849, name: 'Dusk Dragon', level: 30, speed: 1000, fly: true, ...SADDLED },
];
