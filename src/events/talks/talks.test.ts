/*
 * Plays both kinds of conversation in a small world with a stubbed chat window, and compares what
 * the player sees, what is said in the chat and what is sent to the server. `village` has to run
 * first, since the talks reach the window, the player and the triggers through globals. `talkOf`
 * builds a talk of the newer kind from menus and a few assembled functions; `play` builds one of
 * the older kind from instructions and also runs it up to its first reply.
 */
import { describe, expect, test, vi } from 'vitest';
import { assembleScript } from '#sampleworld/formats/quests/assembleScript';
import { ITEMLOC } from '../../constants/items';
import { CONDITIONS } from '../../constants/questCodes';
import { CXEINSTYPE as DO } from '../../loaders/quests/chatCodes';
import type { Instruction, NpcChatData } from '../../loaders/quests/NpcChatData';
import { type ConMessage, MESSAGE_TYPE, type NpcConData } from '../../loaders/quests/NpcConData';
import type { LangTable } from '../../loaders/tables/LangTable';
import type { PlacedItem } from '../../net/packets/values/slotUpdates';
import { LuaSource } from '../../platform/lua/LuaSource';
import { Int64 } from '../../types/Int64';
import type { LuaValue } from '../lua/Lua4VM';
import { tableOf, trigger, withScripts } from '../testing/withScripts';
import { Conversation } from './Conversation';
import { NOTHING_TO_SAY, NpcConversation } from './NpcConversation';
import { talkServices } from './talkServices';
import type { Talk } from './types';

const NPC = { name: 'Ada', charIdx: 5, serverObjectIdx: 77 };
/**
 * The client finds `offer` passing and `shut` failing, so a test can tell a trigger that was
 * checked first from one that was simply sent.
 */
const TRIGGERS = [
  trigger('offer', [{ type: CONDITIONS.NPC_VAR, npcNo: 5 }], { actions: [{ type: 'addQuest', questID: 7 }] }),
  trigger('shut', [{ type: CONDITIONS.CLAN_SKILL, op: 1 }]),
];

/** `seen` tells what the player would see, in its order. */
function village(held: number[] = []) {
  const world = withScripts(TRIGGERS, held, {
    list_quest: tableOf(new Array(8).fill(['', '', '', '', 'KEY'])),
    quest_names: { getByKey: () => ({ text: 'Eels' }) },
    skill_data: { getData: (row: number) => (row === 203 ? ['', '201'] : null) },
  });
  const seen: string[] = [];
  const show = ({ message, options }: Talk) => seen.push([message, ...options.values()].join('|'));
  vi.stubGlobal('ui', {
    setServiceNpc() {},
    npcChatDialog(talk: Talk) {
      show(talk);
      return talk.on('changed', () => show(talk)).on('closed', () => seen.push('closed'));
    },
  });
  return { ...world, seen };
}

/**
 * One list for the texts of all talks. The id of a text is its place there, one less than the
 * length that `push` returns; a null text has -1, for which `getString` finds null.
 */
const texts: string[] = [];
const message = (type: number, text: string | null, value: number, rest: Partial<ConMessage>): ConMessage => ({
  id: 0,
  type,
  value,
  condition: '',
  action: '',
  ...rest,
  stringId: text === null ? -1 : texts.push(text) - 1,
});
/**
 * `value` is the menu to go to next, counted from 0. With -1 there is none, and picking such a
 * reply ends the talk.
 */
const says = (text: string | null, value = -1, rest = {}) => message(MESSAGE_TYPE.SHOW_MESSAGE, text, value, rest);
const reply = (text: string, value = -1, rest = {}) => message(MESSAGE_TYPE.PLAYER_SELECT, text, value, rest);

/**
 * As conditions, `no` and `minus` fail, since neither 0.9 nor -1 is enough, and `two` passes
 * although it returns a string. `broken` fails when it is run; `endless` and `flood` never return
 * by themselves.
 */
