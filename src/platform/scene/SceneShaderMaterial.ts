import * as THREE from 'three';

/**
 * A shader material whose program may read `opacity` and `alphaTest` as uniforms, like the library's own materials.
 * They aren't among its `uniforms`, so that a copy may be given a whole new set.
 */
export class SceneShaderMaterial extends THREE.ShaderMaterial {
  override onBeforeCompile(program: THREE.WebGLProgramParametersWithUniforms): void {
    const material = this;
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
}
