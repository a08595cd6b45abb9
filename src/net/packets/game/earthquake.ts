import { u8, u16 } from '../../fields';
import { push } from '../../PacketType';
import { COMMAND } from '../../protocol';

/** `phase`: 0 the warning, 1 the strike, 2 and 3 the end. */
export const earthquakePhase = push(COMMAND.earthquake, { phase: u8, warningSeconds: u16 });
