/*
 * Builds render pipelines and keeps them under a key made of the state they depend on. A wish is
 * answered at once with an entry, and the pipeline is put into that same object when its
 * compilation ends, so whoever holds the entry sees it appear without asking again. Pipelines for
 * clearing go another way: they are built synchronously and kept by what they write.
 */
import type * as THREE from 'three';
import { DEPTH_FORMAT, type Gpu } from '../Gpu';
import { CLEAR, type Program } from '../programs/Programs';
import type { VertexLayout } from './Geometries';
import { blendState, CULL_MODES, depthState } from './renderState';

/** Empty while it compiles, and for good if that fails. */
export interface PipelineEntry {
  p: GPURenderPipeline | undefined;
}

export interface PipelineWish {
  program: Program;
  material: THREE.Material;
  layout: VertexLayout;
  topology: GPUPrimitiveTopology;
  side: THREE.Side;
  mirrored: boolean;
}

/** One pipeline for each way to draw. They compile off the page's thread: a new kind of thing appears a moment late. */
export class Pipelines {
  /** How many are on their way. */
  compiling = 0;
  readonly #gpu: Gpu;
  readonly #entries = new Map<string, PipelineEntry>();
  readonly #clears: GPURenderPipeline[] = [];

  constructor(gpu: Gpu) {
    this.#gpu = gpu;
  }

  get count(): number {
    return this.#entries.size;
  }

  pipelineFor({ program, material, layout, topology, side, mirrored }: PipelineWish): PipelineEntry {
    const { device, format, samples, layouts } = this.#gpu;
    // Lines and points have no faces to cull, and WebGPU refuses a depth bias for them.
    const hasFaces = topology === 'triangle-list';
    const target = { format, blend: blendState(material), writeMask: material.colorWrite ? GPUColorWrite.ALL : 0 };
    const depthStencil = depthState(material, hasFaces);
    // Mirroring reverses the winding of triangles, so the front face turns with it. WebGPU wants
    // the index format in the pipeline for indexed strips.
    const primitive: GPUPrimitiveState = {
      topology,
      cullMode: hasFaces ? CULL_MODES[side] : 'none',
      frontFace: mirrored ? 'cw' : 'ccw',
      stripIndexFormat: topology === 'line-strip' ? layout.indexFormat : undefined,
    };
    // The label stands for the program's source and bind groups, so programs that differ in these
    // need different labels. Materials with equal state share a pipeline.
    const key = JSON.stringify([program.label, layout.buffers, target, depthStencil, primitive]);
    const known = this.#entries.get(key);
    if (known) return known;

    const entry: PipelineEntry = { p: undefined };
    // Stored before compilation starts, so that a second wish in the meantime doesn't start
    // another. A failed entry stays here too and isn't tried again.
    this.#entries.set(key, entry);
    const module = this.#gpu.moduleFor(program.source);
    // The position is the group's index in the shader: material is 2, and bones come last as 3, so
    // skinning doesn't shift the others.
    const bindGroupLayouts = [layouts.uniform, program.isWorld ? layouts.uniform : layouts.ring, layouts.material];
    if (program.skinned) bindGroupLayouts.push(layouts.bones);
    // Taken back in `finally`, after success and failure alike.
    this.compiling++;
    device
      .createRenderPipelineAsync({
        label: program.label,
        layout: device.createPipelineLayout({ bindGroupLayouts }),
        vertex: { module, entryPoint: 'vs', buffers: layout.buffers },
        fragment: { module, entryPoint: 'fs', targets: [target] },
        primitive,
        depthStencil,
        multisample: { count: samples },
      })
      .then(
        (pipeline) => (entry.p = pipeline),
        ({ message }: Error) => {
          this.#gpu.warnOnce(`pipeline:${key}`, `pipeline failed (${program.name}): ${message}`);
          this.#gpu.fail(`a ${program.name} pipeline failed to build: ${message}`);
        },
      )
      .finally(() => this.compiling--);
    return entry;
  }

  /** Made at once: a clear can't be left out. */
  clearPipeline(colour: boolean, depth: boolean): GPURenderPipeline {
    const { device, format, samples, layouts } = this.#gpu;
    const module = this.#gpu.moduleFor(CLEAR);
    // Colour counts 2 and depth 1: both give index 3, depth alone 1. The shader's depth must
    // replace whatever is there, hence the comparison 'always'.
    return (this.#clears[(colour ? 2 : 0) + (depth ? 1 : 0)] ??= device.createRenderPipeline({
      layout: device.createPipelineLayout({ bindGroupLayouts: [layouts.uniform] }),
      vertex: { module, entryPoint: 'vs' },
      fragment: { module, entryPoint: 'fs', targets: [{ format, writeMask: colour ? GPUColorWrite.ALL : 0 }] },
      depthStencil: { format: DEPTH_FORMAT, depthWriteEnabled: depth, depthCompare: 'always' },
      multisample: { count: samples },
    }));
  }
}
