/** Runs in a page, for the two comparisons of the renderers. */
import type * as THREE from 'three';
import { config } from '#src/config';
import { AVTBODYPART } from '#src/constants/avatar';
import type { SceneRenderer } from '#src/platform/scene/SceneRenderer';

/**
 * Opens the real client on a town square with sixty dressed figures, and prepares a WebGPU and a
 * WebGL renderer to draw it. openBothRenderers loads the town first, then warms up each renderer,
 * and replaces graphics calls by functions that do nothing. What drawWith costs afterwards is
 * mainly the work of the renderers on the processor. Both draw the same global scenes through the
 * same camera.
 */
const WILLOWMERE = 1;
const SQUARE = { x: 5200, y: 5200 };
const FIGURES = 60;
const IN_A_ROW = 10;
/** Metres. */
const APART = 1.3;

const nothing = () => {};

async function until(isDone: () => boolean): Promise<void> {
  // At least one frame passes before the first check, so work that was just asked for has a chance
  // to begin.
  do await new Promise(requestAnimationFrame);
  while (!isDone());
}

/** The client, with a dressed crowd on the square; nothing is drawn meanwhile. */
async function openCrowdedTown(): Promise<void> {
  // The client is imported dynamically because static imports would run before these settings are
  // made.
  Object.assign(config, { state: 'empty', webgl: true });
  await import('#src/client');
  await import('#src/core');
  const context = renderer.getContext!();
  // The lists of names stubbed in openBothRenderers leave these three out, as they are already
  // replaced here.
  context.drawElements = context.drawArrays = context.clear = nothing;
  const { CORE_MANIFEST } = await import('#src/states/login/CORE_MANIFEST');
  const { openTestZone } = await import('#src/states/developer/openTestZone');
  await new Promise<void>((done) => GDM.get(...CORE_MANIFEST, () => done()));
  const map = await new Promise<ReturnType<typeof openTestZone>>((done) =>
    openTestZone(WILLOWMERE, (opened) => opened.setViewerInfo(SQUARE, () => done(opened))),
  );

  const ground = map.findGroundHeight(SQUARE.x, SQUARE.y)!;
  camera.aspect = 16 / 9;
  camera.updateProjectionMatrix();
  camera.position.set(SQUARE.x, SQUARE.y - 13, ground + 5);
  camera.lookAt(SQUARE.x, SQUARE.y, ground + 2);
  const crowd = Array.from({ length: FIGURES }, (_, i) => {
    const pawn = new CharPawn();
    // The remainders by 6, 4, 3 and 5 repeat together only after 60 figures, so no two wear the
    // same set.
    const worn = { Face: 1, Hair: 0, Cap: i % 6, Body: i % 4, Arms: i % 3, Foot: i % 3, Weapon: 1 + (i % 5) };
    pawn.setGender(i % 2, () => {
      for (const [slot, itemNo] of Object.entries(worn)) pawn.setModelPart(AVTBODYPART[slot as 'Face'], itemNo);
      pawn.playIdleMotion();
    });
    // Columns run from -5 to 4. Figure 37 gets column 2 and row 3, which puts it 2.6 to the side
    // and 3.9 further back.
    const [column, row] = [(i % IN_A_ROW) - IN_A_ROW / 2, Math.floor(i / IN_A_ROW)];
    pawn.rootObj.position.set(SQUARE.x + column * APART, SQUARE.y + row * APART, ground);
    scene.add(pawn.rootObj);
    return pawn;
  });
  // A pawn may be done while files are still in flight or waiting to be parsed, so all three have
  // to come to rest.
  await until(() => !crowd.some((pawn) => pawn.isLoading) && TORVLoader.inflight + TORVLoader.parseBacklog() === 0);
}

export function drawWith(drawer: SceneRenderer): void {
  drawer.clear(true, true, false);
  drawer.render(skyScene, camera);
  drawer.render(scene, camera);
}

/** From now on each of its operations of such a name does nothing. */
function stub(object: object, names: RegExp): void {
  // The loop also finds inherited methods, and the assignment shadows them on this one object
  // without touching its prototype.
  for (const name in object) if (names.test(name)) Object.assign(object, { [name]: nothing });
}

/** Both renderers, warmed up on the town; nothing of theirs reaches the graphics card any more. */
export async function openBothRenderers() {
  await openCrowdedTown();
  const gl = renderer as THREE.WebGLRenderer & SceneRenderer;
  const wgpu = await WGPURenderer.create(gl);
  const pass = {};
  for (const name in GPURenderPassEncoder.prototype) Object.assign(pass, { [name]: nothing });
  const commands = { beginRenderPass: () => pass, finish: nothing };
  const texture = { createView: nothing };
  Object.assign(wgpu.device, { createCommandEncoder: () => commands });
  Object.assign(wgpu.presentCanvas.getContext('webgpu')!, { getCurrentTexture: () => texture });
  stub(wgpu.device.queue, /^(submit|writeBuffer)$/);
  // Pipelines are requested by drawing, so frames are repeated until none is left compiling. This
  // wait needs requestAnimationFrame, which is why that is switched off only afterwards.
  await until(() => {
    drawWith(wgpu);
    return wgpu.stats().compiling === 0;
  });
  // The game's own frames end here.
  globalThis.requestAnimationFrame = () => 0;
  // One frame goes through with the state and upload calls still working, so that three.js can set
  // up its programs, buffers and textures before they are stubbed.
  drawWith(gl);
  stub(gl.getContext(), /^(uniform|bind|vertexAttrib|use|enable|disable|blend|depth|active|cull|front|tex|pixel)/);
  stub(gl.getContext(), /^(bufferSubData|colorMask|polygonOffset|stencilMask)$/);

  const { skins, warnings } = wgpu.stats();
  // With fewer skins than figures, part of the crowd would be missing from the measurement, so
  // this stops the run instead.
  if (skins < FIGURES || warnings.length > 0) throw new Error(`${skins} figures are in sight; ${warnings}`);
  return { wgpu, gl };
}
