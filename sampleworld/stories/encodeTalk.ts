import { type ConMenu, type ConMessage, MESSAGE_TYPE } from '#src/loaders/quests/NpcConData';
import { assembleScript } from '../formats/quests/assembleScript';
import { encodeConversation } from '../formats/quests/encodeConversation';
import type { Reply, Talk } from './types';

const EVENT_FUNCTIONS = 16;

/** A talk's file. Its words are added to `texts`, a row each; the third column is the language that the client shows. */
export function encodeTalk(talk: Talk, texts: (string | null)[][]): Uint8Array {
  const functions: Record<string, string> = {};
  const define = (name: string, listing?: string) => {
    if (listing) functions[name] = listing;
    return listing ? name : '';
  };
  const message = (type: number, value: number, { text, when, does }: Reply): ConMessage => {
    const id = texts.push([null, null, text]) - 1;
    return { id, type, value, condition: define(`when${id}`, when), action: define(`does${id}`, does), stringId: id };
  };

  // Each speech takes two menus: what is said, and the replies to it.
  const order = Object.keys(talk);
  const menus = Object.values(talk).flatMap(({ says, replies }, index): ConMenu[] => [
    { messages: [message(MESSAGE_TYPE.SHOW_MESSAGE, 2 * index + 1, { text: says })] },
    {
      messages: replies.map((each) => {
        const reply = Array.isArray(each) ? { text: each[0], next: each[1] } : each;
        if (reply.next === undefined) return message(MESSAGE_TYPE.CLOSE, -1, reply);
        return message(MESSAGE_TYPE.PLAYER_SELECT, 2 * order.indexOf(reply.next), reply);
      }),
    },
  ]);
  const eventFunctions = new Array<null>(EVENT_FUNCTIONS).fill(null);
  return encodeConversation({ eventFunctions, initialMessages: [], menus, scriptBinary: assembleScript(functions) });
}
