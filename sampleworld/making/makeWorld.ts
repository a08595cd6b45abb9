import { cpSync, existsSync } from 'node:fs';
import { mkdir, mkdtemp, readdir, rename, rm, stat } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import type { WorldStep } from '../STEPS';
import { Program } from './Program';
import { takeStamp, writeStamp } from './stamp';

/** Begins the name of a folder that a world is made in. */
const ASIDE = 'world-';
/** Making one takes a minute: what is so much older was left by a start that was killed. */
const LEFTOVER_MS = 3_600_000;

/** Made aside and moved into place whole: a start that breaks off, or two at once, leave no half a world. */
export async function makeWorld(folder: string, steps: readonly WorldStep[]): Promise<void> {
  const programs = await Promise.all(steps.map((step) => named(step, Program.bundle(step.module))));
  // Taken now: what is edited while the lands are baked counts at the next start.
  const sources = programs.flatMap((program) => program.sources);
  const stamp = await takeStamp(steps, sources);

  const cache = join(dirname(folder), '.cache');
  await mkdir(cache, { recursive: true });
  await clearLeftovers(cache);
  const aside = await mkdtemp(join(cache, ASIDE));
  const made = join(aside, 'new');
  await mkdir(made);
  const kept = steps.map((step, i) => (step.readsOthers ? null : named(step, keep(step, programs[i], cache, aside))));
  // Whoever needs one hears of its failure.
  const allKept = Promise.allSettled(kept);
  try {
    for (const [i, step] of steps.entries()) {
      const part = await kept[i];
      if (part) cpSync(part, made, { recursive: true });
      else await named(step, programs[i].run(made));
    }
    await writeStamp(made, stamp);
    await rename(folder, join(aside, 'old')).catch(ignoreMissing);
    await rename(made, folder).catch(ignoreFilled);
  } finally {
    await allKept;
    await rm(aside, { recursive: true, force: true });
  }
}

/** Answers a folder with what a step has written, now or at an earlier time. */
async function keep(step: WorldStep, program: Program, cache: string, aside: string): Promise<string> {
  const name = `${step.name.replaceAll(' ', '-')}.`;
  const kept = join(cache, name + program.digest);
  if (existsSync(kept)) return kept;
  const fresh = join(aside, name + program.digest);
  await mkdir(fresh);
  await program.run(fresh);
  for (const old of await readdir(cache)) {
    // Another start may have been faster, and use it by now.
    const isOld = old.startsWith(name) && join(cache, old) !== kept;
    if (isOld) await rm(join(cache, old), { recursive: true, force: true });
  }
  await rename(fresh, kept).catch(ignoreFilled);
  return kept;
}

/** Lets a failure say whose it is. */
function named<T>(step: WorldStep, work: Promise<T>): Promise<T> {
  return work.catch((cause) => {
    throw new Error(`The sample world could not be made: ${step.name} failed.`, { cause });
  });
}

async function clearLeftovers(cache: string): Promise<void> {
  for (const name of await readdir(cache)) {
    if (!name.startsWith(ASIDE)) continue;
    const left = join(cache, name);
    const { mtimeMs } = await stat(left).catch(() => ({ mtimeMs: Date.now() }));
    if (Date.now() - mtimeMs > LEFTOVER_MS) await rm(left, { recursive: true, force: true });
  }
}

function ignoreMissing({ code }: NodeJS.ErrnoException): void {
  if (code !== 'ENOENT') throw new Error(`The old sample world could not be moved away (${code}).`);
}

/** Another start was faster. */
function ignoreFilled({ code }: NodeJS.ErrnoException): void {
  if (code !== 'ENOTEMPTY' && code !== 'EEXIST')
    throw new Error(`The sample world could not be put in place (${code}).`);
}
