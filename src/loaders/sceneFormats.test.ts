/*
 * Encodes sample records with the sample world's encoders and holds them against what the loaders
 * make of the bytes. `FORMATS` gives each format its file, the expected record and the ways to
 * parse, load and use it, and drives two tests per entry: a round trip, and a run over damaged
 * copies. The long table near the end breaks chosen spots of a file and states what must survive.
 * Both halves share the same samples, so a changed sample can also shift the byte counts and
 * expectations further down.
 */
import * as THREE from 'three';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { encodeEffect } from '#sampleworld/formats/effects/encodeEffect';
import { encodeParticles } from '#sampleworld/formats/effects/encodeParticles';
import { encodeMesh } from '#sampleworld/formats/models/encodeMesh';
import { encodeModelList } from '#sampleworld/formats/models/encodeModelList';
import { encodeMotion, encodeTextMotion } from '#sampleworld/formats/models/encodeMotion';
import { encodeSkeleton } from '#sampleworld/formats/models/encodeSkeleton';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { encodeChunk } from '#sampleworld/formats/zones/encodeChunk';
import { encodeHeightmap } from '#sampleworld/formats/zones/encodeHeightmap';
import { encodeLightmap } from '#sampleworld/formats/zones/encodeLightmap';
import { encodeTilemap } from '#sampleworld/formats/zones/encodeTilemap';
import { encodeZone } from '#sampleworld/formats/zones/encodeZone';
import { Color4 } from '../types/Color4';
import { BinaryReader } from '../util/BinaryReader';
import { EffectData } from './effects/EffectData';
import { Emitter, EVENT_TYPE, ParticleSystemData } from './effects/ParticleSystemData';
import { RangeColor4, RangeFloat, RangeVector2, RangeVector3 } from './effects/ranges';
import { AnimationData } from './models/AnimationData';
import { Mesh } from './models/Mesh';
import { ModelList } from './models/ModelList';
import { CHANNEL_TYPE, MotionChannel } from './models/MotionChannel';
import { SkeletonData } from './models/SkeletonData';
import { QuestLogicData } from './quests/QuestLogicData';
import { DataTable } from './tables/DataTable';
import { checkDamagedFiles } from './testing/checkDamagedFiles';
import { serveFiles } from './testing/serveFiles';
import type { FailureCallback } from './types';
import { HeightmapData } from './zones/HeightmapData';
import { LightmapData } from './zones/LightmapData';
import { TilemapData } from './zones/TilemapData';
import { NO_MODEL, ZoneChunkData } from './zones/ZoneChunkData';
import { ZoneData } from './zones/ZoneData';

/**
 * Makes a new vector at each call. The samples are compared with toEqual, which wants equal
 * numbers and not close ones, so choose values that come through the file formats unrounded.
 */
const at = (x: number, y: number, z: number) => new THREE.Vector3(x, y, z);
/**
 * Half a turn about y: the angle's half is 90 degrees, so w is 0 and y is 1. Unlike `still`, it
 * shows when a rotation is lost or its components change places.
 */
const halfTurn = new THREE.Quaternion(0, 1, 0, 0);
const still = new THREE.Quaternion();

/**
 * `parent` is a place in the list of bones, and -1 marks the root. The position differs in each
 * component, so swapped axes would show.
 */
const bone = (parent: number, name: string, rotation = still) => ({ parent, name, position: at(1, 0, 2.5), rotation });
const skeleton = {
  bones: [bone(-1, 'b1_pelvis'), bone(0, 'b1_belly', halfTurn)],
  dummies: [bone(1, 'p_00'), bone(2, 'p_01')],
};

/**
 * Object.assign replaces the list of frames as a whole, whatever the constructor put there. Frames
 * are vectors, quaternions or plain numbers, depending on the channel's type.
 */
function channel(type: number, index: number, ...frames: MotionChannel['frames']): MotionChannel {
  return Object.assign(new MotionChannel(type, index), { frames });
}
/**
 * One channel for each kind of value. Those with frames hold exactly two, to agree with
 * `frameCount`; the None channel has none, and must still come back in its place with its index.
 */
