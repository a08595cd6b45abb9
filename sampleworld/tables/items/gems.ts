/*
 * Crosses twenty families of gems with three cuts and numbers the sixty results from 301 on.
 * `CUT_GEMS` keeps each gem's paint and tier beside its table cells, and `GEM_ROWS` reduces the
 * same list to plain rows and adds the Enchanted Stone. The words in the STAT column are looked up
 * in `ABILTYPE`, and the place of an element among the keys of `ELEMENTS` decides which glow group
 * a gem belongs to, so reordering those keys changes the groups here.
 */
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import { GEM_DUST_FIRST, GEM_DUST_GROUP, GROUPS_PER_ELEMENT } from '#src/helpers/looks/gems/gemEffects';
import { ELEMENTS } from '../../effects/gemGlows';
import type { Paint } from '../../palette';
import { type Rows, rows } from '../table';

/**
 * Numbers up to 300 belong to the chance additions that `items.ts` lists.
 */
const FIRST_GEM = 301;
/**
 * One more than the nine grades, so the last number of each ten stays free: Garnet has 301 to 309,
 * and Ruby begins at 311.
 */
const FAMILY_SIZE = 10;
const GEM_TYPE = 311;

/** In the order in which the client has the colours of their halos. The element chooses the glow. */
const FAMILIES = rows(
  `
  no  NAME         ELEMENT  PAINT       STAT
  0   Garnet       fire     rose        ATK
      "Warm from one side only."
  1   Ruby         fire     ember       AVOID
      "An ember that never asked for wood."
  2   Sapphire     water    irisBlue    INT
      "The lake, where the plumb line gives up."
  3   Topaz        sun      gold        CON
      "Four o'clock in late summer, for keeps."
  4   Emerald      leaf     leaf        DEX
      "Green, and a little hollow."
  5   Peridot      leaf     willow      SEN
      "The colour of the willows' first week."
  6   Diamond      frost    snow        STR
      "One sees the shore in it."
  7   Pink Opal    petal    blossom     CHA
      "It blushes when it is looked at."
  8   Amethyst     dusk     charm       RES
      "Found by those who stay out too late."
  9   Turquoise    tide     lake        HIT
      "A shallow bay to carry about."
  10  Tanzanite    water    irisViolet  CRITICAL
      "Blue by day, and of another mind by lamplight."
  11  Opal         tide     frost       RECOVER_HP
      "No two people agree on its colour."
  12  Zircon       sun      wheat       DEF
      "Older than the hill it came out of."
  13  Quartz       dusk     heather     RECOVER_MP
      "It ticks, very quietly."
  14  Moonstone    frost    silver      MAX_MP
      "It is heavier at full moon."
  15  Jade         leaf     pine        MAX_HP
      "Smooth from other people's worries."
  16  Beryl        tide     irisGreen   HIT
      "Herons swallow them to see through water."
  17  Sunstone     fire     amber       ATK
      "Ferrymen steer by it in fog."
  18  Star Agate   sun      bronze      DEF
      "It fell into a turnip field, and was not sorry."
  19  Star Quartz  frost    linen       CRITICAL
      "There is a light on in there."
`,
  ABILTYPE,
);

/** Of each family's nine grades the sample world has three, one for each tier of the glow. The last has the halo. */
const CUTS = [
  { word: 'Pale', grade: 1, STANDARD_PRICE: 250, QUALITY: 10, STAT1_VALUE: 3 },
  { word: 'Clear', grade: 2, STANDARD_PRICE: 900, QUALITY: 20, STAT1_VALUE: 7 },
  { word: 'Radiant', grade: 9, STANDARD_PRICE: 24_000, QUALITY: 60, STAT1_VALUE: 20 },
] as const;

/**
 * `family` is the position in the list, not the `no` column, so the families must run from 0
 * without a gap for the two to agree. Sapphire is family 2: its Clear cut, grade 2, gets 301 + 20
 * + 2 - 1 = 322, and its Radiant one, grade 9, gets 329. The tier, 0 to 2, picks the group within
 * the element's share. An element that `ELEMENTS` lacks would count as position -1 and land below
 * the first group. What `figures` holds goes straight into the cells, so its keys in `CUTS` must
 * be column names.
 */
export const CUT_GEMS = Object.values(FAMILIES).flatMap(({ NAME, ELEMENT, PAINT, STAT, DESCRIPTION }, family) =>
  CUTS.map(({ word, grade, ...figures }, tier) => ({
    number: FIRST_GEM + FAMILY_SIZE * family + grade - 1,
    name: `${word} ${NAME}`,
    paint: PAINT as Paint,
    tier,
    cells: {
      ...figures,
      DESCRIPTION,
      STAT1_TYPE: STAT,
      GROUP: GROUPS_PER_ELEMENT * Object.keys(ELEMENTS).indexOf(String(ELEMENT)) + tier + 1,
    },
  })),
);

/** The rows of the gem table that can be set into a socket. */
export const GEM_ROWS: Rows = {
  ...Object.fromEntries(
    CUT_GEMS.map(({ number, name, cells }) => [number, { NAME: name, TYPE: GEM_TYPE, WEIGHT: 1, ...cells }]),
  ),
  [GEM_DUST_FIRST]: {
    NAME: 'Enchanted Stone',
    DESCRIPTION: 'It has been crumbling to gold for centuries, and is no smaller.',
    TYPE: GEM_TYPE,
    WEIGHT: 1,
    STANDARD_PRICE: 40_000,
    QUALITY: 70,
    STAT1_TYPE: ABILTYPE.CRITICAL,
    STAT1_VALUE: 25,
    GROUP: GEM_DUST_GROUP,
  },
};
