import * as THREE from 'three';
import './plainColours';

/** What the client asks of a renderer. Whatever takes the WebGL renderer's place answers the same calls. */
export type SceneRenderer = Pick<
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
>;

/** A WebGL renderer that shows colours as they are stored. Throws where the device refuses a context. */
export function createWebGLRenderer(options: THREE.WebGLRendererParameters): THREE.WebGLRenderer {
  const renderer = new THREE.WebGLRenderer(options);
  renderer.outputColorSpace = THREE.LinearSRGBColorSpace;
  return renderer;
}
