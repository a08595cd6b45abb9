import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setTemplate } from '../testing/windowSystem';
import '../../controls/InputManager';
import '../../helpers/shell/apps/download/DataDownload';
import '../dialogs/company/FriendChatDialog';
import '../dialogs/hud/menu/MenuDialog';
import '../dialogs/hud/options/OptionsDialog';
import '../dialogs/trade/union/UnionShopDialog';
import './GameUI';
import { onDailyEvents } from '../../helpers/dispatch/seasons/daily';
import type { ZoneEvents } from '../../helpers/dispatch/types';
import type { MyCharacter } from '../../objects/MyCharacter';
import menu from '../dialogs/hud/menu/menu.html?raw';
import options from '../dialogs/hud/options/options.html?raw';
import messagebox from '../dialogs/questions/messagebox.html?raw';
import { Dialog } from '../widgets/Dialog';
import type { GameUI } from './GameUI';
import type { HudName } from './types';
import { WINDOW_TABLE } from './WINDOW_TABLE';

/** What the windows were asked, in order. */
const asked: string[] = [];

/** Stands in for any of the HUD's windows. */
class Panel extends Dialog<{ 'collapse-changed': [] }> {
  constructor(template = 'panel') {
    super(template);
  }
  toggleCollapse(): void {
    this._element.classList.toggle('collapsed');
    this.emit('collapse-changed');
  }
  reposition = () => true;
  refit() {}
  isQuestDocked = () => false;
  useSlot = (slot: number) => asked.push(`slot ${slot}`);
  toggleBar = () => asked.push('other bar');
  focusInput = () => asked.push('chat');
}

/**
 * The input gives the keyboard tests a text field to type in.
 */
const PANEL = '<div class="dialog"><input /></div>';
/**
 * Copied before any test changes the table, since `enter` deletes rows that a later test may need
 * again.
 */
const ROWS = Object.entries(WINDOW_TABLE);
const OWN = { menu: WINDOW_TABLE.menu[2], options: WINDOW_TABLE.options[2] };
let hud: GameUI;

/** With the real menu and options, these stand-ins, and no other window. */
function enter(makers: { [Name in HudName]?: () => Dialog }): void {
  for (const [name, [kind, label]] of ROWS) {
    // A maker from the test wins over the real menu or options, because it is spread last.
    const make = { ...OWN, ...makers }[name];
    if (make) Reflect.set(WINDOW_TABLE, name, [kind, label, make]);
    else Reflect.deleteProperty(WINDOW_TABLE, name);
  }
  // Only now, as the HUD reads the names from the table while it is constructed.
  hud = ui.gameUI({} as MyCharacter);
}

/** Answers whether the browser's own answer to the key was held back. */
function key(keyCode: number, more: KeyboardEventInit & { on?: Element; stays?: boolean } = {}): boolean {
  const send = (type: string) =>
    (more.on ?? document.body).dispatchEvent(
      new KeyboardEvent(type, { keyCode, bubbles: true, cancelable: true, ...more }),
    );
  // `dispatchEvent` answers false once a listener has called `preventDefault`, hence the negation.
  const cancelled = !send('keydown');
  // With `stays` the key is left down, so that the next press of it counts as held.
  if (!more.stays) send('keyup');
  return cancelled;
}

const I = 73;
const panel = () => new Panel();
const press = (selector: string) => document.querySelector<HTMLElement>(selector)!.click();

