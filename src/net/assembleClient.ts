import type { AllOf } from './fields';
import { type EventsOf, type EventTable, type Labels, registerEvents } from './PacketEvents';
import type { ServerClient } from './ServerClient';

/** What one feature adds to a client. */
export interface Family<Client> {
  labels?: Labels;
  events?: EventTable;
  /** They become the client's methods. */
  requests?: { [name: string]: (...args: never[]) => unknown } & ThisType<Client>;
}

type Requests<F> = AllOf<F extends { requests: infer R } ? R : never>;
type Events<F> = AllOf<F extends { events: infer E } ? EventsOf<E> : never>;

interface Typed<E> {
  /** What each event carries, for types alone: there is no such property. */
  readonly _events?: E;
  on<K extends keyof E>(event: K, listener: (data: E[K]) => void): this;
}

/** Makes a client class of its core, and the requests and events of its packet families. */
export function assembleClient<C extends typeof ServerClient, F extends Family<InstanceType<C>>>(
  core: C,
  families: F[],
): Omit<C, 'prototype'> & (new () => Typed<Events<F>> & InstanceType<C> & Requests<F>) {
  class Client extends (core as typeof ServerClient) {
    static override packetHandlers = new Map();
  }
  for (const { requests } of families) Object.assign(Client.prototype, requests);
  registerEvents(
    Client,
    families.map(({ events = {} }) => events),
    families.flatMap(({ labels = [] }) => labels),
  );
  return Client as never;
}
