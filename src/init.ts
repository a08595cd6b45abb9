import { config } from './config';
import { selfUpdate } from './helpers/shell/apps/selfUpdate';
import { whenReady } from './platform/dom';

declare global {
  /** The state that the client starts in. */
  var launchStateName: string;
}
globalThis.launchStateName = config.state ?? 'login';

/** Loads what every state needs, and enters the first one. */
export function init(): void {
  if (!config.state) {
    LoadScreen.setPhase(15, 25, 'Loading interface…');
    // Its first downloads needn't wait for the windows.
    StateManager.prepare(launchStateName);
  }
  whenReady(() => ui.loadTemplates('/gui/dialogs/templates', launch));
}

function launch(): void {
  // A template that is missing costs its window, never the start.
  ui.ensureTemplate('debug', (isReady) => isReady && makeDebugPanel());
  if (!config.state) LoadScreen.setPhase(25, 30, 'Loading game data…');
  AppUpdate.verify((outdated) => {
    if (outdated) selfUpdate();
    else ShaderManager.init(enterFirstState);
  });
}

function makeDebugPanel(): void {
  globalThis.debugGui = ui.debugDialog();
  if (!config.debug) debugGui.hide();
  DebugHelper.init();
}

function enterFirstState(): void {
  // The login drives the load screen itself; a developer's state doesn't know it.
  StateManager.prepareAndSwitch(launchStateName, () => {
    if (config.state) LoadScreen.hide();
  });
}
