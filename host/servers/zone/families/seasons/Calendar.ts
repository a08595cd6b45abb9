/*
 * Keeps the season events that are running and the points each account has for them, one calendar
 * for each Zones. Starting or stopping an event tells all players at once, without their points.
 * The points hang on the account object in memory, so an account's characters share them.
 */
import type { Account } from '#host/servers/Account';
import { oneEach } from '#host/servers/oneEach';
import { AUTUMN, HALLOWEEN, OUTBREAK_MAP } from '#src/gamedata/seasons/SEASON_EVENTS';
import * as packets from '#src/net/packets/game/seasons/season';
import type { Player, Zones } from '../../types';

export const FESTIVAL_MAP = 1;

const EVENTS = [
  { id: AUTUMN, map: FESTIVAL_MAP, perKill: 0 },
  { id: HALLOWEEN, map: OUTBREAK_MAP, perKill: 0 },
];

export const calendarOf = oneEach((zones: Zones) => new Calendar(zones));

/** Which season events run, and what each account has of their points. */
class Calendar {
  readonly #zones: Zones;
  readonly #running = new Set<number>();
  /** By the event's id. */
  readonly #points = new WeakMap<Account, Record<number, number>>();

  constructor(zones: Zones) {
    this.#zones = zones;
  }

  isRunning(id: number): boolean {
    return this.#running.has(id);
  }

  /**
   * The set is changed before anyone is told, because tell() reads it.
   */
  setRunning(id: number, isRunning: boolean): void {
    if (isRunning) this.#running.add(id);
    else this.#running.delete(id);
    for (const player of this.#zones.players) this.tell(player, false);
  }

  /** Points are only in the answer to a player's own question. */
  tell(player: Player, personal: boolean): void {
    const events = EVENTS.map((event) => ({
      ...event,
      running: this.isRunning(event.id),
      points: personal ? this.pointsOf(player, event.id) : packets.POINTS_UNKNOWN,
    }));
    player.push(packets.seasonState, { personal, events });
  }

  pointsOf({ account }: Player, id: number): number {
    return this.#points.get(account)?.[id] ?? 0;
  }

  /**
   * The caller checks the balance first, as a purchase does. The new record copies the old one, so
   * points of other events stay.
   */
  spend(player: Player, id: number, points: number): void {
    const { account } = player;
    this.#points.set(account, { ...this.#points.get(account), [id]: this.pointsOf(player, id) - points });
  }

  /**
   * Paying is spending a negative sum: with 20 points and 10 gained, 20 - (-10) leaves 30. The
   * total is read afterwards and includes the gain.
   */
  pay(player: Player, id: number, gained: number): void {
    this.spend(player, id, -gained);
    player.push(packets.seasonPoints, { id, total: this.pointsOf(player, id), gained });
  }
}
