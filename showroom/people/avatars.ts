/*
 * Puts rows of dressed players on the stage. Each exported function takes the stage, builds its
 * pawns with dress and hands them to lineUp. Where something can be altered afterwards, it also
 * adds a group of buttons whose callback walks over the same pawns, so they are changed in place
 * and not built anew.
 */
import { AVTBODYPART } from '#src/constants/avatar';
import { ITEMTYPE, SET_VISUAL_FLAG } from '#src/constants/items';
import { dress, itemsOf, lineUp, type Worn } from '../stage/players';
import type { Stage } from '../stage/Stage';

/** The styles after these are the same cuts in other colours. */
const CUTS = 7;
/**
 * Body number 1 with the flag's bits set on top, so one number carries both.
 */
const LANTERN_DRESS = 1 | SET_VISUAL_FLAG;
/** Weapons that leave a hand for a shield. */
const SHIELDS: Readonly<Record<number, number>> = { 1: 1, 9: 2 };

/** Each class of weapon, and bare hands. */
export function weapons(stage: Stage): void {
  // A weapon missing from SHIELDS gets undefined as its SubWeapon. The remainders vary the
  // clothes: the fifth pawn, i = 4, wears Body 0, Arms 1 and Foot 1.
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
      // The owner's record and the pawn's model get the same number, so the two agree about the
      // cap.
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
