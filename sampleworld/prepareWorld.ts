import { existsSync } from 'node:fs';
import { makeWorld } from './making/makeWorld';
import { isUpToDate } from './making/stamp';
import { STEPS } from './STEPS';

/**
 * Writes the sample world, unless it is there already and nothing has changed that it was made from. A step that fails
 * leaves an older world to play in.
 */
export async function prepareWorld(folder = 'world', steps = STEPS): Promise<void> {
  if (await isUpToDate(folder, steps)) return;
  // Beside the output, which may be meant for a program.
  console.error('Making the sample world…');
  try {
    await makeWorld(folder, steps);
  } catch (error) {
    if (!existsSync(folder)) throw error;
    console.error('The older sample world stays in use.', error);
  }
}
