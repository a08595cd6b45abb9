/** The programs of effects. Each is the twin of the shader files of its name in `src/shaders`. */
import type { ProgramText } from './types';

const TINTED = /* wgsl */ `
struct Out { @invariant @builtin(position) clip: vec4f, @location(0) uv: vec2f, @location(1) tint: vec4f }`;

export const EFFECTS = {
  // p[6]: the size and the place of its cell in the sheet; p[7]: its colour and alpha.
  particle: {
    attrs: ['position', 'uv'],
    textures: ['texture1'],
    code: /* wgsl */ `${TINTED}
@vertex fn vs(v: Vertex) -> Out { return Out(dynClip(v.position), v.uv * draw.p[6].xy + draw.p[6].zw, draw.p[7]); }
@fragment fn fs(in: Out) -> @location(0) vec4f { return tex1(in.uv) * in.tint; }`,
  },

  particlebatch: {
    attrs: ['position', 'uv', 'pcolor'],
    textures: ['texture1'],
    code: /* wgsl */ `${TINTED}
@vertex fn vs(v: Vertex) -> Out { return Out(dynClip(v.position), v.uv, v.pcolor); }
@fragment fn fs(in: Out) -> @location(0) vec4f { return tex1(in.uv) * in.tint; }`,
  },

  partmesh: {
    attrs: ['position', 'uv', 'alpha'],
    textures: ['texture1'],
    code: /* wgsl */ `${TINTED}
@vertex fn vs(v: Vertex) -> Out { return Out(dynClip(v.position), v.uv, vec4f(1.0, 1.0, 1.0, v.alpha)); }
@fragment fn fs(in: Out) -> @location(0) vec4f {
  let colour = tex1(in.uv);
  if (colour.a < material.alphaTest) { discard; }
  return colour * in.tint;
}`,
  },
} as const satisfies Record<string, ProgramText>;
