/*
 * Checks how motions are read from binary and text files, and how loading shares, retries and
 * later fills them. The parsing tests hand bytes straight to `_parse`; the loading tests go
 * through a fake loader that answers on `deliver`. The motion cache and the set of paths already
 * warned about outlive each test, so every case needs a path of its own, or it would meet an
 * earlier record or miss its warning.
 */
import * as THREE from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import { ByteWriter } from '#sampleworld/formats/ByteWriter';
import { encodeMotion } from '#sampleworld/formats/models/encodeMotion';
import { BinaryReader } from '../../util/BinaryReader';
import { serveFiles } from '../testing/serveFiles';
import { insistAnew } from '../transfer/insist';
import { AnimationData } from './AnimationData';
import { CHANNEL_TYPE, MotionChannel } from './MotionChannel';

/**
 * The defaults are one frame, 1 fps and no channels; this is what an unreadable file amounts to.
 */
const INERT = new AnimationData();
const warn = vi.spyOn(console, 'warn').mockReturnValue();
beforeEach(() => void warn.mockClear());

const scales = Object.assign(new MotionChannel(CHANNEL_TYPE.Scale, 0), {
  frames: [1, 2, 3, 4].map((size) => new THREE.Vector3(size, size, size)),
});
const sound = { fps: 10, frameCount: 4, channels: [scales] };
/**
 * `slice` copies the bytes into a buffer of exactly their length; the buffer behind a view could
 * be larger, and the parser measures truncation by length.
 */
const read = (bytes: Uint8Array, path: string) => AnimationData._parse(new BinaryReader(bytes.slice().buffer), path);
const text = (...lines: string[]) => new ByteWriter().text(lines.join('\n')).toBytes();

// The cut table ends at byte 24, while a 20-byte header and one 8-byte channel entry need 28. The
// magic is read as seven characters, hence "DDS 123".
test.each([
  ['an unknown channel', encodeMotion({ ...sound, channels: [new MotionChannel(3, 0)] }), 'unknown channel type 3'],
  ['no frame rate', encodeMotion({ ...sound, fps: 0 }), 'no frames per second'],
  ['a cut channel table', encodeMotion(sound).slice(0, 24), 'channel table runs past the end of the file'],
  ['another kind of file', text('DDS 12345'), 'unexpected magic header DDS 123'],
  ['a text without header', text('version 1', 'num_frames 3'), 'text QMO is missing its header'],
  [
    'a text that claims to be endless',
    text('version 1', 'frame_per_second 1', 'num_frames 4000000000', 'channeltype_0 2'),
    'too short for 4000000000 frames',
  ],
])('%s gives a motion in which nothing moves, and one warning', (name, file, message) => {
  expect(read(file, name)).toEqual(INERT);
  // The second read fails as well but stays silent, as a path is warned about once.
  read(file, name);
  expect(warn.mock.calls).toEqual([[`QMO: ${message} (${name})`]]);
});

test('a cut motion keeps the frames that are there', () => {
  // The missing six bytes reach into the third frame. Only whole frames count, so it is dropped
  // with the fourth and frameCount falls to 2.
  const { frameCount, channels } = read(encodeMotion(sound).slice(0, -6), 'cut');
  expect([frameCount, channels[0].frames.length]).toEqual([2, 2]);
  expect(warn.mock.calls).toEqual([['QMO: truncated: 4 frames declared, 2 present (cut)']]);
});

