import type { Push, Read } from '../../net/PacketType';
import { EventEmitter } from '../../util/EventEmitter';
import { formatClock } from '../../util/text/formatClock';

/** What every push of an event's state carries. Times are the server's Unix seconds. */
export interface EventPhase {
  /** 0 is idle. */
  phase: number;
  /** 0 for a phase without a deadline. */
  phaseEndsAt: number;
  serverNow: number;
}

/** The record of a push, as a model takes it. */
export type Told<Kind extends Push<unknown, never>> = Omit<Read<Kind>, 'action'>;

export const unixSeconds = (): number => Math.floor(Date.now() / 1000);

export type PhaseEvents = { changed: []; phase_changed: [phase: number, previous: number] };

/**
 * Base of the models of events that go through phases. It copies what the server pushes and decides nothing: what its
 * questions let pass, the server judges again. It tells of `phase_changed`, and then that it has `changed`.
 */
export abstract class EventModel<
  State extends EventPhase = EventPhase,
  Events extends PhaseEvents = PhaseEvents,
> extends EventEmitter<Events> {
  phase = 0;
  /** A deadline, not a duration: pushes come only when something changes, and the clock runs between them. */
  phaseEndsAt = 0;
  /** Seconds that the local clock is ahead of the server's. */
  _skew = 0;

  readonly formatClock = formatClock;

  abstract isActive(): boolean;

  /** Every field of the record becomes the model's own. */
  updateState({ serverNow, ...fields }: State): void {
    const [previous, wasActive] = [this.phase, this.isActive()];
    Object.assign(this, fields);
    this.setClock(serverNow);
    if (this.phase !== previous || this.isActive() !== wasActive) this.emit('phase_changed', this.phase, previous);
    this.beforeChanged();
    this.emit('changed');
  }

  secondsLeft(): number {
    return this.secondsUntil(this.phaseEndsAt);
  }

  /** The place for a model's narrower events. */
  protected beforeChanged(): void {}

  protected setClock(serverNow: number): void {
    this._skew = unixSeconds() - serverNow;
  }

  protected secondsUntil(deadline: number): number {
    return deadline ? Math.max(0, deadline - (unixSeconds() - this._skew)) : 0;
  }
}
