/*
 * Checks the zone client in both directions without a network: calls on the client are compared
 * with the packets they send, and packets fed to it are compared with the named events it emits.
 * Sent packets appear as arrays holding the command number first and the payload bytes after it.
 * One client serves all the tests, so a test that holds actions, replaces the timers or leaves
 * quest requests open has to put that right before it ends. The small byte helpers spell out
 * payloads by hand, while the packet kinds' own builders are used where the layout is not the
 * point.
 */
import * as THREE from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import { ITEMTYPE } from '../constants/items';
import * as codes from '../constants/serverCodes';
import { Int64 } from '../types/Int64';
import { StrToHashKey } from '../util/StrToHashKey';
import * as character from './packets/game/character/character';
import { stance } from './packets/game/character/conduct';
import { resetDone } from './packets/game/character/training';
import * as quests from './packets/game/quests';
import * as objects from './packets/game/zone/objects';
import { IS_ALIVE, playerSpawn, VISIBILITY } from './packets/game/zone/playerSpawn';
import { makeMoney } from './packets/values/foundItem';
import { NETOBJCMD } from './packets/values/objectCodes';
import type { TorvPacket } from './TorvPacket';
import { raw, u16, u32 } from './testing/bytes';
import { offlineClient } from './testing/offlineClient';

const { client, hear, asked } = offlineClient();
const warn = vi.spyOn(console, 'warn').mockReturnValue();
vi.spyOn(console, 'log').mockReturnValue();

// Forgets the recorded calls but keeps the silent replacement, so a warning from one test cannot
// fail the next one that expects none.
beforeEach(() => warn.mockClear());

const f32 = (value: number) => [...new Uint8Array(new Float32Array([value]).buffer)];
const text = (value: string) => [...Buffer.from(value), 0];
const zeros = (length: number): number[] => new Array(length).fill(0);
/**
 * Packets carry positions a hundredfold: at(1, 2) gives the floats 100 and 200, eight bytes in
 * all.
 */
const at = (x: number, y: number) => [...f32(x * 100), ...f32(y * 100)];

type Ask = Parameters<typeof asked>[0];

// The heights show two rules: 1.239 goes out as 123, cut off rather than rounded to 124, and 900
// would be 90000, so it stops at 32767, the bytes 0xff 0x7f. Numbers go low byte first, as 0x1234
// shows. In the last row the trigger's hash takes the place of the quest id, so the 9 is not sent.
test.each<[string, Ask, number[][]]>([
  ['a walk', (c) => c.moveTo(52, 61.5, 1.239), [[0x79a, ...u16(0), ...at(52, 61.5), ...u16(123)]]],
  ['a walk to somebody on a high peak', (c) => c.moveTo(1, 2, 900, 7), [[0x79a, 7, 0, ...at(1, 2), 0xff, 0x7f]]],
  ['a halt', (c) => c.stopChar(1, 2), [[0x771, ...at(1, 2)]]],
  ['an item on the ground', (c) => c.pickupItem(0x1234), [[0x7a7, 0x34, 0x12]]],
  ['a fight', (c) => c.attackObj(300), [[0x798, ...u16(300)]]],
  ['a point of strength', (c) => c.addStatPoint(0), [[0x7a9, 0]]],
  ['the next level of a skill', (c) => c.levelUpSkill(340, 202), [[0x7b1, ...u16(340, 202)]]],
  ['a line of chat', (c) => c.chatSay('Hi'), [[0x783, ...text('Hi')]]],
  ['an abandoned quest', (c) => c.questRequest(codes.TYPE_QUEST_REQ_DEL, 2, 9), [[0x730, 2, 2, ...u32(9)]]],
  ['a trigger by its name', (c) => c.questRequest(3, 0, 9, 'abc'), [[0x730, 3, 0, ...u32(0xd7a7e12a)]]],
])('sends %s', (_name, ask, packets) => {
  // No game data is loaded here, so every row has to yield its packet without it.
  vi.stubGlobal('GDM', { getIfLoaded: () => null });
  expect(asked(ask)).toEqual(packets);
});

