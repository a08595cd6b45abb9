/*
 * Makes a large humanoid out of the avatar's bones and motions, with a body of its own. undertow()
 * builds a rig with its own proportions, films the avatar's claw motions on it at slower speeds,
 * and hands out a shape that skin() models when asked. The same rig serves the films and the
 * binding of the skin, so its measures and the coordinates in skin() have to agree. In skin() the
 * limbs are modelled on the left, at positive x, and both() adds the right side.
 */
import { AVTANI } from '#src/constants/avatar';
import { bonesOf } from '../../people/avatarRigs';
import { film } from '../../people/film';
import { avatarMotion } from '../../people/motions/avatarMotion';
import { WALK_CYCLE } from '../../people/motions/gaits';
import type { Pose } from '../../people/motions/poses';
import { Rig } from '../../rigs/Rig';
import { rise } from '../../rigs/timing';
import { blob } from '../../shapes/blob';
import { limb } from '../../shapes/limb';
import type { Place } from '../../shapes/Place';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import type { Npc } from '../Npc';

/** Old Undertow: what the lake kept of a drowned forest, standing up again. */
export function undertow(pace: number): Npc {
  // The shoulder at 0.4 is where along(0) starts the arm, and the hip at 0.19 is the x of knee and
  // foot. Change these measures and the modelled limbs no longer sit on their joints. The two
  // extra bones have no skin tied to them.
  const rig = new Rig(bonesOf({ shoulder: 0.4, hip: 0.19, neck: 1.5, head: 1.5, crown: 1.86 }), [
    { name: 'heart', parent: 'b1_chest', at: [0, -0.3, 1.25] },
    { name: 'crown', parent: 'b1_head', at: [0, 0, 1.86] },
  ]);
  // Only the duration is stretched, and the rest of the motion passes through as it came. A factor
  // of 2 makes the idle motion take twice as long.
  const act = (motion: number, slower: number) => {
    const { seconds, ...rest } = avatarMotion(motion, 'CLAWS');
    return film(rig, { ...rest, seconds: seconds * slower });
  };
  // Dying doesn't go through act() because its pose has to be wrapped as well. The new pose is
  // written after the spread, so it replaces the original one.
  const fall = avatarMotion(AVTANI.DIE, 'CLAWS');
  return {
    rig,
    shape: () => skin(rig),
    acts: {
      STOP: act(AVTANI.STOP3, 2),
      ATTACK: act(AVTANI.ATTACK3, 1.5),
      HIT: act(AVTANI.HIT, 1.3),
      DIE: film(rig, { ...fall, seconds: fall.seconds * 1.5, pose: (part) => onShell(fall.pose(part), part) }),
      RUN: film(rig, { ...avatarMotion(AVTANI.WALK, 'CLAWS'), seconds: WALK_CYCLE / pace }),
    },
  };
}

/** It comes to lie on the stones of its back, higher than a person does, and its heels stay on the ground. */
function onShell(pose: Partial<Pose>, part: number): Partial<Pose> {
  // A pose without hipUp counts as 0. The lift comes in between 0.3 and 0.7 of the motion, up to
  // 0.25, and leaves the other fields alone.
  return { ...pose, hipUp: (pose.hipUp ?? 0) + 0.25 * rise(part, 0.3, 0.7) };
}

