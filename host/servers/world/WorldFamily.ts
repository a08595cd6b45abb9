import type { Answer } from '../PacketServer';
import type { Citizen } from './Citizen';

/** One family of the world server's packets. */
export interface WorldFamily {
  answers: Answer<Citizen>[];
  /** The account has chosen its character, who will be around from now on. */
  arrive(citizen: Citizen): void;
  leave(citizen: Citizen): void;
}
