import './screens.css';
import { createElement, setText } from '#src/platform/dom';
import { isPaused } from '#src/util/isPaused';

/** How long the button flashes after the other screen has lost health. */
const HIT_FLASH_MS = 1500;

/** What one screen tells the other of its player. */
export interface ScreenStatus {
  inGame: boolean;
  name: string | null;
  hp: number;
  maxHp: number;
}

interface SwitchView {
  otherSlot: 1 | 2;
  /** None while the other screen can't be reached. */
  other: ScreenStatus | undefined;
  /** There is no second screen yet. */
  opens: boolean;
  closes: boolean;
}

/** The button that leads to the other screen, and shows how its player fares. It writes only what has changed. */
export class SwitchButton {
  readonly element = createElement('div', 'tb-dual-switch');
  readonly #number = createElement('span', 'tb-dual-num');
  readonly #bar = createElement('span', 'tb-dual-hp');
  readonly #fill = createElement('span', 'tb-dual-hp-fill');
  readonly #close = createElement('span', 'tb-dual-close');
  #fillWidth = '';
  #lastHp: number | undefined;
  #flashUntil = 0;

  constructor(onPress: () => void, onClose: () => void) {
    this.element.role = this.#close.role = 'button';
    this.#close.title = 'Close screen 2';
    this.#close.textContent = '×';
    this.#bar.append(this.#fill);
    this.element.append(this.#number, this.#bar, this.#close);
    // A press must not reach the world, as an order to walk or a turn of the camera.
    for (const name of ['pointerdown', 'mousedown', 'touchstart'])
      this.element.addEventListener(name, (event) => event.stopPropagation(), { passive: true });
    this.element.addEventListener('click', (event) => {
      event.stopPropagation();
      if (event.target === this.#close) onClose();
      else onPress();
    });
  }

  /** Before the anchor; without one it floats over the page. */
  place(anchor: Element | undefined): void {
    const { element } = this;
    if (anchor && element.nextSibling !== anchor) anchor.before(element);
    if (!anchor && element.parentNode !== document.body) document.body.append(element);
    element.classList.toggle('tb-dual-docked', anchor !== undefined);
    element.classList.toggle('tb-dual-floating', anchor === undefined);
  }

  show({ otherSlot, other, opens, closes }: SwitchView): void {
    const { element } = this;
    setText(this.#number, `${opens ? '+' : ''}${otherSlot}`);
    const whose = other?.inGame ? ` (${other.name})` : '';
    const title = opens ? 'Open screen 2 (second account)' : `Switch to screen ${otherSlot}${whose}`;
    if (element.title !== title) element.title = title;

    const health = other?.inGame && other.maxHp > 0 ? other : undefined;
    this.#bar.toggleAttribute('hidden', !health);
    if (health) this.#showHealth(health);
    this.#lastHp = health?.hp;
    element.classList.toggle('tb-dual-hit', isPaused(HIT_FLASH_MS, this.#flashUntil));
    element.classList.toggle('tb-dual-dead', health !== undefined && health.hp <= 0);
    this.#close.toggleAttribute('hidden', !closes);
  }

  #showHealth({ hp, maxHp }: ScreenStatus): void {
    const width = `${Math.max(0, Math.min(100, (100 * hp) / maxHp)).toFixed(1)}%`;
    if (width !== this.#fillWidth) this.#fill.style.width = this.#fillWidth = width;
    if (this.#lastHp !== undefined && hp < this.#lastHp) this.#flashUntil = Date.now() + HIT_FLASH_MS;
  }
}