const motion = Object.assign(new AnimationData(), {
  fps: 30,
  frameCount: 2,
  channels: [
    channel(CHANNEL_TYPE.None, 9),
    channel(CHANNEL_TYPE.Position, 0, at(1, 2, -3), at(0.5, 0, 0)),
    channel(CHANNEL_TYPE.Rotation, 3, halfTurn, still),
    channel(CHANNEL_TYPE.Normal, 4, at(0, 0, 1), at(0, 1, 0)),
    channel(CHANNEL_TYPE.Alpha, 5, 0.25, 1),
    channel(CHANNEL_TYPE.Uv1, 6, new THREE.Vector2(0.5, 1), new THREE.Vector2(1, 0.5)),
    channel(CHANNEL_TYPE.TexAnim, 7, 3, 4),
    channel(CHANNEL_TYPE.Scale, 8, at(2, 2, 2), at(1, 1, 1)),
  ],
});
/**
 * Leaves out the None channel, which is the first, so the text form is written and expected with
 * the seven channels that have frames.
 */
const textMotion = { ...motion, channels: motion.channels.slice(1) };
const events = { ...motion, eventFrames: [1, -2] };

/**
 * Four vertices and two triangles: 12 numbers are three for each vertex, 16 are four. The corners
 * are the origin and one step along each axis, which the expected radius in `drawn` relies on. Of
 * each vertex's four weights, the first is 1.
 */
const mesh = {
  vertices: [0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1],
  faces: [0, 1, 2, 0, 2, 3],
  normals: Array.from({ length: 12 }, () => 0.5),
  colours: Array.from({ length: 16 }, () => 1),
  skinIndices: [5, 12, 5, 5, 12, 5, 5, 5, 5, 5, 5, 5, 9, 5, 5, 5],
  skinWeights: Array.from({ length: 16 }, (_, i) => (i % 4 === 0 ? 1 : 0)),
  tangents: Array.from({ length: 12 }, () => 0),
  uv: [
    [0, 0, 1, 0, 0, 1, 1, 1],
    [0, 0, 0.5, 0, 0, 0.5, 0.5, 0.5],
  ],
};
/**
 * What `parseMesh` must answer, under the names of the geometry's attributes. Colours and tangents
 * are written to the file but aren't listed here, so the round trip fails if the parser hands them
 * out.
 */
const geometry = {
  position: mesh.vertices,
  index: mesh.faces,
  skinIndex: mesh.skinIndices,
  skinWeight: mesh.skinWeights,
  uv: mesh.uv[0],
  uv2: mesh.uv[1],
};

const material = {
  texturePath: 'A.DDS',
  forSkinning: true,
  alphaEnabled: false,
  twoSided: true,
  alphaTestEnabled: true,
  alphaRef: 128,
  depthTestEnabled: true,
  depthWriteEnabled: false,
  blendType: 3,
  useSpecular: true,
  alpha: 0.5,
  glowType: 2,
  glowColour: new THREE.Color(0.25, 0.5, 1),
};
/**
 * The empty slots 0 and 2 must come back as null, or model 3 would change its number. The table
 * below cuts 28 bytes off this list and expects to lose model 3 alone, so check that row when the
 * last model changes. The second material has an empty texture path, and the parts go from the
 * bare minimum to every optional field.
 */
const modelList = {
  meshes: ['A.QMS', 'B.QMS'],
  materials: [material, { ...material, texturePath: '', twoSided: false }],
  effects: ['A.EFT', 'bare'],
  models: [
    null,
    {
      parts: [
        { meshIdx: 1, materialIdx: 0 },
        {
          meshIdx: 0,
          materialIdx: 1,
          position: at(1, 0, 2.5),
          rotation: still,
          scale: at(1, 2, 3),
          axisRotation: halfTurn,
          boneIndex: 4,
          dummyIndex: 0,
          parent: 1,
          collisionMode: 36,
          animPath: 'TURN.QMO',
          visibleRangeSet: 2,
          useLightmap: true,
        },
      ],
      effects: [{ effectIdx: 0, type: 1, position: at(0, 0, 3), parent: 2 }],
    },
    null,
    { parts: [{ meshIdx: 0, materialIdx: 0, useLightmap: false }], effects: [] },
  ],
};

/**
 * Shared by the particle and the animation of `effect`. The animation spreads it first and then
 * sets its own `animation`, `loopCount` and `linkRoot`; fields set before the spread would be
 * overwritten by it.
 */
