/*
 * Builds the whole title scene in memory and writes it to disk in one go at the end. Camera
 * flights come first, then the village, where each lamp that is modelled also gets a light in a
 * shared list. The lake is an illusion: everything placed is copied upside down below the water
 * level, and a half transparent disc and a turned-over sky are added afterwards. That order
 * matters, because the reflection takes in whatever has been placed by then. The terrain proper
 * lies far below, out of the way.
 */
import * as THREE from 'three';
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import { encodeTexture } from '../../formats/textures/encodeTexture';
import { encodeHeightmap } from '../../formats/zones/encodeHeightmap';
import { encodeTilemap } from '../../formats/zones/encodeTilemap';
import { encodeZone } from '../../formats/zones/encodeZone';
import { mapObject } from '../../formats/zones/mapObject';
import type { Lamp, Lighting } from '../../landscaping/light/LightBaker';
import type { LitModel } from '../../landscaping/light/LitModel';
import { LitShape } from '../../landscaping/light/LitShape';
import { StillSurface } from '../../landscaping/light/StillSurface';
import { type CottageLook, cottage, cottageLamp } from '../../landscaping/village/cottage';
import { lanternRoom, ROOM_LAMPS, stairsFoot } from '../../landscaping/village/lanternRoom';
import { boardwalk, boat, flagpole, goods, rock, spruce, walkLamp } from '../../landscaping/village/shore';
import { MORPH } from '../../landscaping/village/writeFlags';
import { glints } from '../../landscaping/water';
import { PAINT_BOX_PATH } from '../../pictures/paintBox';
import type { WorldFiles } from '../../shapes/ModelMaker';
import type { Place } from '../../shapes/Place';
import type { Shape } from '../../shapes/Shape';
import { DOME_RADIUS, dome } from '../../skies/dome';
import { writeFiles } from '../../writeFiles';
import { ChunkMaker, type Kind, type Placement } from './ChunkMaker';
import { FLIGHTS, TEST_FLIGHTS } from './FLIGHTS';
import { filmFlight } from './filmFlight';
import { lake, paintLake } from './lake';

const FOLDER = '3DDATA/MAPS/TITLE';
/**
 * The terrain files, the lightmap folder and the chunk file all take their names from this, so
 * they stay together.
 */
const CHUNK = '32_32';
/** Metres above the zone's ground. */
const WATER = 52;
const WALK = 53.1;
/** A flagpole's height. */
const POLE = 6.2;
/** How far the lake reaches. */
const LAKE = 3400;
/**
 * The seats are given from the zone's root but handed to the room relative to this point, so
 * moving the room alone would shift the stools within it.
 */
const ROOM: Place = [-46.5, 0.3, 54.99];

/** The stools on which players' characters sit. */
const SEATS: readonly Place[] = [
  [-47.5, 3.82, 55.48],
  [-46, 4.07, 55.48],
  [-48.75, 2.82, 55.48],
  [-44.57, 3.5, 55.48],
  [-49.25, 1.43, 55.48],
  [-43.54, 2.54, 55.55],
];

/** The sun has just reached the mountains in the north-west. */
const DUSK: Omit<Lighting, 'lamps'> = {
  sun: new THREE.Vector3(-0.7, 0.7, 0.16).normalize(),
  sunlight: [1.7, 0.95, 0.5],
  zenith: [0.68, 0.66, 0.98],
  horizon: [1.9, 1.2, 0.9],
  ground: [0.3, 0.25, 0.32],
};
const LAMPLIGHT = [1.7, 1, 0.45] as const;

/**
 * Each entry is look and placement in one, and is passed as both. The cottages south of the
 * boardwalk are turned by about half a circle, so they show it the same side as the northern ones.
 */
const COTTAGES: readonly (CottageLook & Placement)[] = [
  { seed: 1, size: [3, 2.3, 2.6], walls: 'linen', roof: 'dusk', trim: 'lake', at: [-22, 7.2, WALK], turn: 0 },
  {
    seed: 2,
    size: [2.4, 2.1, 2.5],
    walls: 'sand',
    roof: 'ember',
    trim: 'moss',
    pitch: 1.2,
    at: [-10, 7.4, WALK],
    turn: 0.12,
  },
  { seed: 3, size: [3.4, 2.5, 2.7], walls: 'linen', roof: 'night', trim: 'rose', at: [4, 7.8, WALK], turn: -0.08 },
  {
    seed: 4,
    size: [2.5, 2, 2.5],
    walls: 'sand',
    roof: 'hide',
    trim: 'lake',
    at: [-16, -6.6, WALK],
    turn: Math.PI + 0.1,
  },
  {
    seed: 5,
    size: [2.8, 2.2, 2.6],
    walls: 'linen',
    roof: 'ember',
    trim: 'dusk',
    at: [1, -6.9, WALK],
    turn: Math.PI - 0.12,
  },
];

