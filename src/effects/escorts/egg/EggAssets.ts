/*
 * Loads the shape and pictures of the egg once and hands them to all eggs in use. `shared` creates
 * the instance on first need, `join` registers a callback for the shape, and the last `leave`
 * frees everything, so a later `shared` starts a new load. Until the shape arrives, `#load`
 * repeats itself.
 */
import * as THREE from 'three';
import { loadPageTexture } from '#src/loaders/textures/pagePictures';

const FOLDER = '/public/dragonegg/';
const RETRY_MS = 5000;

interface EggFile {
  positions: number[];
  normals: number[];
  uvs: number[];
  indices: number[];
}

const picture = (name: string) => loadPageTexture(FOLDER + name);

/** The shape and the pictures that all eggs share, for as long as there is one. `tools/makeEgg.ts` makes the files. */
export class EggAssets {
  static #shared: EggAssets | null = null;

  readonly textures = {
    baseTex: picture('base.jpg'),
    mrTex: picture('metal-rough.png'),
    c1: picture('crack1.png'),
    c2: picture('crack2.png'),
    c3: picture('crack3.png'),
  };
  #geometry: THREE.BufferGeometry | null = null;
  readonly #users = new Set<(geometry: THREE.BufferGeometry) => void>();
  readonly #request = new AbortController();
  #retry: ReturnType<typeof setTimeout> | undefined;

  static get shared(): EggAssets {
    EggAssets.#shared ??= new EggAssets();
    return EggAssets.#shared;
  }

  private constructor() {
    this.#load();
  }

  /** The user is called as soon as the shape is there. */
  join(user: (geometry: THREE.BufferGeometry) => void): void {
    this.#users.add(user);
    // A user who joins after the load is called at once; one who joins earlier is called by
    // `#load`.
    if (this.#geometry) user(this.#geometry);
  }

  leave(user: (geometry: THREE.BufferGeometry) => void): void {
    // Needs the same function that joined, since the set compares by identity.
    this.#users.delete(user);
    if (this.#users.size > 0) return;
    EggAssets.#shared = null;
    this.#request.abort();
    clearTimeout(this.#retry);
    this.#geometry?.dispose();
    for (const texture of Object.values(this.textures)) texture.dispose();
  }

  /** It tries until it has the shape: one hiccup must not leave a whole run without its egg. */
  async #load(): Promise<void> {
    const { signal } = this.#request;
    const geometry = await fetchShape(signal).catch(() => null);
    // An abort also ends in a null geometry, and without this line it would start a retry for an
    // instance nobody uses.
    if (signal.aborted) return;
    this.#geometry = geometry;
    if (geometry) for (const user of this.#users) user(geometry);
    else this.#retry = setTimeout(() => this.#load(), RETRY_MS);
  }
}

async function fetchShape(signal: AbortSignal): Promise<THREE.BufferGeometry | null> {
  const answer = await fetch(`${FOLDER}egg.json`, { signal });
  if (!answer.ok) return null;
  const { positions, normals, uvs, indices }: EggFile = await answer.json();
  if (![positions, normals, uvs, indices].every(Array.isArray)) return null;
  // The index is stored in 16 bits, so no vertex number may exceed 65535.
  const geometry = new THREE.BufferGeometry()
    .setAttribute('position', new THREE.Float32BufferAttribute(positions, 3))
    .setAttribute('normal', new THREE.Float32BufferAttribute(normals, 3))
    .setAttribute('uv', new THREE.Float32BufferAttribute(uvs, 2))
    .setIndex(new THREE.Uint16BufferAttribute(indices, 1));
  geometry.computeBoundingSphere();
  return geometry;
}
