import * as THREE from 'three';
import { SKY_TABLE, ZONE_TABLE } from '../../loaders/columns';

const SECONDS_PER_TICK = 10;
/** How long a phase takes, at its end, to fade into the next one. */
const TRANSITION_TICKS = 10;

const PHASE_NAMES = ['morning', 'day', 'evening', 'night'] as const;
const [MORNING, DAY, EVENING, NIGHT] = [0, 1, 2, 3];

/** How much of the sky's night picture shows when a phase begins. */
const SKY_BLEND_FRAMES = [0.35, 0, 0.5, 1];

const SEASON_NAMES = ['spring', 'summer', 'autumn', 'winter'] as const;
const SEASON_TINTS = [
  new THREE.Color(1, 1.02, 1),
  new THREE.Color(1.03, 1.01, 0.97),
  new THREE.Color(1.04, 0.99, 0.92),
  new THREE.Color(0.94, 0.97, 1.04),
];

/** Nobody disappears in the dark: the least of each colour that shines on characters. */
const CHARACTER_LIGHT_FLOOR = new THREE.Color(0.78, 0.78, 0.84);

/** Ticks of the zone's clock: how long its day is, and when each phase begins. */
type Cycle = Record<'length' | (typeof PHASE_NAMES)[number], number>;

interface PhaseInfo {
  phase: number;
  name: (typeof PHASE_NAMES)[number];
  /** How far the fade into the next phase has gone, from 0 to 1. */
  blend: number;
  next: number;
}

/** One colour a phase. */
type Frames = THREE.Color[];

const whiteFrames = (): Frames => PHASE_NAMES.map(() => new THREE.Color(1, 1, 1));

/**
 * Knows the time of day and the season, and lights the world accordingly. The materials of ground, buildings, water and
 * sky hold its uniforms themselves, so one write a frame reaches them all.
 */
export class _WorldEnv {
  readonly worldTintUniform = { value: new THREE.Color(1, 1, 1) };
  readonly skyTintUniform = { value: new THREE.Color(1, 1, 1) };
  /** From the sky's day picture at 0 to its night picture at 1. */
  readonly skyBlendUniform = { value: 0 };
  /** How brown the trees are that follow the autumn, from 0 to 1; the weather sets it. */
  readonly autumnTreeUniform = { value: 0 };

  /** The zone's clock when the server last told it, and when that was. The device's own clock may be set back. */
  _baseTick = 0;
  _baseAt = performance.now();
  _cycle: Cycle | null = null;
  _worldFrames = whiteFrames();
  _skyFrames = whiteFrames();
  _charFrames = whiteFrames();
  readonly _weatherTint = new THREE.Color(1, 1, 1);
  /** The phase that the log told of last. */
  _lastPhase: string | null = null;

  readonly _tmpColor = new THREE.Color();
  readonly #now: PhaseInfo = { phase: DAY, name: 'day', blend: 0, next: DAY };
  #season = 0;

  /** Takes the clock over from the server; ticks. */
  syncTime(mapTime: number): void {
    if (typeof mapTime !== 'number' || Number.isNaN(mapTime)) {
      console.warn('[WorldEnv] ignoring bad time sync:', mapTime);
      return;
    }
    this._baseTick = mapTime;
    this._baseAt = performance.now();
    console.log(`[WorldEnv] time synced from server: tick ${mapTime}`);
  }

  /** The zone's clock, with a fraction. */
  getTick(): number {
    return this._baseTick + (performance.now() - this._baseAt) / (SECONDS_PER_TICK * 1000);
  }

  /** Takes a zone's day and its colours from its row of the zone table, and from that of its sky, if it has one. */
  setZone(zoneRow: readonly string[], skyRow?: readonly string[] | null): void {
    const tick = (column: number) => Number.parseInt(zoneRow[ZONE_TABLE.DAY_CYCLE + column], 10) || 0;
    this._cycle = { length: tick(0), morning: tick(1), day: tick(2), evening: tick(3), night: tick(4) };

    const colours = (column: number, fallback = whiteFrames()) =>
      fallback.map((colour, phase) => parsePackedColor(skyRow?.[column + phase] ?? '') ?? colour.clone());
    this._worldFrames = colours(SKY_TABLE.WORLD_LIGHT);
    this._skyFrames = colours(SKY_TABLE.SKY_TINT);
    this._charFrames = colours(SKY_TABLE.CHARACTER_LIGHT, this._worldFrames);
    this._lastPhase = null;
  }