test('while the zone changes, nothing is sent that names a place', () => {
  const walks: Ask = (c) => {
    c.moveTo(1, 2, 3);
    c.stopChar(1, 2);
    c.pickupItem(4);
  };
  client.holdActions(true);
  expect(asked(walks)).toEqual([]);
  client.holdActions(false);
  // Three calls give three packets again once the hold is lifted. Lifting it also matters to the
  // later tests, which share this client.
  expect(asked(walks)).toHaveLength(3);
});

// A command is put in lower case, its runs of spaces shrink to one and the trailing ones go. The
// selected object's index is added only if the command has no number yet: 12 stays although 57 is
// selected. An index of 0 counts as no selection, so nothing is added.
test.each([
  ['/BossHunt   RAGE  ', 57, '/bosshunt rage 57'],
  ['/bosshunt rage 12', 57, '/bosshunt rage 12'],
  ['/bosshunt rage', 0, '/bosshunt rage'],
])('the command "%s" with %i selected goes out as "%s"', (typed, serverObjectIdx, sent) => {
  vi.stubGlobal('MC', { target: { serverObjectIdx } });
  expect(asked((c) => c.chatSay(typed))).toEqual([[0x783, ...text(sent)]]);
});

/** What a bare packet of each kind begins with. */
const sighted = [...u16(9), ...at(1, 2), ...at(3, 4), ...u16(NETOBJCMD.MOVE, 0)];
/**
 * The defaults give 40 health, team 100 and kind 5. Whatever is passed as more lands behind the
 * fixed part, where the server may also send nothing, so a bare mob() checks the values used for
 * absent fields.
 */
const mob = (...more: number[]) => raw(objects.mobSpawn, ...sighted, 0, ...u32(40, 100, 0), ...u16(5, 0), ...more);
/**
 * The meaning of the trailing bytes depends on charIdx: for CLAN_FIELD_KEEPER the first is the
 * mode, while for others two bytes form an event status, so u16(6) is read as [6].
 */
const npc = (charIdx: number, ...more: number[]) =>
  raw(objects.npcSpawn, ...sighted, 0, ...u16(9, 9, 0), ...u32(0), ...u16(0, charIdx, 3), ...f32(90), ...more);

/**
 * The given fields are spread last, so a row can override the defaults, as the dead player does
 * with alive: 0.
 */
const player = (fields: object) =>
  playerSpawn.build({ alive: IS_ALIVE, name: 'Ann', position: new THREE.Vector2(1, 2), ...fields });
const CLAN = { clanId: 5, clanBack: 1, clanLogo: 2, clanGrade: 3, clanName: 'Otters' };
/** Health and haste, and a bit without a value. */
const BUFFS = new Int64(0x10 | 0x100 | 0x2);
const ARROWS = { itemType: ITEMTYPE.NATURAL, itemNo: 11, quantity: 250 };
/**
 * Without a second argument pickedQuantity stays undefined, which stands for a server that does
 * not send it. The slot's quantity is separate: 250 arrows with 3 of them just picked up.
 */
const pickUp = (item: object, pickedQuantity?: number) =>
  objects.pickUpReply.build({ objectIdx: 3, result: 0, slotNo: 12, item: item as never, pickedQuantity });
/**
 * Fills the packet with the words 1, 2, 3 and so on, so each expected value is also the field's
 * position. Eight bytes give 1 to 4, and a reader that slips by one word shows up as a wrong
 * number.
 */
const status = (bytes: number) =>
  raw(character.hpmpInfo, ...u16(...Array.from({ length: bytes / 2 }, (_, i) => i + 1)));
const MAXIMA = { curHp: 1, curMp: 2, maxHp: 3, maxMp: 4 };
/**
 * Eleven figures of two bytes each, exactly what status(22) holds.
 */
