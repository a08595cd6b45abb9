import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { prepareWorld } from './prepareWorld';

it('makes the world once, again when its generator changes, and keeps the old one when that fails', async () => {
  const says = vi.spyOn(console, 'error').mockReturnValue();
  const top = mkdtempSync(join(tmpdir(), 'prepare-world-'));
  const [world, source] = [join(top, 'world'), join(top, 'generator.ts')];
  let made = 0;
  const steps = [{ name: 'counting', write: (folder: string) => writeFileSync(join(folder, 'count'), `${++made}`) }];
  const count = () => readFileSync(join(world, 'count'), 'utf8');
  try {
    writeFileSync(source, 'first');
    await prepareWorld(world, [source], steps);
    await prepareWorld(world, [source], steps);
    expect(count()).toBe('1');

    writeFileSync(source, 'second');
    await Promise.all([prepareWorld(world, [source], steps), prepareWorld(world, [source], steps)]);
    expect(existsSync(join(world, 'new'))).toBe(false);
    const kept = count();

    writeFileSync(source, 'third');
    const broken = [...steps, { name: 'trees', write: () => Promise.reject(new Error('no seeds')) }];
    await prepareWorld(world, [source], broken);
    expect(String(says.mock.lastCall)).toContain('trees failed');
    expect(count()).toBe(kept);

    await expect(prepareWorld(join(top, 'none'), [source], broken)).rejects.toThrow('trees failed');
    expect(readdirSync(join(top, '.cache'))).toEqual([]);
  } finally {
    rmSync(top, { recursive: true });
  }
});

it('uses again what a long step wrote, until something changes that it is made from', async () => {
  const says = vi.spyOn(console, 'error').mockReturnValue();
  const top = mkdtempSync(join(tmpdir(), 'prepare-world-'));
  const [world, source, paint] = ['world', 'generator.ts', 'paint.ts'].map((name) => join(top, name));
  let painted = 0;
  const write = (folder: string) => writeFileSync(join(folder, 'sky'), `${++painted}`);
  const steps = [{ name: 'the sky', write, sources: [paint] }];
  const skies: string[] = [];
  const left = join(top, '.cache', 'world-killed');
  try {
    mkdirSync(left, { recursive: true });
    utimesSync(left, 0, 0);
    for (const [generator, colours] of ['11', '21', '32']) {
      writeFileSync(source, generator);
      writeFileSync(paint, colours);
      await prepareWorld(world, [source], steps);
      skies.push(readFileSync(join(world, 'sky'), 'utf8'));
    }
    expect(skies).toEqual(['1', '1', '2']);
    expect(readdirSync(join(top, '.cache')), 'what a killed start left is gone too').toHaveLength(1);
  } finally {
    says.mockRestore();
    rmSync(top, { recursive: true });
  }
});
