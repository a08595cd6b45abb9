/*
 * Models caps and glasses around the head and hands them over in the space of the attachment point
 * they hang from. Shapes are built above the head's joint, with the face towards negative y,
 * either from plain rings or along the skin through aroundHead and onFace, which is why they need
 * the gender. Parts are joined first, and intoDummy comes last, since it leaves the space in which
 * the parts fit together. CAPS is looked up by number, and a number without an entry gives
 * undefined.
 */
import * as THREE from 'three';
import type { Paint } from '../palette';
import { blob } from '../shapes/blob';
import { drape } from '../shapes/drape';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import { AVATAR_RIGS, BUILDS } from './avatarRigs';
import type { Gender } from './figure';
import { aroundHead, CROWN, HEAD_SIZE, onFace } from './head';

/** What is modelled above the head's joint goes into the space of an attachment point of the head. */
function intoDummy(shape: Shape, gender: Gender, dummy: number): Shape {
  // Scaling comes first, about the head's joint, so that the headgear grows just as the head does;
  // then it is raised to the joint's height and taken into the attachment point's space. Without
  // the clone, `invert` would change the rig's own matrix.
  const joint = new THREE.Matrix4().makeTranslation(0, 0, BUILDS[gender].head);
  return shape.scale(HEAD_SIZE).transform(AVATAR_RIGS[gender].dummyRest[dummy].clone().invert().multiply(joint));
}

/**
 * An index into the rig's `dummyRest`, like the next one; the glasses hang here, the caps from
 * SKULL_TOP.
 */
const MOUTH = 4;
const SKULL_TOP = 6;

/**
 * Rings around one upright axis, each 8% deeper than wide, as a head is longer than broad: a size
 * of 0.132 gives a depth of about 0.143.
 */
const hat = (rings: readonly (readonly [height: number, size: number])[], paint: Paint) =>
  tube(
    rings.map(([height, size]) => ({ at: [0, 0.008, height], width: size, depth: size * 1.08 })),
    { sides: 16, paint, start: false, end: 0.004 },
  ).light();

