/*
 * Paints a stall's board straight onto the canvas: slate, frame, the shop's name, then a placard
 * with rays at the upper left. The name is fitted first, because the board's width depends on it.
 * The pen's origin then moves to the board's corner, from which slate, frame and lines are
 * measured. Later parts cover earlier ones, so the order of the calls matters, and the outer save
 * and restore take back what the helpers leave changed on the pen.
 */
import { type Stops, withStops } from '../drawing/gradients';
import type { Pen } from '../Sketch';
import { fitShopName } from './fitShopName';

/** All in pixels. The columns are as wide as the corner blocks. */
const VEND_BOARD_COL_W = 11;
const VEND_BOARD_PLANK = 6;
const VEND_BOARD_H = 42;
const VEND_BOARD_SLATE_PAD = 5;
const VEND_BOARD_MIN_W = 96;
/** The placard stands out to the left of it, and must still be on the plate. */
const VEND_BOARD_MAX_W = 174;
const VEND_BOARD_LINE_GAP = 6.5;
const VEND_BOARD_TEXT = '#fff6dc';
/** Above it, for the placard's rays. */
const VEND_BOARD_HEADROOM = 23;
/**
 * 2 * (11 + 5) = 32, which leaves a name at most 174 - 32 = 142.
 */
const FRAME = 2 * (VEND_BOARD_COL_W + VEND_BOARD_SLATE_PAD);

const stops = (first: string, middle: string, last: string): Stops => [
  [0, first],
  [0.55, middle],
  [1, last],
];
const WOOD = stops('#f0a63c', '#d8842a', '#ad631a');
const STONE = stops('#ded9cf', '#a8a095', '#7a7268');
const GOLD = stops('#fff4bd', '#ffc224', '#bd7705');
const SLATE: Stops = [
  [0, '#4d5563'],
  [1, '#2b313b'],
];
const PLACARD: Stops = [
  [0, '#eaa348'],
  [1, '#b56c20'],
];

/** The slate with the shop's name that stands over a stall. It sinks as far as it must to stay on the plate. */
export function drawVendingBoard(pen: Pen, shopName: string, bottom: number): void {
  pen.save();
  const measure = (text: string, font: string) => Object.assign(pen, { font }).measureText(text).width;
  const { font, lines } = fitShopName(shopName, VEND_BOARD_MAX_W - FRAME, measure);
  // Measuring sets the pen's font as well. This comes after the fitting, so that the chosen font
  // is the one left on the pen when the lines are painted.
  const needed = Math.ceil(Math.max(...lines.map((line) => measure(line, font)))) + FRAME;
  // A text 50 wide needs 82 and gets the least width, 96; one of 100 gets 132.
  const width = Math.max(VEND_BOARD_MIN_W, Math.min(VEND_BOARD_MAX_W, needed));
  // `f` is how far down the pen has been moved already. With 10 there, the board may start at 13,
  // which is 23 on the canvas.
  const highest = VEND_BOARD_HEADROOM - pen.getTransform().f;
  pen.translate(Math.round((pen.canvas.width - width) / 2), Math.max(highest, Math.round(bottom - VEND_BOARD_H)));
  Object.assign(pen, { textAlign: 'center', textBaseline: 'middle', lineJoin: 'round' });

  drawSlate(pen, width);
  drawFrame(pen, width);
  lines.forEach((line, i) => {
    // One line stands in the middle, at 21; two stand at 14.5 and 27.5.
    const y = VEND_BOARD_H / 2 + (2 * i + 1 - lines.length) * VEND_BOARD_LINE_GAP;
    pen.fillStyle = 'rgba(0, 0, 0, 0.6)';
    pen.fillText(line, width / 2 + 1, y + 1.5);
    pen.fillStyle = VEND_BOARD_TEXT;
    pen.fillText(line, width / 2, y + 0.5);
  });
  // Both the placard and its rays start from here, near the board's upper left corner; drawPlacard
  // restores the pen before drawRays moves it on.
  pen.translate(16, -1);
  drawPlacard(pen);
  drawRays(pen);
  pen.restore();
}

/** Fills what `outline` traces, and draws its edge. */
function shape(pen: Pen, fill: string | CanvasGradient, edge: string, lineWidth: number, outline: () => void): void {
  Object.assign(pen, { fillStyle: fill, strokeStyle: edge, lineWidth });
  pen.beginPath();
  outline();
  pen.fill();
  pen.stroke();
}

