import type { EventEmitter, EventMap, EventsOf } from '../util/EventEmitter';
import type { AllOf } from './fields';
import { type EventTable, type Labels, registerEvents, type TableRecords } from './PacketEvents';
import type { ServerClient } from './ServerClient';

/** What one feature adds to a client. */
export interface Family<Client> {
  labels?: Labels;
  events?: EventTable;
  /** They become the client's methods. */
  requests?: { [name: string]: (...args: never[]) => unknown } & ThisType<Client>;
}

type Requests<F> = AllOf<F extends { requests: infer R } ? R : never>;
type Events<F> = AllOf<F extends { events: infer E } ? TableRecords<E> : never>;

type Carrying<Records> = { [Name in keyof Records]: [record: Records[Name]] };

/** What each event of a client carries. */
export type RecordsOf<Client extends { _events?: EventMap }> = {
  [Name in keyof EventsOf<Client>]: EventsOf<Client>[Name][0];
};

/** Makes a client class of its core, and the requests and events of its packet families. */
export function assembleClient<C extends typeof ServerClient, F extends Family<InstanceType<C>>>(
  core: C,
  families: F[],
): Omit<C, 'prototype'> & (new () => InstanceType<C> & Requests<F> & EventEmitter<Carrying<Events<F>>>) {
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
