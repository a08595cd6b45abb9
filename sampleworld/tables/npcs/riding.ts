/** What is ridden and driven: the creatures of the game's roster, what tames them, and the parts of carts. */
import { MOUNTS } from '#src/gamedata/pets/MOUNTS';
import { CART_SOUND_IDLE, CART_SOUND_MOVE } from '#src/pawns/avatar/riding/cart/const';
import { type Rows, rows } from '../table';

/**
 * A scale of 1 becomes a SIZE of 100. Walking and running get the same speed, and paceOf in
 * npcs.ts divides that speed by SIZE: at speed 600 the gait must cover 6 at scale 1, but only 5 at
 * scale 1.2, where SIZE is 120.
 */
export const MOUNT_NPCS: Rows = Object.fromEntries(
  MOUNTS.map(({ npcId, name, level, speed, scale }) => [
    npcId,
    { NAME: name, LEVEL: level, HP: 100, SIZE: 100 * scale, HEIGHT: 190, WALK_SPEED: speed, RUN_SPEED: speed },
  ]),
);

/**
 * The name becomes the folder, with its first space as an underscore: "Dusk Dragon" would give
 * DUSK_DRAGON. In npcs.ts the paths of skeleton and motions are built from it, so renaming a mount
 * also changes where its files are looked for.
 */
export const MOUNT_FOLDERS: Readonly<Record<number, string>> = Object.fromEntries(
  MOUNTS.map(({ npcId, name }) => [npcId, name.toUpperCase().replace(' ', '_')]),
);

export const WHISTLES = rows(`
  no   NAME                     TYPE  STANDARD_PRICE  WEIGHT  QUALITY
  841  Neo Chicken Whistle      313   1500            1       10
       "She has outgrown every coop, and most opinions."
  842  Lucky Girl Whistle       313   6000            1       15
       "A bear who finds honey wherever she stands up."
  843  Princess Wimble Whistle  313   12000           1       20
       "She comes when it suits her. It usually does."
  844  Ember Scorpion Horn      313   18000           1       25
       "Ridden standing. Mind the tail."
  845  Sphinx Horn              313   40000           1       35
       "Asks nothing of those who can keep their balance."
  846  Silverhorn Whistle       313   9000            1       20
       "Seen at the lake's far shore, on clear mornings."
  847  Aurelia Whistle          313   4000            1       15
       "A mare the colour of August."
  848  Astral Steed Whistle     313   30000           1       30
       "Ferrymen have been known to steer by his flank."
  849  Dusk Dragon Horn         313   60000           1       40
       "Cliffs and lakes are all the same to it."
`);

/** Rows of the motion-type table: the skiff at rest, and on the next its flight. */
export const SKIFF_MOTION = 283;
/**
 * Not to be confused with part family 21, which has the same value. This one stands only in
 * POINT_EFFECTS, and the engine of family 26 uses it as well.
 */
const STEAM = 21;

/**
 * Words that PARTS may write in place of numbers. Part 6 has IDLE for both of its sounds, so it
 * sounds the same at rest and on the move. The words in SLOT have no entry here, since they are
 * needed as text for the model's path.
 */
const CODES = { IDLE: CART_SOUND_IDLE, ROLL: CART_SOUND_MOVE, SKIFF_MOTION, STEAM };

/** Family 21 are cars, which take a passenger. The slot goes by the folder of a part's model. */
const PARTS = `
  no   NAME               SLOT     TYPE  PART_TYPE  STANDARD_PRICE  RIDER_MOTION  VEHICLE_MOTION  IDLE_SOUND  MOVE_SOUND  POINT_EFFECTS      PASSENGER_SEAT
  1    Cart Frame         BODY     511   21         900             261           -               IDLE        -           -                  -
       "A boat that never made it to the water."
  2    Tea Kettle Engine  ENGINE   512   21         700             -             -               -           -           0/0/0/STEAM/STEAM  -
       "It boils, therefore it rolls."
  3    Mill Wheels        WHEEL    513   21         500             -             -               -           ROLL        -                  -
       "Four of them, nearly alike."
  4    Swan Frame         BODY     511   21         4200            261           -               IDLE        -           -                  -
       "Left over from a wedding."
  5    Cloud Skiff Frame  BODY     511   26         9000            261           SKIFF_MOTION    -           -           -                  -
       "Too light for the road, and for a passenger."
  6    Fog Kettle Engine  ENGINE   512   26         5000            -             -               IDLE        IDLE        0/0/0/STEAM/STEAM  -
       "What it boils, rises."
  7    Windmill Sails     WHEEL    513   26         3000            -             -               -           -           -                  -
       "The miller still looks for them."
  601  Steel Backseat     ABILITY  515   21         800             -             -               -           -           -                  1
       "Room for a friend, or for a sack of onions."
`;

/**
 * SLOT is taken out of the row and lives on only in the path, once as the folder and once in the
 * file's name: part 2 leads to ENGINE and there to CART01_ENGINE2.TXT. As the part's number is in
 * that name too, a part can't be renumbered without its model file. The backslashes are doubled
 * because a single one would start an escape.
 */
export const RIDE_PARTS: Rows = Object.fromEntries(
  Object.entries(rows(PARTS, CODES)).map(([number, { SLOT, ...part }]) => [
    number,
    { ...part, MODEL_PATH: `3DDATA\\PAT\\CART\\${SLOT}\\CART01_${SLOT}${number}.TXT` },
  ]),
);
