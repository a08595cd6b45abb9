/** The programs of the still world. Each is the twin of the shader files of its name in `src/shaders`. */
import type { ProgramText } from './types';

/**
 * Takes the texture as well as its texel because `isEmpty` needs both: a black texel of a real
 * lightmap must stay black. Otherwise the texel is doubled, so 0.5 gives 1.0 and 0.75 brightens by
 * 1.5.
 */
const BAKED_LIGHT = /* wgsl */ `
// Half grey leaves a colour as it is, and so does a lightmap that hasn't arrived.
fn bakedLight(texel: vec4f, lightmap: texture_2d<f32>) -> vec3f {
  return select(2.0 * texel.rgb, vec3f(1.0), isEmpty(texel, lightmap));
}`;

/**
 * Both terrain programs share this stage, so both must list all four attributes, even the one that
 * reads only `lightUv`. `Out` is filled by position: its arguments must keep the order of its
 * fields.
 */
const GROUND = /* wgsl */ `
struct Out {
  @invariant @builtin(position) clip: vec4f,
  @location(0) firstUv: vec2f,
  @location(1) secondUv: vec2f,
  @location(2) lightUv: vec2f,
}
@vertex fn vs(v: Vertex) -> Out { return Out(worldClip(v.position), v.uv, v.uv2, v.uv3); }`;

/**
 * The second coordinates are moved to the part's own piece of a lightmap: with a scale of 0.5 and
 * an offset of 0.25, 1.0 lands on 0.75. `ObjectSlots` writes scale 1 and offset 0 where a material
 * names none.
 */
const PART = /* wgsl */ `
struct Out {
  @invariant @builtin(position) clip: vec4f,
  @location(0) uv: vec2f,
  @location(1) lightUv: vec2f,
}
@vertex fn vs(v: Vertex) -> Out {
  return Out(worldClip(v.position), v.uv, v.uv2 * slot.lmScale + slot.lmOffset);
}`;

/**
 * `surface` tests alpha after opacity has been multiplied in: 0.8 at an opacity of 0.5 is 0.4, and
 * fails a test of 0.5. The discard must come before the solid colour is chosen, whose alpha is 1.
 * Blended parts without an alpha test never give way.
 */
const LIT_PART = /* wgsl */ `${PART}${BAKED_LIGHT}
// What gives light itself has the same colour at any hour.
fn partTint() -> vec4f { return select(worldTint(), vec4f(1.0), slot.glows > 0.5); }

fn surface(texel: vec4f, pixel: vec4f) -> vec4f {
  let colour = vec4f(texel.rgb, texel.a * slot.opacity);
  let isCut = slot.solid > 0.5 || material.alphaTest > 0.0;
  if (colour.a < material.alphaTest || (isCut && givesWay(pixel))) { discard; }
  // Plain, not black, while the texture hasn't come.
  let solid = vec4f(select(colour.rgb, vec3f(0.5), isEmpty(colour, t1)), 1.0);
  return select(colour, solid, slot.solid > 0.5);
}`;

/**
 * Holds no vertex stage, since water and sky place their vertices differently.
 */
const SHEET = /* wgsl */ `
struct Out { @invariant @builtin(position) clip: vec4f, @location(0) uv: vec2f }`;

/**
 * Textures fill the slots in the order listed, whatever their names: `terrain_lmonly` lists only
 * `texture3` and so reads it with `tex1`. In `terrain` the second texture covers the first by its
 * alpha, 0.25 leaving three quarters of the first. In `staticobj_tree` a brightness of 0.5 turns
 * to (0.75, 0.425, 0.175) when `frame.tint.a` is 1.
 */
export const WORLD = {
  terrain: {
    attrs: ['position', 'uv', 'uv2', 'uv3'],
    textures: ['texture1', 'texture2', 'texture3'],
    code: /* wgsl */ `${GROUND}${BAKED_LIGHT}
@fragment fn fs(in: Out) -> @location(0) vec4f {
  let second = tex2(in.secondUv);
  let ground = mix(tex1(in.firstUv).rgb, second.rgb, second.a);
  return vec4f(ground * bakedLight(tex3(in.lightUv), t3), 1.0) * worldTint();
}`,
  },

  terrain_lmonly: {
    attrs: ['position', 'uv', 'uv2', 'uv3'],
    textures: ['texture3'],
    code: /* wgsl */ `${GROUND}
@fragment fn fs(in: Out) -> @location(0) vec4f { return vec4f(tex1(in.lightUv).rgb, 1.0) * worldTint(); }`,
  },

  staticobj: {
    attrs: ['position', 'uv', 'uv2'],
    textures: ['texture1', 'texture2'],
    code: /* wgsl */ `${LIT_PART}
@fragment fn fs(in: Out) -> @location(0) vec4f {
  let light = bakedLight(tex2(in.lightUv), t2);
  return surface(tex1(in.uv), in.clip) * vec4f(light, 1.0) * partTint();
}`,
  },

  staticobj_tree: {
    attrs: ['position', 'uv', 'uv2'],
    textures: ['texture1', 'texture2'],
    code: /* wgsl */ `${LIT_PART}
const BROWN = vec3f(1.5, 0.85, 0.35);

@fragment fn fs(in: Out) -> @location(0) vec4f {
  let light = bakedLight(tex2(in.lightUv), t2);
  let colour = surface(tex1(in.uv), in.clip);
  let brightness = dot(colour.rgb, vec3f(0.3, 0.59, 0.11));
  let leaves = mix(colour.rgb, brightness * BROWN, frame.tint.a);
  return vec4f(leaves * light, colour.a) * partTint();
}`,
  },

  staticobj_lmonly: {
    attrs: ['position', 'uv', 'uv2'],
    textures: ['texture1'],
    code: /* wgsl */ `${PART}
@fragment fn fs(in: Out) -> @location(0) vec4f { return vec4f(tex1(in.lightUv).rgb, slot.opacity) * worldTint(); }`,
  },

  water: {
    attrs: ['position', 'uv'],
    textures: ['texture1'],
    code: /* wgsl */ `${SHEET}
@vertex fn vs(v: Vertex) -> Out { return Out(worldClip(v.position), v.uv); }
@fragment fn fs(in: Out) -> @location(0) vec4f { return tex1(in.uv) * worldTint(); }`,
  },

  skydome: {
    attrs: ['position', 'uv'],
    textures: ['texture1', 'texture2'],
    code: /* wgsl */ `${SHEET}
// On the far plane, so that no view distance cuts the sky away.
@vertex fn vs(v: Vertex) -> Out { return Out(worldClip(v.position).xyww, v.uv); }
@fragment fn fs(in: Out) -> @location(0) vec4f {
  return vec4f(mix(tex1(in.uv).rgb, tex2(in.uv).rgb, frame.sky.a) * frame.sky.rgb, 1.0);
}`,
  },
} as const satisfies Record<string, ProgramText>;
