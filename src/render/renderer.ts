import { createWebGLRenderer, type SceneRenderer } from '../platform/scene/SceneRenderer';
import { messageOf } from '../util/text/messageOf';
import { fatalNoWebGL } from './fatalNoWebGL';
import { isAppleMobile } from './isAppleMobile';

declare global {
  /** Phones and tablets that get a smaller memory budget. */
  var APPLE_MOBILE: boolean;
  var MAX_PIXEL_RATIO: number;
  /** Whatever draws at this moment: read it afresh at each use. Its canvas is the page's input surface. */
  var renderer: SceneRenderer;
}

globalThis.APPLE_MOBILE = isAppleMobile();
globalThis.MAX_PIXEL_RATIO = APPLE_MOBILE ? 1.5 : Number.POSITIVE_INFINITY;

const failure = probeWebGL();
if (failure) fatalNoWebGL(failure);
globalThis.renderer = startRenderer();

/** What keeps the device from drawing, if anything does. */
function probeWebGL(): string | undefined {
  if (!('WebGLRenderingContext' in globalThis)) return 'The browser reports no WebGL support at all.';
  try {
    const canvas = document.createElement('canvas');
    const context = (canvas.getContext('webgl') ?? canvas.getContext('experimental-webgl')) as WebGLRenderingContext;
    if (!context) return 'A WebGL context could not be created.';
    // A browser allows only a few contexts, so the probe gives its own back at once.
    context.getExtension('WEBGL_lose_context')?.loseContext();
  } catch (error) {
    return `A WebGL context could not be created (${messageOf(error)}).`;
  }
}

function startRenderer(): SceneRenderer {
  const native = devicePixelRatio || 1;
  const ratio = Math.min(native, MAX_PIXEL_RATIO);
  const antialias = !APPLE_MOBILE;
  try {
    const renderer = createWebGLRenderer({ antialias });
    renderer.setPixelRatio(ratio);
    renderer.setSize(innerWidth, innerHeight);
    document.body.append(renderer.domElement);
    // Two fingers and the right button move the camera: neither zooms the page or opens a menu.
    renderer.domElement.style.touchAction = 'none';
    renderer.domElement.addEventListener('contextmenu', (event) => event.preventDefault());
    renderer.setClearColor(0x888888, 1);
    renderer.autoClear = false;
    console.log(
      `[render] pixel ratio: ${ratio} (native ${native}), msaa: ${antialias ? 'on' : 'off'}, ` +
        `profile: ${APPLE_MOBILE ? 'apple-mobile' : 'default'}`,
    );
    return renderer;
  } catch (error) {
    return fatalNoWebGL(`The renderer failed to start (${messageOf(error)}).`);
  }
}