beforeEach(() => {
  for (const [name, html] of Object.entries({ menu, options, messagebox, panel: PANEL })) setTemplate(name, html);
  ui.applyLayoutClass();
  document.body.append(ui._element);
  asked.length = 0;
  // The player's messages join the list in the order they are given.
  vi.spyOn(ui, 'notifyPlayer').mockImplementation((line) => void asked.push(line));
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

afterEach(async () => {
  hud.close();
  // A copy, because a dialog that closes leaves the list during the loop.
  for (const dialog of ui._dialogs.slice()) dialog.close();
  Settings.reset();
  vi.restoreAllMocks();
  await page.viewport(1280, 720);
});

test('a window whose template is late is asked for once and then works; a broken one costs only itself', () => {
  const waiting: ((ready: boolean) => void)[] = [];
  // Nothing is loaded here: the callback is kept, and the test decides when the template arrives.
  vi.spyOn(ui, 'ensureTemplate').mockImplementation((_, callback) => void waiting.push(callback!));
  enter({
    inventory: () => new Panel('late'),
    character() {
      // This panel is already among the dialogs when the maker throws, and has to be discarded
      // with it.
      panel();
      throw new Error('half built');
    },
  });
  // Just the menu and the options are left.
  expect(ui._dialogs).toHaveLength(2);
  key(I);
  key(I);
  setTemplate('late', PANEL);
  // Both presses were answered with a message, but the second found the template already on its
  // way.
  expect(waiting).toHaveLength(1);
  waiting[0](true);
  expect(hud.inventory!.isVisible()).toBe(false);
  key(I);
  expect(hud.inventory!.isVisible()).toBe(true);
  // Its error wasn't a missing template, so it is built once more, throws again, and the player is
  // told to reload.
  hud.run('toggle-character');
  expect(asked).toEqual([
    'The inventory is still loading -- try again in a moment.',
    'The inventory is still loading -- try again in a moment.',
    'The inventory is ready now.',
    'The character window is unavailable -- reload the client to get it back.',
  ]);
});

test('the next stay finds nothing of the one before, though a window threw as it closed', () => {
  // `expect.unreachable` throws when called, which makes this a window that can't be closed.
  const stubborn = () => Object.assign(panel(), { close: () => expect.unreachable() });
  enter({ inventory: panel, character: stubborn });
  const left = hud.character!;
  // No field of the HUD holds this one; it is closed because its serial number is higher than that
  // of the last dialog before the stay.
  const openedOnTheWay = panel();
  hud.close();
  expect([ui._dialogs, openedOnTheWay._element, ui.suppressSounds]).toEqual([[left], null, false]);
  // Taken out by hand, or the clean-up after the test would call its throwing `close` again.
  ui.removeDialog(left);
  enter({ inventory: panel });
  key(I);
  expect(hud.inventory!.isVisible()).toBe(true);
});

test('keys act once a press, and not while the player types', () => {
  const { F1, SHIFT, ENTER } = ui.KEY_CODES;
  enter({ quickbar: panel, chatBox: panel, inventory: panel });
  const field = hud.chatBox!._element.querySelector('input')!;
  const cancelled = [
    key(F1 + 4, { stays: true }),
    key(F1 + 4),
    key(F1 + 2, { on: field }),
    key(F1, { ctrlKey: true }),
    key(I, { on: field }),
    key('B'.charCodeAt(0)),
    key(ENTER),
  ];
  expect(cancelled).toEqual([true, true, true, false, false, false, true]);
  // Only this first Shift is a lone tap. The second comes up in a text field, and the third has a
  // mouse press before its repeat, which doesn't start a new tap.
  key(SHIFT);
  key(SHIFT, { on: field });
  key(SHIFT, { stays: true });
  field.dispatchEvent(new MouseEvent('mousedown'));
  key(SHIFT, { repeat: true });
  expect(asked).toEqual(['slot 4', 'chat', 'other bar']);
  expect(hud.inventory!.isVisible()).toBe(false);
});

test('Escape closes one window a press, and none when it was meant for something else', async () => {
  enter({ chatBox: panel, inventory: panel });
  key(I);
  const top = panel();
  const press = async (on?: Element) => {
    key(ui.KEY_CODES.ESCAPE, { on });
    // Escape is acted on in a microtask, so that other listeners can claim the key first.
    await Promise.resolve();
    return [top, hud.inventory!, hud.chatBox!].map((window) => window.isVisible());
  };
  const field = hud.chatBox!._element.querySelector('input')!;
  field.focus();
  // In a text field Escape only takes the focus away.
  expect([await press(field), document.activeElement]).toEqual([[true, true, true], document.body]);
  // This listener joins after the HUD's own, and its claim on the key must count all the same.
  InputManager.once('keydown', (event) => event.preventDefault());
  expect([await press(), await press(), await press(), await press()]).toEqual([
    [true, true, true],
    [false, true, true],
    [false, false, true],
    [false, false, true],
  ]);
});

test('all that greets an arrival waits until the player closes the news', () => {
  enter({ news: () => Object.assign(panel(), { hasUnread: () => false }) });
  hud.news!.show();
  for (const name of ['events', 'wheel']) hud.afterNews(() => asked.push(name));
  expect(asked).toEqual([]);
  // Only the event is sent and the panel stays visible, so the greeting added below has to wait
  // again.
  hud.news!.emit('closed');
  expect(asked).toEqual(['events', 'wheel']);

  hud.news!.dismiss = () => {
    hud.news!.emit('closed');
    return true;
  };
  hud.afterNews(() => asked.push('tutorial'));
  // The waiting greeting is dropped before the news is dismissed, so the 'closed' sent on the way
  // finds nothing to run.
  hud.clearView();
  expect(asked).toEqual(['events', 'wheel']);
});

test("the day's events greet an arrival, though they came before the HUD", () => {
  const greetings = () => [...document.querySelectorAll('.message')].map(({ textContent }) => textContent);
  const game: { gameUI: GameUI | null } = { gameUI: null };
  vi.stubGlobal('StateManager', { get: () => game });
  const snapshot = { motdMapName: 'Amberholt' } as ZoneEvents['event_state'];
  // No HUD is there to show these events yet; `showLoginPopups` has to catch up on them.
  onDailyEvents(snapshot);
  enter({});
  game.gameUI = hud;
  hud.showLoginPopups(false);
  // The same events once more must not add a second message.
  onDailyEvents(snapshot);
  expect(greetings()).toEqual([expect.stringContaining('[Map of the Day] Amberholt')]);
});

test('tracker and party take turns, and an upright screen folds what it gives back when turned', async () => {
  enter({ chatBox: panel, questTracker: panel, party: () => Object.assign(panel(), { isCollapsed: () => folded }) });
  let folded = true;
  hud.party!.toggleCollapse = () => {
    folded = !folded;
    hud.party!.emit('collapse-changed', folded);
  };
  const open = () => (['chatBox', 'questTracker', 'party'] as const).filter((name) => !hud[name]!.isCollapsed());
  hud.party!.toggleCollapse();
  expect(open()).toEqual(['chatBox', 'party']);
  await page.viewport(390, 844);
  // Polled, since the layout may answer the new size a little later.
  await expect.poll(open).toEqual([]);
  await page.viewport(1280, 720);
  await expect.poll(open).toEqual(['chatBox', 'party']);
  // Folding the party gives the tracker its turn again.
  hud.party!.toggleCollapse();
  expect(open()).toEqual(['chatBox', 'questTracker']);
});

test('upright, the tracker folds for the big map, and comes back unless the party is open by then', async () => {
  let isBig = true;
  const miniMap = () => {
    const map = Object.assign(panel(), { isWorldMap: () => isBig });
    map.onViewportChange(() => hud.miniMap!.emit('layout-changed'));
    return map;
  };
  enter({ questTracker: panel, party: panel, miniMap });
  const open = () => (['questTracker', 'party'] as const).filter((name) => !hud[name]!.isCollapsed());
  const showMap = (big: boolean) => {
    isBig = big;
    hud.miniMap!.emit('layout-changed');
    return open();
  };
  await page.viewport(390, 844);
  await expect.poll(open).toEqual([]);
  // The turn has folded both, and a smaller map by itself unfolds neither.
  expect(showMap(false)).toEqual([]);
  hud.questTracker!.toggleCollapse();
  expect([showMap(true), showMap(false)]).toEqual([[], ['questTracker']]);
  // The map folds the tracker again, but the party is opened before it shrinks, so the tracker
  // stays folded.
  showMap(true);
  hud.party!.toggleCollapse();
  expect(showMap(false)).toEqual(['party']);
  await page.viewport(1280, 720);
});

test('the menu offers what is switched on, sums what waits, and folds at a tile or the back press', () => {
  let unread = true;
  // Set before the HUD is built, so that the menu never gets this tile.
  ui.RANKINGS_ENABLED = false;
  enter({ news: () => Object.assign(panel(), { hasUnread: () => unread }) });
  const actions = [...document.querySelectorAll<HTMLElement>('.hud-tile')].map(({ dataset }) => dataset.action);
  expect(actions).toEqual(expect.arrayContaining(['toggle-news', 'logout']));
  expect(actions).not.toContain('toggle-rankings');

  const total = () => document.querySelector<HTMLElement>('[data-action=menu]')!.dataset.count;
  expect([total(), document.querySelectorAll('.has-unread').length]).toEqual(['1', 2]);
  // 99 here and 1 for the news make 100, which is shown as '99+'.
  hud.menu!.mark('toggle-options', 99);
  expect(total()).toBe('99+');
  hud.menu!.mark('toggle-options', 0);
  unread = false;
  hud.news!.emit('read');
  expect(total()).toBeUndefined();

  press('[data-action=menu]');
  // The first back press folds the menu, and the second finds nothing left to close.
  expect([ui.handleBackPress(), ui.handleBackPress()]).toEqual([true, false]);
  press('[data-action=menu]');
  press('.hud-tile[data-action=toggle-options]');
  expect([hud.menu!.isCollapsed(), hud.options!.isVisible()]).toEqual([true, true]);

  // Its rail would else cover the window's cross.
  press('[data-action=menu]');
  press('[data-action=menu]');
  expect(ui._dialogs.indexOf(hud.options!)).toBeGreaterThan(ui._dialogs.indexOf(hud.menu!));
});

test('the options write nothing by themselves, and show what was changed elsewhere', () => {
  Settings.set('textureQuality', 'low');
  enter({});
  const shown = (key: string) => document.querySelector(`[data-setting=${key}]`)!;
  expect(Settings.get('textureQuality')).toBe('low');
  // Choosing the value that is already set must not ask for a reload.
  press('[data-setting=textureQuality] [data-value=low]');
  expect(document.querySelector('.message')).toBeNull();
  press('[data-setting=textureQuality] [data-value=high]');
  expect(document.querySelector('.message')!.textContent).toContain('Reload the client now');

  press('[data-setting=hudScale] [data-value=huge]');
  expect(ui._hudBoost).toBe(1.3);
  Settings.toggle('showMinimap');
  // The slider's label is in metres: 9000 / 15 = 600.
  Settings.set('viewDistance', 9000);
  expect([shown('showMinimap').className, shown('viewDistance').nextElementSibling!.textContent]).toEqual([
    'checkbox',
    '600m',
  ]);
  // The reset must also show in the controls, including the one that was changed from outside.
  press('.options .reset .button');
  expect([ui._hudBoost, shown('showMinimap').className]).toEqual([1, 'checkbox checked']);
});
