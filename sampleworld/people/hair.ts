import type { Paint } from '../palette';
import { blob } from '../shapes/blob';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import type { Gender } from './figure';
import { aroundHead, CROWN, intoHeadBone } from './head';

const { PI, abs, max, sin } = Math;

/** Where the hair begins, from the middle of the forehead over the ear to the nape. */
const HAIRLINE: readonly [angle: number, height: number][] = [
  [0, 0.222],
  [0.5, 0.214],
  [0.9, 0.186],
  [1.15, 0.132],
  [1.36, 0.092],
  [1.5, 0.134],
  [1.9, 0.126],
  [2.1, 0.06],
  [2.6, 0.024],
  [PI, 0.018],
];

function hairline(angle: number): number {
  const around = abs(angle);
  const next = max(
    1,
    HAIRLINE.findIndex(([at]) => at >= around),
  );
  const [a, b] = [HAIRLINE[next - 1], HAIRLINE[next]];
  return a[1] + ((b[1] - a[1]) * (around - a[0])) / (b[0] - a[0]);
}

/** A place in the hair: angle around the head, height above its joint, distance from the skin, half the lock's width. */
type Step = readonly [angle: number, height: number, lift: number, width: number];

/** How hair is done up for a kind of headgear. */
interface Variant {
  /** From this height up it lies flat, and nothing is piled on top. */
  flatFrom?: number;
  /** Full locks that reach farther around the head are tucked away. */
  tuckedFrom?: number;
  /** What hangs behind: lowered by so much, wound up at the nape, or out of sight. */
  tail: number | 'wound' | 'tucked';
}

/** In the order of a style's five models; a cap's row names the one that it needs. */
const VARIANTS: readonly Variant[] = [
  { tail: 0 },
  // Under a hat, a hood, a helmet, a kerchief.
  { flatFrom: 0.2, tail: 0.05 },
  { flatFrom: 0.2, tuckedFrom: 1, tail: 'tucked' },
  { flatFrom: 0.09, tail: 0.14 },
  { flatFrom: 0.15, tuckedFrom: 1, tail: 'wound' },
];

export const HAIR_VARIANTS = VARIANTS.length;
export const UNDER_A_HAT = 1;

/** Builds a head of hair out of a cap and locks. */
class Barber {
  readonly shape = new Shape();
  readonly gender: Gender;
  readonly variant: Variant;

  constructor(gender: Gender, variant: Variant) {
    this.gender = gender;
    this.variant = variant;
  }

  cap(full: number, raise = 0): this {
    const thick = this.variant.flatFrom ? Math.min(full, 0.009) : full;
    const sides = 22;
    const rows = [0, 0.06, 0.35, 0.62, 0.82, 0.95, 1];
    const cap = new Shape();
    for (const [k, row] of rows.entries()) {
      for (let i = 0; i < sides; i++) {
        const angle = (i / sides) * 2 * PI - PI;
        const from = hairline(angle) + raise;
        const lift = k === 0 ? -0.004 : thick * (0.55 + 0.45 * sin(PI * (0.15 + 0.7 * row)));
        const [x, y, z] = aroundHead(this.gender, angle, from + (CROWN - from) * row, lift);
        cap.corner(x, y, z + (k > 2 ? thick * 0.7 * row : 0));
      }
    }
    for (let k = 0; k + 1 < rows.length; k++) {
      for (let i = 0; i < sides; i++) {
        const next = (i + 1) % sides;
        cap.quad(k * sides + i, k * sides + next, (k + 1) * sides + next, (k + 1) * sides + i);
      }
    }
    const top = cap.corner(0, 0.016, CROWN + thick * 1.1);
    for (let i = 0; i < sides; i++) {
      cap.faces.push((rows.length - 1) * sides + i, (rows.length - 1) * sides + ((i + 1) % sides), top);
    }
    this.shape.add(cap);
    return this;
  }

