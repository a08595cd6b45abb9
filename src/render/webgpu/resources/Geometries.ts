import type * as THREE from 'three';
import type { Gpu } from '../Gpu';
import { ATTRS, type AttrName } from '../programs/ATTRS';
import type { Program } from '../programs/Programs';

type Attribute = THREE.BufferAttribute | THREE.InterleavedBufferAttribute;

/** One attribute, or the index, on the graphics card. */
interface Upload {
  buf: GPUBuffer;
  src: Attribute;
  count: number;
  /** What counts the changes of its numbers, and the count when they went up. */
  counter: { version: number };
  version: number;
}

interface GeometryEntry {
  readonly uploads: Map<AttrName | 'index', Upload>;
  readonly inputs: Map<Program, VertexInput>;
}

/** Equal layouts are one object. */
export interface VertexLayout {
  readonly buffers: GPUVertexBufferLayout[];
  readonly indexFormat: GPUIndexFormat | undefined;
}

/** What one program reads of one geometry. It stays the same object for as long as its buffers and counts do. */
export interface VertexInput {
  readonly bufs: readonly GPUBuffer[];
  readonly layout: VertexLayout;
  readonly index: GPUBuffer | undefined;
  /** Of its indices, or without any of its vertices. */
  readonly count: number;
  readonly attrs: readonly AttrName[];
  /** By attribute; none where the geometry lacks it. */
  readonly uploads: readonly (Upload | undefined)[];
  readonly indexUpload: Upload | undefined;
  /** One of its buffers is gone. */
  retired: boolean;
  /** The last pass that found it up to date. */
  freshIn: number;
}

const FORMATS = ['float32', 'float32x2', 'float32x3', 'float32x4'] as const;

/** The vertices of each geometry, uploaded once for all programs and kept until the geometry is disposed of. */
export class Geometries {
  readonly #gpu: Gpu;
  readonly #entries = new WeakMap<THREE.BufferGeometry, GeometryEntry>();
  readonly #layouts = new Map<string, VertexLayout>();
  readonly #fallbacks = new Map<AttrName, GPUBuffer>();

  constructor(gpu: Gpu) {
    this.#gpu = gpu;
  }

  /** Uploads what has changed. Nothing for a geometry without positions. */
  vertexInput(geometry: THREE.BufferGeometry, program: Program): VertexInput | undefined {
    if (!geometry.attributes.position) return undefined;
    const entry = this.#entries.get(geometry) ?? this.#enter(geometry);
    const { attrs } = program;
    for (let i = 0; i < attrs.length; i++) this.#upload(entry, attrs[i], geometry.attributes[attrs[i]]);
    this.#upload(entry, 'index', geometry.index);
    const known = entry.inputs.get(program);
    return known && inputFresh(known, geometry) ? known : this.#newInput(entry, geometry, program);
  }

