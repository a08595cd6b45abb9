import type { Read } from '../../net/PacketType';
import * as packets from '../../net/packets/game/character/achievements';
import { addPlayerModel } from '../../objects/playerModels';
import { EventEmitter } from '../../util/EventEmitter';

export type Achievement = Read<typeof packets.achievementChunk>['rows'][number];

/** The account's milestones and balances. All rows are the server's, with their texts. */
export class AchievementData extends EventEmitter<{ changed: [] }> {
  static readonly LOCKED = packets.ACHIEVEMENT_LOCKED;
  static readonly CLAIMABLE = packets.ACHIEVEMENT_READY;
  /** Of a repeatable row: for today. */
  static readonly CLAIMED = packets.ACHIEVEMENT_CLAIMED;

  /** What a claim can come to. */
  static readonly OK = packets.CLAIM.OK;
  static readonly NOT_CLAIMABLE = packets.CLAIM.NOT_CLAIMABLE;
  static readonly UNKNOWN = packets.CLAIM.UNKNOWN;
  static readonly NOTHING_OWED = packets.CLAIM.NOTHING_OWED;

  achievements: Achievement[] = [];
  loaded = false;
  /** Reward Points; the packets and the item mall call the Diamonds so. */
  points = 0;
  pointsKnown = false;
  diamonds = 0;
  /** Of all the account's characters. */
  bestLevel = 0;
  /** Since the last roster. */
  pendingUnlocks = 0;

  setAll(rows: Achievement[] = [], bestLevel = 0): void {
    this.achievements = rows;
    this.bestLevel = bestLevel;
    this.loaded = true;
    this.pendingUnlocks = 0;
    this.emit('changed');
  }

  /** A balance that is left out stays as it is. */
  setBalances(diamonds = this.diamonds, rewardPoints?: number): void {
    let hasMoved = diamonds !== this.diamonds;
    this.diamonds = diamonds;
    if (rewardPoints !== undefined) {
      hasMoved ||= !this.pointsKnown || rewardPoints !== this.points;
      this.points = rewardPoints;
      this.pointsKnown = true;
    }
    if (hasMoved) this.emit('changed');
  }

  markClaimed(id: number): void {
    const row = this.achievements.find((each) => each.id === id);
    if (row) row.state = AchievementData.CLAIMED;
    this.emit('changed');
  }

  markAllClaimed(): void {
    for (const row of this.#claimable()) row.state = AchievementData.CLAIMED;
    this.emit('changed');
  }

  noteUnlock(): void {
    this.pendingUnlocks++;
    this.emit('changed');
  }

  claimableCount(): number {
    return this.#claimable().length;
  }

  claimableTotal(): number {
    return this.#claimable().reduce((sum, { reward }) => sum + reward, 0);
  }

  claimableRuzeTotal(): number {
    return this.#claimable().reduce((sum, { rewardRuze }) => sum + rewardRuze, 0);
  }

  badgeCount(): number {
    return this.loaded ? this.claimableCount() : this.pendingUnlocks;
  }

  #claimable(): Achievement[] {
    return this.achievements.filter(({ state }) => state === AchievementData.CLAIMABLE);
  }
}

declare global {
  var AchievementData: typeof import('./AchievementData').AchievementData;
  interface PlayerModels {
    achievements: AchievementData;
  }
}
globalThis.AchievementData = AchievementData;
addPlayerModel('achievements', () => new AchievementData());
