/** The shapes on the map. Their colour is their meaning. */
import type { QuestMarkerState } from '#src/pawns/npc/QuestMarker';
import type { CanvasPoint } from './MapSheet';

type Pen = CanvasRenderingContext2D;

/**
 * Also the base of the pointer's reach: a dot answers within 5 pixels, a quest giver within 5 + 6
 * - 2.5 = 8.5.
 */
export const DOT_MARKER_RADIUS = 2.5;
export const NPC_MARKER_RADIUS = 4.5;
export const QUEST_MARKER_RADIUS = 6;
export const GATE_MARKER_RADIUS = 5;
const OBJECTIVE_RADIUS = 7;
/** A quest giver's diamond is slimmer than it is tall. */
const QUEST_MARKER_SLIMNESS = 0.78;

export const MARKER_COLOURS = {
  local: '#ffffff',
  char: '#5599ff',
  party: '#33dd55',
  mob: '#ee4444',
  npc: '#ffcc33',
  item: '#cc66ff',
} as const;
export const GATE_MARKER_COLOUR = '#4fe3ff';
const OBJECTIVE_COLOUR = '#ff7be0';
export const QUEST_MARKER_COLOURS: Record<QuestMarkerState, string> = {
  new: '#ffd23c',
  special: '#ffd23c',
  daily: '#8cf0a0',
  complete: '#8cf0a0',
  inprogress: '#c9a6ff',
  unavailable: '#8d8d99',
};

/**
 * Offsets from the marked point, with y growing downwards, so the tip at -5 points north when
 * unturned. The corner at [0, 2] notches the tail.
 */
const ARROW = [
  [0, -5],
  [3.5, 4],
  [0, 2],
  [-3.5, 4],
];

const RIM_ARROW = [
  [0, -6],
  [4.6, 4],
  [-4.6, 4],
];
const OBJECTIVE_LINE_DASH = [2.5, 5];

/**
 * The circle stays the pen's current path afterwards. `drawPortal`, `drawPin` and
 * `drawHuntingGround` rely on that to stroke it with `outline`.
 */
export function drawDot(pen: Pen, at: CanvasPoint, colour: string, radius = DOT_MARKER_RADIUS): void {
  pen.beginPath();
  pen.arc(at.x, at.y, radius, 0, 2 * Math.PI);
  pen.fillStyle = colour;
  pen.fill();
}

export function drawNpc(pen: Pen, at: CanvasPoint): void {
  drawShape(pen, at, diamond(NPC_MARKER_RADIUS, NPC_MARKER_RADIUS), MARKER_COLOURS.npc, 1);
}

export function drawQuestGiver(pen: Pen, at: CanvasPoint, colour: string): void {
  // Half as wide as 6 * 0.78 = 4.68 pixels, and half as tall as 6.
  drawShape(pen, at, diamond(QUEST_MARKER_RADIUS * QUEST_MARKER_SLIMNESS, QUEST_MARKER_RADIUS), colour, 1.4);
  drawDot(pen, at, 'rgba(0, 0, 0, 0.72)', 1.4);
}

export function drawPortal(pen: Pen, at: CanvasPoint): void {
  drawDot(pen, at, 'rgba(79, 227, 255, 0.3)', GATE_MARKER_RADIUS);
  // The wide dark stroke must come first: the 1.6 pixels of colour over its 3 leave a dark border
  // of 0.7 on either side.
  outline(pen, 'rgba(0, 0, 0, 0.7)', 3);
  outline(pen, GATE_MARKER_COLOUR, 1.6);
  drawDot(pen, at, '#ffffff', 2);
}

/** `turn` is clockwise from north, in radians. */
export function drawArrow(pen: Pen, at: CanvasPoint, turn: number): void {
  drawShape(pen, at, ARROW, MARKER_COLOURS.local, 1, turn);
}

export function drawPin(pen: Pen, at: CanvasPoint): void {
  // Paints nothing, and only lays the path of the ring for the two strokes below.
  drawDot(pen, at, 'transparent', OBJECTIVE_RADIUS);
  outline(pen, 'rgba(0, 0, 0, 0.7)', 3);
  outline(pen, OBJECTIVE_COLOUR, 1.6);
  // Starts a new path of radius 2.94, so the black outline after it goes around the inner dot and
  // not the ring.
  drawDot(pen, at, OBJECTIVE_COLOUR, 0.42 * OBJECTIVE_RADIUS);
  outline(pen, '#000000', 1);
}

export function drawHuntingGround(pen: Pen, at: CanvasPoint, radius: number): void {
  drawDot(pen, at, 'rgba(255, 123, 224, 0.16)', radius);
  outline(pen, 'rgba(255, 123, 224, 0.45)', 1);
}

export function drawRimArrow(pen: Pen, at: CanvasPoint, turn: number): void {
  drawShape(pen, at, RIM_ARROW, OBJECTIVE_COLOUR, 1.2, turn);
}

export function drawObjectiveLine(pen: Pen, from: CanvasPoint, to: CanvasPoint): void {
  // The dash and the round caps are pen state, and without the restore they would carry over into
  // later outlines.
  pen.save();
  pen.lineCap = 'round';
  pen.setLineDash(OBJECTIVE_LINE_DASH);
  pen.beginPath();
  // The dash pattern is counted from this end, so swapping the ends would shift the dashes as the
  // other end moves.
  pen.moveTo(from.x, from.y);
  pen.lineTo(to.x, to.y);
  outline(pen, 'rgba(0, 0, 0, 0.55)', 2.6);
  outline(pen, OBJECTIVE_COLOUR, 1);
  pen.restore();
}

/** Corners around a point, filled, and with a black rim. */
function drawShape(pen: Pen, at: CanvasPoint, corners: number[][], colour: string, rim: number, turn = 0): void {
  pen.save();
  pen.translate(at.x, at.y);
  // The point is made the origin before the turn, so the shape spins around its own place and not
  // the canvas corner.
  pen.rotate(turn);
  pen.beginPath();
  // On a fresh path the first `lineTo` only sets the starting point, so no `moveTo` is needed.
  for (const [x, y] of corners) pen.lineTo(x, y);
  pen.closePath();
  pen.fillStyle = colour;
  pen.fill();
  outline(pen, '#000000', rim);
  pen.restore();
}

const diamond = (x: number, y: number) => [
  [0, -y],
  [x, 0],
  [0, y],
  [-x, 0],
];

/**
 * Strokes whatever path the pen holds and leaves it there, so calls can be stacked. The colour and
 * width stay set unless the caller restores them.
 */
function outline(pen: Pen, colour: string, width: number): void {
  pen.strokeStyle = colour;
  pen.lineWidth = width;
  pen.stroke();
}
