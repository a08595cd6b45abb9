/*
 * Runs one match through its phases: arrival, countdown, battle, up to three rounds of sudden
 * death, result and cleanup. The phase clock calls back at the end of a phase, while tick looks
 * after the fighters, lets the Throne judge who stands in its circle and sends the state if it has
 * changed. Every outcome goes through #decide, which shows the result and leads by way of cleanup
 * to end. The match is itself the set of rules its fighters are under; spectators are under a
 * fixed set of their own.
 */
import * as THREE from 'three';
import { stopFight } from '#host/servers/zone/rules/combat/fighting';
import { type EventRules, putUnder, release, standUp } from '#host/servers/zone/rules/events/eventRules';
import { Phases, timetableOf } from '#host/servers/zone/rules/events/Phases';
import { Venue } from '#host/servers/zone/rules/events/Venue';
import { isDead } from '#host/servers/zone/rules/presence';
import type { Fighter, Player, Zones } from '#host/servers/zone/types';
import { THRONE_SPOT } from '#sampleworld/lands/dragonarena/SPOTS';
import type { Place } from '#sampleworld/tables/zones/places';
import type { Push } from '#src/net/PacketType';
import * as packets from '#src/net/packets/game/arena/kingOfTheDragon';
import { Contender } from './Contender';
import {
  FIRST_COPY,
  LEASH_RADIUS,
  type PhaseName,
  PROTECTION_MS,
  SILENCE_MS,
  SUDDEN_DEATH_ROUNDS,
  THRONE_MATCH,
  THRONE_RADIUS,
  WIN_SCORE,
} from './const';
import { Throne } from './Throne';

const { END, FX, KILL_FLAG, NOBODY, PHASE, STATUS, THRONE, WATCH_END } = packets;

/**
 * Phases without a code here, such as arrival and countdown, are sent as PREPARING.
 */
const PHASE_CODES: Partial<Record<PhaseName, number>> = {
  battle: PHASE.ACTIVE,
  sudden: PHASE.SUDDEN_DEATH,
  result: PHASE.FINISHED,
  cleanup: PHASE.CLEANUP,
};
const CENTRE = new THREE.Vector2().copy(THRONE_SPOT);
const COUNTED_SECONDS = 5;
const SPECTATING: EventRules = {
  isUnseen: true,
  keepsToSelf: true,
  isHeld: () => true,
  mayHarm: () => false,
  wardsOff: () => true,
};

/** Four fighters in an arena of their own, from their arrival to their way home. It has begun once made. */
export class Match implements EventRules {
  readonly forbidsItems = true;
  readonly keepsToSelf = true;
  readonly arena: number;
  readonly category: number;
  /**
   * The index is the tower and the place in the roster, so the order must stay. Those who leave
   * are kept, with another status.
   */
  readonly contenders: Contender[];
  readonly throne: Throne<Contender>;
  /** And the place in the roster that each follows. */
  readonly watchers = new Map<Player, number>();
  isOver = false;
  readonly #zones: Zones;
  readonly #venue: Venue;
  readonly #phases: Phases<PhaseName>;
  /**
   * 0 until the battle begins, which also keeps the elapsed time at 0.
   */
  #startedAt = 0;
  #round = 0;
  #counted = 0;
  /** What everybody was told last, but for the running clocks. */
  #told = '';

