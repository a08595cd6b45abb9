import { encodeWave } from '../formats/encodeWave';
import { writeFiles } from '../writeFiles';
import { soundPath } from './paths';
import { RECIPES } from './RECIPES';
import { peak, RATE, shape } from './synth';

/** Below it nobody hears a sound, but it would hold its place among those that may play at once. */
const UNHEARD = 0.002;

/** Writes the sounds of windows, fights, creatures, things, steps and places. */
export async function writeSounds(folder: string): Promise<void> {
  const files = new Map<string, Uint8Array>();
  for (const [name, [height, make]] of Object.entries(RECIPES)) {
    const sound = peak(make(), height);
    const heard = () =>
      shape(
        sound.slice(
          0,
          sound.findLastIndex((sample) => Math.abs(sample) > UNHEARD),
        ),
        1,
      );
    // The sounds of places go round, and have no ends.
    files.set(soundPath(name), encodeWave(name.startsWith('PLACE/') ? sound : heard(), RATE));
  }
  await writeFiles(folder, files);
}
