/*
 * Leads everybody through a warning and a strike, then closes the stage. Each change is sent to
 * all players with the seconds left in the phase.
 */
import { earthquakePhase, QUAKE } from '#src/net/packets/game/seasons/earthquake';
import { Phases } from '../../zone/rules/events/Phases';
import type { EventScript } from '../EventScript';

const EARTHQUAKE = { name: 'earthquake', phases: { warning: 5, strike: 1 } };

export const earthquake: EventScript = {
  ...EARTHQUAKE,
  about: 'the ground trembles everywhere, and then it strikes; nobody is hurt',
  players: 0,

  play(stage) {
    const phases = new Phases(stage.zones, EARTHQUAKE);
    const tell = (phase: number) => {
      // Rounds up, so 4200 ms are told as 5 seconds.
      const warningSeconds = Math.ceil(phases.msLeft / 1000);
      stage.zones.tellEverybody(earthquakePhase, { phase, warningSeconds });
    };
    phases.enter('warning', () => {
      // Entered before the message, so that the seconds told belong to the strike.
      phases.enter('strike', () => stage.end());
      tell(QUAKE.STRIKE);
    });
    tell(QUAKE.WARNING);
    stage.atEnd(() => {
      // Must be read before the stop: a phase still running means that the quake was cut short.
      tell(phases.current ? QUAKE.CALLED_OFF : QUAKE.OVER);
      phases.stop();
    });
  },
};
