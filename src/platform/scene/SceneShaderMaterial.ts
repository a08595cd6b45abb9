import * as THREE from 'three';

/**
 * By its fragment shader, the first material of each kind that was drawn. The library numbers shaders for as long as
 * somebody draws with them, and finds their programs by these numbers; so this one is never let go.
 */
const keepers = new Map<string, SceneShaderMaterial>();

/**
 * A shader material whose program may read `opacity` and `alphaTest` as uniforms, like the library's own materials.
 * They aren't among its `uniforms`, so that a copy may be given a whole new set.
 */
export class SceneShaderMaterial extends THREE.ShaderMaterial {
  override onBeforeCompile(program: THREE.WebGLProgramParametersWithUniforms): void {
    const material = this;
    if (!keepers.has(material.fragmentShader)) keepers.set(material.fragmentShader, material);
    program.uniforms = Object.create(program.uniforms, {
      opacity: {
        value: {
          get value() {
            return material.opacity;
          },
        },
      },
      alphaTest: {
        value: {
          get value() {
            return material.alphaTest;
          },
        },
      },
    });
  }

  override dispose(): void {
    if (keepers.get(this.fragmentShader) !== this) super.dispose();
  }
}
