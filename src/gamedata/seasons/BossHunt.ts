import type { ZoneEvents } from '../../helpers/dispatch/types';
import type { ZoneObject } from '../../objects/ZoneObject';
import { distanceBetween } from '../../util/distanceBetween';
import { EventEmitter } from '../../util/EventEmitter';
import { formatClock } from '../../util/text/formatClock';
import type { QuestTarget } from '../quests/guide/types';

type Pushed<Event extends keyof ZoneEvents> = Omit<ZoneEvents[Event], 'action'>;
export type BossRoster = Pushed<'boss_hunt_state'>;
export type BossRanking = Pushed<'boss_hunt_ranking'>;
export type BossResult = Pushed<'boss_hunt_result'>;
export type BossRage = Pushed<'boss_hunt_rage'>;
export type Boss = BossRoster['bosses'][number];
type Fight = Pick<BossRanking, 'requiredDamage' | 'maxHp'>;

/** How many places pay, until a roster says. */
const BOSS_TOP_N = 10;
const DAMAGE_UNITS = [
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'K'],
] as const;

/**
 * The race for damage on the world's bosses: the roster of the whole server, and the ranking of the player's own map.
 * Its pushes carry no clock, so deadlines are held against the device's.
 *
 * Before each `changed` it tells what: `state_changed`, `ranking_changed`, `result`, and `rank_entered` or `rank_left`
 * for the paid places. `rage` and `rage_end` come from the boss's scene.
 */
