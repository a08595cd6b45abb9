/*
 * Draws one fixed view of a land three times in the same page: plain, with its chunks batched, and
 * with its fires batched as well. Each drawing yields its draw calls and the share of colour
 * values that differ from the first, so the plain one has to come first. The page's own drawing is
 * silenced, and nothing after the wait for files gives way to another frame, so the scene stands
 * still between pictures.
 */
import type * as THREE from 'three';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Game, openGame } from '../support/openGame';
import { openRoom } from '../support/openRoom';

const [WILLOWMERE, UNDERCROFT] = [1, 2];

let game: Game;

beforeAll(async () => {
  game = await openGame({ path: '/appversion', browser: { viewport: { width: 480, height: 270 } } });
});
afterAll(() => game?.close());

test('a land and its fires are the same picture in fewer draw calls when batched', async () => {
  // The way in leads through a land that is quick to draw.
  const { page } = await openRoom(game, `flight#zone=${UNDERCROFT}`);
  // As text, because the test runner would rewrite the import.
  await page.evaluate(`import('/src/render/sight.ts').then((it) => Object.assign(globalThis, it))`);
  const { single, land, fires } = await page.evaluate(async (zone) => {
    const drawer = renderer as never as THREE.WebGLRenderer;
    const { render } = drawer;
    drawer.render = () => {};
    await new Promise<void>((done) => flight.visit(zone, done));
    const map = flight.map!;
    await new Promise<void>((done) => map.setViewerInfo(null, done));
    const emitters = new Set<InstanceType<typeof ParticleEmitter>>();
    const { update } = ParticleEmitter.prototype;
    ParticleEmitter.prototype.update = function (dt) {
      // Emitters are collected as they update, so one that stays idle through the wait below gets
      // no batch.
      emitters.add(this);
      return update.call(this, dt);
    };
    // Ends after 120 frames in a row with no file in flight or waiting to be parsed; a busy frame
    // puts the count back to 0.
    for (let quiet = 0; quiet < 120; quiet = TORVLoader.inflight || TORVLoader.parseBacklog() ? 0 : quiet + 1) {
      await new Promise(requestAnimationFrame);
    }

    // From here on no frame passes.
    camera.position.set(5180, 5230, 14);
    camera.lookAt(5206, 5193, 2);
    // A wall that is in the way of somebody gives way in both pictures.
    const { openSight } = globalThis as never as typeof import('#src/render/sight');
    openSight(camera.position, camera.position.clone().set(5192, 5202, 14));
    for (const emitter of emitters) emitter.update(0);
    const gl = drawer.getContext();
    let first: Uint8Array | undefined;
    const draw = () => {
      drawer.info.reset();
      drawer.clear();
      render.call(drawer, scene, camera);
      const pixels = new Uint8Array(4 * gl.drawingBufferWidth * gl.drawingBufferHeight);
      // Read in the same task as the drawing, since the browser may empty the buffer once it has
      // shown it.
      gl.readPixels(0, 0, gl.drawingBufferWidth, gl.drawingBufferHeight, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
      first ??= pixels;
      // Counts colour values, not pixels, and lets each be off by 4. At 480 by 270 there are
      // 518,400 values, so the limit of 0.005 allows fewer than 2,592.
      const differing = pixels.filter((value, i) => Math.abs(value - first![i]) > 4).length / pixels.length;
      return { calls: drawer.info.render.calls, differing };
    };
    const single = draw();
    for (const chunk of map.chunks.values()) StaticBatch.build(chunk);
    const land = draw();
    for (const emitter of emitters) {
      if (!ParticleEmitter.Batch.orderFree(emitter.material)) continue;
      emitter._batch = new ParticleEmitter.Batch(emitter);
      emitter._batch.draw(emitter.particles);
      // The batch shows these particles now; left visible, they would be drawn twice.
      for (const particle of emitter.particles) particle.hide();
    }
    return { single, land, fires: draw() };
  }, WILLOWMERE);
  expect(land.calls).toBeLessThan(single.calls);
  expect(fires.calls).toBeLessThan(land.calls);
  expect(fires.differing).toBeLessThan(0.005);
});
