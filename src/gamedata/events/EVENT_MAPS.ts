import { ARENA_MAP } from '../../net/packets/game/arena/kingOfTheDragon';
import { TOURNAMENT_MAP } from '../../net/packets/game/arena/lastManStanding';
import { ESCORT_MAP } from '../../net/packets/game/escorts/dragonEgg';
import { FAIRGROUND_MAP } from '../../net/packets/game/fair/redLight';

/** Nobody comes here but for an event. */
export const EVENT_MAPS: readonly number[] = [ARENA_MAP, TOURNAMENT_MAP, ESCORT_MAP, FAIRGROUND_MAP];
