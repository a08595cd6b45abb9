import * as THREE from 'three';

const PIXELS = 64;
/** In the middle, and half way to the rim. */
const DARKEST = 0.5;
const HALF_WAY = 0.3;

const SQUARE = new THREE.PlaneGeometry(1, 1);
let material: THREE.Material | undefined;

/** A round shade of one unit across, which no ray can hit. All of them share one material. */
export function createBlobShadow(): THREE.Mesh {
  material ??= new THREE.MeshBasicMaterial({
    map: paintShade(),
    transparent: true,
    depthWrite: false,
    side: THREE.DoubleSide,
    // A flat thing looks the same in one pass as in a pass for each side.
    forceSinglePass: true,
  });
  const shadow = new THREE.Mesh(SQUARE, material);
  shadow.raycast = () => {};
  return shadow;
}

function paintShade(): THREE.Texture {
  const pixels = new Uint8Array(4 * PIXELS * PIXELS);
  const radius = PIXELS / 2;
  for (let i = 0; i < PIXELS * PIXELS; i++) {
    const out = Math.hypot((i % PIXELS) + 0.5 - radius, Math.floor(i / PIXELS) + 0.5 - radius) / radius;
    const opacity = out < 0.5 ? THREE.MathUtils.lerp(DARKEST, HALF_WAY, 2 * out) : 2 * HALF_WAY * (1 - out);
    pixels[4 * i + 3] = Math.round(255 * Math.max(0, opacity));
  }
  const texture = new THREE.DataTexture(pixels, PIXELS, PIXELS);
  texture.magFilter = texture.minFilter = THREE.LinearFilter;
  texture.needsUpdate = true;
  return texture;
}
