/** What only the item mall and the union sell: pieces of the ordinary cuts, in dyes and trims of their own. */
import { ITEMTYPE } from '#src/constants/items';
import { USE_TYPE_CHEST } from '#src/gamedata/bag/useTypes';
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import type { Paint } from '../../palette';
import type { BodyLook } from '../../people/body';
import type { Rows } from '../table';

/** Hat, body, gloves and boots, all under one number. */
export interface Outfit {
  /**
   * The four pieces go into four different item tables under this same number, so it has to be
   * free in the tables for caps, body, gloves and boots alike. In `items.ts` these rows are merged
   * last and would replace an older row of the same number.
   */
  number: number;
  name: string;
  description: string;
  hat: 'Hat' | 'Hood' | 'Helm';
  garment: string;
  cloth: Paint;
  trim: Paint;
  leather: Paint;
  cut: Partial<BodyLook> & Pick<BodyLook, 'hem'>;
  /** Of a costume: the consumable that holds all four pieces. */
  box?: number;
  /** Of the union's armour: the level that it asks for, and its word among the `ITEM_PREFIXES`. */
  level?: number;
  /**
   * Counted from 1, as the keys of `ITEM_PREFIXES` are: 3 puts "Luminous" before the Steward's
   * pieces, 5 puts "Glorious" before the Marshal's.
   */
  prefix?: number;
}

/**
 * Two outfits share this object. Stargazer spreads it to add a pouch, so a change here alters the
 * cut of both.
 */
const ROBE = { hem: 0.62, wide: true };

// biome-ignore format: a row a line reads as a table
export const OUTFITS: readonly Outfit[] = [
  {
    number: 101, box: 1700, name: 'Midsummer', hat: 'Hat', garment: 'Tunic',
    cloth: 'blossom', trim: 'snow', leather: 'sand', cut: { hem: 0.34, trousers: 'snow', vest: 'rose' },
    description: 'For the longest day, and for being seen during all of it.',
  },
  {
    number: 102, box: 1701, name: 'Moonlit', hat: 'Hood', garment: 'Robe',
    cloth: 'steel', trim: 'frost', leather: 'iron', cut: ROBE,
    description: 'Bleached on the jetty, and only on clear nights.',
  },
  {
    number: 103, box: 1702, name: 'Phoenix', hat: 'Helm', garment: 'Coat',
    cloth: 'ember', trim: 'gold', leather: 'ink', cut: { hem: 0.46, slit: 0.16, plates: 'gold', vest: 'ink' },
    description: 'Warm to the touch, even after a swim.',
  },
  {
    number: 104, box: 1703, name: 'Stargazer', hat: 'Hat', garment: 'Robe',
    cloth: 'dusk', trim: 'lamp', leather: 'night', cut: { ...ROBE, pouch: 'gold' },
    description: 'The stitches are a map of the autumn sky. One star is wrong.',
  },
  {
    number: 801, name: 'Union', hat: 'Hood', garment: 'Jerkin',
    cloth: 'moss', trim: 'linen', leather: 'saddle', cut: { hem: 0.2, slit: 0.1, strap: 'saddle' },
    description: 'Issued with the first oath. It has been taken in twice.',
  },
  {
    number: 802, level: 10, prefix: 3, name: 'Steward', hat: 'Helm', garment: 'Coat',
    cloth: 'pine', trim: 'silver', leather: 'hide', cut: { hem: 0.4, slit: 0.14, plates: 'steel' },
    description: 'For those whom the house trusts with its keys.',
  },
  {
    number: 803, level: 20, prefix: 5, name: 'Marshal', hat: 'Helm', garment: 'Coat',
    cloth: 'heather', trim: 'gold', leather: 'night', cut: { hem: 0.52, slit: 0.16, plates: 'gold' },
    description: 'For those whom the house trusts with its quarrels.',
  },
];

/**
 * The numbers repeat those of the costumes without a clash, because wings go into the table for
 * backs, where no outfit has a piece.
 */
export const FINE_WINGS = [
  { number: 101, name: 'Swan Wings', paints: ['silver', 'snow', 'linen'], description: 'They hiss at strangers.' },
  { number: 102, name: 'Kingfisher Wings', paints: ['lake', 'frost', 'amber'], description: 'A blue that darts.' },
  { number: 103, name: 'Raven Wings', paints: ['ink', 'night', 'dusk'], description: 'They know something.' },
  { number: 104, name: 'Blossom Wings', paints: ['rose', 'blossom', 'snow'], description: 'They moult in May.' },
] as const;

const { HP, MP } = ABILTYPE;

/**
 * These share one table with the costume boxes (1700 to 1703) and the crate (1709), so a new flask
 * needs a number outside all of those.
 */
