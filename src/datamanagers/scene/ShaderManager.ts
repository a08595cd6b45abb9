import type * as THREE from 'three';
import { SceneShaderMaterial } from '../../platform/scene/SceneShaderMaterial';
import { MultiWait } from '../../util/MultiWait';

/** Beside the page, outside the data route and its session. */
const SHADER_DATA_PATH = 'shaders/';

export type ShaderOptions = Omit<THREE.ShaderMaterialParameters, 'defaultAttributeValues'> & {
  /** What a vertex has that its geometry says nothing about. */
  defaultAttributeValues?: Record<string, number[]>;
};

type TextCallback = (text: string) => void;

/**
 * The game's own materials by name, made of shader files. Nobody draws with them: callers copy one and give the copy
 * uniforms of its own. Without its files the game can't draw, so they are asked for until they come.
 */
export class _ShaderManager {
  /** Each file's text, empty until it has arrived, and who waits for it. */
  readonly shaders = new Map<string, { shader: string; waiters: TextCallback[] }>();
  readonly materials = new Map<string, THREE.ShaderMaterial>();
  readonly waitAll = new MultiWait();

  register(name: string, vertexFile: string, fragmentFile: string, options: ShaderOptions = {}): void {
    const texts = { vertexShader: '', fragmentShader: '' };
    const both = new MultiWait();
    const load = (file: string, kind: keyof typeof texts) => {
      const arrived = both.one();
      this._loadShader(SHADER_DATA_PATH + file, (text) => {
        texts[kind] = text;
        arrived();
      });
    };
    const built = this.waitAll.one();
    load(vertexFile, 'vertexShader');
    load(fragmentFile, 'fragmentShader');
    both.wait(() => {
      this.materials.set(name, new SceneShaderMaterial({ ...options, ...texts } as THREE.ShaderMaterialParameters));
      built();
    });
  }

  /** Calls back once every material registered so far is ready. Only the latest callback waits. */
  init(callback: () => void): void {
    this.waitAll.wait(callback);
  }

  /** Nothing while the material's files haven't arrived. */
  get(name: string): THREE.ShaderMaterial | undefined {
    return this.materials.get(name);
  }

  _loadShader(path: string, callback: TextCallback): void {
    const known = this.shaders.get(path);
    if (known) {
      if (known.shader) callback(known.shader);
      else known.waiters.push(callback);
      return;
    }

    const entry = { shader: '', waiters: [callback] };
    this.shaders.set(path, entry);
    NeededLoads.load<string>(
      this,
      path,
      (done, failed) => void fetchText(path).then(done, failed),
      (text) => {
        entry.shader = text;
        for (const waiter of entry.waiters.splice(0)) waiter(text);
      },
    );
  }
}

/** Rejects with the status, 0 for a lost connection. */
async function fetchText(path: string): Promise<string> {
  const response = await fetch(path).catch(() => Promise.reject(0));
  if (!response.ok) throw response.status;
  return response.text();
}

declare global {
  var ShaderManager: _ShaderManager;
}
globalThis.ShaderManager = new _ShaderManager();