  #enter(geometry: THREE.BufferGeometry): GeometryEntry {
    const entry: GeometryEntry = { uploads: new Map(), inputs: new Map() };
    const release = () => {
      geometry.removeEventListener('dispose', release);
      this.#entries.delete(geometry);
      retireInputs(entry);
      for (const { buf } of entry.uploads.values()) buf.destroy();
    };
    geometry.addEventListener('dispose', release);
    this.#entries.set(geometry, entry);
    return entry;
  }

  #upload(entry: GeometryEntry, name: AttrName | 'index', src: Attribute | null | undefined): void {
    const old = entry.uploads.get(name);
    if (isCurrent(old, src)) return;
    if (!src) {
      retireInputs(entry);
      old?.buf.destroy();
      entry.uploads.delete(name);
      return;
    }

    const counter = 'data' in src ? src.data : src;
    const numbers = name === 'index' ? asIndices(src) : asFloat32(src);
    counter.clearUpdateRanges();
    // Only whole words can be written.
    const fits = old && old.buf.size >= numbers.byteLength && numbers.byteLength % 4 === 0;
    if (fits) this.#gpu.queue.writeBuffer(old.buf, 0, numbers as Float32Array<ArrayBuffer>);
    if (fits && old.src === src && old.count === src.count) {
      old.version = counter.version;
      return;
    }
    retireInputs(entry);
    if (!fits) old?.buf.destroy();
    const usage = name === 'index' ? GPUBufferUsage.INDEX : GPUBufferUsage.VERTEX;
    const buf = fits ? old.buf : this.#gpu.newBuffer(numbers, usage);
    entry.uploads.set(name, { buf, src, count: src.count, counter, version: counter.version });
  }

  #newInput(entry: GeometryEntry, { index, attributes }: THREE.BufferGeometry, program: Program): VertexInput {
    const { attrs } = program;
    const uploads = attrs.map((name) => entry.uploads.get(name));
    const indexUpload = entry.uploads.get('index');
    const layout: VertexLayout = {
      buffers: attrs.map((name, i) => {
        const size = uploads[i]?.src.itemSize ?? ATTRS[name].fallback.length;
        return {
          // Without a stride every vertex reads the one fallback.
          arrayStride: uploads[i] ? 4 * size : 0,
          stepMode: program.instanced ? 'instance' : 'vertex',
          attributes: [{ shaderLocation: ATTRS[name].location, offset: 0, format: FORMATS[size - 1] }],
        };
      }),
      indexFormat: index ? (index.array instanceof Uint16Array ? 'uint16' : 'uint32') : undefined,
    };
    const key = JSON.stringify(layout);
    if (!this.#layouts.has(key)) this.#layouts.set(key, layout);

    // WebGL would skip a draw that reads past an attribute's end; here it would be an error of the whole frame.
    const vertices = Math.min(attributes.position.count, ...uploads.map((it) => it?.src.count ?? Infinity));
    const isIndexed = index !== null && !program.instanced;
    const input: VertexInput = {
      bufs: attrs.map((name, i) => uploads[i]?.buf ?? this.#fallback(name)),
      layout: this.#layouts.get(key)!,
      index: isIndexed ? indexUpload?.buf : undefined,
      count: isIndexed && vertices > 0 ? index.count : vertices,
      attrs,
      uploads,
      indexUpload,
      retired: false,
      freshIn: -1,
    };
    entry.inputs.set(program, input);
    return input;
  }

  #fallback(name: AttrName): GPUBuffer {
    let buffer = this.#fallbacks.get(name);
    if (!buffer) {
      buffer = this.#gpu.newBuffer(new Float32Array(ATTRS[name].fallback), GPUBufferUsage.VERTEX);
      this.#fallbacks.set(name, buffer);
    }
    return buffer;
  }
}

/** Whether the graphics card has what the geometry holds now. */
export function inputFresh(input: VertexInput, { attributes, index }: THREE.BufferGeometry): boolean {
  if (input.retired || !isCurrent(input.indexUpload, index)) return false;
  const { attrs, uploads } = input;
  for (let i = 0; i < attrs.length; i++) if (!isCurrent(uploads[i], attributes[attrs[i]])) return false;
  return true;
}

function isCurrent(upload: Upload | undefined, src: Attribute | null | undefined): boolean {
  return upload ? upload.src === src && upload.version === upload.counter.version : !src;
}

function retireInputs({ inputs }: GeometryEntry): void {
  for (const input of inputs.values()) input.retired = true;
  inputs.clear();
}

function asIndices({ array }: Attribute): Uint16Array | Uint32Array {
  return array instanceof Uint16Array || array instanceof Uint32Array ? array : Uint32Array.from(array);
}

function asFloat32(attribute: Attribute): Float32Array {
  const { array, count, itemSize } = attribute;
  if (array instanceof Float32Array && !('data' in attribute)) return array;
  const floats = new Float32Array(count * itemSize);
  for (let i = 0; i < floats.length; i++) floats[i] = attribute.getComponent(Math.floor(i / itemSize), i % itemSize);
  return floats;
}
