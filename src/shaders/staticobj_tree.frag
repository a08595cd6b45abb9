uniform sampler2D texture1;
uniform sampler2D texture2;
uniform vec3 worldTint;
uniform float autumn;
uniform float opacity;
uniform float alphaTest;

varying vec2 vUv;
varying vec2 vLightUv;

const vec3 BROWN = vec3(1.5, 0.85, 0.35);

#include <gives_way>

void main() {
  vec4 colour = texture2D(texture1, vUv);
  // Half grey leaves a colour as it is, and so does a lightmap that hasn't arrived: an empty texture has one texel.
  vec4 baked = texture2D(texture2, vLightUv);
  bool isEmpty = baked == vec4(0.0) && textureSize(texture2, 0).x == 1;
  vec3 light = isEmpty ? vec3(1.0) : 2.0 * baked.rgb;

  colour.a *= opacity;
  if (colour.a < alphaTest || (alphaTest > 0.0 && givesWay())) discard;
#ifdef OPAQUE
  if (givesWay()) discard;
  // Plain, not black, while the texture hasn't come.
  if (colour == vec4(0.0) && textureSize(texture1, 0).x == 1) colour.rgb = vec3(0.5);
  colour.a = 1.0;
#endif
  float brightness = dot(colour.rgb, vec3(0.3, 0.59, 0.11));
  vec3 leaves = mix(colour.rgb, brightness * BROWN, autumn);
  gl_FragColor = vec4(leaves * light * worldTint, colour.a);
}