const FUNCTIONS = {
  no: 'PUSHNUM 0.9; RETURN 1',
  minus: 'PUSHINT -1; RETURN 1',
  two: 'PUSHSTRING 2; RETURN 1',
  broken: '23',
  endless: 'again:; JMP again',
  flood: 'again:; GETGLOBAL QF_doQuestTrigger; PUSHSTRING shut; CALL 1 0; JMP again',
  bank: 'GETGLOBAL GF_openBank; CALL 1 0',
};

function talkOf(menus: ConMessage[][], gate = '') {
  const con: NpcConData = {
    eventFunctions: [],
    initialMessages: [says('', 0, { condition: gate })],
    menus: menus.map((messages) => ({ messages })),
    scriptBinary: assembleScript(FUNCTIONS),
  };
  return new NpcConversation(NPC, con, { getString: (row) => texts[row] ?? null } as LangTable);
}

describe('a conversation', () => {
  test.each([
    ['two', true],
    ['minus', false],
    ['no', false],
    ['unknown', false],
  ])('behind the gate %s opens: %s', (gate, opens) => {
    const { seen, said } = village();
    talkOf([[says('Hello')]], gate).start();
    expect([seen, said]).toEqual(opens ? [['Hello'], []] : [[], [NOTHING_TO_SAY]]);
  });

  test('gathers the replies of all branches that pass, and keeps its speech until there is another', () => {
    const { seen } = village();
    // A and C are barred, so B speaks. The last message has no text and leaves B's in place, but
    // its way to menu 1 is still walked and brings the reply `a`.
    const talk = talkOf([
      [says('A', 1, { condition: 'minus' }), says('B', 2), says('C', 1, { condition: 'broken' }), says(null, 1)],
      [reply('a', 2)],
      [reply('hidden', 0, { condition: 'no' }), reply('<NAME>{BR}{b}<LEVEL>{/b} {fc=3}<ELSE>{/fc} <REVIVE_ZONE>')],
    ]);
    talk.start();
    // No reply has the id 3, so that pick changes nothing. The first 1 picks `a`, which leads to
    // menu 2; the second picks the one reply left there, which closes the talk.
    for (const id of [3, 1, 1]) talk.pickOption(id);
    const last = 'Torv\n1 <ELSE> <REVIVE_ZONE>';
    expect(seen).toEqual([`B|a|${last}`, `B|${last}`, 'closed']);
  });

  test('is walked 65 menus deep', () => {
    const { seen } = village();
    // Each speech replaces the one before it. The walk takes in menus 0 to 64, which makes 65, so
    // `64` remains and the last five are not reached.
    talkOf(Array.from({ length: 70 }, (_, depth) => [says(`${depth}`, depth + 1)])).start();
    expect(seen).toEqual(['64']);
  });

  test.each([
    ['leads back to itself twice', [says('', 1), says('', 1)]],
    ['does so between endless conditions', [says('', 1, { condition: 'endless' }), says('', 1), says('', 1)]],
  ])('ends at a menu that %s', (_, ring) => {
    const { seen } = village();
    // Menu 1 leads to itself in two ways, so the paths double with each step. A limit on depth
    // alone would still leave far too many of them to walk.
    const talk = talkOf([[reply('Go', 1)], ring]);
    talk.start();
    talk.pickOption(1);
    expect(seen).toEqual(['|Go', 'closed']);
  });

  test.each([
    ['an action that never ends', { action: 'endless' }, {}],
    ['an action that fails', { action: 'broken' }, {}],
    ['conditions that never end', { action: 'bank' }, { condition: 'endless' }],
  ])('ends with one line of log, and opens nothing, after %s', (_, act, ask) => {
    const { seen, warnings } = village();
    talkServices.set('GF_openBank', () => seen.push('bank'));
    const talk = talkOf([[reply('Go', 1, act)], [says('Done'), reply('a', -1, ask), reply('b', -1, ask)]]);
    talk.start();
    talk.pickOption(1);
    // In the third case `bank` has already asked for its service; a talk that ends by a failure
    // has to drop it.
    expect([seen, warnings.mock.calls.length]).toEqual([['|Go', 'closed'], 1]);
  });

  test('that sends in a loop is stopped before it floods the server, and the next one may send again', async () => {
    const { seen, requests } = village();
    // The requests add up over both rounds: 32 from the first talk, then 32 more. The awaited
    // promise lets waiting microtasks run in between, so that the talks aren't one unbroken run of
    // code.
    for (const sent of [32, 64]) {
      const talk = talkOf([[reply('Go', 0, { action: 'flood' })]]);
      talk.start();
      talk.pickOption(1);
      expect([seen.at(-1), requests('questRequest').length]).toEqual(['closed', sent]);
      await Promise.resolve();
    }
  });

  test.each([
    ['end', ['closed', 'bank']],
    ['abandon', ['closed']],
  ] as const)('opens a service after its %s: %j', (how, after) => {
    const { seen } = village();
    talkServices.set('GF_openBank', () => seen.push('bank'));
    const talk = talkOf([[reply('Go', 0, { action: 'bank' })]]);
    talk.start();
    talk.pickOption(1);
    talk[how]();
    expect(seen.slice(2)).toEqual(after);
  });

  test.each([
    [367, ['1h 1m']],
    [361, ['1h 0m']],
    [7, ['1m']],
    [1, []],
  ])('tells how long a timed quest has to go: %i tens of seconds, ten seconds ago', (expiryTime, times) => {
    const { log, said } = village([7]);
    // The time counts from when it was read, in tens of seconds: 367 is 3670 seconds, less the 10
    // that have passed 3660, thus 1h 1m. From 1 nothing remains, so nothing is said.
    Object.assign(log.quests![0], { expiryTime, expiryReadAt: Date.now() - 10_000 });
    talkOf([[says('Hello')]]).start();
    expect(said).toEqual(
      times.map((time) => `You still have Eels. You can turn it in ${time} from now, then take it again.`),
    );
  });

  test.each<[string, LuaValue[], number]>([
    ['GF_getVariable', [13], 1],
    ['GF_getVariable', [14], -1],
    ['GF_Random', [5], 4],
    ['GF_Random', [3, 6], 6],
    ['GF_checkUserMoney', [{}, 2 ** 32], 1],
    ['GF_checkUserMoney', [2 ** 32 + 1], 0],
    ['GF_checkNumOfInvItem', [{}, 12001], 4],
    ['GF_getIDXOfInvItem', [12001], 9],
    ['GF_getIDXOfInvItem', [], -1],
    ['QF_getSkillLevel', [201], 3],
    ['QF_findQuest', [7], 1],
    ['QF_getEventOwner', [{ npc: NPC }], 77],
    ['QF_getNpcQuestZeroVal', [1], 0],
  ])('answers %s(%j) with %i', (name, args, result) => {
    const { player } = village([3, 7]);
    vi.spyOn(Math, 'random').mockReturnValue(0.99);
    // The high half is 1 and the low half 0, which makes 2 ** 32: just enough for the first amount
    // asked about, and one short of the second.
    player.inventory.money = new Int64(0, 1);
    player.inventory.items = [
      { itemType: 12, itemNo: 1, quantity: 4, location: ITEMLOC.INVENTORY, slotNo: 9 } as PlacedItem,
    ];
    player.skills.skills = [{ slot: 0, skillIdx: 203, expireSec: 0 }];
    expect(talkOf([])._host.get(name)!(...args)).toEqual([result]);
  });
});

