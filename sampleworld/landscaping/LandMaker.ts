/*
 * Collects what stands in a zone, then turns it into the zone's files. The calls that plant,
 * build, hang, light and put only remember things and answer the maker, so that they can be
 * chained; `write` comes once, after them all. It gathers the triangles that throw shadows, makes
 * the models while filling a list of objects for each chunk, and then writes surface, light and
 * lists chunk by chunk. Numbers of models and places in a chunk's list tie these files together,
 * so neither may change on the way.
 */
import * as THREE from 'three';
import { QQ_SCALE_OUT } from '#src/constants/units';
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import type { LightmapObject } from '#src/loaders/zones/LightmapData';
import type { MapObject, ZoneChunkData } from '#src/loaders/zones/ZoneChunkData';
import type { ZoneTile } from '#src/loaders/zones/ZoneData';
import { BLOCK_SIZE, BLOCKS, CENTRE_CHUNK, CHUNK_HALF_SIZE, CHUNK_SIZE, SAMPLES, SQUARE_SIZE } from '#src/maps/const';
import type { MeshSource } from '../formats/models/encodeMesh';
import { encodeTexture, type Pixels } from '../formats/textures/encodeTexture';
import { encodeChunk } from '../formats/zones/encodeChunk';
import { encodeHeightmap } from '../formats/zones/encodeHeightmap';
import { encodeLightmap } from '../formats/zones/encodeLightmap';
import { encodeTilemap } from '../formats/zones/encodeTilemap';
import { encodeZone } from '../formats/zones/encodeZone';
import { mapObject } from '../formats/zones/mapObject';
import { ModelMaker, type Piece, type WorldFiles } from '../shapes/ModelMaker';
import type { Place } from '../shapes/Place';
import type { Shape } from '../shapes/Shape';
import { GROUND_PICTURES, groundPath, tileFor } from './ground/groundTiles';
import { paintChunk } from './ground/paintChunk';
import { paintMap } from './ground/paintMap';
import { LEAVES_PATH } from './ground/writeGround';
import type { Land } from './Land';
import { Daylight } from './light/Daylight';
import { type Lamp, LightBaker, type Lighting, type LitObject } from './light/LightBaker';
import { type LitModel, SHINING, withLights } from './light/LitModel';
import { StillSurface } from './light/StillSurface';
import { mapPath } from './mapPath';
import { Outland } from './Outland';
import { Outskirts } from './Outskirts';
import { Greenery, type Layer, type Plant } from './plants/Greenery';
import { Terrain } from './Terrain';
import {
  glints,
  glintsAround,
  openColour,
  openWater,
  paintOpenWater,
  paintWater,
  passingInto,
  waterSheet,
} from './water';

/**
 * How a plant's layer becomes a piece of a model. Only `solid` stops anybody; `meadow` is drawn
 * from both sides, so its blades don't vanish from behind.
 */
const LAYER_PARTS: Readonly<Record<Layer, Omit<Piece, 'name' | 'shape'>>> = {
  leaves: { collisionMode: COLLISION_MODE.NONE, material: { texturePath: LEAVES_PATH } },
  solid: { collisionMode: COLLISION_MODE.POLYGON | COLLISION_MODE.NOT_MOVEABLE },
  soft: { collisionMode: COLLISION_MODE.NONE },
  meadow: { collisionMode: COLLISION_MODE.NONE, material: { twoSided: true } },
};

export interface Stance {
  /** Radians to the left. */
  turn?: number;
  scale?: number;
  /** Metres above the ground. */
  lift?: number;
  /** Brighter or darker than its kind. */
  tone?: number;
}

/**
 * `model` is a place in `#models`, and `write` gives the model that same number in the list of
 * constructions.
 */
interface Building {
  model: number;
  matrix: THREE.Matrix4;
}

const LAMPLIGHT = [0.85, 0.52, 0.18] as const;

const UP = new THREE.Vector3(0, 0, 1);

