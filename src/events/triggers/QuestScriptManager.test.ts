/*
 * Checks what the client foretells from its copy of the quest triggers: chains, markers over NPCs,
 * progress, the next person or place, and the loading of the scripts. Each test writes a few
 * triggers with the small builders below, puts them into a world by `withScripts` and asks the
 * manager. The order of the triggers matters in many cases, as the answer is often the first that
 * fits. Some tests change the quest log between two questions, which works because no answer is
 * kept.
 */
import { expect, test, vi } from 'vitest';
import { encodeQuestScripts } from '#sampleworld/formats/quests/encodeQuestScripts';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { CONDITIONS as IF, CHECK_OP as OP } from '../../constants/questCodes';
import type { QuestCondition, StoredQuestTrigger } from '../../loaders/quests/QuestLogicData';
import type { Item } from '../../net/packets/values/packedItem';
import { BinaryReader } from '../../util/BinaryReader';
import { trigger, withScripts } from '../testing/withScripts';

const quest = (questID: number) => ({ type: IF.SET_ACTIVE_QUEST, questID });
const npc = (npcNo: number) => ({ type: IF.NPC_VAR, npcNo });
const never = { type: IF.CLAN_SKILL, op: 1 };
const counter = (op: number, value: number) => ({ type: IF.QUEST_VAR, vars: [{ varType: 0, varNo: 0, op, value }] });
/**
 * Takes metres and stores hundredths of them, as the manager divides by 100 again. The radius is
 * not scaled in either direction.
 */
const at = (zoneNo: number, x: number, y: number) => ({ type: IF.LOCATION, zoneNo, x: x * 100, y: y * 100, radius: 5 });
const offer = (questID: number, ...conditions: QuestCondition[]) =>
  trigger(`offer ${questID}`, conditions, { actions: [{ type: 'addQuest', questID }] });
const calling = (name: string): Partial<StoredQuestTrigger> => ({ actions: [{ type: 'runLua', name }] });

test('a chain is a list of alternatives, each judged afresh, and a ring ends', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const next = { checkNext: true };
  // `first` selects quest 7 and then fails. Were that choice carried over, `second` would read a
  // variable of 0, pass and call `mana`; judged afresh it has no quest to read from, so `third`
  // answers with `owl`. `alone` has no `checkNext`, so the passing `sure` behind it isn't asked.
  const { scripts } = withScripts(
    [
      trigger('first', [quest(7), never], next),
      trigger('second', [counter(OP.EQUAL, 0)], { ...next, ...calling('mana') }),
      trigger('third', [], { ...next, ...calling('owl') }),
      trigger('alone', [never]),
      trigger('sure', []),
      trigger('ring', [never], next),
      trigger('round', [never], next),
      trigger('ring', [npc(1)]),
    ],
    [7],
  );
  const names = ['first', 'alone', 'ring', 'unknown'];
  expect(names.map((name) => scripts.checkOnly(name))).toEqual([true, false, false, false]);
  expect(names.map((name) => scripts.luaFunctionFor(name))).toEqual(['owl', null, null, null]);
  // The second `ring` is the only trigger that names NPC 1. Null shows that it wasn't indexed: the
  // name belongs to the first one.
  expect(scripts.getQuestMarkerState(1)).toBeNull();
});

// Each state has to win over the weaker ones beside it, wherever these stand. In the last case
// quest 6 isn't held, and yet its offer shows nothing: it asks the same as the offer of 7, so both
// share an `offerSet`, and holding 7 hides both. The swapped keys show that their order makes no
// difference.
test.each<[string | null, ...StoredQuestTrigger[]]>([
  ['complete', offer(1, npc(1)), trigger('end', [quest(7), npc(1)])],
  ['new', trigger('end', [quest(7), npc(1), never]), offer(1, npc(1), never), offer(2, npc(1))],
  ['inprogress', offer(1, npc(1), never), trigger('end', [quest(7), npc(1), never])],
  ['unavailable', offer(1, npc(1), never)],
  [null, trigger('end', [quest(8), npc(1)])],
  [null, offer(6, npc(1)), offer(7, { npcNo: 1, type: IF.NPC_VAR })],
])('with quest 7 in the log, villager %# shows %s', (state, ...triggers) => {
  const { scripts, log } = withScripts(triggers, [7]);
  expect(scripts.getQuestMarkerState(1)).toBe(state);
  log.quests = null;
  expect(scripts.getQuestMarkerState(1)).toBeNull();
});