const place = {
  animation: { enabled: true, path: 'FLY.QMO', loopCount: 2, index: 1 },
  position: at(1.5, 0, -0.5),
  rotation: still,
  delay: 250,
  linkRoot: true,
};
const effect = {
  name: 'Spark',
  soundEnabled: true,
  soundPath: 'SPARK.OGG',
  soundLoopCount: 1,
  particles: [{ name: 'p', uid: 'u', stbIndex: 3, particlePath: 'SPARK.PTL', ...place }],
  animations: [
    {
      name: 'm',
      uid: 'v',
      stbIndex: 4,
      meshPath: 'RING.QMS',
      animationPath: null,
      texturePath: 'RING.DDS',
      alphaEnabled: true,
      twoSideEnabled: false,
      alphaTestEnabled: true,
      depthTestEnabled: false,
      depthWriteEnabled: true,
      blendSrc: 5,
      blendDst: 2,
      blendOp: 1,
      ...place,
      animation: { enabled: false, path: 'NULL', loopCount: 0, index: 0 },
      loopCount: 7,
      linkRoot: false,
    },
  ],
};

/**
 * This range and `box` are the same objects wherever they appear in the emitter, which is harmless
 * as long as nothing changes them in place.
 */
const some = new RangeFloat(0.5, 2);
const box = new RangeVector3(at(-1, 0, 0), at(1, 0, 2.5));
/**
 * The base of each event below. What follows the spread wins, as the last event shows by setting
 * `blended` back to false.
 */
const event = { time: some, blended: true };
/**
 * The first emitter holds nothing but defaults, so these must survive the round trip too. It is
 * also what is left when the file loses its last byte, since the cut falls into the second one.
 */
const particles = {
  emitters: [
    new Emitter(),
    Object.assign(new Emitter(), {
      name: 'sparks',
      lifeTime: some,
      emitRate: new RangeFloat(10, 20),
      loopCount: 1,
      spawnDirection: box,
      emitRadius: box,
      gravity: box,
      texturePath: 'SPARK.DDS',
      particleCount: 50,
      alignType: 2,
      coordType: 1,
      spriteCols: 4,
      spriteRows: 3,
      drawType: 1,
      blendDst: 2,
      blendSrc: 5,
      blendOp: 1,
      events: [
        { ...event, type: EVENT_TYPE.SIZE, size: new RangeVector2(new THREE.Vector2(1, 1), new THREE.Vector2(2, 4)) },
        { ...event, type: EVENT_TYPE.TIMER, timer: some },
        { ...event, type: EVENT_TYPE.RED, red: some },
        { ...event, type: EVENT_TYPE.GREEN, green: some },
        { ...event, type: EVENT_TYPE.BLUE, blue: some },
        { ...event, type: EVENT_TYPE.ALPHA, alpha: some },
        { ...event, type: EVENT_TYPE.COLOR, color: new RangeColor4(new Color4(), new Color4(1, 0.5, 0.25, 1)) },
        { ...event, type: EVENT_TYPE.VELOCITY_X, velocityX: some },
        { ...event, type: EVENT_TYPE.VELOCITY_Y, velocityY: some },
        { ...event, type: EVENT_TYPE.VELOCITY_Z, velocityZ: some },
        { ...event, type: EVENT_TYPE.VELOCITY, velocity: box },
        { ...event, type: EVENT_TYPE.TEXTURE, textureIndex: some },
        { ...event, type: EVENT_TYPE.ROTATION, rotation: new RangeFloat(0, 360), blended: false },
      ],
    }),
  ],
};

/**
 * Width and height, and the two starts, differ by one, so that a reader that takes them in the
 * wrong order is found out.
 */
const zone = {
  name: 'Lake',
  type: 1,
  width: 64,
  height: 65,
  gridCount: 4,
  gridSize: 250,
  startX: 32,
  startY: 33,
  underground: true,
  backgroundMusicPath: 'LAKE.OGG',
  skyPath: 'SKY',
  spawns: [{ position: at(2.5, 1, 0.5), name: 'start' }],
  textures: ['GRASS.DDS', 'SAND.DDS'],
  tiles: [{ layer1: 2, layer2: 0, offset1: 3, offset2: 1, blend: true, rotation: 5, type: 6 }],
};

/**
 * The base of nearly everything in `chunk`; the kinds with more fields spread it and add their
 * own.
 */
