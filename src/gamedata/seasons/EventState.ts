import type { dailyEvents } from '../../net/packets/game/character/character';
import { EventEmitter } from '../../util/EventEmitter';
import type { Told } from '../events/EventModel';

const isAhead = (unixSeconds: number): boolean => Date.now() / 1000 < unixSeconds;

/**
 * The day's events, as the server last told them. Times are Unix seconds, and are held against the device's clock when
 * asked. It tells when it has `changed`, and says `welcome` after the page's first snapshot.
 */
class _EventState extends EventEmitter<{ changed: []; welcome: [] }> {
  cursedActive = false;
  cursedMonster = '';

  /** The Map of the Day. */
  motdMapName = '';
  motdChangedAt = 0;
  motdChangeInterval = 0;

  goalsMonster = '';
  goalsRequired = 0;
  goalsProgress = 0;
  goalsCompleted = false;
  goalsRewardEndsAt = 0;

  expRushActive = false;
  expRushMapName = '';
  /** Several maps may share a name. */
  expRushMapIds: number[] = [];
  expRushRotatedAt = 0;
  expRushRotateInterval = 0;
  /** 0 for no end. */
  expRushEndsAt = 0;
  /** Percent: 100 doubles. */
  expRushExpBonus = 0;

  /** Since the page started, whoever played. */
  received = false;
  /** Their announcement has been made: one for all who play on this page. */
  greeted = false;

  update(snapshot: Told<typeof dailyEvents>): void {
    const isFirst = !this.received;
    Object.assign(this, snapshot, { received: true });
    this.changed();
    if (isFirst) this.emit('welcome');
  }

  changed(): void {
    this.emit('changed');
  }

  goalsRewardActive(): boolean {
    return isAhead(this.goalsRewardEndsAt);
  }

  expRushIsBonusMap(mapIdx: number): boolean {
    return this.expRushMapIds.includes(mapIdx);
  }

  expRushRunning(): boolean {
    return this.expRushActive && (this.expRushEndsAt === 0 || isAhead(this.expRushEndsAt));
  }
}

declare global {
  var EventState: _EventState;
}
globalThis.EventState = new _EventState();
