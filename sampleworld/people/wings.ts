/** Wings in the body's axes: x runs to the side, y to the back and z up, from the point between the shoulders. */

import { mix } from '../maths';
import type { Paint } from '../palette';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';

type Flat = readonly [side: number, up: number];

const { cos, sin, PI } = Math;

/** Curves a flat wing away from the back, on which its root lies, and gives it its partner. */
const spread = (wing: Shape) =>
  wing
    .bend((place) => {
      place.y += 0.45 * place.x - 0.15 * place.x ** 2 - 0.05 + 0.3 * Math.max(0, -place.z);
    })
    .pair();

/** Dark at its quill and light at its tip. The angle is from straight out, upwards. */
function feather([x, z]: Flat, angle: number, length: number, width: number, lift: number, paint: Paint): Shape {
  const shape = new Shape();
  const corner = (along: number, across: number, tone: number) =>
    shape.corner(
      x + along * length * cos(angle) - across * width * sin(angle),
      // Tilted like slates, so that neighbours never lie in one plane.
      lift + 0.008 * across,
      z + along * length * sin(angle) + across * width * cos(angle),
      paint,
      tone,
    );
  const [quill, tip] = [corner(0, 0, 0.35), corner(1, 0.25, 1)];
  const [upper, lower] = [corner(0.3, 1, 0.7), corner(0.3, -1, 0.15)];
  const [farUpper, farLower] = [corner(0.8, 0.9, 1), corner(0.8, -0.8, 0.45)];
  shape.faces.push(quill, upper, lower, farUpper, tip, farLower);
  return shape.quad(upper, farUpper, farLower, lower);
}

/** A bird's wings: three rows of feathers along an arm, from the long ones to the short. */
export function featheredWings(paints: readonly [Paint, Paint, Paint], size: number): Shape {
  const arm = (part: number): Flat => [0.05 + 0.62 * part ** 1.25, 0.02 + 0.46 * sin(0.56 * PI * part)];
  const rows = [
    { count: 13, length: 1, width: 0.052, lifts: [0] },
    { count: 10, length: 0.6, width: 0.052, lifts: [-0.018, 0.018] },
    { count: 8, length: 0.3, width: 0.05, lifts: [-0.034, 0.034] },
  ];
  const wing = new Shape();
  rows.forEach(({ count, length, width, lifts }, row) => {
    for (let i = 0; i < count; i++) {
      const part = (i + 0.4) / (count - 0.6);
      const [angle, long] = [mix(-1.45, 0.3, part ** 1.9), length * mix(0.42, 0.72, sin(0.6 * PI * part))];
      for (const lift of lifts) wing.add(feather(arm(part), angle, long, width, lift, paints[row]));
    }
  });
  const bone = [0, 0.2, 0.4, 0.6, 0.8, 1].map((part) => {
    const [x, z] = arm(part);
    return { at: [x, 0, z] as const, width: mix(0.04, 0.022, part), depth: 0.04 };
  });
  wing.add(tube(bone, { sides: 5, paint: paints[2], end: 0.08 }).light({ middle: 0.75 }));
  return spread(wing.scale(size, 1, size));
}

/** A moth's wings: two lobes a side, each with a pale hem and an eye. */
export function mothWings(): Shape {
  const STEPS = 12;
  const lobe = (angle: number, length: number, width: number): Shape => {
    const outline = (i: number, part: number) => {
      const turn = (i / STEPS - 0.5) * PI;
      const scallop = part === 1 && i % 2 ? 0.96 : 1;
      const [along, across] = [
        cos(turn) ** 0.7 * length * part * scallop,
        sin(2 * turn) * cos(turn) ** 0.2 * width * part,
      ];
      return [0.03 + along * cos(angle) - across * sin(angle), 0, along * sin(angle) + across * cos(angle)] as const;
    };
    const band = (from: number, to: number, paint: Paint, inner: number, outer: number) => {
      const shape = new Shape();
      for (let i = 0; i <= STEPS; i++) {
        shape.corner(...outline(i, from), paint, inner);
        shape.corner(...outline(i, to), paint, outer - (i % 2 ? 0.2 : 0));
        if (i > 0) shape.quad(2 * i - 2, 2 * i - 1, 2 * i + 1, 2 * i);
      }
      return shape;
    };
    const spot = (radius: number, lift: number, paint: Paint) => {
      const [x, , z] = outline(STEPS / 2, 0.62);
      const shape = new Shape();
      shape.corner(x, lift, z, paint, 1);
      for (let i = 0; i < 8; i++) {
        shape.corner(x + radius * cos((i * PI) / 4), lift, z + radius * sin((i * PI) / 4), paint, 0.5);
        shape.faces.push(0, 1 + i, 1 + ((i + 1) % 8));
      }
      return shape;
    };
    const eyes = [-1, 1].flatMap((side) => [
      spot(0.3 * width, 0.012 * side, 'lamp'),
      spot(0.16 * width, 0.02 * side, 'night'),
    ]);
    return band(0, 0.45, 'dusk', 0.1, 0.6).add(
      band(0.45, 0.86, 'dusk', 0.55, 1),
      band(0.86, 1, 'charm', 0.3, 0.9),
      ...eyes,
    );
  };
  return spread(lobe(0.55, 0.95, 0.3).add(lobe(-0.62, 0.68, 0.24).move(0, 0.03, 0)));
}
