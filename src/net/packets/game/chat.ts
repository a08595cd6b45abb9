import { str, u16 } from '../../fields';
import { push, request } from '../../PacketType';
import { COMMAND } from '../../protocol';

// What the player says

const said = { message: str };
export const say = request(0x783, said);
export const whisper = request(0x784, { name: str, ...said });
export const sayToUnion = request(0x789, said);
export const shout = request(COMMAND.chatShout, said);
export const sayToParty = request(COMMAND.chatParty, said);
export const offerInTradeChat = request(COMMAND.chatTrade, said);

// What the player hears

const spoken = { senderObjectIdx: u16, message: str };
/** One's own lines come back too. */
export const sayLine = push(0x783, spoken);
export const partyLine = push(COMMAND.chatParty, spoken);
/** In whose names the servers whisper. No character bears one. */
export const SPEAKERS = { notices: 'Server', news: 'Crier' } as const;
const called = { senderName: str, message: str };
export const whisperLine = push(0x784, called);
export const unionLine = push(0x789, called);
export const shoutLine = push(COMMAND.chatShout, called);
export const tradeLine = push(COMMAND.chatTrade, called);
