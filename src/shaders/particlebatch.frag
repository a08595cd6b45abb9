uniform sampler2D texture1;

varying vec2 vUv;
varying vec4 vParticle;

void main() {
  gl_FragColor = texture2D(texture1, vUv) * vParticle;
}
