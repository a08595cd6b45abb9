import type { Answer } from '../../PacketServer';
import type { Player } from '../types';

const STAFF_LEVEL = 900;

export const isStaff = ({ account }: Player): boolean => account.accessLevel >= STAFF_LEVEL;

/** Requests of the staff's tools. Nobody else gets an answer. */
export function forStaff(answers: Answer<Player>[]): Answer<Player>[] {
  return answers.map((answer) => ({
    ...answer,
    run: (player, request) => {
      if (isStaff(player)) answer.run(player, request);
    },
  }));
}
