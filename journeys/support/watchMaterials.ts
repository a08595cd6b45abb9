import type { Page } from 'playwright';

const EVERY_MS = 500;

/**
 * Looks through a page's scenes now and then, whether it draws or not, for what the WebGPU renderer couldn't draw: one
 * such material sends its players back to WebGL for two weeks.
 */
export async function watchMaterials(page: Page, unported: Set<string>): Promise<void> {
  await page.exposeFunction('tellUnported', (what: string) => void unported.add(what));
  await page.addInitScript(`setInterval(() => {
    for (const root of [globalThis.scene, globalThis.skyScene, globalThis.spriteScene]) {
      if (root) globalThis.WGPURenderer?.findUnported(root).forEach((what) => tellUnported(what));
    }
  }, ${EVERY_MS})`);
}