const FULL = [1, 2, 3, 4, 5, 6, 8, 9, 10, 11];

// The last two columns are the requests sent and the lines said. Without `auto` even the failing
// `shut` is sent; with it the client's check has to pass. A full log stops `offer` either way, but
// the player is told only without `auto`. If 7 is among the ten quests, `offer` needs no free slot
// and is sent.
test.each([
  ['shut', false, [], 1, 0],
  ['shut', true, [], 0, 0],
  ['offer', false, FULL, 0, 1],
  ['offer', true, FULL, 0, 0],
  ['offer', true, FULL.slice(1), 1, 0],
  ['offer', false, FULL.with(0, 7), 1, 0],
])('trigger %s, fired by the client: %s, holding %j', (name, auto, held, sent, lines) => {
  const { requests, said } = village(held);
  expect(QF.doQuestTrigger(name, auto)).toEqual([sent]);
  expect([requests('questRequest').length, said.length]).toEqual([sent, lines]);
});

describe('a conversation of the older kind', () => {
  // These take the places 0 to 2, and the last one waits for a reply. What a test adds therefore
  // starts at 3, from where its jump targets are counted.
  const page = [
    { type: DO.SETMESSAGE, stringId: 0 },
    { type: DO.SETOPTION, optionId: 2, stringId: 1 },
    { type: DO.OPTCONDITION },
  ];

  function play(instructions: Partial<Instruction>[], luaData = '') {
    const strings = new Map([
      [
        'en',
        new Map([
          [0, '<NAME><LEVEL>{br}'],
          [1, 'Yes'],
        ]),
      ],
    ]);
    const talk = new Conversation(NPC, { instructions, strings, luaData } as NpcChatData, 'en', LuaSource);
    talk.start();
    talk.pickOption(2);
  }

  test('branches on replies, functions and triggers', () => {
    const { seen, requests } = village();
    vi.spyOn(console, 'error').mockReturnValue();
    // Jumps over the `CLOSE` if the last answer equals `condValue`. So `offer` is sent only after
    // the answers 2, 77 and 0, in that order.
    const skipClose = (condValue: number, at: number) => [
      { type: DO.JUMPIF, condValue, jumpTarget: at + 2 },
      { type: DO.CLOSE },
    ];
    // In Lua every number is true, even 0, so `owner` can return 77 only if `GF_Random` gives nil
    // or false to scripts of this kind.
    play(
      [
        ...page,
        ...skipClose(2, 3),
        { type: DO.LUACONDITION, luaFuncName: 'owner' },
        ...skipClose(77, 6),
        { type: DO.QSDCONDITION, qsdTriggerName: 'shut' },
        ...skipClose(0, 9),
        { type: 99 },
        { type: DO.QSDACTION, qsdTriggerName: 'offer' },
        { type: DO.CLOSE },
      ],
      'function owner(talk) return GF_Random(5) or QF_getEventOwner(talk) end',
    );
    expect(seen).toEqual(['Torv1{br}|Yes', 'closed']);
    expect(requests('questRequest')).toEqual([[3, 0, 0, 'offer', false]]);
  });

  test.each<[string, ...Partial<Instruction>[]]>([
    ['runs past its end'],
    ['jumps in a circle', { type: DO.JUMP, jumpTarget: 3 }],
    ['asks in a circle', { type: DO.QSDCONDITION, qsdTriggerName: 'shut' }, { type: DO.JUMP, jumpTarget: 3 }],
    ['sends in a circle', { type: DO.LUAACTION, luaFuncName: 'flood' }, { type: DO.CLOSE }],
    ['calls a missing function', { type: DO.LUAACTION, luaFuncName: 'missing' }],
  ])('ends with one line of log if it %s', (_, ...rest) => {
    const { seen, warnings } = village();
    play([...page, ...rest], 'function flood() for i = 1, 99 do QF_doQuestTrigger("shut") end end');
    expect([seen.at(-1), warnings.mock.calls.length]).toEqual(['closed', 1]);
  });

  test('has all 94 names of the host', () => {
    const names: string[] = [];
    luaFunctions.init({ setGlobal: (name) => names.push(name) });
    // The set has to be as large as the list, or one name would be registered twice.
    expect([names.length, new Set(names).size]).toEqual([94, 94]);
  });
});
