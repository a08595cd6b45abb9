/** Everybody who lives in the sample world and whatever lies on its ground, each with its plate and its motions. */

import { StageState, type Troupes } from '../stage/StageState';
import { hair, outfits, weapons } from './avatars';
import { creatures, villagers } from './npcs';
import { things } from './things';

const TROUPES: Troupes = {
  Weapons: weapons,
  Hair: hair,
  Outfits: outfits,
  Villagers: villagers,
  Creatures: creatures,
  Things: things,
};

export class PeopleState extends StageState {
  readonly troupes = TROUPES;

  override enter(): void {
    globalThis.people = this;
    super.enter();
  }
}

declare global {
  /** For the console and for journeys. */
  var people: PeopleState;
}
StateManager.register('people', PeopleState);
