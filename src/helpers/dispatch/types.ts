import type { RecordsOf } from '../../net/assembleClient';
import type { GameClient } from '../../net/GameClient';
import type { WorldClient } from '../../net/WorldClient';
import type { Session } from './Session';

/** What each event of a server carries: `ZoneEvents['teleport']`. */
export type ZoneEvents = RecordsOf<GameClient>;
export type WorldEvents = RecordsOf<WorldClient>;

export type Handlers<Events> = { [Name in keyof Events]?: (record: Events[Name], session: Session) => void };

/** A long list comes in parts: the first replaces what was there. */
export const LIST_PART = { FIRST: 1, MORE: 2 } as const;
