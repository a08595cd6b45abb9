/*
 * Runs a free-for-all tournament for one bracket of levels and keeps the crowns of its winners. A
 * Tournament enters itself in a weak map under its zones, where the packet answer and the zone
 * hooks look it up. Players are admitted in the lobby, held in the countdown and knocked out one
 * by one in the battle; #decide then announces the result, and after the intermission end() sends
 * everybody back. Crowns are kept apart from the rounds, by character, and so outlast both the
 * tournament and the player's presence.
 */
import * as THREE from 'three';
import type { Character } from '#host/servers/Character';
import { oneEach } from '#host/servers/oneEach';
import { serve } from '#host/servers/PacketServer';
import { PLACES } from '#sampleworld/tables/zones/places';
import * as packets from '#src/net/packets/game/arena/lastManStanding';
import { stopFight } from '../../rules/combat/fighting';
import { type EventRules, isInEvent, putUnder, release, standUp } from '../../rules/events/eventRules';
import { Phases } from '../../rules/events/Phases';
import { Venue } from '../../rules/events/Venue';
import { isDead } from '../../rules/presence';
import type { Fighter, Player, ZoneFamily, Zones } from '../../types';

const { TOURNAMENT_DENIED: DENIED, TOURNAMENT_PHASE, TOURNAMENT_MAP } = packets;

export const TOURNAMENT = { name: 'tournament', phases: { lobby: 30, countdown: 10, battle: 180, intermission: 8 } };
type PhaseName = keyof typeof TOURNAMENT.phases;

const PHASE_CODES = {
  lobby: TOURNAMENT_PHASE.LOBBY,
  countdown: TOURNAMENT_PHASE.COUNTDOWN,
  battle: TOURNAMENT_PHASE.BATTLE,
  intermission: TOURNAMENT_PHASE.INTERMISSION,
};
/** Bronze, silver and gold. */
const BRACKETS = [
  { minLevel: 0, maxLevel: 49 },
  { minLevel: 50, maxLevel: 119 },
  { minLevel: 120, maxLevel: 250 },
];
/**
 * Counted when the lobby closes and again after the countdown, as players may leave in between.
 */
const MIN_PLAYERS = 2;
/** The entrants stand on a circle, each far from the one before. Metres and radians. */
const CIRCLE = { radius: 11, step: 2.4 };

const tournaments = new WeakMap<Zones, Tournament>();
/** The tiers of those who wear one, in the game or not. */
const crownsIn = oneEach((_: Zones) => new Map<Character, number>());

/** One round of the tournament, from its lobby to the way home. It is open once made. */
export class Tournament implements EventRules {
  readonly refusesHelp = true;
  readonly #zones: Zones;
  readonly #round: number;
  readonly #phases: Phases<PhaseName>;
  readonly #onOver: () => void;
  readonly #venue: Venue;
  /** Whoever has entered, and stayed until the battle; and those of them who are still in the running. */
  readonly #entrants = new Set<Player>();
  /**
   * Shrinks with each fall or departure, while those who fall stay among the entrants.
   */
  readonly #standing = new Set<Fighter>();
  /**
   * Only ever counts up, so the spot of somebody who left is not given out again.
   */
  #spotsTaken = 0;

