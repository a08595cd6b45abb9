/*
 * Runs the weather frame by frame on a fake clock, against stubbed globals, and reads its state,
 * the light's tint and the scene. Settings, events and season are shared objects that tests change
 * midway; the setup puts them back and makes a new weather each time. A zone must be set before
 * frames count, since without one an update returns at once.
 */
import * as THREE from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import '#src/objects/MC';
import '../WorldEnv';
import { _Weather } from './Weather';

vi.mock('./fallingTextures', () => ({ createRainTexture: () => null, createSnowTexture: () => null }));

/**
 * Indices are rows of the season odds; the gap skips autumn.
 */
const [SPRING, SUMMER, , WINTER] = [0, 1, 2, 3];
const TICK = 10_000;

const settings = { showWeather: true, showEffects: true };
const events = new Map<number, { running: boolean }>();
let weather: _Weather;
let season: number;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
  Object.assign(settings, { showWeather: true, showEffects: true });
  events.clear();
  vi.stubGlobal('Settings', { get: (key: keyof typeof settings) => settings[key] });
  vi.stubGlobal('SeasonEvent', { AUTUMN: 1, HALLOWEEN: 2, events });
  vi.stubGlobal('MC', { position: { x: 5200, y: 5200, z: 10 } });
  vi.stubGlobal('camera', new THREE.PerspectiveCamera());
  vi.stubGlobal('scene', new THREE.Scene());
  vi.spyOn(WorldEnv, 'getSeason').mockImplementation(() => season);
  season = WINTER;
  WorldEnv.syncTime(0);
  weather = new _Weather();
});

/** Seconds, in frames of a twentieth. */
function pass(seconds: number): void {
  // Clock and frame time advance together: epochs follow the one, fades the other.
  for (let i = 0; i < Math.round(seconds * 20); i++) {
    vi.advanceTimersByTime(50);
    weather.update(0.05);
  }
}

const tint = () => WorldEnv._weatherTint.toArray().map((part) => Number(part.toFixed(2)));

test('everybody in a zone reckons the same weather', () => {
  const roll = (zone: number, epoch: number, inSeason: number) => {
    season = inSeason;
    weather.setZone(zone, true);
    weather._rollWeather(epoch);
    return [weather._targetType, Number(weather._targetIntensity.toFixed(4))];
  };
  expect(roll(1, 0, SPRING)).toEqual([1, 0.8453]);
  expect(roll(0, 0, WINTER)).toEqual([0, 0]);
  expect(roll(2, 100, WINTER)).toEqual([2, 0.5365]);
  expect(console.log).toHaveBeenLastCalledWith('[Weather] zone 2 epoch 100: snow (0.54)');
  // Summer's odds of clear and rain add up to 1, and the roll stays below 1, so snow cannot come.
  for (let epoch = 0; epoch < 500; epoch++) expect(roll(1, epoch, SUMMER)[0]).not.toBe(2);
});

test('weather lasts its stretch of the clock, fades out, and then the next one fades in', () => {
  season = SPRING;
  weather.setZone(1, true);
  pass(4);
  expect(weather._currentType).toBe(1);
  expect(weather._intensity).toBeCloseTo(0.8453);
  expect(tint()).toEqual([0.75, 0.76, 0.81]);

  const roll = vi.spyOn(weather, '_rollWeather').mockImplementation((epoch) => {
    weather._epoch = epoch;
    Object.assign(weather, { _targetType: 2, _targetIntensity: 0.6 });
  });
  vi.setSystemTime(0);
  // With the 4 seconds already passed this makes 89.9 ticks, still epoch 0; it counts on the
  // zone's clock ignoring the date set back above.
  vi.advanceTimersByTime(89.9 * TICK - 4000);
  weather.update(0);
  expect(roll).not.toHaveBeenCalled();
  vi.advanceTimersByTime(0.1 * TICK);
  // At 0.25 a second, 0.8 takes 3.2 seconds to fade: rain is left after 3.1, and snow has taken
  // over by 3.3.
  weather._intensity = 0.8;
  pass(3.1);
  expect(roll.mock.calls).toEqual([[1]]);
  expect(weather._currentType).toBe(1);
  pass(0.2);
  expect(weather._currentType).toBe(2);
  pass(2.4);
  expect(weather._intensity).toBe(0.6);
});

test('indoors, or when switched off, what falls fades; when the world is left, it is gone at once', () => {
  season = SPRING;
  weather.setZone(1, true);
  pass(4);
  const roll = vi.spyOn(weather, '_rollWeather');
  settings.showWeather = false;
  pass(4);
  expect(weather._intensity).toBe(0);
  // Switching off kept the epoch and its target, so the same rain returns without a new roll.
  settings.showWeather = true;
  pass(4);
  expect(weather._intensity).toBeCloseTo(0.8453);
  weather.setZone(2, false);
  pass(1);
  // A new zone resets the target but not what is seen: one second takes 0.25 off 0.8453.
  expect(weather._intensity).toBeCloseTo(0.5953);
  expect(roll).not.toHaveBeenCalled();

  weather.clear();
  expect([weather._intensity, weather._rain!.points.visible, ...tint()]).toEqual([0, false, 1, 1, 1]);
});

test('a drop that reaches the floor starts anew on top', () => {
  season = SPRING;
  weather.setZone(1, true);
  pass(4);
  const { positions, speeds } = weather._rain!;
  positions.set([7, 7, 0.5]);
  speeds[0] = 1;
  // The drop falls 28 * 0.05 = 1.4 metres, from 0.5 to -0.9, and adding the box's height of 25
  // gives 24.1.
  weather.update(0.05);
  expect(positions[2]).toBeCloseTo(24.1);
  expect(positions[0]).not.toBe(7);
});

test('bats fly at Halloween, also indoors, and trees turn brown in autumn', () => {
  const bats = () => scene.getObjectByName('HalloweenBats');
  weather.setZone(1, false, 7);
  pass(0.1);
  expect(bats()).toBeUndefined();
  events.set(1, { running: true }).set(2, { running: true });
  pass(1);
  expect(bats()?.children.length).toBe(3);
  // Trees change by 0.5 a second, and unlike the bats they don't heed the effects setting.
  expect(WorldEnv.autumnTreeUniform.value).toBeCloseTo(0.5);
  settings.showEffects = false;
  pass(2);
  expect(bats()).toBeUndefined();
  expect(WorldEnv.autumnTreeUniform.value).toBe(1);
  weather.clear();
  expect(WorldEnv.autumnTreeUniform.value).toBe(0);
});
