/*
 * Encodes two small scripts and checks how their triggers are linked and summarised, then tries
 * damaged copies.
 */
import { expect, test } from 'vitest';
import { encodeQuestScripts } from '#sampleworld/formats/quests/encodeQuestScripts';
import { BinaryReader } from '../../util/BinaryReader';
import { checkDamagedFiles } from '../testing/checkDamagedFiles';
import { QuestLogicData, type StoredQuestTrigger } from './QuestLogicData';

/**
 * In the first script two triggers pass on to the next. The third is still reached through them
 * but ends the chain, so the fourth stands alone.
 */
const SCRIPTS: StoredQuestTrigger[][] = [
  [
    {
      name: 'eel-offer',
      conditions: [{ type: 13, npcNo: 12 }],
      checkNext: true,
      actions: [
        { type: 'addQuest', questID: 7 },
        { type: 'setSwitch', id: 3, value: 1 },
      ],
    },
    { name: 'eel-later', conditions: [], checkNext: true, actions: [{ type: 'runLua', name: 'Owl' }] },
    { name: 'eel-never', conditions: [], actions: [] },
    { name: 'eel-done', conditions: [], actions: [] },
  ],
  [{ name: 'reeds', conditions: [], actions: [] }],
];

test('links the triggers of a script into chains and tells what they lead to', () => {
  // The copy gives a buffer of exactly the file's size, which matters because the reader's whole
  // buffer is decoded as JSON.
  const { scripts } = new QuestLogicData(new BinaryReader(encodeQuestScripts(SCRIPTS).slice().buffer));
  const summary = scripts.map(({ triggers }) =>
    triggers.map(({ name, nextTriggerName, fallbackOf, actionCount }) => [
      name,
      nextTriggerName,
      fallbackOf,
      actionCount,
    ]),
  );
  // The next name is given even where the chain ends, as `eel-never` shows, but never across
  // scripts. Each fallback names the first trigger of its chain, not the one before it.
  expect(summary).toEqual([
    [
      ['eel-offer', 'eel-later', undefined, 2],
      ['eel-later', 'eel-never', 'eel-offer', 1],
      ['eel-never', 'eel-done', 'eel-offer', 0],
      ['eel-done', undefined, undefined, 0],
    ],
    [['reeds', undefined, undefined, 0]],
  ]);
  const [first, second] = scripts[0].triggers;
  expect(first).toMatchObject({
    conditions: SCRIPTS[0][0].conditions,
    addsQuestID: 7,
    setsSwitches: [{ id: 3, value: 1 }],
  });
  expect(second.runLua).toBe('Owl');
});

test('damage ends in an error or in scripts', () => {
  checkDamagedFiles<QuestLogicData>({
    file: encodeQuestScripts(SCRIPTS),
    load: (path, callback, errorCallback) => QuestLogicData.load(path, callback, errorCallback),
  });
});
