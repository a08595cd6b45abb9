/** Makes the dragon egg's shape and pictures, which are the page's own and so are kept as files. It needs ImageMagick. */
import { execFileSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import * as THREE from 'three';
import { encodePng } from '#sampleworld/formats/encodePng';
import { randomFrom } from '#sampleworld/randomFrom';

const { lerp, smoothstep, clamp } = THREE.MathUtils;
type Rgb = number[];

const FOLDER = 'public/dragonegg/';
const [WIDTH, HEIGHT] = [512, 256];
const MESH = { around: 32, up: 24 };
const SCALES = { around: 14, rows: 17 };
const GOLD = [1, 0.78, 0.3];
/** The scales' colour at the foot, and at the tip. */
const [WINE, FLAME] = [
  [0.42, 0.05, 0.13],
  [0.9, 0.25, 0.1],
];
/** How far from the places of the blows the cracks of each stage have run. */
const CRACK_REACH = [0.2, 0.34, 0.62];

const blend = (from: Rgb, to: Rgb, share: number) => from.map((value, i) => lerp(value, to[i], share));

/** The shell's point, `u` of the way around and `v` of the way up. */
function shellAt(u: number, v: number): THREE.Vector3 {
  const z = (1 - Math.cos(Math.PI * v)) / 2;
  const radius = 0.36 * Math.sin(Math.PI * v) * (1.16 - 0.34 * z);
  return new THREE.Vector3(radius * Math.cos(2 * Math.PI * u), radius * Math.sin(2 * Math.PI * u), z);
}

function writeShape(): void {
  const grid = new THREE.PlaneGeometry(1, 1, MESH.around, MESH.up);
  const { uv } = grid.attributes;
  const [positions, normals]: number[][] = [[], []];
  for (let i = 0; i < uv.count; i++) {
    const [u, v, nudge] = [uv.getX(i), uv.getY(i), 0.001];
    const inside = clamp(v, 2 * nudge, 1 - 2 * nudge);
    const around = shellAt(u + nudge, inside).sub(shellAt(u - nudge, inside));
    const up = shellAt(u, inside + nudge).sub(shellAt(u, inside - nudge));
    positions.push(...shellAt(u, v));
    normals.push(...around.cross(up).normalize());
  }
  const shape = { positions, normals, uvs: [...uv.array], indices: [...grid.index!.array] };
  const short = (_: string, value: unknown) => (typeof value === 'number' ? Number(value.toFixed(4)) : value);
  writeFileSync(`${FOLDER}egg.json`, JSON.stringify(shape, short));
}

function paint(colourAt: (u: number, v: number) => Rgb): Uint8Array {
  const pixels = new Uint8Array(3 * WIDTH * HEIGHT);
  for (let i = 0; i < WIDTH * HEIGHT; i++) {
    const colour = colourAt(((i % WIDTH) + 0.5) / WIDTH, 1 - (Math.floor(i / WIDTH) + 0.5) / HEIGHT);
    pixels.set(
      colour.map((value) => 255 * clamp(value, 0, 1)),
      3 * i,
    );
  }
  return encodePng(WIDTH, HEIGHT, pixels);
}

/** Scales point upwards, each row over the next. `out` runs from a scale's root to its rim, which is `gilt`. */
function scaleAt(u: number, v: number) {
  for (let row = Math.floor(v * SCALES.rows) - 1; ; row++) {
    const across = u * SCALES.around + row / 2 + SCALES.around;
    const out = Math.hypot((Math.abs((across % 1) - 0.5) / 0.56) ** 0.8, (v * SCALES.rows - row) / 1.75);
    if (out >= 1) continue;
    const luck = randomFrom(100 * row + (Math.floor(across) % SCALES.around))();
    return { out, luck, gilt: Math.max(smoothstep(out, 0.86, 0.92), smoothstep(v, 0.9, 0.92)) };
  }
}

const random = randomFrom(7);
/** The shell breaks into plates around these. */
const plates = Array.from({ length: 46 }, () => shellAt(random(), Math.acos(1 - 2 * random()) / Math.PI));
const blows = [shellAt(0.1, 0.62), shellAt(0.45, 0.45), shellAt(0.76, 0.58)];

function cracksAt(u: number, v: number, reach: number): Rgb {
  const point = shellAt(u, v);
  const { x, y, z } = point;
  const jagged = new THREE.Vector3(Math.sin(61 * z + 23 * y), Math.sin(53 * z - 47 * x), Math.sin(67 * x + 59 * y));
  point.addScaledVector(jagged, 0.007);
  const [nearest, second] = plates.map((plate) => plate.distanceTo(point)).sort((one, other) => one - other);
  const strength = 1 - smoothstep(Math.min(...blows.map((blow) => blow.distanceTo(point))), 0.5 * reach, reach);
  const line = (width: number) => strength ** 0.4 * (1 - smoothstep(second - nearest, 0, width * (strength + 0.2)));
  return [line(0.008 + 0.016 * reach), line(0.04), 0.6 * reach * line(0.11)];
}

writeShape();
const shell = paint((u, v) => {
  const { out, luck, gilt } = scaleAt(u, v);
  const scale = blend(WINE, FLAME, v + 0.3 * (luck - 0.5)).map((value) => value * (0.3 + 0.95 * out));
  return blend(scale, GOLD, gilt);
});
execFileSync('convert', ['png:-', '-quality', '88', `${FOLDER}base.jpg`], { input: shell });
writeFileSync(
  `${FOLDER}metal-rough.png`,
  paint((u, v) => blend([0.15, 0.2, 0], [1, 0.7, 0], scaleAt(u, v).gilt)),
);
for (const [i, reach] of CRACK_REACH.entries()) {
  writeFileSync(
    `${FOLDER}crack${i + 1}.png`,
    paint((u, v) => cracksAt(u, v, reach)),
  );
}