const object = {
  name: 'oak',
  warpId: 3,
  eventId: 4,
  objectType: 5,
  objectId: 6,
  mapPosition: new THREE.Vector2(-7, 8),
  rotation: halfTurn,
  position: at(10, -5, 2.5),
  scale: at(2, 2, 2),
};
const spawns = [{ name: 'toad', monster: 12, count: 3 }];
/**
 * At least one record for each kind of block. The second object has an empty name, and the spawn
 * an empty `normal` list beside a filled one, so nothing of length zero may upset the reading of
 * what follows.
 */
const chunk = {
  objects: [object, { ...object, name: '' }],
  buildings: [object],
  animations: [object],
  warps: [object],
  collisions: [object],
  npcs: [{ ...object, aiIndex: 1, conFilePath: 'A.CON' }],
  sounds: [{ ...object, filePath: 'BIRD.OGG', range: 10, interval: 20 }],
  effects: [{ ...object, filePath: 'FIRE.EFT' }],
  events: [{ ...object, funcName: 'bell', conFilePath: 'B.CON' }],
  monsterSpawns: [
    { ...object, name: 'pond', normal: [], tactical: spawns, interval: 1, limit: 2, range: 3, tacticalPoints: 4 },
  ],
  waterSize: 40,
  waterPlanes: [{ start: at(100, 300, 20), end: at(200, 400, 20) }],
  waterPatches: {
    ...object,
    width: 1,
    height: 2,
    patches: [1, 2].map((id) => ({ hasWater: id === 1, height: 2.5, type: 1, id, unknown: 9 })),
  },
};

/**
 * Two by two heights, row by row. The negative one shows whether the sign is kept.
 */
const heights = { width: 2, height: 2, gridCount: 4, patchSize: 250, map: new Float32Array([0, 1250, -50, 8]) };
const tile = (number: number) => ({ brush: 1, index: 2, set: 3, number });
/**
 * The tiles differ in `number` alone. 70000 is above 65535, so it would come back as 4464 if it
 * were squeezed into 16 bits.
 */
const tiles = { width: 3, height: 1, map: [tile(4), tile(5), tile(70000)] };
const lightPart = {
  name: 'roof',
  filePath: 'R.DDS',
  lightmapIndex: 0,
  pixelsPerObject: 64,
  objectsPerRow: 4,
  objectIndex: 6,
};
/**
 * Keyed by numbers 2 and 1 rather than from 0, so a reader that counts places instead of reading
 * the keys would fail.
 */
const light = { objects: new Map([[2, { parts: new Map([[1, lightPart]]) }]]), textures: ['A.DDS'] };

/**
 * What the tests need to know of a format. `parse` serves the round trip and `load` the damaged
 * copies. `use` is for records that can be read and still fail later, when something is built from
 * them.
 */
interface Format {
  file: Uint8Array;
  record: unknown;
  parse(file: BinaryReader): unknown;
  load(path: string, callback: (record: unknown) => void, errorCallback: FailureCallback): void;
  use?(record: unknown): void;
}

/**
 * The keys become the names of the tests. Some rows of the damage table borrow `load` from here,
 * so renaming 'effect' or 'particle system' breaks them.
 */
