import type { Read } from '#src/net/PacketType';
import type { clanEventState, clanStorageList } from '#src/net/packets/game/company/clanHouse';
import { addPlayerModel } from '#src/objects/playerModels';
import { EventEmitter } from '#src/util/EventEmitter';
import { CLAN_HOUSE, EVENT_PHASE } from './clanRules';

type Reasons = Readonly<Record<number, string>>;

const PURCHASE_REFUSED: Reasons = {
  1: 'Only the clan Master can buy the clan house.',
  2: 'Your clan already has a clan house.',
  3: `Your clan must reach Grade ${CLAN_HOUSE.REQUIRED_GRADE} first.`,
  4: 'Your clan does not have enough clan points.',
  5: 'You do not have enough Diamonds.',
  6: 'The clan house could not be built. Please try again.',
};
const CHEST_REFUSED: Reasons = {
  1: 'You are not in a clan.',
  2: 'Only Deputy Masters and the clan Master can withdraw from the clan chest.',
  3: 'The clan chest is full.',
  4: 'Your inventory is full.',
  5: 'That item cannot be placed in the clan chest.',
  6: 'Your clan has no clan house yet.',
};
const EVENT_REFUSED: Reasons = {
  1: 'Only in your own clan house.',
  2: 'Only the clan Master and Deputy Masters can start or stop the Clan Event.',
  3: 'A run is already going.',
  4: 'Not while Clan War is on in the house.',
  5: 'You can only start at your current wave or one your clan has already beaten.',
  6: 'No run is going.',
};
const EVENT_ENDED: Reasons = {
  1: 'The wave counter ran out -- unbeatable!',
  2: 'Time ran out.',
  3: 'Nobody was left in the Event Hall.',
  4: 'The run was stopped.',
  5: 'Called off for Clan War.',
};

type EventStatus = Omit<Read<typeof clanEventState>, 'action'>;
type ChestEntry = Read<typeof clanStorageList>['items'][number];

/** The run of waves in the Event Hall. Times are the wall clock's. */
export interface ClanEvent extends Required<Omit<EventStatus, 'secondsLeft'>> {
  /** When the time of the phase runs out. */
  endsAt: number;
  lastEnd: { text: string; bestCleared: number; at: number } | null;
  /** A status has come since the Event Hall's window last cleared this. */
  received: boolean;
}

const NO_RUN: Omit<ClanEvent, 'received'> = {
  phase: EVENT_PHASE.IDLE,
  wave: 0,
  topWave: 0,
  alive: 0,
  total: 0,
  level: 0,
  endsAt: 0,
  canControl: false,
  bestCleared: 0,
  clanBest: 0,
  lastEnd: null,
};

/**
 * Whether the player's clan owns a house, what lies in its chest, and the run in its Event Hall. Emits `changed`; before
 * that `storage` for the chest; and `event` alone for the run.
 */
export class ClanHouseData extends EventEmitter<{ changed: []; storage: []; event: [] }> {
  static readonly MAP_ID = CLAN_HOUSE.MAP_ID;
  static readonly MIN_GRADE = CLAN_HOUSE.MIN_GRADE;
  static readonly PRICE_CP = CLAN_HOUSE.PRICE_CP;
  static readonly PRICE_DIAMONDS = CLAN_HOUSE.PRICE_DIAMONDS;
  static readonly REQUIRED_GRADE = CLAN_HOUSE.REQUIRED_GRADE;
  static readonly EVENT_PHASE = EVENT_PHASE;

  owned = false;
  storage: ChestEntry[] = [];
  canWithdraw = false;
  readonly clanEvent: ClanEvent = { ...NO_RUN, received: false };

  clear(quiet = false): void {
    this.owned = this.canWithdraw = false;
    this.storage = [];
    Object.assign(this.clanEvent, NO_RUN);
    if (!quiet) this.emit('changed');
  }

  /** `owned` alone can't tell a purchase from the first report after the login. */
  setOwned(owned: boolean, denyReason = 0, justBought = false): void {
    this.owned = owned;
    if (denyReason) {
      GCM.system(PURCHASE_REFUSED[denyReason] ?? 'The clan house could not be bought.');
    } else if (justBought) {
      const opened = MC?.clan.skillsEnabled ? 'Clan skills and the clan chest are' : 'The clan chest is';
      GCM.system(`Your clan house has been built! ${opened} now open.`);
    }
    this.emit('changed');
  }

  /** Every clan's house has the same zone number, and nothing tells whose it is. */
  isInside(): boolean {
    return MC?.clan.exists === true && GZM.map?.mapIdx === CLAN_HOUSE.MAP_ID;
  }

  setStorage(items: ChestEntry[], canWithdraw: boolean): void {
    this.storage = items;
    this.canWithdraw = canWithdraw;
    this.emit('storage');
    this.emit('changed');
  }

  storageDenied(reason: number): void {
    GCM.system(CHEST_REFUSED[reason] ?? 'The clan chest refused that.');
  }

  setEventStatus({ secondsLeft, ...status }: EventStatus): void {
    Object.assign(this.clanEvent, status, { endsAt: Date.now() + secondsLeft * 1000, received: true });
    this.emit('event');
  }

  isEventRunning(): boolean {
    return this.clanEvent.phase !== EVENT_PHASE.IDLE && this.isInside();
  }

  eventDenied(reason: number): void {
    GCM.system(EVENT_REFUSED[reason] ?? 'The Clan Event refused that.');
  }

  /** The phase is left to the next status. */
  eventEnded(reason: number, bestCleared: number): void {
    this.clanEvent.lastEnd = { text: EVENT_ENDED[reason] ?? 'The run is over.', bestCleared, at: Date.now() };
    this.emit('event');
  }
}

declare global {
  var ClanHouseData: typeof import('./ClanHouseData').ClanHouseData;
  interface PlayerModels {
    clanHouse: ClanHouseData;
  }
}
globalThis.ClanHouseData = ClanHouseData;
addPlayerModel('clanHouse', () => new ClanHouseData());
