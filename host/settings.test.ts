/*
 * Feeds readSettings made-up environments and files in one temporary folder, so that neither the
 * real environment nor a config.json in the working folder plays a part.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { readSettings } from './settings';

const folder = mkdtempSync(join(tmpdir(), 'settings-'));
/**
 * Never written, so readConfig meets ENOENT and gives an empty record.
 */
const none = join(folder, 'none.json');
afterAll(() => rmSync(folder, { recursive: true }));

// A row without a fourth value expects the staff password to equal the password; the '' is spelled
// out because a default replaces only undefined.
test.each([
  [{ HOST: '' }, '127.0.0.1', 'lakeside'],
  [{ HOST: '::1' }, '::1', 'lakeside'],
  [{ HOST: '0.0.0.0', PASSWORD: 'one of my own' }, '0.0.0.0', 'one of my own', ''],
  [
    { PASSWORD: 'one of my own', STAFF_PASSWORD: 'and one for staff' },
    '127.0.0.1',
    'one of my own',
    'and one for staff',
  ],
])('the host starts with %o', (env, address, password, staffPassword = password) => {
  expect(readSettings(env, none)).toMatchObject({ address, password, staffPassword, config: {} });
});

// The second host merely begins like a loopback address, and 'just eleven' has 11 characters, one
// too few.
test.each([
  [{ HOST: '0.0.0.0' }, 'Others can reach'],
  [{ HOST: '127.example.org', PASSWORD: 'lakeside' }, 'Others can reach'],
  [{ PASSWORD: 'just eleven' }, 'PASSWORD needs 12 to 32 characters'],
])('the host refuses %o', (env, why) => {
  expect(() => readSettings(env, none)).toThrow(why);
});

test.each([
  ['null', 'holds no record'],
  ['[]', 'holds no record'],
  ['"text"', 'holds no record'],
  ['{', 'is no valid JSON'],
])('a config.json of %s is named', (text, why) => {
  const file = join(folder, 'config.json');
  writeFileSync(file, text);
  expect(() => readSettings({}, file)).toThrow(`config.json ${why}`);
});

test('a config.json that cannot be read is not taken for a missing one', () => {
  // Reading a folder fails with another code than ENOENT.
  expect(() => readSettings({}, folder)).toThrow("can't be read");
});
