/*
 * Shows the race track as a painted strip while the event runs on the given map, and takes it away
 * otherwise. `sync` checks the event's numbers and hands the two lines to `follow`, which calls
 * `paint` only when it builds a strip. `paint` turns the margins from metres into pixels, and the
 * layers then draw from those limits alone. The top of the picture is the finish, so y grows
 * towards the start and `finish` is the smaller number.
 */
import { END_MARGIN, FloorGuide, type GuideMap, validPoint } from './FloorGuide';
import { circle, GlowPen, rectangle } from './GlowPen';

type Track = Pick<typeof RedLight, 'active' | 'arenaMap' | 'startLine' | 'finishLine' | 'trackHalfWidth'>;

/** Metres. */
const SIDE_MARGIN = 1.5;
const validHalfWidth = (metres: number): boolean => Number.isFinite(metres) && metres > 0.5;

/** Pixels. */
const WIDTH = 512;
const HEIGHT = 2048;
const CENTRE = WIDTH / 2;
const CHEQUERS = { rows: 2, columns: 16, height: 19 };

/** The race track, just where the server judges it. */
export class RedLightGuide extends FloorGuide {
  constructor() {
    super({ rootName: 'RedLightArenaPresentation', meshName: 'RedLightRaceFloor', opacity: 0.96, paint });
  }

  /**
   * Can be called again and again, since `follow` does nothing while the layout is the same. A
   * half width of 6 gives a strip of 15 metres, margins included.
   */
  sync(map: GuideMap, { active, arenaMap, startLine, finishLine, trackHalfWidth }: Track): void {
    const isHere = active && arenaMap === map.mapIdx && validHalfWidth(trackHalfWidth);
    if (isHere && validPoint(startLine) && validPoint(finishLine)) {
      this.follow(map, startLine, finishLine, 2 * (trackHalfWidth + SIDE_MARGIN));
    } else this.clear();
  }
}

/** The limits of the track in the picture. */
interface Limits {
  left: number;
  right: number;
  start: number;
  finish: number;
}

function paint(width: number, length: number): HTMLCanvasElement {
  const pen = new GlowPen(WIDTH, HEIGHT);
  // For a track of 130 metres the strip is 134 long, so its 2 metre margin is 2048 * 2 / 134,
  // rounded to 31 pixels; the start is then at 2017.
  const finish = Math.max(1, Math.round((HEIGHT * END_MARGIN) / length));
  const left = (WIDTH * SIDE_MARGIN) / width;
  const limits = { left, right: WIDTH - left, start: HEIGHT - finish, finish };
  // The order is the stacking: each layer paints over those before it, so the bed must come first.
  for (const layer of [bed, marks, beacons, startBar, finishBand, lettering]) layer(pen, limits);
  return pen.canvas;
}

function bed(pen: GlowPen, { left, right, start, finish }: Limits): void {
  const [edge, inner] = ['rgba(3,9,18,0.34)', 'rgba(7,18,31,0.56)'];
  pen.fill(
    rectangle(left, 0, right, HEIGHT),
    pen.gradient([left, 0, right, 0], [0, edge], [0.12, inner], [0.5, 'rgba(8,20,34,0.48)'], [0.88, inner], [1, edge]),
  );
  // Clear at `inside`, strongest at `outside`. For the finish `inside` is the lower edge, so the
  // rectangle is drawn upside down; it covers the same area, and the gradient runs upwards.
  const wash = (inside: number, outside: number, rgb: string, opacity: number) =>
    pen.fill(
      rectangle(left, inside, right, outside),
      pen.gradient([0, inside, 0, outside], [0, `rgba(${rgb},0)`], [1, `rgba(${rgb},${opacity})`]),
    );
  wash(start - 310, start + 20, '48,222,130', 0.34);
  wash(finish + 310, finish - 20, '255,204,78', 0.38);
}

