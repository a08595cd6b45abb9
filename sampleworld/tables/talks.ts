import { EVENT_TABLE } from '#src/loaders/columns';
import { type ConMenu, type ConMessage, MESSAGE_TYPE } from '#src/loaders/quests/NpcConData';
import { EMPTY_SCRIPT } from '../formats/EMPTY_SCRIPT';
import { encodeConversation } from '../formats/encodeConversation';
import { layOut } from './table';

/** What somebody says, and the replies, each with the name of what is said next. One without ends the talk. */
interface Speech {
  says: string;
  replies: [text: string, next?: string][];
}

/** Talks by the name of their file; each begins with the speech called `start`. */
const TALKS: Readonly<Record<string, Record<string, Speech>>> = {
  ELDER: {
    start: {
      says: 'Ah, a new face. Sit, if the bench will have you. Willowmere is small, but the lake is not.',
      replies: [['What is out there?', 'lake'], ['Who should I meet?', 'people'], ['I will look around.']],
    },
    lake: {
      says: 'Reeds, herons, and the old abbey. Its cellars drowned before I was born. Some nights there is light in them.',
      replies: [['Light?', 'light'], ['I see. Thank you.']],
    },
    light: {
      says: 'Moths, my grandson says. Moths do not ring bells, say I.',
      replies: [['Let us talk about something else.', 'start'], ['Good night, Elder.']],
    },
    people: {
      says: 'Bram mends what you break. Piet sells what you forget. And Marin at the landing knows everything first.',
      replies: [['Thank you, Elder.']],
    },
  },
  FERRYWOMAN: {
    start: {
      says: 'No crossing today. The wind has opinions.',
      replies: [['When will it turn?', 'wind'], ['Then I will walk.']],
    },
    wind: { says: 'When it is done being right. Help yourself to tea.', replies: [['Thank you, Marin.']] },
  },
  GROCER: {
    start: {
      says: 'Flasks, tea, smoked eel! The eel looks at you? That is how you know it is fresh.',
      replies: [['I will think about the eel.']],
    },
  },
  CHILD: {
    start: {
      says: 'Shh! You are scaring them.',
      replies: [['Whom?', 'fish'], ['(Tiptoe away.)']],
    },
    fish: { says: 'The fish. And now also me. You are very tall.', replies: [['Sorry.']] },
  },
  SMITH: {
    start: {
      says: 'If it is bent, leave it here. If it is broken, leave it here and apologise to it.',
      replies: [['I will be careful.']],
    },
  },
  KEEPER: {
    start: {
      says: 'Every chest has its name on it, dear. Do not ask whose is the one that hums.',
      replies: [['I was about to.'], ['Of course not.']],
    },
  },
};

/** Talks by the event number that an NPC carries. */
export const LIST_EVENT = layOut(
  EVENT_TABLE,
  Object.fromEntries(
    Object.keys(TALKS).map((NAME, index) => [index + 1, { NAME, CONVERSATION: `3Ddata\\Event\\${NAME}.CON` }]),
  ),
);

/** All that is said, a row a text; the third column is the language that the client shows. */
export const TALK_TEXTS: (string | null)[][] = [];

/** The conversations' files by name. */
export const CONVERSATIONS = Object.entries(TALKS).map(([name, talk]) => ({ name, file: encodeTalk(talk) }));

/** Each speech takes two menus: what is said, and the replies to it. */
function encodeTalk(talk: Record<string, Speech>): Uint8Array {
  const order = Object.keys(talk);
  const menus = Object.values(talk).flatMap(({ says, replies }, index): ConMenu[] => [
    { messages: [message(MESSAGE_TYPE.SHOW_MESSAGE, says, 2 * index + 1)] },
    {
      messages: replies.map(([text, next]) => {
        if (next === undefined) return message(MESSAGE_TYPE.CLOSE, text, -1);
        return message(MESSAGE_TYPE.PLAYER_SELECT, text, 2 * order.indexOf(next));
      }),
    },
  ]);
  const eventFunctions = new Array<null>(16).fill(null);
  return encodeConversation({ eventFunctions, initialMessages: [], menus, scriptBinary: EMPTY_SCRIPT });
}

function message(type: number, text: string, value: number): ConMessage {
  const stringId = TALK_TEXTS.push([null, null, text]) - 1;
  return { id: stringId, type, value, condition: '', action: '', stringId };
}
