/*
 * Holds the state of the weekly tournament, the crowns that winners wear, and the rules and texts
 * derived from both. Server state comes in through updateState, which corrects one field and
 * leaves the rest to EventModel; results and crowns have their own setters and events. Queries
 * such as canJoin and blocksLocalCombat combine active, phase, registered and the present map on
 * each call, so there is nothing to refresh. The Crown type is declared globally here, and the
 * dragon match uses it without an import.
 */
import {
  TOURNAMENT_DENIED as DENIED,
  TOURNAMENT_PHASE as PHASE,
  TOURNAMENT_MAP,
  type tournamentResult,
  type tournamentState,
} from '../../net/packets/game/arena/lastManStanding';
import type { ZoneObject } from '../../objects/ZoneObject';
import { isWithin } from '../../util/isWithin';
import { EventModel, type PhaseEvents, type Told, unixSeconds } from '../events/EventModel';

declare global {
  /** What a winner wears before or over the name. */
  interface Crown {
    glyph: string;
    name: string;
    color: string;
  }
}

const ROUND = { BRACKET1: 0, BRACKET2: 1, BRACKET3: 2, FINAL: 3 } as const;
/**
 * Indexed by the values of ROUND; STAGE_NAMES goes with STAGE in the same way.
 */
const ROUND_NAMES = ['Bronze Bracket', 'Silver Bracket', 'Gold Bracket', 'Grand Final'];
const STAGE = { FIRST: 0, SECOND: 1, FINAL: 2 } as const;
const STAGE_NAMES = ['Round 1', 'Round 2', 'Final'];

const crown = (name: string, color: string): Crown => ({ name, color, glyph: '♛' });
/** By tier; a bracket pays the tier above its number. */
const CROWNS: readonly (Crown | null)[] = [
  null,
  crown('Bronze', '#cd7f32'),
  crown('Silver', '#d8d8d8'),
  crown('Gold', '#ffd24a'),
  crown('Champion', '#7fe3ff'),
];

/** So long after a tap on the banner, a refusal is its answer. */
const JOIN_ANSWER_MS = 5000;

const DENIALS: Readonly<Record<number, string>> = {
  [DENIED.NOT_OPEN]: 'Entry is not open right now.',
  [DENIED.LEVEL]: 'Your level is outside this bracket.',
  [DENIED.BOOKED]: 'You won round 1 -- your seat in the final is booked.',
  [DENIED.FINAL_CLOSED]: 'The final is closed. Only the two round winners may fight.',
  [DENIED.DEAD]: 'You cannot enter the arena while dead.',
  [DENIED.ALREADY_IN]: 'You are already in the arena.',
  [DENIED.IN_MATCH]: 'You are in a Vado za rad Izudur match -- finish it first.',
};

type State = Told<typeof tournamentState>;

/** The weekly free-for-all. */
class _LastManStanding extends EventModel<
  State,
  PhaseEvents & { winner: [Told<typeof tournamentResult>]; crowns_changed: [objectIdx: number] }
