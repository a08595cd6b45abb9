/*
 * Holds, for each crest, the lights that play around its picture. drawCrest looks a style up by
 * the crest's name, calls its back layer, draws the picture with the halo, then the sparkles, and
 * calls the front layer last. The layers get the crests' clock in seconds and keep no state
 * between calls, so a clock that stands still gives the same lights again.
 */
import { withStops } from '../drawing/gradients';
import type { Pen } from '../Sketch';
import type { Crest } from './crestOf';
import { type Box, drawDisc, drawGlowPool, drawMotes, drawTwinkles, TURN } from './lights';

/** On a highlight of the picture: shares of its box, pixels, and a share of the sparkles' cycle. */
type Sparkle = readonly [x: number, y: number, size: number, phase: number];
/**
 * Whoever changes the transform, alpha or shadow here must restore them, as drawCrest goes on with
 * the same pen.
 */
type Layer = (pen: Pen, box: Box, now: number) => void;

export interface CrestStyle {
  /** Pixels; without one the picture keeps its proportions. */
  width?: number;
  /**
   * Shadow colour under the picture, which is drawn twice, so the halo comes out stronger than its
   * alpha says.
   */
  halo: string;
  sparkleGlow: string;
  /**
   * A phase shifts the start within the 2.6 second cycle: 0.5 makes a sparkle flash 1.3 seconds
   * apart from one with 0.
   */
  sparkles: readonly Sparkle[];
  back?: Layer;
  front?: Layer;
}

const STAFF_BANNER_W = 152;
/**
 * The height is how far the rays reach up and down from their centre, in pixels, whatever the
 * crest's width.
 */
const FAN = { rays: 12, height: 32 };

const STAFF_SPARKLES: readonly Sparkle[] = [
  [0.5, 0.2, 4.8, 0],
  [0.06, 0.14, 3.6, 0.2],
  [0.94, 0.14, 3.6, 0.7],
  [0.235, 0.62, 3.4, 0.5],
  [0.765, 0.62, 3.4, 0.35],
  [0.5, 0.9, 3.6, 0.85],
];

const STAFF: CrestStyle = {
  width: STAFF_BANNER_W,
  halo: 'rgba(255, 108, 205, 0.34)',
  sparkleGlow: 'rgba(255, 232, 250, 0.85)',
  sparkles: STAFF_SPARKLES,
};

/** Of the second and the third place. */
const CROWN_SPARKLES: readonly Sparkle[] = [
  [0.5, 0.05, 4.4, 0],
  [0.5, 0.235, 4.8, 0.5],
  [0.42, 0.3, 3, 0.75],
  [0.575, 0.3, 3, 0.25],
  [0.5, 0.75, 4.2, 0.3],
];

/**
 * Shares of the box: motes start 85% of the way down and end 45% of its height above the top edge.
 * The spread lets lanes run from -0.08 to 1.08 of the width.
 */
const RISING = { spread: 0.08, from: 0.85, to: -0.45 };
/**
 * Glow and core are bare "r, g, b", because drawMotes puts them into rgba() with an opacity of its
 * own.
 */
const GOLD_DUST = {
  ...RISING,
  count: 9,
  period: 2.8,
  seed: 1,
  size: 1.4,
  sway: 3,
  glow: '255, 196, 60',
  core: '255, 244, 190',
};
const SNOW = {
  ...RISING,
  count: 7,
  period: 4.2,
  seed: 2,
  size: 1.2,
  sway: 4,
  glow: '110, 175, 255',
  core: '236, 246, 255',
};
const EMBERS = {
  ...RISING,
  count: 10,
  period: 1.9,
  seed: 3,
  size: 1.3,
  sway: 2.5,
  glow: '255, 110, 24',
  core: '255, 206, 130',
};
/**
 * Here the glow is a whole colour, since it goes straight into shadowColor. Lit for 0.45 of 1.7
 * seconds, a twinkle shows for about 0.77.
 */
const GOLD_TWINKLES = { count: 3, period: 1.7, seed: 4, size: 4.4, glow: 'rgba(255, 236, 160, 0.90)' };
const FROST_TWINKLES = { count: 4, period: 2.1, seed: 5, size: 4, glow: 'rgba(180, 220, 255, 0.90)' };

