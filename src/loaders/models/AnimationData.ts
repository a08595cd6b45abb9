import type { BinaryReader } from '../../util/BinaryReader';
import { type SharedCache, sharedLoadOrGet } from '../../util/sharedLoad';
import { messageOf } from '../../util/text/messageOf';
import { noteDamage } from '../reading/damage';
import { insist } from '../transfer/insist';
import type { LoadOptions } from '../types';
import { CHANNEL_SIZE, CHANNEL_TYPE, frameValue, MotionChannel, neutralValue } from './MotionChannel';
import { readTextMotion } from './readTextMotion';

const HEADER_SIZE = 20;
const FOOTER_SIZE = 8;
const FOOTERS: Readonly<Record<string, number | undefined>> = { EQMO: 2, '3QMO': 3 };

const motions: SharedCache<AnimationData> = new Map();
const warned = new Set<string>();

/**
 * A motion: the poses of a skeleton, the way of an object or a camera, or the play of a mesh's vertices.
 *
 * Each file is fetched and read once for everybody, so users leave the record as it is. A file that can't be had or
 * read is answered with a motion in which nothing moves, and one warning; should a later try bring the file, it fills
 * that same record.
 */
export class AnimationData {
  static readonly CHANNEL_TYPE = CHANNEL_TYPE;
  static readonly CHANNEL_SIZE = CHANNEL_SIZE;
  static readonly Channel = MotionChannel;

  fps = 1;
  frameCount = 1;
  channels: MotionChannel[] = [];
  /** What happens in each frame: footfalls, blows; 0 for nothing. Empty where the file tells of none. */
  eventFrames: number[] = [];
  interpInterval = 500;

  /** Calls back within the call when the motion is there. The first caller's options are the load's. */
  static load(path: string, callback: (motion: AnimationData) => void, options?: LoadOptions): void {
    sharedLoadOrGet(motions, path, callback, null, (done) => {
      const motion = new AnimationData();
      const arrived = (read: AnimationData) => done(Object.assign(motion, read));
      const missed = (status: number | Error) => {
        warn(path, `load failed (HTTP ${status})`);
        done(motion);
      };
      insist<AnimationData>({ arrived, missed }, (answer, failed) => {
        const read = (file: BinaryReader) => {
          const sound = readMotion(file, path);
          if (sound) answer(sound);
          else failed(new Error(`${path} can't be read`));
        };
        TORVLoader.load(path, read, failed, options);
      });
    });
  }

  static _parse(file: BinaryReader, path: string): AnimationData {
    return readMotion(file, path) ?? new AnimationData();
  }
}

/** Nothing for a file whose motion can't be shown. */
function readMotion(file: BinaryReader, path: string): AnimationData | null {
  const motion = new AnimationData();
  let fault: string | undefined;
  try {
    const magic = file.readStrLen(7);
    if (magic === 'QMO0002') fault = readBinaryMotion(file, motion, path);
    else if (magic === 'version') fault = readTextMotion(file, motion);
    else fault = `unexpected magic header ${magic}`;
  } catch (error) {
    fault = `parse failed: ${messageOf(error)}`;
  }
  if (fault) {
    reportDamage(file, path, fault);
    return null;
  }
  return motion.frameCount === 0 ? new AnimationData() : motion;
}

/** Answers what is wrong with a file whose motion can't be shown. */
function readBinaryMotion(file: BinaryReader, motion: AnimationData, path: string): string | undefined {
  const { length } = file.buffer;
  file.seek(8);
  motion.fps = file.readUint32();
  motion.frameCount = file.readUint32();
  const channelCount = file.readUint32();
  if (HEADER_SIZE + 8 * channelCount > length) return 'channel table runs past the end of the file';

  let frameSize = 0;
  for (let i = 0; i < channelCount; i++) {
    const channel = new MotionChannel(file.readUint32(), file.readUint32());
    const size = CHANNEL_SIZE[channel.type];
    if (size === undefined) return `unknown channel type ${channel.type}`;
    frameSize += size;
    motion.channels.push(channel);
  }
  if (motion.fps === 0 && motion.frameCount > 0) return 'no frames per second';

  if (frameSize > 0) {
    const present = Math.floor((length - file.tell()) / frameSize);
    if (present < motion.frameCount) {
      reportDamage(file, path, `truncated: ${motion.frameCount} frames declared, ${present} present`);
      motion.frameCount = present;
    }
    let isSound = true;
    const next = () => {
      const number = file.readFloat();
      isSound &&= Number.isFinite(number);
      return number;
    };
    for (let frame = 0; frame < motion.frameCount; frame++) {
      for (const { type, frames } of motion.channels) {
        isSound = true;
        const value = frameValue(type, next);
        if (value === undefined) continue;
        if (!isSound) reportDamage(file, path, 'some frames have no value');
        frames.push(isSound ? value : (frames.at(-1) ?? neutralValue(type)));
      }
    }
  }
  if (motion.frameCount > 0) readExtension(file, motion);
  return undefined;
}

/** Event codes and the interpolation interval, which a footer points at. */
function readExtension(file: BinaryReader, motion: AnimationData): void {
  const footer = file.buffer.length - FOOTER_SIZE;
  if (footer < 4) return;
  file.seek(footer);
  const offset = file.readUint32();
  const version = FOOTERS[file.readStrLen(4)];
  if (!version || offset + 2 > file.buffer.length) return;

  file.seek(offset);
  const declared = file.readUint16();
  if (declared !== motion.frameCount) {
    console.warn('Encountered extended QMO with an inconsistent frame count.');
  }
  const count = Math.min(declared, Math.floor((footer - file.tell()) / 2));
  for (let i = 0; i < count; i++) motion.eventFrames.push(file.readInt16());
  if (version === 3 && file.tell() + 4 <= footer) motion.interpInterval = file.readInt32();
}

function reportDamage(file: BinaryReader, path: string, fault: string): void {
  noteDamage(file, fault);
  warn(path, fault);
}

function warn(path: string, message: string): void {
  if (warned.has(path)) return;
  warned.add(path);
  console.warn(`QMO: ${message} (${path})`);
}

declare global {
  var AnimationData: typeof import('./AnimationData').AnimationData;
}
globalThis.AnimationData = AnimationData;