function drawSlate(pen: Pen, width: number): void {
  // Keeps the shadow to the backing; otherwise everything painted later would cast one too.
  pen.save();
  Object.assign(pen, { fillStyle: '#2f3540', shadowColor: 'rgba(0, 0, 0, 0.5)', shadowBlur: 4, shadowOffsetY: 1 });
  pen.beginPath();
  pen.roundRect(0, 0, width, VEND_BOARD_H, 5);
  pen.fill();
  pen.restore();

  const [left, top, bottom] = [VEND_BOARD_COL_W, VEND_BOARD_PLANK, VEND_BOARD_H - VEND_BOARD_PLANK];
  pen.fillStyle = withStops(pen.createLinearGradient(0, top, 0, bottom), SLATE);
  pen.fillRect(left, top, width - 2 * left, bottom - top);
  pen.fillStyle = 'rgba(255, 255, 255, 0.07)';
  // A slanting streak of light, 10 wide, from (17, 36) up to (33, 6). Filling closes the outline
  // by itself.
  pen.fill(new Path2D(`M${left + 6} ${bottom} L${left + 22} ${top} h10 L${left + 16} ${bottom}`));
}

/** Rails of wood, and stone over their ends. */
function drawFrame(pen: Pen, width: number): void {
  const side = VEND_BOARD_COL_W;
  for (const y of [0, VEND_BOARD_H - VEND_BOARD_PLANK]) {
    const wood = withStops(pen.createLinearGradient(0, y, 0, y + VEND_BOARD_PLANK), WOOD);
    // Half a pixel in on each side, so that the edge, 1 wide, stays within the plank: its middle
    // runs from 0.5 to 5.5, and its paint from 0 to 6.
    shape(pen, wood, 'rgba(92, 46, 10, 0.9)', 1, () => pen.rect(side, y + 0.5, width - 2 * side, VEND_BOARD_PLANK - 1));
    pen.fillStyle = 'rgba(255, 224, 156, 0.38)';
    pen.fillRect(side + 2, y + 1, width - 2 * side - 4, 1);
  }
  // After the rails, whose ends these cover. The column between the corner blocks is 42 - 2 * 11 =
  // 20 high.
  for (const x of [0, width - side]) {
    drawStone(pen, x, side, VEND_BOARD_H - 2 * side);
    for (const y of [0, VEND_BOARD_H - side]) {
      drawStone(pen, x, y, side);
      drawRivet(pen, x + side / 2, y + side / 2);
    }
  }
}

function drawStone(pen: Pen, x: number, y: number, height: number): void {
  const stone = withStops(pen.createLinearGradient(x, y, x + VEND_BOARD_COL_W, y + height), STONE);
  shape(pen, stone, 'rgba(54, 48, 41, 0.95)', 1, () => pen.rect(x + 0.5, y + 0.5, VEND_BOARD_COL_W - 1, height - 1));
}

function drawRivet(pen: Pen, x: number, y: number): void {
  // The inner circle lies up and to the left of the middle, which puts the bright spot there.
  const gold = withStops(pen.createRadialGradient(x - 1.2, y - 1.2, 0.5, x, y, 4.4), GOLD);
  shape(pen, gold, '#38240a', 1, () => pen.arc(x, y, 3.7, 0, 2 * Math.PI));
}

/** Around the origin, a little askew. */
function drawPlacard(pen: Pen): void {
  const [across, down] = [22, 9.5];
  pen.save();
  pen.rotate(-0.22);
  const wood = withStops(pen.createLinearGradient(0, -down, 0, down), PLACARD);
  shape(pen, wood, '#4a2606', 1.2, () => pen.roundRect(-across, -down, 2 * across, 2 * down, 2.5));
  for (const side of [-1, 1]) {
    // One at (17.5, -5) and one at (-17.5, 5): the upper right and lower left corners.
    const screw = () => pen.arc(side * (across - 4.5), -side * (down - 4.5), 2.1, 0, 2 * Math.PI);
    shape(pen, '#dbd6cd', 'rgba(60, 48, 34, 0.8)', 0.7, screw);
  }
  Object.assign(pen, { font: 'bold 13px Arial', strokeStyle: '#7a1810', lineWidth: 3, fillStyle: '#ffd23c' });
  // The outline goes first, so that the fill covers its inner half and the letters keep their full
  // shape.
  pen.strokeText('SALE!', 0, 0.5);
  pen.fillText('SALE!', 0, 0.5);
  pen.restore();
}

/** Off the placard's upper right corner. */
function drawRays(pen: Pen): void {
  const ray = new Path2D('M3.5 -1.2 L12 -3.4 V3.4 L3.5 1.2 Z');
  Object.assign(pen, { fillStyle: '#ffc61e', strokeStyle: 'rgba(88, 58, 6, 0.85)', lineWidth: 0.8 });
  pen.translate(26, -9);
  pen.rotate(-1.15);
  // The turns add up: the rays point at -1.15, -0.53 and 0.09 radians.
  for (let i = 0; i < 3; i++) {
    pen.fill(ray);
    pen.stroke(ray);
    pen.rotate(0.62);
  }
}
