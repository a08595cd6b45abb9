/*
 * Plays whole effects from encoded files, through the real loading and the real AnimationHandler,
 * with served files and a recorded sound in place of the network and the speaker. `load` hands the
 * files over in rounds, since an effect's file has to arrive before its parts can be asked for.
 * `play` then steps the time in tenths of a second and notes the frames in which the effect
 * finished. The tests cover repeated play, stopping, missing parts, replacing an incomplete effect
 * and disposal at any stage of loading.
 */
import * as THREE from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import { encodeEffect } from '#sampleworld/formats/effects/encodeEffect';
import { encodeParticles } from '#sampleworld/formats/effects/encodeParticles';
import { encodeMesh } from '#sampleworld/formats/models/encodeMesh';
import { encodeMotion } from '#sampleworld/formats/models/encodeMotion';
import { CHANNEL_TYPE, MotionChannel } from '../loaders/models/MotionChannel';
import { serveFiles } from '../loaders/testing/serveFiles';
import { AnimationHandler } from '../platform/scene/AnimationHandler';
import type { Effect } from './Effect';
import './EffectManager';
import { keepEffect } from './keepEffect';
import { effectRecord, emitterRecord, just, meshEntry, particleEntry, stubEffectServices } from './testing/effectFiles';

const triangle = { vertices: [0, 0, 0, 1, 0, 0, 0, 1, 0], faces: [0, 1, 2], uv: [[0, 0, 1, 0, 0, 1]] };

/** A motion of one second: the node, or the first vertex, goes a metre along x. */
function way(): Uint8Array {
  // Eleven frames have ten steps between them, so at 10 frames a second x goes from 0 to 1 in one
  // second.
  const channel = new MotionChannel(CHANNEL_TYPE.Position, 0);
  for (let i = 0; i <= 10; i++) channel.frames.push(new THREE.Vector3(i / 10, 0, 0));
  return encodeMotion({ fps: 10, frameCount: 11, channels: [channel] });
}

const carried = (loopCount: number) => ({ enabled: true, path: 'WAY.QMO', loopCount, index: 0 });
/**
 * A loop count of 0 makes an emitter go on without end, as ENDLESS.PTL does; with 1 it stops after
 * its two particles.
 */
const sparks = (loopCount: number) =>
  emitterRecord({ emitRate: just(10), particleCount: 2, lifeTime: just(0.96), loopCount });

let files: ReturnType<typeof serveFiles>;
let sounds: string[];

beforeEach(() => {
  stubEffectServices();
  sounds = [];
  vi.stubGlobal('SoundManager', {
    attachLoop(_object: THREE.Object3D, path: string) {
      sounds.push(`start ${path}`);
      return { stop: () => sounds.push('stop') };
    },
  });
  files = serveFiles({
    'SPARKS.PTL': encodeParticles({ emitters: [sparks(1)] }),
    'ENDLESS.PTL': encodeParticles({ emitters: [sparks(0)] }),
    'LEAF.QMS': encodeMesh(triangle),
    'WAY.QMO': way(),
    'LOUD.EFT': encodeEffect(
      effectRecord({
        soundEnabled: true,
        soundPath: 'HUM.OGG',
        particles: [particleEntry('SPARKS.PTL', { delay: 500 })],
        animations: [meshEntry('LEAF.QMS', { animationPath: 'WAY.QMO', loopCount: 2, animation: carried(1) })],
      }),
    ),
    'PATH.EFT': encodeEffect(effectRecord({ particles: [particleEntry('ENDLESS.PTL', { animation: carried(1) })] })),
    'TORN.EFT': encodeEffect(
      effectRecord({
        particles: [particleEntry('NONE.PTL'), particleEntry('SPARKS.PTL', { linkRoot: false })],
        animations: [meshEntry('NONE.QMS'), meshEntry('LEAF.QMS', { animationPath: 'NONE.QMO' })],
      }),
    ),
    'EMPTY.EFT': encodeEffect(effectRecord({})),
    'GONE.EFT': encodeEffect(
      effectRecord({ soundEnabled: true, soundPath: 'HUM.OGG', particles: [particleEntry('NONE.PTL')] }),
    ),
  });
});

