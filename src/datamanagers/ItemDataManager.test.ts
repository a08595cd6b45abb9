/*
 * Checks what ItemDataManager makes of item tables, their texts and the tier words, and how it
 * copes when a table fails. The files are encoded on the spot and handed to `serveFiles`; requests
 * get their answers when the test calls `deliver`. The second test also moves a fake clock, so
 * each retry takes two steps: let the pause pass, then deliver.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { encodeStringTable } from '#sampleworld/formats/tables/encodeStringTable';
import { ITEMTYPE } from '../constants/items';
import { serveFiles } from '../loaders/testing/serveFiles';
import { ITEM_PREFIX_PATH, ITEM_TABLE_PATHS, textsOf } from './dataPaths';
import { ItemDataManager } from './ItemDataManager';

const WEAPONS = ITEM_TABLE_PATHS[ITEMTYPE.WEAPON];
const QUEST_ITEMS = ITEM_TABLE_PATHS[ITEMTYPE.QUEST];

/** A table whose rows end in a prefix and the key of the name, behind two conditions at columns 19 to 22. */
const table = (...rows: [conditions: string[], prefix: string][]) =>
  encodeDataTable(rows.map(([conditions, prefix]) => [...new Array(19).fill(''), ...conditions, prefix, 'KEY']));
const texts = (text: string) => encodeStringTable('ITST01', [{ key: 'KEY', text, comment: `${text}, described` }]);

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('names carry their tier word, and levels are found in either condition', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // The level comes from the pair that starts with 31: 12 in row 1, where it is the second pair
  // and padded with blanks. Row 2 has two such pairs, and the first one's 7 wins over 9; its
  // prefix 21 has no text, so the name stays bare.
  const files = serveFiles({
    [WEAPONS]: table([['', '', '', ''], '0'], [['10', '50', ' 31 ', '12'], ' 2 '], [['31', '7', '31', '9'], '21']),
    [textsOf(WEAPONS)]: texts('Sword'),
    [QUEST_ITEMS]: table([['31', '7', '', ''], '2']),
    [textsOf(QUEST_ITEMS)]: texts('Letter'),
    [ITEM_PREFIX_PATH]: encodeStringTable('I_NUM', [
      { key: '1', text: 'Fine' },
      { key: '2', text: 'Masterly' },
    ]),
  });
  let items = new ItemDataManager();
  ItemDataManager.load('', (loaded) => {
    items = loaded;
  });
  files.deliver();

  const { WEAPON, QUEST, MOUNT, ARMOR } = ITEMTYPE;
  const cases: [type: number, itemNo: number, name: string, level: number][] = [
    [WEAPON, 0, 'Sword', 0],
    [WEAPON, 1, 'Masterly Sword', 12],
    [WEAPON, 2, 'Sword', 7],
    // Their last columns mean something else.
    [QUEST, 0, 'Letter', 0],
    [WEAPON, 3, '', 0],
    [ARMOR, 1, '', 0],
    [MOUNT, 1, '', 0],
  ];
  // Each case is both input and expected output: type and number go in, and name and level must
  // complete the same row.
  expect(cases.map(([type, no]) => [type, no, items.getName(type, no), items.getRequiredLevel(type, no)])).toEqual(
    cases,
  );
  expect([items.getPrefix(WEAPON, 1), items.getDescription(WEAPON, 1)]).toEqual(['Masterly', 'Sword, described']);
  // 19 blanks, 4 condition cells, the prefix and the key make 25 columns.
  expect([items.getData(WEAPON, 2)?.length, items.getData(WEAPON, 3), items.getData(ARMOR, 1)]).toEqual([
    25,
    null,
    null,
  ]);
});

test('a table that cannot be had costs its items only, and is asked for again', () => {
  vi.useFakeTimers();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const answers: Record<string, Uint8Array | number> = { [WEAPONS]: 0, [textsOf(WEAPONS)]: texts('Sword') };
  const files = serveFiles(answers);
  const asked = (path: string) => files.asked.filter((it) => it === path).length;
  const ready = vi.fn<(items: ItemDataManager) => void>();
  ItemDataManager.load('', ready);
  files.deliver();
  expect(ready).toHaveBeenCalledOnce();
  const items = ready.mock.calls[0][0];
  expect(items.getName(ITEMTYPE.WEAPON, 0)).toBe('');
  // Counted after the first failure, so that the last check can show that the retries add no
  // warnings.
  const warnings = warn.mock.calls.length;

  // Each pair is a further wait and the total of requests after it: 1999 ms is still too early,
  // and one more brings the second.
  for (const [pause, tries] of [
    [1999, 1],
    [1, 2],
    [5000, 3],
    [15_000, 4],
  ]) {
    vi.advanceTimersByTime(pause);
    files.deliver();
    expect(asked(WEAPONS)).toBe(tries);
  }
  answers[WEAPONS] = table([['', '', '', ''], '']);
  vi.advanceTimersByTime(30_000);
  files.deliver();
  // The manager handed out at the start is filled in later, without a second call of `ready`.
  expect(items.getName(ITEMTYPE.WEAPON, 0)).toBe('Sword');

  vi.advanceTimersByTime(600_000);
  files.deliver();
  expect([asked(WEAPONS), asked(QUEST_ITEMS)]).toEqual([5, 1]);
  expect([ready.mock.calls.length, warn.mock.calls.length]).toEqual([1, warnings]);
});