/** Caps by their item's number. */
export const CAPS: Readonly<Record<number, (gender: Gender) => Shape>> = {
  // Straw Hat
  1: (gender) => {
    const crown = hat(
      [
        [0.205, 0.132],
        [0.25, 0.128],
        [0.315, 0.112],
        [0.345, 0.07],
        [0.352, 0.02],
      ],
      'wheat',
    );
    // The inner ring, 0.13 wide at height 0.222, lies just inside the crown, which measures about
    // 0.1305 there, so no gap opens between them.
    const brim = drape(
      [
        { at: [0, 0.008, 0.222], width: 0.13, depth: 0.138 },
        { at: [0, 0.008, 0.216], width: 0.2, depth: 0.208 },
        { at: [0, 0.008, 0.188], width: 0.262, depth: 0.272 },
      ],
      { sides: 20, paint: 'wheat' },
    );
    // Stands some 0.006 off the straw; the last ring turns in to 0.11, beneath the crown's
    // surface, and so closes the upper edge.
    const ribbon = hat(
      [
        [0.222, 0.136],
        [0.258, 0.132],
        [0.259, 0.11],
      ],
      'ember',
    );
    return intoDummy(crown.add(brim, ribbon), gender, SKULL_TOP);
  },
  // Ferryman's Hood
  2: (gender) => {
    const hood = drape(
      [
        { at: [0, 0.03, CROWN + 0.075], width: 0.012, depth: 0.02 },
        { at: [0, 0.026, CROWN + 0.045], width: 0.082, depth: 0.1, back: 0.09 },
        { at: [0, 0.018, 0.235], width: 0.135, depth: 0.145, back: 0.145 },
        { at: [0, 0.014, 0.14], width: 0.146, depth: 0.15, back: 0.158 },
        { at: [0, 0.012, 0.03], width: 0.132, depth: 0.13, back: 0.146 },
        { at: [0, 0.02, -0.05], width: 0.15, depth: 0.12, back: 0.15 },
        { at: [0, 0.03, -0.1], width: 0.215, depth: 0.125, back: 0.17 },
      ],
      { sides: 20, gap: [0.06, 0.34], paint: 'night' },
    );
    // Reaches back to about y = -0.1, where the front of the hood's cloth lies at this height.
    const clasp = blob([0, -0.112, -0.066], [0.02, 0.012, 0.02], { sides: 7, paint: 'bronze' }).light();
    return intoDummy(hood.add(clasp), gender, SKULL_TOP);
  },
  // Reed Circlet
  3: (gender) => {
    // Tilted: 0.222 high over the face and 0.178 at the back.
    const onBand = (angle: number, rise = 0) => aroundHead(gender, angle, 0.2 + 0.022 * Math.cos(angle) + rise, 0.029);
    // The 33rd point falls on the first and closes the ring. The wave repeats every four points,
    // so eight fit around; a strand shifted by PI rises where the other falls, and the two cross
    // at every even point, which makes them look twined.
    const strand = (shift: number, paint: Paint) =>
      tube(
        Array.from({ length: 33 }, (_, i) => ({
          at: onBand((i / 32) * 2 * Math.PI, 0.007 * Math.sin(i * Math.PI * 0.5 + shift)),
          width: 0.008,
        })),
        { sides: 5, paint, front: [0, 0, 1] },
      ).light();
    // All three sit on the left, as nothing is paired here. The factors push each blossom outwards
    // from the head's axis, its gold heart farther than its petals, so that the heart isn't
    // buried.
    const flowers = [0.5, 0.85, 1.2].flatMap((angle) => {
      const [x, y, z] = onBand(angle);
      return [
        blob([1.04 * x, 1.04 * y, z], [0.018, 0.018, 0.019], { sides: 6, paint: 'blossom' }).light(),
        blob([1.16 * x, 1.16 * y, z], [0.007, 0.007, 0.007], { sides: 5, paint: 'gold' }).light(),
      ];
    });
    return intoDummy(strand(0, 'willow').add(strand(Math.PI, 'moss'), ...flowers), gender, SKULL_TOP);
  },
  // Warden's Helm
  4: (gender) => {
    const bowl = hat(
      [
        [0.172, 0.128],
        [0.23, 0.124],
        [0.282, 0.098],
        [0.316, 0.052],
        [0.33, 0.01],
      ],
      'steel',
    );
    // Covers heights 0.16 to 0.189 and with them the seam where the bowl begins at 0.172 and the
    // guard ends at 0.17.
    const rim = hat(
      [
        [0.16, 0.124],
        [0.16, 0.134],
        [0.188, 0.133],
        [0.189, 0.11],
      ],
      'gold',
    );
    const guard = drape(
      [
        { at: [0, 0.008, 0.17], width: 0.127, depth: 0.136 },
        { at: [0, 0.008, 0.1], width: 0.131, depth: 0.136, back: 0.143 },
        { at: [0, 0.008, 0.055], width: 0.142, depth: 0.13, back: 0.162 },
      ],
      { sides: 14, gap: [0.3, 0.42], paint: 'iron' },
    );
    // Rooted at 0.32, inside the bowl that closes at 0.33, and swept towards the back.
    const plume = tube(
      [
        { at: [0, 0.004, 0.32], width: 0.008 },
        { at: [0, 0.03, 0.375], width: 0.02, depth: 0.016 },
        { at: [0, 0.1, 0.378], width: 0.026, depth: 0.02 },
        { at: [0, 0.17, 0.31], width: 0.006 },
      ],
      { sides: 6, paint: 'lake', front: [1, 0, 0] },
    );
    return intoDummy(bowl.add(rim, guard, plume.light()), gender, SKULL_TOP);
  },
  // Netmender's Kerchief
  5: (gender) => {
    /** High on the forehead, low in the nape. */
    const cloth = (parts: readonly number[], lift: number, paint: Paint) => {
      const sides = 18;
      const shape = new Shape();
      for (const [row, part] of parts.entries()) {
        for (let i = 0; i < sides; i++) {
          const angle = (i / sides) * 2 * Math.PI;
          // The hem's height: 0.208 at the forehead, 0.092 in the nape. Parts from 0 to 1 climb
          // from here to the crown.
          const edge = 0.15 + 0.058 * Math.cos(angle);
          const [x, y, z] = aroundHead(gender, angle, edge + (CROWN - edge) * Math.min(1, part), lift);
          // A part above 1 draws its whole ring into one point on the axis, which closes the top:
          // 1.2 ends at 0.285 + 0.0288, about 0.314.
          const closing = part > 1 ? 0 : 1;
          shape.corner(x * closing, y * closing, z + 0.02 * part ** 2, paint);
          const next = (i + 1) % sides;
          // Corners count up row by row in a shape that starts empty, so these numbers hold only
          // while each turn adds exactly one corner. The first row has nothing below to join.
          if (row) shape.quad((row - 1) * sides + i, (row - 1) * sides + next, row * sides + next, row * sides + i);
        }
      }
      return shape.light();
    };
    const knot = blob([0, 0.14, 0.105], [0.022, 0.018, 0.018], { sides: 7, paint: 'ember' });
    const end = tube(
      [
        { at: [0.006, 0.145, 0.1], width: 0.008 },
        { at: [0.04, 0.158, 0.06], width: 0.02, depth: 0.006 },
        { at: [0.055, 0.155, 0.01], width: 0.003 },
      ],
      { sides: 6, paint: 'ember' },
    );
    // The linen band covers the lowest 14% of the way up and lies 0.003 farther out, so that it
    // shows over the red cloth.
    const kerchief = cloth([0, 0.3, 0.55, 0.75, 0.9, 1, 1.2], 0.018, 'ember').add(cloth([0, 0.14], 0.021, 'linen'));
    return intoDummy(kerchief.add(knot.add(end.pair()).light()), gender, SKULL_TOP);
  },
};

