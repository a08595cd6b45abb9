/*
 * Registers shared GLSL under names that three's `#include` resolves when a program is built.
 * `lit_part` itself includes `baked_light` and `gives_way`, so all three must be registered by
 * then.
 */
import * as THREE from 'three';
// `gives_way` is a piece of its own.
import './sight';

/**
 * A texel of 0.5 gives 2 * 0.5 = 1. Black in a lightmap wider than one texel stays black.
 */
const BAKED_LIGHT = `
// Half grey leaves a colour as it is, and so does a lightmap that hasn't arrived: an empty texture has one texel.
vec3 bakedLight(sampler2D lightmap, vec2 place) {
  vec4 texel = texture2D(lightmap, place);
  bool isEmpty = texel == vec4(0.0) && textureSize(lightmap, 0).x == 1;
  return isEmpty ? vec3(1.0) : 2.0 * texel.rgb;
}`;

/**
 * Opacity counts before the test: alpha 0.8 at opacity 0.5 is 0.4, which an `alphaTest` of 0.5
 * discards. With neither `alphaTest` nor `OPAQUE`, nothing gives way.
 */
const LIT_PART = `
uniform sampler2D texture1;
uniform sampler2D texture2;
uniform vec3 worldTint;
uniform float opacity;
uniform float alphaTest;

varying vec2 vUv;
varying vec2 vLightUv;

#include <gives_way>
#include <baked_light>

vec4 surface() {
  vec4 colour = texture2D(texture1, vUv);
  colour.a *= opacity;
  if (colour.a < alphaTest || (alphaTest > 0.0 && givesWay())) discard;
#ifdef OPAQUE
  if (givesWay()) discard;
  // Plain, not black, while the texture hasn't come.
  if (colour == vec4(0.0) && textureSize(texture1, 0).x == 1) colour.rgb = vec3(0.5);
  colour.a = 1.0;
#endif
  return colour;
}`;

/** What several files of `src/shaders` share: they include it by these names. */
Object.assign(THREE.ShaderChunk, { baked_light: BAKED_LIGHT, lit_part: LIT_PART });
