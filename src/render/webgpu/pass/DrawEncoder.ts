/*
 * Turns draw items into WebGPU commands in two steps: `prepare` leaves on the item all that its
 * draw needs, and `encodeItem` writes the commands from there. What was bound last is remembered
 * from item to item, so `forgetBound` must come before the first item of a new encoder. `nextPass`
 * ends the time for which a geometry, once checked, counts as fresh.
 */
import * as THREE from 'three';
import { isMirrored, takesTwoPasses } from '#src/platform/scene/drawRules';
import { GROUP } from '../Gpu';
import { inputFresh, type VertexInput, type VertexLayout } from '../resources/Geometries';
import { stateCode } from '../resources/renderState';
import type { Stores } from '../Stores';
import type { DrawItem, PipelineChoice } from './DrawItem';

type Encoder = GPURenderPassEncoder | GPURenderBundleEncoder;

const POINT_VERTICES = 6;

/** Encodes draws into a pass or a bundle, and leaves out each command that would set what is set already. */
export class DrawEncoder {
  /** Draws encoded so far. */
  calls = 0;
  readonly #stores: Stores;
  readonly #skinOffset = new Uint32Array(1);
  #pass = 0;

  #pipeline: GPURenderPipeline | undefined;
  #material: GPUBindGroup | undefined;
  /**
   * No offset is negative, so the first skinned item gets its bones bound in any case.
   */
  #skin = -1;
  #input: VertexInput | undefined;

  constructor(stores: Stores) {
    this.#stores = stores;
  }

  /** From now on each geometry is looked at once more. */
  nextPass(): void {
    this.#pass++;
  }

  /** A new encoder has nothing set, nor has a pass that has just replayed bundles. */
  forgetBound(): void {
    this.#pipeline = this.#material = this.#input = undefined;
    this.#skin = -1;
  }

  /** Brings the item's buffers, textures and pipelines up to date. False if it can't be drawn yet. */
  prepare(item: DrawItem): boolean {
    const input = this.#itemInput(item);
    if (!input) return false;
    const { material, hasSides } = item;
    // Called for what it leaves in `item.group`: `encodeItem` binds that, and a chunk's recording
    // compares it.
    this.#stores.groups.materialGroup(item);
    const isSplit = hasSides && takesTwoPasses(material);
    const side = isSplit ? THREE.FrontSide : hasSides ? material.side : THREE.DoubleSide;
    item.pipe = this.#itemPipeline(item, item.pipe, input.layout, side);
    // Cleared when the material no longer takes two passes, or `encodeItem` would go on drawing
    // the back.
    item.backPipe = isSplit ? this.#itemPipeline(item, item.backPipe, input.layout, THREE.BackSide) : undefined;
    return item.pipe.entry.p !== undefined && (!item.backPipe || item.backPipe.entry.p !== undefined);
  }

  /** Takes an item that was prepared in this pass. */
  encodeItem(encoder: Encoder, item: DrawItem): void {
    const { ring, skins } = this.#stores;
    const input = item.input!;
    const { drawRange } = item.geometry;
    const first = Math.max(0, drawRange.start);
    // With 36 vertices or indices, a range from 30 with a count of 12 gives min(36, 42) - 30 = 6.
    // An infinite count draws up to the end, and a start beyond the end draws nothing.
    const count = Math.min(input.count, drawRange.start + drawRange.count) - first;
    if (count <= 0) return;

    if (item.slot) encoder.setBindGroup(GROUP.OBJECT, item.slot.bg);
    else encoder.setBindGroup(GROUP.OBJECT, ring.group, ring.offsets, item.rec, 1);
    const { bg } = item.group!;
    if (bg !== this.#material) encoder.setBindGroup(GROUP.MATERIAL, (this.#material = bg));
    if (item.program.skinned && item.skinOffset !== this.#skin) {
      this.#skin = this.#skinOffset[0] = item.skinOffset;
      encoder.setBindGroup(GROUP.BONES, skins.group, this.#skinOffset, 0, 1);
    }
    if (input !== this.#input) this.#bindInput(encoder, input);

    // Back faces go first, so that the front ones blend over them.
    if (item.backPipe) this.#draw(encoder, item, item.backPipe, first, count);
    this.#draw(encoder, item, item.pipe!, first, count);
  }

  #draw(encoder: Encoder, item: DrawItem, { entry }: PipelineChoice, first: number, count: number): void {
    if (entry.p !== this.#pipeline) encoder.setPipeline((this.#pipeline = entry.p!));
    // Here each vertex of the geometry is an instance, so the range selects instances.
    if (item.program.instanced) encoder.draw(POINT_VERTICES, count, 0, first);
    else if (item.input!.index) encoder.drawIndexed(count, 1, first);
    else encoder.draw(count, 1, first);
    this.calls++;
  }

  #bindInput(encoder: Encoder, input: VertexInput): void {
    const { bufs, index } = input;
    const bound = this.#input;
    // Going from buffers A, B to A, C sets slot 1 alone.
    for (let i = 0; i < bufs.length; i++) if (bufs[i] !== bound?.bufs[i]) encoder.setVertexBuffer(i, bufs[i]);
    if (index && index !== bound?.index) encoder.setIndexBuffer(index, input.layout.indexFormat!);
    this.#input = input;
  }

  #itemInput(item: DrawItem): VertexInput | undefined {
    let { input } = item;
    // The mark is on the input itself, so preparing the item again in the same pass skips the
    // comparison with its geometry.
    if (input?.freshIn === this.#pass) return input;
    if (!input || !inputFresh(input, item.geometry)) {
      input = item.input = this.#stores.geometries.vertexInput(item.geometry, item.program);
    }
    if (input) input.freshIn = this.#pass;
    return input;
  }

  #itemPipeline(
    { material, object, program, topology, hasSides }: DrawItem,
    last: PipelineChoice | undefined,
    layout: VertexLayout,
    side: THREE.Side,
  ): PipelineChoice {
    const code = stateCode(material);
    const mirrored = hasSides && isMirrored(object.matrixWorld);
    // Handing back the same object matters beyond the saved lookup: a chunk's recording compares
    // `item.pipe` by identity, and a new one makes it stale.
    if (last?.code === code && last.layout === layout && last.side === side && last.mirrored === mirrored) {
      // With the offset off, a change of its factor or units makes no new choice.
      if (!material.polygonOffset) return last;
      if (last.offsetFactor === material.polygonOffsetFactor && last.offsetUnits === material.polygonOffsetUnits) {
        return last;
      }
    }
    const entry = this.#stores.pipelines.pipelineFor({ program, material, layout, topology, side, mirrored });
    const { polygonOffsetFactor: offsetFactor, polygonOffsetUnits: offsetUnits } = material;
    return { entry, layout, code, side, mirrored, offsetFactor, offsetUnits };
  }
}