  lock(...loose: readonly Step[]): this {
    const { flatFrom = Infinity, tuckedFrom = Infinity } = this.variant;
    if (loose.some(([angle, , lift]) => abs(angle) > tuckedFrom && lift > 0.02)) return this;
    const steps = loose.map((step): Step => {
      const [angle, height, lift, width] = step;
      return height < flatFrom ? step : [angle, Math.min(height, 0.262), Math.min(lift, 0.003), Math.min(width, 0.02)];
    });
    const places = steps.map(([angle, height, lift]) => {
      // Below the ears it hangs free, and doesn't follow the jaw.
      const inside = Math.min(CROWN, max(0.05, height));
      const [x, y] = aroundHead(this.gender, angle, inside, lift);
      return [x, y, height + (height > CROWN - 0.03 ? lift * 0.6 : 0)] as const;
    });
    const [x, y] = places[places.length >> 1];
    const far = Math.hypot(x, y) || 1;
    this.shape.add(
      tube(
        places.map((at, i) => ({ at, width: steps[i][3], depth: steps[i][3] * 0.52 })),
        { sides: 6, front: [x / far, y / far, 0.25], start: 0.002, end: 0.006 },
      ),
    );
    return this;
  }

  /** The same lock on both sides. */
  locks(...steps: readonly Step[]): this {
    return this.lock(...steps).lock(
      ...steps.map(([angle, height, lift, width]): Step => [-angle, height, lift, width]),
    );
  }

  add(shape: Shape): this {
    this.shape.add(shape);
    return this;
  }

  /** What only a bare head has room for. */
  pile(shape: Shape): this {
    return this.variant.flatFrom ? this : this.add(shape);
  }

  tail(shape: Shape): this {
    const { tail } = this.variant;
    return typeof tail === 'number' ? this.add(shape.move(0, -0.3 * tail, -tail)) : this;
  }
}

type Cut = (barber: Barber, gender: Gender) => Barber;

