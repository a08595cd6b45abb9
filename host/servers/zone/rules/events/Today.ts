/*
 * Works out the day's bonuses from the clock and counts kills towards a common goal. Creatures and
 * maps are picked by day or two-hour turn, so nothing about them is stored and a restart changes
 * none of them. Both the snapshot and noteKill go through the plan, which also starts a new count
 * when the day has changed. Players are pushed a fresh snapshot after a counted kill, and when
 * watchClock finds a new hour.
 */
import { rowOf } from '#host/servers/data/rows';
import { unixTime } from '#host/servers/unixTime';
import { PLACES } from '#sampleworld/tables/zones/places';
import { NPC_DATA, ZONE_TABLE } from '#src/loaders/columns';
import { dailyEvents } from '#src/net/packets/game/character/character';
import type { Player, Zones } from '../../types';

const HOUR = 3600;
const DAY = 24 * HOUR;
const RUSH_INTERVAL = 2 * HOUR;
/** 20:00 in Japan, in UTC. */
const CURSED_HOUR = 11;
/** Percent more experience. */
const BONUS = { cursed: 100, mapOfTheDay: 25, rush: 100, goal: 25 };
/** On the Map of the Day, so many kills leave their loot twice. */
const SECOND_LOOT = 0.25;
const GOAL_KILLS = 30;

const MAPS = Object.keys(PLACES)
  .map(Number)
  .filter((zoneNo) => PLACES[zoneNo].herds.length > 0);
/**
 * The set gives a creature with several herds one turn, not several.
 */
const PREY = [...new Set(PLACES[1].herds.filter(({ count }) => count > 1).map(({ npcNo }) => npcNo))];

const days = new WeakMap<Zones, Today>();
/** Nothing, unless the day's events have been switched on. */
export const todayIn = (zones: Zones): Today | undefined => days.get(zones);

const mapName = (zoneNo: number): string => rowOf('list_zone', zoneNo)[ZONE_TABLE.NAME];
const npcName = (npcNo: number): string => rowOf('list_npc', npcNo)[NPC_DATA.NAME];

/** The day's events. Maps and creatures take turns by the calendar; only the common goal is counted. */
export class Today {
  readonly #zones: Zones;
  /**
   * The kills belong to that day; the reward's end is in Unix seconds and doesn't depend on the
   * day.
   */
  #goal = { day: 0, kills: 0, rewardEndsAt: 0 };
  #toldHour = 0;

  constructor(zones: Zones) {
    this.#zones = zones;
    days.set(zones, this);
    this.watchClock();
  }

  get snapshot() {
    // The plan comes before the goal is read, because it may put a new goal in place; the other
    // way round, yesterday's kills would be shown.
    const { day, turn, isCursed, cursed, wanted, dayMap, rushMap } = this.#plan();
    const { kills, rewardEndsAt } = this.#goal;
    return {
      cursedActive: isCursed,
      cursedMonster: npcName(cursed),
      motdMapName: mapName(dayMap),
      motdChangedAt: day * DAY,
      motdChangeInterval: DAY,
      goalsMonster: npcName(wanted),
      goalsRequired: GOAL_KILLS,
      goalsProgress: kills,
      goalsCompleted: kills >= GOAL_KILLS,
      goalsRewardEndsAt: rewardEndsAt,
      expRushActive: true,
      expRushMapName: mapName(rushMap),
      expRushMapIds: [rushMap],
      expRushRotatedAt: turn * RUSH_INTERVAL,
      expRushRotateInterval: RUSH_INTERVAL,
      expRushExpBonus: BONUS.rush,
    };
  }

  /** Whatever changes by itself does so on the hour. */
  watchClock(): void {
    const hour = Math.floor(unixTime() / HOUR);
    if (hour !== this.#toldHour) this.#tellAll();
    this.#toldHour = hour;
  }

  /** Counts the kill, and answers what it is worth today. */
  noteKill({ zoneNo }: Player, npcNo: number): { expFactor: number; hasSecondLoot: boolean } {
    const { isCursed, cursed, wanted, dayMap, rushMap } = this.#plan();
    const goal = this.#goal;
    // Bonuses add up and don't multiply: all four make 250 percent, a factor of 3.5. They are
    // summed before the kill is counted, so the kill that completes the goal doesn't earn its
    // reward yet.
    const bonus =
      (isCursed && npcNo === cursed ? BONUS.cursed : 0) +
      (zoneNo === dayMap ? BONUS.mapOfTheDay : 0) +
      (zoneNo === rushMap ? BONUS.rush : 0) +
      (unixTime() < goal.rewardEndsAt ? BONUS.goal : 0);
    if (npcNo === wanted && goal.kills < GOAL_KILLS) {
      // Kills stop at the goal, so this hour is granted once a day.
      if (++goal.kills === GOAL_KILLS) goal.rewardEndsAt = unixTime() + HOUR;
      this.#tellAll();
    }
    return { expFactor: 1 + bonus / 100, hasSecondLoot: zoneNo === dayMap && this.#zones.random() < SECOND_LOOT };
  }

  end(): void {
    // From here on todayIn answers undefined for these zones.
    days.delete(this.#zones);
    this.#zones.tellEverybody(dailyEvents, {});
  }

  #plan() {
    const now = unixTime();
    // Both count from the Unix epoch. At 05:00 UTC on day 10 the turn is 122, so with nine maps
    // the day's map has index 1 and the rush is at index 5.
    const [day, turn] = [Math.floor(now / DAY), Math.floor(now / RUSH_INTERVAL)];
    // The reward's end is carried over: one earned at 23:30 UTC still runs until 00:30.
    if (day !== this.#goal.day) this.#goal = { ...this.#goal, day, kills: 0 };
    // The cursed creature is the next day's wanted one, so the two differ as long as there is more
    // than one to choose from.
    return {
      day,
      turn,
      isCursed: Math.floor((now % DAY) / HOUR) === CURSED_HOUR,
      wanted: PREY[day % PREY.length],
      cursed: PREY[(day + 1) % PREY.length],
      dayMap: MAPS[day % MAPS.length],
      rushMap: MAPS[turn % MAPS.length],
    };
  }

  #tellAll(): void {
    // Taken once, so that all players get the same state. Those without an object index are passed
    // over.
    const { snapshot } = this;
    for (const player of this.#zones.players) if (player.objectIdx) player.push(dailyEvents, snapshot);
  }
}
