/*
 * Checks the effect and particle loaders against small files built in memory, and the quaternion
 * helper against a half turn. Requests wait until `deliver` is called, so several loads can be
 * queued before an answer arrives.
 */
import { expect, test, vi } from 'vitest';
import { ByteWriter } from '#sampleworld/formats/ByteWriter';
import { serveFiles } from '../testing/serveFiles';
import { EffectData, quaternionRotationYawPitchRoll } from './EffectData';
import { ParticleSystemData } from './ParticleSystemData';

const effect = (sound: number) => new ByteWriter().u32Str('').u32(sound).u32Str('').u32(0, 0, 0).toBytes();
/**
 * One emitter with one event. The 136 zeros fill its fields from name to blendOp, with both
 * strings empty; the last 17 are the event's time (8), its blended flag (1) and a range of two
 * floats (8).
 */
const emitter = (eventType: number) => new ByteWriter().u32(1).zeros(136).u32(1, eventType).zeros(17).toBytes();

test('only the low byte of the sound word counts, and one file serves everybody', async () => {
  const files = serveFiles({ 'QUIET.EFT': effect(0x100), 'LOUD.EFT': effect(1) });
  const sounds: boolean[] = [];
  for (const path of ['QUIET.EFT', 'LOUD.EFT', 'LOUD.EFT']) {
    EffectData.load(path, ({ soundEnabled }) => void sounds.push(soundEnabled));
  }
  files.deliver();
  expect(sounds).toEqual([false, true, true]);
  expect(files.asked).toEqual(['QUIET.EFT', 'LOUD.EFT']);
});

test('an unknown event is named, and its file is read again when somebody asks', () => {
  // Event types end at 13, so 14 is the first without a reader.
  const files = serveFiles({ 'A.PTL': emitter(14) });
  const loaded = vi.fn();
  for (let i = 0; i < 2; i++) {
    ParticleSystemData.load('A.PTL', loaded);
    // The second round throws again only because the failed parse left nothing in the cache.
    expect(() => files.deliver()).toThrow('Unexpected event type 14 in A.PTL');
  }
  expect(loaded).not.toHaveBeenCalled();
});

test('yaw comes last and turns about the upright axis of the files', () => {
  const { x, y, z, w } = quaternionRotationYawPitchRoll(Math.PI, 0, 0);
  // Half of the angle goes into the quaternion: sin(π/2) = 1 for y and cos(π/2) for w, which
  // floating point leaves just off 0, hence the rounding.
  expect([x, y, z, w].map((part) => Math.round(part * 1e6) / 1e6)).toEqual([0, 1, 0, 0]);
});
