import type { Read } from '../../net/PacketType';
import type * as packets from '../../net/packets/game/staff/trackers';
import { addPlayerModel } from '../../objects/playerModels';
import { ADMIN_ACCESS } from './ADMIN_ACCESS';
import { SOURCE, SOURCE_LABELS } from './pointSources';
import { TrackerData } from './TrackerData';

export type TrackedAccount = Read<typeof packets.trackedAccount>;
type Leaderboard = Read<typeof packets.richestAccounts>;
type Ledger = Read<typeof packets.pointsHistory>;
export type LedgerRow = Ledger['entries'][number];

const STAFF_LEVEL = 200;

/** What accounts own in Diamonds and Reward Points, and how they came by the points. */
export class PointsTrackerData extends TrackerData<'account' | 'top'> {
  static readonly SOURCE = SOURCE;

  account: TrackedAccount | null = null;
  entries: Leaderboard['entries'] = [];
  /** Else the entries are sorted by Reward Points. */
  topDiamonds = true;
  /** The newest rows. None is not the same as empty: some servers keep no ledger. */
  history: LedgerRow[] | null = null;
  /** Of the whole ledger. */
  historyGained = 0;
  historySpent = 0;
  historyTotal = 0;

  static sourceName(source: number): string {
    return SOURCE_LABELS[source] ?? SOURCE_LABELS[SOURCE.UNKNOWN]!;
  }

  static accessName(level: number): string {
    return level >= ADMIN_ACCESS ? 'Admin' : level >= STAFF_LEVEL ? 'Staff' : 'Player';
  }

  override clear(): void {
    super.clear();
    this.account = this.history = null;
    this.entries = [];
    this.topDiamonds = true;
    this.historyGained = this.historySpent = this.historyTotal = 0;
  }

  setAccount(account: TrackedAccount): void {
    this.replace('account', () => (this.account = account));
  }

  /** It follows its account. That of an earlier look-up is dropped. */
  setHistory({ accountId, entries, gained, spent, total }: Ledger): void {
    if (accountId !== this.account?.accountId) return;
    Object.assign(this, { history: entries, historyGained: gained, historySpent: spent, historyTotal: total });
    this.emit('changed');
  }

  setTop({ diamonds, entries }: Leaderboard): void {
    this.replace('top', () => Object.assign(this, { topDiamonds: diamonds, entries }));
  }
}

declare global {
  var PointsTrackerData: typeof import('./PointsTrackerData').PointsTrackerData;
  interface PlayerModels {
    pointsTracker: PointsTrackerData;
  }
}
globalThis.PointsTrackerData = PointsTrackerData;
addPlayerModel('pointsTracker', () => new PointsTrackerData());
