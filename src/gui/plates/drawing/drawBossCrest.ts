/*
 * Paints a small skull around a given point in layers: glow, bone, dark eyes and nose, then teeth.
 * Each part begins a new path, or the next fill would take in the earlier shapes.
 */
import type { Pen } from '../Sketch';

/**
 * Offsets from the right cheek round the jaw to the left, going on where the arc of the cranium
 * ends.
 */
const SKULL = [
  [9, 6],
  [5, 10],
  [-5, 10],
  [-9, 6],
] as const;

/** A skull in an ember's glow. */
export function drawBossCrest(pen: Pen, x: number, y: number): void {
  const halo = pen.createRadialGradient(x, y, 2, x, y, 16);
  halo.addColorStop(0, 'rgba(255,196,92,0.42)');
  halo.addColorStop(1, 'rgba(175,22,16,0)');
  pen.fillStyle = halo;
  pen.fillRect(x - 17, y - 17, 34, 34);

  const bone = pen.createLinearGradient(0, y - 13, 0, y + 11);
  bone.addColorStop(0, '#fff0c7');
  bone.addColorStop(1, '#d79043');
  pen.beginPath();
  pen.arc(x, y - 2, 11, Math.PI, 0);
  for (const [right, down] of SKULL) pen.lineTo(x + right, y + down);
  pen.closePath();
  pen.fillStyle = bone;
  pen.fill();
  pen.strokeStyle = '#4b0b08';
  pen.lineWidth = 1.5;
  pen.stroke();

  pen.beginPath();
  // No moveTo is needed between the eyes: the line that joins them runs back over itself and
  // encloses no area.
  pen.arc(x - 4, y, 2.5, 0, 2 * Math.PI);
  pen.arc(x + 4, y, 2.5, 0, 2 * Math.PI);
  pen.moveTo(x, y + 3);
  pen.lineTo(x - 2, y + 6);
  pen.lineTo(x + 2, y + 6);
  pen.fillStyle = '#3a0807';
  pen.fill();

  pen.beginPath();
  for (const right of [-3, 0, 3]) {
    pen.moveTo(x + right, y + 7);
    pen.lineTo(x + right, y + 11);
  }
  pen.strokeStyle = '#7a2a17';
  pen.lineWidth = 1;
  pen.stroke();
}