/** Writes the lake at dusk, over which players log in and choose their character. */
export async function writeTitle(folder: string): Promise<void> {
  const files: WorldFiles = new Map();
  for (const [name, flight] of Object.entries(FLIGHTS))
    files.set(`3DDATA/TITLE/CAMERA01_${name}.QMO`, filmFlight(flight));
  for (const [name, flight] of Object.entries(TEST_FLIGHTS))
    files.set(`3DDATA/TITLEETORV/CAMERA01_${name}.QMO`, filmFlight(flight));

  const chunk = new ChunkMaker(files, FOLDER, CHUNK);
  const lamps: Lamp[] = [];
  // One call makes one model, however many placements follow, so repeated things belong in a
  // single call. Buildings collide by their polygons; objects do not collide.
  const put = (kind: Kind, name: string, texels: number, shape: Shape, ...placements: Placement[]) => {
    const collisionMode = kind === 'buildings' ? COLLISION_MODE.POLYGON : COLLISION_MODE.NONE;
    const model: LitModel = [{ name, shape: new LitShape(shape, texels), collisionMode }];
    for (const placement of placements) chunk.place(kind, model, placement);
  };
  // The lamp's place is given in its model's own frame: it is turned first and then moved. On the
  // landing, turned by -π/2, an offset of (13, 0) becomes (0, -13) and ends at (-4.5, -13.8). A
  // placement's scale is not applied.
  const light = ([x, y, z]: Place, { at, turn = 0 }: Placement, reach = 6) => {
    const place = new THREE.Vector3(x, y, z).applyAxisAngle(new THREE.Vector3(0, 0, 1), turn);
    lamps.push({ at: place.add(new THREE.Vector3(...at)), light: LAMPLIGHT, reach });
  };

  for (const [i, look] of COTTAGES.entries()) {
    put('buildings', `COTTAGE${i}`, 160, cottage(look), look);
    light(cottageLamp(look), look);
  }
  // The floor lies 54.99 - 53.1 = 1.89 above the boardwalk. The room and the foot of its stairs
  // are both worked out from this drop, so the boardwalk starts where the stairs end.
  const drop = ROOM[2] - WALK;
  // The first seat becomes about (-1, 3.52, 0.49). The cast is needed because map returns a plain
  // array of numbers, not a triple.
  const seats = SEATS.map((seat) => seat.map((value, i) => value - ROOM[i]) as unknown as Place);
  put('buildings', 'LANTERNROOM', 320, lanternRoom(seats, drop), { at: ROOM });
  ROOM_LAMPS.forEach((lamp, i) => {
    light(lamp, { at: ROOM }, i === 0 ? 9 : 5);
  });

  const start = ROOM[0] + stairsFoot(drop);
  // The same list goes to the boardwalk's shape and to the lights below, so no lantern stays dark
  // and no light hangs in the air.
  const lanterns = [3, 15, 27, 39, 51];
  const walk: Placement = { at: [start, 0.3, WALK] };
  put('buildings', 'BOARDWALK', 192, boardwalk(54, { lanterns }), walk);
  for (const at of lanterns) light(walkLamp(at), walk, 7);
  const landing: Placement = { at: [-4.5, -0.8, WALK], turn: -Math.PI / 2 };
  put('buildings', 'LANDING', 128, boardwalk(14, { seed: 2, lanterns: [13] }), landing);
  light(walkLamp(13), landing, 7);

  const poles: readonly (readonly [kind: number, at: Place])[] = [
    [MORPH.BANNER, [-36.6, 1.8, WALK]],
    [MORPH.PENNANT, [-4.2, -14.6, WALK]],
    [MORPH.BANNER, [15.6, 1.8, WALK]],
  ];
  const turned = new THREE.Matrix4().makeRotationZ(0.5);
  // One matrix serves all the flags. setPosition overwrites its translation each time, so
  // mapObject has to read it before the next round. The flags sit 0.25 below the pole's top, and
  // as they go to the chunk as animations and are not placed, reflect does not copy them.
  const animations = poles.map(([kind, [x, y, z]]) => mapObject(kind, turned.setPosition(x, y, z + POLE - 0.25)));
  put('objects', 'POLE', 32, flagpole(POLE), ...poles.map(([, at]) => ({ at })));

  put(
    'objects',
    'BOAT',
    64,
    boat(1),
    { at: [-2.4, -13, WATER + 0.05], turn: 1.8 },
    { at: [13, -4, WATER + 0.05], turn: 0.3 },
  );
  put(
    'objects',
    'GOODS',
    64,
    goods(1),
    { at: [-5.2, -11.5, WALK], turn: 1 },
    { at: [-25.2, 3.9, WALK], turn: 2 },
    { at: [7, 4.1, WALK], turn: 4 },
  );
  islets(put);
  // Has to follow the last thing that should be mirrored, islets included, and precede the sky and
  // the water, which would otherwise get images of their own.
  chunk.reflect(WATER);

  // What is mirrored shows through the lake, darker the nearer one looks down.
  const below = { alphaEnabled: true, twoSided: true, depthWriteEnabled: false };
  const sky: LitModel = [
    {
      name: 'MIRRORSKY',
      shape: new StillSurface(mirrorSky()),
      material: { texturePath: '3DDATA/SKY/LAKE_DUSK.DDS', twoSided: true },
    },
  ];
  // Scales the dome to the lake's reach, so that sky and water end at the same distance.
  chunk.place('objects', sky, { at: [0, 0, WATER], scale: LAKE / DOME_RADIUS });
  const texturePath = `${FOLDER}/LAKE.DDS`;
  files.set(texturePath, encodeTexture(paintLake(), 'RGBA', { mipmaps: false }));
  const water: LitModel = [{ name: 'LAKE', shape: new StillSurface(lake(LAKE)), material: { ...below, texturePath } }];
  chunk.place('objects', water, { at: [0, 0, WATER] });

  const waterPlanes = [glints({ west: -LAKE, south: -LAKE, east: LAKE, north: LAKE }, WATER)];
  writeGround(files);
  // The baker gets the lamps here, so the list must be full by now.
  chunk.write({ ...DUSK, lamps }, { animations, waterPlanes, waterSize: 16 });
  // Until this point nothing has been written, so an error while building leaves the folder as it
  // was.
  await writeFiles(folder, files);
}

