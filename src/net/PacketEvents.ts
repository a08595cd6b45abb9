import type { Push } from './PacketType';
import type { ServerClient } from './ServerClient';
import type { TorvPacket } from './TorvPacket';

type AnyPush = Push<unknown, never>;

/** Where a named event comes from: a packet, and what becomes of its record. */
interface EventSource<R> {
  /** None: the family emits the event by itself. */
  packet?: AnyPush;
  record?(read: unknown, client: ServerClient, packet: TorvPacket): R | undefined;
}

type Source = AnyPush | EventSource<unknown>;

/**
 * The named events of a packet family. An event that is just its packet's record names the packet, or several packets
 * that all report it; several events may name the same one. A name with a leading underscore emits nothing: the packet
 * is only known, or the function behind it does all there is to do.
 */
export type EventTable = { [event: string]: Source | Source[] };

type Carried<S> = S extends Push<infer R, never> ? R : S extends EventSource<infer R> ? R : never;

/** What each event of a table carries. */
export type TableRecords<T> = {
  [K in keyof T as K extends `_${string}` ? never : K]: T[K] extends (infer S)[] ? Carried<S> : Carried<T[K]>;
};

/** An event whose record is made from the packet's, with the client at hand. Giving back nothing emits nothing. */
export function from<T, R, C extends ServerClient>(
  packet: Push<T, never>,
  record: (read: T, client: C, packet: TorvPacket) => R | undefined,
): EventSource<R> {
  return { packet, record: record as EventSource<R>['record'] };
}

/** An event that the family emits by itself, with `_emitPE`. */
export function made<R>(): EventSource<R> {
  return {};
}

interface Kind {
  packet: AnyPush;
  emits: { event?: string; record?: EventSource<unknown>['record'] }[];
}

/** Names of commands that several features share, for the warning about an action that nobody knows. */
export type Labels = [cmd: number, label: string][];

/**
 * Gives a client class one handler for each command of the tables: it finds the packet by its action byte, reads it
 * once and emits its events in the order of the table. A command with a label warns about actions nobody knows.
 */
export function registerEvents(client: typeof ServerClient, tables: EventTable[], labels: Labels): void {
  const commands = new Map<number, Map<number | undefined, Kind>>();
  for (const { event, packet, record } of tables.flatMap(sourcesOf)) {
    if (!packet) continue;
    const kinds = commands.get(packet.cmd) ?? new Map<number | undefined, Kind>();
    const kind = kinds.get(packet.action) ?? { packet, emits: [] };
    kind.emits.push({ event: event.startsWith('_') ? undefined : event, record });
    commands.set(packet.cmd, kinds.set(packet.action, kind));
  }
  const names = new Map(labels);
  for (const [cmd, kinds] of commands) {
    const [only] = kinds.size === 1 ? kinds.values() : [];
    const whole = only?.packet.action === undefined ? only : undefined;
    client._registerHandler(cmd, function (packet) {
      const action = packet.getUint8(0);
      const kind = whole ?? kinds.get(action) ?? kinds.get(undefined);
      if (!kind) {
        if (names.has(cmd)) console.warn(`Unhandled ${names.get(cmd)} packet (0x${cmd.toString(16)}) action:`, action);
        return;
      }
      const read = kind.packet.read(packet);
      for (const { event, record } of kind.emits) {
        const carried = record ? record(read, this, packet) : read;
        if (event && carried !== undefined) this._emitPE(event, carried);
      }
    });
  }
}

function sourcesOf(table: EventTable): (EventSource<unknown> & { event: string })[] {
  return Object.entries(table).flatMap(([event, sources]) =>
    [sources].flat().map((source) => ({ event, ...('cmd' in source ? { packet: source } : source) })),
  );
}