/** Answers what the callback got once every file has arrived. */
async function load(path: string, meanwhile = (_effect: Effect) => {}): Promise<Effect | null> {
  const callback = vi.fn<(effect: Effect | null) => void>();
  // Row 1 holds the path under test, and the other row is empty.
  const table = { rowCount: 2, item: (row: number) => (row === 1 ? path : '') };
  vi.stubGlobal('GDM', { get: (_name: string, use: (value: object) => void) => use(table) });
  const effect = EffectManager.loadEffectByIdx(1, callback);
  // Each round may bring files whose content asks for more. The await lets promise callbacks run
  // before the next round.
  for (let i = 0; i < 4; i++) {
    meanwhile(effect);
    files.deliver();
    await Promise.resolve();
  }
  // One answer is due even when files are missing, and it must not come twice.
  expect(callback).toHaveBeenCalledOnce();
  return callback.mock.calls[0][0];
}

/** Plays frames of a tenth of a second, and answers in which of them the effect finished. */
function play(effect: Effect, frames: number): number[] {
  const finished: number[] = [];
  // Still 0 while `play` itself runs, so a finish within that call would show up as frame 0.
  let frame = 0;
  effect.on('finish', () => finished.push(frame));
  effect.play();
  for (frame = 1; frame <= frames; frame++) AnimationHandler.update(0.1);
  // Without this the next run on the same effect would also write into this run's list. It drops
  // the listeners a test added itself as well.
  effect.clearEventListeners();
  return finished;
}

test('an effect plays its parts and its sound to the end, as often as it is asked to', async () => {
  const effect = (await load('LOUD.EFT'))!;
  const [part] = effect.particleEffects;
  const [leaf] = effect.animations;
  for (let run = 0; run < 2; run++) {
    // The motion of the leaf's vertices goes on for two passes, and is the last to end.
    const [end, ...more] = play(effect, 40);
    // Two passes of one second take twenty frames, and the finish follows soon after, once.
    expect([end > 20 && end < 25, more, effect.isPlaying]).toEqual([true, [], false]);
    // Taking the entries out leaves the list empty for the second run.
    expect(sounds.splice(0)).toEqual(['start HUM.OGG', 'stop']);
    // The count is 2 after each run and not 4 after the second, so playing again starts the
    // emitter afresh.
    expect([part.emitters[0].totalParticleLives, leaf.rootObj.position.x > 0.8]).toEqual([2, true]);
  }

  effect.play();
  // A second call while it plays must not start the sound again: the check below finds a single
  // start.
  effect.play();
  AnimationHandler.update(0.4);
  // The particles have a delay of 500 milliseconds, so after 0.4 seconds none is there yet.
  expect(part.emitters[0].particles).toHaveLength(0);
  effect.stop();
  AnimationHandler.update(1);
  // Stopped before the delay was over, the emitter never gets to its first particle, even after
  // another second.
  expect([part.emitters[0].totalParticleLives, sounds]).toEqual([0, ['start HUM.OGG', 'stop']]);
});

test('particles that ride on a path end with it only where their owner says so', async () => {
  const effect = (await load('PATH.EFT'))!;
  // The path is over after one second, but the emitter is endless, so by default no finish comes
  // in four.
  expect(play(effect, 40)).toEqual([]);
  expect(effect.particleEffects[0].rootObj.position.x).toBeGreaterThan(0.8);
  effect.stop();
  // Now the end of the path also ends the emitter, so the finish comes soon after the tenth frame
  // and leaves no particle behind.
  effect.endParticlesWithPath = true;
  const [end] = play(effect, 40);
  expect([end > 9 && end < 14, effect.particleEffects[0].emitters[0].particles]).toEqual([true, []]);
});

