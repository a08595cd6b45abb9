uniform sampler2D texture1;
uniform sampler2D texture2;
uniform sampler2D texture3;
uniform vec3 worldTint;

varying vec2 vFirstUv;
varying vec2 vSecondUv;
varying vec2 vLightUv;

void main() {
  vec4 second = texture2D(texture2, vSecondUv);
  vec3 ground = mix(texture2D(texture1, vFirstUv).rgb, second.rgb, second.a);
  // Half grey leaves a colour as it is, and so does a lightmap that hasn't arrived: an empty texture has one texel.
  vec4 baked = texture2D(texture3, vLightUv);
  bool isEmpty = baked == vec4(0.0) && textureSize(texture3, 0).x == 1;
  vec3 light = isEmpty ? vec3(1.0) : 2.0 * baked.rgb;
  gl_FragColor = vec4(ground * light * worldTint, 1.0);
}
