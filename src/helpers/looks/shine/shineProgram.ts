/** The shine over refined gear. Its twin is `src/render/webgpu/programs/refine.ts`: change both or neither. */
export const vertexShader = /* glsl */ `
#include <skinning_pars_vertex>

uniform vec3 uBoundsCenter;
uniform float uBoundsRadius;

varying vec2 vUv;
varying vec3 vPlace;
varying vec3 vNormal;
varying vec3 vToEye;

void main() {
  #include <beginnormal_vertex>
  #include <skinbase_vertex>
  #include <skinnormal_vertex>
  #include <begin_vertex>
  #include <skinning_vertex>
  #include <project_vertex>
  vUv = uv;
  vPlace = (transformed - uBoundsCenter) / max(uBoundsRadius, 0.001);
  vNormal = normalize(normalMatrix * objectNormal);
  vToEye = normalize(-mvPosition.xyz);
}`;

/**
 * Adds up a steady glow, up to two bands and the extras, then scales the sum by the surface's
 * opacity. A sweep count of 1 passes only the first step, and 2 passes both; the second band is
 * narrower and runs half a cycle apart. The clamp matters to the overlay's screen blending, which
 * keeps 1 - shine of what lies below: 0.5 over 0.5 gives 0.75, while a shine above 1 would make
 * that factor negative. The alpha of 0 leaves the target's alpha as it was. Taking abs of the dot
 * product lights back faces like front ones.
 */
export const fragmentShader = /* glsl */ `
uniform float uTime, uPhase, uBaseGlow, uIntensity, uSpeed, uWidth, uRim, uSparkle, uSparkleDensity, uSweepCount;
uniform float uHasMap, uAlphaCutoff;
uniform sampler2D uSurfaceMap;
uniform vec3 uPrimary, uSecondary;

varying vec2 vUv;
varying vec3 vPlace;
varying vec3 vNormal;
varying vec3 vToEye;

const vec3 SWEEP = vec3(0.18, 0.12, 0.45);

// 1 in the middle of a band, which comes round once for each whole number.
float band(float along, float width) {
  return 1.0 - smoothstep(0.0, max(width, 0.001), abs(fract(along) - 0.5));
}

float glint(vec3 place) {
  vec3 cell = floor(place);
  vec3 arms = abs(place - cell - 0.5);
  float star = clamp(1.0 - 60.0 * (arms.x * arms.y + arms.y * arms.z + arms.z * arms.x) - 2.0 * length(arms), 0.0, 1.0);
  return star * band(0.5 * uTime + dot(cell, vec3(0.37, 0.61, 0.83)), 0.08);
}

void main() {
  vec4 surface = uHasMap > 0.5 ? texture2D(uSurfaceMap, vUv) : vec4(1.0);
  float mask = surface.a;
  if (mask < uAlphaCutoff) discard;

  float along = dot(vPlace, SWEEP) - uTime * uSpeed + uPhase;
  float first = band(along, uWidth) * step(0.5, uSweepCount);
  float second = band(along + 0.5, 0.7 * uWidth) * step(1.5, uSweepCount);
  float edge = 1.0 - min(abs(dot(normalize(vNormal), normalize(vToEye))), 1.0);

  // Mostly at the outline and on what is light already: an even glow would wash the item out.
  float pale = dot(surface.rgb, vec3(0.3, 0.5, 0.2));
  float outline = edge * edge;
  vec3 shine = uBaseGlow * (uPrimary * (0.12 + pale * pale + 5.0 * outline) + 2.0 * uSecondary * outline * outline);
  shine += uIntensity * (0.5 + 0.6 * pale) * (mix(uPrimary, uSecondary, first) * first + 0.7 * uSecondary * second);
  shine += uSecondary * (uRim * edge * edge * edge + uSparkle * glint(vPlace * uSparkleDensity));
  gl_FragColor = vec4(clamp(shine, 0.0, 1.0) * mask, 0.0);
}`;
