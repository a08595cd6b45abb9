import type { EventEmitter } from '../../util/EventEmitter';

/** What an actor is doing. It tells of its `finish`. */
export interface MoCommand extends EventEmitter {
  readonly isSkillCast?: boolean;
  /** A cast's animation plays; not so while walking into range. */
  castActive?: boolean;
  castStartedAt?: number;
}
