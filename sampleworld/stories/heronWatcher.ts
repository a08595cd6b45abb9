/*
 * Builds a conversation as one flat list of instructions with a table of texts and a Lua source.
 * The steps are written in named blocks, and each text gets its number while its step is being
 * made. The blocks are then joined in the order in which they are written, and the names in jumps
 * become positions in the joined list.
 */
import { CXEINSTYPE } from '#src/loaders/quests/chatCodes';
import { encodeChat } from '../formats/quests/encodeChat';
import { QUESTS } from './quests';
import { WHO } from './types';

const { CLOSE, JUMPIF, SETMESSAGE, SETOPTION, CLEAROPTIONS, OPTCONDITION, LUACONDITION, QSDCONDITION, QSDACTION } =
  CXEINSTYPE;

const LUA = `
function isSeasoned()
  if GF_getVariable(13) >= 5 then return 1 end
  return 0
end
`;

type Step = Parameters<typeof encodeChat>[0]['instructions'][number] & { to?: string };

/** Osk's talk is of the older kind: a small program, with the source of its functions. */
export function heronWatcher(): Uint8Array {
  const { key, end } = QUESTS.find(({ taker }) => taker === WHO.OSK)!;
  const texts = new Map<number, string>();
  // The key is the size before the insertion and the result is the size after it less one, so both
  // are the same number: the first text is 0.
  const stringId = (text: string) => texts.set(texts.size, text).size - 1;
  const say = (text: string): Step[] => [{ type: CLEAROPTIONS }, { type: SETMESSAGE, stringId: stringId(text) }];
  const option = (optionId: number, text: string): Step => ({ type: SETOPTION, optionId, stringId: stringId(text) });
  const on = (condValue: number, to: string): Step => ({ type: JUMPIF, condValue, to });
  const last: Step[] = [{ type: OPTCONDITION }, { type: CLOSE }];

  // The order of the blocks matters, for a block without a jump taken or a `CLOSE` runs on into
  // the next: `start` into `listen`, and `listen` into `boast` when `isSeasoned` gives 0.
  const program: Record<string, Step[]> = {
    start: [
      ...say('Two hundred and six, two hundred and... oh, <NAME>. One, two, three.'),
      option(2, 'How many herons are there?'),
      { type: QSDCONDITION, qsdTriggerName: `${key}-deliver` },
      on(0, 'listen'),
      option(1, end[0]),
    ],
    listen: [
      { type: OPTCONDITION },
      on(1, 'supper'),
      { type: LUACONDITION, luaFuncName: 'isSeasoned' },
      on(1, 'truth'),
    ],
    boast: [...say('Hundreds! More each time I count.'), ...last],
    truth: [...say('You have been about, so I will be frank. There may be four, and they keep moving.'), ...last],
    supper: [{ type: QSDACTION, qsdTriggerName: `${key}-deliver` }, ...say(end[1]), option(1, end[2]), ...last],
  };
  const steps = Object.values(program).flat();
  // A block's position is found by the identity of its first step. `start` has six steps and
  // `listen` four, so `listen` is 6 and `boast` 10. The steps of `last` are shared between blocks,
  // so a block that began with them would resolve to their first use.
  const instructions = steps.map(({ to, ...step }) =>
    to ? { ...step, jumpTarget: steps.indexOf(program[to][0]) } : step,
  );
  return encodeChat({ instructions, strings: new Map([['en', texts]]), luaData: LUA });
}
