import type { MeshSource } from '../../formats/models/encodeMesh';
import { Shape } from '../../shapes/Shape';

/** A finished mesh with a texture of its own that sun and lamps leave alone: water, and what is mirrored in it. */
export class StillSurface extends Shape {
  readonly #mesh: MeshSource;
  /** 1 shows it as it is painted. */
  readonly brightness: number;
  readonly texels = 4;

  constructor(mesh: MeshSource, brightness = 1) {
    super();
    this.#mesh = mesh;
    this.brightness = brightness;
  }

  override toMesh(): MeshSource {
    const [uv, light = new Array(uv!.length).fill(0.5)] = this.#mesh.uv!;
    return { ...this.#mesh, uv: [uv, light] };
  }
}
