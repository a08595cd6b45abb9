/** The events that have models of their own. */

import { formatClock } from '#src/util/text/formatClock';
import { twoDigits } from '#src/util/text/twoDigits';
import { type Entry, formatTime, NOT_ACTIVE } from './Entry';

/** Until a server tells its own. */
const USUAL_HUNTS = 'Daily 11:20 server time · Reviru server\nDaily 21:00 server time · Daro server';

export const bossHunt: Entry = {
  title: 'Boss Hunt',
  schedule() {
    const { schedule } = BossHunt;
    if (!schedule) return USUAL_HUNTS;
    // A schedule that has arrived but is disabled or has no windows differs from none at all,
    // which falls back to the usual hunts above.
    if (!schedule.enabled || schedule.windows.length === 0) return 'Switched off';
    const lines = schedule.windows.map(({ hour, minute, world }) => {
      const time = [hour, minute].map(twoDigits).join(':');
      // A window without a world, or with world 0, gets no server suffix. A world that has no
      // known name shows its number, as in "World 3".
      return `Daily ${time} server time${world ? ` · ${ui.worldNames?.[world] ?? `World ${world}`} server` : ''}`;
    });
    return lines.join('\n');
  },
  status() {
    if (!BossHunt.isActive()) return NOT_ACTIVE;
    return [
      `Active now -- ${BossHunt.aliveCount()} of ${BossHunt.bosses.length} bosses still standing. ${huntRule()}.`,
      true,
    ];
  },
  countdown: () => (BossHunt.isActive() ? `Ends in ${formatTime(BossHunt.secondsLeft())}` : ''),
};

/**
 * Builds one sentence in clauses, each added only if it applies, and leaves off the full stop,
 * which `status` appends.
 */
function huntRule(): string {
  const { levelGate, TOP_N, randomWinners, randomPoints } = BossHunt;
  const top = `The Top ${TOP_N} damage dealers on each boss earn Reward Points`;
  const least = BossHunt.minDamageLabel();
  let rule = levelGate
    ? `Your player level must match that boss's bracket. ${top}`
    : `Any level may join any boss. ${top} (the Top 3 also win Ruze)`;
  // Both must be above 0: winners without points, or points without winners, would promise a draw
  // that pays nothing.
  if (randomWinners > 0 && randomPoints > 0) {
    rule += `, and ${randomWinners} more are drawn at random from everyone else who qualified (${randomPoints} Reward Points each)`;
  }
  // An empty label means there is no damage floor to mention.
  return least ? `${rule} -- minimum ${least} of that boss's HP to qualify` : rule;
}

export const tugOfWar: Entry = {
  title: 'Boss Tug-of-War',
  schedule: () => 'Weekly · server schedule',
  status() {
    const { active, round, rounds } = TugOfWar;
    // The prefix needs more than one round and a round that has begun: round 2 of 3 gives "Round
    // 2/3 -- ", a single-round event gives none.
    if (active) return [`${rounds > 1 && round > 0 ? `Round ${round}/${rounds} -- ` : ''}${matchText()}`, true];
    return [
      'Not active right now. Two teams push one boss into the enemy goal; rewards are for taking part, not for topping the damage. Winners of a round sit out the rest of the event.',
      false,
    ];
  },
  countdown() {
    const { active, phase, PHASE } = TugOfWar;
    if (!active) return '';
    const seconds = TugOfWar.secondsLeft();
    // Registration counts down through `formatClock`; the match itself uses `formatTime`, which
    // shows whole minutes.
    return phase === PHASE.REGISTER ? `Entry closes in ${formatClock(seconds)}` : `Ends in ${formatTime(seconds)}`;
  },
};

/**
 * Used only while the event is active. Registration is tested first and the end last, so any phase
 * between them reads as in progress.
 */
function matchText(): string {
  const { phase, PHASE, TEAM, total, minPlayers, winner, position, redCount, blueCount } = TugOfWar;
  if (phase === PHASE.REGISTER) {
    return `Registration is OPEN -- ${total}/${minPlayers} registered. Take the event portal in Divid Uzodu.`;
  }
  if (phase !== PHASE.ENDED)
    return `In progress -- boss at ${Math.round(position)}% (Red ${redCount} vs Blue ${blueCount}).`;
  // A draw is sorted out before the lookup, because NONE is no team whose name could be shown.
  return `Just finished -- ${winner === TEAM.NONE ? 'the match was a draw' : `${TugOfWar.teamInfo(winner).name} team won`}.`;
}

