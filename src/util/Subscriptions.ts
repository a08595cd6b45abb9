import type { EventEmitter, EventMap, Listener, Listeners } from './EventEmitter';

/** Listeners that come and go together. */
// biome-ignore lint/suspicious/noExplicitAny: whoever keeps some only disposes of them.
export class Subscriptions<Events extends EventMap = any> {
  readonly #source: EventEmitter;
  readonly #listeners: Record<string, Listener>;

  constructor(source: EventEmitter<Events>, listeners: Listeners<Events>) {
    this.#source = source;
    this.#listeners = listeners as Record<string, Listener>;
    for (const [name, listener] of Object.entries(this.#listeners)) this.#source.on(name, listener);
  }

  dispose(): void {
    for (const [name, listener] of Object.entries(this.#listeners)) this.#source.removeEventListener(name, listener);
  }
}
