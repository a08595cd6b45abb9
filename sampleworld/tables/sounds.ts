/*
 * Holds the numbered list of sounds and the tables that refer to it. SOUNDS is parsed first, and
 * FILE_SOUND is derived from it with the same row numbers. The skill, step and hit tables below
 * repeat those numbers by hand, so renumbering a sound means changing them too.
 */
import { SOUND_FILE } from '#src/loaders/columns';
import { GROUND_PICTURES } from '../landscaping/ground/groundTiles';
import { soundPath } from '../sounds/paths';
import { layOut, type Rows, rows } from './table';

/** Sounds by the number that the client and the other tables call them by. `sounds/RECIPES.ts` makes each. */
export const SOUNDS = rows(`
  no   NAME                MAX_PLAYS  USE
  1    UI/REFUSED          1          A click or an order that is refused
  2    UI/HOVER            1          The pointer comes to a button of the menu
  3    UI/WINDOW_OPEN      1          A window opens
  4    UI/WINDOW_CLOSE     1          A window closes
  5    UI/TALK             1          A villager's window opens
  7    UI/CLICK            2          A button is pressed
  10   UI/QUEST_START      1          A quest is taken
  11   UI/QUEST_END        1          A quest is done
  16   UI/LEVEL_UP         2          A level is gained
  26   FIGHT/MISS_BLADE    4          A blow misses
  27   FIGHT/MISS_ARROW    4          A shot misses
  28   FIGHT/MISS_SPELL    4          A staff's bolt misses
  29   FIGHT/MISS_BEAST    4          A creature misses
  31   FIGHT/SWING_HANDS   4          A bare hand swings
  32   FIGHT/SWING_BLADE   4          A weapon swings
  33   FIGHT/SHOOT_BOW     4          A bow or a crossbow shoots
  34   FIGHT/SHOOT_GUN     4          A gun shoots
  35   FIGHT/CAST          4          A staff or a wand shoots
  41   FIGHT/HIT_SHELL     4          An edge meets shell or armour
  42   FIGHT/HIT_FUR       4          An edge meets fur or feathers
  43   FIGHT/HIT_WOOD      4          An edge meets wood
  44   FIGHT/THUMP_SHELL   4          Something blunt meets shell or armour
  45   FIGHT/THUMP_FUR     4          Something blunt meets fur or feathers
  46   FIGHT/THUMP_WOOD    4          Something blunt meets wood
  61   SKILL/GATHER        3          A spell is begun
  62   SKILL/BOLT          4          A spell's bolt flies
  63   SKILL/BURST         4          A spell's bolt arrives
  64   SKILL/WAVE          3          A soldier's skill lands
  65   SKILL/MEND          3          Wounds are closed
  66   SKILL/BLESS         3          A blessing is spoken
  101  VOICE/CHIRP         3          A hopper
  102  VOICE/CHIRP_HURT    3          A small creature is hurt
  103  VOICE/GRUNT         3          A boar
  104  VOICE/GRUNT_HURT    3          A boar is hurt
  105  VOICE/CROAK         3          A heron
  106  VOICE/CROAK_HURT    3          A heron is hurt
  107  VOICE/CLACK         3          A crab
  108  VOICE/FLUTTER       3          A moth
  109  VOICE/GROAN         1          What lives in the Undercroft
  120  VOICE/MEW           3          A kitten
  531  ITEM/PICKUP         2          Something is picked up
  532  ITEM/WEAR           2          Something is put on
  547  ITEM/USE            2          Something is used
  548  ITEM/DRINK          2          A potion is drunk
  581  ITEM/CRYSTAL        2          A craft or a refining succeeds
  652  STEP/GRASS          6          A step on grass
  653  STEP/PLANKS         6          A step on planks
  654  STEP/STONE          6          A step on stone, and indoors
  655  STEP/SAND           6          A step on sand
  701  PLACE/FIRE          2          Around a camp fire
  702  PLACE/GATE          2          Around a gate
  751  PLACE/ENGINE        2          Around a cart that stands
  752  PLACE/WHEELS        2          Around a cart that rolls
`);

/**
 * Keeps the row numbers of SOUNDS but passes on just the path and the play limit. USE stays behind
 * as a note for readers, since `layOut` throws on a cell whose name is no column. The numbers run
 * up to 752, so the grid has 753 rows, mostly empty ones. A name such as `UI/CLICK` comes through
 * `rows` whole, because a slash makes a list only between numbers.
 */
export const FILE_SOUND = layOut(
  SOUND_FILE,
  Object.fromEntries(
    Object.entries(SOUNDS).map(([row, { NAME, MAX_PLAYS }]) => [row, { PATH: soundPath(String(NAME)), MAX_PLAYS }]),
  ),
);

/**
 * 32 is the swing of a weapon and 64 the landing of a soldier's skill. Skill 221 spreads this and
 * then names HIT_SOUND again, so the later 45, a blunt thump on fur, wins there while the swing
 * stays.
 */
const BLOW = { CASTING_SOUND3: 32, HIT_SOUND: 64 };
/**
 * 61 begins the spell and 65 closes the wounds.
 */
const HEALING = { CASTING_SOUND1: 61, CASTING_SOUND3: 65 };
/**
 * 66, the spoken blessing, is the one sound here, without 61 before it.
 */
const BLESSING = { CASTING_SOUND3: 66 };

/** What skills sound like, by the row of their first level. */
export const SKILL_SOUNDS: Rows = {
  201: BLOW,
  211: BLOW,
  221: { ...BLOW, HIT_SOUND: 45 },
  301: BLESSING,
  501: { CASTING_SOUND1: 61, SHOOT_SOUND: 62, HIT_SOUND: 63 },
  601: HEALING,
  611: { CASTING_SOUND1: 61, CASTING_SOUND3: 63 },
  921: HEALING,
  986: BLESSING,
  4002: BLESSING,
  5557: BLESSING,
};

/** By the ground's texture: in the open, and indoors. */
export const LIST_STEPSOUND = GROUND_PICTURES.map((picture) => {
  // A row's position is that of its picture in GROUND_PICTURES, so the order there decides which
  // ground gets which steps. The prefix covers every picture whose name begins with GRASS: 652 in
  // the open, 654 indoors.
  if (picture.startsWith('GRASS')) return [652, 654];
  if (picture.startsWith('SAND')) return [655, 654];
  // Planks sound like planks in both places, and the name must match exactly. Whatever is left,
  // new kinds of ground included, falls back to the stone step 654.
  return picture === 'PLANKS' ? [653, 653] : [654, 654];
});

/** By the weapon's hit family: what is hit wears a shell or armour, fur, or is wood. */
export const LIST_HITSOUND = [
  [0, 0, 0],
  [41, 42, 43],
  [44, 45, 46],
];
