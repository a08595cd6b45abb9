/**
 * Small zones with everything that rays and feet may meet, as files: a bridge, a wall, a ledge, a roofed pit, water, an
 * event and a gate's marker. World metres; the ground is flat at 10 m elsewhere.
 */
import * as THREE from 'three';
import { encodeMesh } from '#sampleworld/formats/models/encodeMesh';
import { encodeModelList, PLAIN_MATERIAL } from '#sampleworld/formats/models/encodeModelList';
import { encodeMotion } from '#sampleworld/formats/models/encodeMotion';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { encodeChunk } from '#sampleworld/formats/zones/encodeChunk';
import { encodeHeightmap } from '#sampleworld/formats/zones/encodeHeightmap';
import { encodeTilemap } from '#sampleworld/formats/zones/encodeTilemap';
import { encodeZone } from '#sampleworld/formats/zones/encodeZone';
import { mapObject } from '#sampleworld/formats/zones/mapObject';
import { layOut } from '#sampleworld/tables/table';
import { MAP_BOUNDS_PATH } from '../../datamanagers/dataPaths';
import { MAP_BOUNDS, SKY_TABLE, ZONE_TABLE } from '../../loaders/columns';
import { COLLISION_MODE, type Model, type ModelMaterial, type ModelPart } from '../../loaders/models/ModelList';
import { CHANNEL_TYPE, MotionChannel } from '../../loaders/models/MotionChannel';
import type { ChunkEvent, ZoneChunkData } from '../../loaders/zones/ZoneChunkData';
import { ZoneData, type ZoneTile } from '../../loaders/zones/ZoneData';
import { MAP_ORIGIN } from '../const';

/**
 * By path, spelled exactly as the loader is asked for it. A number in place of bytes makes the
 * load in openWorld fail with that status.
 */
export type Files = Record<string, Uint8Array | number>;

/**
 * Flags joined by bits, so one part can carry several.
 */
const FLOOR = COLLISION_MODE.POLYGON | COLLISION_MODE.HEIGHT_ONLY;
const WALL = COLLISION_MODE.POLYGON | COLLISION_MODE.NOT_MOVEABLE;

const GROUND = 10;
/**
 * Both ends count: with middle 5160 and reach 5, 5155 and 5165 are inside.
 */
const isIn = (value: number, middle: number, reach: number) => Math.abs(value - middle) <= reach;

/** The ledge runs along y = 5150, the pit lies around (5160, 5240). */
export function groundAt(x: number, y: number): number {
  // Comes before the ledge, so that the pit has its own depth: 3 m, which is 7 m below the ground
  // around it.
  if (isIn(x, 5160, 5) && isIn(y, 5240, 5)) return 3;
  // At y = 5150 the ground is 10 m, and at the next sample south, 5147.5, it is 4 m. The step is
  // therefore a steep slope 2.5 m wide, not an upright face.
  return y < 5150 ? 4 : GROUND;
}

const PAINT: ModelMaterial = { ...PLAIN_MATERIAL, texturePath: '3DDATA\\MAPS\\WALL.DDS' };

/** Three box meshes: a plate, a wall and a post. */
const MESHES = { PLATE: [12, 12, 0.5], WALL: [0.5, 12, 3], POST: [0.5, 0.5, 4] } as const;
/**
 * A part names its mesh by its place in this list: PLATE is 0, WALL 1, POST 2. The model lists
 * write their mesh paths in the same order.
 */
const MESH_NAMES = Object.keys(MESHES);

/**
 * What is in `more` wins over the defaults, as it is spread last.
 */
function part(mesh: keyof typeof MESHES, more: Partial<ModelPart> = {}): ModelPart {
  return { meshIdx: MESH_NAMES.indexOf(mesh), materialIdx: 0, ...more };
}

const TURN_PATH = '3DDATA\\MAPS\\TURN.QMO';

/**
 * These numbers are both the places in MODELS and the object ids that the chunk's buildings are
 * put down with, so a new model needs its entry in both.
 */
