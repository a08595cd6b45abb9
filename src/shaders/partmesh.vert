attribute float alpha;

varying vec2 vUv;
varying float vOpacity;

void main() {
  vUv = uv;
  vOpacity = alpha;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}
