import { EVENT_TABLE } from '#src/loaders/columns';
import { layOut } from '../tables/table';
import { encodeTalk } from './encodeTalk';
import { heronWatcher } from './heronWatcher';
import { allOf, fails, fire, holds, lacks, passes } from './listings';
import { QUESTS } from './quests';
import { SMALL_TALK } from './SMALL_TALK';
import type { Quest, Reply, Talk } from './types';

/** All that is said, a row a text. */
export const TALK_TEXTS: (string | null)[][] = [];

/** The conversations' files by name. */
export const CONVERSATIONS = [
  ...Object.entries(SMALL_TALK).map(([name, { npcNo, talk }]) => ({
    name,
    file: encodeTalk(withQuests(talk, npcNo), TALK_TEXTS),
  })),
  { name: 'WATCHER', file: heronWatcher() },
];

/** By the number that a resident carries as `talk`, from 1. */
const EVENTS = [
  'ELDER',
  'FERRYWOMAN',
  'GROCER',
  'CHILD',
  'SMITH',
  'KEEPER',
  'WATCHER',
  'BURNER',
  'LIGHTKEEPER',
  'REGISTRAR',
];

export const LIST_EVENT = layOut(
  EVENT_TABLE,
  Object.fromEntries(EVENTS.map((NAME, index) => [index + 1, { NAME, CONVERSATION: `3Ddata\\Event\\${NAME}.CON` }])),
);

/** Business comes before small talk: what is done, what is new, and what is under way. */
function withQuests({ start, ...rest }: Talk, npcNo?: number): Talk {
  const talk: Talk = { start, ...rest };
  const done: Reply[] = [];
  const offered: Reply[] = [];
  const pending: Reply[] = [];
  for (const quest of QUESTS) {
    const { id, key, name, giver, taker = giver, offer, reminder, end } = quest;
    const [take, deliver] = [`${key}-take`, `${key}-deliver`];
    if (taker === npcNo) {
      done.push({ text: end[0], next: `${key}-end`, when: allOf(passes(deliver)), does: fire(deliver) });
      talk[`${key}-end`] = { says: end[1], replies: [...sequelOf(quest), [end[2]]] };
    }
    if (giver !== npcNo) continue;
    offered.push({ text: offer[0], next: `${key}-offer`, when: allOf(lacks(id), passes(take)) });
    talk[`${key}-offer`] = { says: offer[1], replies: [{ text: offer[2], does: fire(take) }, ['Not just now.']] };
    const isUnderWay = taker === npcNo ? allOf(holds(id), fails(deliver)) : allOf(holds(id));
    pending.push({ text: `About “${name}”...`, next: `${key}-reminder`, when: isUnderWay });
    talk[`${key}-reminder`] = { says: reminder, replies: [['I am on my way.']] };
  }
  talk.start = { says: start.says, replies: [...done, ...offered, ...pending, ...start.replies] };
  return talk;
}

/** The tale goes straight on. It has no condition, for the client hasn't heard yet that the part before is done. */
function sequelOf({ part, giver, taker = giver }: Quest): Reply[] {
  const next = QUESTS.find((each) => part !== undefined && each.part === part + 1 && each.giver === taker);
  return next ? [{ text: next.offer[0], next: `${next.key}-offer` }] : [];
}