const FORMATS: Record<string, Format> = {
  'skeleton, version 3': {
    file: encodeSkeleton(skeleton),
    record: skeleton,
    parse: (file) => SkeletonData._parse(file, ''),
    load: SkeletonData.load,
    // Builds the bones in a throwaway group, so a damaged skeleton has to be fit for use and not
    // merely readable.
    use: (record) => (record as SkeletonData).create(new THREE.Group()),
  },
  'skeleton, version 2': {
    file: encodeSkeleton(skeleton, 2),
    record: skeleton,
    parse: (file) => SkeletonData._parse(file, ''),
    load: SkeletonData.load,
    use: (record) => (record as SkeletonData).create(new THREE.Group()),
  },
  motion: { file: encodeMotion(motion), record: motion, parse: parseMotion, load: loadMotion },
  'motion with events': {
    file: encodeMotion({ ...events, interpInterval: undefined }),
    record: events,
    parse: parseMotion,
    load: loadMotion,
  },
  'motion with events and interval': {
    file: encodeMotion({ ...events, interpInterval: -70 }),
    record: { ...events, interpInterval: -70 },
    parse: parseMotion,
    load: loadMotion,
  },
  'motion as text': {
    file: encodeTextMotion(textMotion),
    record: textMotion,
    parse: parseMotion,
    load: loadMotion,
  },
  ...Object.fromEntries(
    ([5, 6, 7, 8] as const).map((version) => [
      `mesh, version ${version}`,
      { file: encodeMesh(mesh, version), record: geometry, parse: parseMesh, load: Mesh.load },
    ]),
  ),
  'model list': { file: encodeModelList(modelList), record: modelList, parse: ModelList._parse, load: ModelList.load },
  effect: {
    file: encodeEffect(effect),
    record: effect,
    parse: EffectData._parse,
    // Hands on only the path and the callback, so an error callback given to this entry isn't
    // called through it. The particle system and `loadMotion` do the same.
    load: (path, callback) => EffectData.load(path, callback),
  },
  'particle system': {
    file: encodeParticles(particles),
    record: particles,
    parse: (file) => ParticleSystemData._parse(file, ''),
    load: (path, callback) => ParticleSystemData.load(path, callback),
  },
  zone: { file: encodeZone(zone), record: zone, parse: ZoneData._parse, load: ZoneData.load },
  'chunk objects': { file: encodeChunk(chunk), record: chunk, parse: ZoneChunkData._parse, load: ZoneChunkData.load },
  heights: { file: encodeHeightmap(heights), record: heights, parse: HeightmapData._parse, load: HeightmapData.load },
  tiles: { file: encodeTilemap(tiles), record: tiles, parse: TilemapData._parse, load: TilemapData.load },
  lightmap: {
    file: encodeLightmap(light),
    record: { ...light, textures: ['X/LIGHTMAP/A.DDS'] },
    // Texture names are stored bare and come back with the folder of the lightmap file before
    // them: 'A.DDS' becomes 'X/LIGHTMAP/A.DDS'. That is why the expected record differs from what
    // was encoded.
    parse: (file) => LightmapData._parse(file, 'X/LIGHTMAP/OBJECT.LIT'),
    load: LightmapData.load,
  },
};

function loadMotion(path: string, callback: (motion: AnimationData) => void): void {
  AnimationData.load(path, callback);
}

function parseMotion(file: BinaryReader): AnimationData {
  return AnimationData._parse(file, '');
}

/**
 * Turns a geometry into plain lists that toEqual can hold against `geometry`, since typed arrays
 * don't equal ordinary ones. Normals are taken out first and only counted, one for each of the
 * four vertices; their values aren't compared.
 */
function parseMesh(file: BinaryReader): object {
  const { index, attributes } = Mesh._parse(file, '');
  const { normal, ...streams } = attributes;
  expect(normal.count).toBe(4);
  const numbers = Object.entries({ index: index!, ...streams }).map(([name, { array }]) => [name, Array.from(array)]);
  return Object.fromEntries(numbers);
}

// Keeps the expected complaints about damaged files out of the test output, while the spies still
// note each call for the last test to count.
beforeEach(() => {
  for (const method of ['log', 'warn', 'error'] as const) vi.spyOn(console, method).mockReturnValue();
});

describe.each(Object.entries(FORMATS))('%s', (_, { file, record, parse, load, use }) => {
  test('comes back as it was written', () => {
    // The copy has a buffer of exactly the file's length, where the encoder's array may be a view
    // into a larger one. It also keeps the shared file as it was. toEqual passes over classes and
    // undefined fields, so plain literals can stand for the records.
    expect(parse(new BinaryReader(file.slice().buffer))).toEqual(record);
  });

  test('damaged copies end in a record or in one clear error', () => {
    // These two classes keep a cache that outlives a test. It is emptied so that a record from an
    // earlier load can't answer for a damaged copy.
    EffectData._cache.clear();
    ParticleSystemData._cache.clear();
    checkDamagedFiles({ file, load, use });
  });
});

/**
 * Copies all but the last bytes. `bytes` must be at least 1: with 0 the slice would end at 0 and
 * be empty.
 */
