attribute vec2 uv2;

uniform vec2 vLmOffset;
uniform vec2 vLmScale;
uniform mat4 sight;

varying vec2 vUv;
varying vec2 vLightUv;
varying vec4 vSight;

void main() {
  vUv = uv;
  vLightUv = uv2 * vLmScale + vLmOffset;
  vSight = sight * (modelMatrix * vec4(position, 1.0));
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}