/** Reading Glasses */
export function glasses(gender: Gender): Shape {
  const ring = (x: number) => {
    // Twelve steps around, with the last point back on the first. Each takes its depth from the
    // face, so the ring curves with the skin and keeps 0.014 off it.
    const points = Array.from({ length: 13 }, (_, i) => {
      const angle = (i / 12) * 2 * Math.PI;
      const [px, , pz] = [x + 0.027 * Math.cos(angle), 0, 0.108 + 0.024 * Math.sin(angle)];
      return { at: onFace(gender, px, pz, 0.014), width: 0.0026 };
    });
    return tube(points, { sides: 5, paint: 'gold' });
  };
  // Ends at x = 0.015 on both sides, the inner edge of the rings: 0.042 - 0.027.
  const bridge = tube(
    [-0.015, 0, 0.015].map((x) => ({ at: onFace(gender, x, x === 0 ? 0.118 : 0.112, 0.015), width: 0.0024 })),
    { sides: 5, paint: 'gold', front: [0, 0, 1] },
  );
  // Starts at the ring's outer edge, 0.042 + 0.027 = 0.069, and runs back along the side of the
  // head.
  const arm = tube(
    [
      { at: onFace(gender, 0.069, 0.112, 0.012), width: 0.0024 },
      { at: [0.103, -0.03, 0.112], width: 0.0024 },
      { at: [0.108, 0.02, 0.106], width: 0.0024 },
    ],
    { sides: 5, paint: 'gold', front: [0, 0, 1] },
  );
  // The bridge joins after `pair`, as it spans both sides already and would otherwise be doubled.
  return intoDummy(ring(0.042).add(arm).pair().add(bridge).light(), gender, MOUTH);
}