const cut = (file: Uint8Array, bytes = 1) => file.slice(0, -bytes);
/** Ends in the middle of the last triangle, whatever follows the triangles. */
function cutMesh(version: 6 | 8): Uint8Array {
  // Encodes the mesh twice, with 3 and with 1 as the very last index. The first byte that differs
  // belongs to that index, and the file is cut just before it, so the second triangle has lost its
  // third corner and only the first is whole.
  const [file, other] = [3, 1].map((last) => encodeMesh({ ...mesh, faces: [0, 1, 2, 0, 2, last] }, version));
  return file.slice(
    0,
    file.findIndex((byte, i) => byte !== other[i]),
  );
}
/** Gives the first block of a type more records than any file holds. */
function withEndlessBlock(file: Uint8Array, type: number): Uint8Array {
  // The directory begins with a count of four bytes, followed by eight for each block: its type,
  // then its offset. Hence the start at 4 and the steps of 8. The type must be in the file, as
  // nothing else ends the search.
  const view = new DataView(file.buffer, file.byteOffset);
  let entry = 4;
  while (view.getUint32(entry, true) !== type) entry += 8;
  // The block's first four bytes are its number of records, which becomes 4294967295. This writes
  // into the given file, so pass one that was encoded for the purpose. The records themselves stay
  // whole, and the table expects to get them all.
  view.setUint32(view.getUint32(entry + 4, true), 0xffffffff, true);
  return file;
}
/**
 * Adds a fifth vertex, number 4, whose x is not a number. The faces decide whether it matters:
 * unused, it costs nothing; in [0, 1, 4, 0, 2, 3] it takes the first triangle with it.
 */
const brokenVertex = (faces: number[]) => encodeMesh({ faces, vertices: [...mesh.vertices, Number.NaN, 0, 0] });
/**
 * The sphere spans the four sound vertices: from the middle of the unit cube to a corner is the
 * root of 0.75, about 0.87, with 0.05 allowed either way. A broken vertex that got into the sum
 * would make it NaN. Vertex 1 counts even where only [0, 2, 3] is drawn, since those three alone
 * would give 0.71.
 */
const drawn = (faces: number[]) => ({
  index: { array: new Uint16Array(faces) },
  boundingSphere: { radius: expect.closeTo(0.87, 1) },
});
/**
 * A lost height takes the one a row above it, which is two places back at this width: 1, 2, NaN, 4
 * becomes 1, 2, 1, 4. Cut after 31 bytes, the fourth height of `heights` is incomplete and takes
 * the second one's 1250, not the -50 beside it.
 */
const withHeights = (...map: number[]) => ({ ...heights, map: new Float32Array(map) });
/**
 * Pass two frames, as `frameCount` stays 2. The table expects a broken frame to repeat the one
 * before it, so that the later frames keep their time.
 */
const way = (...frames: THREE.Vector3[]) => ({ ...events, channels: [channel(CHANNEL_TYPE.Position, 0, ...frames)] });
/**
 * Spread last, it spoils the position of any record. The cost depends on who counts on the place:
 * an object stays as NO_MODEL, a warp or an effect's particle is left out, a bone moves to its
 * parent's origin, and a part of a model merely loses its position.
 */
const nowhere = { position: at(Number.NaN, 0, 0) };
const sparks = particles.emitters[1];
/**
 * One bad bound spoils the whole range. As an emitter's rate it costs the emitter, but as an
 * event's time only that event, so of the two emitters in the table one remains, with its original
 * events.
 */
const noRange = new RangeFloat(0, Number.NaN);
/**
 * Quest scripts are lists of triggers. The table puts it into the second script, after one whose
 * only trigger is broken: the first must stay as an empty script, or the second would change its
 * number.
 */
const trigger = { name: 'reeds', conditions: [], actions: [] };
/**
 * Answers the first row of cells instead of the table, so the row can be compared directly. The
 * cell that was cut is expected to be empty, not missing.
 */
const loadTable: Format['load'] = (path, callback) => DataTable.load(path, (table) => callback(table.row(0)));

