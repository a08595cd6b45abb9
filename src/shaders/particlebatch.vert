attribute vec4 pcolor;

varying vec2 vUv;
varying vec4 vParticle;

void main() {
  vUv = uv;
  vParticle = pcolor;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}
