import { QQ_TICK_PER_SEC } from '../../constants/units';
import type { ParticleMesh } from './ParticleMesh';
import { STEPS, VALUE } from './values';

/** The particle clock's units in a second. */
const CLOCK = QQ_TICK_PER_SEC / 1000;
const RADIANS = Math.PI / 180;

/** One particle. Drawn by itself it has a mesh; in a batch it is numbers alone. */
export class Particle {
  readonly values: Float64Array;
  readonly mesh: ParticleMesh | null;
  /** The next event of the emitter's timeline to look at. */
  eventIndex = 0;
  /** Both are the mesh's, at hand for the frame's long walk. */
  readonly #matrix: number[];
  #isShown = true;

  constructor(values: Float64Array, mesh: ParticleMesh | null) {
    this.values = values;
    this.mesh = mesh;
    this.#matrix = mesh ? mesh.matrixWorld.elements : [];
  }

  reset(): void {
    const { values } = this;
    this.eventIndex = 0;
    values.fill(0);
    values.fill(10, VALUE.WIDTH, VALUE.HEIGHT + 1);
    values.fill(1, VALUE.RED, VALUE.ALPHA + 1);
    values[VALUE.LIFETIME] = 1;
  }

  /** Moves the numbers on; `dt` is the frame's time in seconds. Answers false when the particle has died. */
  update(dt: number): boolean {
    const { values } = this;
    const d = dt * CLOCK;
    values[VALUE.AGE] += d;
    values[VALUE.EVENT_TIMER] += d;
    if (values[VALUE.AGE] >= values[VALUE.LIFETIME]) return false;

    for (let i = 0; i < 3; i++) {
      values[VALUE.X + i] += values[VALUE.VELOCITY_X + i] * d;
      values[VALUE.VELOCITY_X + i] += values[VALUE.GRAVITY_X + i] * d;
    }
    for (let i = VALUE.VELOCITY_X; i <= VALUE.ROTATION; i++) values[i] += values[i + STEPS] * d;
    const rotation = values[VALUE.ROTATION];
    if (rotation < 0 || rotation >= 360) values[VALUE.ROTATION] = ((rotation % 360) + 360) % 360;
    return true;
  }

  /** Puts the mesh into the world: `axes` are the plane's directions there, `world` is the emitter's matrix. */
  place(axes: Float64Array, world: number[]): void {
    const { values } = this;
    const matrix = this.#matrix;
    const width = values[VALUE.WIDTH];
    const height = values[VALUE.HEIGHT];
    // Without one of them its matrix could not be inverted.
    this.#show(width !== 0 && height !== 0);
    if (!this.#isShown) return;

    // The plane spins about its normal.
    const angle = values[VALUE.ROTATION] * RADIANS;
    const cos = angle === 0 ? 1 : Math.cos(angle);
    const sin = angle === 0 ? 0 : Math.sin(angle);
    const x = values[VALUE.X];
    const y = values[VALUE.Y];
    const z = values[VALUE.Z];
    for (let i = 0; i < 3; i++) {
      matrix[i] = (axes[i] * cos + axes[i + 3] * sin) * width;
      matrix[i + 4] = (axes[i + 3] * cos - axes[i] * sin) * height;
      matrix[i + 8] = axes[i + 6];
      matrix[i + 12] = world[i] * x + world[i + 4] * y + world[i + 8] * z + world[i + 12];
    }
  }

  hide(): void {
    this.#show(false);
  }

  #show(on: boolean): void {
    if (this.mesh && on !== this.#isShown) this.#isShown = this.mesh.visible = on;
  }
}
