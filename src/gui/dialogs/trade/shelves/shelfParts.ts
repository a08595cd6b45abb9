/** What the mall's shelves and the union's have in common. */
import './shelves.css';
import { SND } from '#src/audio/SND';
import type { ItemKind } from '#src/net/packets/values/packedItem';
import { createElement, createText } from '#src/platform/dom';

/** A heading that is hidden together with what stands under it. */
export function headed(className: 'shelf' | 'sub-shelf', title: string, ...contents: HTMLElement[]): HTMLElement {
  const section = createElement('div', className);
  if (title) section.append(createText('div', 'heading', title));
  section.append(...contents);
  return section;
}

export const emptyNote = (text = ''): HTMLElement => createText('div', 'empty-note', text);

/** For shelves of which the filters have left nothing, when no chip is to blame. */
export const nothingLeft = (search: string): string =>
  search ? 'Nothing matches that search.' : 'Nothing here right now.';

/** A button that a lock on its card doesn't stop. */
export function cardButton(className: string, label: string, action: () => void): HTMLElement {
  const button = createText('div', `button ${className}`, label);
  button.addEventListener('click', (event) => {
    if (event.detail > 1) return;
    ui.playSound(SND.BUTTON_CLICK);
    action();
  });
  return button;
}

/** Cheapest first, and else in the catalogue's order. */
export const byPrice = <Entry extends { price: number }>(entries: readonly Entry[]): Entry[] =>
  entries.toSorted((a, b) => a.price - b.price);

export const byItemType = <Entry extends ItemKind>(entries: readonly Entry[]): Entry[] =>
  entries.toSorted((a, b) => a.itemType - b.itemType);

type Row = ItemKind & { index: number; price: number; rewardPrice?: number; quantity?: number };
const TERMS = ['index', 'itemType', 'itemNo', 'quantity', 'price', 'rewardPrice'] as const;

/** A purchase names only the index: in a catalogue that came while the player was asked, that may be another offer. */
export function isStillOnSale(entry: Row, catalog: readonly Row[]): boolean {
  const isThere = catalog.some((row) => TERMS.every((term) => row[term] === entry[term]));
  if (!isThere) GCM.system('That item is no longer on sale.');
  return isThere;
}
