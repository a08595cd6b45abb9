/*
 * Runs prepareWorld on tiny generators written into a fresh temporary folder, and compares the
 * files that they make. Each such file ends in a random number, so equal contents show that a step
 * didn't run again, while the colours show which paints it read.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { prepareWorld } from './prepareWorld';

let top: string;
let world: string;

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue();
  top = mkdtempSync(join(tmpdir(), 'prepare-world-'));
  world = join(top, 'world');
});

afterEach(() => {
  vi.restoreAllMocks();
  rmSync(top, { recursive: true });
});

/** A step that writes a file of its name: what `text` comes to, and a mark of this very run. */
function step(name: string, text: string) {
  // `text` goes into the module as an expression, not a string: paints.SKY is looked up when the
  // step's module runs.
  const code = `import { writeFileSync } from 'node:fs';
    import * as paints from './paints';
    export const ${name} = (folder: string) => writeFileSync(folder + '/${name}', ${text} + ' ' + Math.random());`;
  writeFileSync(join(top, `${name}.ts`), code);
  return { name, module: join(top, name) };
}

const paint = (sky: string, sea: string) =>
  writeFileSync(join(top, 'paints.ts'), `export const SKY = '${sky}'; export const SEA = '${sea}';`);
const read = (name: string) => readFileSync(join(world, name), 'utf8');

it('makes the world once, again when its generator changes, and keeps the old one when that fails', async () => {
  paint('blue', 'green');
  const steps = [{ ...step('sky', 'paints.SKY'), readsOthers: true }];
  await prepareWorld(world, steps);
  const first = read('sky');
  await prepareWorld(world, steps);
  expect(read('sky')).toBe(first);

  paint('red', 'green');
  await Promise.all([prepareWorld(world, steps), prepareWorld(world, steps)]);
  expect(readdirSync(world)).toEqual(['.stamp', 'sky']);
  const second = read('sky');
  expect(second).toContain('red');

  // noSeeds is defined nowhere, so this step throws when it is run; the world made before is there
  // to fall back on.
  const broken = [...steps, step('trees', 'noSeeds()')];
  await prepareWorld(world, broken);
  expect(String(vi.mocked(console.error).mock.lastCall)).toContain('trees failed');
  expect(read('sky')).toBe(second);

  // No older world stands in this folder, so the error comes through to the caller.
  await expect(prepareWorld(join(top, 'none'), broken)).rejects.toThrow('trees failed');
  expect(readdirSync(join(top, '.cache'))).toEqual([]);
}, 60_000);

it('uses again what a step wrote, until something changes that it uses', async () => {
  const left = join(top, '.cache', 'world-killed');
  mkdirSync(left, { recursive: true });
  // Dated 1970, the folder looks long abandoned rather than in use by another run.
  utimesSync(left, 0, 0);
  paint('blue', 'green');
  const steps = [step('sky', 'paints.SKY'), step('sea', 'paints.SEA')];
  await prepareWorld(world, steps);
  const sky = read('sky');

  // Both steps import paints.ts, yet only the sea may be made anew: what counts is the constant
  // that a step uses, not the whole file.
  paint('blue', 'grey');
  await prepareWorld(world, steps);
  expect([read('sky'), read('sea')]).toEqual([sky, expect.stringContaining('grey')]);
  expect(readdirSync(join(top, '.cache')), 'the old sea and what a killed start left are gone').toHaveLength(2);
}, 60_000);
