/*
 * Wraps one boss of the hunt so that the quest tracker and the quest list can show it like a
 * quest. current() picks the boss for the character's level, and the entry keeps that boss for as
 * long as it lives. Countdown, damage floor and eligibility are read from BossHunt on each access,
 * so the texts move on while the boss stays fixed. isStale() compares the kept boss with the one
 * that would be picked now, and a stale entry has to be replaced, since it can't change its boss.
 */
import type { QuestTarget } from '#src/gamedata/quests/guide/types';
import { type Boss, isSameBoss } from '#src/gamedata/seasons/BossHunt';
import { createText } from '#src/platform/dom';
import type { EntryProgress, TrackerEntry } from '../../quests/tracker/TrackerEntry';

const BOSS_HUNT_QUEST_ID = -1;

/** The hunt among the quests: in the tracker, and in the list. */
export class BossHuntEntry implements TrackerEntry {
  readonly id = BOSS_HUNT_QUEST_ID;
  readonly slot = BOSS_HUNT_QUEST_ID;
  readonly name = 'Boss Hunt';
  readonly pip = { kind: 'event', label: 'World Event' };
  readonly rowTitle = 'Track this Boss Hunt';
  readonly opens = 'open-boss-hunt-quest';
  readonly items = [];
  readonly timeLine = '';
  readonly #boss: Boss;

  /** None while there is no boss to track. */
  static current(): BossHuntEntry | null {
    // With no character the level goes in as undefined, and trackingBoss decides what that means.
    const boss = BossHunt.trackingBoss(MC?.level);
    return boss && new BossHuntEntry(boss);
  }

  constructor(boss: Boss) {
    this.#boss = boss;
  }

  get listTitle(): string {
    return `[Event] Boss Hunt — ${this.#zoneName}`;
  }

  get timerText(): string {
    return `Ends in ${this.timeLeft}`;
  }

  get timeLeft(): string {
    return BossHunt.formatCountdown(BossHunt.secondsLeft());
  }

  get #zoneName(): string {
    // An empty zone name falls back to the number, so map 12 reads "Map 12".
    return QuestGuide.zoneName(this.#boss.mapId) || `Map ${this.#boss.mapId}`;
  }

  get #isEligible(): boolean {
    return BossHunt.isEligibleBoss(this.#boss, MC?.level);
  }

  /** The time runs out, and another map brings another boss, without a word from the server. */
  isStale(): boolean {
    // The level is passed in afresh, so a level-up that changes the choice makes the entry stale
    // too.
    return !isSameBoss(this.#boss, BossHunt.trackingBoss(MC?.level));
  }

  progress(): EntryProgress {
    const { name, bracketMin, bracketMax } = this.#boss;
    // The label has to be an empty string when there is no floor: the templates below print
    // whatever stands left of the &&, and null would show up as a word.
    const floor = BossHunt.minDamageLabel();
    const objective = this.#isEligible
      ? `Defeat <BOSS> ${name}${floor && ` · Deal at least ${floor} damage`}`
      : `<BOSS> ${name} is bracket locked · Requires Lv ${bracketMin}–${bracketMax}`;
    // A bracketMin of 0 counts as no bracket, and the step then names the reward places, such as
    // "Top 10" for a TOP_N of 10.
    const open = bracketMin ? `Lv ${bracketMin}–${bracketMax}` : `Top ${BossHunt.TOP_N}`;
    const step = this.#isEligible ? open : 'Locked';
    return { objective, counter: this.timeLeft, rowCounter: this.timeLeft, done: false, share: null, step };
  }

  target(): QuestTarget | null {
    return BossHunt.trackingTarget(MC?.level, this.#boss);
  }

  /** For the list's pane. */
  describe(): HTMLElement[] {
    // A boss level of 0 is shown as "?", and a bracketMin of 0 as open to any level.
    const { name, bracketMin, bracketMax, bossLevel } = this.#boss;
    const bracket = bracketMin ? `Player levels ${bracketMin}–${bracketMax}` : 'Any player level';
    const count = BossHunt.eligibleBosses(MC?.level).length;
    const marker = this.target()?.sameZone
      ? "The marker follows the boss's live position."
      : 'Travel to the named map; the marker appears when you enter it.';
    const paragraph = (text: string) => createText('p', '', text);
    return [
      createText('b', 'title', 'Boss Hunt — World Event'),
      paragraph(`Defeat <BOSS> ${name} in ${this.#zoneName}.`),
      paragraph(`${bracket} · Boss level ${bossLevel || '?'}`),
      this.#isEligible ? paragraph(termsText()) : lockedNote(),
      paragraph(`${count} eligible ${count === 1 ? 'boss' : 'bosses'} remain.`),
      paragraph(`Track this event in the HUD, then tap its location to open the map. ${marker}`),
    ];
  }
}

/**
 * Puts the sentence together from optional parts: the floor comes first if there is one, and the
 * draw is added only when both its winners and its points are above zero.
 */
function termsText(): string {
  const { TOP_N, randomWinners, randomPoints } = BossHunt;
  const floor = BossHunt.minDamageLabel();
  const draw = `, and ${randomWinners} more players are drawn at random from everyone else who qualified (${randomPoints} Reward Points each)`;
  const pay = `The Top ${TOP_N} damage dealers earn Reward Points (the Top 3 also win Ruze)`;
  return `${floor && `Deal at least ${floor} of this boss's HP to qualify. `}${pay}${randomWinners && randomPoints ? draw : ''}.`;
}

function lockedNote(): HTMLElement {
  // The text starts with a space because the bold label is put in front of it afterwards.
  const note = createText(
    'p',
    '',
    ' your level cannot damage this boss. Leave this map to auto-track a boss for your level.',
  );
  note.prepend(createText('b', '', 'Bracket locked:'));
  return note;
}