  /** In the bracket of that level. */
  constructor(zones: Zones, level: number, onOver: () => void) {
    this.#zones = zones;
    // Takes the first bracket whose upper limit is high enough: level 60 gives index 1. A level
    // above them all gives -1, which becomes 0, the lowest bracket.
    this.#round = Math.max(
      0,
      BRACKETS.findIndex(({ maxLevel }) => level <= maxLevel),
    );
    this.#phases = new Phases(zones, TOURNAMENT);
    this.#venue = new Venue(zones, TOURNAMENT_MAP);
    this.#onOver = onOver;
    tournaments.set(zones, this);
    this.#enter('lobby', () => this.#closeLobby());
  }

  /**
   * Both must still be in the running, so neither spectators nor those knocked out can hit or be
   * hit.
   */
  mayHarm(attacker: Fighter, target: Fighter): boolean {
    return this.#phases.current === 'battle' && this.#standing.has(attacker) && this.#standing.has(target);
  }

  isHeld(): boolean {
    return this.#phases.current === 'countdown';
  }

  onFall(victim: Fighter): void {
    this.#knockOut(victim);
  }

  admit(player: Player): void {
    const reason = this.#refusal(player);
    if (reason) {
      player.push(packets.tournamentDenied, { reason, maxLevel: BRACKETS[this.#round].maxLevel });
      return;
    }

    const { x, y } = PLACES[TOURNAMENT_MAP].start;
    const middle = new THREE.Vector2(x, y);
    // The first entrant stands at angle 0, the second at 2.4 radians, about 137 degrees further
    // round, and the third at 4.8.
    const spot = new THREE.Vector2(x, y - CIRCLE.radius).rotateAround(middle, this.#spotsTaken++ * CIRCLE.step);
    // The player is not yet in #standing here, so a leave set off by the move returns early and
    // does not knock the newcomer out.
    this.#venue.fetch(player, spot);
    this.#entrants.add(player);
    this.#standing.add(player);
    putUnder(player, this);
    this.#tellAll();
  }

  leave(player: Player): void {
    if (!this.#standing.has(player)) return;
    // Whoever leaves during the battle still counts as an entrant; before it they are struck off
    // altogether.
    if (this.#phases.current !== 'battle') this.#entrants.delete(player);
    this.#knockOut(player);
  }

  tell(player: Player): void {
    const { current, clock } = this.#phases;
    player.push(packets.tournamentState, {
      active: current !== null,
      phase: current ? PHASE_CODES[current] : TOURNAMENT_PHASE.IDLE,
      ...clock,
      round: this.#round,
      stage: 0,
      ...BRACKETS[this.#round],
      minPlayers: MIN_PLAYERS,
      entrants: this.#entrants.size,
      alive: this.#standing.size,
      registered: this.#standing.has(player),
    });
  }

  /** Everybody who is still in the arena goes back. */
  end(): void {
    // A round that is already over, or that a newer one has replaced in the map, does nothing, so
    // #onOver runs at most once.
    if (tournaments.get(this.#zones) !== this) return;
    tournaments.delete(this.#zones);
    this.#phases.stop();
    // Only those still standing are left to release; the others were released when they were
    // knocked out.
    this.#standing.forEach(release);
    this.#tellAll();
    this.#venue.close();
    this.#onOver();
  }

  #refusal(player: Player): number | undefined {
    const { minLevel, maxLevel } = BRACKETS[this.#round];
    // Has to come first, because somebody already admitted is in an event and would otherwise be
    // told that the tournament is not open.
    if (this.#standing.has(player)) return DENIED.ALREADY_IN;
    if (this.#phases.current !== 'lobby' || isInEvent(player) || !player.objectIdx) return DENIED.NOT_OPEN;
    if (player.character.level < minLevel || player.character.level > maxLevel) return DENIED.LEVEL;
    if (isDead(player)) return DENIED.DEAD;
  }

  #enter(name: PhaseName, next: () => void): void {
    // The phase changes before anybody is told, since tell reads the current phase and clock.
    this.#phases.enter(name, next);
    this.#tellAll();
  }

  #tellAll(): void {
    for (const player of this.#zones.players) this.tell(player);
  }

  #closeLobby(): void {
    // With too few players there is no countdown; the round goes to the intermission without a
    // winner.
    if (this.#standing.size < MIN_PLAYERS) {
      this.#decide();
      return;
    }
    // Somebody who fell in the lobby is still an entrant but no longer standing, and is passed
    // over.
    for (const player of this.#entrants) if (this.#standing.has(player)) standUp(player);
    this.#enter('countdown', () => {
      if (this.#standing.size < MIN_PLAYERS) this.#decide();
      else this.#enter('battle', () => this.#decide());
    });
  }

  #knockOut(fighter: Fighter): void {
    this.#standing.delete(fighter);
    release(fighter);
    // The fighter is already out of #standing here. If two of three are left, both names are
    // filled and the battle goes on; if one is left, rival is undefined and last has won. If
    // nobody is left, last is undefined too and the round has no winner.
    const [last, rival] = [...this.#entrants].filter((player) => this.#standing.has(player));
    if (this.#phases.current === 'battle' && !rival) this.#decide(last);
    else this.#tellAll();
  }

  #decide(winner?: Player): void {
    // The lowest bracket gives tier 1 and the highest tier 3. When the battle runs out of time
    // nobody is passed in, so the tier is 0 and no crown changes hands.
    const tier = winner ? this.#round + 1 : 0;
    for (const fighter of this.#standing) {
      stopFight(fighter);
      this.#zones.tell(TOURNAMENT_MAP, packets.tournamentCombatStop, { objectIdx: fighter.objectIdx });
    }
    this.#zones.tellEverybody(packets.tournamentResult, { round: this.#round, tier, winner: winner?.character.name });
    if (winner) crown(winner, tier);
    // Leaving the battle phase also keeps later knock-outs from deciding the round a second time.
    this.#enter('intermission', () => this.end());
  }
}

const showCrown = (player: Player, tier: number) =>
  player.tellAll(packets.tournamentCrown, { serverId: player.objectIdx, tier });

/** Each tier has one wearer. */
function crown(winner: Player, tier: number): void {
  const crowns = crownsIn(winner.zones);
  // Must run before the entries are deleted, since it finds the old wearer by them. Only players
  // present can be shown without the crown; the next loop also takes it from a wearer who is away.
  for (const player of winner.zones.players) if (crowns.get(player.character) === tier) showCrown(player, 0);
  for (const [wearer, worn] of crowns) if (worn === tier) crowns.delete(wearer);
  // A character has one entry, so winning in a higher bracket replaces the lower crown.
  crowns.set(winner.character, tier);
  showCrown(winner, tier);
}

/** The free-for-all in the Ring of Crowns. The console opens it. */
export const lastManStanding: ZoneFamily = {
  /** Crowns go by index, and the newcomer has a new one. */
  join(player) {
    tournaments.get(player.zones)?.tell(player);
    // The newcomer's own crown is shown through tellAll, while the crowns of the others in the
    // zone go to the newcomer alone.
    for (const other of player.zones.in(player.zoneNo)) {
      const tier = crownsIn(player.zones).get(other.character);
      if (tier && other === player) showCrown(player, tier);
      else if (tier) player.push(packets.tournamentCrown, { serverId: other.objectIdx, tier });
    }
  },
  // Tournament.leave ignores anybody no longer standing, so it does no harm when both this and
  // quit are called for one player.
  leave: (player) => tournaments.get(player.zones)?.leave(player),
  // On the way to the arena there is no zone to leave.
  quit: (player) => tournaments.get(player.zones)?.leave(player),

  answers: [
    serve(packets.lmsJoin, (player) => {
      const tournament = tournaments.get(player.zones);
      if (tournament) tournament.admit(player);
      else player.push(packets.tournamentDenied, { reason: DENIED.NOT_OPEN });
    }),
  ],
};
