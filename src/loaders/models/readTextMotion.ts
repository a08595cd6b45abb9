/*
 * Parses a motion stored as lines of a key, a space and a value, and fills the caller's object in
 * place. Type lines create channels in a map by number; index and frame lines then look their
 * channel up there, so they have no effect before its type line. After the last line the channels
 * are sorted by number, the header is checked and missing frames are filled. Problems come back as
 * a text, not as an exception.
 */
import type { BinaryReader } from '../../util/BinaryReader';
import type { AnimationData } from './AnimationData';
import { frameValue, MotionChannel, neutralValue } from './MotionChannel';

/** Repeated values that a file may stand for with each of its bytes: a damaged frame count must not fill the memory. */
const VALUES_FOR_EACH_BYTE = 16;

const CHANNEL_KEY = /^(channeltype|referid)_(\d+)$/;
const FRAME_KEY = /^frame_(\d+)_channel_(\d+)_/;

/** Fills a motion from the text form of its file; answers what is wrong with a file that holds none. */
export function readTextMotion(file: BinaryReader, motion: AnimationData): string | undefined {
  // This encoding gives one character for each byte, so the text's length below is also the file's
  // size.
  const text = new TextDecoder('windows-1252').decode(file.buffer);
  const channels = new Map<number, MotionChannel>();
  motion.fps = 0;
  motion.frameCount = 0;
  for (const rawLine of text.split('\n')) {
    const line = rawLine.trim();
    const space = line.indexOf(' ');
    if (space > 0) readLine(line.slice(0, space), line.slice(space + 1).trim());
  }
  motion.channels = [...channels].sort(([a], [b]) => a - b).map(([, channel]) => channel);
  const { fps, frameCount } = motion;
  // Written as a negation so that NaN from an unreadable number fails too.
  if (!(fps > 0 && frameCount > 0 && channels.size > 0)) return 'text QMO is missing its header';
  // With 100 bytes and 2 channels, up to 800 frames pass: 1600 values.
  if (frameCount * channels.size > VALUES_FOR_EACH_BYTE * text.length) return `too short for ${frameCount} frames`;
  for (const channel of motion.channels) fillGaps(channel, frameCount);
  return undefined;

  function readLine(key: string, value: string): void {
    if (key === 'frame_per_second') {
      motion.fps = Number.parseInt(value, 10);
    } else if (key === 'num_frames') {
      motion.frameCount = Number.parseInt(value, 10);
    } else if (key.startsWith('frame_')) {
      const [, frame, number] = FRAME_KEY.exec(key) ?? [];
      const channel = number && channels.get(Number(number));
      if (channel) readFrame(channel, Number(frame), value);
    } else {
      const [, field, number] = CHANNEL_KEY.exec(key) ?? [];
      const channel = number && channels.get(Number(number));
      // A repeated type line starts the channel anew, without the frames read so far.
      if (field === 'channeltype') channels.set(Number(number), new MotionChannel(Number.parseInt(value, 10), 0));
      else if (channel) channel.index = Number.parseInt(value, 10);
    }
  }
}

function readFrame(channel: MotionChannel, frame: number, value: string): void {
  const numbers = value.split(/\s+/);
  let at = 0;
  // Each call takes the next number; a missing or unreadable one counts as 0.
  const frameRead = frameValue(channel.type, () => Number.parseFloat(numbers[at++]) || 0);
  if (frameRead !== undefined) channel.frames[frame] = frameRead;
}

/** A missing frame shows the one before it. */
function fillGaps({ type, frames }: MotionChannel, frameCount: number): void {
  let last = neutralValue(type);
  for (let i = 0; i < frameCount; i++) last = frames[i] ??= last;
  frames.length = frameCount;
}
