import type { Pixels } from '../formats/textures/encodeTexture';
import type { Paint } from '../palette';
import type { Picture } from './painting/layers';

/** Takes a picture of a model, so many pixels square, on a clear ground. */
export type Photo = (size: number) => Pixels;

/** The colour behind a picture, and the picture. */
export type Icon = readonly [backdrop: Paint, picture: Picture | Photo];

/** Pictures by the names of their things. The data tables ask it for numbers, and the sheets are painted from it. */
export class IconTable {
  /** By icon number. */
  readonly cells: ReadonlyMap<number, Icon>;
  readonly #numbers: ReadonlyMap<string, number>;
  readonly #first: number;

  /** Cells are dealt in the order of the lines. `plain` takes the first, and shows for whatever has no line. */
  constructor(first: number, plain: Icon, byName: Readonly<Record<string, Icon>>) {
    this.#first = first;
    this.cells = new Map([plain, ...Object.values(byName)].map((icon, i) => [first + i, icon]));
    this.#numbers = new Map(Object.keys(byName).map((name, i) => [name, first + 1 + i]));
  }

  has(name: string): boolean {
    return this.#numbers.has(name);
  }

  numberOf(name: string): number {
    return this.#numbers.get(name) ?? this.#first;
  }
}
