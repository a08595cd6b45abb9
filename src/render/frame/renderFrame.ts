import { ActorObject } from '../../objects/ActorObject';
import { AnimationHandler } from '../../platform/scene/AnimationHandler';
import { WorldScene } from '../../platform/scene/WorldScene';
import { _renderSprites } from '../sprites/spritePass';
import { _fpsLimitSkip } from './frameLimit';
import { frameMeter } from './frameMeter';
import { _watchMovement, MAX_FRAME_DELTA } from './movementWatch';

/** One display refresh: moves the game on by the time that has passed, and draws it. */
export function renderFrame(): void {
  // First, so that a frame that fails is only one frame.
  requestAnimationFrame(renderFrame);
  if (DualClient.isHidden()) return;
  if (_fpsLimitSkip()) {
    // The clock stays unread: the next frame's step covers this refresh too.
    TORVLoader.drainParseQueue();
    return;
  }
  frameMeter?.begin();
  draw(advance());
  frameMeter?.end();
}

/** Carries the game while this screen lies behind the other one: everything of a frame but the drawing. */
export function hiddenTick(): void {
  advance();
}

/** When the page is hidden; and before the first frame that is seen again. */
export function followUnseen(): void {
  if (document.hidden) ActorObject.hiddenSince = performance.now() / 1000;
  else for (const object of GZM.objects?.liveObjects ?? []) object.followUnseen();
}

/** A hidden page gets no frames, and everybody who passes by would wait there for their files. */
export function readWhileHidden(): void {
  if (document.hidden) TORVLoader.drainParseQueue(Number.POSITIVE_INFINITY);
}

function advance(): number {
  const rawDelta = clock.getDelta();
  const delta = Math.min(rawDelta, MAX_FRAME_DELTA);
  TORVLoader.drainParseQueue();
  AnimationHandler.update(delta);
  // The debug camera looks where the game's doesn't, so then every pose counts.
  Pawn.beginFrame(debugCamera ? undefined : camera);
  StateManager.update(delta);
  SoundManager.update(delta);
  _watchMovement(rawDelta);
  return delta;
}

function draw(delta: number): void {
  if (debugCamera) {
    debugCamFrust.update();
    debugCamFrust.matrixWorldNeedsUpdate = true;
    debugControls?.update(delta);
  }
  const view = debugCamera ?? camera;
  // The sky and the sprites go by the game's camera, even when nothing is drawn through it.
  camera.updateMatrixWorld();

  renderer.clear(true, true, false);
  if (skyObject && Settings.get('showSky')) {
    skyObject.position.setFromMatrixPosition(camera.matrixWorld);
    renderer.render(skyScene, view);
  }

  // Asked anew each frame: the shell knows only after it has started.
  scene.__tbSinglePass = WorldScene.__tbLazyWorld = AndroidShell.isNativeApp();
  renderer.render(scene, view);

  ui.flushNamePlates();
  _renderSprites();

  PreviewRender.update(delta);
  PreviewRender.render();
}
