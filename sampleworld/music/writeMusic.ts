import { createMp3Encoder } from 'wasm-media-encoders';
import { musicPath } from '../sounds/paths';
import { RATE } from '../sounds/synth';
import { writeFiles } from '../writeFiles';
import { perform } from './perform';
import { TUNES } from './TUNES';

/** Writes each land's music for the day and the night, as MP3: the one small format that every browser streams. */
export async function writeMusic(folder: string): Promise<void> {
  const encoder = await createMp3Encoder();
  const files = new Map<string, Uint8Array>();
  for (const [name, tune] of Object.entries(TUNES)) {
    for (const time of tune.night ? (['day', 'night'] as const) : (['day'] as const)) {
      encoder.configure({ sampleRate: RATE, channels: 2, bitrate: 64 });
      // The encoder writes each answer into the same memory.
      const body = encoder.encode(perform(tune, time)).slice();
      files.set(musicPath(name, time), Buffer.concat([body, encoder.finalize()]));
    }
  }
  await writeFiles(folder, files);
}
