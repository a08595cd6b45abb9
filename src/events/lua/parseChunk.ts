/** One function of a script, with those that are defined in it. */
export interface CompiledFunction {
  source: string;
  line: number;
  numParams: number;
  isVarArg: boolean;
  maxStack: number;
  strings: string[];
  numbers: number[];
  functions: CompiledFunction[];
  instructions: number[];
}

const ESCAPE = 0x1b;
const SIGNATURE = 'Lua';
const VERSION = 0x40;
const HEADER_SIZE = 21;
const MAX_NESTING = 200;

/** Reads a Lua 4.0 chunk as a 32-bit little-endian compiler writes it, and gives its main function. */
export function parseChunk(bytes: Uint8Array): CompiledFunction {
  if (bytes[0] !== ESCAPE) throw new Error('Not a Lua chunk (bad ESC marker)');
  const chunk = new Chunk(bytes.subarray(1));
  if (chunk.text(SIGNATURE.length) !== SIGNATURE) throw new Error('Bad Lua signature');
  const version = chunk.u8();
  if (version !== VERSION) throw new Error(`Unsupported Lua version 0x${version.toString(16)}`);
  return readFunction(new Chunk(bytes.subarray(HEADER_SIZE)), 0);
}

function readFunction(chunk: Chunk, depth: number): CompiledFunction {
  if (depth > MAX_NESTING) throw new Error('The functions of the Lua chunk are nested too deeply');
  const head = {
    source: chunk.string(),
    line: chunk.u32(),
    numParams: chunk.u32(),
    isVarArg: chunk.u8() !== 0,
    maxStack: chunk.u32(),
  };
  // Names of locals and line numbers are for debuggers.
  chunk.list(() => [chunk.string(), chunk.u32(), chunk.u32()]);
  chunk.list(() => chunk.u32());
  return {
    ...head,
    strings: chunk.list(() => chunk.string()),
    numbers: chunk.list(() => chunk.f64()),
    functions: chunk.list(() => readFunction(chunk, depth + 1)),
    instructions: chunk.list(() => chunk.u32()),
  };
}

/** Unlike the readers of data files it makes nothing up behind the end: half a script must not run. */
class Chunk {
  readonly #view: DataView;
  #at = 0;

  constructor({ buffer, byteOffset, byteLength }: Uint8Array) {
    this.#view = new DataView(buffer, byteOffset, byteLength);
  }

  u8(): number {
    return this.#view.getUint8(this.#take(1));
  }

  u32(): number {
    return this.#view.getUint32(this.#take(4), true);
  }

  f64(): number {
    return this.#view.getFloat64(this.#take(8), true);
  }

  /** A character for each byte, up to the first zero. */
  text(size: number): string {
    let text = '';
    for (let at = this.#take(size); at < this.#at && this.#view.getUint8(at) !== 0; at++) {
      text += String.fromCharCode(this.#view.getUint8(at));
    }
    return text;
  }

  string(): string {
    return this.text(this.u32());
  }

  list<T>(read: () => T): T[] {
    const items: T[] = [];
    for (let left = this.u32(); left > 0; left--) items.push(read());
    return items;
  }

  #take(size: number): number {
    if (this.#at + size > this.#view.byteLength) throw new Error('The Lua chunk is cut off');
    this.#at += size;
    return this.#at - size;
  }
}