  constructor(zones: Zones, arena: number, category: number, players: readonly Player[]) {
    this.#zones = zones;
    this.#venue = new Venue(zones, packets.ARENA_MAP);
    this.arena = arena;
    this.category = category;
    this.#phases = new Phases(zones, THRONE_MATCH);
    // Needs #zones to be set, as the timetable is looked up there. Likewise #fetch below needs the
    // arena.
    this.throne = new Throne(this.#lengthOf('capture'));
    this.contenders = players.map((player, tower) => new Contender(player, tower));
    for (const { player, towerPos } of this.contenders) {
      standUp(player);
      this.#fetch(player, towerPos, this);
    }
    this.#phases.enter('arrival', () => this.#countDown());
  }

  get isBattle(): boolean {
    return this.#phases.current === 'battle' || this.#phases.current === 'sudden';
  }

  get isLive(): boolean {
    return !this.isOver && this.#phases.current !== 'result' && this.#phases.current !== 'cleanup';
  }

  /** As every push of its state has it. */
  get record() {
    const { current, msLeft } = this.#phases;
    const { state, king, capturer, captureMs, needMs } = this.throne;
    return {
      phase: PHASE_CODES[current!] ?? PHASE.PREPARING,
      countdown: current === 'countdown',
      phaseLeftMs: msLeft,
      matchElapsedMs: this.#elapsedMs,
      suddenDeathRound: this.#round,
      suddenDeathRounds: SUDDEN_DEATH_ROUNDS,
      throneState: state,
      kingIndex: king?.tower ?? NOBODY,
      capturerIndex: capturer?.tower ?? NOBODY,
      captureMs,
      captureNeedMs: needMs,
      throne: CENTRE,
      throneRadius: THRONE_RADIUS,
      leashRadius: LEASH_RADIUS,
      winScore: WIN_SCORE,
      category: this.category,
      roster: this.contenders.map(({ record }) => record),
    };
  }

  /** While that one is still in the match. */
  contenderOf(fighter: Fighter): Contender | undefined {
    // Gives nothing for somebody who has left, for a spectator or for a stranger.
    return this.#remaining.find(({ player }) => player === fighter);
  }

  /**
   * Protection is compared with 0 and not with the clock; #lookAfter sets it to 0 when it has run
   * out, so it lasts until the tick that notices.
   */
  mayHarm(_attacker: Fighter, target: Fighter): boolean {
    const contender = this.contenderOf(target);
    return this.isBattle && contender !== undefined && contender.protectUntil === 0;
  }

  onFall(fallen: Fighter, victor: Fighter): void {
    const [victim, killer] = [this.contenderOf(fallen), this.contenderOf(victor)];
    if (!victim) return;
    // Has to be asked before the victim's death is counted, or no kill would be the first.
    const isFirst = this.contenders.every(({ deaths }) => deaths === 0);
    const flags = (this.throne.king === victim ? KILL_FLAG.KINGSLAYER : 0) | (isFirst ? KILL_FLAG.FIRSTBLOOD : 0);
    victim.deaths++;
    victim.streak = 0;
    victim.respawnAt = this.#zones.now + this.#lengthOf('respawn');
    if (killer) Object.assign(killer, { kills: killer.kills + 1, streak: killer.streak + 1 });
    // One number carries three things: the victim's tower in the low bits, the flags, and the
    // killer's streak from bit 16 on. A streak of 2 adds 2 × 65,536 = 131,072. Without a killer
    // among the contenders the streak is 0.
    this.#announce(FX.KILL, killer, victim.tower | flags | ((killer?.streak ?? 0) << 16));
  }

  tick(ms: number): void {
    const { current, msLeft } = this.#phases;
    // Nobody waits out the arrival time once all who remain are there.
    if (current === 'arrival' && this.#remaining.every(({ objectIdx }) => objectIdx)) this.#phases.finish();
    // Rounded up: 4,200 ms left is 5. Each of the last five seconds is announced once however many
    // ticks fall into it, and 0 isn't announced.
    const second = Math.ceil(msLeft / 1000);
    if (current === 'countdown' && second && second <= COUNTED_SECONDS && second !== this.#counted) {
      this.#counted = second;
      this.#announce(FX.COUNTDOWN, undefined, second);
    }
    // Comes before the judging, which relies on the lost links and the respawns being up to date.
    if (this.isLive) for (const contender of this.#remaining) if (contender.objectIdx) this.#lookAfter(contender);
    if (this.isBattle) this.#judge(ms);
    this.#tellChanges();
  }

  /** The player has asked for the state, or has just arrived: the line works. */
  hear(player: Player): void {
    const contender = this.contenderOf(player);
    if (contender) contender.heardAt = this.#zones.now;
    this.#tell(player);
  }

  seat(player: Player): void {
    this.#fetch(player, THRONE_SPOT, SPECTATING);
    this.watchers.set(player, 0);
  }

  /** A fighter or a spectator goes for good: home by their own wish, or else by being taken out of the arena. */
  dismiss(player: Player, goesHome: boolean): void {
    // Has to be looked up before the status changes, since contenderOf finds only those still in.
    const contender = this.contenderOf(player);
    if (this.watchers.delete(player)) {
      player.push(packets.dragonWatchEnd, { reason: this.isOver ? WATCH_END.MATCH_OVER : WATCH_END.STOPPED });
    } else if (contender) {
      contender.status = goesHome ? STATUS.LEFT : STATUS.FORFEIT;
      standUp(player);
      // Pushed directly, because the player has just dropped out of the audience.
      player.push(packets.dragonMatch, { inMatch: false });
    } else return;
    if (goesHome) this.#venue.sendHome(player.character);
    release(player);
    // A spectator's leaving, or a fighter's after the result, decides nothing. A second call for
    // the same player has already returned above.
    if (!contender || !this.isLive) return;
    this.#announce(goesHome ? FX.LEFT : FX.FORFEIT, contender);
    if (this.#remaining.length > 1) return;
    if (this.isBattle) this.#decide(END.LAST_LEFT, this.#remaining[0]);
    else this.#decide(END.CANCELLED);
  }

  /** Everybody goes home. */
  end(): void {
    // Comes before isOver, which would make the match count as no longer live and leave everybody
    // without a result. The phases are stopped afterwards, as #decide has just entered one.
    if (this.isLive) this.#decide(END.CANCELLED);
    this.isOver = true;
    this.#phases.stop();
    // The audience is a fresh array, so dismiss can take people out while this runs. With isOver
    // set, spectators are told that the match is over.
    for (const player of this.#audience) this.dismiss(player, true);
    this.#venue.close();
  }

  get #remaining(): Contender[] {
    return this.contenders.filter(({ isIn }) => isIn);
  }

  get #audience(): Player[] {
    return [...this.#remaining.map(({ player }) => player), ...this.watchers.keys()];
  }

  get #elapsedMs(): number {
    return this.#startedAt && this.#zones.now - this.#startedAt;
  }

  #fetch(player: Player, place: Place, rules: EventRules): void {
    this.#venue.fetch(player, place);
    // Arena 2 is copy 52 of the map.
    player.copyNo = FIRST_COPY + this.arena;
    putUnder(player, rules);
  }

  #lengthOf(name: PhaseName): number {
    // The event's timetable goes before the defaults, even with a 0. A capture of 5 seconds gives
    // 5000.
    return 1000 * (timetableOf(this.#zones, THRONE_MATCH.name).seconds[name] ?? THRONE_MATCH.phases[name]);
  }

  #countDown(): void {
    // With two of four arrived, those two play. With one, the third dismissal cancels the match,
    // and the check below keeps the countdown from replacing its result.
    for (const { player, objectIdx } of this.#remaining) if (!objectIdx) this.dismiss(player, true);
    if (!this.isLive) return;
    this.#phases.enter('countdown', () => {
      this.#startedAt = this.#zones.now;
      this.#phases.enter('battle', () => this.#ringBell());
      this.#announce(FX.BATTLE_START);
    });
  }

  /** The leader wins. Among equals sudden death decides, and after its last round the kills. */
  #ringBell(): void {
    const ranked = this.#ranked();
    // Scores are whole seconds: 31, 31 and 12 leave two tied, while 31 and 30 are decided. Reigns
    // don't grow in sudden death, so a tie lasts until somebody claims the throne or leaves, or
    // the rounds run out.
    const tied = ranked.filter(({ score }) => score === ranked[0].score);
    if (tied.length === 1 || this.#round === SUDDEN_DEATH_ROUNDS) {
      this.#decide(END.TIME, ranked[0]);
      return;
    }
    this.#round++;
    // Neither a crown nor a half-done capture is carried into the round.
    this.throne.vacate();
    for (const contender of this.contenders) contender.isTied = tied.includes(contender);
    this.#phases.enter('sudden', () => this.#ringBell());
    this.#tellAll(packets.dragonFx, { kind: FX.SUDDEN_DEATH, name: tied.map(({ record }) => record.name).join(', ') });
  }

