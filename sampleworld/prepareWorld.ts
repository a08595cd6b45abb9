import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { cp, mkdir, mkdtemp, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { STEPS, type WorldStep } from './STEPS';

/** What the world is made from: when one of these files changes, it is made again. */
const SOURCES = [
  'sampleworld',
  'src/constants',
  'src/datamanagers/dataPaths.ts',
  'src/loaders/columns.ts',
  'src/maps/const.ts',
];
const STAMP = '.stamp';
/** Begins the name of a folder that a world is made in. */
const ASIDE = 'world-';
/** Making one takes a minute: what is so much older was left by a start that was killed. */
const LEFTOVER_MS = 3_600_000;

/**
 * Writes the sample world, unless it is there already and its generator hasn't changed. A generator that fails leaves
 * an older world to play in.
 */
export async function prepareWorld(folder = 'world', sources = SOURCES, steps = STEPS): Promise<void> {
  const stamp = await digest(sources);
  const known = await readFile(join(folder, STAMP), 'utf8').catch(() => undefined);
  if (known === stamp) return;
  // Beside the output, which may be meant for a program.
  console.error('Making the sample world…');
  try {
    await make(folder, stamp, steps);
  } catch (error) {
    if (known === undefined) throw error;
    console.error('The older sample world stays in use.', error);
  }
}

async function make(folder: string, stamp: string, steps: WorldStep[]): Promise<void> {
  // Made aside and moved into place whole: a start that breaks off, or two at once, leave no half a world.
  const cache = join(dirname(folder), '.cache');
  await mkdir(cache, { recursive: true });
  await clearLeftovers(cache);
  const aside = await mkdtemp(join(cache, ASIDE));
  const made = join(aside, 'new');
  await mkdir(made);
  const kept = new Map(steps.map((step) => [step, step.sources && keep(step, step.sources, cache, aside)]));
  // Whoever needs one hears of its failure.
  const allKept = Promise.allSettled(kept.values());
  try {
    for (const step of steps) {
      try {
        const folder = await kept.get(step);
        if (folder) await cp(folder, made, { recursive: true });
        else await step.write(made);
      } catch (cause) {
        throw new Error(`The sample world could not be made: ${step.name} failed.`, { cause });
      }
    }
    await writeFile(join(made, STAMP), stamp);
    await rename(folder, join(aside, 'old')).catch(ignoreMissing);
    await rename(made, folder).catch(ignoreFilled);
  } finally {
    await allKept;
    await rm(aside, { recursive: true, force: true });
  }
}

/** Answers a folder with what a step has written, now or at an earlier time. */
async function keep(step: WorldStep, sources: readonly string[], cache: string, aside: string): Promise<string> {
  const name = `${step.name.replaceAll(' ', '-')}.`;
  const kept = join(cache, name + (await digest(sources)));
  if (existsSync(kept)) return kept;
  const fresh = join(aside, name);
  await mkdir(fresh);
  await step.write(fresh);
  for (const old of await readdir(cache)) {
    // Another start may have been faster, and use it by now.
    const isOld = old.startsWith(name) && join(cache, old) !== kept;
    if (isOld) await rm(join(cache, old), { recursive: true, force: true });
  }
  await rename(fresh, kept).catch(ignoreFilled);
  return kept;
}

async function clearLeftovers(cache: string): Promise<void> {
  for (const name of await readdir(cache)) {
    if (!name.startsWith(ASIDE)) continue;
    const left = join(cache, name);
    const { mtimeMs } = await stat(left).catch(() => ({ mtimeMs: Date.now() }));
    if (Date.now() - mtimeMs > LEFTOVER_MS) await rm(left, { recursive: true, force: true });
  }
}

async function digest(sources: readonly string[]): Promise<string> {
  const hash = createHash('sha1');
  for (const source of sources) {
    for (const file of await filesOf(source)) {
      if (!file.endsWith('.test.ts')) hash.update(file).update(await readFile(file));
    }
  }
  return hash.digest('hex');
}

async function filesOf(source: string): Promise<string[]> {
  const entries = await readdir(source, { recursive: true, withFileTypes: true }).catch(() => undefined);
  if (!entries)
    return readFile(source).then(
      () => [source],
      () => [],
    );
  return entries
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name))
    .sort();
}

function ignoreMissing({ code }: NodeJS.ErrnoException): void {
  if (code !== 'ENOENT') throw new Error(`The old sample world could not be moved away (${code}).`);
}

/** Another start was faster. */
function ignoreFilled({ code }: NodeJS.ErrnoException): void {
  if (code !== 'ENOTEMPTY' && code !== 'EEXIST')
    throw new Error(`The sample world could not be put in place (${code}).`);
}
