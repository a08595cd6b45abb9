/*
 * Describes one push, which carries the phase of an earthquake and a time in seconds.
 */
import { u8, u16 } from '#src/net/fields';
import { push } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';

export const QUAKE = { WARNING: 0, STRIKE: 1, OVER: 2, CALLED_OFF: 3 } as const;

export const earthquakePhase = push(COMMAND.earthquake, { phase: u8, warningSeconds: u16 });
