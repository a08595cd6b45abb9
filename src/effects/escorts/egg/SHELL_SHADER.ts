/** The egg's shell, lit from beside the camera. Its twin is `eggModel` in `render/webgpu/programs/EGG.ts`. */
export const SHELL_SHADER = {
  vertexShader: /* glsl */ `
varying vec2 place;
varying vec3 facing, toEye;
varying float height;
void main() {
  vec4 seen = modelViewMatrix * vec4(position, 1.0);
  place = uv;
  facing = normalMatrix * normal;
  toEye = -seen.xyz;
  height = position.z;
  gl_Position = projectionMatrix * seen;
}`,

  fragmentShader: /* glsl */ `
uniform sampler2D baseTex, mrTex, c1, c2, c3;
uniform float stage, oldStage, transition, hit, restore, pulse;
varying vec2 place;
varying vec3 facing, toEye;
varying float height;

// Red is a crack's glowing core, green its dark edge, blue the heat around it.
vec3 cracks(float shown, vec3 first, vec3 second, vec3 third) {
  vec3 shares = clamp(shown - vec3(0.0, 1.0, 2.0), 0.0, 1.0);
  return first * shares.x + (second - first) * shares.y + (third - second) * shares.z;
}

void main() {
  vec3 base = texture2D(baseTex, place).rgb;
  vec2 polish = texture2D(mrTex, place).rg;
  float metal = polish.r;
  vec3 first = texture2D(c1, place).rgb;
  vec3 second = texture2D(c2, place).rgb;
  vec3 third = texture2D(c3, place).rgb;

  vec3 n = normalize(facing);
  vec3 v = normalize(toEye);
  vec3 l = normalize(vec3(-0.5, 0.8, 1.0));
  float rim = pow(clamp(1.0 - abs(dot(n, v)), 0.0, 1.0), 3.0);
  float diffuse = max(0.0, dot(n, l));
  float specular = pow(max(0.0, dot(n, normalize(l + v))), mix(90.0, 12.0, polish.g));

  // A new stage climbs from the base.
  float spread = smoothstep(0.65 * height, 0.65 * height + 0.35, transition);
  vec3 crack = mix(cracks(oldStage, first, second, third), cracks(stage, first, second, third), spread);
  float core = crack.r;
  float edge = max(0.0, crack.g - 0.7 * core);

  vec3 colour = base * (0.42 + 0.65 * diffuse) * (1.0 - 0.85 * edge);
  colour += mix(vec3(1.0, 0.85, 0.6), base, metal) * specular * (0.45 + 0.8 * metal);
  colour += vec3(1.0, 0.24, 0.025) * (0.5 * rim + 0.035 * pulse + 0.6 * crack.b);
  colour += mix(vec3(1.0, 0.25, 0.012), vec3(1.0, 0.86, 0.4), core) * core * (1.4 + 0.3 * pulse + 3.0 * hit);

  // No pow() for the square: with a negative base some cards answer NaN, and the egg turns black.
  float band = 13.0 * (height - 1.4 * (1.0 - restore));
  float sweep = step(0.001, restore) * exp(-band * band);
  colour += vec3(1.0, 0.72, 0.18) * 1.7 * sweep + vec3(1.0, 0.8, 0.5) * 0.25 * hit;
  gl_FragColor = vec4(colour, 1.0);
}`,
};
