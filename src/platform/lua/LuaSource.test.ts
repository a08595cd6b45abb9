/*
 * Runs small scripts against the interpreter and checks what crosses between script and host, what
 * stays out of reach, and that broken or runaway scripts throw.
 */
import { expect, test } from 'vitest';
import { LuaSource } from './LuaSource';

test('values pass between script and host, and a thing of the host comes back as itself', () => {
  const thing = {};
  const script = new LuaSource('function f(thing) return echo(thing, "Zoë" .. math.floor(2.5), nil, 0.5) end');
  script.setGlobal('echo', (...given) => [...given, 7]);
  const results = script.call('f', [thing]);
  // `math.floor` gives an integer, so the joined text ends in "2", not "2.0"; nil comes back as
  // undefined.
  expect(results).toEqual([thing, 'Zoë2', undefined, 0.5, 7]);
  expect(results[0]).toBe(thing);
});

test('a script reaches nothing outside', () => {
  const names = 'io, os, require, package, debug, js, load, loadfile, dofile, print';
  expect(new LuaSource(`function f() return #{${names}} end`).call('f', [])).toEqual([0]);
  expect(() => new LuaSource('\x1bLua')).toThrow('binary chunk');
});

// The doubling text fails on its 13th turn, at 8192 characters against a limit of 4096, long
// before the budget runs out.
test.each([
  ['while true do end', 'budget exceeded'],
  ['function f() while true do end end', 'budget exceeded'],
  ['function f() return 1 + f() end', /overflow|budget/],
  ['function f() local s = "x" while true do s = s .. s end end', 'too long'],
  ['function f() return', 'expected'],
  ['function f() missing() end', 'missing'],
  ['function f() fail() end', 'of the host'],
  ['', 'no function `f`'],
])('%s ends in an error', (source, error) => {
  // Built inside the function, since some sources already fail in the constructor.
  const run = () => {
    const script = new LuaSource(source);
    script.setGlobal('fail', () => {
      throw new Error('A fault of the host');
    });
    script.call('f', []);
  };
  expect(run).toThrow(error);
});
