/*
 * Shows a fighter the rules of the throne match during its preparation, with a countdown to the
 * battle. The owner calls update repeatedly; that hides the card whenever it has no place, fills
 * it on the way from hidden to shown, and otherwise touches only the countdown. The rules are
 * therefore written once per showing, from the match as it is then.
 */
import type { Match } from '#src/gamedata/arena/throneMatch';
import { categoryName, DOT, EVENT_NAME } from '#src/gamedata/arena/throneTexts';
import { shown } from '#src/gui/hud/layout/boxes';
import { Widget } from '#src/gui/widgets/Widget';
import { PHASE } from '#src/net/packets/game/arena/kingOfTheDragon';
import { createText } from '#src/platform/dom';
import { replayAnimation } from '#src/platform/replayAnimation';
import { wholeSeconds } from './kotdLines';

const USUAL_CAPTURE_MS = 5000;
const FINAL_SECONDS = 5;
const BESIDE_BANNER = 10;
/** In place of a second, while fighters are still on their way. */
const WAITING = 0;

function rulesOf({ captureNeedMs, winScore }: Match) {
  // A match that gives no capture time falls back to 5000 ms, so 5 seconds; one of 300 ms would
  // round to 0 and is raised to 1.
  const claim = Math.max(1, Math.round((captureNeedMs || USUAL_CAPTURE_MS) / 1000));
  return {
    'Take the throne': `Stand alone in the glowing circle at the centre for ${claim} seconds to become the ♛ Dragon King.`,
    Score: 'The King earns 1 point every second while alone in the circle.',
    Contest: 'Two or more inside and nobody scores -- drive them out!',
    'Keep the crown': 'Leave the circle or fall, and the throne is lost. Your points stay.',
    Win: `First to ${winScore} points. When time runs out the leader wins; a tie goes to Sudden Death.`,
    'Fallen?': 'You rise again at your tower, briefly protected (attacking ends it).',
    Rules: 'No potions or summons. Buffs work on yourself only.',
  };
}

/** The card that tells a fighter how to win, and counts down to the battle. */
export class Briefing extends Widget {
  /** Put away for the rest of the match. */
  isDismissed = false;
  readonly #banner: HTMLElement;
  /**
   * The number now on the card, or null to make the next update write it in any case.
   */
  #second: number | null = null;

  constructor(card: HTMLElement, banner: HTMLElement) {
    super(card);
    this.#banner = banner;
    this.find('.got-it').addEventListener('click', () => this.dismiss());
  }

  get isShown(): boolean {
    return !this._element.hidden;
  }

  dismiss(): void {
    // Nothing in this class takes the dismissal back, so update keeps the card hidden from here
    // on.
    this.isDismissed = this._element.hidden = true;
  }

  update(stepsAside: boolean): void {
    const { match } = KingOfTheDragon;
    // Without a match the phase is undefined and this branch is taken, so the code below can rely
    // on having one.
    if (stepsAside || this.isDismissed || match?.phase !== PHASE.PREPARING || !KingOfTheDragon.onArena()) {
      this._element.hidden = true;
      return;
    }
    if (!this.isShown) this.#fill(match);
    // Held to at least 1 because 0 is kept for WAITING; the last moment before the battle would
    // otherwise read as waiting for fighters.
    const second = match.countdown ? Math.max(1, wholeSeconds(KingOfTheDragon.phaseLeftMs())) : WAITING;
    // Writing only on a change makes the final animation play once per second, however often
    // update is called.
    if (second !== this.#second) this.#count(second);
  }

  /** On a phone held sideways there is room only beside the banner. */
  place(): void {
    // Beside a visible banner that ends at 300 the card starts at 310. In every other case the
    // empty string removes the inline position and leaves it to the stylesheet.
    const banner = ui.isCompactLandscapeLayout() ? shown(this.#banner) : undefined;
    this._element.classList.toggle('beside', Boolean(banner));
    this._element.style.left = banner ? `${Math.round(banner.right + BESIDE_BANNER)}px` : '';
  }

  #fill(match: Match): void {
    const rules = Object.entries(rulesOf(match));
    this.write('.category', `${EVENT_NAME}${DOT}${categoryName(match.category)}`);
    this.find('.rules').replaceChildren(
      ...rules.flatMap(([key, text]) => [createText('dt', '', key), createText('dd', '', text)]),
    );
    this._element.hidden = false;
    // A card shown again may meet the same second as before; null makes sure that it is still
    // written.
    this.#second = null;
    this.place();
  }

  #count(second: number): void {
    const isWaiting = second === WAITING;
    const number = this.find('.seconds');
    this.#second = second;
    this.write('.lead', isWaiting ? 'Waiting for every warrior to arrive...' : 'PvP starts in');
    this.write('.when .hint', isWaiting ? 'The countdown starts when all are here.' : 'Stay at your tower until then.');
    number.textContent = isWaiting ? '' : String(second);
    // The numbers 5 to 1 each restart the animation. The class is removed otherwise, so a
    // countdown that goes back to waiting doesn't keep the final look.
    if (!isWaiting && second <= FINAL_SECONDS) replayAnimation(number, 'final');
    else number.classList.remove('final');
  }
}
