import {
  DUEL_DENIED,
  DUEL_END,
  DUEL_PHASE,
  type duelInvite,
  type duelResult,
  type duelState,
} from '../../net/packets/game/arena/duel';
import { withCommas } from '../../util/text/withCommas';
import { EventModel, type PhaseEvents, type Told, unixSeconds } from '../events/EventModel';

export type DuelInvite = Omit<Told<typeof duelInvite>, 'serverNow'>;
export type DuelResult = Told<typeof duelResult>;

const DENIALS: Readonly<Record<number, string>> = {
  [DUEL_DENIED.DISABLED]: 'Duels are not enabled on this server.',
  [DUEL_DENIED.GONE]: 'That player is no longer nearby.',
  [DUEL_DENIED.SELF]: 'You cannot duel yourself.',
  [DUEL_DENIED.BUSY]: 'You already have a duel or a challenge in progress.',
  [DUEL_DENIED.THEY_ARE_BUSY]: 'That player is already in a duel.',
  [DUEL_DENIED.STAKE]: 'That stake is not allowed.',
  [DUEL_DENIED.POOR]: 'You do not have enough ruridu for that stake.',
  [DUEL_DENIED.THEY_ARE_POOR]: 'They do not have enough ruridu for that stake.',
  [DUEL_DENIED.DEAD]: 'You cannot challenge anyone while you are dead.',
  [DUEL_DENIED.THEY_ARE_DEAD]: 'That player is dead.',
  [DUEL_DENIED.DECLINED]: 'Your duel challenge was declined.',
  [DUEL_DENIED.EXPIRED]: 'Your duel challenge expired.',
  [DUEL_DENIED.THEY_ARE_ASKED]: 'That player already has a duel challenge waiting.',
};

/** The player's own duel. */
class _Duel extends EventModel<
  Told<typeof duelState>,
  PhaseEvents & { invite: [DuelInvite]; invite_cancelled: []; result: [DuelResult] }
> {
  readonly PHASE = DUEL_PHASE;
  readonly END = DUEL_END;

  opponentIdx = 0;
  opponentName = '';
  /** Of each of the two. */
  stake = 0;
  /** The challenge that waits for the player's answer. */
  invite: DuelInvite | null = null;
  lastResult: DuelResult | null = null;
  /** Until a refusal names the server's own. */
  minStake = 50_000;
  maxStake = 1_000_000_000;
  maxLevelDiff = 5;

  /** Without a stake the challenge is taken back. */
  setInvite(record?: Told<typeof duelInvite> | null): void {
    if (record?.stake) {
      const { serverNow, ...invite } = record;
      this.invite = invite;
      this.setClock(serverNow);
      this.emit('invite', invite);
    } else if (this.invite) {
      this.invite = null;
      this.emit('invite_cancelled');
    }
  }

  clearInvite(): void {
    this.invite = null;
  }

  setResult(result: DuelResult): void {
    this.lastResult = result;
    this.emit('result', result);
    this.emit('changed');
  }

  setBounds(minStake: number, maxStake: number): void {
    if (minStake > 0) this.minStake = minStake;
    if (maxStake > 0) this.maxStake = maxStake;
  }

  /** A duel doesn't outlive its session, and no push says so. */
  reset(): void {
    this.invite = this.lastResult = null;
    const idle = { phase: DUEL_PHASE.IDLE, phaseEndsAt: 0, opponentIdx: 0, opponentName: '', stake: 0 };
    this.updateState({ ...idle, serverNow: unixSeconds() });
  }

  denyText(reason: number): string {
    if (reason === DUEL_DENIED.LEVEL_GAP) return `Duels are limited to a ${this.maxLevelDiff} level gap.`;
    return DENIALS[reason] ?? 'Your duel challenge could not be sent.';
  }

  /** From its acceptance to its settlement. */
  isActive(): boolean {
    return this.phase !== DUEL_PHASE.IDLE;
  }

  /** While the two may hurt each other. */
  isFighting(): boolean {
    return this.phase === DUEL_PHASE.BATTLE;
  }

  /** Not before the fight: nobody is to lock on to whom they may not hit. */
  isOpponent(object?: { serverObjectIdx?: number } | null): boolean {
    return this.isFighting() && this.opponentIdx !== 0 && object?.serverObjectIdx === this.opponentIdx;
  }

  inviteSecondsLeft(): number {
    return this.secondsUntil(this.invite?.expiresAt ?? 0);
  }

  formatRuridu(amount = 0): string {
    return withCommas(amount);
  }
}

declare global {
  var Duel: _Duel;
}
globalThis.Duel = new _Duel();
