import type { Model, ModelEffect, ModelMaterial, ModelPart } from '#src/loaders/models/ModelList';
import { encodeMesh } from '../formats/models/encodeMesh';
import { encodeModelList, PLAIN_MATERIAL } from '../formats/models/encodeModelList';
import { PAINT_BOX_PATH } from '../pictures/paintBox';
import type { Shape } from './Shape';

/** Files of the sample world by their path below the data folder. */
export type WorldFiles = Map<string, Uint8Array>;

export interface Piece extends Omit<ModelPart, 'meshIdx' | 'materialIdx'> {
  /** Names the mesh's file; a known name stands for the mesh that was made under it. */
  name: string;
  shape: () => Shape;
  material?: Partial<ModelMaterial>;
}

const PAINTED: ModelMaterial = { ...PLAIN_MATERIAL, texturePath: PAINT_BOX_PATH };

/** Puts shapes together into the models of one list, and writes each mesh once. */
export class ModelMaker {
  readonly #files: WorldFiles;
  readonly #folder: string;
  readonly #meshes: string[] = [];
  readonly #materials: ModelMaterial[] = [];
  readonly #effects: string[] = [];
  readonly #models: (Model | null)[] = [];

  /** Meshes go into the folder. */
  constructor(files: WorldFiles, folder: string) {
    this.#files = files;
    this.#folder = folder;
  }

  model(
    number: number,
    pieces: readonly Piece[],
    effects: readonly (Omit<ModelEffect, 'effectIdx'> & { path: string })[] = [],
  ): this {
    while (this.#models.length <= number) this.#models.push(null);
    this.#models[number] = {
      parts: pieces.map(({ name, shape, material = {}, ...rest }) => ({
        meshIdx: this.#mesh(name, shape),
        materialIdx: placeOf(this.#materials, { ...PAINTED, ...material }),
        ...rest,
      })),
      effects: effects.map(({ path, ...rest }) => ({ effectIdx: placeOf(this.#effects, path), ...rest })),
    };
    return this;
  }

  /** Puts a model behind the last one, and answers its number. */
  add(pieces: readonly Piece[]): number {
    this.model(this.#models.length, pieces);
    return this.#models.length - 1;
  }

  write(listPath: string): void {
    const list = { meshes: this.#meshes, materials: this.#materials, effects: this.#effects, models: this.#models };
    this.#files.set(listPath, encodeModelList(list));
  }

  #mesh(name: string, shape: () => Shape): number {
    const path = `${this.#folder}/${name}.QMS`;
    const known = this.#meshes.indexOf(path);
    if (known >= 0) return known;
    if (!this.#files.has(path)) this.#files.set(path, encodeMesh(shape().toMesh()));
    return this.#meshes.push(path) - 1;
  }
}

/** The place of an equal value in the list, which gets it if it has none. */
function placeOf<T>(list: T[], value: T): number {
  const text = JSON.stringify(value);
  const known = list.findIndex((each) => JSON.stringify(each) === text);
  return known >= 0 ? known : list.push(value) - 1;
}
