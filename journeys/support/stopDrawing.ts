import type { Page } from 'playwright';

/**
 * Lets the page's next load run without a graphics card: everything is there but the picture. Call it before `goto`.
 * Software drawing takes most of a machine, and tells nothing about what isn't seen.
 */
export async function stopDrawing(page: Page): Promise<void> {
  // Outside the test runner, functions are compiled with calls of a helper that the page doesn't have.
  await page.addInitScript(`(() => { const __name = (it) => it; (${install})(); })()`);
}

/** Runs in the page, before its scripts. */
function install(): void {
  // What is transparent is laid out and can be clicked, but never painted.
  const unseen = new CSSStyleSheet();
  unseen.replaceSync('html { opacity: 0 }');
  document.adoptedStyleSheets.push(unseen);

  const gl = WebGL2RenderingContext.prototype as unknown as Record<string, unknown>;
  const { VERSION, SHADING_LANGUAGE_VERSION, SCISSOR_BOX, VIEWPORT } = WebGL2RenderingContext;
  const parameters: Record<number, unknown> = {
    [VERSION]: 'WebGL 2.0',
    [SHADING_LANGUAGE_VERSION]: 'WebGL GLSL ES 3.00',
    [SCISSOR_BOX]: [0, 0, 1, 1],
    [VIEWPORT]: [0, 0, 1, 1],
  };
  const answers: Record<string, unknown> = {
    getParameter: (name: number) => parameters[name] ?? 4096,
    getContextAttributes: () => ({ alpha: true, antialias: true }),
    getShaderPrecisionFormat: () => ({ precision: 23, rangeMin: 127, rangeMax: 127 }),
    getExtension: (name: string) => (name.includes('s3tc') ? {} : null),
    getSupportedExtensions: () => [],
  };
  const nothing = () => ({});
  const context = new Proxy(answers, {
    get: (_, name: string) => answers[name] ?? (/^[A-Z]/.test(name) ? gl[name] : nothing),
  });
  const { getContext } = HTMLCanvasElement.prototype;
  HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, kind: string, ...rest: unknown[]) {
    return kind.includes('webgl') ? context : getContext.call(this, kind as '2d', ...(rest as []));
  } as typeof getContext;

  let renderer: object | undefined;
  Object.defineProperty(globalThis, 'renderer', {
    configurable: true,
    get: () => renderer,
    set(made: object) {
      renderer = Object.assign(made, { render() {}, clear() {} });
    },
  });
}
