varying vec2 vUv;

void main() {
  vUv = uv;
  // On the far plane, so that no view distance cuts the sky away.
  gl_Position = (projectionMatrix * modelViewMatrix * vec4(position, 1.0)).xyww;
}
