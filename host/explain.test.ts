/*
 * Checks that `explain` turns codes such as EACCES and EROFS into sentences about a port or a
 * folder, with errors made up of the same fields that Node sets.
 */
import { resolve } from 'node:path';
import { expect, test } from 'vitest';
import { explain } from './explain';

const failure = (fields: object) => Object.assign(new Error('It failed.'), fields);
/**
 * The sentence names the parent, `game`, because that is where making `.cache` was refused.
 */
const locked = failure({ code: 'EACCES', syscall: 'mkdir', path: 'game/.cache' });

test.each([
  ['a reserved port', failure({ code: 'EACCES', syscall: 'listen', port: 80 }), 'Port 80 is reserved'],
  ['a locked folder', locked, `The folder ${resolve('game')} can't be written.`],
  ['a locked folder behind another failure', failure({ cause: locked }), "can't be written."],
  ['a disk for reading only', failure({ code: 'EROFS', syscall: 'mkdtemp', path: 'a/b' }), "can't be written."],
])('%s is named as what it is', (_what, error, words) => {
  expect(explain(error, {})).toContain(words);
});
