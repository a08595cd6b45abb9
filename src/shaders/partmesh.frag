uniform sampler2D texture1;
uniform float alphaTest;

varying vec2 vUv;
varying float vOpacity;

void main() {
  vec4 colour = texture2D(texture1, vUv);
  if (colour.a < alphaTest) discard;
  gl_FragColor = vec4(colour.rgb, colour.a * vOpacity);
}