  /** Neutral daylight, until the next zone. */
  clearZone(): void {
    this._cycle = null;
    this._lastPhase = null;
    this.setWeatherTint(null);
    this.worldTintUniform.value.setRGB(1, 1, 1);
    this.skyTintUniform.value.setRGB(1, 1, 1);
    this.skyBlendUniform.value = 0;
    this.#lightCharacters(this._tmpColor.setRGB(1, 1, 1));
  }

  getPhaseInfo(): PhaseInfo {
    return this.#readPhase({ ...this.#now });
  }

  /** By the device's calendar: 0 spring, 1 summer, 2 autumn, 3 winter. */
  getSeason(): number {
    return Math.floor(((new Date().getMonth() + 10) % 12) / 3);
  }

  getSeasonName(): (typeof SEASON_NAMES)[number] {
    return SEASON_NAMES[this.getSeason()];
  }

  /** What the weather makes of the light; nothing for a clear sky. */
  setWeatherTint(colour?: THREE.Color | null): void {
    if (colour) this._weatherTint.copy(colour);
    else this._weatherTint.setRGB(1, 1, 1);
  }

  /** Called once a frame while there is a map. */
  update(_delta: number): void {
    if (!this._cycle) return;
    const now = this.#readPhase(this.#now);
    if (now.name !== this._lastPhase) {
      this._lastPhase = now.name;
      this.#season = this.getSeason();
      console.log(`[WorldEnv] time of day: ${now.name} (season: ${SEASON_NAMES[this.#season]})`);
    }
    const season = SEASON_TINTS[this.#season];
    this.worldTintUniform.value.copy(this.#colourNow(this._worldFrames).multiply(season));
    this.skyTintUniform.value.copy(this.#colourNow(this._skyFrames));
    this.skyBlendUniform.value = THREE.MathUtils.lerp(
      SKY_BLEND_FRAMES[now.phase],
      SKY_BLEND_FRAMES[now.next],
      now.blend,
    );

    const light = this.#colourNow(this._charFrames).multiply(season);
    light.r = Math.max(light.r, CHARACTER_LIGHT_FLOOR.r);
    light.g = Math.max(light.g, CHARACTER_LIGHT_FLOOR.g);
    light.b = Math.max(light.b, CHARACTER_LIGHT_FLOOR.b);
    this.#lightCharacters(light);
  }

  /** In the scratch colour, with the weather's cast. */
  #colourNow(frames: Frames): THREE.Color {
    const { phase, next, blend } = this.#now;
    return this._tmpColor.copy(frames[phase]).lerp(frames[next], blend).multiply(this._weatherTint);
  }

  #lightCharacters(light: THREE.Color): void {
    if (!globalThis.directionalLight) return;
    const brightness = Settings.get('brightness');
    directionalLight.color.copy(DIFFUSE_BASE).multiplyScalar(brightness).multiply(light);
    ambientLight.color.copy(AMBIENT_BASE).multiplyScalar(brightness).multiply(light);
  }

  #readPhase(info: PhaseInfo): PhaseInfo {
    const cycle = this._cycle;
    if (!cycle || cycle.length <= 0) return Object.assign(info, STEADY_DAY);

    let time = this.getTick() % cycle.length;
    const phase = phaseAt(time, cycle);
    const next = (phase + 1) % PHASE_NAMES.length;
    let end = cycle[PHASE_NAMES[next]];
    if (phase === NIGHT) {
      // It lasts into the next day.
      end += cycle.length;
      if (time < cycle.morning) time += cycle.length;
    }
    const left = end - time;
    info.phase = phase;
    info.name = PHASE_NAMES[phase];
    info.next = next;
    info.blend = left >= 0 && left < TRANSITION_TICKS ? 1 - left / TRANSITION_TICKS : 0;
    return info;
  }
}

/** Without a day of its own a zone keeps this one. */
const STEADY_DAY: PhaseInfo = { phase: DAY, name: 'day', blend: 0, next: DAY };

/** Before the morning it is still the night before. */
function phaseAt(time: number, { morning, day, evening, night }: Cycle): number {
  if (time < morning || time >= night) return NIGHT;
  if (time >= evening) return EVENING;
  return time >= day ? DAY : MORNING;
}

/** The colour in a cell of the sky table: nine digits, three each for red, green and blue, up to 255. */
export function parsePackedColor(cell: string): THREE.Color | null {
  const packed = Number.parseInt(cell, 10);
  const parts = [Math.floor(packed / 1_000_000), Math.floor(packed / 1000) % 1000, packed % 1000];
  if (!parts.every((part) => part >= 0 && part <= 255)) return null;
  const [red, green, blue] = parts.map((part) => part / 255);
  return new THREE.Color(red, green, blue);
}

declare global {
  var WorldEnv: _WorldEnv;
}
globalThis.WorldEnv = new _WorldEnv();
