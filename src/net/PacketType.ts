/**
 * Packets are declared once, in `packets/`, and read and written through that declaration by client and servers:
 *
 *     // packets/game/seasons/season.ts
 *     export const askSeasonBoard = request(0x835, 0x05, { eventId: u8 });
 *     export const seasonBoard = push(0x835, 0x05, {
 *       id: u8,
 *       _reserved: pad(2),                               // a name with "_" isn't part of the record
 *       myPercent: u16.over(10),                         // tenths on the wire
 *       rows: list(u8, { rank: u16, name: str }),        // u8 count, then the rows
 *       _bonus: tail(6, { bonus: u32, _round: tail(2, { round: u16 }) }),     // newer servers only
 *     });
 *
 * A packet family is a module that adds its requests and events to the client class, named in the client's table:
 *
 *     // game/seasons/season.ts
 *     export const season = {
 *       events: {
 *         season_board: seasonBoard,                                        // carries the packet's record
 *         season_news: [seasonStart, seasonStop],                           // of either packet
 *         season_bonus: from(seasonBoard, ({ bonus }) => bonus && { bonus }), // or one made of it
 *       },
 *       requests: {
 *         seasonBoard(eventId: number): void {
 *           this.request(askSeasonBoard, { eventId });
 *         },
 *       },
 *     } satisfies GameFamily;
 *
 *     netGame.on('season_board', ({ rows }) => …);                          // typed by the declaration
 *
 * The zone server answers in a module of the same name, listed in its own table:
 *
 *     // host/servers/zone/families/seasons/season.ts
 *     export const season: ZoneFamily = {
 *       answers: [
 *         serve(askSeasonBoard, (player, { eventId }) => player.push(seasonBoard, { id: eventId, rows: [] })),
 *       ],
 *     };
 *
 * `fields.ts` has every kind of field. What no field list can say is a field or part written by hand: an object with
 * `read` and `write`, or `readInto` and `writeFrom`.
 */
import { type Fields, is, type RecordOf, record, u8 } from './fields';
import { TorvPacket } from './TorvPacket';

/** One kind of packet, known to both ends: its number, its fields, and who sends it. */
export interface PacketType<T, Sent = T> {
  readonly cmd: number;
  /** First data byte, where several features share the command. */
  readonly action?: number;
  readonly from: 'client' | 'server';
  read(packet: TorvPacket): T;
  /** The packet to send. */
  build(record: Sent, capacity?: number): TorvPacket;
}

export type Request<T, Sent = T> = PacketType<T, Sent> & { readonly from: 'client' };
export type Push<T, Sent = T> = PacketType<T, Sent> & { readonly from: 'server' };

/** What `read` gives. */
export type Read<P> = P extends PacketType<infer T, never> ? T : never;

type Acted<F> = RecordOf<F> & { action: number };

/** What the client sends. With an action byte: `request(0x835, 0x03, { eventId: u8 })`. */
export function request<F extends Fields>(cmd: number, fields: F): Request<RecordOf<F>>;
export function request<F extends Fields>(cmd: number, action: number, fields: F): Request<Acted<F>, RecordOf<F>>;
export function request(cmd: number, action: number | Fields, fields?: Fields): Request<unknown> {
  return { ...define(cmd, action, fields), from: 'client' };
}

/** What a server sends, asked or unasked. Fields that its sender leaves out go out as zeros and empty texts. */
export function push<F extends Fields>(cmd: number, fields: F): Push<RecordOf<F>, Partial<RecordOf<F>>>;
export function push<F extends Fields>(cmd: number, action: number, fields: F): Push<Acted<F>, Partial<RecordOf<F>>>;
export function push(cmd: number, action: number | Fields, fields?: Fields): Push<unknown> {
  return { ...define(cmd, action, fields), from: 'server' };
}

function define(cmd: number, action: number | Fields, fields?: Fields): Omit<PacketType<unknown>, 'from'> {
  const acted = typeof action === 'number';
  const body = record(acted ? { action: is(u8, action), ...fields } : action);
  return {
    cmd,
    action: acted ? action : undefined,
    read: (packet) => body.read(packet),
    build(values, capacity) {
      const packet = new TorvPacket(cmd, capacity);
      body.write(packet, values as never);
      return packet;
    },
  };
}
