import type { Place } from '#sampleworld/tables/zones/places';
import { FAIRGROUND_MAP } from '#src/net/packets/game/fair/redLight';
import { type EventRules, isInEvent, putUnder, release } from '../../rules/events/eventRules';
import { Phases, type Schedule } from '../../rules/events/Phases';
import { Venue } from '../../rules/events/Venue';
import { isDead } from '../../rules/presence';
import type { Fighter, Player, ZoneFamily, Zones } from '../../types';

export const MIN_PLAYERS = 2;
export const MAX_PLAYERS = 20;

type Refusal = 'NOT_OPEN' | 'STARTED' | 'FULL' | 'DEAD' | 'ALREADY_IN' | 'MOUNTED';

const games = new WeakMap<Zones, object>();

/** The game that has the fairground, if it is of that kind. */
export function running<Game>(zones: Zones, kind: new (...args: never[]) => Game): Game | undefined {
  const game = games.get(zones);
  return game instanceof kind ? game : undefined;
}

/** What the family of each game does alike. */
export const hooksOf = (
  kind: new (...args: never[]) => Pick<FloorGame<string, unknown>, 'tell' | 'leave' | 'tick'>,
): Omit<ZoneFamily, 'answers'> => ({
  join: (player) => running(player.zones, kind)?.tell(player),
  leave: (player) => running(player.zones, kind)?.leave(player),
  // On the way to the fairground there is no zone to leave.
  quit: (player) => running(player.zones, kind)?.leave(player),
  tick: (zones) => running(zones, kind)?.tick(),
});

/** What the fairground's games share: one at a time, whoever joins is fetched, and all are sent home in the end. */
export abstract class FloorGame<Phase extends string, Entrant> implements EventRules {
  readonly keepsOnFoot = true;
  protected readonly zones: Zones;
  protected readonly phases: Phases<Phase | 'register'>;
  protected readonly entrants = new Map<Player, Entrant>();
  readonly #venue: Venue;
  readonly #onOver: () => void;

  constructor(zones: Zones, schedule: Schedule<Phase | 'register'>, onOver: () => void) {
    if (games.has(zones)) throw new Error('the fairground is taken; stop its game first');
    games.set(zones, this);
    this.zones = zones;
    this.phases = new Phases(zones, schedule);
    this.#venue = new Venue(zones, FAIRGROUND_MAP);
    this.#onOver = onOver;
  }

  /** Sends the player its own copy of the state. */
  abstract tell(player: Player): void;

  abstract tick(): void;
  /** A new entrant's record, and where it is to wait. */
  protected abstract enrol(number: number): [Entrant, Place];

  /** Answers why not, if so. */
  admit(player: Player): Refusal | undefined {
    if (this.entrants.has(player)) return 'ALREADY_IN';
    if (this.phases.current !== 'register') return 'STARTED';
    if (isInEvent(player) || !player.objectIdx) return 'NOT_OPEN';
    if (this.entrants.size >= MAX_PLAYERS) return 'FULL';
    if (isDead(player)) return 'DEAD';
    if (player.isDriving || player.mountNpcId) return 'MOUNTED';

    const [entrant, place] = this.enrol(this.entrants.size);
    this.#venue.fetch(player, place);
    this.entrants.set(player, entrant);
    putUnder(player, this);
    this.tellAll();
  }

  leave(player: Player): void {
    if (!this.entrants.delete(player)) return;
    release(player);
    this.tellAll();
  }

  end(): void {
    if (games.get(this.zones) !== this) return;
    games.delete(this.zones);
    this.phases.stop();
    for (const player of this.entrants.keys()) release(player);
    this.entrants.clear();
    this.tellAll();
    this.#venue.close();
    this.#onOver();
  }

  protected entrantOf(fighter: Fighter): Entrant | undefined {
    return (this.entrants as ReadonlyMap<Fighter, Entrant>).get(fighter);
  }

  protected enter(name: Phase | 'register', next: () => void): void {
    this.phases.enter(name, next);
    this.tellAll();
  }

  /** Too few call the game off. */
  protected openEntry(begin: () => void): void {
    this.enter('register', () => (this.entrants.size < MIN_PLAYERS ? this.end() : begin()));
  }

  protected tellAll(): void {
    for (const player of this.zones.players) this.tell(player);
  }
}
