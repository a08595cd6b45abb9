/*
 * Types Cyrillic and Latin letters into the text fields of four windows and checks that just the
 * Latin part is sent. Each row of the table says how to open a window, which field to fill, which
 * button sends it (Enter if none) and which request to watch. The templates are registered and the
 * UI is attached to the page once, and the rows share one sample player.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import { newItem } from '#src/gamedata/bag/items/newItem';
import { samplePlayer } from '../testing/samplePlayer';
import { setTemplate } from '../testing/windowSystem';
import '../windows.list';

const MARKUP = import.meta.glob<string>('./**/*.html', { query: '?raw', import: 'default', eager: true });
for (const [path, html] of Object.entries(MARKUP)) setTemplate(path.match(/(\w+)\.html/)![1], html);
document.body.append(ui._element);

const player = samplePlayer();
afterEach(() => {
  // The loop runs over a copy, since closing a window may take it out of the list.
  for (const window of ui._dialogs.slice()) if (window._element) window.close();
  vi.unstubAllGlobals();
});

function openStall(): void {
  player.inventory.updateSlots([{ location: ITEMLOC.INVENTORY, slotNo: 0, item: newItem(ITEMTYPE.NATURAL, 1, 9) }]);
  ui.vendSetupDialog().draft.sell(player.inventory.inBag()[0], 5, 120);
}

test.each<
  [string, open: () => unknown, field: string, button: string | undefined, request: string, emptied: unknown[]]
>([
  ["a stall's name", openStall, '.shop-name', '.vend-setup .open', 'openShop', ['Shop']],
  ['clan news', () => ui.clanDialog(player.clan), '.new-news', undefined, 'clanSetNews', []],
  ["a party's advert", () => ui.partyFinderDialog(), '.advert-note', undefined, 'partyFinderPublish', []],
  ["a pet's name", () => ui.petDialog(), '.new-name', undefined, 'petRename', []],
])('letters that others could not read are left out of %s', (_, open, field, button, request, emptied) => {
  const sent: unknown[] = [];
  // Other requests are ignored, and of the watched one the first text among its arguments is kept,
  // wherever it stands.
  const note = (name: string, ...values: unknown[]) =>
    name === request && sent.push(values.find((value) => typeof value === 'string'));
  const server = new Proxy({}, { get: (_, name: string) => note.bind(null, name) });
  vi.stubGlobal('netGame', server);
  vi.stubGlobal('netWorld', server);
  PartyFinder.setState(true, false, 'Mill');
  Object.assign(Pet, { owned: true, name: 'Rex' });
  open();
  // The first text leaves "Wood", without the space before it. The second leaves nothing: the
  // stall then sends "Shop", while the other windows send no request at all.
  for (const typed of ['Лес Wood', 'Лес']) {
    const input = ui._element.querySelector<HTMLInputElement>(field)!;
    input.value = typed;
    if (button) ui._element.querySelector<HTMLElement>(button)!.click();
    else input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  }
  expect(sent).toEqual(['Wood', ...emptied]);
});
