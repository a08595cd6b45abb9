attribute vec2 uv2;
attribute vec2 uv3;

varying vec2 vFirstUv;
varying vec2 vSecondUv;
varying vec2 vLightUv;

void main() {
  vFirstUv = uv;
  vSecondUv = uv2;
  vLightUv = uv3;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}
