/*
 * Turns the model's events and state into calls on Callouts. It is driven three ways: tell() for
 * each event passed to it, ringBell() repeatedly with the clock, and checkTension() when the state
 * has changed. The last two meet the same conditions again and again, so they rely on _calls, or
 * on Callouts ignoring a repeated number, to speak once. _calls must be emptied between matches,
 * or the next one would miss warnings already given.
 */
import { EVENT_NAME } from '#src/gamedata/arena/throneTexts';
import type { ZoneEvents } from '#src/helpers/dispatch/types';
import { FX, PHASE } from '#src/net/packets/game/arena/kingOfTheDragon';
import { type Callouts, PRIORITY } from './Callouts';
import { wholeSeconds } from './kotdLines';

type Moment = ZoneEvents['kotd_fx'];

/** After the fighter's name. */
const NEWS: Readonly<Record<number, string>> = {
  [FX.WINNER]: 'is the Dragon King!',
  [FX.LEFT]: 'left the match.',
  [FX.FORFEIT]: 'forfeited.',
  [FX.OFFLINE]: 'lost connection.',
  [FX.BACK]: 'is back!',
};
/** Points that the king lacks. */
const [CLOSING_IN, ALMOST] = [30, 10];
/** Kills in a row. */
const STREAK = { rampage: 3, unstoppable: 5, godlike: 7 };
/** Milliseconds left. */
const BELL = { minute: 60_000, minuteMissed: 50_000, battle: 10_000, suddenDeath: 5000 };

/** Puts a match's moments into words, and warns of what is about to come. */
export class Herald {
  /** What is said once in a match, and has been. */
  readonly _calls = new Set<string>();
  readonly #callouts: Callouts;

  constructor(callouts: Callouts) {
    this.#callouts = callouts;
  }

  /**
   * Asks and records in one step: Set.add returns the set, which is truthy. Put it last in a
   * condition, since asking uses the call up even when a later test fails.
   */
  isFirst(call: string): boolean {
    return !this._calls.has(call) && Boolean(this._calls.add(call));
  }

  tell(moment: Moment): void {
    const { kind, name, value, objectIdx } = moment;
    const say = this.#callouts;
    // An index of 0 does not count as the player's, so such an event is told in the third person.
    const isOwn = objectIdx !== 0 && objectIdx === KingOfTheDragon.me()?.objectIdx;
    if (kind in NEWS) say.tick(`${name} ${NEWS[kind]}`);
    else if (kind === FX.KILL) this.#tellKill(moment, isOwn);
    else if (kind === FX.CLAIMED) this.#tellClaim(name, isOwn);
    else if (kind === FX.COUNTDOWN) say.count(value, 'Get ready to run for the throne');
    else if (kind === FX.THRONE_LOST)
      say.tick(isOwn ? 'You lost the Dragon Throne!' : `${name} lost the Dragon Throne.`);
    else if (kind === FX.RESPAWN && isOwn)
      say.tick(`You rise from the flames -- protected for ${Math.round(value / 1000)} seconds.`);
    else if (kind === FX.BATTLE_START) {
      say.call(
        PRIORITY.BATTLE_START,
        `${EVENT_NAME.toUpperCase()} — BATTLE START!`,
        'Hold the Dragon Throne in the centre to score',
      );
      ScreenShake.trigger(0.22, 0.7);
    } else if (kind === FX.SUDDEN_DEATH) {
      say.call(PRIORITY.SUDDEN_DEATH, 'SUDDEN DEATH!', `Tied: ${name} -- hold the throne alone to win`, 2600);
      say.glow('red');
    }
  }

  /**
   * The minute is announced only between 60,000 and 50,000 ms left, so someone who comes in with
   * 45 seconds to go is not told of a minute. The last 10 seconds are counted, or the last 5 in
   * sudden death.
   */
  ringBell(): void {
    const phase = KingOfTheDragon.match?.phase;
    const left = KingOfTheDragon.phaseLeftMs();
    if (!left) return;
    if (phase === PHASE.SUDDEN_DEATH && left <= BELL.suddenDeath)
      this.#callouts.count(wholeSeconds(left), 'Hold the throne!');
    if (phase !== PHASE.ACTIVE) return;
    if (left <= BELL.battle) this.#callouts.count(wholeSeconds(left), 'The bell is coming!');
    else if (left <= BELL.minute && left > BELL.minuteMissed && this.isFirst('minute')) {
      this.#callouts.call(PRIORITY.LAST_MINUTE, 'ONE MINUTE LEFT', 'Take the throne -- or take it back!', 1900);
    }
  }