function skin(rig: Rig): Shape {
  const tie = (shape: Shape, ...bones: string[]) =>
    shape.bind(
      rig.skin(
        bones.map((name) => `b1_${name}`),
        0.05,
      ),
    );
  // Each side works on its own copy, so the mirroring can't disturb the left half. The prefix
  // picks the bones: "hand" becomes b1_lhand and b1_rhand.
  const both = (shape: Shape, ...bones: string[]) =>
    tie(shape.copy(), ...bones.map((name) => `l${name}`)).add(
      tie(shape.copy().scale(-1, 1, 1), ...bones.map((name) => `r${name}`)),
    );
  const stone = (at: Place, size: Place) =>
    blob(at, size, { sides: 8, rows: 5, paint: 'night' }).facet().light({ contrast: 0.34, fall: 0.3, middle: 0.56 });
  // Three blades hang from nearly the same spot and spread to twice their spacing at the tips.
  // Their lengths differ so that the ends look uneven: for a length of 0.3 they drop 0.255, 0.285
  // and 0.315.
  const reeds = (x: number, y: number, z: number, length: number) =>
    [-0.05, 0, 0.05].map((shift, i) =>
      limb(
        [
          [x + shift, y, z],
          [x + shift * 1.8, y + 0.02, z - length * (0.5 + 0.1 * i)],
          [x + shift * 2, y, z - length * (0.85 + 0.1 * i)],
        ],
        [0.026, 0.022, 0.004],
        'moss',
        5,
      ),
    );

  // The rings run from the pelvis up to the neck while y grows from 0 to 0.12, which gives a
  // hunched back, since the face looks towards negative y. From the third ring on, back exceeds
  // depth and swells the rear more than the front.
  const chest = tube(
    [
      { at: [0, 0, 0.92], width: 0.2, depth: 0.16 },
      { at: [0, 0.02, 1.06], width: 0.24, depth: 0.19 },
      { at: [0, 0.03, 1.26], width: 0.36, depth: 0.25, back: 0.3 },
      { at: [0, 0.06, 1.45], width: 0.42, depth: 0.22, back: 0.34 },
      { at: [0, 0.1, 1.6], width: 0.3, depth: 0.17, back: 0.26 },
      { at: [0, 0.12, 1.68], width: 0.14, depth: 0.09, back: 0.12 },
    ],
    { sides: 11, paint: 'hide', start: 0.05, end: 0.02 },
  )
    .facet()
    .light({ contrast: 0.3, fall: 0.3 });
  // The chest's front lies near y -0.22 at this height and the heart reaches -0.29, so it shows.
  // The ribs curve round to y -0.31 in front of it.
  const heart = blob([0, -0.21, 1.27], [0.1, 0.08, 0.13], { sides: 6, rows: 4, paint: 'frost' })
    .facet()
    .light({ contrast: 0.1, middle: 0.75 });
  // Each rib ends at x 0.02 with a radius of 0.012, so it stops just short of its mirrored twin
  // and leaves a gap down the middle.
  const ribs = [1.16, 1.27, 1.38].map((z, i) =>
    limb(
      [
        [0.28 + i * 0.02, -0.1, z + 0.03],
        [0.14, -0.27, z],
        [0.02, -0.31, z - 0.03],
      ],
      [0.04, 0.033, 0.012],
      'ash',
    ),
  );
  const shell = [
    stone([0.16, 0.3, 1.5], [0.2, 0.13, 0.17]),
    stone([-0.17, 0.3, 1.42], [0.19, 0.13, 0.19]),
    stone([0.02, 0.32, 1.24], [0.22, 0.12, 0.15]),
    blob([0, 0.25, 1.64], [0.26, 0.15, 0.07], { sides: 9, rows: 5, paint: 'moss' }).light(),
  ];
  const skull = tube(
    [
      { at: [0, -0.28, 1.44], width: 0.05, depth: 0.05 },
      { at: [0, -0.25, 1.5], width: 0.095, depth: 0.095 },
      { at: [0, -0.2, 1.6], width: 0.125, depth: 0.125 },
      { at: [0, -0.15, 1.7], width: 0.13, depth: 0.12 },
      { at: [0, -0.12, 1.77], width: 0.08, depth: 0.07 },
    ],
    { sides: 9, paint: 'ash', start: 0.01, end: 0.015 },
  )
    .facet()
    .light();
  const eye = blob([0.06, -0.3, 1.62], [0.032, 0.02, 0.024], { sides: 7, paint: 'frost' }).tone(0.45);
  // The side branches start within the main stem, so their open ends are hidden. The reeds belong
  // to the antler and are therefore mirrored with it.
  const antler = limb(
    [
      [0.09, -0.12, 1.74],
      [0.22, -0.08, 1.88],
      [0.27, -0.12, 2.04],
      [0.2, -0.16, 2.16],
    ],
    [0.045, 0.036, 0.026, 0.004],
    'ash',
  ).add(
    limb(
      [
        [0.21, -0.08, 1.87],
        [0.35, -0.12, 1.93],
        [0.4, -0.18, 2.02],
      ],
      [0.03, 0.022, 0.003],
      'ash',
    ),
    limb(
      [
        [0.26, -0.1, 1.99],
        [0.36, -0.02, 2.1],
      ],
      [0.024, 0.003],
      'ash',
    ),
    ...reeds(0.3, -0.1, 1.93, 0.2),
  );
  // Arms as they hang at rest, from the shoulder out and down.
  const along = (part: number): [number, number, number] => [0.4 + 0.376 * part, 0.01, 1.455 - 0.33 * part];
  // One unit of along() is about 0.5 long. The upper arm ends at 0.55 and the forearm begins at
  // 0.5; this overlap covers the elbow when the two bones bend apart.
  const arm = limb([along(-0.1), along(0.25), along(0.55)], [0.14, 0.12, 0.085], 'hide', 8).add(
    stone([0.42, 0.02, 1.53], [0.2, 0.19, 0.13]),
    ...reeds(0.46, -0.06, 1.42, 0.3),
  );
  const forearm = limb([along(0.5), along(0.78), along(1.02)], [0.09, 0.14, 0.12], 'hide', 8).add(
    stone([...along(0.8)], [0.15, 0.16, 0.11]),
  );
  // The fist's centre lies at 1.18, but with a radius of 0.14 it reaches back past the forearm's
  // end at 1.02, so the wrist stays closed.
  const fist = blob([...along(1.18)], [0.14, 0.15, 0.14], { sides: 8, rows: 5, paint: 'ash' })
    .facet()
    .light()
    .add(
      ...[-0.09, 0, 0.09].map((y) =>
        limb(
          [
            [along(1.2)[0], y, along(1.2)[2]],
            [along(1.46)[0], y * 1.2 - 0.03, along(1.46)[2] - 0.02],
            [along(1.5)[0], y * 1.2 - 0.08, along(1.5)[2] - 0.09],
          ],
          [0.05, 0.04, 0.006],
          'ash',
        ),
      ),
    );
  const thigh = limb(
    [
      [0.16, 0, 0.94],
      [0.19, 0, 0.7],
      [0.19, -0.01, 0.48],
    ],
    [0.16, 0.13, 0.1],
    'hide',
    8,
  );
  // The calf starts at z 0.5, slightly above the thigh's end at 0.48, and the stone sits over that
  // seam as a kneecap.
  const calf = limb(
    [
      [0.19, -0.01, 0.5],
      [0.19, 0.01, 0.3],
      [0.19, 0.01, 0.08],
    ],
    [0.1, 0.13, 0.15],
    'hide',
    8,
  ).add(stone([0.19, -0.05, 0.46], [0.11, 0.09, 0.1]));
  const foot = blob([0.19, -0.07, 0.06], [0.15, 0.2, 0.07], { sides: 9, rows: 5, paint: 'night' }).facet().light();

  // Only the trunk is shared between several bones, so that it can bend; the other pieces follow
  // one bone each. Heart, ribs and stones join the chest before the tie and bend along with it.
  return new Shape().add(
    tie(
      chest.add(heart, ...ribs.flatMap((rib) => [rib, rib.copy().scale(-1, 1, 1)]), ...shell),
      'pelvis',
      'belly',
      'chest',
    ),
    tie(skull.add(eye.pair(), antler.pair(), ...reeds(0, -0.27, 1.47, 0.22)), 'head'),
    both(arm, 'upperarm'),
    both(forearm, 'forearm'),
    both(fist, 'hand'),
    both(thigh, 'thigh'),
    both(calf, 'calf'),
    both(foot, 'foot'),
  );
}
