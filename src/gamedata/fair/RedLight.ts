/*
 * Models the race of red and green lights: its phase, the light with its local timing, the
 * player's standing and the latest eliminations. Full states arrive through updateState and quick
 * changes of light through setLight; both go through _applyLight, which computes when the light
 * ends and from when red counts. The base class then drives the events, with beforeChanged
 * slipping in `light` ahead of `changed`. Questions such as mustHold compare those local times
 * with the clock at the moment of asking.
 */
import type { GroundPoint } from '../../maps/types';
import * as wire from '../../net/packets/game/fair/redLight';
import type { ZoneObject } from '../../objects/ZoneObject';
import { msUntil } from '../../util/msUntil';
import { EventModel, type EventPhase, type PhaseEvents, type Told } from '../events/EventModel';

const { RACE_PHASE: PHASE, LIGHT, RUNNER: STATE, OUT_REASON, RACE_DENIED: DENIED } = wire;

const RECENT_OUT = 6;
/**
 * Laid over the fields of an inactive state, so that no standing from a finished race lingers.
 */
const NOT_ENTERED = { registered: false, yourState: STATE.WAITING, yourOutReason: 0, yourPlace: 0, yourPercent: 0 };

const OUT_TEXTS: Readonly<Record<number, readonly [toYou: string, ofOthers: string]>> = {
  [OUT_REASON.MOVED]: ['You were still moving under Red Light.', 'moved'],
  [OUT_REASON.ORDERED]: ['You tried to move under Red Light.', 'clicked'],
  [OUT_REASON.OFF_TRACK]: ['You left the track.', 'left the track'],
  [OUT_REASON.DIED]: ['You died on the track.', 'died'],
  [OUT_REASON.GONE]: ['You disconnected.', 'disconnected'],
};

const DENIALS: Readonly<Record<number, string>> = {
  [DENIED.NOT_OPEN]: 'The track is not open right now.',
  [DENIED.STARTED]: 'The round has already started. Wait for the next one.',
  [DENIED.LEVEL]: 'Your level is outside the range for this round.',
  [DENIED.FULL]: 'The field is full. Try the next round.',
  [DENIED.DEAD]: 'You cannot join while dead.',
  [DENIED.ALREADY_IN]: 'You are already on the line.',
  [DENIED.MOUNTED]: 'Dismount before joining.',
  [DENIED.IN_MATCH]: 'You are in a Vado za rad Izudur match -- finish it first.',
};

export type RaceState = EventPhase & Partial<Told<typeof wire.redLightState>>;
export type RaceResult = Told<typeof wire.redLightResult>;

/** Red Light, Green Light. */
class _RedLight extends EventModel<
  RaceState,
  PhaseEvents & {
    light: [light: number, previous: number];
    out: [objectIdx: number, reason: number];
    result: [RaceResult];
  }
