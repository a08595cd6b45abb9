/*
 * Sets up a staked duel between the first player and a cast rival. Both purses are filled first,
 * and the rival listens for invitations before sending its own challenge.
 */
import { DUEL, MIN_STAKE } from '../../zone/families/arena/duel';
import { tellPurse } from '../../zone/rules/belongings';
import type { EventScript } from '../EventScript';
import { THINK_MS } from '../ScriptedPlayer';

export const duel: EventScript = {
  ...DUEL,
  about: 'a rival challenges the first player, lends the stake if need be, and takes every challenge in return',
  players: 1,

  async play(stage) {
    const { person } = stage;
    // Only tops up: a purse that already holds MIN_STAKE or more keeps its sum.
    person.character.bag.money = Math.max(person.character.bag.money, MIN_STAKE);
    tellPurse(person);

    const rivals = await stage.cast(stage.players, { prepare: ({ bag }) => void (bag.money = 20 * MIN_STAKE) });
    for (const rival of rivals) {
      // An invitation with a stake of 0 gets no answer.
      rival.client.on('duel_invite', ({ fromIdx, stake }) => stake && rival.client.duelAccept(fromIdx));
      stage.every(THINK_MS, () => rival.fight(stage.people));
    }
    // With an empty cast there is nobody to challenge, and the script just goes on.
    rivals[0]?.client.duelChallenge(person.objectIdx, MIN_STAKE);
  },
};
