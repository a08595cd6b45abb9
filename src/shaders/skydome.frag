uniform sampler2D texture1;
uniform sampler2D texture2;
uniform float blendRatio;
uniform vec3 skyTint;

varying vec2 vUv;

void main() {
  vec3 day = texture2D(texture1, vUv).rgb;
  vec3 night = texture2D(texture2, vUv).rgb;
  gl_FragColor = vec4(mix(day, night, blendRatio) * skyTint, 1.0);
}
