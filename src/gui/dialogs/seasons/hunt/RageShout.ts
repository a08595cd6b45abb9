/*
 * Shows a short full-screen shout when a boss rages, and takes it away again after a fixed time.
 * play() clears the previous shout before it builds the next, so at most one element and one timer
 * exist per instance.
 */
import type { BossRage } from '#src/gamedata/seasons/BossHunt';
import { createElement, createText } from '#src/platform/dom';
import { replayAnimation } from '#src/platform/replayAnimation';

const RAGE_SHOUT_MS = 3100;

/** "RAGE MODE!" across the screen. It lies beside the banner, which may be hidden then. */
export class RageShout {
  #element: HTMLElement | undefined;
  #timer: ReturnType<typeof setTimeout> | undefined;

  play({ scene, name, attackPct, speedPct }: BossRage): void {
    if (!scene) return;
    // Without this, the timer of an earlier shout would remove the new one too soon.
    this.hide();
    // 100 percent means unchanged and is left out. The rest is rounded to one decimal: 150 gives
    // "x1.5", 125 gives "x1.3".
    const boosts = Object.entries({ ATK: attackPct, 'Attack Speed': speedPct })
      .filter(([, percent]) => percent > 100)
      .map(([what, percent]) => `${what} x${Math.round(percent / 10) / 10}`);
    const stack = createElement('div', 'brs-stack');
    stack.append(
      createText('div', 'brs-name', `<BOSS>${name}`),
      createText('div', 'brs-title', 'RAGE MODE!'),
      createText('div', 'brs-sub', boosts.join('  ·  ')),
    );
    this.#element = createElement('div', 'boss-rage-shout');
    this.#element.append(createElement('div', 'brs-flash'), stack);
    ui._element.append(this.#element);
    replayAnimation(this.#element, 'brs-play');
    this.#timer = setTimeout(() => this.hide(), RAGE_SHOUT_MS);
  }

  hide(): void {
    clearTimeout(this.#timer);
    this.#element?.remove();
    this.#element = undefined;
  }
}
