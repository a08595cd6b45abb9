/*
 * Opens a round of the tournament, has the cast join it and lets them fight. Round and stage end
 * each other, whichever is over first.
 */
import { TOURNAMENT, Tournament } from '../../zone/families/arena/lastManStanding';
import type { EventScript } from '../EventScript';
import { THINK_MS } from '../ScriptedPlayer';

export const tournament: EventScript = {
  ...TOURNAMENT,
  about: "a round of Last Man Standing in the first player's bracket; a tap on its banner enters",
  players: 3,

  async play(stage) {
    const fighters = await stage.cast();
    const round = new Tournament(stage.zones, stage.level, () => stage.end());
    stage.atEnd(() => round.end());
    for (const fighter of fighters) {
      fighter.client.lmsJoin();
      // The players are listed afresh on each beat, so newcomers count as opponents and those who
      // left do not.
      stage.every(THINK_MS, () => fighter.fight([...stage.zones.players]));
    }
  },
};
