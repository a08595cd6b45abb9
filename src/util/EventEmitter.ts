// biome-ignore lint/suspicious/noExplicitAny: a list of listeners holds those of every event.
export type Listener = (...args: any[]) => void;

/** Each event's name, and what its listeners are handed: `{ changed: []; result: [Result] }`. An `interface` isn't one. */
export type EventMap = Record<string, unknown[]>;
export type NoEvents = Record<never, unknown[]>;

/** The events of an emitter's class: `EventsOf<Dialog>`. */
export type EventsOf<Source extends { _events?: EventMap }> = NonNullable<Source['_events']>;

/** Some events, each with what hears it. */
export type Listeners<Events extends EventMap> = { [Name in keyof Events]?: (...args: Events[Name]) => void };

/**
 * The client's one publish-and-subscribe mechanism. `extends EventEmitter<{ changed: [] }>` names the events, and the
 * compiler refuses all others; without names, as in a test's stand-in, anything goes.
 *
 * `emit` walks the live list by position: a listener that removes itself makes the one right after it miss that
 * emit, and a listener added during the walk is still called. The reply listeners of the server clients rely on it.
 */
// biome-ignore lint/suspicious/noExplicitAny: see above, "anything goes".
export class EventEmitter<Events extends EventMap = any> {
  /** For types alone, see `EventsOf`: there is no such property. */
  declare readonly _events?: Events;
  eventHandlers = new Map<string, Listener[]>();

  addEventListener<Name extends keyof Events & string>(name: Name, listener: (...args: Events[Name]) => void): this {
    const list = this.eventHandlers.get(name);
    if (list) list.push(listener);
    else this.eventHandlers.set(name, [listener]);
    return this;
  }

  on<Name extends keyof Events & string>(name: Name, listener: (...args: Events[Name]) => void): this {
    return this.addEventListener(name, listener);
  }

  /** The wrapper is what gets registered, so `removeEventListener` can't cancel a one-shot listener. */
  once<Name extends keyof Events & string>(name: Name, listener: (...args: Events[Name]) => void): this {
    const wrapper = (...args: Events[Name]) => {
      this.removeEventListener(name, wrapper);
      listener.apply(this, args);
    };
    return this.addEventListener(name, wrapper);
  }

  removeEventListener<Name extends keyof Events & string>(
    name: Name,
    listener: (...args: Events[Name]) => void,
  ): boolean {
    const list = this.eventHandlers.get(name);
    const at = list ? list.indexOf(listener) : -1;
    if (at < 0) return false;
    list!.splice(at, 1);
    return true;
  }

  emit<Name extends keyof Events & string>(name: Name, ...args: Events[Name]): void {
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
