import { AVTBODYPART } from '#src/constants/avatar';
import { ITEMTYPE, SET_VISUAL_FLAG } from '#src/constants/items';
import { CharStats } from '#src/gamedata/character/CharStats';
import { GAIT_SPEEDS } from '#src/pawns/avatar/AvatarMotions';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { HAIR_VARIANTS_PER_STYLE } from '#src/pawns/avatar/wardrobe/hairUnderCap';
import { playerPawn } from '../props/extras';
import type { Stage } from './Stage';

/** The styles after these are the same cuts in other colours. */
const CUTS = 7;
/** Of a row's length, what stays free on its left for the buttons. */
const BENCH_ROOM = 0.22;
const GENDERS = { Men: 0, Women: 1 };
const LANTERN_DRESS = 1 | SET_VISUAL_FLAG;
/** Weapons that leave a hand for a shield. */
const SHIELDS: Readonly<Record<number, number>> = { 1: 1, 9: 2 };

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

/** Each class of weapon, and bare hands. */
export function weapons(stage: Stage): void {
  const pawns = itemsOf(ITEMTYPE.WEAPON, 'Bare hands').map(([name, Weapon], i) =>
    dress(name, i, { Weapon, SubWeapon: SHIELDS[Weapon], Body: i % 4, Arms: i % 3, Foot: i % 3 }),
  );
  lineUp(stage, pawns, 1.7, 2);
}

/** Each cut under each kind of headgear. */
export function hair(stage: Stage): void {
  const pawns = Array.from({ length: CUTS }, (_, i) => dress('', i, { Body: 1, Foot: 1 }));
  lineUp(stage, pawns, 0.66);
  stage.choices('Headgear', Object.fromEntries(itemsOf(ITEMTYPE.HELMET, 'None')), (cap) => {
    for (const pawn of pawns) {
      pawn.owner!.visParts![AVTBODYPART.Cap].itemNo = cap;
      pawn.setModelPart(AVTBODYPART.Cap, cap);
    }
  });
}

export function outfits(stage: Stage): void {
  const pawns = Object.entries<Worn>({
    Castaway: {},
    Farmhand: { Cap: 1, Body: 1, Arms: 1, Foot: 1, Back: 1, Weapon: 2 },
    Ferryman: { Cap: 2, Body: 2, Foot: 1, Weapon: 4 },
    Scholar: { Cap: 3, Body: 1, Foot: 1, FaceItem: 1, Back: 2, Weapon: 8 },
    Warden: { Cap: 4, Body: 3, Arms: 2, Foot: 2, Weapon: 1, SubWeapon: 2 },
    Harpooner: { Cap: 5, Body: 2, Arms: 1, Foot: 1, Weapon: 12 },
    Reveller: { Cap: 1, Body: LANTERN_DRESS, Weapon: 9 },
  }).map(([name, worn], i) => dress(name, i, worn));
  lineUp(stage, pawns, 1.3);
  stage.choices('Voice', { Speak: null }, () => {
    for (const pawn of pawns) pawn.showChatBalloon('Good morning!');
  });
}

/** Names and numbers of a kind of item, beginning with none. */
export function itemsOf(type: number, none: string): [name: string, itemNo: number][] {
  const items = GDM.getNow('item_data');
  return Array.from({ length: items.data[type]!.rowCount }, (_, no) => [no ? items.getName(type, no) : none, no]);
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
