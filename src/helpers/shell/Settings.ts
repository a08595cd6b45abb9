import { EventEmitter } from '../../util/EventEmitter';

interface Range {
  readonly min: number;
  readonly max: number;
}

type Setting =
  | { readonly default: boolean }
  | { readonly default: string; readonly choices: readonly string[] }
  | ({ readonly default: number } & Range);

/** Every preference, in the order in which the record is stored and reset. */
const SETTINGS = {
  /** Metres of terrain kept loaded around the player. */
  viewDistance: { default: 300, min: 100, max: 600 },
  /** How many of a texture's largest levels are dropped; "auto" picks for the device. */
  textureQuality: { default: 'auto', choices: ['auto', 'high', 'medium', 'low'] },
  /** Scale of the light that falls on avatars and NPCs. */
  brightness: { default: 0.9, min: 0.3, max: 1.5 },
  showShadows: { default: true },
  showSky: { default: true },
  showWeather: { default: true },
  showEffects: { default: true },
  animateWings: { default: true },
  /** Nobody reads it; kept so that the record stays whole. */
  wingDust: { default: false },
  fpsLimit: { default: 'unlimited', choices: ['unlimited', '60', '45', '30'] },
  soundVolume: { default: 0.8, min: 0, max: 1 },
  musicVolume: { default: 0.5, min: 0, max: 1 },
  /** Player names are drawn in every mode. */
  nameplateMode: { default: 'target', choices: ['all', 'target', 'off'] },
  showDamage: { default: true },
  showFps: { default: false },
  showMinimap: { default: true },
  showBuffs: { default: true },
  hudScale: { default: 'normal', choices: ['normal', 'large', 'huge'] },
  /** Phones and tablets only. */
  controlScheme: { default: 'tap', choices: ['tap', 'joystick'] },
  /** What a plain click on an enemy does. */
  clickAction: { default: 'attack', choices: ['attack', 'select'] },
  /** Which press opens another player's stall. */
  vendShopClick: { default: 'single', choices: ['single', 'double'] },
  fullscreenOnPlay: { default: true },
  blockDuelRequests: { default: false },
  /** The Auto button also casts the skills of the combat cluster. */
  autoSkill: { default: true },
  showQuestTrail: { default: true },
  /** Where the quest tracker is parked, as a fraction of the viewport; -1 is docked. */
  questTrackerX: { default: -1, min: -1, max: 1 },
  questTrackerY: { default: -1, min: -1, max: 1 },
  storageSort: { default: 'slot', choices: ['slot', 'type', 'name'] },
} as const satisfies Record<string, Setting>;

export type SettingKey = keyof typeof SETTINGS;
type ValueOf<S> = S extends { choices: readonly (infer Choice)[] }
  ? Choice
  : S extends { default: boolean }
    ? boolean
    : number;
type SettingValues = { -readonly [K in SettingKey]: ValueOf<(typeof SETTINGS)[K]> };

const KEYS = Object.keys(SETTINGS) as SettingKey[];
const STORAGE_KEY = 'torv.settings';

type SettingEvents = { changed: [key: SettingKey, value: SettingValues[SettingKey]] } & {
  [Key in SettingKey as `changed:${Key}`]: [value: SettingValues[Key]];
};

/**
 * The player's preferences, one record in the browser's local storage.
 *
 * After each change it emits `changed:KEY` with the new value, then `changed` with key and value. It applies nothing:
 * whoever owns what a preference affects reads it or listens.
 */
export class _Settings extends EventEmitter<SettingEvents> {
  readonly #values = Object.fromEntries(KEYS.map((key) => [key, SETTINGS[key].default])) as SettingValues;

  constructor() {
    super();
    try {
      this.#load(localStorage.getItem(STORAGE_KEY));
    } catch (error) {
      console.warn('Settings: could not read saved settings:', error);
    }
  }

  get<K extends SettingKey>(key: K): SettingValues[K] {
    return isKnown(key) ? this.#values[key] : (undefined as never);
  }

  /** Takes any value and makes the nearest sound one of it. */
  set(key: SettingKey, value: unknown): void {
    if (!isKnown(key)) {
      console.warn(`Settings: attempted to set unknown setting \`${key}\``);
      return;
    }
    const sound = normalise(key, value);
    if (sound === this.#values[key]) return;
    this.#put(key, sound);
    this.#save();
    (this as EventEmitter).emit(`changed:${key}`, sound);
    (this as EventEmitter).emit('changed', key, sound);
  }

  toggle(key: SettingKey): void {
    this.set(key, !this.get(key));
  }

  reset(): void {
    for (const key of KEYS) this.set(key, SETTINGS[key].default);
  }

  /** The range of a numeric setting. */
  limits(key: SettingKey): Range | undefined {
    const setting: Setting | undefined = isKnown(key) ? SETTINGS[key] : undefined;
    return setting && 'min' in setting ? { min: setting.min, max: setting.max } : undefined;
  }

  #put(key: SettingKey, value: Setting['default']): void {
    (this.#values as Record<SettingKey, Setting['default']>)[key] = value;
  }

  #load(text: string | null): void {
    if (text === null) return;
    const stored: unknown = JSON.parse(text);
    if (typeof stored !== 'object' || stored === null) throw new TypeError('the saved settings are no record');
    for (const key of KEYS) {
      if (Object.hasOwn(stored, key)) this.#put(key, normalise(key, (stored as Record<string, unknown>)[key]));
    }
  }

  #save(): void {
    try {
      localStorage.setItem(STORAGE_KEY, JSON.stringify(this.#values));
    } catch (error) {
      console.warn('Settings: could not save settings:', error);
    }
  }
}

function isKnown(key: string): key is SettingKey {
  return Object.hasOwn(SETTINGS, key);
}

function normalise(key: SettingKey, value: unknown): Setting['default'] {
  const setting: Setting = SETTINGS[key];
  if (typeof setting.default === 'boolean') return Boolean(value);
  if ('choices' in setting) return setting.choices.includes(value as string) ? (value as string) : setting.default;
  const number = Number.parseFloat(String(value));
  if (Number.isNaN(number)) return setting.default;
  const { min, max } = setting as Range;
  return Math.min(Math.max(number, min), max);
}

declare global {
  var Settings: _Settings;
}
globalThis.Settings = new _Settings();
