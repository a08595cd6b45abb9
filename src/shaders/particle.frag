uniform sampler2D texture1;
uniform vec3 vColor;
uniform float vAlpha;

varying vec2 vUv;

void main() {
  gl_FragColor = texture2D(texture1, vUv) * vec4(vColor, vAlpha);
}
