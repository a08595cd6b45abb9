import { QUEST_CONDITION } from '#src/constants/QUEST_CONDITION';
import { QUEST_TABLE } from '#src/loaders/columns';
import type { StoredQuestTrigger } from '#src/loaders/quests/QuestLogicData';
import { layOut } from './table';

/** Quests by their number. The string key leads to a quest's name, its story and its two objectives. */
export const LIST_QUEST = layOut(QUEST_TABLE, {
  1: { NAME: 'A Letter for the Ferry', MINUTES: 0, STRING_KEY: 'QUEST1' },
});

export const QUEST_NAMES = [
  {
    key: 'QUEST1',
    text: 'A Letter for the Ferry',
    comment: 'Elder Ondra has written to the other shore, and her knees are not what they were.',
    quest1: 'Bring the letter to Marin at the landing.',
    quest2: '',
  },
];

const LETTER_DELIVERED = 1;

/** Scripts by the path of their file. */
export const QUEST_SCRIPTS: Readonly<Record<string, StoredQuestTrigger[][]>> = {
  '3DDATA/QUESTDATA/WILLOWMERE/LETTER.QSD': [
    [
      {
        name: 'letter-take',
        conditions: [
          { type: QUEST_CONDITION.AT_NPC, npcNo: 1001 },
          { type: QUEST_CONDITION.SWITCH_IS, id: LETTER_DELIVERED, op: 0 },
        ],
        actions: [{ type: 'addQuest', questID: 1 }],
      },
      {
        name: 'letter-deliver',
        conditions: [
          { type: QUEST_CONDITION.HAS_QUEST, questID: 1 },
          { type: QUEST_CONDITION.AT_NPC, npcNo: 1002 },
        ],
        actions: [{ type: 'setSwitch', id: LETTER_DELIVERED, value: 1 }],
      },
    ],
  ],
};

/** The scripts to load; one with anything in its second column is left out. */
export const LIST_QUESTDATA = Object.keys(QUEST_SCRIPTS).map((path) => [path, '']);
