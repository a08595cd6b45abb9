import { whenReady } from '../platform/dom';
import { EventEmitter } from '../util/EventEmitter';

const CANVAS_EVENTS = [
  'mousedown',
  'dblclick',
  'touchstart',
  'touchend',
  'touchmove',
  'touchcancel',
  'mousewheel',
] as const;
const DOCUMENT_EVENTS = ['mouseup', 'mousemove', 'keydown', 'keyup'] as const;

type HeardEvents = (typeof CANVAS_EVENTS | typeof DOCUMENT_EVENTS)[number];
export type InputEvents = { [Name in HeardEvents]: [(HTMLElementEventMap & { mousewheel: WheelEvent })[Name]] };

/**
 * Where the game hears mouse, touch screen and keyboard: each event is emitted under its own name, with the browser's
 * event object.
 *
 * The world's canvas speaks for what only makes sense over the world, the document for the rest.
 */
export class _InputManager extends EventEmitter<InputEvents> {
  readonly _keysHeld = new Set<number>();

  constructor() {
    super();
    for (const name of DOCUMENT_EVENTS) this.#listen(document, name);
    whenReady(() => {
      // Without a canvas the start-up has failed, and said so.
      const canvas = globalThis.renderer?.domElement;
      if (!canvas) return;
      for (const name of CANVAS_EVENTS) this.#listen(canvas, name);
      this.#listen(canvas, 'DOMMouseScroll', 'mousewheel');
    });
    // A key released in another window never tells.
    addEventListener('blur', () => this._keysHeld.clear());
  }

  /** True for a key that is merely held, so that a shortcut acts once per press. */
  isHeldPress(event: KeyboardEvent): boolean {
    return Boolean(event.tbHeld || event.repeat);
  }

  /** What becomes of each event; the core puts the debug camera's routing here. */
  _handleEvent(name: string, event: Event): void {
    (this as EventEmitter).emit(name, event);
  }

  #listen(target: EventTarget, heard: string, name = heard): void {
    target.addEventListener(heard, (event) => {
      // Before any routing: a key that the debug camera swallows is up or down all the same.
      if (name === 'keydown') this.#press(event as KeyboardEvent);
      else if (name === 'keyup') this._keysHeld.delete((event as KeyboardEvent).keyCode);
      this._handleEvent(name, event);
    });
  }

  #press(event: KeyboardEvent): void {
    // Some platforms repeat a held key without saying so.
    event.tbHeld = event.repeat || this._keysHeld.has(event.keyCode);
    this._keysHeld.add(event.keyCode);
  }
}

declare global {
  var InputManager: _InputManager;
  interface KeyboardEvent {
    /** The key was already down. */
    tbHeld?: boolean;
  }
}
globalThis.InputManager = new _InputManager();
