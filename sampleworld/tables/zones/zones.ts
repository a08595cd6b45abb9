import { SKY_TABLE, ZONE_TABLE } from '#src/loaders/columns';
import { mapPath } from '../../landscaping/mapPath';
import { musicPath } from '../../sounds/paths';
import { layOut } from '../table';

/** Red, green and blue in one decimal number, as the sky table holds colours. */
const rgb = (red: number, green: number, blue: number) => red * 1_000_000 + green * 1000 + blue;

/** Morning, day, evening and night come round in 1000 seconds. */
const DAY_CYCLE = [100, 0, 20, 60, 70];

/** The weather in which bats fly at Halloween. */
const BATS = 7;

const mapFiles = (folder: string) => ({
  FILE: `3Ddata\\MAPS\\${folder}\\${folder}.QON`,
  OBJECT_TABLE: `3Ddata\\MAPS\\${folder}\\LIST_DECO.QSC`,
  CNST_TABLE: `3Ddata\\MAPS\\${folder}\\LIST_CNST.QSC`,
});

/** A land with a map and a tune: the number of its north-western chunk. */
const land = (folder: string, west: number, north: number) => ({
  ...mapFiles(folder),
  DAY_MUSIC: musicPath(folder, 'day'),
  NIGHT_MUSIC: musicPath(folder, 'night'),
  MINIMAP_NAME: mapPath(folder),
  MINIMAP_STARTX: west,
  MINIMAP_STARTY: north,
});

export const ZONE_NAMES = [
  { key: 'ZONE1', text: 'Willowmere' },
  { key: 'ZONE2', text: 'Divid Uzodu' },
  { key: 'ZONE4', text: 'The Lantern Room' },
  { key: 'ZONE5', text: 'Amberholt' },
  { key: 'ZONE7', text: 'The Gull Steps' },
  { key: 'ZONE24', text: 'El Ridodur Desert' },
  { key: 'ZONE25', text: 'Dozad Eviv' },
  { key: 'ZONE40', text: 'The Clan House' },
  { key: 'ZONE84', text: 'The Ring of Crowns' },
  { key: 'ZONE87', text: 'The Fairground' },
  { key: 'ZONE100', text: 'The Dragon Arena' },
];

export const LIST_ZONE = layOut(ZONE_TABLE, {
  // A village on the shore of a wide lake; everybody begins here.
  1: {
    NAME: 'Willowmere',
    STRING_KEY: 'ZONE1',
    ...land('WILLOWMERE', 31, 31),
    BG_IMAGE: 1,
    IS_UNDERGROUND: 0,
    DAY_CYCLE,
    STEP_SOUND_TYPE: 0,
  },
  // The undercroft of the old abbey, half under water.
  2: {
    NAME: 'Divid Uzodu',
    STRING_KEY: 'ZONE2',
    ...land('UNDERCROFT', 32, 32),
    BG_IMAGE: 2,
    IS_UNDERGROUND: 1,
    WEATHER_TYPE: BATS,
    DAY_CYCLE,
    STEP_SOUND_TYPE: 1,
  },
  // Where players choose their character.
  4: {
    NAME: 'The Lantern Room',
    STRING_KEY: 'ZONE4',
    ...mapFiles('TITLE'),
    DAY_MUSIC: musicPath('TITLE', 'day'),
    BG_IMAGE: 3,
    IS_UNDERGROUND: 0,
    MINIMAP_STARTX: 32,
    MINIMAP_STARTY: 32,
    DAY_CYCLE,
    STEP_SOUND_TYPE: 1,
  },
  // An autumn wood in which the sun never quite goes down.
  5: {
    NAME: 'Amberholt',
    STRING_KEY: 'ZONE5',
    ...land('AMBERHOLT', 32, 31),
    BG_IMAGE: 4,
    IS_UNDERGROUND: 0,
    DAY_CYCLE,
    STEP_SOUND_TYPE: 0,
  },
  // A rock far out in the lake, with a lighthouse.
  7: {
    NAME: 'The Gull Steps',
    STRING_KEY: 'ZONE7',
    ...land('GULLSTEPS', 35, 32),
    BG_IMAGE: 1,
    IS_UNDERGROUND: 0,
    DAY_CYCLE,
    STEP_SOUND_TYPE: 0,
  },
  // Dunes around the dragons' nest.
  24: {
    NAME: 'El Ridodur Desert',
    STRING_KEY: 'ZONE24',
    ...land('DESERT', 32, 32),
    DAY_MUSIC: musicPath('AMBERHOLT', 'day'),
    NIGHT_MUSIC: musicPath('AMBERHOLT', 'night'),
    BG_IMAGE: 4,
    IS_UNDERGROUND: 0,
    DAY_CYCLE,
    STEP_SOUND_TYPE: 0,
  },
  // A dale in blossom, on the way there.
  25: {
    NAME: 'Dozad Eviv',
    STRING_KEY: 'ZONE25',
    ...land('STEPPE', 32, 32),
    DAY_MUSIC: musicPath('GULLSTEPS', 'day'),
    NIGHT_MUSIC: musicPath('GULLSTEPS', 'night'),
    BG_IMAGE: 1,
    IS_UNDERGROUND: 0,
    DAY_CYCLE,
    STEP_SOUND_TYPE: 0,
  },
  // A walled court in a dale, with the event hall beside it. It has the village's tunes.
  40: {
    NAME: 'The Clan House',
    STRING_KEY: 'ZONE40',
    ...land('CLANHOUSE', 32, 32),
    DAY_MUSIC: musicPath('WILLOWMERE', 'day'),
    NIGHT_MUSIC: musicPath('WILLOWMERE', 'night'),
    BG_IMAGE: 1,
    IS_UNDERGROUND: 0,
    DAY_CYCLE,
    STEP_SOUND_TYPE: 0,
  },
  // The tournament's arena, under Amberholt's sky and with its tunes.
  84: {
    NAME: 'The Ring of Crowns',
    STRING_KEY: 'ZONE84',
    ...land('CROWNRING', 32, 32),
    DAY_MUSIC: musicPath('AMBERHOLT', 'day'),
    NIGHT_MUSIC: musicPath('AMBERHOLT', 'night'),
    BG_IMAGE: 4,
    IS_UNDERGROUND: 0,
    DAY_CYCLE,
    STEP_SOUND_TYPE: 0,
    PVP_STATE: 1,
  },
  // The green of the floor games, with Willowmere's tunes.
  87: {
    NAME: 'The Fairground',
    STRING_KEY: 'ZONE87',
    ...land('FAIRGROUND', 32, 32),
    DAY_MUSIC: musicPath('WILLOWMERE', 'day'),
    NIGHT_MUSIC: musicPath('WILLOWMERE', 'night'),
    BG_IMAGE: 1,
    IS_UNDERGROUND: 0,
    DAY_CYCLE,
    STEP_SOUND_TYPE: 0,
    PVP_STATE: 1,
  },
  // A fortress in a crater, under the sky of the title.
  100: {
    NAME: 'The Dragon Arena',
    STRING_KEY: 'ZONE100',
    ...land('DRAGONARENA', 32, 32),
    DAY_MUSIC: musicPath('UNDERCROFT', 'day'),
    NIGHT_MUSIC: musicPath('UNDERCROFT', 'night'),
    BG_IMAGE: 3,
    IS_UNDERGROUND: 0,
    DAY_CYCLE,
    STEP_SOUND_TYPE: 1,
    PVP_STATE: 1,
  },
});

