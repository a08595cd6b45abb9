/*
 * Lays out a boss's plate: a panel with crest, caption and name, below it a gauge, and darts at
 * the gauge's ends while the boss is selected. addBoss takes the widths from the sketch and passes
 * them on, while drawPanel and drawRim read their positions from the same constants as addBoss
 * does.
 */
import type { ZoneObject } from '#src/objects/ZoneObject';
import { SEL_ARROW_GAP } from '../const';
import { drawBossCrest } from '../drawing/drawBossCrest';
import { drawDarts } from '../drawing/drawDarts';
import { drawPill, PILL, pillFill } from '../drawing/drawPill';
import { drawName, shortenName } from '../drawing/outlinedText';
import type { Pen, Sketch } from '../Sketch';
import { readHp } from './gauges';
import { splitName } from './nameRow';

const PANEL = { x: 8, y: 22, height: 39 } as const;
/**
 * 22 + 39 / 2 = 41.5, the height of both the crest and the points at the panel's sides.
 */
const MIDDLE = PANEL.y + PANEL.height / 2;
const BAR = { x: 14, y: 65, height: 12 } as const;

/** The name of a boss on a panel of its own, over a long gauge. */
export function addBoss(sketch: Sketch, boss: ZoneObject): void {
  const { x, y } = PANEL;
  const width = sketch.width - 2 * x;
  sketch.add(drawPanel, width);
  sketch.add(drawBossCrest, x + 24, MIDDLE);
  sketch.add(drawCaption, x + 51, y + 12);
  const { tag, proper } = splitName(boss.name);
  // A name that is nothing but a tag is shown as it is. The text starts 50 into the panel, so a
  // limit of width - 58 leaves 8 free at the right.
  sketch.add(drawName, shortenName(proper || tag, width - 58), x + 50, y + 27, '#ffe1ad');

  const barWidth = sketch.width - 2 * BAR.x;
  const hp = readHp(boss);
  if (hp) {
    const filled = pillFill(barWidth, hp.value, hp.max);
    sketch.add(drawPill, BAR.x, BAR.y, barWidth, BAR.height, filled, PILL.BOSS);
    sketch.add(drawRim, barWidth);
  }
  if (boss.selected) {
    sketch.add(drawDarts, BAR.x - SEL_ARROW_GAP, BAR.x + barWidth + SEL_ARROW_GAP, BAR.y + BAR.height / 2);
  }
}

function drawPanel(pen: Pen, width: number): void {
  const { x, y, height } = PANEL;
  const ground = pen.createLinearGradient(0, y, 0, y + height);
  ground.addColorStop(0, 'rgba(82,10,9,0.96)');
  ground.addColorStop(0.52, 'rgba(34,5,6,0.98)');
  ground.addColorStop(1, 'rgba(8,3,4,0.98)');
  pen.beginPath();
  pen.roundRect(x, y, width, height, 7);
  // Keeps the glow to the fill. The path is not part of the saved state, so the stroke after the
  // restore still follows it.
  pen.save();
  pen.shadowColor = 'rgba(255,54,24,0.65)';
  pen.shadowBlur = 9;
  pen.fillStyle = ground;
  pen.fill();
  pen.restore();
  pen.strokeStyle = '#e7a548';
  pen.lineWidth = 1.5;
  pen.stroke();

  pen.beginPath();
  // The sign of `out` turns the triangles: their tips touch the panel's edges, their bases lie 6
  // outside.
  for (const [edge, out] of [
    [x, -6],
    [x + width, 6],
  ]) {
    pen.moveTo(edge, MIDDLE);
    pen.lineTo(edge + out, MIDDLE - 5);
    pen.lineTo(edge + out, MIDDLE + 5);
    pen.closePath();
  }
  pen.fillStyle = '#e7a548';
  pen.fill();

  pen.beginPath();
  pen.moveTo(x + 44, y + 6);
  pen.lineTo(x + 44, y + 33);
  pen.strokeStyle = 'rgba(231,165,72,0.45)';
  pen.lineWidth = 1;
  pen.stroke();
}

function drawCaption(pen: Pen, x: number, y: number): void {
  pen.font = 'bold 7pt Arial';
  pen.fillStyle = '#ffbb5f';
  pen.fillText('<BOSS>', x, y);
}

function drawRim(pen: Pen, width: number): void {
  pen.beginPath();
  pen.roundRect(BAR.x, BAR.y, width, BAR.height, BAR.height / 2);
  pen.strokeStyle = '#dca14c';
  pen.lineWidth = 1;
  pen.stroke();
}
