/*
 * Tests the quest list and the quest tracker in a real document, from changes of the log to the
 * text on screen and the requests sent. Before each test the globals the windows rely on are
 * replaced: tables come from TABLES, chat lines land in `said`, requests in `sent`, and targets
 * are read from `targets`. Setting `waiting` to an array holds table callbacks back until the test
 * runs them itself. Time is faked, so notices and the focus on a new quest expire only when a test
 * advances the clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mouse } from '../../testing/pointer';
import { setTemplate } from '../../testing/windowSystem';
import '#src/gamedata/quests/guide/QuestGuide';
import './QuestListDialog';
import './tracker/QuestTrackerDialog';
import {
  RESULT_QUEST_REPLY_DEL_FAILED,
  RESULT_QUEST_REPLY_DEL_SUCCESS,
  RESULT_QUEST_REPLY_RESET,
} from '#src/constants/serverCodes';
import type { QuestTarget } from '#src/gamedata/quests/guide/types';
import { QuestData } from '#src/gamedata/quests/QuestData';
import { onReply } from '#src/helpers/dispatch/quests';
import type { Session } from '#src/helpers/dispatch/Session';
import messagebox from '../questions/messagebox.html?raw';
import questlist from './questlist.html?raw';
import questtracker from './tracker/questtracker.html?raw';

let log: QuestData;
let said: string[];
let sent: number[][];
/** By quest. */
let targets: Record<number, Partial<QuestTarget>>;
/** Those who wait for tables, while these are held back. */
let waiting: (() => void)[] | null;

/**
 * The names contain tags, so a window that took them for markup would fail the comparisons of
 * text. Only quest 1 has a comment; the others have a single space, which must count as no
 * description.
 */
const TABLES: Record<string, unknown> = {
  list_quest: { rowCount: 99, item: (row: number, column: number) => (column === 1 ? '' : `${row}`) },
  quest_names: { getByKey: (key: string) => ({ text: `<i>${key}`, comment: key === '1' ? '<b>Why' : ' ' }) },
  quest_scripts: { getQuestProgress: () => [{ label: 'Progress', have: 3, need: 5, done: false }] },
};

/**
 * Fills all ten slots, with id 0 for the empty ones: hold(1, 0, 2) puts quest 1 in slot 0 and
 * quest 2 in slot 2.
 */
const hold = (...ids: number[]) =>
  log.setQuests(Array.from({ length: 10 }, (_, slot) => Object.assign(new QuestData.Quest(), { id: ids[slot] ?? 0 })));
const reply = (result: number, triggerHash = 0) =>
  onReply({ result, triggerHash, questSlot: 0 }, { player: { quests: log } } as Session);
const all = (selector: string) => [...ui._element.querySelectorAll<HTMLElement>(selector)];
const texts = (selector: string) => all(selector).map(({ textContent }) => textContent);
const press = (selector: string, text = '') =>
  all(selector)
    .find((each) => each.textContent.includes(text))!
    .click();
const followed = () => QuestGuide.tracked?.questID;

beforeEach(() => {
  vi.useFakeTimers();
  for (const [name, html] of Object.entries({ questlist, questtracker, messagebox })) setTemplate(name, html);
  ui.applyLayoutClass();
  document.body.append(ui._element);
  [log, said, sent, targets, waiting] = [new QuestData(), [], [], {}, null];
  const table = (key: string) => TABLES[key] ?? null;
  // The callback is the last argument, after any number of table names. It runs at once unless
  // callbacks are being held back.
  const get = (...args: (() => void)[]) => (waiting ? waiting.push(args.at(-1)!) : args.at(-1)!());
  vi.stubGlobal('GDM', { get, getNow: table, getIfLoaded: table });
  vi.stubGlobal('GCM', { quest: (line: string) => said.push(line), system() {} });
  vi.stubGlobal('qsdConsole', { enabled: false });
  vi.stubGlobal('MC', { position: { x: 0, y: 0 } });
  vi.stubGlobal('netGame', { questRequest: (...values: number[]) => sent.push(values) });
  vi.spyOn(QuestGuide, 'target').mockImplementation((id) => (targets[id] ?? null) as QuestTarget | null);
});

afterEach(() => {
  for (const dialog of ui._dialogs.slice()) dialog.close();
  // Settings outlive a test; -1 stands for a tracker that has not been moved.
  for (const key of ['questTrackerX', 'questTrackerY'] as const) Settings.set(key, -1);
  vi.useRealTimers();
});

test('quests taken and finished are announced; those held at login, given up, taken away or wiped are not', () => {
  const tracker = ui.questTrackerDialog(log);
  // The first log stands for the login, so its four quests are not news.
  hold(1, 2, 3, 4);
  tracker.noteAbandoned(0, 1);
  hold(2, 3, 4);
  expect(said).toEqual([]);

  // Quest 2 is noted as given up, but the server refuses. When it leaves the log later, it
  // therefore counts as complete.
  tracker.noteAbandoned(0, 2);
  reply(RESULT_QUEST_REPLY_DEL_FAILED, 2);
  hold(3, 4, 12, 9);
  // The new quests are announced from the last slot upwards, 9 before 12. The one noted last gets
  // the card, so 12 is followed.
  expect(said.splice(0)).toEqual(['Quest accepted: <i>9', 'Quest accepted: <i>12', 'Quest complete: <i>2']);
  expect([texts('.quest-notice.completed'), followed()]).toEqual([['Quest Complete<i>2'], 12]);

  // Nobody asked: a script of the server's takes the first one away.
  reply(RESULT_QUEST_REPLY_DEL_SUCCESS);
  // Quest 3 left slot 0 without a message, and quest 4 moved up into it.
  expect([said, log.quests![0].id]).toEqual([[], 4]);

  reply(RESULT_QUEST_REPLY_RESET);
  hold();
  vi.advanceTimersByTime(4600);
  expect([said, all('.quest-notice'), QuestGuide.tracked]).toEqual([[], [], null]);
});

