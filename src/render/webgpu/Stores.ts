/*
 * Builds the parts of the WebGPU renderer that outlive a frame, each on the same `Gpu`, and hands
 * them out as one read-only record whose type is taken from the function that makes it.
 */
import type { Gpu } from './Gpu';
import { DrawItems } from './pass/DrawItems';
import { DrawRing } from './records/DrawRing';
import { FrameRecord } from './records/FrameRecord';
import { ObjectSlots } from './records/ObjectSlots';
import { SkinArena } from './records/SkinArena';
import { Geometries } from './resources/Geometries';
import { MaterialGroups } from './resources/MaterialGroups';
import { Pipelines } from './resources/Pipelines';
import { Textures } from './resources/Textures';

export type Stores = Readonly<ReturnType<typeof createStores>>;

/** All that the renderer keeps from frame to frame. It ends with the device. */
export function createStores(gpu: Gpu) {
  // Made ahead of the rest, since the material groups and the draw items must work on these same
  // instances.
  const textures = new Textures(gpu);
  const slots = new ObjectSlots(gpu);
  return {
    gpu,
    textures,
    groups: new MaterialGroups(gpu, textures),
    geometries: new Geometries(gpu),
    pipelines: new Pipelines(gpu),
    frame: new FrameRecord(gpu),
    slots,
    ring: new DrawRing(gpu),
    skins: new SkinArena(gpu),
    items: new DrawItems(gpu, slots),
  };
}
