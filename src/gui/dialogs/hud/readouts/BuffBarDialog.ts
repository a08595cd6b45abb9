import './buffbar.css';
import { EDGE } from '#src/gui/hud/layout/boxes';
import { CARD } from '#src/gui/hud/layout/landmarks';
import { attachTooltip } from '#src/gui/pointer/attachTooltip';
import { Dialog } from '#src/gui/widgets/Dialog';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { createElement, setText } from '#src/platform/dom';

ui.loadTemplateFile('buffbar');

const TICK_MS = 500;
const EXPIRING_SECONDS = 10;
/** An effect that is over so soon opens no lane, or the windows under it would hop down and up again. */
const BRIEF_MS = 5000;
/** Where it stands without a lane: beside the card's foot, or without a card so far from the top. */
const CARD_GAP = 4;
const OWN_TOP = 90;

interface Effect {
  name: string;
  isDebuff: boolean;
  isMedal?: boolean;
  /** 0 where it isn't known. */
  endTime: number;
}

/** The player's statuses and medals with the time they have left, in a lane that it opens in the status card. */
export class BuffBarDialog extends Dialog {
  readonly #character: MyCharacter;
  readonly #icons = this.find('.icons');
  #entries: { effect: Effect; time: HTMLElement }[] = [];

  constructor(character: MyCharacter) {
    super('buffbar');
    this.#character = character;
    for (const model of [character.ingStatus, character.medals]) this.listen(model, 'changed', () => this.#rebuild());
    this.onViewportChange(() => this.reposition());
    // The row has no scroll bar, and most mice no sideways wheel.
    this.#icons.addEventListener('wheel', ({ deltaY }) => this.#icons.scrollBy(deltaY, 0), { passive: true });
    this.every(TICK_MS, () => this.#tick());
    this.atEnd(() => {
      this.#entries = [];
      this.#syncLane();
    });
    this.#rebuild();
    this.reposition();
  }

  /** It takes the lane's box, and never measures itself: it would creep with every pass. */
  reposition(): void {
    this.#syncLane();
    const card = ui._element.querySelector(CARD);
    const lane = card?.querySelector('.cs-bottom');
    const { style } = this._element;
    if (lane?.checkVisibility()) {
      const box = ui.rect(lane);
      for (const side of ['left', 'top', 'width', 'height'] as const) style[side] = `${Math.round(box[side])}px`;
    } else if (card?.checkVisibility()) {
      const { right, bottom } = ui.rect(card);
      const [left, top] = [`${right + CARD_GAP}px`, `calc(${bottom}px - var(--buff-lane))`];
      Object.assign(style, { left, top, width: '', height: '' });
    } else {
      Object.assign(style, { top: `${OWN_TOP}px`, width: '', height: '' });
      this.alignLeftEdge(EDGE);
    }
  }

  #syncLane(): void {
    const shows = this.#entries.length > 0 && this.isVisible();
    const lasts = ({ endTime }: Effect) => !endTime || endTime - Date.now() > BRIEF_MS;
    if (shows && !this.#entries.some(({ effect }) => lasts(effect))) return;
    ui._element.querySelector(CARD)?.classList.toggle('has-buffs', shows);
  }

  #rebuild(): void {
    const { ingStatus, medals } = this.#character;
    const wasEmpty = this.#entries.length === 0;
    this.#icons.replaceChildren();
    this.#entries = [];
    for (const status of ingStatus.getActiveStatuses()) this.#add(status, iconManager.getStatusIcon(status.iconIdx));
    for (const medal of medals.getActiveMedals()) this.#add(medal, iconManager.getMedalIcon(medal.glyph, medal.name));
    this._element.classList.toggle('empty', this.#entries.length === 0);
    this.#tick();
    // Statuses come and go in the thick of a fight: only a lane that opens or closes is worth measuring at once.
    if (wasEmpty !== (this.#entries.length === 0)) this.reposition();
  }

  #add(effect: Effect, icon: HTMLElement): void {
    const block = createElement('div', 'buff');
    block.classList.toggle('debuff', effect.isDebuff);
    block.classList.toggle('medal', effect.isMedal === true);
    const time = createElement('div', 'time');
    block.append(icon, time);
    attachTooltip(block, () => tooltipManager.getStatusTooltip(effect), { live: true });
    this.#icons.append(block);
    this.#entries.push({ effect, time });
  }

  /** A status stays at 0 until the server takes it away. Of a medal's end nobody tells. */
  #tick(): void {
    const now = Date.now();
    for (const { effect, time } of this.#entries) {
      if (!effect.endTime) continue;
      const seconds = Math.max(0, Math.ceil((effect.endTime - now) / 1000));
      setText(time, formatTime(seconds));
      time.classList.toggle('expiring', seconds <= EXPIRING_SECONDS);
    }
    if (this.#entries.some(({ effect }) => effect.isMedal && effect.endTime <= now)) this.#rebuild();
  }
}

function formatTime(seconds: number): string {
  if (seconds >= 3600) return `${Math.floor(seconds / 3600)}h`;
  return seconds >= 60 ? `${Math.floor(seconds / 60)}m` : `${seconds}s`;
}

declare global {
  interface UI {
    BuffBarDialog: typeof BuffBarDialog;
    buffBarDialog: (character: MyCharacter) => BuffBarDialog;
  }
}
ui.BuffBarDialog = BuffBarDialog;
ui.buffBarDialog = (character) => new BuffBarDialog(character);
