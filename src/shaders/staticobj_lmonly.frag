uniform sampler2D texture1;
uniform vec3 worldTint;
uniform float opacity;

varying vec2 vLightUv;

void main() {
  gl_FragColor = vec4(texture2D(texture1, vLightUv).rgb * worldTint, opacity);
}
