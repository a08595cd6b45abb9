/** Dresses players and lines them up, with buttons for their motions. */

import { AVTBODYPART } from '#src/constants/avatar';
import { CharStats } from '#src/gamedata/character/CharStats';
import { GAIT_SPEEDS } from '#src/pawns/avatar/AvatarMotions';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { HAIR_VARIANTS_PER_STYLE } from '#src/pawns/avatar/wardrobe/hairUnderCap';
import { playerPawn } from '../props/extras';
import type { Stage } from './Stage';

/** Of a row's length, what stays free on its left for the buttons. */
const BENCH_ROOM = 0.22;

const GENDERS = { Men: 0, Women: 1 };

export type Worn = Partial<Record<keyof typeof AVTBODYPART, number>>;

type Act = (pawn: CharPawn, stage: Stage) => void;

const go =
  (walking: boolean): Act =>
  (pawn, stage) => {
    const owner = pawn.owner!;
    owner.walking = walking;
    owner.moveSpeed = GAIT_SPEEDS[pawn.motions.gait];
    stage.walk(pawn, owner.moveSpeed);
    pawn.playRunMotion();
  };

const strike: Act = (pawn, stage) => pawn.playAttackMotion(() => pawn.isSwinging() && strike(pawn, stage));

const MOTIONS: Readonly<Record<string, Act>> = {
  Stand: (pawn) => pawn.playIdleMotion(),
  Walk: go(true),
  Run: go(false),
  Sit: (pawn) => pawn.playSitDownMotion(() => pawn.playSittingMotion()),
  Strike: strike,
  Flinch: (pawn) => pawn.playHitMotion(() => pawn.playIdleMotion()),
  'Pick up': (pawn) => pawn.playPickupMotion(),
  Die: (pawn) => pawn.playDeathMotion(),
};

/** Names and numbers of a kind of item, beginning with none. A row without a name is no item. */
export function itemsOf(type: number, none: string): [name: string, itemNo: number][] {
  const items = GDM.getNow('item_data');
  const rows = Array.from({ length: items.data[type]!.rowCount }, (_, no): [string, number] => [
    no ? items.getName(type, no) : none,
    no,
  ]);
  return rows.filter(([name, no]) => name || no === 0);
}

export function dress(name: string, number: number, worn: Worn): CharPawn {
  const parts = Object.assign(new Array(AVTBODYPART.Max).fill(0), [1, number * HAIR_VARIANTS_PER_STYLE]);
  for (const [slot, itemNo = 0] of Object.entries(worn)) parts[AVTBODYPART[slot as keyof Worn]] = itemNo;
  const pawn = playerPawn(0, { name, gender: number % 2, visParts: parts.map((itemNo) => ({ itemNo })) });
  pawn.owner!.stats = Object.assign(new CharStats(pawn.owner!), { attackSpeed: 100 });
  return pawn;
}

/** So many metres apart; those of a second row stand in the gaps. */
export function lineUp(stage: Stage, pawns: readonly CharPawn[], between: number, rows = 1): void {
  const step = between / rows;
  const spare = pawns.length * step * BENCH_ROOM;
  pawns.forEach((pawn, i) => {
    stage.add(pawn, (i - (pawns.length - 1) / 2) * step + spare / 2, (i % rows) * 3 * between);
  });
  stage.frame(pawns.length * step + spare, 1.2);
  stage.choices('Gender', GENDERS, (gender) => {
    for (const pawn of pawns) pawn.setGender(gender);
  });
  stage.choices('Motion', MOTIONS, (act) => {
    for (const pawn of pawns) {
      stage.walk(pawn, 0);
      act(pawn, stage);
    }
  });
}
