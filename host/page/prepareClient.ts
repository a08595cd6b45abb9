import { execFile } from 'node:child_process';
import { cp, readdir, readFile, stat, writeFile } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { promisify } from 'node:util';
import { makeAside } from '../../tools/makeAside';
import { digest } from './digest';

/** Where the client for players lies. */
export const BUILT = 'dist';

/** What the client is built from: when one of these files changes, it is built again. */
const SOURCES = ['src', 'public', 'index.html', 'host/page', 'vite.config.ts', 'tsconfig.json', 'package-lock.json'];
const STAMP = '.stamp';
const BUILDER = 'node_modules/vite/bin/vite.js';
/** How long the modules of an earlier build stay after it was made. */
const OLD_ASSETS_MS = 7 * 24 * 3_600_000;

/** Builds the client for players, unless it is there already and its sources haven't changed. */
export async function prepareClient(folder = BUILT, sources = SOURCES, write = build): Promise<void> {
  const stamp = await digest(sources);
  if (stamp === (await readFile(join(folder, STAMP), 'utf8').catch(() => undefined))) return;
  // Beside the output, which may be meant for a program.
  console.error('Building the client…');
  await makeAside(folder, async ({ made }) => {
    await write(made);
    await keepAssets(join(folder, 'assets'), join(made, 'assets'));
    await writeFile(join(made, STAMP), stamp);
  });
}

/** In a process of its own: beside the making of the world, and the same whatever mode this one runs in. */
async function build(folder: string): Promise<void> {
  // Two starts may build at once, each into a folder of its own.
  const call = [BUILDER, 'build', '--bypass-lock', '--logLevel', 'error', '--outDir', resolve(folder)];
  try {
    await promisify(execFile)(process.execPath, call, { env: { ...process.env, NODE_ENV: 'production' } });
  } catch (error) {
    throw new Error(`The client could not be built.\n${(error as { stderr?: string }).stderr || error}`);
  }
}

/** A page that is open since an earlier build still asks for that build's pictures and late modules. */
async function keepAssets(from: string, to: string): Promise<void> {
  for (const name of await readdir(from).catch(() => [])) {
    try {
      const { mtimeMs } = await stat(join(from, name));
      if (Date.now() - mtimeMs > OLD_ASSETS_MS) continue;
      await cp(join(from, name), join(to, name), { force: false, preserveTimestamps: true });
    } catch {
      // Another start is moving its build into place, with these files in it.
    }
  }
}
