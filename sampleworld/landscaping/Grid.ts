type Field = (x: number, y: number) => number;

/** Works a slow function out at the corners of a square grid once, and fills in between. Beyond it, it asks another one. */
export class Grid {
  readonly #beyond: Field;
  readonly #start: number;
  readonly #step: number;
  readonly #side: number;
  readonly #values: Float32Array;

  /** Covers a square around the root, `reach` metres to each side. */
  constructor(reach: number, step: number, work: Field, beyond = work) {
    this.#beyond = beyond;
    this.#start = -reach;
    this.#step = step;
    this.#side = Math.ceil((2 * reach) / step) + 2;
    this.#values = Float32Array.from({ length: this.#side ** 2 }, (_, i) =>
      work(this.#start + (i % this.#side) * step, this.#start + Math.floor(i / this.#side) * step),
    );
  }

  at(x: number, y: number): number {
    const side = this.#side;
    const column = (x - this.#start) / this.#step;
    const row = (y - this.#start) / this.#step;
    if (column < 0 || row < 0 || column >= side - 1 || row >= side - 1) return this.#beyond(x, y);
    const i = Math.floor(column);
    const j = Math.floor(row);
    const at = j * side + i;
    const values = this.#values;
    const first = values[at] + (values[at + 1] - values[at]) * (column - i);
    const second = values[at + side] + (values[at + side + 1] - values[at + side]) * (column - i);
    return first + (second - first) * (row - j);
  }
}