const MODEL = { BRIDGE: 0, WALL: 1, ROOF: 2, MILL: 3 } as const;
const MODELS: Model[] = [];
// Its posts have no surface, but carry the deck, which has.
MODELS[MODEL.BRIDGE] = {
  parts: [
    part('POST', { collisionMode: COLLISION_MODE.NONE }),
    part('PLATE', { collisionMode: FLOOR, parent: 1, position: new THREE.Vector3(0, 0, 4) }),
  ],
  effects: [],
};
// A box is centred on its origin. This one is 3 m high, so it stands at GROUND + 1.5 to have its
// foot on the ground.
MODELS[MODEL.WALL] = { parts: [part('WALL', { collisionMode: WALL })], effects: [] };
MODELS[MODEL.MILL] = { parts: [part('POST', { animPath: TURN_PATH })], effects: [] };
// At GROUND + 0.5 the plate reaches from 10.25 to 10.75 m. Its 12 m sides cover the pit, which is
// 10 m wide, with a metre to spare on each side.
MODELS[MODEL.ROOF] = { parts: [part('PLATE', { collisionMode: FLOOR })], effects: [] };

/**
 * Takes world metres; the files count x and y from MAP_ORIGIN, while the height stays as it is.
 */
export const stand = (objectId: number, x: number, y: number, z: number) =>
  mapObject(objectId, new THREE.Matrix4().setPosition(x - MAP_ORIGIN, y - MAP_ORIGIN, z));

/**
 * The scale has to follow the spread, or the one from `stand` would replace it. MIDDLE gives 1, -2
 * and 0, so that a negative and an empty size occur as well.
 */
const event = (funcName: string, x: number, y: number, scale: number): ChunkEvent => ({
  ...stand(0, x, y, GROUND),
  scale: new THREE.Vector3(scale, scale, scale),
  funcName,
  conFilePath: '',
});

/** What stands on the chunk in the middle. */
const MIDDLE: Partial<ZoneChunkData> = {
  buildings: [
    stand(MODEL.BRIDGE, 5200, 5200, GROUND),
    stand(MODEL.WALL, 5230, 5200, GROUND + 1.5),
    stand(MODEL.ROOF, 5160, 5240, GROUND + 0.5),
    stand(MODEL.MILL, 5260, 5170, GROUND),
  ],
  effects: [{ ...stand(0, 5210, 5210, GROUND), filePath: 'SMOKE.EFT' }],
  waterPlanes: [{ start: new THREE.Vector3(10, 20, 5), end: new THREE.Vector3(30, -10, 5) }],
  events: [event('EMPTY', 5200, 5200, 1), event('shrine', 5250, 5250, -2), event('well', 5270, 5270, 0)],
  warps: [{ ...stand(0, 5210, 5190, GROUND), warpId: 7 }],
};

const tile = (layer1: number, layer2: number, rotation = 0): ZoneTile => ({
  layer1,
  layer2,
  offset1: 0,
  offset2: 1,
  blend: true,
  rotation,
  type: 0,
});

/** The zone's folder, as the tables write it. */
export const folderOf = (name: string) => `3Ddata\\MAPS\\${name}\\`;

