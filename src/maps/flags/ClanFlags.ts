import type * as THREE from 'three';
import type { ModelListManager } from '../../datamanagers/scene/ModelListManager';
import { qualityMipSkip } from '../../loaders/textures/textureQuality';
import type { MapManager } from '../MapManager';
import { askSite, fetchSitePicture, showPicture } from './sitePictures';

const CLOTH_TEX_RE = /[\\/]CLANFLAG_DEFAULT[^\\/]*\.DDS$/i;
/** Pixels across a cloth, which is twice as high. */
const WIDTH = { usual: 512, low: 256 };

/** As the website tells it; `slot` counts from 1, and `v` is the picture's version. */
interface Slot {
  slot?: unknown;
  clan_id?: unknown;
  v?: string | number;
}

/** The flags that clans fly in one zone. The website says whose is where, once for each visit. */
export class _ClanFlags {
  readonly MAP_ID = 2;
  readonly SLOTS = 11;
  /** Each visit has a map of its own; what comes for an earlier one is dropped. */
  #map: MapManager | null = null;
  readonly #textures: THREE.Texture[] = [];

  /** Called in every frame. */
  update(): void {
    const { map } = GZM;
    if (!map || map === this.#map || map.mapIdx < 0 || !map.decoModelMgr) return;
    this.#map = map;
    for (const texture of this.#textures.splice(0)) texture.dispose();
    if (map.mapIdx === this.MAP_ID) void this._load(map, map.decoModelMgr);
  }

  /** The numbers of the materials, a flag each. */
  _clothMaterials({ data }: ModelListManager): number[] {
    return data.materials
      .flatMap(({ texturePath }, i) => (CLOTH_TEX_RE.test(texturePath) ? [i] : []))
      .slice(0, this.SLOTS);
  }

  async _load(map: MapManager, models: ModelListManager): Promise<void> {
    const cloths = this._clothMaterials(models);
    if (cloths.length === 0) return;
    const slots: unknown = await askSite('/clan-flags', async (response) => (await response.json()).slots);
    if (map !== this.#map || !Array.isArray(slots)) return;
    const width = qualityMipSkip() > 0 ? WIDTH.low : WIDTH.usual;
    const hoist = async (entry: Slot | null) => {
      const cloth = cloths[Math.trunc(Number(entry?.slot)) - 1];
      const clanId = Number(entry?.clan_id);
      if (cloth === undefined || !(clanId > 0)) return;
      const query = new URLSearchParams({ v: String(entry?.v || 0) });
      const flag = await fetchSitePicture(`/clan-flag/${clanId >>> 0}?${query}`, width, 2 * width);
      if (!flag || map !== this.#map) return;
      this.#textures.push(flag);
      showPicture(models._createMaterial(cloth), flag);
    };
    await Promise.all(slots.map(hoist));
  }
}

declare global {
  var ClanFlags: _ClanFlags;
}
globalThis.ClanFlags = new _ClanFlags();
