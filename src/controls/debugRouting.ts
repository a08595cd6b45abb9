import { config } from '../config';
import type { EventEmitter } from '../util/EventEmitter';

/** The backtick and tilde key, on American and British keyboards. */
const debugTriggerKeyCodes = [192, 223];

const inputMgrEventHandler = InputManager._handleEvent.bind(InputManager);

/** Outside production a key toggles the debug camera; while it flies, the game hears nothing. */
InputManager._handleEvent = (name, event) => {
  if (!config.production && name === 'keydown' && debugTriggerKeyCodes.includes((event as KeyboardEvent).keyCode)) {
    if (!InputManager.isHeldPress(event as KeyboardEvent)) DebugHelper.toggleDebugCamera();
    event.preventDefault();
  } else if (debugControls) {
    (debugInput as EventEmitter).emit(name, event);
  } else {
    inputMgrEventHandler(name, event);
  }
};
