import * as THREE from 'three';
import { EVENT_TYPE, type ParticleEvent } from '../loaders/ParticleSystemData';
import { Color4 } from '../types/Color4';
import type { Particle } from './Particle';

/** An event of a particle's life, with the value range of its kind. */
export interface TimelineEvent extends Omit<ParticleEvent, 'time' | 'blended'> {
  /** On the particle clock. */
  time: number;
  /** Not a jump, but what the ramp before it aims at. */
  fade: boolean;
  /** Where the ramp that begins here ends. */
  fadeEvent: TimelineEvent | null;
}

const KINDS = new Set<number>(Object.values(EVENT_TYPE).filter((type) => type !== EVENT_TYPE.NONE));

/** Puts an emitter's events in order. Their times are drawn here, once for all of its particles. */
export function createTimeline(events: readonly ParticleEvent[]): TimelineEvent[] {
  const timeline = events.map(({ time, blended, ...event }): TimelineEvent => {
    if (!KINDS.has(event.type)) throw new Error('Unexpected particle event type!');
    return { ...event, time: time.getValueInRange(), fade: blended, fadeEvent: null };
  });
  timeline.sort((a, b) => a.time - b.time);
  timeline.forEach((event, i) => {
    event.fadeEvent = timeline.find((later, at) => at > i && later.type === event.type && later.fade) ?? null;
  });
  return timeline;
}

/** What an event with a single number drives: a part of one of the particle's values, and of that value's ramp. */
const PARTS = {
  [EVENT_TYPE.RED]: ['red', 'color', 'colorStep', 'r'],
  [EVENT_TYPE.GREEN]: ['green', 'color', 'colorStep', 'g'],
  [EVENT_TYPE.BLUE]: ['blue', 'color', 'colorStep', 'b'],
  [EVENT_TYPE.ALPHA]: ['alpha', 'color', 'colorStep', 'a'],
  [EVENT_TYPE.VELOCITY_X]: ['velocityX', 'velocity', 'velocityStep', 'x'],
  [EVENT_TYPE.VELOCITY_Y]: ['velocityY', 'velocity', 'velocityStep', 'y'],
  [EVENT_TYPE.VELOCITY_Z]: ['velocityZ', 'velocity', 'velocityStep', 'z'],
} as const;

const size = new THREE.Vector2();
const velocity = new THREE.Vector3();
const color = new Color4();

/** Sets what an event of any kind but `TIMER` tells, and starts the ramp to the event that it fades to. */
export function applyEvent(particle: Particle, event: TimelineEvent): void {
  const end = event.fadeEvent;
  const span = end ? end.time - event.time : 0;
  const rate = span > 0 ? 1 / span : 0;
  // A ramp without time has arrived: the particle jumps to its end.
  const start = end && !rate ? end : event.fade ? null : event;

  switch (event.type) {
    case EVENT_TYPE.SIZE:
      start?.size?.getValueInRange(particle.size);
      if (end) particle.sizeStep.subVectors(end.size!.getValueInRange(size), particle.size).multiplyScalar(rate);
      break;
    case EVENT_TYPE.VELOCITY:
      start?.velocity?.getValueInRange(particle.velocity);
      if (end) {
        end.velocity!.getValueInRange(velocity);
        particle.velocityStep.subVectors(velocity, particle.velocity).multiplyScalar(rate);
      }
      break;
    case EVENT_TYPE.COLOR:
      start?.color?.getValueInRange(particle.color);
      if (end) {
        end.color!.getValueInRange(color);
        const { color: from, colorStep } = particle;
        colorStep.r = (color.r - from.r) * rate;
        colorStep.g = (color.g - from.g) * rate;
        colorStep.b = (color.b - from.b) * rate;
        colorStep.a = (color.a - from.a) * rate;
      }
      break;
    case EVENT_TYPE.TEXTURE:
      if (start) particle.textureIndex = start.textureIndex!.getValueInRange();
      if (end) particle.textureIndexStep = (end.textureIndex!.getValueInRange() - particle.textureIndex) * rate;
      break;
    case EVENT_TYPE.ROTATION:
      if (start) particle.rotation = start.rotation!.getValueInRange();
      if (end) particle.rotationStep = (end.rotation!.getValueInRange() - particle.rotation) * rate;
      break;
    default: {
      const [range, value, step, part] = PARTS[event.type as keyof typeof PARTS];
      const values = particle[value] as unknown as Record<string, number>;
      if (start) values[part] = start[range]!.getValueInRange();
      if (end) {
        const steps = particle[step] as unknown as Record<string, number>;
        steps[part] = (end[range]!.getValueInRange() - values[part]) * rate;
      }
    }
  }
}
