/** Rows that come in several packets. Chunk 0 starts a new list; one that arrives without its chunk 0 is dropped. */
export class RowChunks<Row> {
  #rows: Row[] | null = null;

  /** The whole list, with its last chunk. */
  add({ chunk, last }: { chunk: number; last: boolean }, rows: Row[]): Row[] | undefined {
    if (chunk === 0) this.#rows = [];
    this.#rows?.push(...rows);
    if (!last || !this.#rows) return undefined;
    const whole = this.#rows;
    this.#rows = null;
    return whole;
  }
}
