/*
 * Tests the quick bar and the combat bar on the real templates in a browser. Both draw from the
 * same player's shortcuts, and what they would tell the server is caught in "sent". Before each
 * test the sockets 0 and 15 hold skills and 3 holds the potion. The cases cover dragging,
 * refilling of sockets, the skills-only arc, keys and pages, and the bar's own position.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import { HOT_ICON_TYPE } from '#src/gamedata/skills/shortcuts/HOT_ICON_TYPE';
import type { IconSlot } from '#src/gui/widgets/items/IconSlot';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { createElement } from '#src/platform/dom';
import { middle, mouse } from '../../testing/pointer';
import { samplePlayer } from '../../testing/samplePlayer';
import { setTemplate } from '../../testing/windowSystem';
import { CombatBarDialog } from '../hud/controls/CombatBarDialog';
import combatbar from '../hud/controls/combatbar.html?raw';
import { QuickBarDialog } from './QuickBarDialog';
import quickbar from './quickbar.html?raw';

const { EMPTY, ITEM, SKILL } = HOT_ICON_TYPE;
const POTION = { itemType: ITEMTYPE.USE, itemNo: 1, location: ITEMLOC.INVENTORY, slotNo: 0 } as PlacedItem;

let player: MyCharacter;
let bar: QuickBarDialog;
let sent: number[][];

beforeEach(() => {
  setTemplate('quickbar', quickbar);
  setTemplate('combatbar', combatbar);
  ui.applyLayoutClass();
  document.body.append(ui._element);
  globalThis.MC = null;
  player = samplePlayer();
  sent = [];
  // The stub records the arguments of each call, so a test can compare the messages and their
  // order.
  vi.stubGlobal('netGame', { setHotIcon: (...shortcut: number[]) => sent.push(shortcut) });
  for (const kind of ['getItemIcon', 'getSkillIcon'] as const) {
    vi.spyOn(iconManager, kind).mockImplementation(() => createElement('div', 'icon'));
  }
  for (const slot of [1, 2]) player.skills.updateSkill(slot, 500 + slot);
  player.inventory.setItems([POTION]);
  // Setting icons here sends nothing to the server; the arc test below relies on that when it
  // expects a single message.
  player.hotIcons.setIcon(0, SKILL, 1);
  player.hotIcons.setIcon(3, ITEM, 12);
  player.hotIcons.setIcon(15, SKILL, 2);
  bar = new QuickBarDialog(player.hotIcons);
});

afterEach(async () => {
  // Loops over a copy, as closing a dialog may change the list.
  for (const dialog of ui._dialogs.slice()) dialog.close();
  vi.restoreAllMocks();
  // Some tests shrink the viewport, and the next ones count on the wide layout.
  await page.viewport(1280, 720);
});

const socket = (id: number) => document.querySelector<HTMLElement>(`.quick-slot-${id}`)!;
const iconIn = (id: number) => socket(id).querySelector('.icon');

// The last column holds the expected messages as "socket,type,value", joined by blanks. Dragging 0
// onto 3 gives two messages, one for each socket. An empty string means that the drag was refused
// and nothing was sent. The fifth case is refused because the exchange would bring the potion onto
// the arc.
test.each<[string, number, string, string]>([
  ['two change places', 0, 'quick-slot-3', `3,${SKILL},1 0,${ITEM},12`],
  ['the world forgets one', 3, 'drop', `3,${EMPTY},0`],
  ['a skill leaves the arc', 15, 'quick-slot-21', `21,${SKILL},2 15,${EMPTY},0`],
  ['a potion stays off the arc', 3, 'quick-slot-16', ''],
  ['also as the other half of an exchange', 15, 'quick-slot-3', ''],
  ['the bag takes none', 0, 'inventory-slot-3', ''],
])('dragging shortcuts: %s', (_what, id, target, told) => {
  new CombatBarDialog(player.hotIcons);
  // The swap is emitted straight at the socket's widget, so the handling of a drop is tested
  // without a real drag.
  (socket(id).__widget as IconSlot).emit('swap', target);
  expect(sent.join(' ')).toBe(told);
});

test('only a socket whose content changed is filled anew, and a word that points nowhere stops nothing', () => {
  // The elements themselves are kept, because identity shows whether a socket was filled anew:
  // socket 0 must have a new icon after its skill changed, and socket 3 must still have the old
  // one.
  const before = [iconIn(0), iconIn(3)];
  player.hotIcons.setIcon(1, ITEM, 2047);
  player.skills.updateSkill(1, 503);
  expect([iconIn(0) === before[0], iconIn(1), iconIn(3) === before[1]]).toEqual([false, null, true]);
  player.inventory.setItems([]);
  expect(iconIn(3)).toBeNull();
});

test('the arc drops what is no skill, here and on the server', () => {
  // Both are set before the bar is built, so it is the building that drops the item from 17 and
  // reports it. The skills then come in the order of their sockets, 15 before 20.
  player.hotIcons.setIcon(17, ITEM, 12);
  player.hotIcons.setIcon(20, SKILL, 1);
  const cluster = new CombatBarDialog(player.hotIcons);
  expect([sent, cluster.skills().map(({ slot }) => slot)]).toEqual([[[17, EMPTY, 0]], [2, 1]]);
});

test('a key uses the bar in view, on whatever page', async () => {
  const use = vi.spyOn(player.skills, 'useSkill').mockReturnValue();
  player.hotIcons.setIcon(27, SKILL, 2);
  await page.viewport(390, 844);
  bar.setBar(-1);
  // The key reaches shortcut 27 although its socket is not visible at that moment; turning to page
  // 5 then brings it into view.
  bar.useSlot(6);
  expect([use.mock.calls[0][0].slot, socket(27).checkVisibility()]).toEqual([2, false]);
  bar.setPage(5);
  expect(socket(27).checkVisibility()).toBe(true);
});

test('a bar that was dragged by its button is not folded, and is back in its place after the screen has turned', async () => {
  const toggle = bar._element.querySelector<HTMLElement>('.qb-toggle')!;
  const [x, y] = middle(toggle);
  mouse(toggle, 'mousedown', [x, y]);
  mouse(toggle, 'mousemove', [x + 200, y - 300]);
  mouse(toggle, 'mouseup', [x + 200, y - 300]);
  // A browser sends a click after the mouse is released, which would normally fold the bar. After
  // a drag it must not.
  toggle.click();
  // Fitting the bar again must keep the place it was dragged to.
  bar.refit();
  expect([bar.isCollapsed(), middle(toggle)]).toEqual([false, [x + 200, y - 300]]);
  await page.viewport(390, 844);
  // The layout follows the viewport with a delay, hence the polling. On the 390 pixel wide screen
  // the bar starts 40 pixels from the right edge, and the dragged place returns with the wide
  // screen.
  await expect.poll(() => bar._element.getBoundingClientRect().left).toBe(350);
  await page.viewport(1280, 720);
  await expect.poll(() => middle(toggle)).toEqual([x + 200, y - 300]);
});