export const DRAUGHTS = [
  {
    number: 1710,
    name: 'Sunwater Flask',
    paint: 'amber',
    stat: HP,
    price: 90,
    description: 'Noon, with a cork in it.',
  },
  { number: 1711, name: 'Moonwater Flask', paint: 'charm', stat: MP, price: 90, description: 'Skimmed at midnight.' },
  // The mall gives it away, so no merchant may pay for it
  { number: 1712, name: 'Sunwater Sip', paint: 'lamp', stat: HP, price: 0, description: 'On the house.' },
] as const;
/**
 * Shared cells of the three flasks. Each restores the same 500, whether of HP or of MP; only stat
 * and price come from the flask's own entry.
 */
const DRAUGHT = { TYPE: 311, WEIGHT: 1, QUALITY: 30, AFFECTED_AMOUNT: 500 };

export const CART_BOX = { number: 1709, name: "Cartwright's Crate" };

/** The pieces of an outfit, with the type column of each and its share of the whole's defence. */
export const piecesOf = ({ name, hat, garment }: Outfit) => [
  { itemType: ITEMTYPE.HELMET, name: `${name} ${hat}`, kind: 131, share: 2 },
  { itemType: ITEMTYPE.ARMOR, name: `${name} ${garment}`, kind: 141, share: 4 },
  { itemType: ITEMTYPE.ARMS, name: `${name} Gloves`, kind: 151, share: 1 },
  { itemType: ITEMTYPE.BOOTS, name: `${name} Boots`, kind: 161, share: 1 },
];

export const boxNameOf = ({ name }: Outfit): string => `${name} Costume Box`;

/**
 * The same figures as in the caps of `items.ts`, where the Straw Hat has 1, the Ferryman's Hood 2
 * and the Warden's Helm 3.
 */
const HAIR_UNDER = { Hat: 1, Hood: 2, Helm: 3 };
/**
 * Between the Wading Boots with 65 and the Warden's Boots with 72.
 */
const BOOTS_SPEED = 70;
const BOX = { TYPE: USE_TYPE_CHEST, STANDARD_PRICE: 1000, WEIGHT: 5, QUALITY: 30 };
const GEAR = { STANDARD_PRICE: 800, WEIGHT: 4, QUALITY: 30, DURABILITY: 40 };

/** The rows that an item table gains. */
export function fineryRows(itemType: number): Rows {
  const rows: Rows = {};
  for (const outfit of OUTFITS) {
    // The union's first outfit, 801, has neither level nor prefix. The 0 keeps the defence sum
    // below a number, and the empty text leaves its prefix cell blank.
    const { number, description: DESCRIPTION, box, level = 0, prefix = '' } = outfit;
    // This has to come before the search for a piece: no piece belongs to the consumables, so the
    // loop moves on to the next outfit right after it. The union's armour has no `box` and adds
    // nothing here.
    if (itemType === ITEMTYPE.USE && box) rows[box] = { ...BOX, NAME: boxNameOf(outfit), DESCRIPTION };
    const piece = piecesOf(outfit).find((each) => each.itemType === itemType);
    if (!piece) continue;
    // The whole outfit has eight shares of 3 + level / 2 points. At level 20 a share is 13, so the
    // Marshal's helm gets 26, the coat 52, gloves and boots 13 each, 104 in all. Without a level a
    // share is 3 and the whole 24. An odd level would leave half a point on gloves and boots.
    const defence = piece.share * (3 + level / 2);
    // Where a condition is false, its spread adds no key, so only caps get a hair type, only boots
    // a speed, and only pieces with a level a condition of use.
    rows[number] = {
      ...GEAR,
      NAME: piece.name,
      DESCRIPTION,
      TYPE: piece.kind,
      PREFIX: prefix,
      DEFENSE: defence,
      MAGIC_DEF: defence,
      ...(level > 0 && { CONDITIONS: [ABILTYPE.LEVEL, level] }),
      ...(itemType === ITEMTYPE.HELMET && { HAIR_TYPE: HAIR_UNDER[outfit.hat] }),
      ...(itemType === ITEMTYPE.BOOTS && { MOVE_SPEED: BOOTS_SPEED }),
    };
  }
  if (itemType === ITEMTYPE.BACK) {
    for (const { number, name, description } of FINE_WINGS) {
      rows[number] = { ...GEAR, NAME: name, DESCRIPTION: description, TYPE: 162, DEFENSE: 8, MAGIC_DEF: 14 };
    }
  }
  if (itemType === ITEMTYPE.USE) {
    for (const { number, name, stat, price, description } of DRAUGHTS) {
      rows[number] = { ...DRAUGHT, NAME: name, DESCRIPTION: description, AFFECTED_STAT: stat, STANDARD_PRICE: price };
    }
    rows[CART_BOX.number] = { ...BOX, NAME: CART_BOX.name, DESCRIPTION: 'A whole cart, and one screw left over.' };
  }
  return rows;
}
