/*
 * Keeps the client's picture of the throne match and tells listeners when it changes. The set…
 * methods take the server's pushes; fighters' and spectators' blocks both go through _applyMatch,
 * which anchors the times to the local clock and replaces match whole. The query methods then
 * derive their answers from match, watching, queue and the clock, without changing anything. Since
 * match is filled for spectators too, a non-null match doesn't mean that the player fights:
 * inMatch() tells that. Fields are updated before the events go out, so a listener can query the
 * model at once.
 */
import type { ZoneEvents } from '../../helpers/dispatch/types';
import {
  ARENA_MAP,
  END,
  FX,
  KILL_FLAG,
  PHASE,
  READY_OUTCOME,
  STATE,
  STATUS,
  THRONE,
} from '../../net/packets/game/arena/kingOfTheDragon';
import { EventEmitter } from '../../util/EventEmitter';
import { msUntil } from '../../util/msUntil';
import { anchorMatch, canBeFollowed, type Match, type MatchBlock, type RosterEntry } from './throneMatch';
import * as texts from './throneTexts';

type Queue = Omit<ZoneEvents['kotd_queue'], 'action'>;
type Indexed = { serverObjectIdx?: number } | null | undefined;

const CROWN: Crown = { glyph: '♛', name: 'Dragon King', color: '#ffc23a' };

/**
 * Vado za rad Izudur as the server tells it: the queue, the ready check, and the match that the player fights in or
 * watches. A spectator's match is the same record, with a `youIndex` that names nobody.
 */