/** Lays out a zone of any size: its ground, what grows on it, and what people have built. Metres from its root. */
export class LandMaker {
  readonly terrain: Terrain;
  readonly #files: WorldFiles;
  readonly #land: Land;
  readonly #folder: string;
  readonly #outland: Outland;
  readonly #greenery = new Greenery();
  /**
   * Shared with `#lighting`, which holds this very array: lamps added after the constructor still
   * reach the bakers. Push to it, but never replace it.
   */
  readonly #lamps: Lamp[] = [];
  /** How many parts of a decoration's model have light of their own; what has none is lit like people are. */
  readonly #litParts = new Map<number, number>();
  /** By chunk, the decoration with a light of its own. */
  readonly #outskirts = new Map<string, number>();
  /**
   * Kept until `write`, as their models get their numbers only after the plants' models have
   * theirs.
   */
  readonly #hung: { piece: Piece; matrix: THREE.Matrix4 }[] = [];
  readonly #lighting: Lighting;
  readonly #models: LitModel[] = [];
  readonly #buildings = new Map<string, Building[]>();
  /**
   * By chunk, the lists that go into its file besides objects and buildings. `put` fills them, and
   * `#writeWater` adds its planes to the same entries.
   */
  readonly #more = new Map<string, Partial<ZoneChunkData>>();

  constructor(files: WorldFiles, land: Land) {
    this.#files = files;
    this.#land = land;
    this.#lighting = { ...land.lighting, lamps: this.#lamps };
    this.#folder = `3DDATA/MAPS/${land.folder}`;
    this.terrain = new Terrain(land);
    this.#outland = new Outland(land, this.terrain);
  }

  /**
   * Inside the zone, a plant stands on the terrain at its very place. Outside, it stands on the
   * lowest of five spots, the middle and the corners of a square as broad as the plant, so that
   * its foot isn't seen hanging over a slope. A plant without a breadth counts as 0.3, times its
   * scale.
   */
  plant(plant: Plant, x: number, y: number, { turn = 0, scale = 1, lift = 0, tone = 0 }: Stance = {}): this {
    const { west, east, south, north } = this.terrain;
    const isInside = x >= west && x <= east && y >= south && y <= north;
    const ground = isInside
      ? this.terrain.heightAt(x, y)
      : this.#outland.lowestAround(x, y, (plant.breadth ?? 0.3) * scale);
    this.#greenery.add(plant, stand([x, y, ground + lift], turn, scale), tone);
    return this;
  }

  /** Something solid, lit like the land around it. */
  prop(shape: Shape, x: number, y: number, stance?: Stance): this {
    return this.plant({ solid: shape }, x, y, stance);
  }

