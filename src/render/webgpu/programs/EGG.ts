/** The dragon egg and the props of its escort. They bring their own light, which turns with the camera. */
import type { ProgramText } from './types';

/**
 * In eggModel, p[6] holds the stage, the old stage and the transition; p[7] the hit, restore and
 * pulse. The crack maps blend by stage: 1.5 gives c1 + 0.5 * (c2 - c1), halfway between the first
 * two, and 3 gives c3 alone. The new stage climbs with the local z: at height 0 it is complete
 * once transition reaches 0.35, at height 1 it starts at 0.65 and completes at 1. Heights above 1
 * would not finish. The restoring glow runs downwards, its centre at 1.4 * (1 - restore), from 1.4
 * towards 0, and is off below 0.001.
 */
export const EGG = {
  // p[6]: the tint.
  eggTint: {
    attrs: ['position', 'normal'],
    textures: [],
    code: /* wgsl */ `
struct Out { @invariant @builtin(position) clip: vec4f, @location(0) normal: vec3f }
@vertex fn vs(v: Vertex) -> Out { return Out(dynClip(v.position), toView(draw.nrm * v.normal)); }
@fragment fn fs(in: Out) -> @location(0) vec4f {
  let light = 0.52 + 0.48 * max(0.0, dot(normalize(in.normal), normalize(vec3f(-0.4, 0.8, 1.0))));
  return vec4f(draw.p[6].rgb * light, 1.0);
}`,
  },

  // p[6]: the tint and its alpha; p[7].x: the clock.
  eggColumn: {
    attrs: ['position', 'uv'],
    textures: [],
    code: /* wgsl */ `
struct Out { @invariant @builtin(position) clip: vec4f, @location(0) uv: vec2f }
@vertex fn vs(v: Vertex) -> Out { return Out(dynClip(v.position), v.uv); }
@fragment fn fs(in: Out) -> @location(0) vec4f {
  let fade = 1.0 - in.uv.y;
  let rays = pow(abs(sin(37.0 * in.uv.x + draw.p[7].x - 5.0 * in.uv.y)), 6.0);
  return vec4f(draw.p[6].rgb, fade * fade * (0.5 + 0.5 * rays) * draw.p[6].a);
}`,
  },

  eggModel: {
    attrs: ['position', 'normal', 'uv'],
    textures: ['baseTex', 'mrTex', 'c1', 'c2', 'c3'],
    code: /* wgsl */ `
struct Out {
  @invariant @builtin(position) clip: vec4f,
  @location(0) uv: vec2f,
  @location(1) normal: vec3f,
  @location(2) place: vec3f,
  @location(3) height: f32,
}
@vertex fn vs(v: Vertex) -> Out {
  return Out(dynClip(v.position), v.uv, toView(draw.nrm * v.normal), toView(dynRel(v.position)), v.position.z);
}

fn cracks(stage: f32, c1: vec3f, c2: vec3f, c3: vec3f) -> vec3f {
  return c1 * saturate(stage) + (c2 - c1) * saturate(stage - 1.0) + (c3 - c2) * saturate(stage - 2.0);
}

@fragment fn fs(in: Out) -> @location(0) vec4f {
  let stage = draw.p[6].x;
  let oldStage = draw.p[6].y;
  let transition = draw.p[6].z;
  let hit = draw.p[7].x;
  let restore = draw.p[7].y;
  let pulse = draw.p[7].z;
  let base = tex1(in.uv).rgb;
  let polish = tex2(in.uv);
  let metal = polish.r;
  let c1 = tex3(in.uv).rgb;
  let c2 = tex4(in.uv).rgb;
  let c3 = tex5(in.uv).rgb;

  let n = normalize(in.normal);
  let v = normalize(-in.place);
  let l = normalize(vec3f(-0.5, 0.8, 1.0));
  let fres = pow(saturate(1.0 - abs(dot(n, v))), 3.0);
  let diffuse = max(0.0, dot(n, l));
  let spec = pow(max(0.0, dot(n, normalize(l + v))), mix(90.0, 12.0, polish.g));

  let spread = smoothstep(0.65 * in.height, 0.65 * in.height + 0.35, transition);
  let crack = mix(cracks(oldStage, c1, c2, c3), cracks(stage, c1, c2, c3), spread);
  let core = crack.r;
  let edge = max(0.0, crack.g - 0.7 * core);

  var colour = base * (0.42 + 0.65 * diffuse) * (1.0 - 0.85 * edge);
  colour += mix(vec3f(1.0, 0.85, 0.6), base, metal) * spec * (0.45 + 0.8 * metal);
  colour += vec3f(1.0, 0.24, 0.025) * (0.5 * fres + 0.035 * pulse + 0.6 * crack.b);
  colour += mix(vec3f(1.0, 0.25, 0.012), vec3f(1.0, 0.86, 0.4), core) * core * (1.4 + 0.3 * pulse + 3.0 * hit);

  let s = 13.0 * (in.height - 1.4 * (1.0 - restore));
  let sweep = select(0.0, exp(-s * s), restore >= 0.001);
  colour += vec3f(1.0, 0.72, 0.18) * 1.7 * sweep + vec3f(1.0, 0.8, 0.5) * 0.25 * hit;
  return vec4f(colour, 1.0);
}`,
  },
} as const satisfies Record<string, ProgramText>;
