import { cpSync, existsSync } from 'node:fs';
import { mkdir, readdir, rename, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { ignoreFilled, makeAside } from '../../tools/makeAside';
import type { WorldStep } from '../STEPS';
import { Program } from './Program';
import { takeStamp, writeStamp } from './stamp';

/** Runs the steps, side by side where they can, and puts their world in the folder's place. */
export async function makeWorld(folder: string, steps: readonly WorldStep[]): Promise<void> {
  const programs = await Promise.all(steps.map((step) => named(step, Program.bundle(step.module))));
  // Taken now: what is edited while the lands are baked counts at the next start.
  const sources = programs.flatMap((program) => program.sources);
  const stamp = await takeStamp(steps, sources);

  await makeAside(folder, async ({ made, aside, cache }) => {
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
    } finally {
      await allKept;
    }
  });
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
