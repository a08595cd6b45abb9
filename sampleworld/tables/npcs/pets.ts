/** The rows of the kittens and of their things. Which there are, the client's own tables say. */
import { PetCosmetics } from '#src/gamedata/pets/PetCosmetics';
import { PetItems } from '#src/gamedata/pets/PetItems';
import { COLOURS, NPC_FIRST } from '#src/gamedata/pets/petKinds';
import type { Rows } from '../table';

export const PET_FOLDER = '3DDATA/NPC/DIVUD';
export const PET_SKELETON = `${PET_FOLDER}/DIVUD.QMD`;
/** In the list of NPC models, well behind all others. */
export const FIRST_PET_MODEL = 200;

const KITTEN = { LEVEL: 1, HP: 100, SIZE: 120, HEIGHT: 48, WALK_SPEED: 200, RUN_SPEED: 450, SND_IDLE: 120 };

/**
 * The first entry of COLOURS gets no row, so COLOURS[1] takes the number NPC_FIRST, COLOURS[2] the
 * one after, and so on. The looks in npcs.ts walk these rows in the same order and give row i the
 * model FIRST_PET_MODEL + i, so moving a colour changes both its number and its model.
 */
export const PET_NPCS: Rows = Object.fromEntries(
  COLOURS.slice(1).map((colour, i) => [NPC_FIRST + i, { ...KITTEN, NAME: `${colour!.name} Divud` }]),
);

/** A look has the first line whose word is in its name. */
const DESCRIPTIONS: Readonly<Record<string, string>> = {
  'Halloween Hat': 'Comes without a witch. One will be found.',
  'Halloween Wings': 'For flitting about at three in the morning.',
  Halloween: 'Frightening, if one is a moth.',
  'Christmas Hat': 'The bobble is not a toy. The bobble is not a toy.',
  Ribbon: 'Tied to the one place that cannot be reached. It will be tried.',
  Christmas: 'Warm enough to sit in any parcel.',
  Earring: 'Two small hoops, for a past at sea.',
  Crown: 'It only says what everybody knew.',
  Butterfly: 'No butterfly was caught. Not for lack of trying.',
  Dragon: 'The hoard is bottle corks, so far.',
  Angel: 'Worn as evidence, whenever something has broken.',
  Boxing: 'Hung up after an unbeaten career against curtains.',
  Doughnut: 'Always just behind, however fast one turns.',
  Glasses: 'Nobody will ever know who it was.',
  Snowman: 'A hat with a hat.',
  Detective: 'The case of the empty bowl remains open.',
  Knit: 'Made from the wool that was left after the chase.',
  Horns: 'More of a label than a costume.',
  Monocle: 'For a closer look at a disappointing supper.',
  Maid: 'Clears every table, one thing at a time.',
  Bread: 'A loaf upon a loaf.',
  Trunk: 'Packed with one sock and a very old leaf.',
  Soccer: 'Plays in every position, and lies down in most.',
  Butler: 'Will see whether the household is at home.',
  Shirt: 'Smart enough for visitors, soft enough to sleep through them.',
};

const { SLOT } = PetItems;
const USE_TYPE_OTHER = 320;

/** Every look as an item, under a name of its own. */
export const PET_THINGS = [
  ...PetCosmetics.ACCESSORIES.map(({ id, name, slot }) => {
    // Only back pieces with Ball in their name change: "Red Ball" would become "Red Ball Pack".
    // The description is looked up by the name as it leaves here.
    return { id, slot, name: slot === SLOT.BACK && name.includes('Ball') ? `${name} Pack` : name };
  }),
  ...PetCosmetics.CLOTHES.map(({ id, name }) => {
    // A name that already says Dress, Suit or Shirt stays as it is; any other gains a word, as
    // "Maid" would become "Maid Outfit".
    return { id, slot: SLOT.OUTFIT, name: /Dress|Suit|Shirt/.test(name) ? name : `${name} Outfit` };
  }),
];

export const PET_ITEM_ROWS: Rows = Object.fromEntries(
  PET_THINGS.map(({ id, slot, name }) => {
    // The first match wins, so the order of DESCRIPTIONS counts: "Halloween Hat" must stand before
    // plain "Halloween", which would catch it too. Case matters. A name that holds none of the
    // words makes find return undefined, and taking it apart then throws while the module loads,
    // so a new look needs a word in that list.
    const [, DESCRIPTION] = Object.entries(DESCRIPTIONS).find(([word]) => name.includes(word))!;
    const row = { NAME: name, TYPE: USE_TYPE_OTHER, STANDARD_PRICE: 100, WEIGHT: 1, QUALITY: 10, DESCRIPTION };
    return [PetItems.itemForWorn(slot, id), row];
  }),
);
