import type { CharObject } from './CharObject';
import type { GameObject } from './GameObject';
import type { ItemObject } from './ItemObject';
import type { MobObject } from './MobObject';

/** What one kind has beyond all objects. The figures are left out: each kind has a class of its own for them. */
type Extras<Kind> = Partial<Omit<Kind, keyof GameObject | 'stats'>>;

/** An object of any kind, as a target or a name plate meets it: what only some kinds have may be unset. */
export type ZoneObject = GameObject & Extras<CharObject> & Extras<MobObject> & Extras<ItemObject> & { stats?: object };

export const isPlayer = ({ type }: GameObject): boolean => type === 'char' || type === 'local';
