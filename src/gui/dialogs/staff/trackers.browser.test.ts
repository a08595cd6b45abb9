/*
 * Drives both tracker windows in a real DOM with their own templates. A recording netGame collects
 * what would be sent, answers are put straight into the models, and the tests read the text that
 * the panes then show. The models come from one samplePlayer() call and are shared by the tests;
 * opening a tracker clears its model through _setMode.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { JournalRow } from '#src/gamedata/staff/ItemTrackerData';
import { serveTables } from '#src/gamedata/testing/serveTables';
import { samplePlayer } from '../../testing/samplePlayer';
import { setTemplate } from '../../testing/windowSystem';
import '../../windows.list';
import itemMarkup from './itemtracker.html?raw';
import pointsMarkup from './pointstracker.html?raw';

setTemplate('itemtracker', itemMarkup);
setTemplate('pointstracker', pointsMarkup);
document.body.append(ui._element);

const { itemTracker, pointsTracker } = samplePlayer();
let sent: unknown[][];
const texts = (selector: string) => [...ui._element.querySelectorAll(selector)].map(({ textContent }) => textContent);

beforeEach(() => {
  // Item 10:7 is the one item given a name, so 8:9 shows as bare numbers.
  serveTables({ items: { 10: { 7: { STRING_KEY: 'Box' } } } });
  sent = [];
  vi.stubGlobal(
    'netGame',
    new Proxy(
      {},
      {
        // Whatever method is asked for, a function comes back that records the method's name and
        // its arguments.
        get:
          (_, name) =>
          (...values: unknown[]) =>
            sent.push([name, ...values]),
      },
    ),
  );
});
afterEach(() => {
  // Walks a copy, because closing a window may change the list.
  for (const window of ui._dialogs.slice()) if (window._element) window.close();
});

const NO_SERIAL = 'That is not a serial number.';
const NO_KIND = 'Write the item as type:number, for example 8:339.';

// '12abc' reads as 12, and 18446744073709551616 is 2 to the 64th, one above the highest serial. In
// the flag tab '8:-5' searches the whole server, while the find tab refuses it.
test.each([
  ['item', '12abc', ['itemTrackByUid', 12n]],
  ['item', '-4', NO_SERIAL],
  ['item', '18446744073709551616', NO_SERIAL],
  ['find', ' 8:339 ', ['itemTrackByItem', 8, 339]],
  ['find', '8:-5', NO_KIND],
  ['find', '8:3:9', NO_KIND],
  ['flag', '8:339', ['itemTrackSuspicious', { itemType: 8, itemNo: 339 }]],
  ['flag', '8:-5', ['itemTrackSuspicious', null]],
  ['flag', 'Torv', ['itemTrackSuspicious', { charName: 'Torv' }]],
] as const)('the tab %s searches for "%s"', (tab, text, outcome) => {
  ui.itemTrackerDialog()._setMode(tab, text);
  // A refusal must send nothing; an accepted search sends one call and leaves the pane waiting.
  expect([sent, texts('.results')]).toEqual(
    typeof outcome === 'string' ? [[], [outcome]] : [[outcome], ['Searching...']],
  );
});

// biome-ignore format: a record reads best in rows
const ROW: JournalRow = {
  at: 0, event: 0, uid: 0n, itemType: 8, itemNo: 9, refine: 0, gem: 0, socketed: false, count: 1, ref: 0, ruze: 0,
  fromChar: 0, fromName: '', fromAcct: '', toChar: 0, toName: 'Ann', toAcct: 'a', map: 0, x: 0, y: 0,
};

// NPC 9999 has no name here, so its number is shown. The third row proves that markup in a name is
// printed as text. In the last, a loss without a giver, no owner cell is drawn and Ann becomes the
// other side.
test.each([
  [{ event: 15, ref: 7, count: 0 }, ['+0 [8:9]', 'Ann (a)', 'Opened from chest - Box [10:7]']],
  [{ event: 12, ref: 9999, ruze: 40 }, ['+1 [8:9]', 'Ann (a)', 'Bought from NPC - #9999  40z']],
  [{ event: 30, ref: 3, fromName: '<b>' }, ['+1 [8:9]', 'Ann (a)', 'Traded in from <b>']],
  [{ event: 42, count: -1, refine: 0x35, socketed: true, gem: 301 }, ['-1 [8:9] +3 (gem 301)', 'Event 42 to Ann (a)']],
])('a journal row with %j', (row, cells) => {
  ui.itemTrackerDialog();
  itemTracker.setSuspicious({ rows: [{ ...ROW, ...row }] });
  expect(texts('.what, .owner, .reason')).toEqual(cells);
});

test('an account is shown without a ledger until its own comes, and one that does not add up is a finding', () => {
  ui.pointsTrackerDialog();
  const account = {
    action: 0,
    accountId: 3,
    accountName: 'a',
    diamonds: -500,
    rewardPoints: 90,
    accessLevel: 200,
    lastLogin: 0,
  };
  pointsTracker.setAccount({ ...account, online: false, characters: [{ name: 'Ann', job: 999, level: 50 }] });
  const ledger = { action: 0, accountId: 3, gained: 100, spent: 10, total: 0, entries: [] };
  // A ledger for account 4 must not be shown with account 3, so the summary still speaks of
  // balances only.
  pointsTracker.setHistory({ ...ledger, accountId: 4 });
  expect(texts('.summary')[0]).toMatch(/Staff \(level 200\) {2}- {2}last login never.*Balances only/);
  expect(texts('.bad')).toEqual(['Diamonds-500']);

  // This one adds up, as 100 - 10 is the balance of 90, and its empty list still gets a heading.
  pointsTracker.setHistory(ledger);
  expect(texts('.results')[0]).toMatch(/class 999 50Reward Point history \(0\)This account has never/);
  const entries = [0, 17].map((source) => ({
    at: 0,
    delta: -5,
    balanceAfter: -1,
    source,
    ref: 0,
    charName: '',
    detail: '',
  }));
  // Now 100 - 20 is 80 against a balance of 90. The slice below drops the Diamonds chip, which is
  // still marked bad.
  pointsTracker.setHistory({ ...ledger, spent: 20, total: 300, entries });
  expect(texts('.bad').slice(1)).toEqual([
    expect.stringMatching(/RECONCILE.* is 80, but the balance is 90/),
    'UNTAGGED',
  ]);
  expect(texts('.results .headline')).toEqual(['Reward Point history (newest 2 of 300)']);
});
