import * as THREE from 'three';

/** Metres, nose toward +x, up toward +z. */
type Corner = readonly [x: number, y: number, z: number];

const NOSE: Corner = [0.07, 0, 0.006];
const TAIL: Corner = [-0.075, 0, 0];
const LEFT: Corner = [0, 0.024, 0];
const RIGHT: Corner = [0, -0.024, 0];
const TOP: Corner = [0, 0, 0.024];
const BOTTOM: Corner = [0, 0, -0.022];

const BODY: readonly Corner[][] = [
  [NOSE, LEFT, TOP],
  [NOSE, TOP, RIGHT],
  [NOSE, RIGHT, BOTTOM],
  [NOSE, BOTTOM, LEFT],
  [TAIL, TOP, LEFT],
  [TAIL, RIGHT, TOP],
  [TAIL, BOTTOM, RIGHT],
  [TAIL, LEFT, BOTTOM],
  // Ears, and the skin between tail and legs
  [
    [0.05, 0.004, 0.016],
    [0.058, 0.012, 0.018],
    [0.046, 0.016, 0.05],
  ],
  [
    [0.05, -0.004, 0.016],
    [0.046, -0.016, 0.05],
    [0.058, -0.012, 0.018],
  ],
  [
    [-0.065, 0.02, 0],
    [-0.065, -0.02, 0],
    [-0.11, 0, -0.006],
  ],
];

type Outline = readonly (readonly [x: number, y: number])[];

/** The left wing's two plates, each from its own joint: shoulder to wrist, and wrist to wing tip. */
const ARM: Outline = [
  [0, 0],
  [0.045, 0.09],
  [-0.08, 0.085],
  [-0.05, 0.035],
  [-0.08, 0],
];
const HAND: Outline = [
  [0.045, 0],
  [-0.03, 0.19],
  [-0.03, 0.12],
  [-0.095, 0.135],
  [-0.07, 0.07],
  [-0.08, -0.005],
];

/** 1 for the left wing, -1 for the right one. */
export type Side = 1 | -1;

function shape(triangles: readonly (readonly Corner[])[]): THREE.BufferGeometry {
  const geometry = new THREE.BufferGeometry();
  return geometry.setAttribute('position', new THREE.Float32BufferAttribute(triangles.flat(2), 3));
}

/** Every outline can be seen whole from its first point. */
function plate(outline: Outline, side: Side): THREE.BufferGeometry {
  const corners = outline.map(([x, y]): Corner => [x, y * side, 0]);
  return shape(corners.slice(2).map((corner, i) => [corners[0], corners[i + 1], corner]));
}

const skin = (color: number) => new THREE.MeshBasicMaterial({ color, side: THREE.DoubleSide });

function create() {
  return {
    body: shape(BODY),
    arms: { 1: plate(ARM, 1), [-1]: plate(ARM, -1) } as Record<Side, THREE.BufferGeometry>,
    hands: { 1: plate(HAND, 1), [-1]: plate(HAND, -1) } as Record<Side, THREE.BufferGeometry>,
    bodySkin: skin(0x17110f),
    wingSkin: skin(0x2d201c),
  };
}

let shapes: ReturnType<typeof create> | undefined;

/** Made for the first bat, and shared by all for the page's life. */
export function batShapes(): ReturnType<typeof create> {
  return (shapes ??= create());
}
