#include <lit_part>

uniform float autumn;

const vec3 BROWN = vec3(1.5, 0.85, 0.35);

void main() {
  vec4 colour = surface();
  float brightness = dot(colour.rgb, vec3(0.3, 0.59, 0.11));
  vec3 leaves = mix(colour.rgb, brightness * BROWN, autumn);
  gl_FragColor = vec4(leaves * bakedLight(texture2, vLightUv) * worldTint, colour.a);
}