// More than 9 needs 10. An upper bound counts to the first value that breaks it: 10 for at most 9,
// and 9 for less than 9. Several conditions on one variable make a single line with the highest
// need, here 12.
test.each<[number[], ...QuestCondition[]]>([
  [[10], counter(OP.GREATER, 9)],
  [[10], counter(OP.AT_MOST, 9)],
  [[9], counter(OP.LESS, 9)],
  [[12], counter(OP.AT_LEAST, 9), counter(OP.EQUAL, 12), counter(OP.LESS, 3)],
  [[], counter(OP.NOT_EQUAL, 9), counter(OP.GREATER, 1)],
  [[], { type: IF.QUEST_ITEMS, items: [{ itemSn: 12001, where: 0, op: OP.AT_LEAST, count: 3 }] }],
])('a quest needs %j by its conditions %#', (needs, ...conditions) => {
  const { scripts } = withScripts([trigger('it', [quest(7), ...conditions])]);
  expect(scripts.getQuestProgress(7).map(({ need }) => need)).toEqual(needs);
});

test('progress names variables before items, and stays between nothing and enough', () => {
  const items = { type: IF.QUEST_ITEMS, items: [{ itemSn: 13211, where: 0, op: OP.AT_LEAST, count: 3 }] };
  const { scripts, log } = withScripts([trigger('it', [quest(7), items, counter(OP.AT_LEAST, 20)])], [1, 7]);
  log.setItems([{ quest: 7, item: { itemType: 13, itemNo: 211, quantity: 2 } as Item }]);
  // One value below nothing and one above enough: -4 has to read 0, and 25 has to read 20, yet
  // count as done.
  log.quests![0].vars[0] = -4;
  log.quests![1].vars[0] = 25;
  expect(scripts.getQuestProgress(7, 1)).toEqual([
    { label: 'Progress', have: 20, need: 20, done: true },
    { label: null, itemType: 13, itemNo: 211, have: 2, need: 3, done: false },
  ]);
  expect([null, 0].map((slot) => scripts.getQuestProgress(7, slot)[0].have)).toEqual([0, 0]);
});

test('the next NPC is one who is ready, else the first who is still concerned', () => {
  const target = (...triggers: StoredQuestTrigger[]) => withScripts(triggers, [7, 8]).scripts.getQuestNpcTarget(7);
  const [waiting, alsoWaiting] = [1, 2].map((npcNo) => trigger(`${npcNo}`, [quest(7), npc(npcNo), never]));
  expect(target()).toBeNull();
  expect(target(waiting, trigger('b', [quest(7), npc(2)]))).toEqual({ npcId: 2, ready: true });
  expect(target(waiting, alsoWaiting)).toEqual({ npcId: 1, ready: false });
  // Quest 8 is already held, so its offer at NPC 1 no longer concerns the player, and NPC 2 comes
  // first though he isn't ready either.
  expect(target(offer(8, quest(7), npc(1)), alsoWaiting)).toEqual({ npcId: 2, ready: false });
});

