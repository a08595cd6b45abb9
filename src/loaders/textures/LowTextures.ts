import { fetchBundle } from '../transfer/fetchBundle';
import { whenSession } from '../transfer/whenSession';

/** Which set of textures the game loads. */
export type TextureProfile = 'low' | 'full';

interface LowTextureIndex {
  /** Folder of the copies, below the data path. */
  root: string;
  /** How many of the largest levels the copies lack. */
  skip: number;
  /** Upper-case paths of the textures that have a copy. */
  listed: ReadonlySet<string>;
}

const ROOT = /^_texture-low\/(?!\.{1,2}\/)[A-Za-z0-9._-]+\/$/;

/**
 * Knows which textures have a smaller copy on the host, for devices that would throw the largest levels away.
 *
 * The set only saves bytes: whatever goes wrong with it, the full textures load.
 */
export class _LowTextures {
  readonly PATH = '_bundle/texture-low';
  /** How many of a texture's largest levels a device of the low tier drops. */
  readonly TIER = 2;
  readonly TIMEOUT_MS = 20_000;
  /** Copies that may fail before the set is no longer trusted. */
  readonly MAX_FAILURES = 8;

  #state: 'idle' | 'loading' | 'ready' | 'off' = 'idle';
  #index: LowTextureIndex | undefined;
  readonly #failed = new Set<string>();
  #failures = 0;
  readonly #watchers: ((profile: TextureProfile) => void)[] = [];
  #lastProfile: TextureProfile | null = null;

  /** Fetches the index once the device turns out to be of the low tier. */
  prepare(): void {
    this.#notify();
    if (this.#state !== 'idle' || effectiveSkip() !== this.TIER) return;
    this.#state = 'loading';
    whenSession(() => void this.#fetchIndex());
  }

  /** The path of the copy to load instead, if there is one and the device wants it. */
  lowPathFor(path: string): string | null {
    this.prepare();
    if (this.#state !== 'ready') return null;
    const { root, skip, listed } = this.#index!;
    const key = path.toUpperCase();
    return effectiveSkip() === skip && listed.has(key) && !this.#failed.has(key) ? root + path : null;
  }

  /** A copy did not load: from now on the full file serves. */
  reportFailure(path: string): void {
    this.#failed.add(path.toUpperCase());
    this.#failures++;
    if (this.#failures < this.MAX_FAILURES || this.#state !== 'ready') return;
    this.#state = 'off';
    console.warn(
      `[textures] ${this.#failures} low texture copies failed to load; using the originals for the rest of this session`,
    );
    this.#notify();
  }

  /** The set that a download of all data should fetch; none while the device's tier is unknown. */
  profile(): TextureProfile | null {
    const skip = effectiveSkip();
    if (skip === null) return null;
    return skip === this.TIER && this.#state !== 'off' ? 'low' : 'full';
  }

  watchProfile(watcher: (profile: TextureProfile) => void): void {
    this.#watchers.push(watcher);
  }

  #notify(): void {
    const profile = this.profile();
    if (profile === null || profile === this.#lastProfile) return;
    this.#lastProfile = profile;
    for (const watcher of this.#watchers) {
      try {
        watcher(profile);
      } catch {}
    }
  }

  async #fetchIndex(): Promise<void> {
    try {
      const index = await this.#request();
      this.#index = index;
      this.#state = index ? 'ready' : 'off';
      this.#notify();
      if (index) {
        const { root, skip, listed } = index;
        console.info(`[textures] low texture set ${root}: ${listed.size} textures, for mip skip ${skip}`);
      }
    } catch (error) {
      this.#state = 'off';
      console.info(`[textures] no low texture set: ${(error as Error).message}`);
      this.#notify();
    }
  }

  /** Nothing when the host has no set, which is the ordinary case. */
  async #request(): Promise<LowTextureIndex | undefined> {
    const { ok, status, body } = await fetchBundle(this.PATH, this.TIMEOUT_MS, 'answer');
    if (status === 404) return undefined;
    if (!ok) throw new Error(`HTTP ${status}`);
    return readIndex(new TextDecoder().decode(body));
  }
}

function readIndex(text: string): LowTextureIndex {
  const value: unknown = JSON.parse(text);
  const { root, skip, dirs } = Object(value) as Partial<Record<'root' | 'skip' | 'dirs', unknown>>;
  if (typeof root !== 'string' || !ROOT.test(root) || typeof skip !== 'number' || !dirs) {
    throw new Error('not a texture-low index');
  }
  const listed = Object.entries(dirs as Record<string, string[]>).flatMap(([folder, names]) =>
    names.map((name) => `${folder}/${name}`.toUpperCase()),
  );
  return { root, skip, listed: new Set(listed) };
}

/** Not to be asked before there is a renderer: the texture reader keeps its first verdict on the device. */
function effectiveSkip(): number | null {
  return globalThis.renderer ? DDS.qualityMipSkip() : null;
}

declare global {
  var LowTextures: _LowTextures;
}
globalThis.LowTextures = new _LowTextures();
