/** What players work for months to be seen in. */
import { GEM_PLACES } from '#sampleworld/tables/items/gemPlaces';
import { StageState, type Troupes } from '../stage/StageState';
import { boards, bosses, crests } from './honours';
import { backs, gems, grades, splendour, stalls, stealth } from './wearers';

/**
 * Each entry is a function that takes a stage and fills it; the keys name the shows.
 */
const TROUPES: Troupes = {
  Splendour: splendour,
  Grades: grades,
  Gems: gems,
  Backs: backs,
  Stalls: stalls,
  Stealth: stealth,
  Bosses: bosses,
  Crests: crests,
  Boards: boards,
};

export class LooksState extends StageState {
  readonly troupes = TROUPES;

  override enter(): void {
    globalThis.looks = this;
    // Comes before `super.enter`, so that the places of the gems are known by the time the base
    // class can bring a troupe on stage.
    GemAnchors.applySync(true, GEM_PLACES);
    super.enter();
  }
}

declare global {
  /** For the console and for journeys. */
  var looks: LooksState;
}
StateManager.register('looks', LooksState);