> {
  readonly PHASE = PHASE;
  readonly ROUND = ROUND;
  readonly STAGE = STAGE;
  readonly CROWNS = CROWNS;
  readonly ARENA_MAP = TOURNAMENT_MAP;

  active = false;
  /** The bracket, and the round within it; -1 from a server that names none. */
  round = 0;
  stage = -1;
  entrants = 0;
  alive = 0;
  minPlayers = 0;
  minLevel = 0;
  maxLevel = 0;
  /** The player has entered. */
  registered = false;
  /** Tiers by object index. */
  readonly crowns = new Map<number, number>();
  lastResult: Told<typeof tournamentResult> | null = null;
  /**
   * Local time of the last tap in milliseconds; 0 when no request is waiting for an answer.
   */
  _joinRequestedAt = 0;

  override updateState(state: State): void {
    // Outside an active tournament the player counts as not entered, whatever the push says.
    super.updateState({ ...state, registered: state.active && state.registered });
  }

  setResult(result: Told<typeof tournamentResult>): void {
    this.lastResult = result;
    // Tier 0 and tiers beyond the table have no crown and announce no winner, but the result is
    // stored and changed is sent all the same.
    if (CROWNS[result.tier]) this.emit('winner', result);
    this.emit('changed');
  }

  setCrown(objectIdx: number, tier: number): void {
    if (tier > 0) this.crowns.set(objectIdx, tier);
    else this.crowns.delete(objectIdx);
    this.emit('crowns_changed', objectIdx);
  }

  /** In the next zone a stranger would wear them; the server tells them again there. */
  clearCrowns(): void {
    // Goes through setCrown so that crowns_changed is sent for each wearer. Deleting the current
    // key while iterating a Map is well defined and skips none.
    for (const objectIdx of this.crowns.keys()) this.setCrown(objectIdx, 0);
  }

  /** At the end of a session. */
  reset(): void {
    this.lastResult = null;
    this._joinRequestedAt = 0;
    // Sent as an ordinary state instead of writing the fields, so that the base class treats it
    // like a push. The crowns are not touched; clearCrowns empties them.
    this.updateState({
      active: false,
      registered: false,
      phase: PHASE.IDLE,
      phaseEndsAt: 0,
      serverNow: unixSeconds(),
      round: 0,
      stage: -1,
      entrants: 0,
      alive: 0,
      minPlayers: 0,
      minLevel: 0,
      maxLevel: 0,
    });
  }

  crownFor(player?: ZoneObject | null): Crown | null {
    // Whoever has no entry falls to tier 0, whose place in the table is null.
    return CROWNS[this.crowns.get(player?.serverObjectIdx ?? 0) ?? 0] ?? null;
  }

  /** What the present bracket plays for. */
  prize(): Crown | null {
    // Round 0 pays tier 1, Bronze; round 3, the grand final, pays tier 4, Champion. A round
    // outside the table gives null.
    return CROWNS[this.round + 1] ?? null;
  }

  isActive(): boolean {
    return this.active;
  }

  isParticipant(): boolean {
    return this.active && this.registered;
  }

  combatLive(): boolean {
    return this.active && this.phase === PHASE.BATTLE;
  }

  blocksLocalCombat(): boolean {
    // Holds for an entrant on the tournament map outside the battle phase. Elsewhere he may fight
    // as usual even though he is registered.
    return this.isParticipant() && this.isFreeForAll() && !this.combatLive();
  }

  blocksLocalMoves(): boolean {
    return this.blocksLocalCombat() && this.phase === PHASE.COUNTDOWN;
  }

  /** Party and clan count for nothing here. */
  isFreeForAll(): boolean {
    return this.active && GZM.map?.mapIdx === TOURNAMENT_MAP;
  }

  /** To the finals one is summoned. */
  canJoin(): boolean {
    // Either one marks a final: the grand final as a round, or a bracket's last stage.
    const isFinal = this.round === ROUND.FINAL || this.stage === STAGE.FINAL;
    return this.active && this.phase === PHASE.LOBBY && !isFinal && !this.registered;
  }

  markJoinRequested(): void {
    this._joinRequestedAt = Date.now();
  }

  /** Each request answers one refusal at most. */
  consumeJoinRequest(): boolean {
    const wasAsked = isWithin(JOIN_ANSWER_MS, this._joinRequestedAt);
    // Cleared whether or not it was in time, so a second refusal finds no request.
    this._joinRequestedAt = 0;
    return wasAsked;
  }

  denyText(reason: number): string {
    // Without a known upper level the range would read "0 and under", so the general text from
    // DENIALS is used.
    if (reason === DENIED.LEVEL && this.maxLevel > 0) return `This bracket is for levels ${this.levelRange()} only.`;
    return DENIALS[reason] ?? 'The arena is closed right now.';
  }

  levelRange(): string {
    // 30 and 49 give "30-49"; 0 and 49 give "49 and under".
    return this.minLevel > 0 ? `${this.minLevel}-${this.maxLevel}` : `${this.maxLevel} and under`;
  }

  roundName(round = this.round): string {
    return ROUND_NAMES[round] ?? 'Last Man Standing';
  }

  title(): string {
    const [prize, stage] = [this.prize(), STAGE_NAMES[this.stage]];
    // Round 0 with stage 0 gives "Bronze · Round 1". A stage of -1 has no name, so the round's
    // name stands alone.
    return prize && stage ? `${prize.name} · ${stage}` : this.roundName();
  }
}

declare global {
  var LastManStanding: _LastManStanding;
}
globalThis.LastManStanding = new _LastManStanding();
