import { createMp3Encoder } from 'wasm-media-encoders';
import { musicPath } from '../sounds/paths';
import { RATE } from '../sounds/synth';
import { writeFiles } from '../writeFiles';
import { perform } from './perform';
import { TUNES } from './TUNES';

/**
 * Writes each land's music for one time of day, as MP3: the one small format that every browser streams. Day and night
 * are steps of their own, since together they would take longer than any land.
 */
export async function recordTunes(folder: string, time: 'day' | 'night'): Promise<void> {
  const encoder = await createMp3Encoder();
  const files = new Map<string, Uint8Array>();
  for (const [name, tune] of Object.entries(TUNES)) {
    if (time === 'night' && !tune.night) continue;
    encoder.configure({ sampleRate: RATE, channels: 2, bitrate: 64 });
    // The encoder writes each answer into the same memory.
    const body = encoder.encode(perform(tune, time)).slice();
    files.set(musicPath(name, time), Buffer.concat([body, encoder.finalize()]));
  }
  await writeFiles(folder, files);
}
