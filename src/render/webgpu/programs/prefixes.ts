/** What programs begin with. The records that they declare are written in `../records`. */

export const TEXTURE_SLOTS = 5;
/**
 * Sizes two arrays in the middle of `Frame`. The offsets in `FrameRecord` are plain numbers that
 * count on 4 lights, 16 floats for each array, so they and the record's length must change along
 * with this.
 */
export const MAX_LIGHTS = 4;

/** Bits of a draw record's flags. */
export const FLAG = {
  DOUBLE_SIDED: 1,
  BACK_SIDE: 2,
  VERTEX_COLOURS: 4,
  SOLID: 8,
  PLAIN_UNTIL_LOADED: 16,
  GIVES_WAY: 32,
} as const;

/**
 * Binding 0 of the group belongs to `material`, so slot k takes 2k - 1 for its sampler and 2k for
 * its texture: slot 3 has 5 and 6. The helpers `tex1` to `tex5` are written out by hand and need
 * all five.
 */
const slots = Array.from({ length: TEXTURE_SLOTS }, (_, i) => i + 1).map(
  (k) => /* wgsl */ `
@group(2) @binding(${2 * k - 1}) var s${k}: sampler;
@group(2) @binding(${2 * k}) var t${k}: texture_2d<f32>;`,
);

/**
 * The fields must keep the order and sizes that `FrameRecord` writes. In `givesWay`, a fragment's
 * `w` is one over the clip `w`, so dividing by it undoes the perspective division. `room` is then
 * compared with a grain from 0 up to 1: at a radius of 0.9 it is at most 0.3 and about three
 * grains in ten go, while beyond a radius of 1 it is negative and none do.
 */
export const FRAME = /* wgsl */ `
struct Frame {
  projRot: mat4x4f,
  proj: mat4x4f,
  viewRot: mat4x4f,
  camPos: vec4f,
  tint: vec4f, // a: how brown the autumn trees are
  sky: vec4f, // a: how far the night has come
  ambient: vec4f, // a: the number of directional lights
  lightDir: array<vec4f, ${MAX_LIGHTS}>,
  lightColor: array<vec4f, ${MAX_LIGHTS}>,
  viewport: vec4f, // its width and height, the pixel ratio, and the height of the canvas
  sight: mat4x4f, // of a pixel with its depth
}
struct Mat { alphaTest: f32, op1: f32, op2: f32, op3: f32 }

@group(0) @binding(0) var<uniform> frame: Frame;
@group(2) @binding(0) var<uniform> material: Mat;
${slots.join('')}

// WebGL shows DXT1 without its holes.
fn fixA(c: vec4f, opaque: f32) -> vec4f { return vec4f(c.rgb, select(c.a, 1.0, opaque > 0.5)); }
fn tex1(uv: vec2f) -> vec4f { return fixA(textureSample(t1, s1, uv), material.op1); }
fn tex2(uv: vec2f) -> vec4f { return fixA(textureSample(t2, s2, uv), material.op2); }
fn tex3(uv: vec2f) -> vec4f { return fixA(textureSample(t3, s3, uv), material.op3); }
fn tex4(uv: vec2f) -> vec4f { return textureSample(t4, s4, uv); }
fn tex5(uv: vec2f) -> vec4f { return textureSample(t5, s5, uv); }

// A texture that hasn't arrived has one empty texel.
fn isEmpty(texel: vec4f, texture: texture_2d<f32>) -> bool {
  return all(texel == vec4f(0.0)) && textureDimensions(texture).x == 1u;
}

// What hides the player's figure gives way, in grains towards the edge; one sees through glass and water anyway.
fn givesWay(pixel: vec4f) -> bool {
  let sight = frame.sight * vec4f(pixel.xyz, 1.0) / pixel.w;
  let room = min(3.0 * (1.0 - length(sight.xy)), min(sight.z, sight.w));
  // Rows counted upwards, as WebGL does.
  let grain = vec2f(pixel.x, frame.viewport.w - pixel.y);
  return room > fract(52.98 * fract(dot(grain, vec2f(0.0671, 0.00584))));
}

fn worldTint() -> vec4f { return vec4f(frame.tint.rgb, 1.0); }

// Zones lie 5 km out, where a float counts half millimetres: the camera's place is taken off first. Every program goes
// this one way, so that two of them give a vertex the very same depth.
fn relToCam(model: mat4x4f, p: vec3f) -> vec3f {
  return (model[3].xyz - frame.camPos.xyz) + mat3x3f(model[0].xyz, model[1].xyz, model[2].xyz) * p;
}
fn clipOfRel(rel: vec3f) -> vec4f { return frame.projRot * vec4f(rel, 1.0); }
`;