/** Each list of colours: morning, day, evening, night. */
export const LIST_SKY = layOut(SKY_TABLE, {
  1: {
    MESH: '3DDATA/SKY/DOME.QMS',
    DAY_TEXTURE: '3DDATA/SKY/LAKE_DAY.DDS',
    NIGHT_TEXTURE: '3DDATA/SKY/LAKE_NIGHT.DDS',
    WORLD_LIGHT: [rgb(236, 214, 196), rgb(255, 250, 240), rgb(244, 196, 160), rgb(112, 130, 176)],
    SKY_TINT: [rgb(250, 226, 210), rgb(255, 255, 255), rgb(255, 206, 176), rgb(150, 166, 210)],
    CHARACTER_LIGHT: [rgb(240, 224, 212), rgb(255, 252, 246), rgb(246, 210, 184), rgb(160, 172, 206)],
  },
  // Below the ground every hour looks the same.
  2: {
    MESH: '3DDATA/SKY/DOME.QMS',
    DAY_TEXTURE: '3DDATA/SKY/UNDERCROFT.DDS',
    NIGHT_TEXTURE: '3DDATA/SKY/UNDERCROFT.DDS',
    WORLD_LIGHT: new Array(4).fill(rgb(255, 255, 255)),
    SKY_TINT: new Array(4).fill(rgb(120, 140, 150)),
    CHARACTER_LIGHT: new Array(4).fill(rgb(196, 208, 212)),
  },
  // Over the title the sun is always about to set.
  3: {
    MESH: '3DDATA/SKY/DOME.QMS',
    DAY_TEXTURE: '3DDATA/SKY/LAKE_DUSK.DDS',
    NIGHT_TEXTURE: '3DDATA/SKY/LAKE_NIGHT.DDS',
    WORLD_LIGHT: [rgb(236, 214, 196), rgb(255, 255, 255), rgb(244, 206, 180), rgb(132, 142, 186)],
    SKY_TINT: new Array(4).fill(rgb(255, 255, 255)),
    CHARACTER_LIGHT: [rgb(240, 224, 212), rgb(255, 255, 255), rgb(246, 210, 184), rgb(160, 172, 206)],
  },
  // Gold in the morning and gold in the evening, and a night that is hardly one.
  4: {
    MESH: '3DDATA/SKY/DOME.QMS',
    DAY_TEXTURE: '3DDATA/SKY/AMBER.DDS',
    NIGHT_TEXTURE: '3DDATA/SKY/LAKE_DUSK.DDS',
    WORLD_LIGHT: [rgb(246, 226, 210), rgb(255, 255, 255), rgb(255, 222, 196), rgb(176, 150, 176)],
    SKY_TINT: [rgb(250, 232, 220), rgb(255, 255, 255), rgb(255, 226, 204), rgb(196, 176, 200)],
    CHARACTER_LIGHT: [rgb(246, 230, 216), rgb(255, 246, 232), rgb(252, 224, 200), rgb(196, 178, 196)],
  },
});
