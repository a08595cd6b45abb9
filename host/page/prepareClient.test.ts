/*
 * Runs `prepareClient` on a temporary folder with a fake build step that writes one page and one
 * asset. The version is the text of the only source, so the digest changes when the version does.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { prepareClient } from './prepareClient';

test('the client is built when its sources have changed, and a running host loses no file by it', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const top = mkdtempSync(join(tmpdir(), 'prepare-client-'));
  onTestFinished(() => rmSync(top, { recursive: true }));
  const [dist, source] = [join(top, 'dist'), join(top, 'source.ts')];
  const served = () => readFileSync(join(dist, 'index.html'), 'utf8');
  const built: string[] = [];

  function start(version: string): Promise<void> {
    writeFileSync(source, version);
    return prepareClient(dist, [source], async (made) => {
      mkdirSync(join(made, 'assets'));
      writeFileSync(join(made, 'assets', `${version}.js`), '');
      writeFileSync(join(made, 'index.html'), version);
      // While the next build is being written, the folder still serves the last one that
      // succeeded.
      if (built.length) expect(served()).toBe(built.at(-1));
      if (version === 'broken') throw new Error('no build');
      built.push(version);
    });
  }

  await start('a');
  // The stamp matches, so nothing is built and `built` gets no second 'a'.
  await start('a');
  await expect(start('broken')).rejects.toThrow('no build');
  await start('b');
  // Dated 1970, a.js is past the seven days and isn't carried over; b.js is.
  utimesSync(join(dist, 'assets/a.js'), 0, 0);
  await start('c');
  expect([built, served()]).toEqual([['a', 'b', 'c'], 'c']);
  expect(readdirSync(join(dist, 'assets'))).toEqual(['b.js', 'c.js']);
});