const COMBAT = { ...MAXIMA, atk: 5, def: 6, mdef: 7, acc: 8, dodge: 9, crit: 10, aspd: 11 };

// Many rows differ only in packet length or in a flag, because the reader decides from these which
// fields exist. Some values sit at an edge: health of -17 must stay signed, map 70000 does not fit
// in 16 bits, and a destination of 2e6 is replaced by the monster's own position. A six-byte
// status reports only its first two words.
test.each<[string, TorvPacket, [string, unknown][]]>([
  ['an old status', status(4), [['char_hpmp_info', { curHp: 1, curMp: 2 }]]],
  ["a healer's status, stamina and all", status(6), [['char_hpmp_info', { curHp: 1, curMp: 2 }]]],
  ['maxima', status(8), [['char_hpmp_info', MAXIMA]]],
  ['figures without a summon gauge', status(22), [['char_hpmp_info', COMBAT]]],
  [
    'every figure',
    status(42),
    [['char_hpmp_info', expect.objectContaining({ ...COMBAT, summonGaugeMax: 13, craftQuality: 18, blockRate: 21 })]],
  ],
  [
    'the dead, whose health is below zero',
    character.hpUpdate.build({ objectIdx: 4, hp: -17 }),
    [['set_hp', { objectIdx: 4, hp: -17 }]],
  ],
  [
    'a rush on three maps',
    character.dailyEvents.build({ expRushMapIds: [1, 2, 70_000], expRushExpBonus: 100 }),
    [['event_state', expect.objectContaining({ expRushMapIds: [1, 2, 70_000], expRushExpBonus: 100 })]],
  ],

  [
    'a plain monster',
    mob(),
    [['spawn_mob', expect.objectContaining({ hp: 40, teamNo: 100, charIdx: 5, isBoss: false, bossRage: false })]],
  ],
  [
    'a strong monster of a clan event',
    mob(2, ...u32(9000)),
    [['spawn_mob', expect.objectContaining({ isBoss: false, bossMaxHp: 9000, clanWarName: '' })]],
  ],
  [
    'a boss that is already raging',
    mob(1, ...u32(9000), 0, 1, ...u16(150)),
    [['spawn_mob', expect.objectContaining({ isBoss: true, bossRage: true, bossRageSpeedPct: 150, clanWarOwner: 0 })]],
  ],
  [
    'a war crystal',
    mob(0, 1, ...u32(7, 5000), ...text('Heart')),
    [['spawn_mob', expect.objectContaining({ clanWarOwner: 7, clanWarMaxHp: 5000, clanWarName: 'Heart' })]],
  ],
  [
    'a summon whose destination means nothing',
    objects.mobSpawn.build({ isSummon: true, position: new THREE.Vector2(1, 2), posTo: new THREE.Vector2(2e6, 0) }),
    [['spawn_mob', expect.objectContaining({ isSummon: true, posTo: new THREE.Vector2(1, 2), summonOwnerIdx: 0 })]],
  ],
  [
    'the keeper of a clan field',
    npc(objects.CLAN_FIELD_KEEPER, 1, 0),
    [['spawn_npc', expect.objectContaining({ cfMode: 1, eventStatuses: [] })]],
  ],
  ['a villager with a secret', npc(1001, ...u16(6)), [['spawn_npc', expect.objectContaining({ eventStatuses: [6] })]]],
  ['a plain villager', npc(1001), [['spawn_npc', expect.objectContaining({ eventStatuses: [], modelDir: 90 })]]],

  [
    'a living player of a clan',
    player({ statusFlags: BUFFS, ...CLAN, mp: 30, maxMp: 50, accessLevel: 300 }),
    [['spawn_char', expect.objectContaining({ ...CLAN, mp: 30, maxMp: 50, accessLevel: 300, gmHidden: false })]],
  ],
  [
    'a dead one, as an older server tells it',
    player({ alive: 0, hp: -5, statusFlags: BUFFS, ...CLAN }),
    [['spawn_char', expect.objectContaining({ ...CLAN, hp: -5, accessLevel: 0 })]],
  ],
  [
    'a stall of somebody without a clan',
    player({ visibility: VISIBILITY.KEEPS_STALL, shopType: 0x80, shopName: 'Odds' }),
    [['spawn_char', expect.objectContaining({ shopType: 0x80, shopName: 'Odds', clanName: '', attackSpeed: 100 })]],
  ],
  [
    'someone hidden',
    player({ visibility: VISIBILITY.HIDDEN }),
    [['spawn_char', expect.objectContaining({ gmHidden: true })]],
  ],

  [
    'money picked up',
    raw(objects.pickUpReply, ...u16(3), 0, 0, 0, ...u32(ITEMTYPE.MONEY, 70)),
    [['pickup_item', { objectIdx: 3, result: 0, slotNo: 0, item: makeMoney(70) }]],
  ],
  [
    'three more arrows',
    pickUp(ARROWS, 3),
    [['pickup_item', expect.objectContaining({ item: expect.objectContaining(ARROWS), pickedQuantity: 3 })]],
  ],
  ["an older server's arrows", pickUp(ARROWS), [['pickup_item', expect.not.objectContaining({ pickedQuantity: 3 })]]],
  [
    'an item that is gone',
    objects.pickUpReply.build({ objectIdx: 3, result: 1 }),
    [['pickup_item', { objectIdx: 3, result: 1 }]],
  ],
  [
    'a monster on its way',
    objects.mobMove.build({ objectIdx: 3, serverDist: 150, posTo: new THREE.Vector2(1, 2) }),
    [['obj_moveto', expect.objectContaining({ moveSpeed: 150, targetObjectIdx: 0, posTo: new THREE.Vector2(1, 2) })]],
  ],
  [
    'somebody who sits down',
    stance.build({ objectIdx: 3, moveSpeed: 425, sitting: true }),
    [
      ['obj_speed', { objectIdx: 3, moveSpeed: 425 }],
      ['obj_stance', { objectIdx: 3, sitting: true, walking: false, driving: false }],
    ],
  ],
  [
    'forgotten skills',
    resetDone.build({ kind: 1, slotFrom: 30, slotTo: 60, skillPoints: 9 }),
    [['reset_book_result', { kind: 1, slotFrom: 30, slotTo: 60, skillPoints: 9 }]],
  ],
])('hears of %s', (_name, packet, events) => {
  // The whole list is compared, so an extra event or a different order fails too. Fields that are
  // undefined count as absent.
  expect(hear(packet)).toEqual(events);
  expect(warn).not.toHaveBeenCalled();
});

