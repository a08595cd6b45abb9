#include <lit_part>

void main() {
  vec4 colour = surface();
  gl_FragColor = vec4(colour.rgb * bakedLight(texture2, vLightUv) * worldTint, colour.a);
}