/** The files of one zone; tile 1 covers the south-west block of each chunk, tile 0 the others. */
export function zoneFiles(name: string, chunks: Readonly<Record<string, Partial<ZoneChunkData>>>): Files {
  // Ends in a backslash, so file names are joined to it directly.
  const folder = folderOf(name);
  const files: Files = {};
  // The paths written here must agree with those in zoneRow, or the loader finds nothing under the
  // names that the zone table gives.
  files[`${folder}${name}.QON`] = encodeZone(
    Object.assign(new ZoneData(), {
      textures: ['GRASS.DDS', 'PATH.DDS', 'SAND.DDS'].map((file) => folder + file),
      tiles: [tile(0, 0), tile(0, 1, 5)],
    }),
  );
  // PAINT is the sole material, which is why each part has materialIdx 0.
  const list = { meshes: MESH_NAMES.map((mesh) => `${folder}${mesh}.QMS`), materials: [PAINT], effects: [] };
  // Both lists hold the same models, so an object id means the same thing in either.
  files[`${folder}LIST_CNST.QSC`] = encodeModelList({ ...list, models: MODELS });
  files[`${folder}LIST_DECO.QSC`] = encodeModelList({ ...list, models: MODELS });
  // Each box becomes a mesh file; its one set of texture coordinates is written twice, as two
  // sets.
  for (const [mesh, size] of Object.entries(MESHES)) {
    const { attributes, index } = new THREE.BoxGeometry(...size);
    const uv = [attributes.uv.array, attributes.uv.array];
    files[`${folder}${mesh}.QMS`] = encodeMesh({ vertices: attributes.position.array, faces: index!.array, uv });
  }
  // The key holds the chunk's column and row, as in '32_32'.
  for (const [chunk, objects] of Object.entries(chunks)) {
    const [x, y] = chunk.split('_').map(Number);
    // Samples run from the north-west corner eastwards, then row by row to the south, 2.5 m apart.
    // For '32_32' the first lies at (5120, 5280), the last at (5280, 5120). The last column of one
    // chunk has the same x as the first of its eastern neighbour, so both get the same heights
    // there. Heights are written in centimetres: 10 m becomes 1000.
    const map = Array.from({ length: 65 * 65 }, (_, i) => {
      const place = [x * 160 + (i % 65) * 2.5, (65 - y) * 160 - Math.floor(i / 65) * 2.5] as const;
      return groundAt(...place) * 100;
    });
    files[`${folder}${chunk}.HIM`] = encodeHeightmap({ width: 65, height: 65, gridCount: 4, patchSize: 250, map });
    // There are 16 rows of 16 from the north, so 240 = 15 * 16 is the first entry of the
    // southernmost row.
    const tiles = Array.from({ length: 256 }, (_, i) => ({ brush: 0, index: 0, set: 0, number: i === 240 ? 1 : 0 }));
    files[`${folder}${chunk}.TIL`] = encodeTilemap({ width: 16, height: 16, map: tiles });
    files[`${folder}${chunk}.IFO`] = encodeChunk(objects);
  }
  return files;
}

/** The table of the zones' chunks, from their names in each zone. */
export function encodeMapBounds(zones: Readonly<Record<string, string>>): Uint8Array {
  // Spreading the array gives rows keyed 0, 1 and so on, in the order of the zones passed in. The
  // folder is spelled with other slashes and capitals than folderOf uses.
  const rows = Object.entries(zones).map(([name, chunks]) => ({ FOLDER: `3DDATA/MAPS/${name}/`, CHUNKS: chunks }));
  return encodeDataTable(layOut(MAP_BOUNDS, { ...rows }));
}

/** Zones 1 and 2: two chunks side by side. Zone 3 isn't listed, and zone 9 has no file. */
export const TEST_ZONES: Files = {
  ...zoneFiles('ONE', { '32_32': MIDDLE, '33_32': {} }),
  ...zoneFiles('TWO', { '32_32': MIDDLE, '33_32': {} }),
  ...zoneFiles('THREE', { '32_32': {} }),
  [TURN_PATH]: encodeMotion({
    fps: 10,
    frameCount: 2,
    channels: [
      Object.assign(new MotionChannel(CHANNEL_TYPE.Rotation, 0), {
        frames: [new THREE.Quaternion(), new THREE.Quaternion(0, 0, 1, 0)],
      }),
    ],
  }),
  [MAP_BOUNDS_PATH]: encodeMapBounds({ ONE: '32_32 33_32', TWO: '33_32 32_32' }),
};

const zoneRow = (name: string) => ({
  FILE: `${folderOf(name)}${name}.QON`,
  OBJECT_TABLE: `${folderOf(name)}LIST_DECO.QSC`,
  CNST_TABLE: `${folderOf(name)}LIST_CNST.QSC`,
  BG_IMAGE: 1,
});

/**
 * The keys are the zone numbers that a map is asked for. Row 9 names files that TEST_ZONES lacks,
 * so openWorld answers them with 404.
 */
export const LIST_ZONE = encodeDataTable(
  layOut(ZONE_TABLE, {
    1: { ...zoneRow('ONE'), MINIMAP_NAME: 'ONE.DDS', MINIMAP_STARTX: 32, MINIMAP_STARTY: 32, WEATHER_TYPE: 7 },
    2: { ...zoneRow('TWO'), IS_UNDERGROUND: 1 },
    3: zoneRow('THREE'),
    9: zoneRow('NINE'),
  }),
);
export const LIST_SKY = encodeDataTable(layOut(SKY_TABLE, { 1: { MESH: '' } }));