function marks(pen: GlowPen, { left, right, start, finish }: Limits): void {
  for (const x of [left, right]) {
    pen.stroke(`M${x} ${finish}V${start}`, 4, 'rgba(169,224,255,0.72)', ['rgba(111,205,255,0.72)', 14]);
  }
  for (const share of [0.34, 0.66]) {
    const line = `M${left + share * (right - left)} ${finish + 75}V${start - 75}`;
    pen.stroke(line, 3, 'rgba(218,237,250,0.28)', undefined, [28, 42]);
  }
  // Arrows that point to the finish, laid from the start upwards. With the finish at 31 and the
  // start at 2017 they sit at 1782, 1537 and so on to 312, seven in all.
  for (let y = start - 235; y > finish + 235; y -= 245) {
    pen.stroke(`M${CENTRE - 25} ${y + 18}l25 -36l25 36`, 7, 'rgba(171,255,214,0.58)', ['rgba(55,235,142,0.74)', 12]);
  }
}

/** They only wear the event's colours; which light is on, the banner says. */
function beacons(pen: GlowPen, { left, right, start, finish }: Limits): void {
  // Both sides get the same colour at each step, red first at the finish end, then green and red
  // by turns.
  for (let y = finish + 190, pair = 0; y < start - 190; y += 220, pair++) {
    const colour = pair % 2 ? 'rgba(55,229,133,0.94)' : 'rgba(255,78,91,0.92)';
    for (const x of [left, right]) beacon(pen, x, y, colour);
  }
  const middle = (start + finish) / 2;
  // The dark disc has to come before the ring and the two lamps, or it would cover them.
  pen.fill(circle(CENTRE, middle, 54), 'rgba(4,12,23,0.78)');
  pen.stroke(circle(CENTRE, middle, 54), 4, 'rgba(226,239,248,0.78)', ['rgba(166,219,255,0.48)', 18]);
  beacon(pen, CENTRE - 18, middle, 'rgba(255,74,74,0.96)');
  beacon(pen, CENTRE + 18, middle, 'rgba(86,226,128,0.96)');
}

function beacon(pen: GlowPen, x: number, y: number, colour: string): void {
  pen.fill(circle(x, y, 7), colour, [colour, 18]);
  pen.stroke(circle(x, y, 7), 2, 'rgba(235,244,255,0.82)');
}

/** Heavier than the finish, for the whole field stands on it. */
function startBar(pen: GlowPen, { left, right, start }: Limits): void {
  // Three layers from wide and faint to narrow and bright. What reaches past the canvas is cut
  // off.
  pen.fill(rectangle(left - 5, start - 46, right + 5, start + 46), 'rgba(86,226,128,0.34)', ['#56e280', 34]);
  pen.stroke(`M${left} ${start}H${right}`, 32, 'rgba(86,226,128,0.96)', ['#56e280', 28]);
  pen.stroke(`M${left} ${start}H${right}`, 10, 'rgba(224,255,239,0.99)', ['#56e280', 6]);
}

function finishBand(pen: GlowPen, { left, right, finish }: Limits): void {
  const { rows, columns, height } = CHEQUERS;
  // Two rows of 19 pixels, one on each side of the finish line. A track 409.6 pixels wide gives
  // cells of 25.6.
  const [top, bottom, width] = [finish - height, finish + height, (right - left) / columns];
  pen.fill(rectangle(left - 5, top - 5, right + 5, bottom + 5), 'rgba(255,210,82,0.72)', ['#ffd66b', 30]);
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      const [x, y] = [left + column * width, top + row * height];
      // A pixel too large, so that no seam shows.
      const cell = rectangle(x, y, x + Math.ceil(width) + 1, y + height + 1);
      pen.fill(cell, (row + column) % 2 ? 'rgba(9,19,34,0.98)' : 'rgba(250,252,255,0.98)');
    }
  }
  // Drawn last, so that it hides the edges of the outer cells, which stick out by less than 2
  // pixels.
  pen.stroke(rectangle(left, top, right, bottom), 4, 'rgba(255,231,155,0.98)');
}

/**
 * Both words stand on the track side of their lines: START above its line, FINISH below.
 */
function lettering(pen: GlowPen, { start, finish }: Limits): void {
  pen.write('START', [CENTRE, start - 118], 96, 'rgba(218,255,235,0.99)', ['#56e280', 20]);
  pen.write('FINISH', [CENTRE, finish + 92], 62, 'rgba(255,244,204,0.99)', ['#ffe28a', 20]);
}
