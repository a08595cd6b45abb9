/*
 * Builds a faceted stone on one bone and a ring of smaller ones on another. The acts pull the
 * stone and leave the bed still, and they answer nothing, so the creature stays in its place. At
 * rest the stone makes one full turn in six seconds, which ends where the loop begins again.
 */
import type { Paint } from '../../palette';
import { bump, rise, wave } from '../../rigs/timing';
import { tube } from '../../shapes/tube';
import { creature } from '../creature';

/** A six-sided stone with a point, standing at the origin. */
const shard = (height: number, width: number, paint: Paint) =>
  tube(
    [
      { at: [0, 0, 0.12 * height], width: 0.6 * width },
      { at: [0, 0, 0.72 * height], width },
    ],
    { sides: 6, paint, start: 0.12 * height, end: 0.28 * height },
  )
    .facet()
    .light({ contrast: 0.5 });

const SPLINTERS = 5;

/** War Crystal: it hangs over a bed of splinters, and turns. */
export const crystal = () =>
  creature(
    [
      ['bed', null, [0, 0, 0], [0, 0, 0.4]],
      ['stone', 'bed', [0, 0, 0.5], [0, 0, 2.6]],
    ],
    (tie) => {
      // The order matters: each splinter tilts about its own foot, moves out by 0.4, and then goes
      // round the middle in steps of 72 degrees.
      const splinters = Array.from({ length: SPLINTERS }, (_, i) =>
        shard(0.7 + 0.15 * (i % 3), 0.15, i % 2 ? 'charm' : 'frost')
          .turn(0.55)
          .move(0, -0.4, 0)
          .turn(0, 0, (2 * Math.PI * i) / SPLINTERS),
      );
      return tie(shard(2.1, 0.46, 'frost').move(0, 0, 0.5), 'stone').add(...splinters.map((each) => tie(each, 'bed')));
    },
    {
      STOP: { seconds: 6, loops: true, play: (part, pull) => void pull('stone', 2 * wave(part), 0, 360 * part) },
      HIT: { seconds: 0.4, play: (part, pull) => void pull('stone', 7 * bump(part, 0, 1) * wave(2 * part)) },
      DIE: { seconds: 1, play: (part, pull) => void pull('stone', 86 * rise(part, 0, 0.8)) },
    },
  );
