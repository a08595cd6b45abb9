import type { LedgerRow } from '#src/gamedata/staff/PointsTrackerData';
import type { Item } from '#src/net/packets/values/packedItem';
import type { Character } from './Character';
import type { Deeds } from './Deeds';

export interface Account {
  name: string;
  digest: string;
  /** 900 and above are staff. */
  accessLevel: number;
  characters: Character[];
  vault: Vault;
  /** Who came by its invite link, and when it was paid for them; 0 for not yet. */
  invited: { friend: Account; paidAt: number }[];
  deeds: Deeds;
  /** When the prize wheel's next free spin is ready, by the wall clock; none for one that never spun. */
  freeSpinAt?: number;
}

/** What all characters of an account own together. */
export interface Vault {
  storage: (Item | null)[];
  money: number;
  /** Purchases that wait to be fetched. */
  claimBox: (Item | null)[];
  diamonds: number;
  /** Moved by `movePoints`, which keeps the ledger. */
  rewardPoints: number;
  /** Oldest first. */
  ledger: LedgerRow[];
  /** Of the union house, for its shop. */
  unionPoints: number;
  unionTokens: number;
}
