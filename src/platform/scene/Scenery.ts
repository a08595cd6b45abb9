import * as THREE from 'three';

const frustum = new THREE.Frustum();
const projection = new THREE.Matrix4();
const ROOM = 6;

/**
 * Holds a great many things of which hardly any moves. The library would look at each of them in every frame, to work
 * out its place and to see whether the camera sees it; here that is done once for what is marked as still, and as a
 * whole for what hangs on it.
 *
 * The node itself must never move. For the library it is a level of detail: such nodes are asked about the camera right
 * before their children are drawn.
 */
export class Scenery extends THREE.Object3D {
  readonly isLOD = true;
  readonly autoUpdate = true;
  /** The children, sorted anew after each change. */
  readonly #still: THREE.Object3D[] = [];
  readonly #moving: THREE.Object3D[] = [];
  /** The rooms that the still ones fill, in one piece: a frame reads them all. */
  #rooms = new Float32Array();
  #isSorted = false;
  readonly #inSight: THREE.Object3D[] = [];
  #isDrawing = false;

  constructor() {
    super();
    this.matrixAutoUpdate = false;
    const { children } = this;
    Object.defineProperty(this, 'children', {
      get: () => {
        if (!this.#isDrawing) return children;
        this.#isDrawing = false;
        return this.#inSight;
      },
    });
  }

  override add(...objects: THREE.Object3D[]): this {
    this.#isSorted = false;
    return super.add(...objects);
  }

  override remove(...objects: THREE.Object3D[]): this {
    this.#isSorted = false;
    return super.remove(...objects);
  }

  /** From now on a child stays where it is, with everything that hangs on it. */
  settle(child: THREE.Object3D): void {
    child.updateWorldMatrix(false, true);
    child.__stillIn = new THREE.Box3().setFromObject(child);
    this.#isSorted = false;
  }

  override updateMatrixWorld(): void {
    this.#isDrawing = false;
    if (!this.#isSorted) this.#sort();
    for (let i = 0; i < this.#moving.length; i++) this.#moving[i].updateMatrixWorld();
  }

  /** Called by the renderer, which then draws what is in sight. */
  update(camera: THREE.Camera): void {
    if (!this.#isSorted) this.#sort();
    projection.multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse);
    frustum.setFromProjectionMatrix(projection, camera.coordinateSystem, camera.reversedDepth);
    const inSight = this.#inSight;
    inSight.length = 0;
    for (let i = 0; i < this.#moving.length; i++) inSight.push(this.#moving[i]);
    for (let i = 0; i < this.#still.length; i++) if (isSeen(this.#rooms, i * ROOM)) inSight.push(this.#still[i]);
    this.#isDrawing = true;
  }

  #sort(): void {
    this.#isDrawing = false;
    this.#still.length = this.#moving.length = 0;
    for (const child of this.children) (child.__stillIn ? this.#still : this.#moving).push(child);
    this.#rooms = new Float32Array(this.#still.length * ROOM);
    this.#still.forEach(({ __stillIn }, i) => {
      __stillIn!.min.toArray(this.#rooms, i * ROOM);
      __stillIn!.max.toArray(this.#rooms, i * ROOM + 3);
    });
    this.#isSorted = true;
  }
}

/** Whether any of a room lies on the inner side of every plane of the view. */
function isSeen(rooms: Float32Array, at: number): boolean {
  for (let i = 0; i < 6; i++) {
    const { normal, constant } = frustum.planes[i];
    const x = rooms[normal.x > 0 ? at + 3 : at];
    const y = rooms[normal.y > 0 ? at + 4 : at + 1];
    const z = rooms[normal.z > 0 ? at + 5 : at + 2];
    if (normal.x * x + normal.y * y + normal.z * z + constant < 0) return false;
  }
  return true;
}
