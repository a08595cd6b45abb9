import './ItemCard.css';
import './price.css';
import { SND } from '#src/audio/SND';
import { ITEMTYPE } from '#src/constants/items';
import { itemName } from '#src/gamedata/bag/items/itemName';
import type { Item } from '#src/net/packets/values/packedItem';
import { createElement, createText, setText } from '#src/platform/dom';
import { Widget } from '../Widget';
import type { IconSlot } from './IconSlot';

type Category = 'weapon' | 'armour' | 'jewel' | 'use' | 'material';

/** What a card calls each type of item, and the colour of its edge. */
export const CARD_KINDS: Readonly<Record<number, { name: string; category?: Category } | undefined>> = {
  [ITEMTYPE.WEAPON]: { name: 'Weapon', category: 'weapon' },
  [ITEMTYPE.SHIELD]: { name: 'Shield', category: 'weapon' },
  [ITEMTYPE.HELMET]: { name: 'Headgear', category: 'armour' },
  [ITEMTYPE.ARMOR]: { name: 'Body Armour', category: 'armour' },
  [ITEMTYPE.ARMS]: { name: 'Gauntlet', category: 'armour' },
  [ITEMTYPE.BOOTS]: { name: 'Boots', category: 'armour' },
  [ITEMTYPE.BACK]: { name: 'Back Item', category: 'armour' },
  [ITEMTYPE.FACE_ITEM]: { name: 'Face Item', category: 'armour' },
  [ITEMTYPE.JEWEL]: { name: 'Jewellery', category: 'jewel' },
  [ITEMTYPE.USE]: { name: 'Consumable', category: 'use' },
  [ITEMTYPE.GEM]: { name: 'Gem / Etc', category: 'jewel' },
  [ITEMTYPE.NATURAL]: { name: 'Material', category: 'material' },
  [ITEMTYPE.RIDE_PART]: { name: 'Cart Part', category: 'material' },
  [ITEMTYPE.QUEST]: { name: 'Quest Item' },
  [ITEMTYPE.MOUNT]: { name: 'Mount' },
  [ITEMTYPE.SET]: { name: 'Costume Set' },
};

interface ItemCardOptions {
  item: Item;
  /** The item's own, unless told. */
  name?: string;
  /** The line under the name: the item's type, unless told. */
  sub?: string;
  subClass?: string;
  /** Over the icon, in the place of its count. */
  badge?: string;
  /** A price in words, or whatever else stands under the name. */
  meta?: string | Node;
  /** The words on its button; without them it has none. */
  verb?: string;
  /** For the button, and for a double click on the icon. */
  action?(): void;
}

/** An item with its name, its price and a button, as shops lay them out in an element of the class `item-cards`. */
export class ItemCard extends Widget {
  readonly slot: IconSlot = ui.iconslot('');
  /** Where its button stands; a window may put more beside it. */
  readonly actions = createElement('div', 'card-actions');
  readonly #lockLine = createElement('div', 'card-lock');
  readonly #searchText: string;

  constructor({ item, name, sub, subClass = '', badge, meta, verb, action }: ItemCardOptions) {
    const kind = CARD_KINDS[item.itemType];
    super(createElement('div', kind?.category ? `item-card cat-${kind.category}` : 'item-card'));
    name ??= itemName(item) || `Item ${item.itemNo}`;
    sub ??= kind?.name ?? '';
    this.#searchText = `${name} ${sub}`.toLowerCase();

    const { slot } = this;
    slot.lookOnly();
    slot.showItem(item);
    slot.on('activate', () => this.isLocked() || action?.());
    if (badge) slot._element.append(createText('div', 'card-badge', badge));

    const words = createElement('div', 'card-words');
    words.append(createText('div', 'card-name', name), createText('div', `card-sub ${subClass}`, sub));
    if (meta) words.append(typeof meta === 'string' ? createText('div', 'price', meta) : meta);
    words.append(this.#lockLine);
    if (verb && action) this.actions.append(lockableButton(this._element, verb, action));
    this._element.append(slot._element, words, this.actions);
  }

  isLocked(): boolean {
    return this._element.classList.contains('locked');
  }

  /** A locked card does nothing but shake. The reason shows whether it is locked or not. */
  setLock(locked: boolean, reason = ''): void {
    this._element.classList.toggle('locked', locked);
    setText(this.#lockLine, reason);
  }

  /** Hides it unless name or sub-line hold the text, which is in lower case. True when it stays. */
  filter(text: string): boolean {
    const matches = this.#searchText.includes(text);
    this._element.hidden = !matches;
    return matches;
  }

  /** For a window that takes the card away while it stays open itself. */
  override dispose(): void {
    this.slot.dispose();
  }
}

export function cardGrid(cards: readonly ItemCard[]): HTMLElement {
  const grid = createElement('div', 'item-cards');
  grid.append(...cards.map((card) => card._element));
  return grid;
}

/** A button that shakes its holder instead of acting while that has the class `locked`. */
export function lockableButton(holder: HTMLElement, verb: string, action: () => void): HTMLElement {
  const button = createText('div', 'button', verb);
  button.addEventListener('click', (event) => {
    // A double-click asks once.
    if (event.detail > 1) return;
    if (holder.classList.contains('locked')) return ui.replayAnimation(holder, 'shake');
    ui.playSound(SND.BUTTON_CLICK);
    action();
  });
  return button;
}
