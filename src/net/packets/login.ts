/*
 * Declares the steps from greeting to world server, each request beside its reply. The server list
 * has no count and runs to the packet's end, so it must stay the last field, while the channel
 * list starts with a count byte.
 */
import { i16, list, rest, str, text, u8, u16, u32 } from '../fields';
import { push, request } from '../PacketType';

export const hello = request(0x703, {});
export const helloReply = push(0x7ff, {});

export const login = request(0x708, { digest: text(32), userName: str });
export const loginReply = push(0x708, {
  result: u8,
  right: u16,
  payType: u16,
  servers: rest({ name: str, id: u32 }),
});

export const channelList = request(0x704, { serverId: u32 });
export const channelListReply = push(0x704, {
  serverId: u32,
  channels: list(u8, { id: u8, lowAge: u8, highAge: u8, userPercent: i16, name: str }),
});

export const selectServer = request(0x70a, { serverId: u32, channelId: u8 });
export const selectServerReply = push(0x70a, {
  result: u8,
  transferKey1: u32,
  transferKey2: u32,
  worldIp: str,
  worldPort: u16,
});
