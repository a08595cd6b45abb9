import { EVENT_TYPE, type ParticleEvent } from '../../loaders/effects/ParticleSystemData';
import type { RangeColor4, RangeFloat, RangeVector2, RangeVector3 } from '../../loaders/effects/ranges';
import type { Particle } from './Particle';
import { STEPS, VALUE } from './values';

/** An event of a particle's life. */
export interface TimelineEvent {
  type: number;
  /** On the particle clock. */
  time: number;
  /** Not a jump, but what the ramp before it aims at. */
  fade: boolean;
  /** Where the ramp that begins here ends. */
  fadeEvent: TimelineEvent | null;
  range: RangeFloat | RangeVector2 | RangeVector3 | RangeColor4;
}

/** The range that each kind of event has, and the first of the particle's numbers that it drives. */
const KINDS: Readonly<Record<number, readonly [range: keyof ParticleEvent, value: number] | undefined>> = {
  [EVENT_TYPE.SIZE]: ['size', VALUE.WIDTH],
  [EVENT_TYPE.TIMER]: ['timer', -1],
  [EVENT_TYPE.RED]: ['red', VALUE.RED],
  [EVENT_TYPE.GREEN]: ['green', VALUE.GREEN],
  [EVENT_TYPE.BLUE]: ['blue', VALUE.BLUE],
  [EVENT_TYPE.ALPHA]: ['alpha', VALUE.ALPHA],
  [EVENT_TYPE.COLOR]: ['color', VALUE.RED],
  [EVENT_TYPE.VELOCITY_X]: ['velocityX', VALUE.VELOCITY_X],
  [EVENT_TYPE.VELOCITY_Y]: ['velocityY', VALUE.VELOCITY_Y],
  [EVENT_TYPE.VELOCITY_Z]: ['velocityZ', VALUE.VELOCITY_Z],
  [EVENT_TYPE.VELOCITY]: ['velocity', VALUE.VELOCITY_X],
  [EVENT_TYPE.TEXTURE]: ['textureIndex', VALUE.TEXTURE_INDEX],
  [EVENT_TYPE.ROTATION]: ['rotation', VALUE.ROTATION],
};

/** Puts an emitter's events in order. Their times are drawn here, once for all of its particles. */
export function createTimeline(events: readonly ParticleEvent[]): TimelineEvent[] {
  const timeline = events.map((event): TimelineEvent => {
    const kind = KINDS[event.type];
    if (!kind) throw new Error('Unexpected particle event type!');
    const range = event[kind[0]] as TimelineEvent['range'];
    return { type: event.type, time: event.time.getValueInRange(), fade: event.blended, fadeEvent: null, range };
  });
  timeline.sort((a, b) => a.time - b.time);
  timeline.forEach((event, i) => {
    event.fadeEvent = timeline.find((later, at) => at > i && later.type === event.type && later.fade) ?? null;
  });
  return timeline;
}

const target = new Float64Array(4);

/** Sets what an event of any kind but `TIMER` tells, and starts the ramp to the event that it fades to. */
export function applyEvent({ values }: Particle, { type, time, fade, fadeEvent, range }: TimelineEvent): void {
  const first = KINDS[type]![1];
  if (!fade) range.drawInto(values, first);
  if (!fadeEvent) return;
  const span = fadeEvent.time - time;
  const count = fadeEvent.range.drawInto(target, 0);
  for (let i = 0; i < count; i++) {
    const value = first + i;
    // A ramp without time has arrived.
    if (!(span > 0)) values[value] = target[i];
    values[value + STEPS] = span > 0 ? (target[i] - values[value]) / span : 0;
  }
}