export class _KingOfTheDragon extends EventEmitter<{
  queue_changed: [];
  ready_opened: [];
  ready_changed: [];
  ready_closed: [outcome: number];
  match_started: [];
  phase_changed: [phase: number, previous: number];
  countdown_started: [];
  match_ended: [];
  /** After each of the match's own events. */
  state_changed: [];
  king_changed: [];
  fx: [ZoneEvents['kotd_fx']];
  result: [ZoneEvents['kotd_result']];
  call: [ZoneEvents['kotd_call']];
  watch_started: [];
  watch_changed: [];
  watch_ended: [reason: number];
  watch_list: [ZoneEvents['kotd_watch_list']];
}> {
  readonly ARENA_MAP = ARENA_MAP;
  readonly CATEGORY_FFA = texts.CATEGORY_FFA;
  readonly STATE = STATE;
  readonly PHASE = PHASE;
  readonly THRONE = THRONE;
  readonly STATUS = STATUS;
  readonly FX = FX;
  readonly END = END;
  readonly READY_OUTCOME = READY_OUTCOME;
  readonly KILL_FLAG = KILL_FLAG;
  readonly CROWN = CROWN;

  readonly callText = texts.callText;
  readonly categoryName = texts.categoryName;
  readonly categoryFighters = texts.categoryFighters;
  readonly isSecondJob = texts.isSecondJob;
  readonly levelWindowText = texts.levelWindowText;
  readonly towerName = texts.towerName;
  readonly statusText = texts.statusText;
  readonly endText = texts.endText;

  queue: Queue = {
    open: false,
    yourState: STATE.NONE,
    position: 0,
    waiting: 0,
    matchSize: 4,
    category: texts.CATEGORY_FFA,
    arenasBusy: 0,
    arenasTotal: 0,
    minLevel: 0,
    maxLevel: 0,
  };
  ready: { open: true; deadline: number; matchSize: number; acceptedCount: number; youAccepted: boolean } | null = null;
  match: Match | null = null;
  lastResult: ZoneEvents['kotd_result'] | null = null;
  watching: { follow: number; watchers: number } | null = null;
  watchList: ZoneEvents['kotd_watch_list'] | null = null;
  /**
   * Object index of the present king, 0 for none. It is kept apart from match so that king_changed
   * fires on a real change and not on each push.
   */
  _kingObject = 0;

  // What the server tells

  setState(state?: { inMatch: boolean } & Partial<MatchBlock>): void {
    // The watch has to go before the new block is applied. Otherwise the watched match would count
    // as the previous state of the player's own, and match_started would not fire. "No match" is
    // ignored during a watch, because a spectator is in no match of his own.
    if (state?.inMatch) {
      if (this.watching) this._dropWatch(0);
      this._applyMatch(state as MatchBlock, STATE.MATCH);
    } else if (!this.watching) this.#closeMatch();
  }

  /** Whom to follow is the server's choice only at first: a push on its way would snap the player's choice back. */
  setWatchState({ follow, watchers, ...match }: ZoneEvents['kotd_watch_state']): void {
    const isFresh = !this.watching;
    // `??` keeps a choice of 0 as well. The number of watchers is taken from each push.
    this.watching = { follow: this.watching?.follow ?? follow, watchers };
    this._applyMatch(match, STATE.WATCH);
    if (isFresh) this.emit('watch_started');
    this.emit('watch_changed');
  }

  /** It is also the answer to whoever asks for the state and is in no match. */
  setQueue(queue: Queue): void {
    const { yourState } = queue;
    // An answer that names neither a match nor a watch ends what is held here. WATCH without a
    // running watch leaves the match alone.
    if (this.watching && yourState !== STATE.WATCH) this._dropWatch(0);
    else if (this.match && yourState !== STATE.MATCH && yourState !== STATE.WATCH) this.#closeMatch();
    // The word that closes an overdue check may never come.
    if (this.ready && yourState !== STATE.READY && !msUntil(this.ready.deadline)) this.#closeReady(READY_OUTCOME.NONE);
    // A copy, because yourState is later overwritten in place and the caller's object should not
    // change with it.
    this.queue = { ...queue };
    this.emit('queue_changed');
  }

  setReady({ open, leftMs, matchSize, acceptedCount, youAccepted, outcome }: ZoneEvents['kotd_ready']): void {
    if (!open) {
      this.#closeReady(outcome);
      return;
    }
    const isFresh = !this.ready;
    // The time left becomes a local deadline, so nothing has to count it down between pushes.
    this.ready = { open, deadline: Date.now() + leftMs, matchSize, acceptedCount, youAccepted };
    // A player already in a match keeps that standing. Closing the check doesn't touch yourState;
    // it waits for the next push that states it.
    if (this.queue.yourState !== STATE.MATCH) this.queue.yourState = STATE.READY;
    this.emit(isFresh ? 'ready_opened' : 'ready_changed');
  }

  setFx(fx: ZoneEvents['kotd_fx']): void {
    this.emit('fx', fx);
  }

  setResult(result: ZoneEvents['kotd_result']): void {
    this.lastResult = result;
    this.emit('result', result);
  }

  setWatchList(list: ZoneEvents['kotd_watch_list']): void {
    this.watchList = list;
    this.emit('watch_list', list);
  }

  endWatch(reason: number): void {
    if (this.watching) this._dropWatch(reason);
  }

  setCall(call: ZoneEvents['kotd_call']): void {
    this.emit('call', call);
  }

  /**
   * Ends whatever is open through the usual paths, so that listeners hear ready_closed,
   * watch_ended and match_ended where they apply. After a watch the match is already null, so
   * match_ended is not sent twice. The queue's category, level window and other figures stay until
   * the next setQueue.
   */
  reset(): void {
    if (this.ready) this.#closeReady(READY_OUTCOME.NONE);
    this.endWatch(0);
    this.watchList = null;
    this.#closeMatch();
    this.queue.yourState = STATE.NONE;
    this.queue.position = 0;
    this.lastResult = null;
    this.emit('queue_changed');
  }

  /** Answers whether that is another fighter than before. */
  setFollow(index: number): boolean {
    if (!this.watching || index === this.followIndex()) return false;
    this.watching.follow = index;
    this.emit('watch_changed');
    return true;
  }

  // What others ask, some of them in each frame

  me(): RosterEntry | null {
    // An index outside the roster, such as a spectator's youIndex of 255, gives undefined and so
    // null. king() and capturer() rely on the same.
    return this.match?.roster[this.match.youIndex] ?? null;
  }

  king(): RosterEntry | null {
    return this.match?.roster[this.match.kingIndex] ?? null;
  }

  capturer(): RosterEntry | null {
    return this.match?.roster[this.match.capturerIndex] ?? null;
  }

  followed(): RosterEntry | null {
    return this.match?.roster[this.followIndex()] ?? null;
  }

  entryFor(object: Indexed): RosterEntry | null {
    const objectIdx = object?.serverObjectIdx;
    // Index 0 counts as no object, so it can't match a roster entry whose objectIdx is 0.
    return (objectIdx && this.match?.roster.find((entry) => entry.objectIdx === objectIdx)) || null;
  }

  inMatch(): boolean {
    return this.me() !== null;
  }

  onArena(): boolean {
    return this.inMatch() && GZM.map?.mapIdx === ARENA_MAP;
  }

  isWatching(): boolean {
    return this.watching !== null;
  }

  watchingOnArena(): boolean {
    return this.isWatching() && GZM.map?.mapIdx === ARENA_MAP;
  }

  isLive(): boolean {
    return this.inMatch() && (this.match?.phase === PHASE.PREPARING || this.#isBattle());
  }

  blocksLocalCombat(): boolean {
    // A spectator is blocked on whatever map he is; a fighter is blocked on the arena map while no
    // battle runs, that is before it and after it.
    return this.isWatching() || (this.onArena() && !this.#isBattle());
  }

  /** Party and clan count for nothing then. */
  rulesApply(): boolean {
    return this.onArena() && this.isLive();
  }

  canAttackParticipant(object: Indexed): boolean {
    const entry = this.entryFor(object);
    // Needs a roster entry other than the player's own, a running battle, and that the target's
    // protection has run out.
    return entry !== null && entry !== this.me() && this.#isBattle() && !msUntil(entry.protectUntil);
  }

  kingFor(object: Indexed): Crown | null {
    // Without the first check an object with index 0 would pass for the king while there is none.
    if (!this._kingObject || object?.serverObjectIdx !== this._kingObject) return null;
    // The crown stays on after the match has finished, but is not shown while it is being
    // prepared.
    const isWorn = this.#isBattle() || this.match?.phase === PHASE.FINISHED;
    return isWorn && (this.onArena() || this.watchingOnArena()) ? CROWN : null;
  }

  /** When the chosen fighter is gone it is the next one, as on the server; -1 for nobody. */
  followIndex(): number {
    if (!this.watching || !this.match) return -1;
    const { roster } = this.match;
    // Starts at the choice and wraps around once; an empty roster falls through to -1. The stored
    // choice is not overwritten, so the view returns to that fighter if he can be followed again.
    const first = this.watching.follow < roster.length ? this.watching.follow : 0;
    for (let step = 0; step < roster.length; step++) {
      const index = (first + step) % roster.length;
      if (canBeFollowed(roster[index])) return index;
    }
    return -1;
  }

  phaseLeftMs(): number {
    return msUntil(this.match?.phaseEndsAt);
  }

  respawnLeftMs(): number {
    return msUntil(this.me()?.respawnAt);
  }

  /** From 0 to 1. It runs on between pushes, and a contest freezes it. */
  captureProgress(): number {
    // Also keeps the division below from dividing by zero.
    if (!this.match?.captureNeedMs) return 0;
    const { throneState, captureMs, captureAt, captureNeedMs } = this.match;
    if (throneState !== THRONE.CAPTURING && throneState !== THRONE.CONTESTED) return 0;
    // captureAt is the local time at which the block arrived. With 4000 of 5000 ms at the push,
    // two seconds later the sum is 6000, which the cap below turns into 1. The Math.max covers a
    // local clock that was set back.
    const since = throneState === THRONE.CAPTURING ? Math.max(0, Date.now() - captureAt) : 0;
    return Math.min(1, (captureMs + since) / captureNeedMs);
  }

  /** Why the player may not fight; empty if nothing speaks against it. */
  fighterProblem(): string {
    if (!MC) return '';
    const { minLevel, maxLevel } = this.queue;
    const level = MC.level ?? 0;
    // A maxLevel of 0 is no upper bound: with 30 and 0, level 29 is refused and level 30 or more
    // fits.
    const fits = level >= minLevel && (!maxLevel || level <= maxLevel);
    return fits ? '' : `${texts.EVENT_NAME} is for ${texts.levelWindowText(minLevel, maxLevel)}.`;
  }

  /**
   * One number carries it all: the low byte is the victim's roster index, the third byte the
   * streak, and the flags are tested by mask. 0x30002 gives victim 2 and streak 3. The name is
   * empty if no match is held or the index is outside the roster.
   */
  decodeKill(value: number) {
    const victimIdx = value & 0xff;
    return {
      victimIdx,
      victimName: this.match?.roster[victimIdx]?.name ?? '',
      kingslayer: (value & KILL_FLAG.KINGSLAYER) !== 0,
      firstBlood: (value & KILL_FLAG.FIRSTBLOOD) !== 0,
      streak: (value >>> 16) & 0xff,
    };
  }

  _applyMatch(block: MatchBlock, standing: number): void {
    const previous = this.match;
    const match = anchorMatch(block, Date.now());
    this.match = match;
    this.queue.yourState = standing;
    // Runs after match is replaced, since king() reads it. king_changed is therefore heard before
    // match_started or phase_changed.
    this._setKing(this.king()?.objectIdx ?? 0);
    // At most one of these three fires for a push. The countdown needs an earlier block of the
    // same phase without it, so a first push that already counts down stays silent.
    if (!previous) this.emit('match_started');
    else if (previous.phase !== match.phase) this.emit('phase_changed', match.phase, previous.phase);
    else if (match.phase === PHASE.PREPARING && match.countdown && !previous.countdown) this.emit('countdown_started');
    this.emit('state_changed');
  }

  _dropWatch(reason: number): void {
    // Cleared first, so that listeners of match_ended already find isWatching() false.
    this.watching = null;
    this.#dropMatch(STATE.WATCH);
    this.emit('watch_ended', reason);
    this.emit('state_changed');
  }

  _setKing(objectIdx: number): void {
    if (objectIdx === this._kingObject) return;
    this._kingObject = objectIdx;
    this.emit('king_changed');
  }

  #isBattle(): boolean {
    return this.match?.phase === PHASE.ACTIVE || this.match?.phase === PHASE.SUDDEN_DEATH;
  }

  #closeMatch(): void {
    this.#dropMatch(STATE.MATCH);
    this.emit('state_changed');
  }

  #dropMatch(standing: number): void {
    const wasHeld = this.match !== null;
    this.match = null;
    // Cleared only if it still names the standing that ends here. A player in the queue who is
    // told "no match" stays QUEUED.
    if (this.queue.yourState === standing) this.queue.yourState = STATE.NONE;
    this._setKing(0);
    if (wasHeld) this.emit('match_ended');
  }

  #closeReady(outcome: number): void {
    this.ready = null;
    this.emit('ready_closed', outcome);
  }
}

declare global {
  var KingOfTheDragon: _KingOfTheDragon;
}
globalThis.KingOfTheDragon = new _KingOfTheDragon();
