/** The events of the day's snapshot. */
import { type Entry, formatTime, HOUR_SECONDS, NOT_ACTIVE } from './Entry';

/**
 * Whole seconds by the client's clock, and 0 once the moment has passed.
 */
const secondsTo = (unixSeconds: number): number => Math.max(0, Math.floor(unixSeconds - Date.now() / 1000));

/** Nothing while a time is unknown: it would count from 1970. */
function nextTurn(last: number, interval: number, soon: string, later: string): string {
  // Either value at 0 counts as unknown.
  if (!last || !interval) return '';
  const seconds = secondsTo(last + interval);
  // With the last turn at 1000, an interval of 7200 and the clock at 4600, 3600 seconds remain:
  // "Moves in 1h 0m". An overdue turn is clamped to 0 and gives the `soon` text, while the final
  // minute still reads "0m".
  return seconds > 0 ? `${later} ${formatTime(seconds)}` : soon;
}

export const cursedMonster: Entry = {
  title: 'Cursed Monster Day',
  schedule: () => 'Daily · 20:00 - 21:00 JST',
  status() {
    const { cursedActive, cursedMonster: monster } = EventState;
    // Needs the flag and a name: an active day whose monster isn't known yet reads as not active.
    return cursedActive && monster ? [`Active now -- today's target: ${monster}`, true] : NOT_ACTIVE;
  },
};

export const expRush: Entry = {
  title: 'EXP Rush',
  isShown: () => EventState.expRushRunning(),
  schedule() {
    // The interval is in seconds. 5400 is 1.5 hours and rounds to "2h"; 600 would round to 0 and
    // is lifted to "1h".
    const hours = Math.max(1, Math.round(EventState.expRushRotateInterval / HOUR_SECONDS));
    return `${EventState.expRushEndsAt ? 'Limited time' : 'Always on'} · one map at a time, moves every ${hours}h`;
  },
  /** Maps may share a name, so it says whether this one is meant. */
  status() {
    const { expRushExpBonus, expRushMapName, expRushMapIds } = EventState;
    const where = `${expRushMapName || 'one map'}${expRushMapIds.length > 1 ? ' (all floors)' : ''}`;
    const isHere = EventState.expRushIsBonusMap(GZM.map?.mapIdx ?? -1);
    // The bonus is a percentage on top of the normal 100: 50 gives "x1.5", 100 gives "x2".
    return [`x${(100 + expRushExpBonus) / 100} EXP in ${where}${isHere ? ' -- you are here.' : '.'}`, true];
  },
  countdown() {
    if (!EventState.expRushRunning()) return '';
    const { expRushRotatedAt, expRushRotateInterval, expRushEndsAt } = EventState;
    const move = nextTurn(expRushRotatedAt, expRushRotateInterval, 'Moving soon...', 'Moves in');
    // An end time of 0 means no end and yields 0 here. The filter drops that, and an empty move
    // text, so the dot stands only between two real parts.
    return [move, expRushEndsAt && `event ends in ${formatTime(secondsTo(expRushEndsAt))}`].filter(Boolean).join(' · ');
  },
};

export const mapOfTheDay: Entry = {
  title: 'Map of the Day',
  isShown: () => Boolean(EventState.motdMapName),
  status: () => [`Today: ${EventState.motdMapName} (+EXP, +Drop)`, true],
  countdown: () => nextTurn(EventState.motdChangedAt, EventState.motdChangeInterval, 'Changing soon...', 'Changes in'),
};

export const serverGoals: Entry = {
  title: 'Server Goals',
  status() {
    const { goalsMonster, goalsRequired, goalsCompleted } = EventState;
    // The monster's name decides whether there is a goal at all; the counts aren't looked at
    // without it.
    if (!goalsMonster) return ["Waiting for today's challenge...", false];
    return [`Defeat ${goalsRequired} ${goalsMonster}${goalsCompleted ? ' -- Complete!' : ''}`, true];
  },
  countdown() {
    // Tied to the reward and not to the goal, so the line stays empty while players are still
    // working towards it.
    if (!EventState.goalsRewardActive()) return '';
    return `+EXP reward active for everyone -- ${formatTime(secondsTo(EventState.goalsRewardEndsAt))} left`;
  },
};
