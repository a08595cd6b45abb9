/*
 * Samples a height function once at each corner of a regular grid, then answers all later
 * questions from that table. Point queries pass through one lookup that finds the square and the
 * place within it; the range and the normal are built from several such heights. The triangle list
 * describes the same surface, so both must cut a square along the same diagonal, from south-east
 * to north-west, or things set down by height would float or sink.
 */
import type * as THREE from 'three';
import { CENTRE_CHUNK, CHUNK_HALF_SIZE, CHUNK_SIZE, SQUARE_SIZE } from '#src/maps/const';
import type { Land } from './Land';

/** The land as it will be drawn: heights at every corner of its squares, and flat triangles between them. */
export class Terrain {
  readonly west: number;
  readonly south: number;
  readonly east: number;
  readonly north: number;
  readonly #columns: number;
  readonly #rows: number;
  readonly #heights: Float32Array;

  constructor({ chunks, heightAt }: Pick<Land, 'chunks' | 'heightAt'>) {
    this.west = (chunks.west - CENTRE_CHUNK) * CHUNK_SIZE - CHUNK_HALF_SIZE;
    this.east = (chunks.east - CENTRE_CHUNK) * CHUNK_SIZE + CHUNK_HALF_SIZE;
    // Chunk rows count southward while y grows northward, so here the chunk number is subtracted
    // from the centre, the reverse of west and east.
    this.south = (CENTRE_CHUNK - chunks.south) * CHUNK_SIZE - CHUNK_HALF_SIZE;
    this.north = (CENTRE_CHUNK - chunks.north) * CHUNK_SIZE + CHUNK_HALF_SIZE;
    // One more corner than there are squares, as both edges have their own.
    this.#columns = (this.east - this.west) / SQUARE_SIZE + 1;
    this.#rows = (this.north - this.south) / SQUARE_SIZE + 1;
    this.#heights = new Float32Array(this.#columns * this.#rows);
    for (let row = 0; row < this.#rows; row++) {
      for (let column = 0; column < this.#columns; column++) {
        const height = heightAt(this.west + column * SQUARE_SIZE, this.south + row * SQUARE_SIZE);
        this.#heights[row * this.#columns + column] = height;
      }
    }
  }

  /** On the edge it goes on level. */
  heightAt(x: number, y: number): number {
    const [at, u, v] = this.#squareAt(x, y);
    const heights = this.#heights;
    const [southEast, northWest] = [heights[at + 1], heights[at + this.#columns]];
    // Up to the diagonal the south-west triangle counts, beyond it the north-east one, measured
    // back from its own corner. With south-east 2, north-west 4 and north-east 10, u = v = 0.75
    // gives 10 - 1.5 - 2 = 6.5.
    if (u + v <= 1) return heights[at] + u * (southEast - heights[at]) + v * (northWest - heights[at]);
    const northEast = heights[at + this.#columns + 1];
    return northEast + (1 - u) * (northWest - northEast) + (1 - v) * (southEast - northEast);
  }

  /** The lowest and the highest ground of a round place. */
  rangeAround(x: number, y: number, radius: number): [lowest: number, highest: number] {
    // A spiral from the centre (i = 0) to the rim (i = 47); the root spreads the points evenly
    // over the area. The result is as fine as these samples, no finer.
    const heights = Array.from({ length: 48 }, (_, i) => {
      const [reach, angle] = [radius * Math.sqrt(i / 47), i * 2.4];
      return this.heightAt(x + reach * Math.cos(angle), y + reach * Math.sin(angle));
    });
    return [Math.min(...heights), Math.max(...heights)];
  }

  /** Rounder than the triangles are. */
  normalAt(x: number, y: number, into: THREE.Vector3): THREE.Vector3 {
    const reach = 0.8 * SQUARE_SIZE;
    // West less east, so the normal leans downhill; level ground gives (0, 0, 1).
    const east = this.heightAt(x - reach, y) - this.heightAt(x + reach, y);
    const north = this.heightAt(x, y - reach) - this.heightAt(x, y + reach);
    return into.set(east, north, 2 * reach).normalize();
  }

  /** Nine numbers a triangle. */
  triangles(): Float32Array {
    // Two triangles a square, three corners each, three numbers a corner.
    const triangles = new Float32Array((this.#columns - 1) * (this.#rows - 1) * 18);
    const corner = (column: number, row: number) => [
      this.west + column * SQUARE_SIZE,
      this.south + row * SQUARE_SIZE,
      this.#heights[row * this.#columns + column],
    ];
    let at = 0;
    for (let row = 0; row + 1 < this.#rows; row++) {
      for (let column = 0; column + 1 < this.#columns; column++) {
        const southEast = corner(column + 1, row);
        const northWest = corner(column, row + 1);
        // Both triangles run anticlockwise seen from above, so keep the order of their corners.
        triangles.set([...corner(column, row), ...southEast, ...northWest], at);
        triangles.set([...corner(column + 1, row + 1), ...northWest, ...southEast], at + 9);
        at += 18;
      }
    }
    return triangles;
  }

  #squareAt(x: number, y: number): [at: number, u: number, v: number] {
    // Stops just short of the last corner, so that the next column and row exist: with 5 columns
    // the most is 3.999, hence square 3 and u = 0.999. Places outside are pulled to the edge.
    const column = Math.min(this.#columns - 1.001, Math.max(0, (x - this.west) / SQUARE_SIZE));
    const row = Math.min(this.#rows - 1.001, Math.max(0, (y - this.south) / SQUARE_SIZE));
    const [i, j] = [Math.floor(column), Math.floor(row)];
    return [j * this.#columns + i, column - i, row - j];
  }
}