class _BossHunt extends EventEmitter<{
  changed: [];
  state_changed: [];
  ranking_changed: [];
  result: [BossResult];
  rank_entered: [rank: number];
  rank_left: [rank: number];
  rage: [BossRage];
  rage_end: [];
}> {
  active = false;
  startedAt = 0;
  endsAt = 0;
  bosses: Boss[] = [];
  /** The least damage that is paid, as older, newer and the oldest servers state it. */
  minDamagePercent = 0;
  minDamagePermille = 0;
  legacyMinDamage = 0;
  /** Each boss is for a bracket of levels. */
  levelGate = true;
  TOP_N = BOSS_TOP_N;
  /** So many of the others who reached the floor are drawn, for so many points each. */
  randomWinners = 0;
  randomPoints = 0;
  schedule: BossRoster['schedule'] = null;
  ranking: BossRanking | null = null;
  lastResult: BossResult | null = null;
  /** The player's last place on the ranking's boss. */
  _bestRank = 0;

  readonly formatCountdown = formatClock;

  updateState(roster: BossRoster): void {
    const { active, startedAt, endsAt, bosses, levelGate, randomWinners, randomPoints } = roster;
    Object.assign(this, { active, startedAt, endsAt, bosses, levelGate, randomWinners, randomPoints });
    const threshold = roster.minDamagePercent;
    const isFlat = threshold > 100;
    this.legacyMinDamage = isFlat ? threshold : 0;
    this.minDamagePercent = isFlat ? 0 : threshold;
    // Made from a flat floor, the per mille would ask for many times the boss's health.
    const permille = isFlat && roster.minDamagePermille === 10 * threshold ? 0 : roster.minDamagePermille;
    this.minDamagePermille = permille || 10 * this.minDamagePercent;
    this.TOP_N = roster.topN || this.TOP_N;
    this.schedule = roster.schedule ?? this.schedule;
    if (!active) this.ranking = null;
    this.#tell('state_changed');
  }

  /** Only those near a living boss get one, perhaps before their first roster. */
  updateRanking(ranking: BossRanking): void {
    if (!isSameBoss(ranking, this.ranking)) this._bestRank = 0;
    this.ranking = ranking;
    this.active = true;
    this.endsAt = ranking.endsAt || this.endsAt;
    if (ranking.myRank > 0) {
      const [isPaid, wasPaid] = [ranking.myRank, this._bestRank].map((rank) => rank > 0 && rank <= this.TOP_N);
      this._bestRank = ranking.myRank;
      if (isPaid !== wasPaid) this.emit(isPaid ? 'rank_entered' : 'rank_left', ranking.myRank);
    }
    this.#tell('ranking_changed');
  }

  setResult(result: BossResult): void {
    this.lastResult = result;
    if (this.ranking?.mapId === result.mapId) this.ranking = null;
    for (const boss of this.bosses) if (boss.mapId === result.mapId) boss.killed = true;
    this.emit('result', result);
    this.#tell('state_changed');
  }

  noteRage(rage: BossRage): void {
    this.emit('rage', rage);
  }

  /** The player leaves the map. */
  clearRanking(): void {
    if (!this.ranking) return;
    this.ranking = null;
    this.#tell('ranking_changed');
  }

  /** The next session may be on another server, where nobody hunts. */
  reset(): void {
    Object.assign(this, { active: false, bosses: [], ranking: null, lastResult: null });
    this.#tell('state_changed');
  }

  isActive(): boolean {
    return this.active && this.secondsLeft() > 0;
  }

  secondsLeft(): number {
    return Math.max(0, Math.floor(this.endsAt - Date.now() / 1000));
  }

  aliveCount(): number {
    return this.bosses.filter(({ killed }) => !killed).length;
  }

  eligibleBosses(level = 0): Boss[] {
    return this.isActive() ? this.bosses.filter((boss) => !boss.killed && this.isEligibleBoss(boss, level)) : [];
  }

  isEligibleBoss(boss: Boss | null, level = 0): boolean {
    if (!boss) return false;
    const { bracketMin = 0, bracketMax = 0 } = boss;
    return !this.levelGate || !bracketMin || (level >= bracketMin && level <= bracketMax);
  }

  /** The one on the player's map, even if it is out of the bracket; else the first that the player may fight. */
  trackingBoss(level = 0): Boss | null {
    if (!this.isActive()) return null;
    const here = this.bosses.filter(({ killed, mapId }) => !killed && mapId === currentMap());
    return here.find((boss) => isSameBoss(boss, this.ranking)) ?? here[0] ?? this.eligibleBosses(level)[0] ?? null;
  }

  /** Where it appeared, until it is in sight. */
  trackingTarget(level = 0, boss = this.trackingBoss(level)): QuestTarget | null {
    if (!boss) return null;
    const sameZone = boss.mapId === currentMap();
    const isIt = ({ type, isBoss, charIdx }: ZoneObject) => type === 'mob' && isBoss && charIdx === boss.npcId;
    // One of its kind may live on the same map.
    const home = { x: boss.x ?? 0, y: boss.y ?? 0 };
    const strayed = ({ position }: ZoneObject) => distanceBetween(position, home);
    const alike = sameZone ? GZM.objects?.objects.filter(isIt) : undefined;
    const seen = alike?.sort((a, b) => strayed(a) - strayed(b))[0];
    const { x, y } = seen?.position ?? home;
    const zoneName = !sameZone && QuestGuide.zoneName(boss.mapId);
    const label = `<BOSS> ${boss.name}${zoneName ? ` — ${zoneName}` : ''}`;
    return { kind: 'boss', label, x, y, zoneNo: boss.mapId, sameZone, ready: false, live: seen !== undefined };
  }

  /** Without one the attack is left to the server. */
  levelBracketFor(target: Pick<ZoneObject, 'isBoss' | 'charIdx'>): { min: number; max: number } | null {
    const { ranking } = this;
    if (!this.levelGate || !target.isBoss || !ranking?.bracketMin) return null;
    const isHunted = (target.charIdx ?? ranking.npcId) === ranking.npcId;
    return isHunted ? { min: ranking.bracketMin, max: ranking.bracketMax } : null;
  }

  canAttackAtLevel(target: Pick<ZoneObject, 'isBoss' | 'charIdx'>, level = 0): boolean {
    const bracket = this.levelBracketFor(target);
    return !bracket || (level >= bracket.min && level <= bracket.max);
  }

  requiredDamageFor(fight: Fight | null = this.ranking ?? this.lastResult): number {
    const share = Math.ceil(((fight?.maxHp ?? 0) * this.minDamagePermille) / 1000);
    return fight?.requiredDamage || share || this.legacyMinDamage;
  }

  meetsMinDamage(damage = 0, fight?: Fight): boolean {
    return this.damageToQualify(damage, fight) === 0;
  }

  damageToQualify(damage = 0, fight?: Fight): number {
    return Math.max(0, this.requiredDamageFor(fight) - damage);
  }

  minDamageLabel(): string {
    return this.minDamagePermille ? `${this.minDamagePermille / 10}%` : '';
  }

  formatDamage(damage = 0): string {
    const unit = DAMAGE_UNITS.find(([size]) => damage >= size);
    return unit ? (damage / unit[0]).toFixed(1) + unit[1] : String(damage);
  }

  #tell(what: 'state_changed' | 'ranking_changed'): void {
    this.emit(what);
    this.emit('changed');
  }
}

type BossKey = Pick<Boss, 'mapId' | 'npcId'>;

export const isSameBoss = (one: BossKey, other: BossKey | null): boolean =>
  one.mapId === other?.mapId && one.npcId === other.npcId;

const currentMap = (): number => MC?.zoneNo || (GZM.map?.mapIdx ?? -1);

declare global {
  var BossHunt: _BossHunt;
}
globalThis.BossHunt = new _BossHunt();
