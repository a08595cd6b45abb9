uniform sampler2D texture3;
uniform vec3 worldTint;

varying vec2 vLightUv;

void main() {
  gl_FragColor = vec4(texture2D(texture3, vLightUv).rgb * worldTint, 1.0);
}
