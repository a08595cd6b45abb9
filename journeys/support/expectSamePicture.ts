import { mkdir, writeFile } from 'node:fs/promises';
import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { TwinRenderers } from '#src/render/webgpu/testing/TwinRenderers';

const FOLDER = '.cache/pictures';
/** Share of the pixels: the two round the edges of things a little differently. */
const MOST_DIFFERENT = 0.01;
const MOST_PATCHES = 40;
const LEAST_COLOURS = 50;

declare global {
  var twins: TwinRenderers | undefined;
}

/**
 * Has both renderers draw the page's next frame, and leaves the pictures in `.cache/pictures`.
 * The page must play the sources with `config.webgl` false, and have been told to `drawOnlyToCompare`.
 */
export async function expectSamePicture(page: Page, name: string): Promise<void> {
  await page.waitForFunction(() => globalThis.twins !== undefined);
  const { different, patches, colours, picture, failures } = await page.evaluate(async () => ({
    ...(await twins!.compare()),
    failures: [...twins!.failures],
  }));
  const file = `${FOLDER}/${name.replace(/\W+/g, '-')}.png`;
  await mkdir(FOLDER, { recursive: true });
  await writeFile(file, picture.split(',')[1], 'base64');
  expect.soft(failures, name).toEqual([]);
  expect.soft(colours, file).toBeGreaterThan(LEAST_COLOURS);
  expect.soft(patches, file).toBeLessThan(MOST_PATCHES);
  expect.soft(different, file).toBeLessThan(MOST_DIFFERENT);
}

/**
 * Call it before `goto`: the page then draws only for comparisons, and without smoothed edges, since the two take their
 * samples at different spots of a pixel.
 */
export async function drawOnlyToCompare(page: Page): Promise<void> {
  await page.addInitScript(`{
    const { getContext } = HTMLCanvasElement.prototype;
    HTMLCanvasElement.prototype.getContext = function (kind, options) {
      return getContext.call(this, kind, { ...options, antialias: false });
    };
    let slot;
    Object.defineProperty(globalThis, 'renderer', {
      get: () => globalThis.twins?.both ?? slot,
      set(gl) {
        slot = Object.create(gl, { render: { value() {} }, clear: { value() {} } });
        import('/src/render/webgpu/testing/TwinRenderers.ts').then(async ({ TwinRenderers }) => {
          globalThis.twins = await TwinRenderers.beside(gl);
        });
      },
    });
  }`);
}
