/*
 * Keeps the client's picture of a running team match and answers questions about it for the rest
 * of the game. Server messages enter through `updateState` and the `set...` methods, which store
 * what they bring before they emit, so a listener that reads the model already sees the new
 * values. The questions below are worked out from those fields at the moment of asking. Team
 * membership is the one part compared with its earlier value, so that `teams_changed` fires on
 * real differences only. A single global instance is shared by all callers.
 */
import type { GroundPoint } from '../../maps/types';
import { FAIRGROUND_MAP } from '../../net/packets/game/fair/redLight';
import * as wire from '../../net/packets/game/fair/tugOfWar';
import type { ZoneObject } from '../../objects/ZoneObject';
import { EventModel, type EventPhase, type PhaseEvents, type Told } from '../events/EventModel';
import { DENIALS, formatScore, MODIFIERS, TEAMS, type TeamInfo, TIERS } from './tugTexts';

const { TUG_PHASE: PHASE, TUG_TEAM: TEAM, TUG_NEWS } = wire;

/** A team is in danger within so many widths of its goal. */
const DANGER_GOALS = 4;
/**
 * Spread last over an inactive state, so it wins over whatever that state still says of the
 * player.
 */
const NOT_ENTERED = { registered: false, yourTeam: TEAM.NONE, yourPush: 0, yourActive: 0, sittingOut: false };

export type TugState = EventPhase & Partial<Told<typeof wire.tugState>>;
export type TugPush = Told<typeof wire.tugPush>;
export type TugNews = Told<typeof wire.tugModifier>;
export type TugResult = Told<typeof wire.tugResult>;

/** Boss Tug-of-War. */
class _TugOfWar extends EventModel<
  TugState,
  PhaseEvents & {
    push: [TugPush];
    modifier: [TugNews];
    hazard: [TugNews];
    result: [TugResult];
    teams_changed: [];
  }
