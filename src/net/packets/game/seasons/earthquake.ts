import { u8, u16 } from '#src/net/fields';
import { push } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';

/** `phase`: 0 the warning, 1 the strike, 2 and 3 the end. */
export const earthquakePhase = push(COMMAND.earthquake, { phase: u8, warningSeconds: u16 });
