/*
 * Runs a race in which players may move under green and are put out for moving under red. Entry
 * leads to a countdown, then #fire frees the runners and #flip keeps swapping the lights by
 * entering one phase from the end of the other. On each tick the living runners are judged by
 * position, and the race is decided when time is up, nobody is left running or enough have
 * finished. Deciding enters the last phase, pays everyone still entered and later ends the game.
 */
import type * as THREE from 'three';
import { unixTime } from '#host/servers/unixTime';
import { MAYOR, PEN, TRACK } from '#sampleworld/tables/zones/fairground';
import type { Place } from '#sampleworld/tables/zones/places';
import { percentAlong } from '#src/gamedata/fair/percentAlong';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import * as packets from '#src/net/packets/game/fair/redLight';
import { givePrize } from '../../rules/belongings';
import { timetableOf } from '../../rules/events/Phases';
import type { Player, Zones } from '../../types';
import { FloorGame, MAX_PLAYERS, MIN_PLAYERS } from './FloorGame';

const { FAIRGROUND_MAP, LIGHT, OUT_REASON, RACE_PHASE, RUNNER } = packets;

/** The round is made of greens and reds. Each lasts between half of its length and all of it. */
export const RACE = {
  name: 'redlight',
  phases: { register: 30, countdown: 5, round: 150, green: 6, red: 3, ended: 10 },
};
type PhaseName = keyof typeof RACE.phases;

/**
 * Green and red are both reported as ROUND; the state carries the light in a field of its own.
 */
const PHASE_CODES = {
  register: RACE_PHASE.REGISTER,
  countdown: RACE_PHASE.COUNTDOWN,
  ended: RACE_PHASE.ENDED,
  round: RACE_PHASE.ROUND,
  green: RACE_PHASE.ROUND,
  red: RACE_PHASE.ROUND,
};
export const REACTION_MS = 700;
/** Metres that a runner may still slide under red, for the server follows a halt a little late. */
const SLIDE = 1.5;
/** In the round's last seconds the greens are half as long. */
const RUSH_MS = 30_000;
/**
 * Checked after a tick has judged everybody, so runners who arrive in the same tick can exceed it.
 */
const WINNER_CAP = 5;
/**
 * Percent of the track that earns the consolation pay, even for a runner who was put out.
 */
const MIN_PROGRESS = 50;
const PAY = { finisher: { points: 20, ruze: 5000 }, consoled: { points: 5, ruze: 1000 }, none: { points: 0, ruze: 0 } };

interface Runner {
  state: number;
  outReason: number;
  /**
   * Stays 0 until the runner finishes, which is how #decide knows whom to pay as a finisher.
   */
  place: number;
  /**
   * Never falls, and is cut to one decimal: 57.38 becomes 57.3.
   */
  bestPercent: number;
  /** Where it stood when this red light began to count. */
  caughtAt?: THREE.Vector2;
}

/** One race, from its entry to the way home. It is open once made. */
export class Race extends FloorGame<PhaseName, Runner> {
  /**
   * The very object that the schedule holds, so #flip can set a light's length before entering it.
   */
  readonly #lengths: Record<PhaseName, number>;
  #roundEndsAt = 0;
  #light = { holdMs: 0, since: 0 };

