/*
 * Lays a lane between the two goals while the event runs on the given map, and clears it
 * otherwise. The strip is followed from Red to Blue, so the top of the picture is Blue's end.
 * `paint` draws both halves with the same code: `inward` is 1 or -1 and mirrors each shape about
 * the middle.
 */
import { FloorGuide, type GuideMap, validPoint } from './FloorGuide';
import { circle, GlowPen, rectangle } from './GlowPen';

type Lane = Pick<typeof TugOfWar, 'active' | 'arenaMap' | 'redGoal' | 'blueGoal'>;

/** Metres. */
const GUIDE_WIDTH = 18;

/** Pixels. */
const WIDTH = 256;
const HEIGHT = 1024;
const CENTRE = WIDTH / 2;
const MIDDLE = HEIGHT / 2;

/** Each team's half of the picture; `inward` is the way in which it pushes. */
// biome-ignore format: a row a line reads as a table
const HALVES = [
  {
    goal: 24, inward: 1, chevrons: [105, 197, 289, 381],
    wash: '57,152,255', rail: 'rgba(91,184,255,0.94)', chevron: 'rgba(126,205,255,0.88)', glow: '#4aafff',
    bar: '#279cff', core: 'rgba(218,243,255,0.98)', seal: '#55b7ff',
  },
  {
    goal: 1000, inward: -1, chevrons: [590, 682, 774, 866],
    wash: '255,76,84', rail: 'rgba(255,91,98,0.94)', chevron: 'rgba(255,127,132,0.88)', glow: '#ff4c59',
    bar: '#ff3447', core: 'rgba(255,225,225,0.98)', seal: '#ff5964',
  },
];

/** The lane from the Red goal to the Blue one. */
export class TugOfWarGuide extends FloorGuide {
  constructor() {
    super({ rootName: 'TugOfWarArenaPresentation', meshName: 'TugOfWarFloorGuide', opacity: 0.94, paint });
  }

  sync(map: GuideMap, { active, arenaMap, redGoal, blueGoal }: Lane): void {
    if (active && arenaMap === map.mapIdx && validPoint(redGoal) && validPoint(blueGoal)) {
      this.follow(map, redGoal, blueGoal, GUIDE_WIDTH);
    } else this.clear();
  }
}

/**
 * Takes no size, because everything here is placed in fixed pixels.
 */
function paint(): HTMLCanvasElement {
  const pen = new GlowPen(WIDTH, HEIGHT);
  const dark = (at: number, opacity: number) => [at, `rgba(5,12,24,${opacity})`] as const;
  const bed = pen.gradient(
    [94, 0, 162, 0],
    dark(0, 0),
    dark(0.18, 0.42),
    dark(0.5, 0.64),
    dark(0.82, 0.42),
    dark(1, 0),
  );
  pen.fill(rectangle(90, 24, 166, 1000), bed);

  for (const { goal, inward, wash, rail, glow } of HALVES) {
    const fading = pen.gradient([0, goal, 0, MIDDLE], [0, `rgba(${wash},0.46)`], [1, `rgba(${wash},0.08)`]);
    pen.fill(rectangle(99, goal, 157, MIDDLE), fading);
    // The rails stop 46 pixels short of the middle, at 466 and 558, to leave room for the seal.
    for (const x of [98, 158]) pen.stroke(`M${x} ${goal}V${MIDDLE - 46 * inward}`, 5, rail, [glow, 18]);
  }
  pen.stroke(`M${CENTRE} 36V988`, 3, 'rgba(255,232,164,0.92)', ['rgba(255,218,116,0.9)', 10], [18, 20]);

  // A second pass, so that chevrons, bars and seal lie over the dashed centre line.
  for (const { goal, inward, chevrons, chevron, glow, bar, core, seal } of HALVES) {
    for (const y of chevrons) {
      // The tip is 18 pixels inward of y: 105 gives 123, and 590 gives 572.
      pen.stroke(`M111 ${y - 10 * inward}l17 ${28 * inward}l17 ${-28 * inward}`, 7, chevron, [glow, 10]);
    }
    pen.stroke(`M22 ${goal}H234`, 13, bar, [bar, 22]);
    pen.stroke(`M22 ${goal}H234`, 4, core, [bar, 5]);
    // With the same sweep flag, going left to right draws the upper half ring and right to left
    // the lower one.
    pen.stroke(`M${CENTRE - 48 * inward} ${MIDDLE}a48 48 0 0 1 ${96 * inward} 0`, 12, seal, [glow, 18]);
  }
  pen.stroke(circle(CENTRE, MIDDLE, 36), 4, 'rgba(255,226,145,0.98)', ['#ffd66f', 12]);
  pen.fill(`M${CENTRE} ${MIDDLE - 10}l10 10l-10 10l-10 -10Z`, 'rgba(255,238,180,0.94)');
  return pen.canvas;
}
