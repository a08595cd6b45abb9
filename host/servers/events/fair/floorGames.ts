/*
 * Runs two fairground games with a cast that joins and plays with human faults. Runners react to
 * each change of light after a random delay, and pushers go at the boss on each beat except when
 * they rest. Either game ends its stage, and the stage ends the game.
 */
import { TRACK } from '#sampleworld/tables/zones/fairground';
import { LIGHT } from '#src/net/packets/game/fair/redLight';
import { RACE, Race, REACTION_MS } from '../../zone/families/fair/Race';
import { TUG, TugMatch } from '../../zone/families/fair/TugMatch';
import type { EventScript } from '../EventScript';
import { THINK_MS } from '../ScriptedPlayer';

/** How often a runner overlooks a red light. */
const CARELESS = 0.08;
/** Every so often each pusher may stop for breath, or the boss would never move. */
const BREATH = { everyMs: 3000, chance: 0.3 };

export const redLight: EventScript = {
  ...RACE,
  about: 'Red Light, Green Light on the fairground; a click on its banner joins',
  players: 6,

  async play(stage) {
    const { zones } = stage;
    const runners = await stage.cast();
    const race = new Race(zones, () => stage.end());
    stage.atEnd(() => race.end());
    for (const runner of runners) {
      runner.client.rlglJoin();
      runner.client.on('rlgl_light', ({ light }) => {
        // Overlooks about 8 red lights in 100 and simply runs on; a green one is never missed.
        if (light === LIGHT.RED && zones.random() < CARELESS) return;
        // Red is answered within half of REACTION_MS, green within one and a half times as much.
        zones.later((light === LIGHT.RED ? 0.5 : 1.5) * zones.random() * REACTION_MS, () => {
          if (stage.isOver) return;
          // Looks at the light of this moment, not the one announced: a slow answer to green that
          // comes due under red halts the runner. The goal is a metre past the line, straight
          // ahead.
          if (race.light === LIGHT.GREEN) runner.walkTo({ x: TRACK.finish.x + 1, y: runner.player.position.y });
          else runner.halt();
        });
      });
    }
  },
};

export const tugOfWar: EventScript = {
  ...TUG,
  about: 'Boss Tug-of-War on the fairground; a click on its banner joins',
  players: 5,

  async play(stage) {
    const pushers = await stage.cast();
    const match = new TugMatch(stage.zones, () => stage.end());
    stage.atEnd(() => match.end());
    for (const pusher of pushers) {
      let isResting = false;
      pusher.client.towJoin();
      stage.every(THINK_MS, () => isResting || pusher.fight([match.boss]));
      stage.every(BREATH.everyMs, () => {
        // Drawn anew every 3 seconds, so a rest lasts at least that long; nobody rests before the
        // match is live.
        isResting = match.isLive && stage.zones.random() < BREATH.chance;
        if (isResting) pusher.halt();
      });
    }
  },
};
