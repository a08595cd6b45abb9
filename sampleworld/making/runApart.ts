import { fork } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';

const WORKER = fileURLToPath(new URL('./worker.mjs', import.meta.url));

let free = availableParallelism();
const waiting: (() => void)[] = [];

/** Calls a script's function with a folder, in a process of its own, as soon as a core is free. */
export async function runApart(script: string, name: string, folder: string): Promise<void> {
  if (free > 0) free--;
  else await new Promise<void>((turn) => waiting.push(turn));
  try {
    await new Promise<void>((done, failed) => {
      // Without the loader that runs the host's sources, which would slow each small function down.
      const worker = fork(WORKER, [script, name, folder], { execArgv: [], stdio: ['ignore', 'ignore', 'pipe', 'ipc'] });
      let said = '';
      worker.stderr?.on('data', (text) => {
        said += text;
      });
      worker.once('error', failed);
      worker.once('close', (code) => {
        if (code !== 0) return failed(new Error(`${name} ended with ${code}.\n${said}`));
        process.stderr.write(said);
        done();
      });
    });
  } finally {
    const next = waiting.shift();
    if (next) next();
    else free++;
  }
}
