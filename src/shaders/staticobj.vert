attribute vec2 uv2;

uniform vec2 vLmOffset;
uniform vec2 vLmScale;

varying vec2 vUv;
varying vec2 vLightUv;

void main() {
  vUv = uv;
  vLightUv = uv2 * vLmScale + vLmOffset;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}
