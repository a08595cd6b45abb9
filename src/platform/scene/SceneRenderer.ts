import * as THREE from 'three';
import './plainColours';

/** What the client asks of a renderer. Whatever takes the WebGL renderer's place answers the same calls. */
export interface SceneRenderer
  extends Pick<
    THREE.WebGLRenderer,
    | 'domElement'
    | 'render'
    | 'clear'
    | 'setSize'
    | 'getPixelRatio'
    | 'setPixelRatio'
    | 'getClearColor'
    | 'getClearAlpha'
    | 'setClearColor'
    | 'setViewport'
    | 'setScissor'
    | 'setScissorTest'
  > {
  /** Only the WebGL renderer has one. */
  getContext?(): WebGLRenderingContext | WebGL2RenderingContext;
  /** These three only the WebGPU renderer has. It shows its frames on a canvas of its own, behind `domElement`. */
  readonly isWebGPU?: boolean;
  readonly presentCanvas?: HTMLCanvasElement;
  /** Makes it record the still parts of every chunk anew. */
  invalidateBundles?(): void;
  /** Whether DXT textures go to the graphics card as they are. */
  supportsCompressedTextureS3TC(): boolean;
  supportsBlendMinMax(): boolean;
}

/** A WebGL renderer that shows colours as they are stored. Throws where the device refuses a context. */
export function createWebGLRenderer(options: THREE.WebGLRendererParameters): THREE.WebGLRenderer & SceneRenderer {
  const renderer = new THREE.WebGLRenderer(options);
  renderer.outputColorSpace = THREE.LinearSRGBColorSpace;
  keepPrograms(renderer);
  return Object.assign(renderer, {
    supportsCompressedTextureS3TC: () => renderer.extensions.has('WEBGL_compressed_texture_s3tc'),
    supportsBlendMinMax: () => true,
  });
}

/** Programs take long to compile: they stay when the last material that draws with them goes, for the next zone's. */
export function keepPrograms({ info }: THREE.WebGLRenderer): void {
  const programs = info.programs!;
  programs.push = (...added) => {
    for (const program of added) program.usedTimes++;
    return Array.prototype.push.apply(programs, added);
  };
}