> {
  readonly PHASE = PHASE;
  readonly TEAM = TEAM;
  readonly ARENA_MAP = FAIRGROUND_MAP;
  readonly MODIFIERS = MODIFIERS;
  readonly TIERS = TIERS;
  readonly formatScore = formatScore;

  active = false;
  round = 0;
  rounds = 1;
  /** Percents of the lane: Red's goal is at 0, and Red pushes towards 100. */
  position = 50;
  goalPercent = 5;
  /** Not every server tells the lane. */
  arenaMap: number | null = null;
  redGoal: GroundPoint | null = null;
  blueGoal: GroundPoint | null = null;

  total = 0;
  minPlayers = 0;
  maxPlayers = 0;
  redCount = 0;
  blueCount = 0;
  redAlive = 0;
  blueAlive = 0;
  redScore = 0;
  blueScore = 0;
  teamsByObjectIdx: ReadonlyMap<number, number> = new Map();
  winner: number = TEAM.NONE;

  modifier = 0;
  modifierTeam: number = TEAM.NONE;
  modifierEndsAt = 0;

  /** The sign of taking part: a team comes only with the draw. */
  registered = false;
  yourTeam: number = TEAM.NONE;
  yourPush = 0;
  /** Seconds, and how many it takes to be paid. */
  yourActive = 0;
  minActive = 0;
  /** The player has won an earlier round. */
  sittingOut = false;

  lastPush: TugPush | null = null;
  lastResult: TugResult | null = null;
  /**
   * The map that listeners last heard of. It starts as the same empty map, so a first state
   * without teams announces nothing.
   */
  #toldTeams = this.teamsByObjectIdx;

  override updateState(state: TugState): void {
    const {
      arenaMap,
      redGoal,
      blueGoal,
      teamsByObjectIdx,
      round = 0,
      rounds = 1,
      sittingOut = false,
      ...fields
    } = state;
    // The lane is taken only as a whole; a state that lacks any part leaves the earlier lane
    // standing, even after the match. The goals are copied, so the model doesn't share them with
    // the message.
    if (arenaMap !== undefined && redGoal && blueGoal) {
      Object.assign(this, { arenaMap, redGoal: { ...redGoal }, blueGoal: { ...blueGoal } });
    }
    // An active state without a team list keeps the known teams. Object keys are strings, hence
    // `Number`: `teamFor` looks up by a numeric index.
    if (!state.active) this.teamsByObjectIdx = new Map();
    else if (teamsByObjectIdx)
      this.teamsByObjectIdx = new Map(Object.entries(teamsByObjectIdx).map(([idx, team]) => [Number(idx), team]));
    // `round`, `rounds` and `sittingOut` fall back to their defaults when left out, instead of
    // keeping the value of an earlier state.
    super.updateState({ ...fields, round, rounds, sittingOut, ...(!state.active && NOT_ENTERED) });
  }

  setPush(push: TugPush): void {
    this.lastPush = push;
    this.position = push.position;
    this.emit('push', push);
    this.emit('changed');
  }

  setModifier(news: TugNews): void {
    const { kind, modifier, modifierTeam, modifierEndsAt } = news;
    Object.assign(this, { modifier, modifierTeam, modifierEndsAt });
    this.emit(kind === TUG_NEWS.MODIFIER ? 'modifier' : 'hazard', news);
    this.emit('changed');
  }

  setResult(result: TugResult): void {
    this.lastResult = result;
    this.emit('result', result);
    this.emit('changed');
  }

  isActive(): boolean {
    return this.active;
  }

  isParticipant(): boolean {
    return this.active && this.registered;
  }

  combatLive(): boolean {
    return this.active && (this.phase === PHASE.BATTLE || this.phase === PHASE.OVERTIME);
  }

  onArena(): boolean {
    return GZM.map?.mapIdx === this.ARENA_MAP;
  }

  isObjective(target?: Pick<ZoneObject, 'type' | 'isBoss'> | null): boolean {
    return this.active && target?.type === 'mob' && Boolean(target.isBoss) && this.onArena();
  }

  /** Asked so that a click which the server would refuse starts no chase. */
  canAttackObjective(target: Pick<ZoneObject, 'type' | 'isBoss'>, notify: boolean): boolean {
    // Whatever isn't the objective is none of this check's business and passes.
    if (!this.isObjective(target)) return true;
    if (this.combatLive() && this.isParticipant() && this.yourTeam !== TEAM.NONE) return true;
    const why = this.combatLive()
      ? 'Only active registered participants can attack this boss.'
      : 'Wait for GO before attacking the boss.';
    if (notify) GCM.system(`[Tug-of-War] ${why}`);
    return false;
  }

  teamFor(player?: Pick<ZoneObject, 'serverObjectIdx'> | null): number {
    if (!this.active || !player || !this.onArena()) return TEAM.NONE;
    return this.teamsByObjectIdx.get(player.serverObjectIdx) ?? TEAM.NONE;
  }

  canJoin(): boolean {
    const isOpen = this.active && this.phase === PHASE.REGISTER && this.total < this.maxPlayers;
    return isOpen && !this.registered && !this.sittingOut;
  }

  modifierSecondsLeft(): number {
    return this.modifier ? this.secondsUntil(this.modifierEndsAt) : 0;
  }

  teamInfo(team: number): TeamInfo {
    return TEAMS[team] ?? TEAMS[TEAM.NONE];
  }

  /**
   * With a goal of 5 percent the danger zone is 4 * 5 = 20 wide: Red is threatened at 20 or below,
   * Blue at 80 or above, and nobody in between.
   */
  threatenedTeam(): number {
    const danger = DANGER_GOALS * this.goalPercent;
    if (this.position <= danger) return TEAM.RED;
    return this.position >= 100 - danger ? TEAM.BLUE : TEAM.NONE;
  }

  isDefending(): boolean {
    // Without the first test a player who has no team would count as defending whenever nobody is
    // threatened, as both sides would be `NONE`.
    return this.yourTeam !== TEAM.NONE && this.threatenedTeam() === this.yourTeam;
  }

  denyText(reason: number): string {
    return DENIALS[reason] ?? 'The Tug-of-War arena is closed right now.';
  }

  protected override beforeChanged(): void {
    // Each list from the server becomes a new map, so contents are compared, not identity. Equal
    // sizes plus a match for every current entry mean that nobody has left either. The new map is
    // remembered before the event goes out.
    const [before, now] = [this.#toldTeams, this.teamsByObjectIdx];
    this.#toldTeams = now;
    if (before.size !== now.size || [...now].some(([idx, team]) => before.get(idx) !== team))
      this.emit('teams_changed');
  }
}

declare global {
  var TugOfWar: _TugOfWar;
}
globalThis.TugOfWar = new _TugOfWar();
