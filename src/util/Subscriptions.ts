import type { EventEmitter, Listener } from './EventEmitter';

/** Listeners that come and go together. */
export class Subscriptions {
  readonly #source: EventEmitter;
  readonly #listeners: Record<string, Listener>;

  constructor(source: EventEmitter, listeners: Record<string, Listener>) {
    this.#source = source;
    this.#listeners = listeners;
    for (const [name, listener] of Object.entries(listeners)) source.on(name, listener);
  }

  dispose(): void {
    for (const [name, listener] of Object.entries(this.#listeners)) this.#source.removeEventListener(name, listener);
  }
}