export const redLight: Entry = {
  title: 'Red Light, Green Light',
  schedule: () => 'Hosted · when a GM starts one',
  status() {
    if (RedLight.active) return [raceText(), true];
    return [
      'Not running right now. Everyone races one straight at the same speed: green light, run -- red light, stop dead or you are out.',
      false,
    ];
  },
  countdown() {
    const { active, phase, PHASE } = RedLight;
    // Only the label depends on the phase; the model's remaining seconds serve both.
    return active
      ? `${phase === PHASE.REGISTER ? 'Entry closes' : 'Ends'} in ${formatClock(RedLight.secondsLeft())}`
      : '';
  },
};

function raceText(): string {
  const { phase, PHASE, total, minPlayers, aliveCount, qualifiedCount, winnerCap } = RedLight;
  if (phase === PHASE.REGISTER) {
    return `Runners are lining up -- ${total}/${minPlayers} on the line. Open the banner at the top of the screen to join.`;
  }
  // Any phase other than registration and the end counts as running, so a phase added to the model
  // would show this text.
  if (phase !== PHASE.ENDED)
    return `In progress -- ${aliveCount} still running, ${qualifiedCount}/${winnerCap} places taken.`;
  // The count of qualified runners decides the ending: with 0 nobody got through, and the text
  // says so.
  return `Just finished -- ${qualifiedCount > 0 ? `${qualifiedCount} reached Mayor Rodido` : 'Rodido caught the whole field'}.`;
}

export const dragonEgg: Entry = {
  title: 'Dragon Egg Escort',
  schedule() {
    // Until the model has a maximum above 0, a party of 4 is assumed. Limits of 2 and 6 read
    // "party of 2-6"; equal limits collapse to one number.
    const [least, most] = DragonEgg.maxPlayers > 0 ? [DragonEgg.minPlayers, DragonEgg.maxPlayers] : [4, 4];
    return `Any time · party of ${least === most ? most : `${least}-${most}`} · start at the Dragon Egg Master`;
  },
  status() {
    const { open, winTokens } = DragonEgg;
    // The order matters: a run in progress is reported even if the event has closed or a cooldown
    // is counting. After that closed comes before cooldown, and the invitation is what remains.
    if (DragonEgg.isActive()) return [runText(), true];
    if (!open) return ['Closed right now.', false];
    if (DragonEgg.cooldownMsLeft() > 0) {
      return [
        'You delivered a dragon egg recently -- you can start or join the next run when your cooldown ends.',
        false,
      ];
    }
    // Carries the sentence's closing full stop in both cases, as the text below has none. With 5
    // tokens it ends "same stats, and a delivery pays 5 Union Tokens each."
    const pay = winTokens > 0 ? `, and a delivery pays ${winTokens} Union Tokens each.` : '.';
    return [
      `Open any time. The party leader starts a run at the Dragon Egg Master in Divid Uzodu, and the whole party gets a Dragon Arena of its own: carry a dragon egg through it to its nest on the throne. Everyone fights with the same stats${pay}`,
      true,
    ];
  },
  countdown() {
    const { open, phase, PHASE } = DragonEgg;
    // Only registration has a text of its own; the countdown on the island already shows the time
    // to the end.
    if (DragonEgg.isActive())
      return phase === PHASE.REGISTER ? 'Arriving...' : `Ends in ${formatClock(DragonEgg.secondsLeft())}`;
    const waitMs = DragonEgg.cooldownMsLeft();
    // The cooldown comes in milliseconds and is cut to whole seconds: 90500 becomes 90. A closed
    // event shows no wait, in line with its status.
    return open && waitMs > 0 ? `Next run in ${formatClock(Math.floor(waitMs / 1000))}` : '';
  },
};

/**
 * Used only while a run is active. The phases are tested in turn, and whatever is neither
 * registration, countdown nor end counts as escorting.
 */
function runText(): string {
  const { phase, PHASE, eggState, EGG, checkpointsDone, total } = DragonEgg;
  if (phase === PHASE.REGISTER) return 'Your team is on its way to its island.';
  if (phase === PHASE.COUNTDOWN) return 'Your team is on its island -- the egg is about to appear.';
  if (phase !== PHASE.ENDED) return `Your team is escorting -- ${checkpointsDone}/3 wards, ${total} escorts.`;
  // Every egg state but DELIVERED counts as a failure once the run has ended.
  return `Just finished -- the egg ${eggState === EGG.DELIVERED ? 'reached the nest!' : 'did not make it.'}`;
}
