/*
 * Brings players from a queue into matches, and spectators into seats. A tick runs the matches,
 * drops those that are over, and then opens a ready check for each queued category that has four
 * players to ask and finds a free arena. A check can end by the last yes, by a withdrawal or by
 * its clock, and all three ways lead to #close, which makes a Match or leaves the willing in line.
 * Players in a check are still in the queue map, so #waitingIn has to leave them out.
 */
import { oneEach } from '#host/servers/oneEach';
import { isInEvent } from '#host/servers/zone/rules/events/eventRules';
import { Phases } from '#host/servers/zone/rules/events/Phases';
import { isDead } from '#host/servers/zone/rules/presence';
import type { Player, Zones } from '#host/servers/zone/types';
import { SECOND_JOBS } from '#src/gamedata/character/McStats';
import * as packets from '#src/net/packets/game/arena/kingOfTheDragon';
import { ARENAS, MATCH_SIZE, type PhaseName, SEATS, THRONE_MATCH } from './const';
import { Match } from './Match';

const { DENIED, READY_OUTCOME, STATE } = packets;

/** Four of a queue are asked whether they are ready; their arena is kept for them. */
interface Check {
  arena: number;
  category: number;
  players: Player[];
  accepted: Set<Player>;
  clock: Phases<PhaseName>;
}

/**
 * Asking with the same zones finds the same lobby. The arrow may name the class declared below
 * because it runs at a call, not at import.
 */
export const lobbyOf = oneEach((zones: Zones) => new Lobby(zones));

/** All around the matches: the queues, the ready checks, the arenas and their seats. */
class Lobby {
  /** Who waits in which category; the first to come is the first in line, and stays so during a check. */
  readonly queue = new Map<Player, number>();
  readonly matches = new Set<Match>();
  readonly #checks = new Set<Check>();
  readonly #zones: Zones;

  constructor(zones: Zones) {
    this.#zones = zones;
  }

  /** In which the player fights, or which the player watches. */
  matchOf(player: Player): Match | undefined {
    return [...this.matches].find((match) => match.contenderOf(player) || match.watchers.has(player));
  }

  /**
   * A match that ends during its own tick stays in the set until the next one, and its arena
   * counts as taken until then. The queues come last, so an arena freed here can be given away in
   * the same tick.
   */
  tick(ms: number): void {
    for (const match of this.matches) {
      if (match.isOver) this.matches.delete(match);
      else match.tick(ms);
    }
    for (const category of new Set(this.queue.values())) this.#callFour(category);
  }

  /** The sample world has few second jobs, so the Free for All takes anybody. */
  register(player: Player, category: number): void {
    // Category 0 is the Free for All. Any other has to be the player's own job, and a second job.
    const fits = category === 0 || (category === player.character.job && SECOND_JOBS.has(category));
    const reason = fits ? this.#refusal(player) : DENIED.JOB;
    if (reason) player.push(packets.dragonDenied, { reason });
    else if (this.queue.get(player) !== category) {
      // Setting a key that a Map already has keeps its old place, so the delete is what sends a
      // player who changes category to the end of the line.
      this.queue.delete(player);
      this.queue.set(player, category);
      const call = {
        name: player.character.name,
        category,
        waiting: this.#waitingIn(category).length,
        matchSize: MATCH_SIZE,
      };
      for (const other of this.#zones.players)
        if (other.objectIdx && !this.queue.has(other)) other.push(packets.dragonCall, call);
    }
    this.#tellQueues(player);
  }

  /** Out of the queue; during a check that is a no. */
  withdraw(player: Player): void {
    // Whoever is in a check is in the queue too, so the check has to be looked for first. Closing
    // it removes this player and leaves the other three where they stood.
    const check = this.#checkOf(player);
    if (check) this.#close(check, [player]);
    else if (this.queue.delete(player)) this.#tellQueues(player);
  }

  accept(player: Player): void {
    const check = this.#checkOf(player);
    if (!check) return;
    // The set counts a repeated yes once. The fourth yes closes the check at once, but whoever has
    // got into an event or has no objectIdx by then is a dropout in spite of it.
    check.accepted.add(player);
    if (check.accepted.size < MATCH_SIZE) this.#tellCheck(check);
    else
      this.#close(
        check,
        check.players.filter((each) => isInEvent(each) || !each.objectIdx),
      );
  }

  watch(player: Player, arena: number): void {
    const match = [...this.matches].find((each) => each.arena === arena && each.isLive);
    // Holds false while there is a seat left, so that neither this nor a refusal of 0 stops the
    // player. With 8 watchers it is FULL.
    const lack = match ? match.watchers.size >= SEATS && DENIED.FULL : DENIED.NO_MATCH;
    const reason = this.#refusal(player) || lack;
    if (reason) player.push(packets.dragonDenied, { reason });
    else {
      this.withdraw(player);
      match?.seat(player);
    }
  }