/** The cuts, each of which comes in several colours. */
const CUTS: readonly Cut[] = [
  // Short and windblown.
  (barber) => {
    barber.cap(0.016);
    for (let i = 0; i < 9; i++) {
      const angle = (i - 4) * 0.24;
      barber.lock(
        [angle * 1.5, 0.262, 0.004, 0.02],
        [angle + 0.12, 0.262, 0.032, 0.024],
        [angle + 0.2, 0.238 - (i % 3) * 0.006, 0.046, 0.006],
      );
    }
    for (const angle of [1.25, 1.8, 2.4, 3])
      barber.locks([angle, 0.2, 0.01, 0.03], [angle + 0.1, 0.12, 0.022, 0.02], [angle + 0.15, 0.07, 0.018, 0.005]);
    return barber;
  },
  // Parted and swept to one side.
  (barber) => {
    barber.cap(0.017);
    for (let i = 0; i < 6; i++) {
      const t = i / 5;
      barber.lock(
        [-0.62 - t * 0.9, 0.272 - t * 0.01, 0.008, 0.016],
        [-0.1 - t * 0.5, 0.286, 0.026, 0.03],
        [0.62 + t * 0.2, 0.248 - t * 0.01, 0.028, 0.026],
        [1.02 + t * 0.5, 0.196 - t * 0.02, 0.014, 0.007],
      );
    }
    return barber;
  },
  // Tied back.
  (barber, gender) => {
    barber.cap(0.012);
    const long = gender === 'female' ? 0.27 : 0.18;
    const tail = (t: number) =>
      [0.012 * sin(t * 5), 0.138 + 0.075 * sin(t * 2.2), 0.2 - t * long + 0.03 * sin(t * PI)] as const;
    barber.tail(
      tube(
        [0, 0.15, 0.4, 0.7, 0.9, 1].map((t, i) => ({
          at: tail(t),
          width: [0.018, 0.034, 0.04, 0.033, 0.018, 0.005][i],
        })),
        { sides: 7, front: [0, 1, 0], end: 0.004 },
      ),
    );
    barber.locks([0.2, 0.268, 0.008, 0.016], [0.6, 0.225, 0.018, 0.022], [0.98, 0.155, 0.01, 0.008]);
    return barber;
  },
  // Long and loose.
  (barber, gender) => {
    barber.cap(0.019);
    const low = gender === 'female' ? -0.13 : -0.06;
    for (let i = 0; i < 8; i++) {
      const angle = 1.18 + (i / 7) * (PI - 1.18);
      barber.locks(
        [angle * 0.9, 0.25, 0.012, 0.024],
        [angle, 0.14, 0.026, 0.034],
        [angle + 0.05, 0.02, 0.03 + 0.012 * (i % 2), 0.034],
        [angle - 0.06, low + 0.012 * (i % 3), 0.028, 0.007],
      );
    }
    barber.locks(
      [0.1, 0.285, 0.01, 0.016],
      [0.55, 0.262, 0.026, 0.024],
      [0.95, 0.2, 0.02, 0.02],
      [1.1, 0.1, 0.016, 0.006],
    );
    return barber;
  },
  // Cut at the chin.
  (barber) => {
    barber.cap(0.02);
    for (let i = 0; i < 8; i++) {
      const angle = 1.05 + (i / 7) * (PI - 1.05);
      barber.locks(
        [angle, 0.22, 0.012, 0.03],
        [angle, 0.1, 0.034, 0.036],
        [angle, 0.03, 0.03, 0.026],
        [angle, 0.008, 0.014, 0.012],
      );
    }
    for (let i = 0; i < 6; i++) {
      const angle = (i - 2.5) * 0.27;
      barber.lock([angle * 0.7, 0.272, 0.012, 0.02], [angle, 0.235, 0.024, 0.024], [angle * 1.08, 0.176, 0.012, 0.014]);
    }
    return barber;
  },
  // Wound into a knot.
  (barber) => {
    barber.cap(0.011);
    barber.pile(blob([0, 0.07, 0.315], [0.046, 0.044, 0.036], { sides: 9, rows: 6 }));
    barber.pile(blob([0, 0.06, 0.292], [0.04, 0.038, 0.014], { sides: 9, rows: 4 }));
    barber.locks([0.3, 0.255, 0.006, 0.014], [0.8, 0.2, 0.014, 0.02], [1.08, 0.12, 0.008, 0.008]);
    return barber;
  },
  // Braids for her, a crest for him.
  (barber, gender) => {
    if (gender === 'male') {
      barber.cap(0.01, 0.004);
      for (let i = 0; i < 9; i++) {
        const t = i / 8;
        const y = -0.085 + t * 0.2;
        const z = 0.272 + 0.02 * sin(t * PI) - (t > 0.75 ? (t - 0.75) * 0.35 : 0);
        barber.pile(
          tube(
            [
              { at: [0, y, z - 0.02], width: 0.018, depth: 0.022 },
              { at: [0, y + 0.012, z + 0.022], width: 0.014, depth: 0.02 },
              { at: [0, y + 0.034, z + 0.05 + 0.006 * (i % 2)], width: 0.004, depth: 0.007 },
            ],
            { sides: 6, end: 0.004 },
          ),
        );
      }
      return barber;
    }
    barber.cap(0.014);
    for (let i = 0; i < 8; i++) {
      const t = i / 7;
      const bead = blob(
        [0.098 + 0.018 * t, 0.004 - 0.075 * t, 0.075 - i * 0.031],
        [0.019 - 0.007 * t, 0.019 - 0.007 * t, 0.021],
        { sides: 6, rows: 4 },
      );
      barber.add(bead.pair());
    }
    barber.locks(
      [0.06, 0.285, 0.008, 0.014],
      [0.5, 0.252, 0.02, 0.022],
      [0.92, 0.19, 0.014, 0.016],
      [1.3, 0.12, 0.012, 0.008],
    );
    return barber;
  },
];

const COLOURS: readonly Paint[] = ['chestnut', 'raven', 'wheat', 'copper', 'silver'];

export const HAIR_STYLES = 21;

function hairColour(style: number): Paint {
  return COLOURS[(style + 2 * Math.floor(style / CUTS.length)) % COLOURS.length];
}

export function hair(gender: Gender, style: number, variant = 0): Shape {
  const { shape } = CUTS[style % CUTS.length](new Barber(gender, VARIANTS[variant]), gender);
  if (VARIANTS[variant].tail === 'wound')
    shape.add(blob([0, 0.098, 0.036], [0.04, 0.032, 0.03], { sides: 8, rows: 5 }));
  shape.paint(hairColour(style)).light({ contrast: 0.26, fall: 0.3, middle: 0.5 });
  return intoHeadBone(shape, gender);
}