  constructor(zones: Zones, onOver: () => void) {
    // A copy for each race; otherwise the rolled lengths would overwrite the shared RACE.phases
    // from which the next ones are rolled.
    const phases = { ...RACE.phases };
    super(zones, { ...RACE, phases }, onOver);
    this.#lengths = phases;
    this.openEntry(() => this.enter('countdown', () => this.#fire()));
  }

  /**
   * Callers test the result for truth, so NONE has to stay falsy. It is NONE in entry, countdown
   * and the ended phase.
   */
  get light(): number {
    const { current } = this.phases;
    return current === 'green' ? LIGHT.GREEN : current === 'red' ? LIGHT.RED : LIGHT.NONE;
  }

  mayHarm(): boolean {
    return false;
  }

  /**
   * Also true for players who are not entered, since they have no state to compare.
   */
  isHeld(player: Player): boolean {
    return !this.light || this.entrants.get(player)?.state !== RUNNER.ALIVE;
  }

  /**
   * Under an armed red the order alone puts a runner out, before any distance is covered.
   */
  onMoveOrder(player: Player): void {
    if (this.#isArmed() && !this.isHeld(player)) this.#putOut(player, OUT_REASON.ORDERED);
  }

  override leave(player: Player): void {
    const out = { objectIdx: player.objectIdx, reason: OUT_REASON.GONE };
    // Asked before super.leave, which deletes the entrant and would make everyone look held.
    if (!this.isHeld(player)) this.zones.tell(FAIRGROUND_MAP, packets.redLightOut, out, player.objectIdx);
    super.leave(player);
  }

  tick(): void {
    // Also keeps the race from being decided twice, as the ended phase has no light.
    if (!this.light) return;
    for (const [player, runner] of this.entrants) if (runner.state === RUNNER.ALIVE) this.#judge(player, runner);
    // A held timetable suspends only the time limit; the other two endings still apply.
    const isLate = this.zones.now >= this.#roundEndsAt && !timetableOf(this.zones, RACE.name).isHeld;
    if (isLate || this.#count(RUNNER.ALIVE) === 0 || this.#count(RUNNER.QUALIFIED) >= WINNER_CAP) this.#decide();
  }

  tell(player: Player): void {
    const { current, clock, msLeft } = this.phases;
    // While a light is on, its fields are spread after the clock, so phaseEndsAt tells the end of
    // the whole round and not of the current light.
    const { light } = this;
    const own = this.entrants.get(player);
    const mayor = [...this.zones.villagers.values()].find(({ npcNo }) => npcNo === MAYOR.npcNo);
    player.push(packets.redLightState, {
      active: current !== null,
      phase: current ? PHASE_CODES[current] : RACE_PHASE.IDLE,
      ...clock,
      ...(light && {
        phaseEndsAt: unixTime() + Math.round((this.#roundEndsAt - this.zones.now) / 1000),
        light,
        lightLeftMs: Math.round(msLeft),
        lightHoldMs: this.#light.holdMs,
        finalRush: this.#isRush(),
      }),
      total: this.entrants.size,
      aliveCount: this.#count(RUNNER.ALIVE),
      outCount: this.#count(RUNNER.OUT),
      qualifiedCount: this.#count(RUNNER.QUALIFIED),
      minPlayers: MIN_PLAYERS,
      maxPlayers: MAX_PLAYERS,
      winnerCap: WINNER_CAP,
      minProgress: MIN_PROGRESS,
      ...(own && { registered: true, yourState: own.state, yourOutReason: own.outReason }),
      ...(own && { yourPlace: own.place, yourPercent: own.bestPercent }),
      arenaMap: FAIRGROUND_MAP,
      rodidoObjectIdx: mayor?.objectIdx,
      startLine: TRACK.start,
      finishLine: TRACK.finish,
      trackHalfWidth: TRACK.halfWidth,
    });
  }

  /** From the middle of the line outwards. */
  protected enrol(number: number): [Runner, Place] {
    // Numbers 0, 1, 2 and 3 stand at 0.9, -0.9, 2.7 and -2.7 from the middle, up to 8.1 and -8.1
    // for 8 and 9. Number 10 starts a new row, 1.5 further back in x.
    const aside = ((number % 10) - (number % 2) + 1) * (number % 2 ? -0.9 : 0.9);
    const runner = { state: RUNNER.WAITING, outReason: 0, place: 0, bestPercent: 0 };
    return [runner, { x: TRACK.start.x - 1.5 * Math.floor(number / 10), y: TRACK.start.y + aside }];
  }

  #fire(): void {
    for (const runner of this.entrants.values()) runner.state = RUNNER.ALIVE;
    // Has to be set before the first #flip, which compares it with the present to detect the final
    // rush.
    this.#roundEndsAt = this.zones.now + 1000 * (timetableOf(this.zones, RACE.name).seconds.round ?? RACE.phases.round);
    this.#flip('green');
    this.tellAll();
  }

  #flip(name: 'green' | 'red'): void {
    const finalRush = this.#isRush();
    // With random from 0 to 1, a green lasts 3 to 6 seconds, or 1.5 to 3 in the rush, and a red
    // always 1.5 to 3.
    this.#lengths[name] = (RACE.phases[name] * (1 + this.zones.random())) / (finalRush && name === 'green' ? 4 : 2);
    // Entered directly and not through enter, so a flip sends its small packet alone instead of
    // the full state to everyone. It comes after the length is set and before msLeft is read.
    this.phases.enter(name, () => this.#flip(name === 'green' ? 'red' : 'green'));
    this.#light = { holdMs: Math.round(this.phases.msLeft), since: this.zones.now };
    // Forgets the old standing point, so that each red measures from where the runner is then.
    for (const runner of this.entrants.values()) runner.caughtAt = undefined;
    const flip = { light: this.light, holdMs: this.#light.holdMs, reactionMs: REACTION_MS, finalRush };
    this.zones.tell(FAIRGROUND_MAP, packets.redLightFlip, flip);
  }

  #judge(player: Player, runner: Runner): void {
    const { position } = player;
    // Kept from the first armed tick on. The clone matters because position is a live vector that
    // #halt changes in place.
    if (this.#isArmed()) runner.caughtAt ??= position.clone();
    const percent = percentAlong(TRACK.start, TRACK.finish, position) ?? 0;
    runner.bestPercent = Math.max(runner.bestPercent, Math.floor(10 * percent) / 10);
    // Tested before the finish, so a runner who slides over the line by more than 1.5 under red is
    // out, not qualified.
    if (runner.caughtAt && runner.caughtAt.distanceTo(position) > SLIDE) this.#putOut(player, OUT_REASON.MOVED);
    else if (Math.abs(position.y - TRACK.start.y) > TRACK.halfWidth) this.#putOut(player, OUT_REASON.OFF_TRACK);
    else if (percent >= 100) {
      // The count is taken before the new state is assigned, so the first finisher gets 0 + 1 = 1.
      // Within one tick, places follow the order of entry.
      Object.assign(runner, { state: RUNNER.QUALIFIED, place: this.#count(RUNNER.QUALIFIED) + 1 });
      this.#halt(player, position);
    }
  }

  #putOut(player: Player, reason: number): void {
    Object.assign(this.entrants.get(player)!, { state: RUNNER.OUT, outReason: reason });
    this.zones.tell(FAIRGROUND_MAP, packets.redLightOut, { objectIdx: player.objectIdx, reason });
    // Spreads the losers over the pen, up to half - 1 either way from its centre, which leaves a
    // margin of 1 at the edge.
    const within = () => (2 * this.zones.random() - 1) * (PEN.half - 1);
    this.#halt(player, { x: PEN.x + within(), y: PEN.y + within() });
  }

  #halt(player: Player, { x, y }: Place): void {
    // Clearing the goal keeps the player from walking on towards it after being set down.
    player.goal = null;
    player.position.set(x, y);
    this.zones.tell(FAIRGROUND_MAP, packets.redLightSnap, { objectIdx: player.objectIdx, posTo: player.position });
    this.zones.tell(FAIRGROUND_MAP, packets.redLightStop, { objectIdx: player.objectIdx });
    this.tellAll();
  }

  /** The state goes first: a new phase wipes the client's screen. */
  #decide(): void {
    this.enter('ended', () => this.end());
    const qualified = this.#count(RUNNER.QUALIFIED);
    for (const [player, { state, outReason, place, bestPercent }] of this.entrants) {
      // A place beats any percentage; without one, exactly 50 is enough for the consolation.
      const pay = place ? PAY.finisher : bestPercent >= MIN_PROGRESS ? PAY.consoled : PAY.none;
      // The ledger has no code for the race.
      givePrize(player, pay, SOURCE.UNKNOWN, 'Red Light race');
      player.push(packets.redLightResult, { state, outReason, placement: place, bestPercent, qualified, ...pay });
    }
  }

  #isArmed(): boolean {
    // Strictly more than 700 ms must have passed since the flip; until then a runner may still
    // move freely.
    return this.light === LIGHT.RED && this.zones.now > this.#light.since + REACTION_MS;
  }

  #isRush(): boolean {
    return this.#roundEndsAt - this.zones.now < RUSH_MS;
  }

  /**
   * Counted afresh from the entrants at each call, so there is no tally to keep in step when
   * someone leaves.
   */
  #count(state: number): number {
    return [...this.entrants.values()].filter((runner) => runner.state === state).length;
  }
}