test('the next place is the first step that does something and is not done', () => {
  const once = { type: IF.QUEST_SWITCH, id: 0, op: 0 };
  // `idle` has no actions, and `later link` is only an alternative within its chain, so neither is
  // a step to walk to. `once` counts as done when the switch that it sets is 1.
  const { scripts, log } = withScripts([
    trigger('idle', [quest(7), at(1, 1, 1)], { actions: [], checkNext: true }),
    trigger('later link', [quest(7), at(1, 2, 2)]),
    trigger('once', [quest(7), at(1, 2.5, 0.75), once], { actions: [{ type: 'setSwitch', id: 0, value: 1 }] }),
    trigger('last', [quest(7), at(2, 4, 4)]),
  ]);
  expect(scripts.getQuestLocationTarget(7)).toEqual({ zoneNo: 1, x: 2.5, y: 0.75, radius: 5 });
  log.vars!.switches[0] = 1;
  expect(scripts.getQuestLocationTarget(7)).toMatchObject({ zoneNo: 2 });
  expect(scripts.getQuestLocationTarget(7, new Map([['last', 1]]))).toBeNull();
});

const [UPPER_TABLET, WING_TABLET, CENTRE, ABOVE] = [at(42, 1, 1), at(43, 5000, 5400), at(43, 5300, 5000), at(42, 9, 9)];

// The last two columns are the place of the step and the place to be sent to. Standing in zone 43
// isn't enough to walk straight to the centre: from the wing the way leads over its own tablet,
// and from the corridors over the one in zone 42. Where no route leads to the goal, the step
// itself is the answer.
test.each([
  ['the edge of the west wing', 43, 4960, 5310, CENTRE, WING_TABLET],
  ['the corridors', 43, 4000, 4000, CENTRE, UPPER_TABLET],
  ['another zone', 1, 5300, 5000, CENTRE, UPPER_TABLET],
  ['the centre', 43, 5500, 4900, CENTRE, CENTRE],
  ['the west wing, with no route', 43, 5000, 5400, ABOVE, ABOVE],
])('the way through the temple from %s', (_, zoneNo, x, y, step, next) => {
  // The tablets have no condition on a quest; their names alone tie them to 4409 and make them
  // routes.
  const { scripts } = withScripts([
    trigger('42-43-4409', [UPPER_TABLET]),
    trigger('43-43-4409', [WING_TABLET]),
    trigger('step', [quest(4409), step]),
  ]);
  expect(scripts.getQuestLocationTarget(4409, null, zoneNo, { x, y })).toMatchObject({
    zoneNo: next.zoneNo,
    x: next.x / 100,
  });
});

test('loading leaves out what is missing or not for the client, and fetches what was lost again', () => {
  const { warnings } = withScripts([]);
  const rows = [
    ['3ddata\\\\questdata\\server\\muse.qsd', ''],
    ['OFF', 'x'],
    ['', ''],
    ['MISSING', ''],
    ['LATE', ''],
    ['GOOD', ''],
  ];
  const files = new Map([['GOOD', encodeQuestScripts([[trigger('it', [])]])]]);
  const asked: string[] = [];
  vi.stubGlobal('QsdBundle', { load: (done: () => void) => done() });
  vi.stubGlobal('TORVLoader', {
    load(path: string, done: (file: BinaryReader) => void, failed: (status: number) => void) {
      asked.push(path);
      const file = files.get(path);
      if (file) done(new BinaryReader(file.slice().buffer));
      else failed(path === 'MISSING' ? 404 : 503);
    },
  });
  const loaded = vi.fn();
  QuestScriptManager.load('LIST', loaded);
  // The first request for the list has failed, and still the callback has run. It got a manager
  // that is filled later, so it must not be called again.
  expect(loaded).toHaveBeenCalledOnce();

  files.set('LIST', encodeDataTable(rows));
  vi.runOnlyPendingTimers();
  files.set('LATE', encodeQuestScripts([[trigger('late', [])]]));
  vi.runAllTimers();
  // The first three rows are never asked for. A 404 is final, while a 503 is tried again after the
  // other files, which is why `LATE` comes twice.
  expect(asked).toEqual(['LIST', 'LIST', 'MISSING', 'LATE', 'GOOD', 'LATE']);
  expect(loaded).toHaveBeenCalledOnce();
  for (const name of ['it', 'late']) expect(loaded.mock.calls[0][0].checkOnly(name)).toBe(true);
  expect(warnings).toHaveBeenCalledWith('Skipping missing quest script `MISSING`');
});