test('a text repeats the frame before a missing one, and starts from a neutral pose', () => {
  const motion = read(
    text(
      'version 1',
      'frame_per_second 30',
      'num_frames 4',
      'frame_0_channel_2_rot 0 1 0 0',
      'channeltype_2 4',
      'referid_2 7',
      'frame_001_channel_2_rot 0 1 0 0',
      'frame_3_channel_2_rot 0 0 0 1',
      'channeltype_1 2',
    ),
    'text',
  );
  // The text puts w first: "0 1 0 0" is w = 0, x = 1, while the constructor takes x, y, z, w.
  const turned = new THREE.Quaternion(1, 0, 0, 0);
  // Channel 1 comes first although it is declared last, and has index 0 for want of a referid
  // line.
  expect(motion.channels.map(({ type, index }) => [type, index])).toEqual([
    [CHANNEL_TYPE.Position, 0],
    [CHANNEL_TYPE.Rotation, 7],
  ]);
  // The line for frame 0 stands before its channel is declared and has no effect, so that frame is
  // neutral. Frame 2 has no line and repeats frame 1.
  expect(motion.channels[1].frames).toEqual([new THREE.Quaternion(), turned, turned, new THREE.Quaternion(0, 0, 1, 0)]);
});

test('one download serves everybody, and a missing file is asked for once', () => {
  const loader = serveFiles({ 'A/B.QMO': encodeMotion(sound) });
  const got: AnimationData[] = [];
  const keep = (motion: AnimationData) => void got.push(motion);
  // The first caller throws, which must cost one logged error and not the answer of those waiting
  // behind it.
  AnimationData.load('A/B.QMO', () => {
    throw new Error('a broken user');
  });
  AnimationData.load('A\\B.QMO', keep);
  expect(got).toEqual([]);
  const error = vi.spyOn(console, 'error').mockReturnValue();
  loader.deliver();
  expect(error).toHaveBeenCalledOnce();
  // This spelling leads to the same record, by now loaded, so `keep` is called at once without
  // another delivery.
  AnimationData.load('A//B.QMO', keep);
  expect(got[0].frameCount).toBe(4);
  expect(got[1]).toBe(got[0]);

  AnimationData.load('GONE.QMO', keep);
  loader.deliver();
  AnimationData.load('GONE.QMO', keep);
  expect(got.slice(2)).toEqual([INERT, INERT]);
  expect(loader.asked).toEqual(['A/B.QMO', 'GONE.QMO']);
  expect(warn.mock.calls).toEqual([['QMO: load failed (HTTP 404) (GONE.QMO)']]);
});

test('a motion that came damaged is fetched anew, and fills the same record; a third time is the last', () => {
  vi.useFakeTimers();
  const files = { 'TORN.QMO': text('DDS 12345'), 'BAD.QMO': text('DDS 12345') };
  const loader = serveFiles(files);
  const keep = vi.fn();
  for (const path of Object.keys(files)) AnimationData.load(path, keep);
  loader.deliver();
  expect(keep.mock.calls).toEqual([[INERT], [INERT]]);

  files['TORN.QMO'] = encodeMotion(sound);
  // Each round fires the waiting retries and then answers them, until no timer is left.
  for (; vi.getTimerCount() > 0; loader.deliver()) vi.runAllTimers();
  vi.useRealTimers();
  // The mock holds references to the records, not copies, so the first call now shows the 4 frames
  // filled in later; BAD keeps the default of 1.
  expect(keep.mock.calls.map(([{ frameCount }]) => frameCount)).toEqual([4, 1]);
  expect(loader.asked.filter((path) => path === 'BAD.QMO')).toHaveLength(3);
});

test('a motion whose host stays away for long stands still, and comes to life with the next session', () => {
  vi.useFakeTimers();
  const files: Record<string, Uint8Array | number> = { 'LATE.QMO': 0 };
  const loader = serveFiles(files);
  const keep = vi.fn();
  AnimationData.load('LATE.QMO', keep);
  // The first delivery has to come before the timers are counted, since a retry is only planned
  // after a failure.
  for (loader.deliver(); vi.getTimerCount() > 0; loader.deliver()) vi.runAllTimers();
  vi.useRealTimers();
  expect(keep).toHaveBeenCalledExactlyOnceWith(INERT);

  files['LATE.QMO'] = encodeMotion(sound);
  insistAnew();
  loader.deliver();
  // Still the one call from before: its record was filled in place, and `keep` was not called
  // again.
  expect(keep).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ frameCount: 4 }));
});