  checkTension(): void {
    const { match } = KingOfTheDragon;
    const king = KingOfTheDragon.king();
    if (match?.phase !== PHASE.ACTIVE || !king) return;
    const say = this.#callouts;
    // The wider distance goes first, so that a king who jumps past both is announced in order and
    // the nearer warning ends up on screen, replacing its equal in priority.
    for (const distance of [CLOSING_IN, ALMOST]) {
      const threshold = match.winScore - distance;
      // With 25 to win, the 30-point mark lies at -5 and is skipped. The key holds the king's
      // name, so a new king gets warnings of his own.
      if (threshold <= 0 || king.score < threshold || !this.isFirst(`${distance} ${king.name}`)) continue;
      if (king === KingOfTheDragon.me()) {
        const title = distance === ALMOST ? 'TEN MORE SECONDS!' : 'THE THRONE IS ALMOST YOURS!';
        say.call(
          PRIORITY.TENSION,
          title,
          `${distance} more seconds alone on the throne and you are the Dragon King!`,
          1800,
        );
        say.glow('gold');
      } else if (distance === ALMOST) {
        const warning = `${king.name} is ${distance} points from victory -- contest the throne!`;
        say.call(PRIORITY.TENSION, `STOP ${king.name.toUpperCase()}!`, warning, 1900);
        say.glow('red');
      } else say.call(PRIORITY.TENSION, `${king.name} is closing in`, `${distance} points from victory`, 1600);
    }
  }

  #tellClaim(name: string, isOwn: boolean): void {
    const say = this.#callouts;
    say.tick(`[Dragon Arena] ${name} has claimed the Dragon Throne!`);
    if (isOwn) {
      say.call(
        PRIORITY.OWN_CLAIM,
        'YOU ARE THE DRAGON KING!',
        'Stay on the throne -- every second alone is a point',
        1800,
      );
      say.glow('gold');
    } else say.call(PRIORITY.CLAIM, name, 'has claimed the Dragon Throne!', 1600);
  }

  #tellKill({ name, value }: Moment, isKiller: boolean): void {
    const say = this.#callouts;
    const { victimName, kingslayer, firstBlood, streak } = KingOfTheDragon.decodeKill(value);
    const isVictim = victimName === MC?.name;
    // Without a killer's name there is no one to praise: one line, and flags and streak are passed
    // over.
    if (!name) {
      say.tick(isVictim ? 'You have fallen.' : `${victimName} has fallen.`);
      return;
    }
    const [killer, is, has] = isKiller ? ['You', 'are', 'have'] : [name, 'is', 'has'];
    say.tick(`${killer} defeated ${isVictim ? 'you' : victimName}.`);
    if (kingslayer) {
      say.call(
        PRIORITY.KINGSLAYER,
        'KINGSLAYER!',
        `${killer} struck down the Dragon King ${isVictim ? '(you)' : victimName}!`,
        2000,
      );
      say.glow('red');
    } else if (firstBlood) say.call(PRIORITY.FIRST_BLOOD, 'FIRST BLOOD!', `${killer} drew first blood`, 1600);

    // The streak is told besides the above. While KINGSLAYER (80) holds the middle, a fifth kill
    // in a row lands in the ticker as UNSTOPPABLE!
    const tally = `${killer} ${has} taken down ${streak}`;
    // The third and fifth kill are told, then 7, 9, 11 and so on; 4, 6 and 8 pass in silence.
    if (streak === STREAK.rampage) say.tick(`${killer} ${is} on a RAMPAGE! (${streak} in a row)`);
    else if (streak === STREAK.unstoppable) say.call(PRIORITY.STREAK, 'UNSTOPPABLE!', `${tally} without falling`, 1700);
    else if (streak >= STREAK.godlike && streak % 2) say.call(PRIORITY.STREAK, 'GODLIKE!', `${tally} in a row`, 1700);
  }
}
