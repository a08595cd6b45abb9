/*
 * Keeps the day's bonuses running for as long as the stage lasts, with a look at the clock every
 * ten seconds.
 */
import { Today } from '../../zone/rules/events/Today';
import type { EventScript } from '../EventScript';

const LOOK_MS = 10_000;

export const daily: EventScript = {
  name: 'daily',
  phases: {},
  about: "the day's bonuses and its common goal; they are on from the start",
  players: 0,

  play(stage) {
    const today = new Today(stage.zones);
    stage.every(LOOK_MS, () => today.watchClock());
    stage.atEnd(() => today.end());
  },
};
