export type Pen = CanvasRenderingContext2D;

/** Compared one by one, so they say all that decides about the picture. */
type Argument = string | number | object;
type Draw<A extends Argument[]> = (pen: Pen, ...args: A) => void;

interface Call {
  draw: unknown;
  args: readonly Argument[];
  run(pen: Pen): void;
}

/**
 * What a plate shows: the calls that draw it. Events come by the hundred in a fight; a plate that would look the same
 * as before need be neither painted nor sent to the graphics card.
 */
export class Sketch {
  /** Of the plate. */
  readonly width: number;
  readonly #calls: Call[] = [];
  #moves = false;

  constructor(width: number) {
    this.width = width;
  }

  get centre(): number {
    return this.width / 2;
  }

  add<A extends Argument[]>(draw: Draw<A>, ...args: A): void {
    this.#calls.push({ draw, args, run: (pen) => draw(pen, ...args) });
  }

  /** For what looks different each time. */
  addMoving<A extends Argument[]>(draw: Draw<A>, ...args: A): void {
    this.#moves = true;
    this.add(draw, ...args);
  }

  isLike(other: Sketch): boolean {
    const calls = other.#calls;
    if (this.#moves || this.#calls.length !== calls.length) return false;
    return this.#calls.every(({ draw, args }, i) => {
      return draw === calls[i].draw && args.every((arg, j) => arg === calls[i].args[j]);
    });
  }

  paint(pen: Pen): void {
    for (const call of this.#calls) call.run(pen);
  }
}
