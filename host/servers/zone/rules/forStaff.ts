import { ADMIN_ACCESS } from '#src/gamedata/staff/ADMIN_ACCESS';
import type { Answer } from '../../PacketServer';
import type { Player } from '../types';

export const isStaff = ({ account }: Player): boolean => account.accessLevel >= ADMIN_ACCESS;

/** Requests of the staff's tools. Nobody else gets an answer. */
export function forStaff(answers: Answer<Player>[]): Answer<Player>[] {
  return answers.map((answer) => ({
    ...answer,
    run: (player, request) => {
      if (isStaff(player)) answer.run(player, request);
    },
  }));
}