  /** A building has light of its own, finer than that of the land. */
  build(model: LitModel, at: Place, turn = 0, scale = 1): this {
    // Models are compared by identity. Pass the same object for each house of a kind, or every
    // copy becomes a model of its own.
    if (!this.#models.includes(model)) this.#models.push(model);
    // Unlike hung pieces, a building isn't moved to a chunk at the edge: it has to stand inside
    // the zone, as only the zone's chunks are written.
    const chunk = chunkAt(at[0], at[1]);
    const buildings = this.#buildings.get(chunk) ?? [];
    this.#buildings.set(chunk, buildings);
    buildings.push({ model: this.#models.indexOf(model), matrix: stand(at, turn, scale) });
    return this;
  }

  /** A light that burns by day and by night, and so is a weak one. */
  lamp([x, y, z]: Place, reach: number, light: Lamp['light'] = LAMPLIGHT): this {
    this.#lamps.push({ at: new THREE.Vector3(x, y, z), light, reach });
    return this;
  }

  /** Something with a texture of its own. */
  hang(piece: Piece, at: Place, turn = 0): this {
    this.#hung.push({ piece, matrix: stand(at, turn, 1) });
    return this;
  }

  /** Smoke, fire, fireflies: effects of the world's own. */
  effect(name: string, x: number, y: number, z: number): this {
    return this.put('effects', { filePath: `3DDATA/EFFECT/${name}.EFT`, position: new THREE.Vector3(x, y, z) });
  }

  /** Anything else that a chunk may list, where it stands. */
  put<Kind extends 'animations' | 'effects' | 'events' | 'warps'>(
    kind: Kind,
    object: Omit<ZoneChunkData[Kind][number], keyof MapObject> & Partial<MapObject> & Pick<MapObject, 'position'>,
  ): this {
    // The place decides the chunk, without any pull to the edge, so it must lie inside the zone.
    const chunk = chunkAt(object.position.x, object.position.y);
    const lists = this.#more.get(chunk) ?? {};
    this.#more.set(chunk, lists);
    const list = (lists[kind] ??= []) as object[];
    // The blank map object fills in what the caller left out; whatever the caller gives comes last
    // and wins.
    list.push({ ...mapObject(0, new THREE.Matrix4()), ...object });
    return this;
  }

  /**
   * The order matters: every triangle is in the daylight before anything is lit by it, all objects
   * are in their lists before the chunks are written, and the zone's file waits for the tiles of
   * all chunks.
   */
  write(): void {
    const { terrain } = this;
    const greens = this.#greenery.triangles();
    const buildings = this.#triangles();
    // The box reaches 30 metres beyond the zone on each side, and from 20 metres below the root's
    // height to 90 above it.
    const low = new THREE.Vector3(terrain.west - 30, terrain.south - 30, -20);
    const high = new THREE.Vector3(terrain.east + 30, terrain.north + 30, 90);
    const daylight = new Daylight(this.#lighting, { min: low, max: high });
    // Hung pieces, water and the outland are not among these, so they throw no shadows here.
    for (const triangles of [terrain.triangles(), greens, buildings]) daylight.add(triangles);

    const decoration = new ModelMaker(this.#files, this.#folder);
    // Goes first, because the plants take the numbers from 0 up by themselves, while everything
    // after them uses the number that `add` answers.
    const objects = this.#writeGreenery(decoration, daylight);
    const place = (chunk: string, pieces: Piece[], matrix = new THREE.Matrix4()) => {
      const number = decoration.add(pieces);
      // Only a count is kept, and `#writeObjects` lights the parts from 0 up to it. With two lit
      // pieces, these are parts 0 and 1, so a piece without a lightmap must come after those that
      // have one.
      this.#litParts.set(number, pieces.filter(({ useLightmap }) => useLightmap !== false).length);
      objects.set(chunk, [...(objects.get(chunk) ?? []), mapObject(number, matrix)]);
    };
    // Elements 12 and 13 of a matrix are the x and y that it moves things to.
    for (const { piece, matrix } of this.#hung) {
      place(this.#chunkNear(matrix.elements[12], matrix.elements[13]), [piece], matrix);
    }
    if (!this.#land.underground) this.#writeOutland(decoration, objects, daylight);
    this.#writeWater(place);
    decoration.write(`${this.#folder}/LIST_DECO.QSC`);

    const construction = new ModelMaker(this.#files, this.#folder);
    // The part numbers come from the order in which `withLights` answers. `#writeObjects` calls it
    // again for the light data and relies on the same order.
    this.#models.forEach((model, number) => {
      construction.model(
        number,
        withLights(model).map(({ shape, ...piece }) => ({ ...piece, shape: () => shape })),
      );
    });
    construction.write(`${this.#folder}/LIST_CNST.QSC`);

    // One list for the whole zone: each chunk adds the tiles that are new and refers to the others
    // by their number.
    const tiles: ZoneTile[] = [];
    for (const { chunk, west, north } of this.#chunks()) {
      this.#writeSurface(chunk, west, north, tiles);
      const ground = paintChunk({ land: this.#land, lighting: this.#lighting, terrain, daylight }, west, north);
      this.#files.set(`${this.#folder}/${chunk}/${chunk}_PLANELIGHTINGMAP.DDS`, encodeTexture(ground, 'RGB'));
      this.#writeObjects(chunk, objects.get(chunk) ?? [], daylight);
    }
    this.#writeZone(tiles);
    const map = paintMap({ land: this.#land, terrain, daylight }, this.#standing());
    this.#files.set(mapPath(this.#land.folder), encodeTexture(map, 'RGB', { mipmaps: false }));
  }

  *#standing() {
    yield* this.#greenery.standing();
    // From above one sees a cave's floor, not its roof.
    if (this.#land.underground) return;
    for (const { model, matrix } of [...this.#buildings.values()].flat()) {
      for (const { shape } of this.#models[model]) yield { shape, matrix };
    }
  }

  /**
   * The buildings' corners where they stand in the zone, three numbers for each, in the order of
   * the faces. One vector serves for all of them, as its numbers are copied out before the next
   * corner.
   */
  #triangles(): Float32Array {
    const corners: number[] = [];
    const place = new THREE.Vector3();
    for (const { model, matrix } of [...this.#buildings.values()].flat()) {
      for (const { shape } of this.#models[model]) {
        for (const index of shape.faces) {
          place.copy(shape.corners[index].place).applyMatrix4(matrix);
          corners.push(place.x, place.y, place.z);
        }
      }
    }
    return Float32Array.from(corners);
  }

  /** Answers the plants' objects by their chunk. */
  #writeGreenery(decoration: ModelMaker, daylight: Daylight): Map<string, MapObject[]> {
    const objects = new Map<string, MapObject[]>();
    // The place in the merged list becomes the model's number. Its object stands at height 0,
    // unturned and at full size, so the mesh itself has to hold the plants' heights, turns and
    // scales.
    this.#greenery.merge(daylight).forEach(({ x, y, parts }, number) => {
      const pieces = parts.map(({ layer, shines, mesh }, part): Piece => {
        const { collisionMode, material } = LAYER_PARTS[layer];
        const name = `GREEN${number}_${part}`;
        const shape = () => new StillSurface(mesh);
        // `SHINING` is spread last, so it overrides the layer's own material where both set the
        // same thing.
        return { name, shape, collisionMode, material: shines ? { ...material, ...SHINING } : material };
      });
      decoration.model(number, pieces);
      this.#litParts.set(number, pieces.length);
      const chunk = this.#chunkNear(x, y);
      objects.set(chunk, [...(objects.get(chunk) ?? []), mapObject(number, stand([x, y, 0], 0, 1))]);
    });
    return objects;
  }

  /** Shown with every chunk, as nobody knows which one will be there. */
  #writeOutland(decoration: ModelMaker, objects: Map<string, MapObject[]>, daylight: Daylight): void {
    const texturePath = `${this.#folder}/OUTLAND.DDS`;
    // Without smaller levels, which weak devices would show instead: then the outskirts would end in another colour.
    this.#files.set(texturePath, encodeTexture(this.#outland.picture, 'RGB', { mipmaps: false }));
    const mesh = this.#outland.mesh(daylight);
    const shape = () => new StillSurface(mesh);
    const number = decoration.add([
      { name: 'OUTLAND', shape, collisionMode: COLLISION_MODE.NONE, material: { texturePath } },
    ]);
    this.#litParts.set(number, 1);
    // Each copy lies 5 centimetres below the one before, so that no two share a height.
    // Willowmere's nine chunks take them from 0 down to 0.4 metres.
    let depth = 0;
    for (const { chunk } of this.#chunks()) {
      // The highest one is drawn first, and hides the others.
      const outland = mapObject(number, stand([0, 0, -0.05 * depth++], 0, 1));
      objects.set(chunk, [...(objects.get(chunk) ?? []), outland]);
    }
    this.#writeOutskirts(decoration, objects, daylight);
  }

  /** Each with the chunk that it begins at, from where it is seen. */
  #writeOutskirts(decoration: ModelMaker, objects: Map<string, MapObject[]>, daylight: Daylight): void {
    const edge = this.#outland.edge();
    // Pairs each point of the edge with the next; the remainder leads from the last one back to
    // the first and closes the ring.
    const stretches = edge.map((from, i) => [from, edge[(i + 1) % edge.length]] as const);
    for (const { chunk } of this.#chunks()) {
      // The middle of a stretch decides, since its ends may lie just where two chunks meet and
      // would fit either.
      const those = stretches.filter(([a, b]) => this.#chunkNear((a.x + b.x) / 2, (a.y + b.y) / 2) === chunk);
      // A chunk in the zone's interior, like the middle one of three by three, has no edge and
      // needs no outskirts.
      if (those.length === 0) continue;
      const outskirts = new Outskirts(this.#land, this.#outland, those);
      // One picture serves the whole piece: that of the ground where its first stretch begins.
      const texturePath = groundPath(GROUND_PICTURES[this.#land.groundAt(those[0][0].x, those[0][0].y)]);
      const shape = () => new StillSurface(outskirts.mesh());
      const number = decoration.add([
        { name: `OUTSKIRTS${chunk}`, shape, collisionMode: COLLISION_MODE.NONE, material: { texturePath } },
      ]);
      this.#litParts.set(number, 1);
      // Tells `#writeObjects` which object takes its light from `OUTSKIRTS.DDS` instead of the
      // shared mixtures.
      this.#outskirts.set(chunk, number);
      objects.set(chunk, [...(objects.get(chunk) ?? []), mapObject(number, new THREE.Matrix4())]);
      const picture = encodeTexture(outskirts.paint(daylight), 'RGB', { mipmaps: false });
      this.#files.set(`${this.#folder}/${chunk}/LIGHTMAP/OUTSKIRTS.DDS`, picture);
    }
  }

  #writeWater(place: (chunk: string, pieces: Piece[]) => void): void {
    const { water, underground } = this.#land;
    if (!water) return;
    const { height } = water;
    const open = openColour(water.paintAt, this.terrain);
    // In the open, the zone's water has to blend into the single colour of the water around it. A
    // cave has no such surroundings and keeps its own paint.
    const paintAt = underground ? water.paintAt : passingInto(open, water.paintAt, this.terrain, height);
    const lay = (chunk: string, picture: Pixels, mesh: MeshSource, planes: ZoneChunkData['waterPlanes']) => {
      // The count of files makes the name unique: if there are 40, this is `WATER40`, and storing
      // its texture raises the count before the next sheet is named.
      const name = `WATER${this.#files.size}`;
      const texturePath = `${this.#folder}/${name}.DDS`;
      this.#files.set(texturePath, encodeTexture(picture, 'RGBA', { mipmaps: false }));
      // Water is see-through, so it leaves the depth buffer alone and doesn't hide what is drawn
      // behind it later.
      const material = { texturePath, alphaEnabled: true, twoSided: true, depthWriteEnabled: false };
      place(chunk, [{ name, shape: () => new StillSurface(mesh), collisionMode: COLLISION_MODE.NONE, material }]);
      const lists = this.#more.get(chunk) ?? {};
      this.#more.set(chunk, lists);
      lists.waterSize = 16;
      // Appended, not replaced: the middle chunk may have a sheet of its own and gets the open
      // water's planes as well.
      lists.waterPlanes = [...(lists.waterPlanes ?? []), ...planes];
    };
    for (const { chunk, west, north } of this.#chunks()) {
      if (!this.#isWet(west, north, height)) continue;
      const square = { west, north, east: west + CHUNK_SIZE, south: north - CHUNK_SIZE };
      lay(chunk, paintWater(paintAt, west, north), waterSheet(square, height), [glints(square, height)]);
    }
    if (underground) return;
    // Beyond the zone everything hangs on its middle, which is hardly ever out of sight.
    const { west, east, south, north } = this.terrain;
    const colour = paintOpenWater(open);
    const around = openWater(this.terrain, height);
    // With an even number of chunks, the middle lies on a border between two; one metre aside, the
    // point is clearly within a chunk.
    lay(chunkAt((west + east) / 2 - 1, (south + north) / 2 - 1), colour, around, glintsAround(this.terrain, height));
  }

  /**
   * Samples the ground every 5 metres, from 0 to 160 off the northwest corner, both ends included.
   * Ground exactly as high as the water counts as dry.
   */
  #isWet(west: number, north: number, water: number): boolean {
    for (let i = 0; i < 33 * 33; i++) {
      const [x, y] = [(i % 33) * 5, Math.floor(i / 33) * 5];
      if (this.terrain.heightAt(west + x, north - y) < water) return true;
    }
    return false;
  }

  /**
   * Goes from west to east, and within each column from north to south. The centre chunk has the
   * root in its middle, so its west edge is at minus half a chunk and its north edge at plus half;
   * `chunkAt` is the way back.
   */
  *#chunks() {
    const { chunks } = this.#land;
    for (let x = chunks.west; x <= chunks.east; x++) {
      for (let y = chunks.north; y <= chunks.south; y++) {
        const west = (x - CENTRE_CHUNK) * CHUNK_SIZE - CHUNK_HALF_SIZE;
        const north = (CENTRE_CHUNK - y) * CHUNK_SIZE + CHUNK_HALF_SIZE;
        yield { chunk: `${x}_${y}`, x, y, west, north };
      }
    }
  }

  /** What lies outside belongs to the chunk at the edge. */
  #chunkNear(x: number, y: number): string {
    const { west, east, south, north } = this.terrain;
    // Stays a metre within the limits, because a point exactly on the east or north edge already
    // counts as the next chunk, which isn't part of the zone.
    const inside = (value: number, low: number, high: number) => Math.min(high - 1, Math.max(low + 1, value));
    return chunkAt(inside(x, west, east), inside(y, south, north));
  }

  /**
   * Writes a chunk's light and its list of things. The light data finds an object by its place in
   * the list, so `greens` and the buildings must be listed below in the very order in which they
   * are numbered here.
   */
  #writeObjects(chunk: string, greens: MapObject[], daylight: Daylight): void {
    const folder = `${this.#folder}/${chunk}/LIGHTMAP/`;
    // One object fills the whole picture, so all the parts share it. What tells them apart is
    // their second set of texture coordinates, which picks a mixture of sun and sky.
    const cell = { name: '', filePath: '', lightmapIndex: 0, pixelsPerObject: 32, objectsPerRow: 1, objectIndex: 0 };
    const outskirts = this.#outskirts.get(chunk);
    const objects = new Map<number, LightmapObject>(
      greens.map(({ objectId }, place) => {
        const count = this.#litParts.get(objectId) ?? 0;
        const light = { ...cell, lightmapIndex: objectId === outskirts ? 1 : 0 };
        return [place, { parts: new Map(Array.from({ length: count }, (_, number) => [number, light])) }];
      }),
    );
    // The order fits `lightmapIndex` above: 0 is the mixtures, 1 the outskirts.
    const textures = outskirts === undefined ? ['MIXTURES.DDS'] : ['MIXTURES.DDS', 'OUTSKIRTS.DDS'];
    this.#files.set(`${folder}OBJECTLIGHTMAPDATA.LIT`, encodeLightmap({ objects, textures }));
    this.#files.set(`${folder}MIXTURES.DDS`, encodeTexture(daylight.paintMixtures(), 'RGB', { mipmaps: false }));

    const buildings = this.#buildings.get(chunk) ?? [];
    // A part with a position of its own is moved within the building first, and then along with
    // it. The matrix is cloned, as `multiply` would change the one that all parts share.
    const lit: LitObject[] = buildings.map(({ model, matrix }, place) => ({
      place,
      parts: withLights(this.#models[model]).map(({ name, shape, position }, number) => ({
        number,
        name,
        shape,
        matrix: position ? matrix.clone().multiply(new THREE.Matrix4().setPosition(position)) : matrix,
      })),
    }));
    const baker = new LightBaker(this.#lighting, lit);
    const pictures = baker.bake(lit, (picture) => `BUILDINGS${picture}.DDS`);
    this.#files.set(`${folder}BUILDINGLIGHTMAPDATA.LIT`, encodeLightmap(pictures.light));
    // Pictures and texture names run in parallel, so each picture is stored under the name that
    // the light data uses for it.
    pictures.pictures.forEach((picture, i) => {
      this.#files.set(folder + pictures.light.textures[i], encodeTexture(picture, 'RGB', { mipmaps: false }));
    });
    // `#more` must be complete by now, with the water's planes in it. Objects and buildings come
    // after the spread, so nothing in there can replace them.
    const info: Partial<ZoneChunkData> = {
      ...this.#more.get(chunk),
      objects: greens,
      buildings: buildings.map(({ model, matrix }) => mapObject(model, matrix)),
    };
    this.#files.set(`${this.#folder}/${chunk}.IFO`, encodeChunk(info));
  }

  /** Heights and tiles, the northernmost row first. */
  #writeSurface(chunk: string, west: number, north: number, tiles: ZoneTile[]): void {
    // Taken off the land and called on its own, so a land's `groundAt` must not use `this`.
    const { groundAt } = this.#land;
    const map = Array.from({ length: SAMPLES * SAMPLES }, (_, i) => {
      const [column, row] = [i % SAMPLES, Math.floor(i / SAMPLES)];
      return this.terrain.heightAt(west + column * SQUARE_SIZE, north - row * SQUARE_SIZE) * QQ_SCALE_OUT;
    });
    const heights = { width: SAMPLES, height: SAMPLES, gridCount: 4, patchSize: SQUARE_SIZE * QQ_SCALE_OUT, map };
    this.#files.set(`${this.#folder}/${chunk}.HIM`, encodeHeightmap(heights));

    const blocks = Array.from({ length: BLOCKS * BLOCKS }, (_, i) => {
      // The block's southwest corner, hence the 1 added to the row: the first block begins one
      // `BLOCK_SIZE` south of the chunk's north edge. The four grounds then go in as southwest,
      // southeast, northwest and northeast.
      const [x, y] = [west + (i % BLOCKS) * BLOCK_SIZE, north - (Math.floor(i / BLOCKS) + 1) * BLOCK_SIZE];
      const tile = tileFor([
        groundAt(x, y),
        groundAt(x + BLOCK_SIZE, y),
        groundAt(x, y + BLOCK_SIZE),
        groundAt(x + BLOCK_SIZE, y + BLOCK_SIZE),
      ]);
      const text = JSON.stringify(tile);
      // Tiles are fresh objects each time, so their text is compared. A new one gets the last
      // place: `push` answers the new length, so the third tile gets number 2. Tiles are only ever
      // appended, and numbers already given stay valid.
      const known = tiles.findIndex((other) => JSON.stringify(other) === text);
      return { brush: 0, index: 0, set: 0, number: known >= 0 ? known : tiles.push(tile) - 1 };
    });
    this.#files.set(`${this.#folder}/${chunk}.TIL`, encodeTilemap({ width: BLOCKS, height: BLOCKS, map: blocks }));
  }

  /**
   * Has to follow the last `#writeSurface`, as the tiles are complete only then. Whoever enters
   * starts at the root, on the ground.
   */
  #writeZone(tiles: ZoneTile[]): void {
    const { folder, name, underground = false, chunks } = this.#land;
    this.#files.set(
      `${this.#folder}/${folder}.QON`,
      encodeZone({
        name,
        type: 0,
        width: 64,
        height: 64,
        gridCount: 4,
        gridSize: SQUARE_SIZE * QQ_SCALE_OUT,
        startX: chunks.west,
        startY: chunks.north,
        underground,
        backgroundMusicPath: '',
        skyPath: '',
        textures: GROUND_PICTURES.map(groundPath),
        tiles,
        spawns: [{ name: 'start', position: new THREE.Vector3(0, 0, this.terrain.heightAt(0, 0)) }],
      }),
    );
  }
}

/**
 * A border belongs to the chunk on its east or north side: at x = `CHUNK_HALF_SIZE` the column is
 * already 1, at minus that it is still 0. Rows are subtracted, because chunk numbers grow to the
 * south while y grows to the north.
 */
function chunkAt(x: number, y: number): string {
  const [column, row] = [x, y].map((value) => Math.floor((value + CHUNK_HALF_SIZE) / CHUNK_SIZE));
  return `${CENTRE_CHUNK + column}_${CENTRE_CHUNK - row}`;
}

/**
 * Scales first, then turns around the upright axis, then moves, so neither scale nor turn shifts
 * the place. A positive turn goes to the left, seen from above.
 */
function stand(at: Place, turn: number, scale: number): THREE.Matrix4 {
  const rotation = new THREE.Quaternion().setFromAxisAngle(UP, turn);
  return new THREE.Matrix4().compose(new THREE.Vector3(...at), rotation, new THREE.Vector3().setScalar(scale));
}
