import type { ProgramText } from './types';

/** The shine over refined gear: a steady glow and wandering bands, which only ever brighten what lies below. */
export const refine = {
  attrs: ['position', 'normal', 'uv'],
  textures: ['uSurfaceMap'],
  skinnable: true,
  code: /* wgsl */ `
struct Out {
  @invariant @builtin(position) clip: vec4f,
  @location(0) uv: vec2f,
  @location(1) place: vec3f,
  @location(2) normal: vec3f,
  @location(3) toEye: vec3f,
}
@vertex fn vs(v: Vertex) -> Out {
  let position = objectSpace(v, v.position, 1.0);
  let bounds = draw.p[12];
  let place = (position - bounds.xyz) / max(bounds.w, 0.001);
  let normal = normalize(draw.nrm * objectSpace(v, v.normal, 0.0));
  return Out(dynClip(position), v.uv, place, normal, normalize(-dynRel(position)));
}

const SWEEP = vec3f(0.18, 0.12, 0.45);

// 1 in the middle of a band, which comes round once for each whole number.
fn band(along: f32, width: f32) -> f32 {
  return 1.0 - smoothstep(0.0, max(width, 0.001), abs(fract(along) - 0.5));
}

fn glint(place: vec3f, time: f32) -> f32 {
  let cell = floor(place);
  let arms = abs(place - cell - 0.5);
  let star = saturate(1.0 - 60.0 * (arms.x * arms.y + arms.y * arms.z + arms.z * arms.x) - 2.0 * length(arms));
  return star * band(0.5 * time + dot(cell, vec3f(0.37, 0.61, 0.83)), 0.08);
}

@fragment fn fs(in: Out) -> @location(0) vec4f {
  let time = draw.p[6].x;
  let phase = draw.p[6].y;
  let baseGlow = draw.p[6].z;
  let intensity = draw.p[6].w;
  let speed = draw.p[7].x;
  let width = draw.p[7].y;
  let rim = draw.p[7].z;
  let sparkle = draw.p[7].w;
  let sparkleDensity = draw.p[8].x;
  let sweepCount = draw.p[8].y;
  let primary = draw.p[10].rgb;
  let secondary = draw.p[11].rgb;

  let surface = select(vec4f(1.0), tex1(in.uv), draw.p[9].x > 0.5);
  let mask = surface.a;
  if (mask < draw.p[9].y) { discard; }

  let along = dot(in.place, SWEEP) - time * speed + phase;
  let first = band(along, width) * step(0.5, sweepCount);
  let second = band(along + 0.5, 0.7 * width) * step(1.5, sweepCount);
  let edge = 1.0 - saturate(abs(dot(normalize(in.normal), normalize(in.toEye))));

  // Mostly at the outline and on what is light already: an even glow would wash the item out.
  let pale = dot(surface.rgb, vec3f(0.3, 0.5, 0.2));
  let outline = edge * edge;
  var shine = baseGlow * (primary * (0.12 + pale * pale + 5.0 * outline) + 2.0 * secondary * outline * outline);
  shine += intensity * (0.5 + 0.6 * pale) * (mix(primary, secondary, first) * first + 0.7 * secondary * second);
  shine += secondary * (rim * edge * edge * edge + sparkle * glint(in.place * sparkleDensity, time));
  return vec4f(saturate(shine) * mask, 0.0);
}`,
} as const satisfies ProgramText;
