import { B_BITS, OPCODE, OPCODE_BITS, SIGN_BIAS } from '#src/events/lua/opcodes';
import { ByteWriter } from '../ByteWriter';

/** Byte order, then the sizes of the numbers and fields that follow. */
const MACHINE = [1, 4, 4, 4, 32, 6, 9, 8];
/** A reader may try its numbers on this one. */
const TEST_NUMBER = Math.PI * 1e8;
const STACK_SIZE = 16;

/**
 * Assembles a compiled Lua 4.0 chunk that defines these functions and then runs `main`. Each function takes one
 * argument, the conversation, which lies in slot 0 of its stack.
 *
 * Line ends or semicolons part the instructions. Names, texts and numbers stand where they are used, and a jump names
 * a label: `GETGLOBAL QF_findQuest; PUSHINT 7; CALL 1 1; JMP end; end:; RETURN 1`. A number stands for any other opcode.
 */
export function assembleScript(functions: Readonly<Record<string, string>>, main = ''): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter().text('\x1bLua\x40').bytes(MACHINE).f64(TEST_NUMBER);
  const definitions = Object.keys(functions).map((name, index) => `CLOSURE ${index} 0; SETGLOBAL ${name};`);
  writeFunction(out, definitions.join('') + main, 0, Object.values(functions));
  return out.toBytes();
}

function writeFunction(out: ByteWriter, listing: string, parameters: number, inner: readonly string[]): void {
  const { strings, numbers, code } = assemble(listing);
  // No source, line or variable arguments; no names of locals, no line numbers
  out.u32(0, 0, parameters).u8(0).u32(STACK_SIZE, 0, 0);
  out.u32(strings.length);
  for (const text of strings) out.u32(text.length + 1).str(text);
  out.u32(numbers.length);
  for (const number of numbers) out.f64(number);
  out.u32(inner.length);
  for (const each of inner) writeFunction(out, each, 1, []);
  out.u32(code.length, ...code);
}

function assemble(listing: string) {
  const labels = new Map<string, number>();
  const lines: string[][] = [];
  for (const line of `${listing};END`.split(/[;\n]/).map((each) => each.trim())) {
    if (line.endsWith(':')) labels.set(line.slice(0, -1), lines.length);
    else if (line) lines.push(line.split(/\s+/));
  }

  const strings: string[] = [];
  const numbers: number[] = [];
  const operandOf = ([name, ...operands]: string[], at: number): number => {
    const [first = 0, second = 0] = operands.map(Number);
    if (/GLOBAL|STRING/.test(name)) return strings.push(operands.join(' ')) - 1;
    if (name.endsWith('NUM')) return numbers.push(first) - 1;
    if (name === 'CALL' || name === 'CLOSURE') return (first << B_BITS) | second;
    if (name === 'PUSHINT') return first + SIGN_BIAS;
    if (!name.startsWith('JMP')) return first;
    const target = labels.get(operands[0]);
    if (target === undefined) throw new RangeError(`There is no label ${operands[0]} to jump to`);
    return target - (at + 1) + SIGN_BIAS;
  };
  const code = lines.map((line, at) => {
    const opcode = OPCODE[line[0] as keyof typeof OPCODE] ?? Number(line[0]);
    if (Number.isNaN(opcode)) throw new RangeError(`${line[0]} is no instruction`);
    return ((operandOf(line, at) << OPCODE_BITS) | opcode) >>> 0;
  });
  return { strings, numbers, code };
}
