import { B_BITS, OPCODE, OPCODE_BITS, SIGN_BIAS } from './opcodes';
import type { CompiledFunction } from './parseChunk';

/** Nil is `undefined`. Objects are closures, or things of the host that scripts only hand on. */
export type LuaValue = undefined | number | string | object;

/** Runs the host's function of that name. */
export type HostCallback = (name: string, args: LuaValue[]) => LuaValue[] | undefined;

class LuaClosure {
  readonly proto: CompiledFunction;
  readonly upvalues: LuaValue[];

  constructor(proto: CompiledFunction, upvalues: LuaValue[]) {
    this.proto = proto;
    this.upvalues = upvalues;
  }
}

/** Stands among the globals for a function of the host. */
export class HostClosure {
  readonly name: string;

  constructor(name: string) {
    this.name = name;
  }
}

const { END, RETURN, CALL, CLOSURE, POP, GETLOCAL, SETLOCAL, GETGLOBAL, SETGLOBAL } = OPCODE;
const { PUSHNIL, PUSHINT, PUSHSTRING, PUSHNUM, PUSHNEGNUM, PUSHNILJMP } = OPCODE;
const { JMP, JMPNE, JMPEQ, JMPLT, JMPLE, JMPGT, JMPGE, JMPT, JMPF, JMPONT, JMPONF } = OPCODE;
const OPCODE_MASK = (1 << OPCODE_BITS) - 1;
const B_MASK = (1 << B_BITS) - 1;

/** Instructions of one activation, and of all activations that one call from outside leads to. */
const STEP_BUDGET = 2_000_000;
export const TOTAL_STEP_BUDGET = 6_000_000;
const MAX_CALL_DEPTH = 200;
/** The compiler never asks for more than 250 slots. */
const MAX_STACK = 256;

/** A script that would not have ended by itself. */
export class EndlessScriptError extends Error {}

/** Runs the compiled scripts of conversations. What it can't run, or what doesn't end, it refuses with an error. */
export class Lua4VM {
  readonly globals = new Map<string, LuaValue>();
  /** Instructions since the machine was made. */
  steps = 0;
  #lastStep = 0;
  #depth = 0;

  setGlobal(name: string, value: LuaValue): void {
    this.globals.set(name, value);
  }

  getGlobal(name: string): LuaValue {
    return this.globals.get(name);
  }

  callGlobalClosure(name: string, args: LuaValue[], host: HostCallback): LuaValue[] {
    return this.#call(this.getGlobal(name), args, host);
  }

  callFunction(proto: CompiledFunction, args: LuaValue[], host: HostCallback): LuaValue[] {
    if (this.#depth === 0) this.#lastStep = this.steps + TOTAL_STEP_BUDGET;
    if (this.#depth >= MAX_CALL_DEPTH) throw new EndlessScriptError('Lua calls are nested too deeply');
    this.#depth++;
    try {
      return this.#run(proto, resize(args.slice(), proto.numParams), host);
    } finally {
      this.#depth--;
    }
  }

  /** Calling what is no function does nothing: so a script gets by without a function that the host lacks. */
  #call(callee: LuaValue, args: LuaValue[], host: HostCallback): LuaValue[] {
    if (callee instanceof LuaClosure) return this.callFunction(callee.proto, args, host);
    return (callee instanceof HostClosure && host(callee.name, args)) || [];
  }

  #run(
    { instructions, strings, numbers, functions }: CompiledFunction,
    stack: LuaValue[],
    host: HostCallback,
  ): LuaValue[] {
    let pc = 0;
    for (let budget = STEP_BUDGET; budget > 0 && this.steps < this.#lastStep; budget--) {
      this.steps++;
      if (stack.length > MAX_STACK) throw new Error(STACK_OVERFLOW);
      const word = instructions[pc++] ?? END;
      const opcode = word & OPCODE_MASK;
      const u = word >>> OPCODE_BITS;
      const s = u - SIGN_BIAS;
      const a = u >>> B_BITS;
      const b = u & B_MASK;

      switch (opcode) {
        case END:
          return [];
        case RETURN:
          return stack.slice(u);
        case CALL: {
          const [callee, ...args] = stack.splice(a);
          stack.push(...resize(this.#call(callee, args, host).slice(), b));
          break;
        }
        case PUSHNIL:
          resize(stack, stack.length + u);
          break;
        case POP:
          stack.length = Math.max(0, stack.length - u);
          break;
        case PUSHINT:
          stack.push(s);
          break;
        case PUSHSTRING:
          stack.push(constant(strings, u));
          break;
        case PUSHNUM:
          stack.push(constant(numbers, u));
          break;
        case PUSHNEGNUM:
          stack.push(-constant(numbers, u));
          break;
        case GETLOCAL:
          stack.push(stack[u]);
          break;
        case GETGLOBAL:
          stack.push(this.getGlobal(constant(strings, u)));
          break;
        case SETLOCAL: {
          const value = stack.pop();
          resize(stack, Math.max(stack.length, u + 1))[u] = value;
          break;
        }
        case SETGLOBAL:
          this.setGlobal(constant(strings, u), stack.pop());
          break;
        case JMPNE:
        case JMPEQ:
        case JMPLT:
        case JMPLE:
        case JMPGT:
        case JMPGE: {
          const right = stack.pop();
          if (compare(opcode, stack.pop(), right)) pc += s;
          break;
        }
        case JMPT:
          if (stack.pop() !== undefined) pc += s;
          break;
        case JMPF:
          if (stack.pop() === undefined) pc += s;
          break;
        case JMPONT:
          if (stack.at(-1) !== undefined) pc += s;
          else stack.pop();
          break;
        case JMPONF:
          if (stack.at(-1) === undefined) pc += s;
          else stack.pop();
          break;
        case JMP:
          pc += s;
          break;
        case PUSHNILJMP:
          stack.push(undefined);
          pc++;
          break;
        case CLOSURE:
          stack.push(new LuaClosure(constant(functions, a), stack.splice(Math.max(0, stack.length - b))));
          break;
        default:
          throw new Error(`Unimplemented Lua opcode ${opcode} at pc ${pc - 1}`);
      }
    }
    throw new EndlessScriptError('Lua instruction budget exceeded');
  }
}

const STACK_OVERFLOW = 'Lua stack overflow';

/** Cuts the list, or fills it up with nil. */
function resize(values: LuaValue[], length: number): LuaValue[] {
  if (length > MAX_STACK) throw new Error(STACK_OVERFLOW);
  while (values.length < length) values.push(undefined);
  values.length = length;
  return values;
}

function constant<T>(constants: readonly T[], index: number): T {
  if (index >= constants.length) throw new Error(`The Lua function has no constant ${index}`);
  return constants[index];
}

/** Only two numbers or two strings have an order; of any other pair neither comes first. */
function compare(opcode: number, x: LuaValue, y: LuaValue): boolean {
  if (opcode === JMPEQ) return x === y;
  if (opcode === JMPNE) return x !== y;
  if (!isOrdered(x) || !isOrdered(y) || typeof x !== typeof y) return false;
  if (opcode === JMPLT) return x < y;
  if (opcode === JMPLE) return x <= y;
  return opcode === JMPGT ? x > y : x >= y;
}

const isOrdered = (value: LuaValue): value is number | string => typeof value === 'number' || typeof value === 'string';
