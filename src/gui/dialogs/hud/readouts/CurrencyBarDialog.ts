import './currencybar.css';
import { boxesOf, boxOf, currentScreen, EDGE, pixels, type Screen } from '#src/gui/hud/layout/boxes';
import { Dialog } from '#src/gui/widgets/Dialog';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { setText } from '#src/platform/dom';
import '../../trade/mall/levelGate';
import { BUFFS, CARD, CORNER } from '#src/gui/hud/layout/landmarks';
import { purseOf } from './figures';

ui.loadTemplateFile('currencybar');

/** The narrowest gap in which the chips stay in the top row of an upright phone. */
const MIN_INLINE_WIDTH = 180;
/** Kept for the status card and the map on a desktop. */
const RESERVES = { card: 320, map: 220 };
const NEIGHBOUR_GAP = 6;
/** Where the status card would be on a phone. */
const CARD_PLACE = { left: 4, width: 184 };

/** The account's balances: their chips, their names, and what to do for one that the server hasn't stated. */
const BALANCES = {
  points: ['.diamonds', 'Diamonds', 'Open the Item Mall to load your Diamond balance'],
  rewardPoints: ['.rewards', 'Reward Points', 'Open Achievements to load your Reward Point balance'],
} as const;

/** The balances along the top edge. */
export class CurrencyBarDialog extends Dialog<{
  'open-inventory': [];
  'open-item-mall': [];
  'open-achievements': [];
}> {
  readonly #character: MyCharacter;

  constructor(character: MyCharacter) {
    super('currencybar');
    this.#character = character;
    ui.button(this, '.zivev .button')!.on('clicked', () => this.emit('open-inventory'));
    ui.button(this, '.diamonds .button')!.on('clicked', () => this.emit('open-item-mall'));
    this.find('.rewards').addEventListener('click', () => this.emit('open-achievements'));
    if (!ui.ACHIEVEMENTS_ENABLED) this.find('.rewards').remove();
    ui.attachRipple(this.findAll('.button'));

    for (const model of [character, character.inventory, character.itemMall, character.achievements]) {
      this.listen(model, 'changed', () => this.#repaint());
    }
    // A phone's figures are shorter.
    this.onViewportChange(() => this.#repaint());
    this.#repaint();
    this.recenter();
    // The catalogue brings both balances. Below the mall's level it would bring a refusal into the chat.
    if (this.isVisible() && ui.itemMallLevelOk()) netGame?.itemMallCatalog();
  }

  /** Runs several times a second, so it decides before it writes: what stays the same costs no layout. */
  recenter(): void {
    if (!this.isVisible()) return;
    if (ui.isMobileLayout()) this.#fillGap(currentScreen());
    else this.#centreInLane(currentScreen());
  }

  #centreInLane({ width, insets }: Screen): void {
    this.#place({});
    const [first, last] = [EDGE + insets.left, width - EDGE - insets.right];
    const own = this._element.offsetWidth;
    const spare = last - RESERVES.map - (first + RESERVES.card) - own;
    const left = Math.max(first, Math.min(first + RESERVES.card + Math.max(0, spare / 2), last - own));
    this._element.style.left = `${Math.round(left)}px`;
  }

  #fillGap({ width, insets }: Screen): void {
    const card = boxOf(CARD);
    const left = card ? card.right + NEIGHBOUR_GAP : EDGE + insets.left;
    const corner = boxesOf(CORNER);
    const right = Math.min(width - EDGE - insets.right, ...corner.map((box) => box.left - NEIGHBOUR_GAP));
    if (right - left >= MIN_INLINE_WIDTH) {
      this.#place({ left, width: right - left });
      return;
    }
    const ownLeft = CARD_PLACE.left + insets.left;
    this.#place({
      left: card?.left ?? ownLeft,
      width: card?.width ?? Math.min(CARD_PLACE.width, width - ownLeft - CARD_PLACE.left - insets.right),
      top: ui.stackBelow([CARD, BUFFS], EDGE + insets.top) + NEIGHBOUR_GAP,
    });
  }

  /** With a `top` it has left the top row. */
  #place({ left, width, top }: { left?: number; width?: number; top?: number }): void {
    const { style, classList } = this._element;
    classList.toggle('compact-fallback', top !== undefined);
    Object.assign(style, { left: pixels(left) || style.left, width: pixels(width), top: pixels(top) });
  }

  #repaint(): void {
    this.#showAmount('.zivev', 'Zivev', purseOf(this.#character));
    const mall = this.#character.itemMall;
    for (const key of ['points', 'rewardPoints'] as const) {
      const [chip, name, hint] = BALANCES[key];
      this.#showAmount(chip, name, mall[`${key}Known`] ? Number(mall[key]) : undefined, hint);
    }
  }

  #showAmount(chip: string, name: string, amount: number | undefined, hint = ''): void {
    const label = this._element.querySelector<HTMLElement>(`${chip} .label`);
    if (!label) return;
    label.classList.toggle('unknown', amount === undefined);
    if (amount === undefined) {
      setText(label, '--');
      label.title = hint;
    } else {
      // By the class: asking for the screen's size would have the page laid out at every blow.
      setText(label, label.matches('.layout-touch *') ? ui.compactNumber(amount) : amount.toLocaleString());
      label.title = `${amount.toLocaleString()} ${name}`;
    }
  }
}

declare global {
  interface UI {
    CurrencyBarDialog: typeof CurrencyBarDialog;
    currencyBarDialog: (character: MyCharacter) => CurrencyBarDialog;
  }
}
ui.CurrencyBarDialog = CurrencyBarDialog;
ui.currencyBarDialog = (character) => new CurrencyBarDialog(character);
