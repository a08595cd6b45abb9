import {
  CLAIM_RESULT,
  CLAIM_STATE,
  type CompensationReward,
  REWARD_TYPE,
} from '../../net/packets/game/trade/compensation';
import { addPlayerModel } from '../../objects/playerModels';
import { EventEmitter } from '../../util/EventEmitter';

/** A server may drop a claim without a word. */
const ANSWER_MS = 8000;

/** What the server last said of the reward for the beta's testers. */
export class CompensationData extends EventEmitter<{ changed: [] }> {
  static readonly CAN_CLAIM = CLAIM_STATE.CAN_CLAIM;
  static readonly ALREADY = CLAIM_STATE.ALREADY;
  static readonly LOCKED = CLAIM_STATE.LOCKED;
  static readonly NO_REWARDS = CLAIM_STATE.NO_REWARDS;

  static readonly OK = CLAIM_RESULT.OK;
  static readonly BAD_LOGIN = CLAIM_RESULT.BAD_LOGIN;
  static readonly BETA_CLAIMED = CLAIM_RESULT.BETA_CLAIMED;
  static readonly ACCT_CLAIMED = CLAIM_RESULT.ACCT_CLAIMED;
  static readonly NO_ROOM = CLAIM_RESULT.NO_ROOM;
  static readonly NOT_READY = CLAIM_RESULT.NOT_READY;
  static readonly LOCKED_OUT = CLAIM_RESULT.LOCKED_OUT;
  static readonly BAD_REQUEST = CLAIM_RESULT.BAD_REQUEST;

  static readonly MONEY_TYPE = REWARD_TYPE.MONEY;
  static readonly POINTS_TYPE = REWARD_TYPE.POINTS;

  static readonly PRIMAL_SOLDIER = 0;
  static readonly PRIMAL_MUSE = 1;
  static readonly PRIMAL_HAWKER = 2;
  static readonly PRIMAL_DEALER = 3;
  /** They differ in the stat that a piece asks for, not in who may wear it. */
  static readonly PRIMAL_VARIANTS = [
    { value: this.PRIMAL_SOLDIER, name: 'Soldier', gate: 'STR' },
    { value: this.PRIMAL_MUSE, name: 'Muse', gate: 'DEX' },
    { value: this.PRIMAL_HAWKER, name: 'Hawker', gate: 'INT' },
    { value: this.PRIMAL_DEALER, name: 'Dealer', gate: 'CON' },
  ] as const;

  state: number = CLAIM_STATE.CAN_CLAIM;
  /** The beta account that this one has claimed. */
  claimedName = '';
  lockSeconds = 0;
  /** What a claim would pay; after one, what it paid. */
  rewards: CompensationReward[] = [];
  loaded = false;
  /** A claim is on its way. Kept here, since its answer may come to another window than the one that sent it. */
  pending = false;
  #patience: ReturnType<typeof setTimeout> | undefined;

  setStatus(state = 0, claimedName = '', lockSeconds = 0, rewards: CompensationReward[] = []): void {
    Object.assign(this, { state, claimedName, lockSeconds, rewards, loaded: true });
    this.setPending(false);
  }

  setPending(pending: boolean): void {
    this.pending = pending;
    clearTimeout(this.#patience);
    if (pending) this.#patience = setTimeout(() => this.#giveUp(), ANSWER_MS);
    this.emit('changed');
  }

  /** Any other result leaves the form open for another try. */
  setResult(result: number, lockSeconds = 0, rewards: CompensationReward[] = []): void {
    if (result === CLAIM_RESULT.OK) Object.assign(this, { state: CLAIM_STATE.ALREADY, rewards });
    if (result === CLAIM_RESULT.LOCKED_OUT) Object.assign(this, { state: CLAIM_STATE.LOCKED, lockSeconds });
    if (result === CLAIM_RESULT.ACCT_CLAIMED) this.state = CLAIM_STATE.ALREADY;
    this.setPending(false);
  }

  canClaim(): boolean {
    return this.loaded && this.state === CLAIM_STATE.CAN_CLAIM && !this.pending;
  }

  #giveUp(): void {
    this.setPending(false);
    netGame?.compensationStatus();
  }
}

declare global {
  var CompensationData: typeof import('./CompensationData').CompensationData;
  interface PlayerModels {
    compensation: CompensationData;
  }
}
globalThis.CompensationData = CompensationData;
addPlayerModel('compensation', () => new CompensationData());
