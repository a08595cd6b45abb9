/*
 * Dresses players, lines them up and offers choices, with one function for each show. All shows
 * but `backs` send their pawns through `adorn` for refine grades and weapon gems. `grades` and
 * `gems` rebuild the whole line-up when a choice is made, whereas `stalls` and `stealth` keep
 * their pawns and change only their state.
 */
import { ITEMTYPE } from '#src/constants/items';
import { SHOP_TYPE_DIAMOND } from '#src/gamedata/trade/stalls/shopTypes';
import { GEM_DUST_FIRST } from '#src/helpers/looks/gems/gemEffects';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { REFINE_SHINE_PARTS } from '#src/pawns/avatar/looks/RefineShine';
import { dress, itemsOf, lineUp, type Worn } from '../stage/players';
import type { Stage } from '../stage/Stage';

const WARDEN: Worn = { Cap: 4, Body: 3, Arms: 2, Foot: 2, Weapon: 1, SubWeapon: 2 };
const FERRYMAN: Worn = { Body: 2, Arms: 1, Foot: 1, Weapon: 3 };
const SCHOLAR: Worn = { Cap: 3, Body: 1, Foot: 1, Weapon: 8 };
const TALL_WEAPONS = [8, 3, 4, 5];
const BACK = { Dragonfly: 2, Heron: 3, Ember: 4, Moth: 5, Banner: 7 };

/** The first and the last of each row. */
const GRADES = { '0 to 7': [0, 7], '8 to 15': [8, 15], '16 to 23': [16, 23], '24 to 30': [24, 30] };
const FAMILIES = { 'Garnet…': [0, 6], 'Pink Opal…': [7, 13], 'Moonstone…': [14, 19] };
/** Grades of a gem. */
const CUTS = { Pale: 1, Clear: 2, Radiant: 9 };

/**
 * Both ends are included: [8, 15] gives eight numbers.
 */
const range = ([first, last]: number[]) => Array.from({ length: last - first + 1 }, (_, i) => first + i);
/**
 * Gems are numbered family by family, and grades count from 1: family 1 with grade 9 is the first
 * gem plus one family size plus 8.
 */
export const gemOf = (family: number, grade: number) =>
  GemData.FIRST_FAMILY_GEM + GemData.FAMILY_SIZE * family + grade - 1;

/**
 * Gives the same grade to each part in REFINE_SHINE_PARTS. Returns the pawn it was given, so calls
 * can be nested in a list.
 */
export function adorn(pawn: CharPawn, grade: number, gem = 0): CharPawn {
  pawn.setRefineShine(Object.fromEntries(REFINE_SHINE_PARTS.map((slot) => [slot, grade])));
  pawn.setWeaponGemEffect(gem, 0);
  return pawn;
}

/** Everything at once. */
export function splendour(stage: Stage): void {
  const pawns = [
    adorn(dress('Maren', 1, { ...SCHOLAR, Back: BACK.Moth }), 14, gemOf(8, CUTS.Radiant)),
    adorn(dress('Osk', 2, { ...FERRYMAN, Back: BACK.Ember }), 9, gemOf(1, CUTS.Radiant)),
    adorn(dress('Ilse', 3, { ...WARDEN, Back: BACK.Heron }), 30, gemOf(2, CUTS.Radiant)),
    adorn(dress('Tove', 5, { ...FERRYMAN, Weapon: 9, Back: BACK.Dragonfly }), 21, GEM_DUST_FIRST),
  ];
  lineUp(stage, pawns, 2.1);
}

export function grades(stage: Stage): void {
  // Hands itself to the choices as their callback. As it clears the stage each time, it also has
  // to offer the choices again.
  const show = (span: number[]) => {
    stage.clear();
    stage.choices('Grades', GRADES, show);
    const pawns = range(span).map((grade) => adorn(dress(`+${grade}`, grade % 2, WARDEN), grade));
    lineUp(stage, pawns, 1.2);
  };
  show(GRADES['0 to 7']);
}

/**
 * Each choice calls this again with the other setting passed along, so picking a cut keeps the
 * families and the other way round.
 */
export function gems(stage: Stage, families = FAMILIES['Garnet…'], cut = CUTS.Radiant): void {
  stage.clear();
  stage.choices('Families', FAMILIES, (others) => gems(stage, others, cut));
  stage.choices('Cut', CUTS, (other) => gems(stage, families, other));
  const stones = range(families).map((family) => gemOf(family, cut));
  // Compares the arrays by identity, so a copy of the same numbers would not match. The last span
  // has six families, and the dust makes it seven like the others.
  if (families === FAMILIES['Moonstone…']) stones.push(GEM_DUST_FIRST);
  // Grade 0 goes with the gem here, and the four tall weapons take turns along the row.
  const pawns = stones.map((gem, i) =>
    adorn(dress(GemData.getName(gem)!, i, { ...FERRYMAN, Weapon: TALL_WEAPONS[i % 4] }), 0, gem),
  );
  lineUp(stage, pawns, 1.3);
}

export function backs(stage: Stage): void {
  const [, ...items] = itemsOf(ITEMTYPE.BACK, '');
  const pawns = items.map(([name, Back], i) => dress(name, i, { Body: 1 + (i % 3), Foot: 1, Back }));
  lineUp(stage, pawns, 2);
}

/** Each look, and the diamond stall. */
export function stalls(stage: Stage): void {
  const shops = Object.entries({ Apples: 0, 'Nets and lines': 1, 'Old spells': 2, Rarities: SHOP_TYPE_DIAMOND });
  // Shops and pawns are matched by index, so there must be as many names here as shops above.
  const pawns = shops.map((_, i) => adorn(dress(['Wren', 'Osk', 'Maren', 'Tove'][i], i, FERRYMAN), 7));
  const trade = (isOpen: boolean) => {
    shops.forEach(([name, type], i) => {
      if (isOpen) pawns[i].owner!.setVending(name, type);
      else pawns[i].owner!.clearVending();
    });
  };
  stage.choices('Shop', { Open: true, Closed: false }, trade);
  lineUp(stage, pawns, 2.7);
  // Opens the shops for the start; later the choice calls the same function.
  trade(true);
}

/** As they are seen by themselves and by their party, each beside a twin. */
export function stealth(stage: Stage): void {
  const outfits = [WARDEN, { ...SCHOLAR, Back: BACK.Moth }];
  // Sets each pair of twins side by side in the same outfit. The name is what tells them apart,
  // and `hide` looks for exactly 'Stealthy'.
  const pawns = outfits.flatMap((worn, i) => ['Seen', 'Stealthy'].map((name) => adorn(dress(name, i, worn), 5)));
  const hide = (isHidden: boolean) => {
    // Also called with false, for the visible twins and for Off, so the fading is taken back as
    // well as put on.
    for (const pawn of pawns) pawn._setStealthFaded(isHidden && pawn.owner!.name === 'Stealthy');
  };
  stage.choices('Stealth', { On: true, Off: false }, hide);
  lineUp(stage, pawns, 1.8);
  hide(true);
}
