import { timetableOf } from '../zone/rules/events/Phases';
import type { Player } from '../zone/types';
import { EVENTS } from './EVENTS';
import type { EventScript } from './EventScript';
import type { Servers } from './ScriptedPlayer';
import { Stage } from './Stage';

export interface Timing {
  /** By phase; the others last as long as usual. */
  seconds?: Record<string, number>;
  /** No phase ends by itself: `next` steps them. */
  hold?: boolean;
}

/** Starts, steps and stops events by name, for the console and for tests. */
export class Director {
  readonly #servers: Servers;
  readonly #stages = new Map<string, Stage>();

  constructor(servers: Servers) {
    this.#servers = servers;
  }

  /** Ends a run of it that is still going, and answers once the new one has begun. */
  async start(name: string, { players, ...timing }: Timing & { players?: number } = {}): Promise<Stage> {
    const script = scriptOf(name);
    this.time(name, timing);
    this.stop(name);
    const stage = new Stage(this.#servers, players ?? script.players, this.#isScripted);
    this.#stages.set(name, stage);
    try {
      await script.play(stage);
    } catch (error) {
      stage.end();
      throw error;
    }
    return stage;
  }

  /** For the phases to come, also of runs that players start by themselves. */
  time(name: string, { seconds = {}, hold = false }: Timing): void {
    const { phases } = scriptOf(name);
    for (const [phase, length] of Object.entries(seconds)) {
      if (!(phase in phases)) throw new Error(`"${name}" has no phase "${phase}"`);
      if (!(length > 0)) throw new Error(`"${phase}" needs a number of seconds`);
    }
    Object.assign(timetableOf(this.#servers.zone.zones, name), { seconds, isHeld: hold });
  }

  /** Ends the phase that is running, as if its time were up. Answers whether there was one. */
  next(name: string): boolean {
    const running = [...timetableOf(this.#servers.zone.zones, scriptOf(name).name).running];
    for (const phases of running) phases.finish();
    return running.length > 0;
  }

  stop(name: string): void {
    this.#stages.get(scriptOf(name).name)?.end();
  }

  stopAll(): void {
    for (const stage of this.#stages.values()) stage.end();
  }

  readonly #isScripted = (player: Player): boolean =>
    [...this.#stages.values()].some(({ company }) => company.some((each) => each.player === player));
}

function scriptOf(name: string): EventScript {
  const script = EVENTS.find((each) => each.name === name);
  if (!script) throw new Error(`there is no event "${name}"; "events" lists them`);
  return script;
}
