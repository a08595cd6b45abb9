import { fork } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { basename, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';

const WORKER = fileURLToPath(new URL('./writeApart.mjs', import.meta.url));
const HERE = fileURLToPath(new URL('.', import.meta.url));

let free = availableParallelism();
const waiting: (() => void)[] = [];

/**
 * Lets a module write its part of the world in a process of its own: long parts are made side by side. Its program is
 * left beside the folder.
 */
export async function apart(module: string, folder: string): Promise<void> {
  if (free > 0) free--;
  else await new Promise<void>((turn) => waiting.push(turn));
  try {
    const program = `${resolve(folder)}.mjs`;
    await bundle(module, program);
    await new Promise<void>((done, failed) => {
      const worker = fork(WORKER, [program, basename(module), resolve(folder)], {
        execArgv: [],
        stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
      });
      worker.once('error', failed);
      worker.once('exit', (code) => (code === 0 ? done() : failed(new Error(`${module} ended with ${code}.`))));
    });
  } finally {
    const next = waiting.shift();
    if (next) next();
    else free++;
  }
}

/** One plain program: the loader that runs the host's sources would slow each small function in it down. */
async function bundle(module: string, file: string): Promise<void> {
  const { rolldown } = await import('rolldown');
  const build = await rolldown({ input: `${HERE}${module}.ts`, platform: 'node' });
  await build.write({ file });
  await build.close();
}
