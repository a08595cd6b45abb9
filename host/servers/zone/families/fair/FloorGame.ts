import * as THREE from 'three';
import { movePoints } from '#host/servers/movePoints';
import type { Place } from '#sampleworld/tables/places';
import { purse } from '#src/net/packets/game/bag';
import { rewardBalance } from '#src/net/packets/game/character/achievements';
import { FAIRGROUND_MAP } from '#src/net/packets/game/fair/redLight';
import { type EventRules, isInEvent, putUnder, release, standUp } from '../../rules/events/eventRules';
import { Phases, type Schedule } from '../../rules/events/Phases';
import { isDead } from '../../rules/presence';
import type { Fighter, Player, Zones } from '../../types';

export const MIN_PLAYERS = 2;
export const MAX_PLAYERS = 20;

export interface Pay {
  points: number;
  ruze: number;
}

type Refusal = 'NOT_OPEN' | 'STARTED' | 'FULL' | 'DEAD' | 'ALREADY_IN' | 'MOUNTED';

const games = new WeakMap<Zones, object>();

/** The game that has the fairground, if it is of that kind. */
export function running<Game>(zones: Zones, kind: new (...args: never[]) => Game): Game | undefined {
  const game = games.get(zones);
  return game instanceof kind ? game : undefined;
}

/** What the fairground's games share: one at a time, whoever joins is fetched, and all are sent home in the end. */
export abstract class FloorGame<Phase extends string, Entrant> implements EventRules {
  readonly keepsOnFoot = true;
  protected readonly zones: Zones;
  protected readonly phases: Phases<Phase | 'register'>;
  protected readonly entrants = new Map<Player, Entrant>();
  readonly #origins = new Map<Player, { zoneNo: number; position: THREE.Vector2 }>();
  readonly #onOver: () => void;

  constructor(zones: Zones, schedule: Schedule<Phase | 'register'>, onOver: () => void) {
    if (games.has(zones)) throw new Error('the fairground is taken; stop its game first');
    games.set(zones, this);
    this.zones = zones;
    this.phases = new Phases(zones, schedule);
    this.#onOver = onOver;
  }

  /** Sends the player its own copy of the state. */
  abstract tell(player: Player): void;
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

    const [entrant, { x, y }] = this.enrol(this.entrants.size);
    this.#origins.set(player, { zoneNo: player.character.zoneNo, position: player.position.clone() });
    this.zones.send(player, FAIRGROUND_MAP, new THREE.Vector2(x, y));
    this.entrants.set(player, entrant);
    putUnder(player, this);
    this.tellAll();
  }

  leave(player: Player): void {
    if (!this.entrants.delete(player)) return;
    release(player);
    this.tellAll();
  }

  /** Nobody wakes up on the fairground. */
  quit(player: Player): void {
    this.leave(player);
    const origin = this.#origins.get(player);
    this.#origins.delete(player);
    if (!origin || player.zoneNo !== FAIRGROUND_MAP) return;
    player.character.zoneNo = origin.zoneNo;
    player.position.copy(origin.position);
  }

  end(): void {
    if (games.get(this.zones) !== this) return;
    games.delete(this.zones);
    this.phases.stop();
    for (const player of this.entrants.keys()) release(player);
    this.entrants.clear();
    this.tellAll();
    for (const [player, { zoneNo, position }] of this.#origins) {
      if (player.zoneNo !== FAIRGROUND_MAP) continue;
      standUp(player);
      this.zones.send(player, zoneNo, position);
    }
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

  protected pay(player: Player, { points, ruze }: Pay, source: number, detail = ''): void {
    const { account, character } = player;
    movePoints(account.vault, points, source, character.name, detail);
    character.bag.money += ruze;
    player.push(rewardBalance, { rewardPoints: account.vault.rewardPoints });
    player.push(purse, { money: character.bag.purse });
  }
}
