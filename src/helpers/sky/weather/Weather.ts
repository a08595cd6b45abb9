import * as THREE from 'three';
import { HalloweenBats } from '../halloween/HalloweenBats';
import { createRainTexture, createSnowTexture } from './fallingTextures';
import { AREA_Z, ParticleBox } from './ParticleBox';
import { rollWeather, WEATHER, WEATHER_NAMES, type WeatherKind } from './rollWeather';

/** How long a weather lasts, in ticks of the zone's clock: 15 minutes. */
const WEATHER_EPOCH_TICKS = 90;

const RAIN_COUNT = 900;
const SNOW_COUNT = 600;
/** Metres a second. */
const RAIN_FALL_SPEED = 28;
const SNOW_FALL_SPEED = 2.8;
const SNOW_SWAY = 0.8;

const WHITE = new THREE.Color(1, 1, 1);
/** What a downpour, and thick snow, make of the light. */
const RAIN_TINT = new THREE.Color(0.7, 0.72, 0.78);
const SNOW_TINT = new THREE.Color(0.97, 0.98, 1.03);

/** Change a second. */
const FADE_RATE = 0.25;
const AUTUMN_TREE_FADE_RATE = 0.5;

/** In the zone table: bats fly there at Halloween. */
const BATS_WEATHER_TYPE = 7;

/** Lets it rain and snow over outdoor zones, alike for everybody there; and shows what the seasons' events bring. */
export class _Weather {
  /** The row of the zone table; -1 for no zone. */
  _mapIdx = -1;
  _outdoors = false;
  _weatherType = 0;
  /** The stretch of the zone's clock whose weather is known. */
  _epoch: number | null = null;
  _targetType: WeatherKind = WEATHER.NONE;
  _targetIntensity = 0;
  /** What is to be seen now, and how strongly, from 0 to 1. */
  _currentType: WeatherKind = WEATHER.NONE;
  _intensity = 0;
  _root: THREE.Object3D | null = null;
  _rain: ParticleBox | null = null;
  _snow: ParticleBox | null = null;
  _time = 0;
  readonly _tmpColor = new THREE.Color();
  _bats: InstanceType<typeof HalloweenBats.Flock> | null = null;

  /** What still falls from the old zone's sky fades out, or into the new zone's weather. */
  setZone(zoneNo: number, isOutdoors: boolean, weatherType = 0): void {
    this._mapIdx = zoneNo;
    this._outdoors = isOutdoors;
    this._weatherType = weatherType;
    this._epoch = null;
    this._targetType = WEATHER.NONE;
    this._targetIntensity = 0;
  }

  /** The sky is clear at once, and stays so until the next zone. */
  clear(): void {
    this.setZone(-1, false);
    this._currentType = WEATHER.NONE;
    this._intensity = 0;
    this._rain?.setIntensity(0);
    this._snow?.setIntensity(0);
    WorldEnv.setWeatherTint(null);
    this._stopBats();
    WorldEnv.autumnTreeUniform.value = 0;
  }

  /** `delta` is the frame's time in seconds. */
  update(delta: number): void {
    if (this._mapIdx < 0 || !globalThis.camera) return;
    this._updateBats(delta);
    this._updateAutumnTrees(delta);

    const isOn = this._outdoors && Settings.get('showWeather');
    const epoch = Math.floor(WorldEnv.getTick() / WEATHER_EPOCH_TICKS);
    if (isOn && epoch !== this._epoch) this._rollWeather(epoch);
    this.#fade(isOn ? this._targetType : WEATHER.NONE, isOn ? this._targetIntensity : 0, FADE_RATE * delta);

    if (this._intensity === 0 && !this._root) {
      WorldEnv.setWeatherTint(null);
      return;
    }
    const root = (this._root ??= this.#createBoxes());
    this._time += delta;
    root.position.copy(camera.position);
    const rain = this._currentType === WEATHER.RAIN ? this._intensity : 0;
    const snow = this._currentType === WEATHER.SNOW ? this._intensity : 0;
    this._rain!.setIntensity(rain);
    this._rain!.update(delta, RAIN_FALL_SPEED, 0, this._time);
    this._snow!.setIntensity(snow);
    this._snow!.update(delta, SNOW_FALL_SPEED, SNOW_SWAY, this._time);
    WorldEnv.setWeatherTint(this._tmpColor.copy(WHITE).lerp(rain > 0 ? RAIN_TINT : SNOW_TINT, rain || snow));
  }

  _rollWeather(epoch: number): void {
    const { kind, intensity } = rollWeather(this._mapIdx, epoch, WorldEnv.getSeason());
    this._epoch = epoch;
    this._targetType = kind;
    this._targetIntensity = intensity;
    const strength = kind === WEATHER.NONE ? '' : ` (${intensity.toFixed(2)})`;
    console.log(`[Weather] zone ${this._mapIdx} epoch ${epoch}: ${WEATHER_NAMES[kind]}${strength}`);
  }

  _updateBats(delta: number): void {
    const areWanted =
      this._weatherType === BATS_WEATHER_TYPE &&
      isRunning(SeasonEvent.HALLOWEEN) &&
      Settings.get('showWeather') &&
      Settings.get('showEffects');
    if (!areWanted || !MC) {
      this._stopBats();
      return;
    }
    if (!this._bats) {
      this._bats = new HalloweenBats.Flock();
      scene.add(this._bats.rootObj);
    }
    this._bats.update(delta, MC.position);
  }

  _stopBats(): void {
    this._bats?.destroy();
    this._bats = null;
  }

  _updateAutumnTrees(delta: number): void {
    const { autumnTreeUniform } = WorldEnv;
    const brown = isRunning(SeasonEvent.AUTUMN) ? 1 : 0;
    autumnTreeUniform.value = approach(autumnTreeUniform.value, brown, AUTUMN_TREE_FADE_RATE * delta);
  }

  /** One kind goes before the next one comes. */
  #fade(kind: WeatherKind, intensity: number, step: number): void {
    const isSame = this._currentType === kind;
    this._intensity = approach(this._intensity, isSame ? intensity : 0, step);
    if (this._intensity === 0) this._currentType = kind;
  }

  /** Kept for the page's life. */
  #createBoxes(): THREE.Object3D {
    this._rain = new ParticleBox(RAIN_COUNT, createRainTexture(), 0.9, 0.55);
    this._snow = new ParticleBox(SNOW_COUNT, createSnowTexture(), 0.35, 0.9);
    const root = new THREE.Object3D();
    root.name = 'Weather';
    root.rayCollisionSkip = true;
    root.add(this._rain.points, this._snow.points);
    // Players look down on their character: it falls below the camera too.
    for (const { position } of root.children) position.z = -AREA_Z / 2;
    scene.add(root);
    return root;
  }
}

function isRunning(event: number): boolean {
  return SeasonEvent.events.get(event)?.running === true;
}

function approach(value: number, target: number, step: number): number {
  return value < target ? Math.min(target, value + step) : Math.max(target, value - step);
}

declare global {
  var Weather: _Weather;
}
globalThis.Weather = new _Weather();