  tellMatches(player: Player): void {
    const matches = [...this.matches]
      .filter(({ isLive }) => isLive)
      .map(({ arena, record, watchers }) => ({ ...record, arena, watching: watchers.size, fighters: record.roster }));
    player.push(packets.dragonWatchList, { open: true, watchMax: SEATS, matches });
  }

  tellQueue(player: Player): void {
    const category = this.queue.get(player) ?? 0;
    // A player in no queue is shown category 0. One who isn't among the waiting, be it for a check
    // or for not being queued, gets position 0, as indexOf gives -1.
    const waiting = this.#waitingIn(category);
    player.push(packets.dragonQueue, {
      open: true,
      yourState: this.#standingOf(player),
      category,
      position: waiting.indexOf(player) + 1,
      waiting: waiting.length,
      matchSize: MATCH_SIZE,
      arenasBusy: this.matches.size,
      arenasTotal: ARENAS,
    });
  }

  #standingOf(player: Player): number {
    const match = this.matchOf(player);
    if (match) return match.watchers.has(player) ? STATE.WATCH : STATE.MATCH;
    // Has to come before the queue, since a player in a check would pass for QUEUED as well.
    if (this.#checkOf(player)) return STATE.READY;
    return this.queue.has(player) ? STATE.QUEUED : STATE.NONE;
  }

  #refusal(player: Player): number {
    // 0 means that nothing stands in the way; callers take it as false.
    if (isInEvent(player) || this.#checkOf(player) || !player.objectIdx) return DENIED.BUSY;
    return isDead(player) ? DENIED.DEAD : 0;
  }

  #checkOf(player: Player): Check | undefined {
    return [...this.#checks].find(({ players }) => players.includes(player));
  }

  #waitingIn(category: number): Player[] {
    return [...this.queue.keys()].filter((player) => this.queue.get(player) === category && !this.#checkOf(player));
  }

  /** Whoever waits, and these. */
  #tellQueues(...others: Player[]): void {
    for (const player of new Set([...this.queue.keys(), ...others])) this.tellQueue(player);
  }

  #callFour(category: number): void {
    // The dead and the busy are passed over but keep their places, so the next in line may be
    // called before them.
    const players = this.#waitingIn(category)
      .filter((each) => !this.#refusal(each))
      .slice(0, MATCH_SIZE);
    // A check holds its arena as a match does. With matches in 0 and 2 and a check on 1, the next
    // gets 3; with all four taken, find gives undefined. Arena 0 is a real one, hence the
    // comparison with undefined.
    const taken = [...this.matches, ...this.#checks].map(({ arena }) => arena);
    const arena = [...Array(ARENAS).keys()].find((each) => !taken.includes(each));
    if (players.length < MATCH_SIZE || arena === undefined) return;
    const check: Check = {
      arena,
      category,
      players,
      accepted: new Set(),
      clock: new Phases(this.#zones, THRONE_MATCH),
    };
    this.#checks.add(check);
    // When the time is up, whoever hasn't accepted is a dropout. If all four had, accept would
    // have closed the check before.
    check.clock.enter('ready', () =>
      this.#close(
        check,
        players.filter((each) => !check.accepted.has(each)),
      ),
    );
    this.#tellCheck(check);
    this.#tellQueues();
  }

  #tellCheck({ players, accepted, clock }: Check): void {
    const check = { open: true, leftMs: clock.msLeft, matchSize: MATCH_SIZE, acceptedCount: accepted.size };
    for (const player of players) player.push(packets.dragonReady, { ...check, youAccepted: accepted.has(player) });
  }

  /** Without dropouts the match begins; else the others keep their places. */
  #close(check: Check, dropouts: Player[]): void {
    const { arena, category, players, clock } = check;
    const isMatch = dropouts.length === 0;
    clock.stop();
    // Must be gone before the queues are told: #waitingIn and #standingOf would otherwise still
    // find the players in the check.
    this.#checks.delete(check);
    for (const player of players) {
      const ifFailed = dropouts.includes(player) ? READY_OUTCOME.REMOVED : READY_OUTCOME.REQUEUED;
      player.push(packets.dragonReady, { open: false, outcome: isMatch ? READY_OUTCOME.MATCH : ifFailed });
    }
    // After a failed check only the dropouts leave the map; the others were never taken out, which
    // is how they keep their places.
    for (const player of isMatch ? players : dropouts) this.queue.delete(player);
    if (isMatch) this.matches.add(new Match(this.#zones, arena, category, players));
    this.#tellQueues(...players);
  }
}
