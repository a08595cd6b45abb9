// biome-ignore lint/suspicious/noExplicitAny: every emitter documents its own events and their arguments.
export type Listener = (...args: any[]) => void;

/**
 * The client's one publish-and-subscribe mechanism.
 *
 * `emit` walks the live list by position: a listener that removes itself makes the one right after it miss that
 * emit, and a listener added during the walk is still called. The reply listeners of the server clients rely on it.
 */
export class EventEmitter {
  eventHandlers = new Map<string, Listener[]>();

  addEventListener(name: string, listener: Listener): this {
    const list = this.eventHandlers.get(name);
    if (list) list.push(listener);
    else this.eventHandlers.set(name, [listener]);
    return this;
  }

  on(name: string, listener: Listener): this {
    return this.addEventListener(name, listener);
  }

  /** The wrapper is what gets registered, so `removeEventListener` can't cancel a one-shot listener. */
  once(name: string, listener: Listener): this {
    const wrapper: Listener = (...args) => {
      this.removeEventListener(name, wrapper);
      listener.apply(this, args);
    };
    return this.addEventListener(name, wrapper);
  }

  removeEventListener(name: string, listener: Listener): boolean {
    const list = this.eventHandlers.get(name);
    const at = list ? list.indexOf(listener) : -1;
    if (at < 0) return false;
    list!.splice(at, 1);
    return true;
  }

  emit(name: string, ...args: unknown[]): void {
    const list = this.eventHandlers.get(name);
    if (!list) return;
    for (let i = 0; i < list.length; i++) list[i].apply(this, args);
  }

  clearEventListeners(): void {
    for (const list of this.eventHandlers.values()) list.length = 0;
    this.eventHandlers.clear();
  }
}

declare global {
  var EventEmitter: typeof import('./EventEmitter').EventEmitter;
}
globalThis.EventEmitter = EventEmitter;
