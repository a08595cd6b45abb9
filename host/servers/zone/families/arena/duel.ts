/*
 * Runs duels between two players for a stake, from the challenge to the payout. A challenge that
 * passes the checks makes a Bout, which enters itself for both players in one weak map, where the
 * packet answers and the leave hook find it again. Accepting checks both once more, takes the
 * stakes and puts the two under the bout's rules; each phase then starts the next when its time is
 * up. A dropped challenge and a finished duel both go through #close before anybody is told.
 */
import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/arena/duel';
import { charge, tellPurse } from '../../rules/belongings';
import { announceUnlocks } from '../../rules/character/achievements';
import { stopFight } from '../../rules/combat/fighting';
import { type EventRules, isInEvent, putUnder, release, standUp } from '../../rules/events/eventRules';
import { Phases } from '../../rules/events/Phases';
import { isDead, isPlayer } from '../../rules/presence';
import type { Fighter, Player, ZoneFamily } from '../../types';
import { closeStall } from '../trade/stalls/stalls';

const { DUEL_DENIED: DENIED, DUEL_END: END, DUEL_OUTCOME: OUTCOME, DUEL_PHASE: PHASE } = packets;

export const DUEL = { name: 'duel', phases: { challenge: 30, prepare: 5, countdown: 5, battle: 120 } };
type PhaseName = keyof typeof DUEL.phases;

export const MIN_STAKE = 50_000;
const BOUNDS = { minStake: MIN_STAKE, maxStake: 1_000_000_000 };
const LEVEL_GAP = 5;
/** So long the loser lies there. */
const DOWN_MS = 3000;

/** Of both players, from the challenge on. */
const duels = new WeakMap<Player, Bout>();

/**
 * The stake limits go along with whatever reason is given.
 */
const deny = (player: Player, reason: number) => player.push(packets.duelDenied, { reason, ...BOUNDS });

/** One duel, from the challenge to the payout. */
class Bout implements EventRules {
  readonly challenger: Player;
  readonly target: Player;
  readonly refusesHelp = true;
  readonly #stake: number;
  readonly #phases: Phases<PhaseName>;

  constructor(challenger: Player, target: Player, stake: number) {
    this.challenger = challenger;
    this.target = target;
    this.#stake = stake;
    this.#phases = new Phases(target.zones, DUEL);
    // Entered from the challenge on, so that neither can send out another or be asked by a third
    // until this one is settled.
    for (const player of this.#both) duels.set(player, this);
    this.#phases.enter('challenge', () => this.dropChallenge(DENIED.EXPIRED));
    // Read only after the phase has been entered, since the invitation carries that phase's end.
    const { phaseEndsAt: expiresAt, serverNow } = this.#phases.clock;
    const from = { fromIdx: challenger.objectIdx, fromName: challenger.character.name };
    target.push(packets.duelInvite, { ...from, stake, expiresAt, serverNow });
  }

  get isChallenge(): boolean {
    return this.#phases.current === 'challenge';
  }

  get #both(): Player[] {
    return [this.challenger, this.target];
  }

  /**
   * Creatures may be hit except during the countdown. A player may be hit only in the battle, and
   * only if they are one of the two.
   */
  mayHarm(_attacker: Fighter, target: Fighter): boolean {
    if (!isPlayer(target)) return !this.isHeld();
    return this.#phases.current === 'battle' && this.#both.some((player) => player === target);
  }

  isHeld(): boolean {
    return this.#phases.current === 'countdown';
  }

  onFall(victim: Fighter): void {
    const winner = this.#rivalOf(victim);
    // The rival of the rival is the victim again, this time typed as a Player.
    const loser = this.#rivalOf(winner);
    this.#decide(END.KILL, winner);
    // The loser may have got up by other means before the time has passed, hence the check for
    // death when it fires.
    loser.zones.later(DOWN_MS, () => isDead(loser) && standUp(loser));
  }

  dropChallenge(reason: number): void {
    this.#close();
    deny(this.challenger, reason);
    // Stakes below the minimum are refused, so a stake of 0 cannot be taken for a new challenge.
    this.target.push(packets.duelInvite, { fromIdx: this.challenger.objectIdx, stake: 0 });
  }

  /** Much may have changed since the challenge. */
  accept(): void {
    // The reason is worded from the challenger's side, and dropChallenge sends it there. The
    // target only gets the invitation with stake 0.
    const reason = unfitness(this.challenger, this.target, this.#stake);
    if (reason) {
      this.dropChallenge(reason);
      return;
    }
    for (const player of this.#both) {
      // Nobody can fight from behind a counter.
      closeStall(player);
      // Both stakes leave the purses here, so from now on every ending has to go through #end,
      // which pays them out again.
      charge(player, this.#stake);
      putUnder(player, this);
    }
    this.#enter('prepare', PHASE.PREPARE, () => {
      this.#both.forEach(standUp);
      this.#enter('countdown', PHASE.COUNTDOWN, () => this.#enter('battle', PHASE.BATTLE, () => this.#end(END.DRAW)));
    });
  }

