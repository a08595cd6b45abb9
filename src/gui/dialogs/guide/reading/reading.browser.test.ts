/*
 * Runs the tutorial, news and monster list dialogs in a page and checks what they show, store and
 * emit. The setup registers their templates, clears the stored marks and names a character; the
 * teardown closes what is left open. Most outcomes are read from the document's text, through
 * `all` and `texts`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setTemplate } from '#src/gui/testing/windowSystem';
import '../lists/MonsterListDialog';
import '../tutorial/TutorialDialog';
import type { Monster } from '#src/gamedata/guide/listMonsters';
import reflist from '../lists/reflist.html?raw';
import { NEWS_SEEN_KEY } from '../news/NEWS';
import { NewsDialog } from '../news/NewsDialog';
import news from '../news/news.html?raw';
import { TUTORIAL_SEEN_KEY } from '../tutorial/seenGuides';
import tutorial from '../tutorial/tutorial.html?raw';

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
const texts = (selector: string) => all(selector).map((each) => each.textContent);

beforeEach(() => {
  for (const [name, html] of Object.entries({ news, reflist, tutorial })) setTemplate(name, html);
  document.body.append(ui._element);
  localStorage.clear();
  vi.stubGlobal('MC', { name: 'Ann' });
});

afterEach(() => {
  // Loops over a copy, since closing a dialog takes it out of `ui._dialogs`.
  for (const dialog of ui._dialogs.slice()) dialog.close();
  vi.restoreAllMocks();
});

test('a level-up raises the first guide crossed that this character has not seen', () => {
  // Three jumps: 9 to 120, 10 to 11 and 99 to 120. The first crosses level 10, the second starts
  // on it and so crosses nothing, the third crosses 100.
  const raised = () => [9, 10, 99].map((from) => ui.tutorialForLevelUp(from, from === 10 ? 11 : 120));
  expect(raised()).toEqual(['job1', null, 'job2']);
  ui.tutorialMarkSeen('job1');
  expect(raised()).toEqual(['mall', null, 'job2']);
  // Marks belong to a character's name, so `job1` is due again for Bob.
  vi.stubGlobal('MC', { name: 'Bob' });
  expect(raised()[0]).toBe('job1');
});

test('there is one tutorial window, which an event closes only on its own guide', () => {
  // An unknown id falls back to `basics`. Asking for either id again leaves the open window on its
  // second page.
  const window = ui.tutorialDialog('unknown');
  window.nextPage();
  expect([ui.tutorialDialog('basics'), ui.tutorialDialog('unknown')]).toEqual([window, window]);
  expect(texts('.aside, .page-label')).toEqual(['Chapter 2 of 4', '2 / 4  Keys']);
  // The rows leave out the guide on show, so the second one is `job1`, after `fairylocations`. It
  // has a single page, hence both arrows are disabled and the button says "Got it".
  all('.other-guide')[1].click();
  ui.closeTutorial('basics');
  expect(texts('.single :is(.aside, .continue, .disabled)')).toEqual(['', '‹', '›', 'Got it']);
  ui.closeTutorial('job1');
  expect(ui._dialogs).toEqual([]);
});

// `{` fails to parse; the others parse to something that is no list. Without the list check,
// `null` would make an empty set with no warning, and the string a set of single characters.
test.each(['{', '7', '"Ann|basics"', 'null'])('the stored marks %s count as none', (stored) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  for (const key of [NEWS_SEEN_KEY, TUTORIAL_SEEN_KEY]) localStorage.setItem(key, stored);
  expect([ui.tutorialSeen('basics'), ui.newsDialog().hasUnread(), warn.mock.calls.length]).toEqual([false, true, 2]);
  ui.tutorialMarkSeen('basics');
  expect(ui.tutorialSeen('basics')).toBe(true);
});

test('news are sorted, and read once they are shown', () => {
  localStorage.setItem(NEWS_SEEN_KEY, '["retired","c"]');
  const dates = { a: '2025-03-05', b: '2025-03-05', c: '2025-12-31', d: '2024-13-01' };
  const pages = [{ title: 'Only', html: '' }];
  const window = new NewsDialog(Object.entries(dates).map(([id, date]) => ({ id, date, tag: '', title: id, pages })));
  // The dialog is on screen once built. It is hidden before the listeners are added, so the second
  // `hide` must emit nothing, and neither must `select` on a hidden dialog.
  window.hide();
  const events: string[] = [];
  for (const name of ['read', 'closed'] as const) window.on(name, () => events.push(name));
  window.hide();
  window.select(3);
  expect(texts('.index-row')).toEqual(['31 Decc', '05 Mara', '05 Marb', '2024-13-01d']);

  // `c` is stored as read, so the newest unread post is `a`.
  window.showLatest();
  expect(texts('.aside, .heading')).toEqual(['5 March 2025', 'a']);
  window.select(2);
  window.toggle();
  expect(events).toEqual(['read', 'read', 'closed']);
  expect([localStorage.getItem(NEWS_SEEN_KEY), texts('.unread .index-name')]).toEqual(['["c","a","b"]', ['d']]);
});

function monsterList(getMonsters: () => Monster[]) {
  const loads: (() => void)[] = [];
  // `load` only collects the callbacks, so a test decides when each load ends.
  vi.stubGlobal('Bestiary', { load: (done: () => void) => loads.push(done), getMonsters });
  const list = ui.monsterListDialog();
  list.show();
  return { list, loads };
}

const monster = (name: string, level: number, ...maps: string[]): Monster => ({
  id: 0,
  name,
  level,
  maps: maps.map((map) => ({ id: 0, name: map })),
});

test.each([
  ['  ', '', ['<b>Ant|9|Cave', 'Wolf|9|Bay', '||Cave', '|80|Bay'], '4 entries'],
  ['WOL', '', ['Wolf|9|Bay', '||Cave', '|80|Bay'], '3 entries'],
  ['cave', '1', ['Wolf|9|Cave'], '1 entry'],
  ['bay', '0', [], 'Nothing matches.'],
])('the monster list, searched for "%s" with "%s" picked', (term, picked, rows, status) => {
  // Five pairs of monster and map make four rows, as Wolf at level 9 in Cave occurs twice.
  // `<b>Ant` checks that names are shown as text, not as markup.
  const wolves = [monster('Wolf', 80, 'Bay'), monster('Wolf', 9, 'Cave'), monster('Wolf', 9, 'Bay', 'Cave')];
  monsterList(() => [monster('<b>Ant', 9, 'Cave'), ...wolves]).loads[0]();
  Object.assign(all('.picker')[0], { value: picked });
  Object.assign(all('.search')[0], { value: term }).dispatchEvent(new Event('input'));
  expect(all('tbody tr').map((row) => Array.from(row.children, (cell) => cell.textContent).join('|'))).toEqual(rows);
  expect(texts('.list-status')).toEqual([status]);
});

test('a list is loaded once at a time, tried again after a failure, and cut at 500 rows', () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const many = Array.from({ length: 200 }, (_, i) => monster(`M${i}`, 1, 'A', 'B', 'C'));
  // The first call throws, as an empty text is no JSON. Later ones return 200 monsters on 3 maps
  // each, which makes 600 rows.
  const { list, loads } = monsterList(vi.fn(() => many).mockImplementationOnce(() => JSON.parse('')));
  list.show();
  expect([loads.length, ...texts('.list-status')]).toEqual([1, 'Loading...']);
  loads[0]();
  expect(texts('.list-status')[0]).toContain('unavailable');
  list.show();
  loads[1]();
  expect(all('tbody tr').length).toBe(500);
  expect(texts('.list-status')[0]).toContain('Showing 500 of 600');
});