/** The zone itself. Its ground lies deep below what is mirrored in the lake. */
function writeGround(files: WorldFiles): void {
  const nothing = { layer1: 0, layer2: 0, offset1: 0, offset2: 0, blend: false, rotation: 0, type: 0 };
  files.set(
    `${FOLDER}/TITLE.QON`,
    encodeZone({
      name: 'The Lantern Room',
      type: 0,
      width: 64,
      height: 64,
      gridCount: 4,
      gridSize: 250,
      startX: 32,
      startY: 32,
      underground: false,
      backgroundMusicPath: '',
      skyPath: '',
      textures: [PAINT_BOX_PATH],
      tiles: [nothing],
      spawns: [{ name: 'start', position: new THREE.Vector3(...ROOM) }],
    }),
  );
  // 64 squares need 65 corners a side. The height is in centimetres: -2 * 3400 * 100 puts the
  // ground 6800 metres down, twice the lake's reach.
  const heights = {
    width: 65,
    height: 65,
    gridCount: 4,
    patchSize: 250,
    map: new Array(65 * 65).fill(-2 * LAKE * 100),
  };
  files.set(`${FOLDER}/${CHUNK}.HIM`, encodeHeightmap(heights));
  const tile = { brush: 0, index: 0, set: 0, number: 0 };
  // All 256 entries are the same tile object, so changing one of them would change every one.
  files.set(`${FOLDER}/${CHUNK}.TIL`, encodeTilemap({ width: 16, height: 16, map: new Array(16 * 16).fill(tile) }));
  // Sixteen pixels of four bytes make the 64 values.
  const dark = { width: 4, height: 4, data: new Uint8ClampedArray(64).fill(255) };
  files.set(`${FOLDER}/${CHUNK}/${CHUNK}_PLANELIGHTINGMAP.DDS`, encodeTexture(dark, 'RGB', { mipmaps: false }));
}

/** Rocks with spruces on them frame the view. */
function islets(
  put: (kind: Kind, name: string, texels: number, shape: Shape, ...placements: Placement[]) => void,
): void {
  // The third number is the islet's scale, not a height; they all stand at the water level.
  const places: readonly Place[] = [
    [-30, 24, 1.1],
    [14, 26, 1.3],
    [-70, -6, 1],
    [34, 12, 1.2],
    [-2, -26, 0.8],
  ];
  put(
    'objects',
    'ISLET',
    48,
    rock([5, 4, 1.6], 3),
    ...places.map(([x, y, scale], i) => ({ at: [x, y, WATER] as const, turn: i, scale })),
  );
  const trees: Placement[][] = [[], [], []];
  places.forEach(([x, y, scale], i) => {
    // Steps of 2.4 radians are close to the golden angle, so the trees spiral outwards without
    // lining up. They also step down the rock: at scale 1 the first stands 0.6 out and 1.5 up, the
    // fifth 2.6 out and 1.02 up.
    for (let k = 0; k < 5; k++) {
      const angle = i + k * 2.4;
      const reach = (0.6 + 0.5 * k) * scale;
      const at = [x + reach * Math.cos(angle), y + reach * Math.sin(angle), WATER + (1.5 - 0.12 * k) * scale] as const;
      // Trees 0 and 3 share the first spruce, 1 and 4 the second, and 2 has the third, so the five
      // islets give 10, 10 and 5 placements. Sizes run from 0.8 to 1.22.
      trees[k % 3].push({ at, turn: angle, scale: 0.8 + ((i + k) % 4) * 0.14 });
    }
  });
  for (const [i, each] of trees.entries()) put('objects', `SPRUCE${i}`, 48, spruce(6.5 + 2 * i, i + 1), ...each);
}

/** The sky again, below the horizon. */
function mirrorSky() {
  const sky = dome();
  // The vertices are a flat run of x, y, z, so each third value is a height. A height of 10
  // becomes -10, while anything below the horizon is flattened onto it and cannot rise above the
  // water.
  const vertices = Array.from(sky.vertices, (value, i) => (i % 3 === 2 ? -Math.max(0, value) : value));
  return { ...sky, vertices };
}
