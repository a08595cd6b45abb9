import type { Push } from '../PacketType';
import { TorvPacket } from '../TorvPacket';

export const u16 = (...values: number[]): number[] => values.flatMap((value) => [value & 0xff, value >> 8]);
export const u32 = (...values: number[]): number[] => values.flatMap((value) => u16(value & 0xffff, value >>> 16));

/** A packet as an older or a careless server builds it. */
export function raw({ cmd }: Pick<Push<unknown, never>, 'cmd'>, ...bytes: number[]): TorvPacket {
  const packet = new TorvPacket(cmd);
  for (const byte of bytes) packet.addUint8(byte);
  return packet;
}
