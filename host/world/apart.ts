import { fork } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { resolve } from 'node:path';
import { fileURLToPath } from 'node:url';

const WORKER = fileURLToPath(new URL('./writeApart.ts', import.meta.url));
const ROOT = fileURLToPath(new URL('../..', import.meta.url));

let free = availableParallelism();
const waiting: (() => void)[] = [];

/** Lets a module write its part of the world in a process of its own: long parts are made side by side. */
export async function apart(module: string, folder: string): Promise<void> {
  if (free > 0) free--;
  else await new Promise<void>((turn) => waiting.push(turn));
  try {
    await new Promise<void>((done, failed) => {
      const worker = fork(WORKER, [module, resolve(folder)], {
        cwd: ROOT,
        execArgv: ['--import', 'tsx'],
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
