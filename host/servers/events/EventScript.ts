import type { Schedule } from '../zone/rules/events/Phases';
import type { Stage } from './Stage';

/** How the console plays an event. Its rules are its family's; this starts it, and moves its company. */
export interface EventScript extends Schedule {
  /** One line for the console's list. */
  about: string;
  /** How many scripted players come, unless the console says otherwise. */
  players: number;
  /** Answers once the event has begun. What it throws, the console prints. */
  play(stage: Stage): Promise<void> | void;
}
