/** The twins of the scene library's own materials. */
import type { ProgramText } from './types';

/**
 * Shared by the programs without lighting, each of which adds a vertex stage that returns this
 * Out. A stage with no colour of its own passes white, which leaves the product of material colour
 * and texel as it is. The invariant position makes equal inputs give equal depths across
 * pipelines, which matters where one surface is drawn more than once.
 */
const UNLIT = /* wgsl */ `
struct Out { @invariant @builtin(position) clip: vec4f, @location(0) uv: vec2f, @location(1) colour: vec4f }
@fragment fn fs(in: Out) -> @location(0) vec4f { return finish(draw.p[0] * tex1(in.uv) * in.colour, in.clip); }`;

/**
 * Lambert reads its number of lights from the alpha of the ambient colour. Offsets for points are
 * multiplied by clip.w to cancel the later division: at size 10 and a viewport 800 wide, a corner
 * lies 0.5 * 10 * 2 / 800 = 0.0125 off, which is 5 pixels. Sprites that keep their size are scaled
 * by their view depth for the same reason. proj[2].w is zero for an orthographic camera, where
 * neither correction applies. A sprite hung by (0.5, 0) has corners from 0 to 1 in y, so it stands
 * on its lower edge.
 */
export const STOCK = {
  basic: {
    attrs: ['position', 'uv', 'color'],
    skinnable: true,
    code: /* wgsl */ `${UNLIT}
@vertex fn vs(v: Vertex) -> Out {
  return Out(dynClip(objectSpace(v, v.position, 1.0)), mapUv(v.uv), vertexColour(v.color));
}`,
  },

  lambert: {
    attrs: ['position', 'normal', 'uv', 'color'],
    skinnable: true,
    code: /* wgsl */ `
struct Out {
  @invariant @builtin(position) clip: vec4f,
  @location(0) uv: vec2f,
  @location(1) colour: vec4f,
  @location(2) normal: vec3f,
}
@vertex fn vs(v: Vertex) -> Out {
  let normal = normalize(draw.nrm * objectSpace(v, v.normal, 0.0));
  return Out(dynClip(objectSpace(v, v.position, 1.0)), mapUv(v.uv), vertexColour(v.color), normal);
}
@fragment fn fs(in: Out, @builtin(front_facing) isFront: bool) -> @location(0) vec4f {
  var texel = tex1(in.uv);
  if (hasFlag(PLAIN_UNTIL_LOADED) && hasFlag(SOLID) && isEmpty(texel, t1)) { texel = vec4f(0.5, 0.5, 0.5, 1.0); }
  let surface = draw.p[0] * texel * in.colour;

  let isBack = hasFlag(BACK_SIDE) || (hasFlag(DOUBLE_SIDED) && !isFront);
  let normal = normalize(in.normal) * select(1.0, -1.0, isBack);
  var light = frame.ambient.rgb;
  for (var i = 0u; i < u32(frame.ambient.a); i++) {
    light += saturate(dot(normal, frame.lightDir[i].xyz)) * frame.lightColor[i].rgb;
  }
  return finish(vec4f(surface.rgb * light + draw.p[1].rgb, surface.a), in.clip);
}`,
  },

  // WebGPU's own points are one pixel wide. p[4]: their size, and whether it shrinks with the distance.
  points: {
    attrs: ['position', 'color'],
    instanced: true,
    code: /* wgsl */ `${UNLIT}
@vertex fn vs(v: Vertex, @builtin(vertex_index) i: u32) -> Out {
  var corners = array(vec2f(0, 0), vec2f(1, 0), vec2f(1, 1), vec2f(0, 0), vec2f(1, 1), vec2f(0, 1));
  let uv = corners[i];
  let clip = dynClip(v.position);
  let shrinks = draw.p[4].y > 0.5 && frame.proj[2].w != 0.0;
  let size = max(1.0, draw.p[4].x * select(frame.viewport.z, 0.5 * frame.viewport.w / clip.w, shrinks));
  let corner = (uv - 0.5) * size * 2.0 / frame.viewport.xy * clip.w;
  return Out(vec4f(clip.xy + corner, clip.zw), mapUv(uv), vertexColour(v.color));
}`,
  },

  line: {
    attrs: ['position', 'color'],
    code: /* wgsl */ `${UNLIT}
@vertex fn vs(v: Vertex) -> Out { return Out(dynClip(v.position), vec2f(0.0), vertexColour(v.color)); }`,
  },

  // p[4]: its rotation, whether it shrinks with the distance, and the point of the picture that it hangs by.
  sprite: {
    attrs: ['position', 'uv'],
    code: /* wgsl */ `${UNLIT}
@vertex fn vs(v: Vertex) -> Out {
  let origin = toView(dynRel(vec3f(0.0)));
  let keepsSize = draw.p[4].y < 0.5 && frame.proj[2].w != 0.0;
  let scale = vec2f(length(draw.model[0].xyz), length(draw.model[1].xyz)) * select(1.0, -origin.z, keepsSize);
  let corner = (v.position.xy + 0.5 - draw.p[4].zw) * scale;
  let angle = draw.p[4].x;
  let turned = mat2x2f(cos(angle), sin(angle), -sin(angle), cos(angle)) * corner;
  return Out(frame.proj * vec4f(origin.xy + turned, origin.z, 1.0), mapUv(v.uv), vec4f(1.0));
}`,
  },
} as const satisfies Record<string, ProgramText>;
