import * as THREE from 'three';

/** Red, green and blue. */
type Colour = readonly [number, number, number];

/** A streak, brightest in its middle. */
export function createRainTexture(): THREE.Texture {
  const texture = paint(8, 32, [190, 210, 240], (pen) => {
    const streak = pen.createLinearGradient(0, 0, 0, 32);
    streak.addColorStop(0, 'rgb(0 0 0 / 0)');
    streak.addColorStop(0.5, 'rgb(0 0 0 / 0.9)');
    streak.addColorStop(1, 'rgb(0 0 0 / 0)');
    pen.fillStyle = streak;
    pen.fillRect(3, 0, 2, 32);
  });
  // Smaller pictures of something so thin would show nothing.
  texture.generateMipmaps = false;
  texture.minFilter = THREE.LinearFilter;
  return texture;
}

/** A soft flake. */
export function createSnowTexture(): THREE.Texture {
  return paint(32, 32, [255, 255, 255], (pen) => {
    const flake = pen.createRadialGradient(16, 16, 0, 16, 16, 16);
    flake.addColorStop(0, 'rgb(0 0 0 / 1)');
    flake.addColorStop(0.6, 'rgb(0 0 0 / 0.6)');
    flake.addColorStop(1, 'rgb(0 0 0 / 0)');
    pen.fillStyle = flake;
    pen.fillRect(0, 0, 32, 32);
  });
}

/** What is painted says how opaque the colour is. A canvas's own transparent pixels are black, and darken the edges. */
function paint(
  width: number,
  height: number,
  colour: Colour,
  draw: (pen: CanvasRenderingContext2D) => void,
): THREE.Texture {
  const pen = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!;
  draw(pen);
  const { data } = pen.getImageData(0, 0, width, height);
  for (let i = 0; i < data.length; i += 4) data.set(colour, i);
  const texture = new THREE.DataTexture(data, width, height);
  texture.magFilter = THREE.LinearFilter;
  texture.minFilter = THREE.LinearMipmapLinearFilter;
  texture.generateMipmaps = true;
  texture.needsUpdate = true;
  return texture;
}
