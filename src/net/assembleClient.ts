import { type EventsOf, type EventTable, type Labels, registerEvents } from './PacketEvents';
import type { ServerClient } from './ServerClient';

type ClientClass = typeof ServerClient;
// biome-ignore lint/suspicious/noExplicitAny: a family extends the core class of its own client, whichever that is.
type Family = (Base: any) => (new () => ServerClient) & { events: EventTable };
type All<U> = (U extends unknown ? (one: U) => void : never) extends (all: infer I) => void ? I : never;
type Members<F extends Family> = All<F extends Family ? InstanceType<ReturnType<F>> : never>;
type Events<F extends Family> = All<F extends Family ? EventsOf<ReturnType<F>['events']> : never>;

interface Typed<E> {
  /** What each event carries, for types alone: there is no such property. */
  readonly _events?: E;
  on<K extends keyof E>(event: K, listener: (data: E[K]) => void): this;
}

/**
 * Puts a client class together from its packet families, which add their request methods one after the other, and
 * registers the events of all.
 */
export function assembleClient<C extends ClientClass, F extends Family>(
  core: C,
  families: F[],
  labels?: Labels,
): Omit<C, 'prototype'> & (new () => Typed<Events<F>> & Members<F>) {
  let client: ClientClass = core;
  const tables: EventTable[] = [];
  for (const family of families) {
    const extended = family(client);
    tables.push(extended.events);
    client = extended as unknown as ClientClass;
  }
  registerEvents(client, tables, labels);
  return client as never;
}
