/*
 * Shows a match's words on the screen widget: one big title at a time in the middle, short lines
 * in a ticker, and a coloured glow at the edge. A title passes only if nothing of greater priority
 * still holds the middle; otherwise it falls to the ticker, and a counted number is dropped.
 * Showing a title first hides what was there, so cinema, cards and table must be added after the
 * call they belong to. The three effects run on separate timers, so clearing one leaves the others
 * alone.
 */
import type { Widget } from '#src/gui/widgets/Widget';
import { createText } from '#src/platform/dom';
import { replayAnimation } from '#src/platform/replayAnimation';
import { Timers } from '#src/util/Timers';

export const PRIORITY = {
  RESULT: 100,
  OPENING: 95,
  BATTLE_START: 90,
  KINGSLAYER: 80,
  OWN_CLAIM: 75,
  SUDDEN_DEATH: 70,
  CLAIM: 60,
  FIRST_BLOOD: 55,
  STREAK: 50,
  LAST_MINUTE: 45,
  TENSION: 40,
  NUMBER: 30,
} as const;

const FLASH_MS = 2200;
const NUMBER = { heldMs: 1000, shownMs: 1100 };
const TICKER = { lines: 4, lifeMs: 5000, fadeMs: 400 };
const GLOW_MS = 1700;

/** How a match speaks up: big words, of which the weightier win; the ticker for the rest; a glow on the screen's edge. */
export class Callouts {
  _flashPriority = 0;
  _flashUntil = 0;
  _lastBigNumber: number | null = null;
  readonly #screen: Widget;
  readonly #hiding = new Timers();
  readonly #fading = new Timers();
  readonly #glowing = new Timers();

  constructor(screen: Widget) {
    this.#screen = screen;
  }

  /** While something weightier holds the middle, it goes to the ticker. */
  call(priority: number, title: string, subtitle: string, holdMs = FLASH_MS): void {
    // Equal priority replaces: with OWN_CLAIM (75) held for 1800 ms, a CLAIM (60) after 500 ms
    // becomes a ticker line, while another 75 takes over at once.
    if (this.#isHeldAbove(priority)) this.tick(`${title} ${subtitle}`.trim());
    else this.#show(priority, title, subtitle, holdMs, holdMs);
  }

  /** While something weightier holds the middle, it is dropped. */
  count(value: number, subtitle: string): void {
    // Callers repeat the same value several times a second, so a repeat is ignored rather than
    // restarting the animation.
    if (value === this._lastBigNumber || this.#isHeldAbove(PRIORITY.NUMBER)) return;
    this.#show(PRIORITY.NUMBER, String(value), subtitle, NUMBER.heldMs, NUMBER.shownMs);
    // Must follow #show, whose hide() resets this to null.
    this._lastBigNumber = value;
  }

  /** These three dress the words that were called last. */
  setCinema(): void {
    this.#screen.find('.kotd-big').classList.add('cinema');
  }

  addCard(card: HTMLElement): void {
    this.#screen.find('.cards').append(card);
  }

  setTable(rows: HTMLElement[]): void {
    this.#screen.find('.results').replaceChildren(...rows);
  }

  hide(): void {
    this.#hiding.clear();
    // Zero lies in the past, so the next call of any priority passes.
    this._flashPriority = this._flashUntil = 0;
    this._lastBigNumber = null;
    this.#screen.find('.kotd-big').hidden = true;
    this.#screen.find('.kotd-big').classList.remove('cinema');
    this.#screen.find('.big-title').className = 'big-title';
    for (const part of ['.cards', '.results']) this.#screen.find(part).replaceChildren();
  }

  tick(text: string): void {
    const ticker = this.#screen.find('.kotd-ticker');
    const line = ticker.appendChild(createText('div', 'line', text));
    // A removed line's timers still fire, but act on a detached element without effect.
    if (ticker.childElementCount > TICKER.lines) ticker.firstElementChild?.remove();
    this.#fading.after(TICKER.lifeMs, () => line.classList.add('fading'));
    this.#fading.after(TICKER.lifeMs + TICKER.fadeMs, () => line.remove());
  }

  glow(colour: 'gold' | 'red'): void {
    const vignette = this.#screen.find('.kotd-vignette');
    const putOut = () => vignette.classList.remove('gold', 'red');
    // Clears the other colour first, so gold and red are not on together; sudden-death is a
    // separate class and stays.
    putOut();
    replayAnimation(vignette, colour);
    this.#glowing.only(GLOW_MS, putOut);
  }

  setSuddenDeath(isOn: boolean): void {
    this.#screen.find('.kotd-vignette').classList.toggle('sudden-death', isOn);
  }

  dispose(): void {
    for (const timers of [this.#hiding, this.#fading, this.#glowing]) timers.clear();
  }

  #isHeldAbove(priority: number): boolean {
    return Date.now() < this._flashUntil && this._flashPriority > priority;
  }

  #show(priority: number, title: string, subtitle: string, heldMs: number, shownMs: number): void {
    this.hide();
    this._flashPriority = priority;
    this._flashUntil = Date.now() + heldMs;
    this.#screen.find('.kotd-big').hidden = false;
    this.#screen.write('.big-title', title);
    this.#screen.write('.big-line', subtitle);
    replayAnimation(this.#screen.find('.big-title'), priority === PRIORITY.NUMBER ? 'kotd-pop' : 'kotd-win');
    this.#hiding.only(shownMs, () => this.hide());
  }
}
