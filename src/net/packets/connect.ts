import { text, u32 } from '../fields';
import { push, request } from '../PacketType';

/** The same handshake opens the connections to the world and to the zone server. */
export const connect = request(0x70b, { transferKey: u32, digest: text(32) });
export const connectReply = push(0x70c, {});
