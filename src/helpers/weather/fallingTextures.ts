/*
 * Paints small canvas textures for rain and snow, with `paint` supplying the canvas and wrapping
 * the finished drawing.
 */
import * as THREE from 'three';

/** A streak, brightest in its middle. */
export function createRainTexture(): THREE.Texture {
  return paint(8, 32, (pen) => {
    const streak = pen.createLinearGradient(0, 0, 0, 32);
    streak.addColorStop(0, 'rgba(190, 210, 240, 0)');
    streak.addColorStop(0.5, 'rgba(190, 210, 240, 0.9)');
    streak.addColorStop(1, 'rgba(190, 210, 240, 0)');
    pen.fillStyle = streak;
    // Fills 2 of the 8 columns; the rest stays transparent and keeps the streak thin.
    pen.fillRect(3, 0, 2, 32);
  });
}

/** A soft flake. */
export function createSnowTexture(): THREE.Texture {
  return paint(32, 32, (pen) => {
    const flake = pen.createRadialGradient(16, 16, 0, 16, 16, 16);
    flake.addColorStop(0, 'rgba(255, 255, 255, 1)');
    flake.addColorStop(0.6, 'rgba(255, 255, 255, 0.6)');
    flake.addColorStop(1, 'rgba(255, 255, 255, 0)');
    pen.fillStyle = flake;
    // The corners lie beyond the radius of 16 and take the last stop, alpha 0, so no square edge
    // shows.
    pen.fillRect(0, 0, 32, 32);
  });
}

function paint(width: number, height: number, draw: (pen: CanvasRenderingContext2D) => void): THREE.Texture {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  draw(canvas.getContext('2d')!);
  return new THREE.CanvasTexture(canvas);
}
