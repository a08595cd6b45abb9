/*
 * Collects placed models for one chunk and turns them into model lists, lightmaps and the chunk's
 * own file. Callers place models first, then may reflect what stands there so far, and finally
 * write. Two lists per kind carry the state: the distinct models and their placements, tied
 * together by index. Those indices end up as the numbers in the written files, so the lists may
 * grow but must not be reordered. Mirror images are not baked; they borrow the light of the
 * placement they copy.
 */
import * as THREE from 'three';
import type { ZoneChunkData } from '#src/loaders/zones/ZoneChunkData';
import { encodeTexture } from '../../formats/textures/encodeTexture';
import { encodeChunk } from '../../formats/zones/encodeChunk';
import { encodeLightmap } from '../../formats/zones/encodeLightmap';
import { mapObject } from '../../formats/zones/mapObject';
import { LightBaker, type Lighting, type LitObject } from '../../landscaping/light/LightBaker';
import { type LitModel, withLights } from '../../landscaping/light/LitModel';
import { ModelMaker, type Piece, type WorldFiles } from '../../shapes/ModelMaker';
import type { Place } from '../../shapes/Place';

/** A zone's two lists of models, and the files that hold the light on them. */
const KINDS = {
  buildings: { list: 'LIST_CNST', light: 'BUILDINGLIGHTMAPDATA' },
  objects: { list: 'LIST_DECO', light: 'OBJECTLIGHTMAPDATA' },
} as const;

export type Kind = keyof typeof KINDS;

export interface Placement {
  at: Place;
  /** Radians to the left. */
  turn?: number;
  scale?: number;
}

interface Placed {
  model: number;
  matrix: THREE.Matrix4;
  /** Stands on its head under the water, lit like the one above. */
  mirrorOf?: number;
}

/** Puts models onto one chunk of a zone and lights them. Places are metres from the zone's root. */
export class ChunkMaker {
  readonly #files: WorldFiles;
  readonly #folder: string;
  readonly #chunk: string;
  readonly #models: Record<Kind, LitModel[]> = { buildings: [], objects: [] };
  /**
   * A placement's index here is its number in the lightmap and in the chunk's object list alike.
   */
  readonly #placed: Record<Kind, Placed[]> = { buildings: [], objects: [] };

  constructor(files: WorldFiles, folder: string, chunk: string) {
    this.#files = files;
    this.#folder = folder;
    this.#chunk = chunk;
  }

  place(kind: Kind, model: LitModel, { at, turn = 0, scale = 1 }: Placement): this {
    const rotation = new THREE.Quaternion().setFromAxisAngle(new THREE.Vector3(0, 0, 1), turn);
    const matrix = new THREE.Matrix4().compose(
      new THREE.Vector3(...at),
      rotation,
      new THREE.Vector3().setScalar(scale),
    );
    const models = this.#models[kind];
    // Models are compared by identity. Passing the same array again reuses its number, while an
    // equal but newly built array becomes another model in the list.
    if (!models.includes(model)) models.push(model);
    this.#placed[kind].push({ model: models.indexOf(model), matrix });
    return this;
  }

  /** Shows everything so far upside down below a still surface. */
  reflect(waterLevel: number): this {
    // The scaling acts first and the shift second, so z becomes 2 * waterLevel - z: with water at
    // 52, a point at 56 lands at 48.
    const mirror = new THREE.Matrix4().makeTranslation(0, 0, 2 * waterLevel).scale(new THREE.Vector3(1, 1, -1));
    for (const placed of Object.values(this.#placed)) {
      // The images are complete before they are appended, so the index in this pass is still that
      // of the original, and the loop does not run into its own additions.
      const images = placed.map(({ model, matrix }, mirrorOf) => ({
        model,
        matrix: mirror.clone().multiply(matrix),
        mirrorOf,
      }));
      placed.push(...images);
    }
    return this;
  }

  write(lighting: Lighting, more: Partial<ZoneChunkData> = {}): void {
    // Both kinds go into one baker before either is baked, so buildings and objects are lit as one
    // scene.
    const lit = { buildings: this.#litObjects('buildings'), objects: this.#litObjects('objects') };
    const baker = new LightBaker(lighting, [...lit.buildings, ...lit.objects]);
    const chunk: Partial<ZoneChunkData> = { ...more };
    for (const kind of Object.keys(KINDS) as Kind[]) {
      const { list, light } = KINDS[kind];
      const maker = new ModelMaker(this.#files, this.#folder);
      this.#models[kind].forEach((model, number) => {
        maker.model(
          number,
          withLights(model).map(({ shape, ...piece }) => ({ ...piece, shape: () => shape })),
        );
      });
      maker.write(`${this.#folder}/${list}.QSC`);

      const folder = `${this.#folder}/${this.#chunk}/LIGHTMAP/`;
      const baked = baker.bake(lit[kind], (picture) => `${kind.toUpperCase()}${picture}.DDS`);
      const { objects, textures } = baked.light;
      this.#placed[kind].forEach(({ mirrorOf }, place) => {
        // Must happen before the lightmap is encoded, since the baker was given no mirror images
        // and has no entry for them.
        if (mirrorOf !== undefined) objects.set(place, objects.get(mirrorOf)!);
      });
      this.#files.set(`${folder}${light}.LIT`, encodeLightmap(baked.light));
      baked.pictures.forEach((picture, i) => {
        this.#files.set(folder + textures[i], encodeTexture(picture, 'RGB', { mipmaps: false }));
      });
      // Replaces a list of the same kind that came in through more.
      chunk[kind] = this.#placed[kind].map(({ model, matrix }) => mapObject(model, matrix));
    }
    this.#files.set(`${this.#folder}/${this.#chunk}.IFO`, encodeChunk(chunk));
  }

  #litObjects(kind: Kind): LitObject[] {
    return this.#placed[kind].flatMap(({ model, matrix, mirrorOf }, place) => {
      // Leaving an image out does not shift the others: place is still the index in the full list.
      if (mirrorOf !== undefined) return [];
      // The part numbers follow the order of withLights, which write uses for the model list too,
      // so light and part find each other.
      const parts = withLights(this.#models[kind][model]).map((piece, number) => ({
        number,
        name: piece.name,
        shape: piece.shape,
        matrix: matrix.clone().multiply(partMatrix(piece)),
      }));
      return [{ place, parts }];
    });
  }
}

function partMatrix({ position, rotation, scale }: Omit<Piece, 'shape'>): THREE.Matrix4 {
  // A part without a transform gets the identity and stays where its model is.
  return new THREE.Matrix4().compose(
    position ?? new THREE.Vector3(),
    rotation ?? new THREE.Quaternion(),
    scale ?? new THREE.Vector3(1, 1, 1),
  );
}