/** How the light plays around each crest. */
export const CREST_STYLES: Readonly<Record<Crest, CrestStyle>> = {
  staff: STAFF,
  influencer: { ...STAFF, back: drawOrbit },
  'season-top1': {
    halo: 'rgba(255, 196, 60, 0.38)',
    sparkleGlow: GOLD_TWINKLES.glow,
    sparkles: [
      [0.5, 0.04, 4.6, 0],
      [0.5, 0.29, 4.8, 0.55],
      [0.234, 0.33, 3.6, 0.72],
      [0.764, 0.33, 3.6, 0.4],
      [0.5, 0.77, 4.2, 0.28],
      [0.087, 0.63, 3.2, 0.86],
      [0.908, 0.63, 3.2, 0.14],
    ],
    back: drawFan,
    front(pen, box, now) {
      drawMotes(pen, box, now, GOLD_DUST);
      drawTwinkles(pen, box, now, GOLD_TWINKLES);
    },
  },
  'season-top2': {
    halo: 'rgba(110, 175, 255, 0.40)',
    sparkleGlow: FROST_TWINKLES.glow,
    sparkles: [...CROWN_SPARKLES, [0.19, 0.38, 3.6, 0.62], [0.78, 0.38, 3.6, 0.1]],
    back(pen, box, now) {
      // The opacity swings between 0.32 and 0.52, once in about 3.3 seconds.
      drawGlowPool(pen, box, '120, 185, 255', 0.42 + 0.1 * Math.sin(1.9 * now));
      drawMotes(pen, box, now, SNOW);
    },
    front: (pen, box, now) => drawTwinkles(pen, box, now, FROST_TWINKLES),
  },
  'season-top3': {
    halo: 'rgba(255, 140, 60, 0.38)',
    sparkleGlow: 'rgba(255, 200, 150, 0.90)',
    sparkles: [...CROWN_SPARKLES, [0.175, 0.36, 3.6, 0.62], [0.81, 0.37, 3.6, 0.1]],
    back(pen, box, now) {
      // Three sines out of step look irregular; together they repeat only after about 63 seconds.
      // Their sum stays within 0.28 either way, so the opacity below stays between about 0.20 and
      // 0.46.
      const flicker =
        0.14 * Math.sin(7.1 * now) + 0.09 * Math.sin(11.7 * now + 1.3) + 0.05 * Math.sin(19.3 * now + 2.1);
      drawGlowPool(pen, box, '255, 120, 32', 0.46 * (0.72 + flicker));
    },
    front: (pen, box, now) => drawMotes(pen, box, now, EMBERS),
  },
};

/** A ring on which two lights chase each other. */
function drawOrbit(pen: Pen, { x, y, width, height }: Box, now: number): void {
  // Half axes of the ring, used for the lights as well, so that these stay on its line.
  const [across, down] = [0.47 * width, 0.4 * height];
  pen.save();
  pen.translate(x + width / 2, y + 0.58 * height);
  pen.globalAlpha = 0.72 + 0.18 * Math.sin(1.6 * Math.PI * now);
  Object.assign(pen, { lineWidth: 2, strokeStyle: 'rgba(62, 224, 255, 0.42)' });
  Object.assign(pen, { shadowColor: 'rgba(0, 220, 255, 0.9)', shadowBlur: 10 });
  pen.beginPath();
  pen.ellipse(0, 0, across, down, 0, 0, TURN);
  pen.stroke();
  // The sign puts the second light exactly opposite the first. Both need about 3.5 seconds for a
  // lap.
  for (const [side, colour, shadowColor] of [
    [1, '#d9fbff', 'rgba(40, 232, 255, 0.95)'],
    [-1, '#ffe47a', 'rgba(255, 190, 35, 0.95)'],
  ] as const) {
    Object.assign(pen, { shadowColor, shadowBlur: 8 });
    drawDisc(pen, side * across * Math.cos(1.8 * now), side * down * Math.sin(1.8 * now), 2.1, colour);
  }
  pen.restore();
}

/** Rays that turn slowly, squashed so that they keep clear of the name. */
function drawFan(pen: Pen, { x, y, width, height }: Box, now: number): void {
  const reach = 0.85 * width;
  pen.save();
  pen.translate(x + width / 2, y + 0.45 * height);
  // The rays are laid out in a circle of radius reach and squashed to 32 pixels up and down. It
  // must follow the translate, or the centre would be moved too.
  pen.scale(1, FAN.height / reach);
  pen.globalAlpha = 0.8 + 0.2 * Math.sin(1.1 * Math.PI * now);
  // The gradient is squashed along with the rays, and its clear last stop lets them fade out
  // before their ends.
  pen.fillStyle = withStops(pen.createRadialGradient(0, 0, 0.12 * reach, 0, 0, reach), [
    [0, 'rgba(255, 228, 125, 0.70)'],
    [0.5, 'rgba(255, 192, 52, 0.40)'],
    [1, 'rgba(255, 170, 20, 0)'],
  ]);
  pen.beginPath();
  for (let i = 0; i < FAN.rays; i++) {
    // Twelve rays stand 30 degrees apart, broad and narrow in turn. Half breadths of 0.14 and 0.09
    // radians leave a gap between neighbours.
    const [angle, half] = [0.3 * now + (i * TURN) / FAN.rays, i % 2 ? 0.09 : 0.14];
    pen.moveTo(0, 0);
    for (const edge of [angle - half, angle + half]) pen.lineTo(reach * Math.cos(edge), reach * Math.sin(edge));
  }
  pen.fill();
  pen.restore();
}
