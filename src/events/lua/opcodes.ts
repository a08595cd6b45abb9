/** The instructions of Lua 4.0 that conversations use. */
export const OPCODE = {
  END: 0,
  RETURN: 1,
  CALL: 2,
  PUSHNIL: 4,
  POP: 5,
  PUSHINT: 6,
  PUSHSTRING: 7,
  PUSHNUM: 8,
  PUSHNEGNUM: 9,
  GETLOCAL: 11,
  GETGLOBAL: 12,
  SETLOCAL: 18,
  SETGLOBAL: 19,
  JMPNE: 32,
  JMPEQ: 33,
  JMPLT: 34,
  JMPLE: 35,
  JMPGT: 36,
  JMPGE: 37,
  JMPT: 38,
  JMPF: 39,
  JMPONT: 40,
  JMPONF: 41,
  JMP: 42,
  PUSHNILJMP: 43,
  CLOSURE: 48,
} as const;

/** A word holds the opcode in its lowest bits; above it one operand U, or B and then A. A signed U carries a bias. */
export const OPCODE_BITS = 6;
export const B_BITS = 9;
export const SIGN_BIAS = 2 ** 25 - 1;