test("the card goes to the player's pick, a new quest, a hand-in anywhere, or the nearest", () => {
  const away = (x: number) => ({ kind: 'location', x, y: 0, sameZone: true }) as const;
  ui.questTrackerDialog(log);
  // Sets the log anew, which makes the tracker choose again, and returns the quest it chose.
  const refreshed = (...ids: number[]) => {
    hold(1, 2, 3, 4, 5, ...ids);
    return followed();
  };
  // Without any target, no distance is known, and the first entry wins.
  expect(refreshed()).toBe(1);
  targets = { 2: away(9), 3: away(5), 4: away(5) };
  // Quests 3 and 4 are equally near at 5; the earlier entry wins.
  expect(refreshed()).toBe(3);
  // An NPC ready for the hand-in beats every distance, even from another zone.
  targets[5] = { kind: 'npc', ready: true, sameZone: false, zoneNo: 2 };
  expect([refreshed(), texts('.distance'), texts('.counter')]).toEqual([
    5,
    ['Elsewhere'],
    ['3 / 5', '3/5', '3/5', '3/5'],
  ]);

  press('.row', '2');
  expect(refreshed()).toBe(2);
  // A quest just taken replaces the player's pick. Of six entries, one is the card and three are
  // rows, which leaves two.
  expect([refreshed(6), texts('.more')]).toEqual([6, ['+2 more']]);
  vi.advanceTimersByTime(60_001);
  // The minute is over, but the card changes only with the next refresh. Then quest 5 wins by its
  // hand-in, as the earlier pick of quest 2 was forgotten when quest 6 came.
  expect([followed(), refreshed(6)]).toEqual([6, 5]);
});

test('a folded tracker goes on guiding; one that waits for its tables, or is gone, points at nothing', () => {
  hold(1);
  const tracker = ui.questTrackerDialog(log);
  press('.fold');
  targets[1] = { label: 'There' };
  // Long enough for the tracker to aim again by itself, without a change of the log.
  vi.advanceTimersByTime(250);
  expect([tracker.isCollapsed(), QuestGuide.tracked?.target]).toEqual([true, targets[1]]);

  waiting = [];
  hold(1, 2);
  // Two changes leave two callbacks waiting; running both must still give one card and one row.
  hold(1, 2);
  expect(QuestGuide.tracked).toBeNull();
  for (const handOver of waiting) handOver();
  expect([all('.card').length, all('.row').length, followed()]).toEqual([1, 1, 2]);
  tracker.close();
  expect(QuestGuide.tracked).toBeNull();
});

test('the tracker stays in the hand that drags it, keeps a strip on screen, and docks again', () => {
  const tracker = ui.questTrackerDialog(log);
  const [header] = all('.header');
  const place = () => [tracker._element.offsetLeft, tracker._element.offsetTop];
  const drag = (x: number, y: number) => {
    mouse(header, 'mousedown', [0, 0]);
    mouse(document, 'mousemove', [x, y], { buttons: 1 });
    // A reposition in the middle of the drag must not pull the window out of the hand.
    tracker.reposition();
    mouse(document, 'mouseup', [x, y]);
    tracker.reposition();
  };
  // A press without movement is no move, so nothing is saved.
  drag(0, 0);
  expect([place(), Settings.get('questTrackerX')]).toEqual([[10, 110], -1]);
  // From the docked place at 10, 110 the window comes to 640, 180. It is saved as shares of the
  // 1280 by 720 view: 640 / 1280 = 0.5 and 180 / 720 = 0.25.
  drag(630, 70);
  expect([place(), Settings.get('questTrackerX'), Settings.get('questTrackerY')]).toEqual([[640, 180], 0.5, 0.25]);
  drag(5000, 5000);
  // Far outside, it stops 40 pixels short of the right edge and 30 short of the bottom.
  expect(place()).toEqual([1240, 690]);
  header.dispatchEvent(new MouseEvent('dblclick'));
  expect(place()).toEqual([10, 110]);
});

test('the list shows the words of the tables as text, and only of the quest that was chosen last', () => {
  hold(1, 0, 2, 0, 3);
  const list = ui.questListDialog(log);
  expect(texts('.count, .daily')).toEqual(['Quests 3 / 10', 'Daily 0 / 15']);
  expect(texts('.description')).toEqual(['<i>1<b>WhyProgress 3 / 5']);

  const late: (() => void)[] = (waiting = []);
  // Slot 1 is empty and is ignored, so slot 4 with quest 3 is the last real choice.
  for (const slot of [2, 4, 1]) list.showQuest(slot);
  waiting = null;
  // The newest callback runs first, so the outdated one comes last and must not add its text.
  for (const handOver of late.reverse()) handOver();
  expect(texts('.selected, .description')).toEqual(['<i>3', '<i>3No description available.Progress 3 / 5']);
});

test.each([
  ['No', [1, 2], []],
  ['Yes', [1, 2], [[2, 1, 2]]],
  ['Yes', [2], [[2, 0, 2]]],
  ['Yes', [1, 3], []],
])('"%s" to giving up quest 2, when the log has become %j', (answer, held, requests) => {
  hold(1, 2);
  ui.questListDialog(log).showQuest(1);
  // The second press must not open a second question: one answer has to leave no message box
  // behind.
  for (let i = 0; i < 2; i++) press('.abandon');
  hold(...held);
  press('.button-area .button', answer);
  expect([sent, all('.message-box')]).toEqual([requests, []]);
});