test('what is missing costs only itself, one line, and keeps nobody waiting', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const torn = (await load('TORN.EFT'))!;
  const { STOPPED, READY_TO_PLAY } = (torn.constructor as typeof Effect).STATE;
  // A part without its own file is stopped, so nobody waits for it. The mesh that lacks only its
  // motion is still ready to play.
  expect([...torn.particleEffects, ...torn.animations].map(({ state }) => state)).toEqual([
    STOPPED,
    READY_TO_PLAY,
    STOPPED,
    READY_TO_PLAY,
  ]);
  // Of the four parts, the one with `linkRoot` off hangs under the second root.
  expect([torn.rootObj.children.length, torn.rootObj2.children.length]).toEqual([3, 1]);
  // The loader, a stand-in here, has its own line for each of the others.
  expect(warn.mock.calls.flat()).toEqual([expect.stringContaining('NONE.QMO')]);
  torn.dispose();

  expect(await load('NONE.EFT')).toBeNull();
  expect(await load('')).toBeNull();
  // With no part to wait for, the effect finishes in its first frame.
  expect(play((await load('EMPTY.EFT'))!, 3)).toEqual([1]);

  // A glow's owner lets it glow for ever.
  const glow = (await load('GONE.EFT'))!;
  // Playing again from within the finish is allowed: it ends once in each frame and doesn't loop
  // inside one. The sound stays silent, as there is nothing to see with it.
  glow.on('finish', () => glow.play());
  expect([play(glow, 3), sounds]).toEqual([[1, 2, 3], []]);
  glow.dispose();
  // With the setting off, even an effect whose files are all there is answered with null.
  vi.stubGlobal('Settings', { get: () => false });
  expect(await load('LOUD.EFT')).toBeNull();
  warn.mockRestore();
});

test('a lasting effect that came without a part gives way to the whole, while its land is there', async () => {
  vi.useFakeTimers();
  const effects = encodeEffect(effectRecord({ particles: ['LATE.PTL', 'ENDLESS.PTL'].map((it) => particleEntry(it)) }));
  const served = { 'SMOKE.EFT': effects, 'ENDLESS.PTL': encodeParticles({ emitters: [sparks(0)] }), 'LATE.PTL': 503 };
  // The number stands for a failed request with that status, which can succeed later, unlike a
  // file that isn't there.
  files = serveFiles(served);
  const shown: Effect[][] = [[], []];
  const lands = [true, true];
  const arrive = async () => {
    for (let i = 0; i < 4; i++) {
      files.deliver();
      await Promise.resolve();
    }
  };
  // Two owners ask for the same effect, each with its own list and its own word on whether its
  // land still exists.
  shown.forEach((list, land) => {
    const show = (effect: Effect) => void list.push(effect);
    keepEffect(
      (answer) => EffectManager.loadEffect('SMOKE.EFT', answer),
      () => lands[land],
      show,
    );
  });
  await arrive();
  // The second land goes while the new try is still waiting for its timer.
  lands[1] = false;
  // Changes the very object that was given to `serveFiles`, so the next request finds the file.
  Object.assign(served, { 'LATE.PTL': served['ENDLESS.PTL'] });
  vi.runAllTimers();
  vi.useRealTimers();
  await arrive();
  const emitters = (effect: Effect) => effect.particleEffects.map((part) => part.emitters.length);
  // The numbers are emitters in each part. The first land gets the incomplete effect and then the
  // whole one, the second keeps just the first.
  expect(shown.map((list) => list.map(emitters))).toEqual([
    [
      [0, 1],
      [1, 1],
    ],
    [[0, 1]],
  ]);
  // The incomplete effect is disposed of when the whole one takes its place.
  expect(shown[0].map(({ isDisposed }) => isDisposed)).toEqual([true, false]);
});

test('an effect that is disposed of at any moment stays so', async () => {
  // One moment for each of the four rounds in `load`: before the effect's file has come, and then
  // at later stages of its parts.
  for (let moment = 0; moment < 4; moment++) {
    let step = 0;
    let effect: Effect | undefined;
    const loaded = await load('LOUD.EFT', (it) => {
      effect = it;
      if (step++ === moment) it.dispose();
    });
    // Disposing a second time must do no harm, and there may be no effect here at all.
    loaded?.dispose();
    // The effect returned by the request is played although it is disposed of; it must neither
    // start nor make a sound.
    effect!.play();
    AnimationHandler.update(1);
    expect([effect!.isPlaying, sounds]).toEqual([false, []]);
  }
});
