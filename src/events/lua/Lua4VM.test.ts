/*
 * Assembles short listings into a chunk, parses it and runs it on the machine, so assembler,
 * parser and interpreter are tested together. A listing becomes the global function `f`, and what
 * it returns shows its stack from the slot that RETURN names. The argument sits in slot 0, which
 * is why many listings end with RETURN 1 to leave it out.
 */
import { expect, test } from 'vitest';
import { assembleScript } from '#sampleworld/formats/quests/assembleScript';
import { HostClosure, Lua4VM, type LuaValue } from './Lua4VM';
import { parseChunk } from './parseChunk';

/** Calls `f` with one argument; the host has `echo`, and `mute`, which answers nothing. */
function run(f: string, others = {}, args: LuaValue[] = ['given'], vm = new Lua4VM()) {
  const host = (name: string, given: LuaValue[]) => (name === 'echo' ? given : undefined);
  for (const name of ['echo', 'mute']) vm.setGlobal(name, new HostClosure(name));
  // The main function has to run first, as it puts `f` and the others among the globals; without
  // it the call below would find nil and give an empty list.
  vm.callFunction(parseChunk(assembleScript({ f, ...others })), [], host);
  return vm.callGlobalClosure('f', args, host);
}

const nil = undefined;

// In the row with CALL 1 2, the callee is in slot 1 and three arguments lie above it; `echo` gives
// back 1, 2, 3, and the call keeps two. Zero counts as true, since only nil is false.
test.each([
  ['PUSHINT -7; PUSHNUM 2.5; PUSHNEGNUM 1.5; PUSHSTRING a b; RETURN 1', [-7, 2.5, -1.5, 'a b']],
  ['PUSHNIL 3; POP 1; RETURN 0', ['given', nil, nil]],
  ['POP 5; PUSHINT 1; SETLOCAL 2; GETLOCAL 2; GETLOCAL 9; RETURN 0', [nil, nil, 1, 1, nil]],
  ['PUSHINT 4; SETGLOBAL x; GETGLOBAL x; GETGLOBAL constructor; RETURN 1', [4, nil]],
  ['GETGLOBAL echo; PUSHINT 1; PUSHINT 2; PUSHINT 3; CALL 1 2; RETURN 1', [1, 2]],
  ['GETGLOBAL mute; CALL 1 2; RETURN 1', [nil, nil]],
  ['GETGLOBAL unknown; PUSHINT 1; CALL 1 1; RETURN 1', [nil]],
  ['PUSHNILJMP; PUSHINT 1; PUSHINT 2; RETURN 1', [nil, 2]],
  ['PUSHINT 0; JMPONT to; PUSHINT 1; to:; RETURN 1', [0]],
  ['PUSHNIL 1; JMPONT to; PUSHINT 1; to:; RETURN 1', [1]],
  ['PUSHINT 0; JMPONF to; PUSHINT 1; to:; RETURN 1', [1]],
  ['PUSHNIL 1; JMPONF to; PUSHINT 1; to:; RETURN 1', [nil]],
  ['PUSHINT 1', []],
])('%s', (listing, results) => expect(run(listing)).toEqual(results));

test.each([
  ['PUSHINT 0', 'T'],
  ['PUSHNIL 1', 'F'],
  ['PUSHINT 1; PUSHINT 2', 'NE LT LE'],
  ['PUSHINT 2; PUSHNUM 2', 'EQ LE GE'],
  ['PUSHSTRING b; PUSHSTRING B', 'NE GT GE'],
  ['PUSHINT 1; PUSHSTRING 1', 'NE'],
  ['PUSHNIL 2', 'EQ'],
])('after %s it jumps on %s', (values, taken) => {
  const kinds = /^[TF]$/.test(taken) ? ['T', 'F'] : ['NE', 'EQ', 'LT', 'LE', 'GT', 'GE'];
  // A taken jump reaches RETURN 0, which still finds the argument in slot 0 and gives one value. A
  // jump not taken falls into END, which gives none.
  const jumps = (kind: string) => run(`${values}; JMP${kind} to; END; to:; RETURN 0`).length > 0;
  expect(kinds.filter(jumps).join(' ')).toBe(taken);
});

test('a function gets as many arguments as it declares', () => {
  expect([run('RETURN 0', {}, [1, 2]), run('RETURN 0', {}, [])]).toEqual([[1], [nil]]);
});

test('a loop ends after exactly two million instructions', () => {
  const vm = new Lua4VM();
  expect(() => run('again:; JMP again', {}, [], vm)).toThrow('Lua instruction budget exceeded');
  // Three of them have defined the function.
  expect(vm.steps).toBe(2_000_003);
});

const calls = (name: string, times: number) => `GETGLOBAL ${name}; CALL 1 0;`.repeat(times);

// With `g`, no single activation comes near its own limit: one call of `g` costs about 2,003,000
// steps through `h`, so the third one crosses the total of 6,000,000. The huge operands are
// refused before any slot is filled.
test.each([
  ['PUSHINT 1; 23', 'Unimplemented Lua opcode 23 at pc 1'],
  [calls('f', 1), 'nested too deeply'],
  [calls('g', 1000), 'budget exceeded'],
  ['PUSHNIL 60000000', 'stack overflow'],
  ['SETLOCAL 60000000', 'stack overflow'],
  ['again:; PUSHINT 1; JMP again', 'stack overflow'],
  ['CLOSURE 3 0', 'no constant 3'],
])('refuses bad script %#', (listing, error) => {
  expect(() => run(listing, { g: calls('h', 1000), h: calls('mute', 1000) })).toThrow(error);
});

test('refuses what is no whole chunk of this version', () => {
  const chunk = assembleScript({ f: 'PUSHSTRING a; PUSHNUM 1.5' });
  expect(() => parseChunk(new Uint8Array())).toThrow('Not a Lua chunk (bad ESC marker)');
  expect(() => parseChunk(chunk.with(1, 0))).toThrow('Bad Lua signature');
  expect(() => parseChunk(chunk.with(4, 0x50))).toThrow('Unsupported Lua version 0x50');
  // Starts at 1 because an empty chunk already fails at the ESC marker. Cuts within the header
  // fail too, as nothing is left for the function behind it.
  for (let size = 1; size < chunk.length; size++) expect(() => parseChunk(chunk.subarray(0, size))).toThrow('cut off');
});
