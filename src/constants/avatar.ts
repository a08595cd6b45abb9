/** Columns of the character motion table, which has one row for each motion file. */
export const MOTION_TABLE = {
  MALE_MOTION: 0,
  /** Empty where the male file serves both. */
  FEMALE_MOTION: 1,
  MOTION_TYPE: 2,
  DESCRIPTION: 3,
} as const;

/** Avatar motions: rows of the motion-type table, whose columns are the weapon motion types. */
export const AVTANI = {
  STOP1: 0,
  STOP2: 1,
  WALK: 2,
  RUN: 3,
  SITTING: 4,
  SIT: 5,
  STANDUP: 6,
  STOP3: 7,
  ATTACK: 8,
  ATTACK2: 9,
  ATTACK3: 10,
  HIT: 11,
  FALL: 12,
  DIE: 13,
  RAISE: 14,
  JUMP1: 15,
  JUMP2: 16,
  PICKITEM: 17,
  /** The driver's seat of a cart; keyed at the origin, for a rider linked to the seat point. */
  CAR_SIT: 261,
  /** Standing up to attack or cast while driving. */
  CAR_CAST: 450,
  /** The seated idle on mounts. */
  CAR_RIDE: 451,
  CAR_SKILL1: 452,
  CAR_REFUSAL: 453,
  CAR_LEAVE: 454,
  CAR_SKILL2: 455,
} as const;

/** Part slots of an avatar, in the order of equipment lists and visible-part records. */
export const AVTBODYPART = {
  Face: 0,
  Hair: 1,
  Cap: 2,
  Body: 3,
  Arms: 4,
  Foot: 5,
  FaceItem: 6,
  Back: 7,
  Weapon: 8,
  SubWeapon: 9,
  Max: 10,
} as const;

/** Part slots of a vehicle. */
export const AVTRIDEPART = { Max: 5 } as const;

/** Kinds of ammunition. */
export const AVTSHOTTYPE = { Max: 3 } as const;

/** Bones of the avatar skeleton. */
export const BoneIndex = { Pelvis: 0, Head: 4 } as const;

/** Attachment points of an avatar skeleton. */
export const DummyIndex = {
  RightHand: 0,
  LeftHand: 1,
  LeftHandShield: 2,
  Back: 3,
  Mouse: 4,
  Eyes: 5,
  Cap: 6,
} as const;
