/*
 * Draws a mirrored pair of arrowheads, filled with gold and outlined in black, around whatever
 * lies between the two tips.
 */
import type { Pen } from '../Sketch';

/** Two golden darts that point at the target between their tips. */
export function drawDarts(pen: Pen, leftTip: number, rightTip: number, middle: number): void {
  const gold = pen.createLinearGradient(0, middle - 6, 0, middle + 6);
  gold.addColorStop(0, '#fff3a0');
  gold.addColorStop(0.5, '#ffd400');
  gold.addColorStop(1, '#a87800');
  pen.lineWidth = 1;
  pen.strokeStyle = 'black';
  pen.fillStyle = gold;
  // The sign points away from the target: a left tip at 40 has its notch at 35 and its back
  // corners at 32.
  for (const [tip, back] of [
    [leftTip, -1],
    [rightTip, 1],
  ]) {
    pen.beginPath();
    pen.moveTo(tip, middle);
    pen.lineTo(tip + 8 * back, middle - 6);
    pen.lineTo(tip + 5 * back, middle);
    pen.lineTo(tip + 8 * back, middle + 6);
    pen.closePath();
    pen.fill();
    pen.stroke();
  }
}
