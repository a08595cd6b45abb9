import * as THREE from 'three';
import { PlacedMesh } from '../../platform/scene/PlacedGroup';
import { VALUE } from './values';

let sharedGeometry: THREE.BufferGeometry | undefined;

/** The plane that every particle of the page draws, v running down from its upper edge. */
export function getSharedGeometry(): THREE.BufferGeometry {
  if (!sharedGeometry) {
    sharedGeometry = new THREE.PlaneGeometry(1, 1);
    const { uv } = sharedGeometry.attributes;
    for (let i = 0; i < uv.count; i++) uv.setY(i, 1 - uv.getY(i));
    sharedGeometry.__sharedAcrossMaps = true;
  }
  return sharedGeometry;
}

/** What a single particle is drawn with. Its colour and its sprite are read from the particle's numbers as it is drawn. */
export class ParticleMesh extends PlacedMesh<THREE.ShaderMaterial> {
  constructor(
    values: Float64Array,
    source: THREE.ShaderMaterial,
    texture: THREE.Texture,
    columns: number,
    rows: number,
  ) {
    super(getSharedGeometry(), source.clone());
    Object.assign(this.material.uniforms, {
      texture1: { value: texture },
      uvScale: { value: new THREE.Vector2(1 / columns, 1 / rows) },
      uvOffset: { value: columns > 1 || rows > 1 ? new Cell(values, columns, rows) : new THREE.Vector2() },
      vColor: { value: new Tint(values) },
      vAlpha: new Alpha(values),
    });
  }
}

export function cellLeft(values: Float64Array, columns: number): number {
  return (Math.trunc(values[VALUE.TEXTURE_INDEX]) % columns) / columns;
}

/** The files count on the row being told by the number of rows. */
export function cellTop(values: Float64Array, rows: number): number {
  return Math.trunc(Math.trunc(values[VALUE.TEXTURE_INDEX]) / rows) / rows;
}

/** Where the sprite of the moment begins in its sheet. */
class Cell {
  readonly #values: Float64Array;
  readonly #columns: number;
  readonly #rows: number;

  constructor(values: Float64Array, columns: number, rows: number) {
    this.#values = values;
    this.#columns = columns;
    this.#rows = rows;
  }

  get x(): number {
    return cellLeft(this.#values, this.#columns);
  }

  get y(): number {
    return cellTop(this.#values, this.#rows);
  }
}

/** A class, so that all particles share one getter, which the engine then reads without making a number each time. */
class Alpha {
  readonly #values: Float64Array;

  constructor(values: Float64Array) {
    this.#values = values;
  }

  get value(): number {
    return this.#values[VALUE.ALPHA];
  }
}

class Tint {
  readonly #values: Float64Array;

  constructor(values: Float64Array) {
    this.#values = values;
  }

  get r(): number {
    return this.#values[VALUE.RED];
  }

  get g(): number {
    return this.#values[VALUE.GREEN];
  }

  get b(): number {
    return this.#values[VALUE.BLUE];
  }
}
