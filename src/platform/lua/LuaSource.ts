/**
 * The interpreter of Lua source text. It is large and seldom needed: import this module with `import()`.
 *
 * The package's own index would bring its libraries for files, processes and loading code, so its parts come one by one.
 */

import core from 'fengari/src/fengaricore.js';
import aux from 'fengari/src/lauxlib.js';
import base from 'fengari/src/lbaselib.js';
import math from 'fengari/src/lmathlib.js';
import lua from 'fengari/src/lua.js';
import type { LuaValue } from '../../events/lua/Lua4VM';
import { messageOf } from '../../util/text/messageOf';

/** Of the base library. Nothing that is left loads code, writes anywhere, or can run long in a single step. */
const TAKEN_AWAY = ['collectgarbage', 'dofile', 'load', 'loadfile', 'print', 'pcall', 'xpcall', 'setmetatable'];
/** Instructions until the budget is renewed. */
const STEP_BUDGET = 50_000;
/** A text that doubles itself would fill the memory in thirty steps. */
const MAX_TEXT_LENGTH = 4096;

const encode = (text: string): Uint8Array => core.to_luastring(text);

/** A script with its globals. It reaches nothing but the functions that it is given. */
export class LuaSource {
  readonly #state = aux.luaL_newstate();
  #stepsLeft = STEP_BUDGET;

  /** Compiles and runs the text; throws what goes wrong, as `call` does. */
  constructor(source: string) {
    const state = this.#state;
    aux.luaL_requiref(state, encode('_G'), base.luaopen_base, 1);
    aux.luaL_requiref(state, encode('math'), math.luaopen_math, 1);
    lua.lua_settop(state, 0);
    for (const name of TAKEN_AWAY) {
      lua.lua_pushnil(state);
      lua.lua_setglobal(state, encode(name));
    }
    lua.lua_sethook(state, () => this.#watch(), lua.LUA_MASKCOUNT, 1);

    const text = encode(source);
    this.#throwUnlessOk(aux.luaL_loadbufferx(state, text, text.length, encode('=conversation'), encode('t')));
    this.#run([]);
  }

  /** All calls share one budget, so that many short ones add up too. */
  renewBudget(): void {
    this.#stepsLeft = STEP_BUDGET;
  }

  setGlobal(name: string, hostFunction: (...args: LuaValue[]) => LuaValue[]): void {
    lua.lua_pushjsfunction(this.#state, () => {
      try {
        const results = hostFunction(...this.#takeStack());
        for (const result of results) this.#push(result);
        return results.length;
      } catch (error) {
        // The interpreter would drop the message.
        this.#push(`${name}: ${messageOf(error)}`);
        return lua.lua_error(this.#state);
      }
    });
    lua.lua_setglobal(this.#state, encode(name));
  }

  call(name: string, args: LuaValue[]): LuaValue[] {
    if (lua.lua_getglobal(this.#state, encode(name)) === lua.LUA_TFUNCTION) return this.#run(args);
    this.#takeStack();
    throw new Error(`The script has no function \`${name}\``);
  }

  /** Calls the function that lies on the stack. */
  #run(args: LuaValue[]): LuaValue[] {
    for (const each of args) this.#push(each);
    this.#throwUnlessOk(lua.lua_pcall(this.#state, args.length, lua.LUA_MULTRET, 0));
    return this.#takeStack();
  }

  #throwUnlessOk(status: number): void {
    if (status !== lua.LUA_OK) throw new Error(String(this.#takeStack().at(-1)));
  }

  /** Before every instruction. */
  #watch(): void {
    const state = this.#state;
    if (--this.#stepsLeft < 0) aux.luaL_error(state, encode('Lua instruction budget exceeded'));
    for (let at = lua.lua_gettop(state); at > 0; at--) {
      const isTooLong = lua.lua_type(state, at) === lua.LUA_TSTRING && lua.lua_rawlen(state, at) > MAX_TEXT_LENGTH;
      if (isTooLong) aux.luaL_error(state, encode('A Lua text has grown too long'));
    }
  }

  #push(value: LuaValue): void {
    const state = this.#state;
    if (value === undefined) lua.lua_pushnil(state);
    else if (typeof value === 'string') lua.lua_pushstring(state, encode(value));
    // A script can hand such a thing on, but not look into it.
    else if (typeof value === 'object') lua.lua_pushlightuserdata(state, value);
    else if (value === (value | 0)) lua.lua_pushinteger(state, value);
    else lua.lua_pushnumber(state, value);
  }

  /** Tables, functions and truth values read as nil. */
  #takeStack(): LuaValue[] {
    const state = this.#state;
    const values = Array.from({ length: lua.lua_gettop(state) }, (_, index): LuaValue => {
      const at = index + 1;
      const type = lua.lua_type(state, at);
      if (type === lua.LUA_TNUMBER) return lua.lua_tonumber(state, at);
      if (type === lua.LUA_TSTRING) return new TextDecoder().decode(lua.lua_tolstring(state, at));
      return type === lua.LUA_TLIGHTUSERDATA ? lua.lua_touserdata(state, at) : undefined;
    });
    lua.lua_settop(state, 0);
    return values;
  }
}
