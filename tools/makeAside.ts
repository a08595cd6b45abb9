import { mkdir, mkdtemp, readdir, rename, rm, stat } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';

/** Making a folder takes a minute at most: what is so much older was left by a start that was killed. */
const LEFTOVER_MS = 3_600_000;

/** Fills `made`. `aside` is room to work in, which is cleared afterwards; `cache` stays. */
type Write = (folders: { made: string; aside: string; cache: string }) => Promise<void>;

/**
 * Makes a folder aside and moves it into place whole: a start that breaks off, or two at once, leave no half of one, and
 * a running host keeps its files meanwhile.
 */
export async function makeAside(folder: string, write: Write): Promise<void> {
  const cache = join(dirname(folder), '.cache');
  const prefix = `${basename(folder)}-`;
  await mkdir(cache, { recursive: true });
  await clearLeftovers(cache, prefix);
  const aside = await mkdtemp(join(cache, prefix));
  try {
    const made = join(aside, 'new');
    await mkdir(made);
    await write({ made, aside, cache });
    await rename(folder, join(aside, 'old')).catch(ignoreMissing);
    await rename(made, folder).catch(ignoreFilled);
  } finally {
    await rm(aside, { recursive: true, force: true });
  }
}

async function clearLeftovers(cache: string, prefix: string): Promise<void> {
  for (const name of await readdir(cache)) {
    if (!name.startsWith(prefix)) continue;
    const left = join(cache, name);
    const { mtimeMs } = await stat(left).catch(() => ({ mtimeMs: Date.now() }));
    if (Date.now() - mtimeMs > LEFTOVER_MS) await rm(left, { recursive: true, force: true });
  }
}

function ignoreMissing(error: NodeJS.ErrnoException): void {
  if (error.code !== 'ENOENT') throw error;
}

/** Another start was faster. */
export function ignoreFilled(error: NodeJS.ErrnoException): void {
  if (error.code !== 'ENOTEMPTY' && error.code !== 'EEXIST') throw error;
}
