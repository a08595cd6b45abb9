/** The props bring their own light. The twins in `render/webgpu/programs/EGG.ts` know the two shaders by their uniforms. */

import * as THREE from 'three';
import { SceneShaderMaterial } from '#src/platform/scene/SceneShaderMaterial';
import { BOTH_FACES, GLOWING } from '../../stage/materials';
import { paintEmber } from '../../stage/pictures';

export class SolidMaterial extends SceneShaderMaterial {
  readonly color: THREE.Color;

  constructor(colour: number) {
    super({
      uniforms: { tint: { value: new THREE.Color(colour) } },
      vertexShader: /* glsl */ `
varying vec3 facing;
void main() {
  facing = normalMatrix * normal;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}`,
      fragmentShader: /* glsl */ `
uniform vec3 tint;
varying vec3 facing;
void main() {
  float light = 0.52 + 0.48 * max(0.0, dot(normalize(facing), normalize(vec3(-0.4, 0.8, 1.0))));
  gl_FragColor = vec4(tint * light, 1.0);
}`,
    });
    this.color = this.uniforms.tint.value;
  }
}

/** Light that fades upwards, in streaks that drift around. */
export class ColumnMaterial extends SceneShaderMaterial {
  readonly color: THREE.Color;

  constructor(colour: number) {
    super({
      ...GLOWING,
      ...BOTH_FACES,
      uniforms: { tint: { value: new THREE.Color(colour) }, alpha: { value: 0.28 }, clock: { value: 0 } },
      vertexShader: /* glsl */ `
varying vec2 place;
void main() {
  place = uv;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}`,
      fragmentShader: /* glsl */ `
uniform vec3 tint;
uniform float alpha, clock;
varying vec2 place;
void main() {
  float fade = 1.0 - place.y;
  float rays = pow(abs(sin(37.0 * place.x + clock - 5.0 * place.y)), 6.0);
  gl_FragColor = vec4(tint, fade * fade * (0.5 + 0.5 * rays) * alpha);
}`,
    });
    this.color = this.uniforms.tint.value;
  }
}

/** The picture of every dot. It lives as long as somebody has taken it. */
export const spark = {
  texture: null as THREE.Texture | null,
  users: 0,

  take(): THREE.Texture {
    this.users++;
    this.texture ??= new THREE.CanvasTexture(paintEmber());
    return this.texture;
  },

  release(): void {
    if (--this.users > 0) return;
    this.texture?.dispose();
    this.texture = null;
  },
};
