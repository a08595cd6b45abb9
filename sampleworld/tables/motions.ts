import { AVTANI, MOTION_TABLE } from '#src/constants/avatar';
import { SKIFF_MOTION } from './npcs/riding';
import { layOut } from './table';

/** How an avatar holds itself, and the columns of the motion-type table that hold itself so, by kind of weapon. */
const STYLES = {
  HANDS: [0],
  ONEHAND: [1, 2, 3, 4],
  TWOHAND: [5, 7, 8],
  SPEAR: [6],
  BOW: [10],
  GUN: [9, 11, 12, 13],
  STAFF: [14],
  WAND: [15],
  CLAWS: [16],
} as const;

export type FightingStyle = keyof typeof STYLES;

/** These look different with each kind of weapon, the others with none. */
// biome-ignore format: names read best in rows
const STYLED: ReadonlySet<number> = new Set([
  AVTANI.STOP1, AVTANI.WALK, AVTANI.RUN, AVTANI.SITTING, AVTANI.SIT, AVTANI.STANDUP,
  AVTANI.STOP3, AVTANI.ATTACK, AVTANI.ATTACK2, AVTANI.ATTACK3, AVTANI.HIT, AVTANI.DIE,
]);

/** Rows of the motion-type table that only skills name. */
export const SKILL_MOTIONS = {
  GATHER: 100,
  THROW: 101,
  BLESS: 102,
  BRACE: 103,
  WIND_UP: 104,
  LOW_CUT: 105,
  SWEEP: 106,
};

/** And those that only emotes name. */
export const GESTURE_MOTIONS = { WAVE: 107, BOW: 108, CHEER: 109, LAUGH: 110, DANCE: 111, POINT: 112 };

/** And the one that a mount names: standing side-on on its back. */
export const RIDER_MOTIONS = { BALANCE: 271 };

/** Avatar motions' files; the world's artists draw each of them, and both genders share it. */
export const AVATAR_MOTIONS: { path: string; motion: number; style: FightingStyle }[] = [];

/** By motion: for each column, the motion's row in the file table. */
export const TYPE_MOTION: number[][] = Array.from({ length: 1 + Math.max(...Object.values(AVTANI)) }, () => []);

for (const [name, motion] of Object.entries({ ...AVTANI, ...SKILL_MOTIONS, ...GESTURE_MOTIONS, ...RIDER_MOTIONS })) {
  for (const [style, columns] of Object.entries(STYLES) as [FightingStyle, readonly number[]][]) {
    if (STYLED.has(motion) || style === 'HANDS') {
      const file = style === 'HANDS' ? name : `${name}_${style}`;
      AVATAR_MOTIONS.push({ path: `3DDATA/MOTION/AVATAR/${file}.QMO`, motion, style });
    }
    // Row 0 of the file table stays empty.
    for (const column of columns) TYPE_MOTION[motion][column] = AVATAR_MOTIONS.length;
  }
}

const files = AVATAR_MOTIONS.map(({ path }) => path);
for (const [i, clip] of ['SKIFF_STOP', 'SKIFF_MOVE'].entries()) {
  TYPE_MOTION[SKIFF_MOTION + i][0] = files.push(`3DDATA/MOTION/PAT/${clip}.QMO`);
}

export const FILE_MOTION = layOut(
  MOTION_TABLE,
  Object.fromEntries(files.map((path, index) => [index + 1, { MALE_MOTION: path }])),
);
