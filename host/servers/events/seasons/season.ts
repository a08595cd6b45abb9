/*
 * Switches the autumn season on in the calendar and drops leaves around the players on the
 * festival map. The finder of a leaf is paid through a callback that is attached to the leaf as it
 * is laid down. The end of the stage or of its one phase switches the season off again.
 */
import { AUTUMN_LEAF } from '#sampleworld/tables/items/items';
import { ITEMTYPE } from '#src/constants/items';
import { AUTUMN } from '#src/gamedata/seasons/SEASON_EVENTS';
import { makeItem } from '../../itemRows';
import { calendarOf, FESTIVAL_MAP } from '../../zone/families/seasons/Calendar';
import { layDown } from '../../zone/rules/combat/loot';
import { Phases } from '../../zone/rules/events/Phases';
import type { Player } from '../../zone/types';
import type { EventScript } from '../EventScript';

const SEASON = { name: 'season', phases: { festival: 3600 } };
const LEAF_MS = 6000;
/** Metres to either side of a player. */
const DRIFT = 8;

export const season: EventScript = {
  ...SEASON,
  about: 'the Autumn Festival: the trees turn brown, and in Willowmere leaves fall that are worth a point',
  players: 0,

  play(stage) {
    const { zones } = stage;
    const calendar = calendarOf(zones);
    const phases = new Phases(zones, SEASON);
    phases.enter('festival', () => stage.end());
    calendar.setRunning(AUTUMN, true);
    stage.atEnd(() => {
      phases.stop();
      calendar.setRunning(AUTUMN, false);
    });

    // A leaf may still lie there after the end, but then it pays nothing.
    const onTaken = (finder: Player) => stage.isOver || calendar.pay(finder, AUTUMN, 1);
    // Turns a random number from 0 to 1 into -8 to 8: 0.25 gives -4, and 0.5 gives 0.
    const drift = () => DRIFT * (2 * zones.random() - 1);
    const shed = () => {
      // One leaf for each player there, so a fuller map gets more of them.
      for (const { zoneNo, position } of zones.in(FESTIVAL_MAP)) {
        // The clone keeps the player from being moved along with the leaf.
        const aside = position.clone().add({ x: drift(), y: drift() });
        Object.assign(layDown(zones, { zoneNo, position: aside }, makeItem(ITEMTYPE.NATURAL, AUTUMN_LEAF)!), {
          onTaken,
        });
      }
    };
    // The first leaves fall at once, not only after six seconds.
    shed();
    stage.every(LEAF_MS, shed);
  },
};
