import { rows } from '../table';

/** In percent of each weapon's bounding box. The bow and the shields have theirs in the middle. */
const WEAPONS = rows(`
  no  NAME              Y   Z
  1   Reedcutter        60  62
  2   Caulking Mallet   50  90
  3   Oarblade          50  74
  4   Eel Spear         50  90
  5   Woodwright's Axe  35  84
  6   Willow Bow        25  50
  7   Spark Pistol      15  68
  8   Heron Staff       60  92
  9   Lantern Wand      35  72
  10  Otter Claws       40  50
  11  Cormorant         25  75
  12  Harpoon Thrower   20  60
  13  Twin Minnows      50  62
`);
const SHIELDS = [1, 2];

/** Where gems glow on the sample weapons: what the server's table holds before the staff changes it. */
export const GEM_PLACES = [
  ...Object.entries(WEAPONS).map(([model, { Y, Z }]) => ({
    slot: 0,
    model: Number(model),
    x: 0.5,
    y: Number(Y) / 100,
    z: Number(Z) / 100,
  })),
  ...SHIELDS.map((model) => ({ slot: 1, model, x: 0.5, y: 0, z: 0.5 })),
];