  leave(player: Player): void {
    if (this.isChallenge) this.dropChallenge(DENIED.GONE);
    else this.#decide(END.FORFEIT, this.#rivalOf(player));
  }

  /**
   * Whoever is not the challenger counts as the target, so pass only one of the two.
   */
  #rivalOf(fighter: Fighter): Player {
    return fighter === this.challenger ? this.target : this.challenger;
  }

  #enter(name: PhaseName, phase: number, next: () => void): void {
    // Comes before the messages, which carry the new phase's clock.
    this.#phases.enter(name, next);
    for (const player of this.#both) {
      const { objectIdx: opponentIdx, character } = this.#rivalOf(player);
      const state = { phase, stake: this.#stake, opponentIdx, opponentName: character.name };
      player.push(packets.duelState, { ...state, ...this.#phases.clock });
    }
  }

  /** Before the fight nobody can win. */
  #decide(reason: number, winner: Player): void {
    // A fall or a departure during the preparation or the countdown ends as cancelled, and both
    // stakes go back.
    if (this.#phases.current === 'battle') this.#end(reason, winner);
    else this.#end(END.CANCELLED);
  }

  /** The winner takes both stakes; without one, both get their own back. */
  #end(reason: number, winner?: Player): void {
    // With the entries gone, a leave that comes later finds no bout, and the stakes are not paid
    // out twice.
    this.#close();
    const pot = 2 * this.#stake;
    for (const player of this.#both) {
      release(player);
      stopFight(player);
      const outcome = winner ? (player === winner ? OUTCOME.WON : OUTCOME.LOST) : OUTCOME.DRAW;
      // With a stake of 50,000 the pot is 100,000. The winner gets all of it, a draw gives each
      // 50,000, and the loser gets nothing because the stake was already charged.
      if (outcome !== OUTCOME.LOST) player.character.bag.money += winner ? pot : this.#stake;
      player.push(packets.duelResult, { outcome, reason, pot, winnerName: winner?.character.name });
      player.push(packets.duelState, this.#phases.clock);
      tellPurse(player);
      // Draws and cancelled duels are not noted. The unlocks are announced after the loop, when
      // the winner's deed is on record.
      if (winner) player.account.deeds.noteDuel(this.#rivalOf(player).account.name, player === winner);
    }
    if (winner) announceUnlocks(winner);
  }

  #close(): void {
    this.#phases.stop();
    for (const player of this.#both) duels.delete(player);
  }
}

/**
 * Only for new challenges. On acceptance both already have a bout, and this would answer BUSY;
 * that is why accept goes straight to unfitness.
 */
function refusal(player: Player, target: Player, stake: number): number | undefined {
  if (duels.has(player)) return DENIED.BUSY;
  if (duels.get(target)?.isChallenge) return DENIED.THEY_ARE_ASKED;
  if (stake < BOUNDS.minStake || stake > BOUNDS.maxStake) return DENIED.STAKE;
  return unfitness(player, target, stake);
}

/**
 * Gives the first reason that applies, or undefined when both are fit. Callers test the result for
 * truth, so a reason code must not be 0.
 */
function unfitness(player: Player, target: Player, stake: number): number | undefined {
  if (isInEvent(player)) return DENIED.BUSY;
  if (isInEvent(target)) return DENIED.THEY_ARE_BUSY;
  if (isDead(player)) return DENIED.DEAD;
  if (isDead(target)) return DENIED.THEY_ARE_DEAD;
  // Levels 20 and 25 may fight, 20 and 26 may not.
  if (Math.abs(player.character.level - target.character.level) > LEVEL_GAP) return DENIED.LEVEL_GAP;
  if (stake > player.character.bag.money) return DENIED.POOR;
  if (stake > target.character.bag.money) return DENIED.THEY_ARE_POOR;
}

/**
 * Only the one who was asked can answer, only to the challenger named, and only while the
 * challenge is open. A late or repeated answer finds nothing and is ignored.
 */
function challengeTo(player: Player, fromIdx: number): Bout | undefined {
  const bout = duels.get(player);
  return bout?.isChallenge && bout.target === player && bout.challenger.objectIdx === fromIdx ? bout : undefined;
}

/** Two players fight for a stake, until one falls or leaves, or the time is up. */
export const duel: ZoneFamily = {
  leave: (player) => duels.get(player)?.leave(player),

  answers: [
    serve(packets.duelChallenge, (player, { targetIdx, stake }) => {
      const target = player.zones.playerNear(player, targetIdx);
      if (!target) return deny(player, targetIdx === player.objectIdx ? DENIED.SELF : DENIED.GONE);
      const reason = refusal(player, target, stake);
      if (reason) deny(player, reason);
      else new Bout(player, target, stake);
    }),
    serve(packets.duelDecline, (player, { fromIdx }) => challengeTo(player, fromIdx)?.dropChallenge(DENIED.DECLINED)),
    serve(packets.duelAccept, (player, { fromIdx }) => challengeTo(player, fromIdx)?.accept()),
  ],
};