  #lookAfter(contender: Contender): void {
    const { player, towerPos } = contender;
    const { now } = this.#zones;
    const isSilent = now - contender.heardAt > SILENCE_MS;
    if (isSilent !== contender.isLinkLost) {
      contender.isLinkLost = isSilent;
      this.#announce(isSilent ? FX.OFFLINE : FX.BACK, contender);
    }
    // Protection ends with its time, or as soon as the player has a foe.
    if (player.foe || now >= contender.protectUntil) contender.protectUntil = 0;
    if (!this.isBattle && player.position.distanceTo(towerPos) > LEASH_RADIUS) this.#putOnTower(contender);
    // Somebody who falls at 100,000 stands up at 105,000 by the default times and is protected
    // until 108,000. The new protection is set after the line that clears it, so it isn't lost in
    // the same tick.
    if (!isDead(player) || now < contender.respawnAt) return;
    contender.respawnAt = 0;
    contender.protectUntil = now + PROTECTION_MS;
    standUp(player);
    this.#putOnTower(contender);
    this.#announce(FX.RESPAWN, contender, PROTECTION_MS);
  }

  #putOnTower({ player, towerPos, objectIdx }: Contender): void {
    stopFight(player);
    player.goal = null;
    player.position.copy(towerPos);
    this.#tellAll(packets.dragonSnap, { objectIdx, posTo: towerPos });
  }

  #judge(ms: number): void {
    const { throne } = this;
    const isSudden = this.#phases.current === 'sudden';
    const before = throne.king;
    // The dead and the silent don't count, not even to contest. In sudden death those who aren't
    // tied can't take the throne, but standing in the circle they still contest it.
    const inside = this.#remaining.filter(({ player, isLinkLost }) => {
      return !isDead(player) && !isLinkLost && player.position.distanceTo(THRONE_SPOT) <= THRONE_RADIUS;
    });
    throne.judge(inside, ms, ({ isTied }) => isTied || !isSudden);
    const { king } = throne;
    if (before && king !== before) this.#announce(FX.THRONE_LOST, before);
    if (!king) return;
    if (isSudden) this.#decide(END.SUDDEN_DEATH, king);
    else if (king !== before) this.#announce(FX.CLAIMED, king);
    else if (throne.state === THRONE.CONTROLLED) {
      // A reign grows from the tick after the claim, and stands still while the throne is
      // contested, though the king keeps his crown. 60,000 ms make the 60 points that win.
      king.reignMs += ms;
      if (king.score >= WIN_SCORE) this.#decide(END.SCORE, king);
    }
  }

  #ranked(winner?: Contender): Contender[] {
    // Sorting is harmless to the roster, as #remaining is a new array. More points go first, then
    // more kills, then fewer deaths. A given winner is put on top, even one who doesn't lead by
    // these.
    const ranked = this.#remaining.sort((a, b) => b.score - a.score || b.kills - a.kills || a.deaths - b.deaths);
    return winner ? [winner, ...ranked.filter((other) => other !== winner)] : ranked;
  }

  #decide(reason: number, winner?: Contender): void {
    // Entered first, so that the match is no longer live and what is sent below already shows the
    // result.
    this.#phases.enter('result', () => this.#phases.enter('cleanup', () => this.end()));
    this.throne.vacate();
    // A whole capture in one step makes the winner king for the closing scene. The throne has to
    // be vacated before, or a former king would still hold it.
    if (winner) this.throne.judge([winner], this.throne.needMs);
    for (const contender of this.#remaining) {
      stopFight(contender.player);
      standUp(contender.player);
      this.#tellAll(packets.dragonStop, { objectIdx: contender.objectIdx });
    }
    if (winner) this.#announce(FX.WINNER, winner);
    const ranked = this.#ranked(winner);
    // Place 0 goes to spectators, to those who left (indexOf gives -1) and to everybody when there
    // is no winner.
    const placeOf = (contender?: Contender) => (winner && contender ? ranked.indexOf(contender) + 1 : 0);
    const rows = [...ranked, ...this.contenders.filter(({ isIn }) => !isIn)];
    for (const player of this.#audience) {
      player.push(packets.dragonResult, {
        reason,
        winnerIdx: winner?.objectIdx,
        winnerName: winner?.record.name,
        winnerScore: winner?.score,
        durationMs: this.#elapsedMs,
        youPlace: placeOf(this.contenderOf(player)),
        table: rows.map((contender) => ({ ...contender.record, place: placeOf(contender) })),
      });
    }
  }

  /** The state goes first, so that a moment finds what it speaks of. */
  #announce(kind: number, about?: Contender, value = 0): void {
    this.#tellChanges();
    this.#tellAll(packets.dragonFx, { kind, objectIdx: about?.objectIdx, name: about?.record.name, value });
  }

  #tellChanges(): void {
    // Times are compared only as running or not: captureMs going from 1200 to 1300 sends nothing,
    // from 0 to 100 it does. The score counts as it is, so a reign is sent about once a second.
    const state = JSON.stringify([this.record, this.watchers.size], (key, value) =>
      key.endsWith('Ms') ? value > 0 : value,
    );
    if (state === this.#told) return;
    this.#told = state;
    for (const player of this.#audience) if (player.objectIdx) this.#tell(player);
  }

  #tell(player: Player): void {
    const follow = this.watchers.get(player);
    const state = { ...this.record, inMatch: true, youIndex: this.contenderOf(player)?.tower ?? NOBODY };
    // Compared with undefined because 0 is a place in the roster too.
    if (follow === undefined) player.push(packets.dragonMatch, state);
    else player.push(packets.dragonWatch, { ...state, follow, watchers: this.watchers.size });
  }

  #tellAll<Sent>(kind: Push<unknown, Sent>, record: Sent): void {
    for (const player of this.#audience) if (player.objectIdx) player.push(kind, record);
  }
}
