uniform sampler2D texture1;
uniform sampler2D texture2;
uniform sampler2D texture3;
uniform vec3 worldTint;

varying vec2 vFirstUv;
varying vec2 vSecondUv;
varying vec2 vLightUv;

#include <baked_light>

void main() {
  vec4 second = texture2D(texture2, vSecondUv);
  vec3 ground = mix(texture2D(texture1, vFirstUv).rgb, second.rgb, second.a);
  gl_FragColor = vec4(ground * bakedLight(texture3, vLightUv) * worldTint, 1.0);
}