> {
  readonly PHASE = PHASE;
  readonly LIGHT = LIGHT;
  readonly STATE = STATE;
  readonly ARENA_MAP = wire.FAIRGROUND_MAP;

  active = false;
  light: number = LIGHT.NONE;
  lightHoldMs = 0;
  /** The greens have become short. */
  finalRush = false;
  /** How long after a red light one may still move. */
  reactionMs = 500;
  /** By the local clock: a light is too short for a deadline of the server's. */
  _lightExpiresAt = 0;
  /**
   * From this moment red counts against a runner. It is also set for other lights, but mustHold
   * and graceMsLeft read it only under red.
   */
  _lightArmedAt = 0;

  total = 0;
  aliveCount = 0;
  outCount = 0;
  qualifiedCount = 0;
  minPlayers = 0;
  /** 0 for no limit. */
  maxPlayers = 0;
  winnerCap = 0;
  /** The percent of the track from which those who don't finish are paid. */
  minProgress = 50;

  registered = false;
  yourState: number = STATE.WAITING;
  yourOutReason = 0;
  yourPlace = 0;
  yourPercent = 0;

  /** Not every server tells the track. */
  arenaMap: number | null = null;
  rodidoObjectIdx = 0;
  startLine: GroundPoint | null = null;
  finishLine: GroundPoint | null = null;
  trackHalfWidth = 0;

  lastResult: RaceResult | null = null;
  /** The newest first. */
  recentOut: { objectIdx: number; reason: number; at: number }[] = [];
  /**
   * The light that listeners last heard of. It lags behind `light` until beforeChanged runs, and
   * that difference is what triggers the event.
   */
  #toldLight = this.light;

  override updateState(state: RaceState): void {
    // The light's fields are taken out here so that the base class does not assign them as they
    // are; they must pass through _applyLight.
    const { light = LIGHT.NONE, lightLeftMs = 0, lightHoldMs = 0, ...others } = state;
    const { arenaMap, rodidoObjectIdx = 0, startLine, finishLine, trackHalfWidth, ...fields } = others;
    // A state comes with every elimination, and must never grant new time to react.
    const armedAt = this.light === LIGHT.RED ? this._lightArmedAt : Number.POSITIVE_INFINITY;
    this._applyLight(light, lightLeftMs, lightHoldMs);
    // Say red was armed for 10500, and a state at 10400 claims that only 200 ms have passed: with
    // 500 ms to react that would give 10700, but the earlier 10500 stands. After another light the
    // old value is infinite, so the new one counts.
    if (light === LIGHT.RED) this._lightArmedAt = Math.min(armedAt, this._lightArmedAt);

    // The track is replaced as a whole or not at all; a state without it leaves the known one in
    // place.
    if (arenaMap !== undefined && startLine && finishLine) {
      const lines = { startLine: { ...startLine }, finishLine: { ...finishLine } };
      Object.assign(this, { arenaMap, rodidoObjectIdx, trackHalfWidth, ...lines });
    }
    // This must follow the track's assignment, or an inactive state that tells the track would
    // bring the object index back.
    if (!state.active) Object.assign(this, { recentOut: [], rodidoObjectIdx: 0 });
    super.updateState({ ...fields, ...(!state.active && NOT_ENTERED) });
  }

  setLight({ light, holdMs, reactionMs, finalRush }: Told<typeof wire.redLightFlip>): void {
    // Set before _applyLight, which adds reactionMs to the arming time; the other way round, this
    // red would use the previous allowance.
    this.reactionMs = reactionMs;
    this.finalRush = finalRush;
    this._applyLight(light, holdMs, holdMs);
    // No phase is involved, so the base class's update is bypassed and its hook is called by hand
    // to announce the light.
    this.beforeChanged();
    this.emit('changed');
  }

  setResult(result: RaceResult): void {
    this.lastResult = result;
    this.emit('result', result);
    this.emit('changed');
  }

  addOut(objectIdx: number, reason: number): void {
    // Builds a new array instead of changing the old one. A seventh entry pushes out the oldest.
    this.recentOut = [{ objectIdx, reason, at: Date.now() }, ...this.recentOut].slice(0, RECENT_OUT);
    this.emit('out', objectIdx, reason);
    this.emit('changed');
  }

  isActive(): boolean {
    return this.active;
  }

  isRunner(): boolean {
    return this.active && this.registered;
  }

  isRacing(): boolean {
    return this.isRunner() && this.phase === PHASE.ROUND && this.yourState === STATE.ALIVE;
  }

  /** An order to move would put the player out. */
  mustHold(): boolean {
    return this.isRacing() && this.light === LIGHT.RED && Date.now() >= this._lightArmedAt;
  }

  graceMsLeft(): number {
    return this.light === LIGHT.RED ? msUntil(this._lightArmedAt) : 0;
  }

  lightMsLeft(): number {
    return msUntil(this._lightExpiresAt);
  }

  onArena(): boolean {
    return GZM.map?.mapIdx === this.ARENA_MAP;
  }

  isRodido({ serverObjectIdx }: Pick<ZoneObject, 'serverObjectIdx'>): boolean {
    // An index of 0 stands for none, so an object that has index 0 itself is not mistaken for it.
    return this.active && this.rodidoObjectIdx !== 0 && serverObjectIdx === this.rodidoObjectIdx && this.onArena();
  }

  canJoin(): boolean {
    const hasRoom = this.maxPlayers === 0 || this.total < this.maxPlayers;
    return this.active && this.phase === PHASE.REGISTER && !this.registered && hasRoom;
  }

  denyText(reason: number): string {
    return DENIALS[reason] ?? 'The track is closed right now.';
  }

  outText(reason: number): string {
    return OUT_TEXTS[reason]?.[0] ?? 'You were eliminated.';
  }

  outShort(reason: number): string {
    return OUT_TEXTS[reason]?.[1] ?? 'eliminated';
  }

  /** The time to react counts from when the light came on. */
  _applyLight(light: number, leftMs: number, holdMs: number): void {
    const now = Date.now();
    this.light = light;
    this.lightHoldMs = holdMs;
    this._lightExpiresAt = now + leftMs;
    // With a hold of 3000, 2200 left and 500 to react, red came on 800 ms ago and has been armed
    // for 300 ms. The floor of 0 covers a remainder larger than the hold, as when the hold is not
    // told: the allowance then starts now.
    this._lightArmedAt = light === LIGHT.RED ? now - Math.max(0, holdMs - leftMs) + this.reactionMs : now;
  }

  protected override beforeChanged(): void {
    const previous = this.#toldLight;
    // Updated before the event, so that a listener which causes another update does not set off
    // the same change twice.
    this.#toldLight = this.light;
    if (this.light !== previous) this.emit('light', this.light, previous);
  }
}

declare global {
  var RedLight: _RedLight;
}
globalThis.RedLight = new _RedLight();