// Each row has a name, a loader, the damaged file and what must be left of it. The name is also
// the path, and `tellDamage` warns once for each path as long as the module lives, so two rows
// with the same name would leave the second without its warning. The index 65536 in 'a missing
// vertex' must be refused before it is stored in 16 bits, where it would wrap to 0 and seem sound.
test.each<[string, Format['load'], Uint8Array, object]>([
  ['a broken height', HeightmapData.load, encodeHeightmap(withHeights(1, 2, Number.NaN, 4)), withHeights(1, 2, 1, 4)],
  ['cut heights', HeightmapData.load, encodeHeightmap(heights).slice(0, 31), withHeights(0, 1250, -50, 1250)],
  ['cut tiles', TilemapData.load, cut(encodeTilemap(tiles)), { map: [tile(4), tile(5)] }],
  ['a broken vertex that is unused', Mesh.load, brokenVertex(mesh.faces), drawn(mesh.faces)],
  ['a broken vertex that is used', Mesh.load, brokenVertex([0, 1, 4, 0, 2, 3]), drawn([0, 2, 3])],
  ['a missing vertex', Mesh.load, encodeMesh({ ...mesh, faces: [0, 1, 65536, 0, 2, 3] }, 6), drawn([0, 2, 3])],
  ['a cut mesh', Mesh.load, cutMesh(8), drawn([0, 1, 2])],
  ['a cut old mesh', Mesh.load, cutMesh(6), drawn([0, 1, 2])],
  ['a cut skeleton', SkeletonData.load, cut(encodeSkeleton(skeleton)), { ...skeleton, dummies: [bone(1, 'p_00')] }],
  ['a model list without its last byte', ModelList.load, cut(encodeModelList(modelList)), modelList],
  ['a cut model', ModelList.load, cut(encodeModelList(modelList), 28), { models: modelList.models.slice(0, -1) }],
  ['a broken frame', loadMotion, encodeMotion(way(at(1, 0, 0), at(Number.NaN, 0, 0))), way(at(1, 0, 0), at(1, 0, 0))],
  ['a cut effect', FORMATS.effect.load, cut(encodeEffect(effect)), { ...effect, animations: [] }],
  ['cut particles', FORMATS['particle system'].load, cut(encodeParticles(particles)), { emitters: [new Emitter()] }],
  [
    'an endless count',
    ZoneChunkData.load,
    withEndlessBlock(encodeChunk(chunk), ZoneChunkData.BLOCK_TYPE.OBJECT),
    chunk,
  ],
  [
    'a broken placement',
    ZoneChunkData.load,
    encodeChunk({ ...chunk, objects: [{ ...object, ...nowhere }, object], warps: [{ ...object, ...nowhere }, object] }),
    { objects: [{ objectId: NO_MODEL }, object], warps: [object] },
  ],
  [
    'a broken bone',
    SkeletonData.load,
    encodeSkeleton({ ...skeleton, bones: [skeleton.bones[0], { ...skeleton.bones[1], ...nowhere }] }),
    { ...skeleton, bones: [skeleton.bones[0], { ...skeleton.bones[1], position: at(0, 0, 0) }] },
  ],
  [
    'a broken place of a part',
    ModelList.load,
    encodeModelList({ ...modelList, models: [{ parts: [{ meshIdx: 1, materialIdx: 0, ...nowhere }], effects: [] }] }),
    { models: [{ parts: [expect.toSatisfy((part) => part.meshIdx === 1 && !part.position)] }] },
  ],
  [
    'a broken place in an effect',
    FORMATS.effect.load,
    encodeEffect({ ...effect, particles: [{ ...effect.particles[0], ...nowhere }] }),
    { ...effect, particles: [] },
  ],
  [
    'a broken range',
    FORMATS['particle system'].load,
    encodeParticles({
      emitters: [
        { ...sparks, emitRate: noRange },
        { ...sparks, events: [{ ...sparks.events[0], time: noRange }, ...sparks.events] },
      ],
    }),
    { emitters: [{ ...sparks }] },
  ],
  ['a cut cell', loadTable, cut(encodeDataTable([['7', '125']])), ['7', '']],
  [
    'a broken quest script',
    QuestLogicData.load,
    new TextEncoder().encode(JSON.stringify([[{}], [trigger]])),
    { scripts: [{ triggers: [] }, { triggers: [{ name: 'reeds' }] }] },
  ],
])('%s costs only itself, and is told once', (name, load, file, sound) => {
  const files = serveFiles({ [name]: file });
  const loaded = vi.fn();
  // Forgets the warnings noted so far, so that only those of the two loads below are counted.
  vi.mocked(console.warn).mockClear();
  // Asks for the same path twice before anything is delivered, so both callers have to be answered
  // while the damage is told once.
  for (let i = 0; i < 2; i++) load(name, loaded, () => {});
  files.deliver();
  // Two calls, no more and no fewer. Fields that `sound` doesn't mention are passed over, but
  // lists must agree in length, so `animations: []` does demand an empty list.
  expect(loaded.mock.calls).toMatchObject([[sound], [sound]]);
  expect(vi.mocked(console.warn).mock.calls).toEqual([[expect.stringContaining(name)]]);
});
