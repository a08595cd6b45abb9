import * as THREE from 'three';
import { keepPrograms } from '#src/platform/scene/SceneRenderer';

/** Draws as usual, but no call and no upload reaches the graphics card once the first frame has set everything up. */
export function createRenderer(): { renderer: THREE.WebGLRenderer; stub(): void } {
  const renderer = new THREE.WebGLRenderer();
  keepPrograms(renderer);
  renderer.setSize(1280, 720);
  return { renderer, stub: () => stubDrawing(renderer) };
}

export function stubDrawing(renderer: THREE.WebGLRenderer): void {
  const context = renderer.getContext() as unknown as Record<string, unknown>;
  for (const name in context) {
    if (
      /^(draw[EA]|uniform|bind|vertexAttrib|useProgram|enable|disable|blend|depth|clear|active|cull|front|tex|buffer|pixelStore)/.test(
        name,
      )
    ) {
      context[name] = () => {};
    }
  }
}
