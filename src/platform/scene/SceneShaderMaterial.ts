import * as THREE from 'three';

/**
 * By its fragment shader, the first material of each kind that was drawn. The library numbers shaders for as long as
 * somebody draws with them, and finds their programs by these numbers; so this one is never let go.
 */
const keepers = new Map<string, SceneShaderMaterial>();

/** A uniform that always has the present value of one of a material's own settings. */
class Setting {
  readonly #material: THREE.Material;
  readonly #name: 'opacity' | 'alphaTest';

  constructor(material: THREE.Material, name: 'opacity' | 'alphaTest') {
    this.#material = material;
    this.#name = name;
  }

  get value(): number {
    return this.#material[this.#name];
  }
}

/**
 * A shader material whose program may read `opacity` and `alphaTest` as uniforms, like the library's own materials.
 * They aren't among its `uniforms`, so that a copy may be given a whole new set. Once it is drawn, only their values may change.
 */
export class SceneShaderMaterial extends THREE.ShaderMaterial {
  override onBeforeCompile(program: THREE.WebGLProgramParametersWithUniforms): void {
    if (!keepers.has(this.fragmentShader)) keepers.set(this.fragmentShader, this);
    // A plain copy: with a prototype or getters of its own, each material's set would be slow to read in every draw.
    program.uniforms = {
      ...program.uniforms,
      opacity: new Setting(this, 'opacity'),
      alphaTest: new Setting(this, 'alphaTest'),
    };
  }

  override dispose(): void {
    if (keepers.get(this.fragmentShader) !== this) super.dispose();
  }
}