test('the character comes first, then all that was read with it, then the two signs to load the zone', () => {
  // The timers must be replaced before the character is heard, since that is when the two loading
  // signs are scheduled.
  vi.useFakeTimers();
  const skills = [5, 340].map((slot) => ({ slot, skillIdx: slot + 1, expireSec: 0 }));
  const data = character.characterData.build({ name: 'Ann', zoneNo: 2, skills });
  // The first shortcut: type 3, slot 2
  data.setUint16(1218, 0x43);
  const [[name, heard], ...others] = hear(data, character.expUpdate.build({ xp: 5 }));
  expect(name).toBe('char_data');
  expect(heard).toMatchObject({ name: 'Ann', zoneNo: 2, reviveZoneNo: 2, skills, bodySize: 100 });
  expect((heard as { hotIcons: object[] }).hotIcons[0]).toEqual({ type: 3, slot: 2 });
  // Only the experience follows at once; the loading signs still wait for their timers, which is
  // why a listener added below hears both.
  expect(others.map(([event]) => event)).toEqual(['set_xp']);

  const states: number[] = [];
  client.on('preload_char', ({ state }) => void states.push(state));
  vi.advanceTimersToNextTimer();
  expect(states).toEqual([1]);
  // Each sign has a timer of its own, so the second state does not arrive along with the first.
  vi.advanceTimersToNextTimer();
  expect(states).toEqual([1, 2]);
  vi.useRealTimers();
});

