uniform sampler2D texture1;
uniform vec3 worldTint;

varying vec2 vUv;

void main() {
  vec4 colour = texture2D(texture1, vUv);
  gl_FragColor = vec4(colour.rgb * worldTint, colour.a);
}
