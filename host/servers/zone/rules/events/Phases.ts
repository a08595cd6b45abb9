import { oneEach } from '#host/servers/oneEach';
import { unixTime } from '#host/servers/unixTime';
import type { Zones } from '../../types';

/** An event's name, and how many seconds each of its phases lasts unless somebody says otherwise. */
export interface Schedule<Name extends string = string> {
  name: string;
  phases: Readonly<Record<Name, number>>;
}

/** What the console or a test has said about one event's time. */
interface Timetable {
  seconds: Record<string, number>;
  /** No phase ends by the clock. */
  isHeld: boolean;
  running: Set<{ finish(): void }>;
}

const timetablesOf = oneEach((_: Zones) => new Map<string, Timetable>());

export function timetableOf(zones: Zones, event: string): Timetable {
  const all = timetablesOf(zones);
  const timetable = all.get(event) ?? { seconds: {}, isHeld: false, running: new Set() };
  all.set(event, timetable);
  return timetable;
}

/** The clock of one run of an event: which phase it is in, until when, and what follows. */
export class Phases<Name extends string> {
  /** Null before the first phase and after the last. */
  current: Name | null = null;
  readonly #zones: Zones;
  readonly #schedule: Schedule<Name>;
  readonly #timetable: Timetable;
  #endsAt = 0;
  #next: (() => void) | null = null;

  constructor(zones: Zones, schedule: Schedule<Name>) {
    this.#zones = zones;
    this.#schedule = schedule;
    this.#timetable = timetableOf(zones, schedule.name);
  }

  get msLeft(): number {
    return this.current ? Math.max(0, this.#endsAt - this.#zones.now) : 0;
  }

  /** As a push of the state carries it. */
  get clock(): { phaseEndsAt: number; serverNow: number } {
    const serverNow = unixTime();
    return { phaseEndsAt: this.current ? serverNow + Math.round(this.msLeft / 1000) : 0, serverNow };
  }

  /** Leaves the present phase, without what was to follow it. */
  enter(name: Name, next: () => void): void {
    const ms = 1000 * (this.#timetable.seconds[name] ?? this.#schedule.phases[name]);
    const own = () => next();
    this.current = name;
    this.#endsAt = this.#zones.now + ms;
    this.#next = own;
    this.#timetable.running.add(this);
    this.#zones.later(ms, () => this.#next === own && !this.#timetable.isHeld && this.finish());
  }

  /** As if its time were up. */
  finish(): void {
    const next = this.#next;
    this.stop();
    next?.();
  }

  stop(): void {
    this.current = this.#next = null;
    this.#timetable.running.delete(this);
  }
}
