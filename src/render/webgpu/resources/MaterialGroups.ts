/*
 * Supplies the bind group with a draw's textures, their samplers and a small uniform record that
 * holds the alpha test. A draw item remembers its group and the textures it was built from; as
 * long as both still agree with the material, that group is returned. Otherwise the texture
 * entries are looked up, which may upload, and an equal group is sought in the list kept on the
 * youngest of them before a new one is made. Retiring an entry empties its list, so groups listed
 * there are no longer found.
 */
import type * as THREE from 'three';
import type { Gpu } from '../Gpu';
import type { DrawItem } from '../pass/DrawItem';
import { TEXTURE_SLOTS } from '../programs/prefixes';
import type { TextureEntry, Textures } from './Textures';

/** The textures of a draw and its alpha test. All materials that agree in these share one. */
export interface MaterialGroup {
  readonly bg: GPUBindGroup;
  readonly entries: readonly TextureEntry[];
  readonly alphaTest: number;
}

type AnyMaterial = THREE.Material & { map?: THREE.Texture | null; uniforms?: Record<string, THREE.IUniform> };

/** Finds the bind group of each draw's material. */
export class MaterialGroups {
  count = 0;
  readonly #gpu: Gpu;
  readonly #textures: Textures;
  readonly #records = new Map<string, GPUBuffer>();
  readonly #wanted: TextureEntry[];

  constructor(gpu: Gpu, textures: Textures) {
    this.#gpu = gpu;
    this.#textures = textures;
    this.#wanted = new Array(TEXTURE_SLOTS).fill(textures.WHITE);
  }

  /** Asked for each draw of each frame: while nothing has changed it only compares. */
  materialGroup(item: DrawItem): MaterialGroup {
    const { group, textures } = item;
    if (!group || group.alphaTest !== item.material.alphaTest) return this.#buildGroup(item);
    for (let slot = 0; slot < textures.length; slot++) {
      const texture = texAt(item, slot);
      if (texture !== textures[slot]) return this.#buildGroup(item);
      const entry = group.entries[slot];
      // Without a texture there is no version to compare. One whose picture hasn't arrived stands
      // on BLACK at version 0: if its own version is 1, each draw comes back to #buildGroup until
      // the upload succeeds.
      if (texture && (entry.retired || entry.version !== texture.version)) return this.#buildGroup(item);
    }
    return group;
  }

  #buildGroup(item: DrawItem): MaterialGroup {
    const { WHITE, BLACK } = this.#textures;
    // An empty uniform reads as nothing, but a material without a map shows its colour.
    const missing = item.program.textures ? BLACK : WHITE;
    // This array is reused by each lookup, so a new group must get a copy. Slots that the program
    // doesn't use stay WHITE.
    const wanted = this.#wanted.fill(WHITE);
    let youngest = WHITE;
    for (let slot = 0; slot < item.textures.length; slot++) {
      const texture = (item.textures[slot] = texAt(item, slot));
      wanted[slot] = texture ? this.#textures.texEntry(texture) : missing;
      // The same set of entries leads to the same youngest one, so an equal group is found in that
      // one list. WHITE was made first and has id 0, so it is a valid start.
      if (wanted[slot].id > youngest.id) youngest = wanted[slot];
    }

    const { alphaTest } = item.material;
    const { groups } = youngest;
    for (let i = 0; i < groups.length; i++) {
      if (groups[i].alphaTest === alphaTest && holds(groups[i], wanted)) return (item.group = groups[i]);
    }
    item.group = this.#newGroup([...wanted], alphaTest);
    groups.push(item.group);
    return item.group;
  }

  #newGroup(entries: TextureEntry[], alphaTest: number): MaterialGroup {
    // With an alpha test of 0.5 and an opaque texture in the first slot alone, the key is
    // "0.5,1,0,0". Groups with different textures but equal records share a buffer.
    const record = [alphaTest, entries[0].opaque, entries[1].opaque, entries[2].opaque];
    let buffer = this.#records.get(record.join());
    if (!buffer) {
      buffer = this.#gpu.newBuffer(new Float32Array(record), GPUBufferUsage.UNIFORM);
      this.#records.set(record.join(), buffer);
    }
    this.count++;
    const slots = entries.flatMap(({ sampler, view }) => [sampler, view]);
    return { bg: this.#gpu.bindGroup(this.#gpu.layouts.material, { buffer }, ...slots), entries, alphaTest };
  }
}

/**
 * A uniform that the material lacks counts as null, not undefined, so that the comparison with the
 * remembered textures stays exact.
 */
function texAt({ program, material }: DrawItem, slot: number): THREE.Texture | null {
  const { textures } = program;
  return (
    (textures ? (material as AnyMaterial).uniforms![textures[slot]]?.value : (material as AnyMaterial).map) ?? null
  );
}

function holds({ entries }: MaterialGroup, wanted: readonly TextureEntry[]): boolean {
  for (let slot = 0; slot < TEXTURE_SLOTS; slot++) if (entries[slot] !== wanted[slot]) return false;
  return true;
}