test('the quest state is one record for all three events', () => {
  const empty = { id: 0, expiryTime: 0, vars: zeros(10), switches: zeros(4) };
  // The first 25 words count from 0 to 24, so a value names its place: the episode takes words 0
  // to 4, and 24 is the last word of the union.
  const bytes = [...u16(...Array.from({ length: 25 }, (_, i) => i)), ...zeros(1140), ...zeros(64), 1, 2, 3];
  // Words of an item in a slot without a quest
  bytes.splice(50 + 30, 8, ...u32(ARROWS.itemType | (11 << 5), 5));
  const events = hear(raw(quests.newQuestState, ...bytes));
  expect(events.map(([event]) => event)).toEqual(['quest_vars', 'quest_log', 'questitem_list']);
  const [state] = events.map(([, data]) => data as quests.QuestState);
  // The packet is read once and the same object goes to all three events, so a listener that
  // changes it changes it for the others.
  expect(new Set(events.map(([, data]) => data)).size).toBe(1);
  expect(state).toMatchObject({
    items: [],
    vars: { episode: [0, 1, 2, 3, 4], union: expect.arrayContaining([15, 24]) },
  });
  expect(state.quests).toHaveLength(10);
  // The time of reading comes from the clock, so only its type can be checked.
  expect(state.quests[3]).toEqual({ ...empty, expiryReadAt: expect.any(Number) });
  expect(warn).not.toHaveBeenCalled();
});

test('refusals of what the client asks by itself are marked, and only a success opens a dialog', () => {
  vi.useFakeTimers();
  vi.stubGlobal('GDM', { getIfLoaded: () => ({ luaFunctionFor: () => 'openOwl' }) });
  vi.stubGlobal('QuestScriptManager', { LUA_EVENT_DIALOGS: { openOwl: {} } });
  // Requests and replies are matched by this hash, so both sides must derive it from the same
  // name.
  const triggerHash = StrToHashKey('owl');
  const reply = (result: number) => hear(quests.questReply.build({ result, triggerHash }))[0][1];
  const ask = (auto: boolean) => asked((c) => c.questRequest(codes.TYPE_QUEST_REQ_DO_TRIGGER, 0, 0, 'owl', auto));
  const [refused, passed] = [codes.RESULT_QUEST_REPLY_TRIGGER_FAILED, codes.RESULT_QUEST_REPLY_TRIGGER_SUCCESS];

  // Automatic requests are counted, not just flagged: three of them mark three refusals, and the
  // fourth refusal is unmarked.
  for (let i = 0; i < 3; i++) ask(true);
  const marks = Array.from({ length: 4 }, () => (reply(refused) as { autoTrigger?: boolean }).autoTrigger);
  expect(marks).toEqual([true, true, true, undefined]);
  expect(reply(passed)).toMatchObject({ luaFunction: 'openOwl' });
  // The first success used up the dialog, so a repeated reply does not open it again.
  expect(reply(passed)).not.toHaveProperty('luaFunction');

  ask(true);
  // After a minute an unanswered request no longer counts, and a late success arrives without a
  // dialog.
  vi.advanceTimersByTime(60_000);
  expect(reply(passed)).toEqual({ result: passed, questSlot: 0, triggerHash });
  expect(client._autoTriggers.size + client._luaDialogTriggers.size).toBe(0);

  // A kill that may move a quest on is answered at once
  const hash = 0x89abcdef;
  // The packet is heard inside asked so that the request sent in response is caught; it carries
  // the kill's hash unchanged.
  expect(asked(() => hear(quests.questKill.build({ triggerHash: hash })))).toEqual([[0x730, 3, 0, ...u32(hash)]]);
  vi.useRealTimers();
});
