/** The game as players get it, security headers and all, on the WebGPU renderer and on its way back. */
import type { Page } from 'playwright';
import type * as THREE from 'three';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openGame } from '../support/openGame';
import { openPlayground, type Playground } from '../support/openPlayground';

/**
 * The first two tests share this playground. The last one opens a game of its own, because closing
 * that game has to fail.
 */
let game: Playground;

beforeAll(async () => {
  game = await openPlayground({ config: { webgl: false }, browser: { viewport: { width: 320, height: 180 } } });
});
afterAll(() => game?.close());

/**
 * Without a verdict in storage `'{}'` is parsed instead, so the reason is undefined and the
 * comparison in the test fails, not the parsing.
 */
const verdictOf = (page: Page) => page.evaluate(() => JSON.parse(localStorage.tbWebGPUVerdict ?? '{}').reason);

/** As the switch does where there is a graphics card. */
async function switchOn(page: Page): Promise<void> {
  // The empty `then` drops what `enable` resolves with, so nothing has to be serialised on its way
  // from the page to the test.
  await page.evaluate(() => WebGPUSwitch.enable({ guard: true }).then(() => {}));
  await drawsMore(page);
}

/**
 * Takes the count of calls first and waits for a higher one, so that nothing drawn earlier can
 * pass for new work. `compiling` must be 0 in the same look.
 */
async function drawsMore(page: Page): Promise<void> {
  const before = await page.evaluate(() => WebGPUSwitch.active!.stats().calls);
  await page.waitForFunction((calls) => {
    const stats = WebGPUSwitch.active!.stats();
    return stats.calls > calls && stats.compiling === 0;
  }, before);
}

/** Whether the world shows through the page: a picture of one colour packs to next to nothing. */
async function showsWorld(page: Page): Promise<boolean> {
  // Without its interface the page can't make the picture large by itself. The style stays in the
  // page, so the later `elementFromPoint` doesn't meet the hidden elements either.
  await page.addStyleTag({ content: 'body > :not(canvas) { display: none !important }' });
  return (await page.screenshot()).length > 20_000;
}

test('a machine without a graphics card is turned away, once', async () => {
  const page = await game.startPage();
  await page.waitForFunction(() => WebGPUSwitch.mode, undefined, { timeout: 90_000 });
  expect(await verdictOf(page)).toBe('the only WebGPU adapter is software');
  await page.reload();
  // Right after the reload the global may not exist yet; its bare name would throw, where
  // `globalThis` with `?.` just keeps waiting. Local storage outlives the reload, and with it the
  // verdict.
  await page.waitForFunction(() => globalThis.WebGPUSwitch?.mode === 'webgl');
  expect(await page.evaluate(() => WebGPUSwitch.lastError)).toBeUndefined();
  await page.close();
});

test('the game goes on when the page is hidden and shown, the device is lost, or a strange material comes', async () => {
  const { page } = await game.enter({ draw: true });
  await page.evaluate(() => Settings.set('viewDistance', 100));
  await switchOn(page);
  expect(await showsWorld(page)).toBe(true);

  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Page.setWebLifecycleState', { state: 'frozen' });
  await devtools.send('Page.setWebLifecycleState', { state: 'active' });
  // From 320 by 180 to 300 by 200: narrower but taller, so the point (150, 195) checked below lies
  // under the old bottom edge.
  await page.setViewportSize({ width: 300, height: 200 });
  await page.waitForFunction(() => WebGPUSwitch.active!.presentCanvas.height === 200);
  await drawsMore(page);
  // Also where the window has grown.
  expect(await page.evaluate(() => document.elementFromPoint(150, 195) === renderer.domElement)).toBe(true);
  expect(await page.evaluate(() => WebGPUSwitch.active!.stats().warnings)).toEqual([]);

  // Destroying the device counts as losing it, and the page must then put a renderer without
  // `isWebGPU` in place by itself.
  await page.evaluate(() => WebGPUSwitch.active!.device.destroy());
  await page.waitForFunction(() => !renderer.isWebGPU);
  expect(await showsWorld(page)).toBe(true);

  await switchOn(page);
  await page.evaluate(() => {
    const dome = skyObject as THREE.Mesh<never, THREE.ShaderMaterial>;
    const { material } = dome;
    // One more space changes the shader's text but not its picture. That is enough for the
    // material to be refused under its new name.
    dome.material = Object.assign(material.clone(), { name: 'odd', fragmentShader: `${material.fragmentShader} ` });
    // Drawn by hand and put back in the same run of script, so no frame of the game itself comes
    // upon the odd material.
    renderer.render(skyScene, camera);
    dome.material = material;
  });
  await page.waitForFunction(() => !renderer.isWebGPU);
  expect(await verdictOf(page)).toBe('something this renderer cannot draw yet (a ShaderMaterial odd)');
  expect(await showsWorld(page)).toBe(true);
  expect(game.errors).toEqual([]);
});

test('any journey fails that comes past a material without a twin', async () => {
  const other = await openGame({ production: true, config: { state: 'empty' } });
  await other.page.waitForFunction(() => globalThis.debugCamFrust);
  await other.page.evaluate(() => {
    Object.assign(debugCamFrust.material, { alphaHash: true });
    scene.add(debugCamFrust);
    const { findUnported } = WGPURenderer;
    // Settles after the first search of a scene: the timer set inside the wrapper can fire only
    // when the original `findUnported` is through. Closing the game sooner could miss the find.
    return new Promise((looked) => {
      Object.assign(WGPURenderer, {
        findUnported(root: THREE.Object3D) {
          setTimeout(looked);
          return findUnported(root);
        },
      });
    });
  });
  await expect(other.close()).rejects.toThrow('LineBasicMaterial with alphaHash');
});