/**
 * `ObjectSlots` writes this layout: 16 floats of matrix, then the fields up to `glows` at float
 * 22. Alignment rounds the struct up to 24 floats, the 96 bytes that a slot binds.
 */
export const STATIC_OBJ = /* wgsl */ `
struct Slot { model: mat4x4f, lmOffset: vec2f, lmScale: vec2f, opacity: f32, solid: f32, glows: f32 }
@group(1) @binding(0) var<uniform> slot: Slot;

fn worldClip(p: vec3f) -> vec4f { return clipOfRel(relToCam(slot.model, p)); }
`;

/**
 * Each column of `nrm` takes four floats, so `bind` begins at float 28, `bindInv` at 44 and `p` at
 * 60. The whole is 124 floats, the 496 bytes that `DrawRing` binds. Flags travel as a float and
 * are turned back into whole bits: 5 means `DOUBLE_SIDED` and `VERTEX_COLOURS`. `finish` tests
 * alpha before `SOLID` replaces it with 1.
 */
export const DYN = /* wgsl */ `
// p[0]: colour and opacity; p[1]: emissive colour; p[2].w: flags; p[3]: the map's offset and repeat; then each program's own.
struct Dyn { model: mat4x4f, nrm: mat3x3f, bind: mat4x4f, bindInv: mat4x4f, p: array<vec4f, 16> }
@group(1) @binding(0) var<uniform> draw: Dyn;

${Object.entries(FLAG)
  .map(([name, bit]) => `const ${name} = ${bit}u;`)
  .join('\n')}
fn hasFlag(bit: u32) -> bool { return (u32(draw.p[2].w) & bit) != 0u; }

fn mapUv(uv: vec2f) -> vec2f { return uv * draw.p[3].zw + draw.p[3].xy; }
fn dynRel(op: vec3f) -> vec3f { return relToCam(draw.model, op); }
fn dynClip(op: vec3f) -> vec4f { return clipOfRel(dynRel(op)); }
fn toView(v: vec3f) -> vec3f { return (frame.viewRot * vec4f(v, 0.0)).xyz; }
fn vertexColour(colour: vec4f) -> vec4f { return select(vec4f(1.0), colour, hasFlag(VERTEX_COLOURS)); }

// How the scene library's own materials end.
fn finish(colour: vec4f, pixel: vec4f) -> vec4f {
  let isCut = hasFlag(GIVES_WAY) && (hasFlag(SOLID) || material.alphaTest > 0.0);
  if (colour.a < material.alphaTest || (isCut && givesWay(pixel))) { discard; }
  return vec4f(colour.rgb, select(colour.a, 1.0, hasFlag(SOLID)));
}
`;

/** Both give `objectSpace`, which takes a place with a `w` of 1 and a direction with one of 0. */
export const RIGID = /* wgsl */ `
fn objectSpace(v: Vertex, p: vec3f, w: f32) -> vec3f { return p; }
`;

/**
 * Goes to bind space, blends four bones by their weights and comes back. With a `w` of 0 the
 * matrices' translations drop out, as a normal needs. The result isn't divided by its `w`, so the
 * weights must add up to 1 for a place to stay right.
 */
export const SKIN = /* wgsl */ `
@group(3) @binding(0) var<storage, read> bones: array<mat4x4f>;

fn objectSpace(v: Vertex, p: vec3f, w: f32) -> vec3f {
  let i = vec4u(v.skinIndex);
  let share = v.skinWeight;
  let bound = draw.bind * vec4f(p, w);
  let moved = bones[i.x] * bound * share.x + bones[i.y] * bound * share.y
    + bones[i.z] * bound * share.z + bones[i.w] * bound * share.w;
  return (draw.bindInv * moved).xyz;
}
`;
