/*
 * Checks both directions of the game client's traffic without a server: which events it raises for
 * a packet, and which bytes it sends for a call. Packets come from the builders that belong to
 * each message, and are then shortened or altered to see what the client makes of incomplete or
 * false data. `hear` gives back the events as pairs of name and data, `asked` the packets sent as
 * a command followed by its bytes. One client and one silenced console serve all tests, so no case
 * may count on a fresh state.
 */
import * as THREE from 'three';
import { expect, test, vi } from 'vitest';
import { ITEMTYPE } from '../constants/items';
import * as codes from '../constants/serverCodes';
import { passwordDigest } from '../platform/passwordDigest';
import { dragonMatch } from './packets/game/arena/kingOfTheDragon';
import { tournamentState } from './packets/game/arena/lastManStanding';
import { achievementChunk } from './packets/game/character/achievements';
import { rankingsBoard } from './packets/game/character/rankings';
import * as profile from './packets/game/combat/profile';
import * as clan from './packets/game/company/clanHouse';
import { inviteInfo } from './packets/game/company/invites';
import { partyLoot, partyRoster } from './packets/game/company/party';
import * as egg from './packets/game/escorts/dragonEgg';
import { lottoResult, lottoState } from './packets/game/fair/lotto';
import { redLightState } from './packets/game/fair/redLight';
import { tugPush, tugState } from './packets/game/fair/tugOfWar';
import * as mounts from './packets/game/pets/mounts';
import * as pets from './packets/game/pets/pets';
import * as boss from './packets/game/seasons/bossHunt';
import { seasonRewards } from './packets/game/seasons/season';
import { compensationResult } from './packets/game/trade/compensation';
import { decodePackedItem } from './packets/values/packedItem';
import type { TorvPacket } from './TorvPacket';
import { raw, u16, u32 } from './testing/bytes';
import { offlineClient } from './testing/offlineClient';

/**
 * Shared by the whole file; what one packet leaves behind in the client is still there for the
 * next.
 */
const { client, hear, asked } = offlineClient();
/**
 * Keeps the output quiet and records the calls. They pile up over the tests, so whoever counts
 * them has to clear them first.
 */
const warn = vi.spyOn(console, 'warn').mockReturnValue();

/** The packet without its last bytes, as an older server sends it, or a line that broke. */
function without(bytes: number, packet: TorvPacket): TorvPacket {
  // Changes the packet that it is given and lowers nothing but its length. A reader must therefore
  // go by dataLength to notice that the end is gone.
  packet.dataLength -= bytes;
  return packet;
}

/** The same packet with another byte at one place. */
function claiming(value: number, position: number, packet: TorvPacket): TorvPacket {
  // Also works in place. Most cases use it to make a count larger than the number of entries that
  // follow; the boss roster case changes an id instead.
  packet.setUint8(position, value);
  return packet;
}

const ORIGIN = new THREE.Vector2();
/**
 * 8 << 5 is 256, which leaves the five lowest bits to the item type.
 */
const SWORD = decodePackedItem(ITEMTYPE.WEAPON | (8 << 5), 0)!;
/**
 * Ten bytes off the end of three such bands leave one that is whole; the client must drop what is
 * left of another, not fill it up.
 */
const band = { rankFrom: 1, rankTo: 3, points: 500 };
const friend = { name: 'Cy', level: 9, status: 0 };
const row = { slotNo: 4, item: SWORD };

/**
 * These are functions because `without` and `claiming` alter their packet: each case needs one of
 * its own.
 */
const board = () => rankingsBoard.build({ board: 2, rows: [], prizes: [band, band, band] });
/**
 * With seven bytes gone, the trip can't be read in full, and both its numbers are expected as 0
 * while the name stays.
 */
const petState = () => pets.petState.build({ name: 'Rex', exploreNpc: 3805, tripRemain: 60, roster: [] });
const found = { itemType: 10, itemNo: 1, quantity: 2 };
/**
 * The find comes after the rows. Where the count claims 10 but three rows were written, the reader
 * must stop at the third and still get the find right.
 */
const petItems = (pickedUp: typeof found | null) => pets.petItems.build({ items: [row, row, row], pickedUp });
/**
 * The run speed is the last field and takes two bytes. Without them it is undefined, not 0, so a
 * missing speed can be told from a real one.
 */
const cart = () => mounts.cartPartChanged.build({ cartSlot: 1, itemNo: 2, runSpeedBase: 550 });
/**
 * The track counts as a whole: with 23 of its 24 bytes, arenaMap and trackHalfWidth are both
 * undefined, though the progress before it is still read.
 */
const redLight = () =>
  redLightState.build({
    yourPercent: 12.5,
    minProgress: 25,
    arenaMap: 87,
    rodidoObjectIdx: 6,
    startLine: ORIGIN,
    finishLine: ORIGIN,
    trackHalfWidth: 6,
  });
/**
 * The fields at the end go one group at a time. Three bytes fewer cost the rounds; a fourth cuts
 * into the last team, so object 9 is dropped and object 5 stays; with twelve fewer even the lane
 * is incomplete, and neither map nor teams are reported.
 */
const tug = () =>
  tugState.build({
    position: 100,
    arenaMap: 87,
    redGoal: ORIGIN,
    blueGoal: ORIGIN,
    teamsByObjectIdx: { 5: 1, 9: 2 },
    round: 1,
    rounds: 3,
    sittingOut: true,
  });
/**
 * The negative y shows that places are read with their sign.
 */
const spot = { bracketMin: 10, bracketMax: 20, bossLevel: 25, mapLevel: 12, x: 5, y: -6 };
const ogre = { mapId: 3, npcId: 7, killed: false, name: 'Ogre' };
/**
 * Spots are found again by the boss they belong to: once the map id in the packet is changed from
 * 3 to 4, the boss is listed without its spot. The minimum of 3 percent reaches the event as 30
 * permille.
 */
const roster = () => boss.bossRoster.build({ minDamagePercent: 3, bosses: [{ ...ogre, ...spot }], topN: 5 });
/**
 * Pay reason 2 arrives as underMinDamage. Cut by ten bytes, the result still has its maxHp, but
 * the payment is 0 and the list of winners is empty.
 */
const bossResult = () => boss.bossResult.build({ payReason: 2, maxHp: 900, ruzePaid: 7, drawWinners: ['Ann'] });
/**
 * Scene and duration are the last three bytes; without them the speed must still hold, with no
 * scene.
 */
const rage = () => boss.bossRage.build({ speedPct: 300, scene: true, sceneMs: 5000 });
/**
 * An item number above 255 needs its second byte, so a cut of one byte already spoils the item.
 */
const box = { itemType: 3, itemNo: 8, cost: 50, isBox: true, setItems: [{ itemType: 2, itemNo: 300 }] };
/**
 * The box has to come last, since the cases cut from the end. One byte fewer leaves a box with an
 * empty list; five fewer leave a plain reward, for which neither isBox nor setItems may be
 * defined.
 */
const rewards = () => seasonRewards.build({ rewards: [{ itemType: 1, itemNo: 9, cost: 5 }, box] });
/**
 * `open` is false here because an absent lobby is read as open: the shortened packet must turn it
 * to true, with a wait of 0.
 */
const eggState = () => egg.eggState.build({ bridgeProgress: 0.25, carrierName: 'Ann', open: false, cooldownLeft: 9 });
/**
 * Eight bytes fewer take the tokens and the wait, while the wards remain.
 */
const eggResult = () => egg.eggResult.build({ wards: 3, tokens: 5, cooldownSeconds: 60 });
/**
 * The wait and the team sizes fill the last eight bytes. Three more take the name, two letters and
 * one byte beside them, so that the reason alone is left.
 */
const eggDenied = () => egg.eggDenied.build({ reason: 13, who: 'Bo', secondsLeft: 90, teamMin: 4, teamMax: 4 });
/**
 * Three bytes fewer leave out level and stage, and a fourth the entry itself. A missing stage is
 * -1, whereas a missing level is 0.
 */
const tournament = () => tournamentState.build({ maxLevel: 60, registered: true, minLevel: 40, stage: 2 });
/**
 * The cost is above 4,294,967,295, so it would come out wrong if just 32 bits of it were read.
 */
const lotto = () =>
  lottoState.build({
    picks: 5,
    cost: 5e9,
    ticket: [1, 2, 3, 4, 5],
    draw: [5, 6, 7, 8, 9],
    prizePct: [0, 0, 1, 2, 3, 4],
  });
/**
 * The speed is negative and has a fraction, so sign and scale are both put to the test. A missing
 * pace gives 0.
 */
const pvp = () => profile.pvpProfile.build({ version: 1, action: 1, attackSpeedPct: -1.5, pacePct: 90 });

/**
 * Keys set to undefined are compared too: a case fails if the client reports any value for them.
 */
const NO_TRACK = { arenaMap: undefined, trackHalfWidth: undefined };
const NO_ROUNDS = { round: undefined, sittingOut: undefined };

// Each row has the event's name, words for the test's title, the packet, and the part of the data
// that matters. The packets are built while this table is, before the first test runs. In the
// pouch row, slot 0xffff stands for money alone, so the item is expected as null although a sword
// was given to the builder.
test.each([
  ['rankings_board', 'three prize bands', board(), { prizes: [band, band, band] }],
  ['rankings_board', 'the bands that fit', without(10, board()), { prizes: [band] }],
  ['rankings_board', 'an empty list of prizes', rankingsBoard.build({ prizes: [] }), { prizes: [] }],
  ['rankings_board', 'no prizes at all', rankingsBoard.build({}), { prizes: undefined }],
  [
    'compensation_result',
    'no balance after a refusal',
    compensationResult.build({ result: 4 }),
    { rewardPoints: undefined },
  ],
  ['compensation_result', 'a balance', compensationResult.build({ rewardPoints: 9 }), { rewardPoints: 9 }],
  ['clan_event_status', 'no record', clan.clanEventState.build({ level: 9 }), { level: 9, clanBest: 0 }],
  ['clan_event_status', 'a record', clan.clanEventState.build({ clanBest: 7 }), { clanBest: 7 }],
  [
    'clan_storage_list',
    'the rows that are there',
    claiming(
      40,
      2,
      clan.clanStorageList.build({ canWithdraw: true, items: [row, { slotNo: 5, item: null as never }] }),
    ),
    { canWithdraw: true, items: [row] },
  ],
  [
    'clan_war_state',
    'no clan that is cut short',
    claiming(
      3,
      6,
      without(
        3,
        clan.clanWarState.build({ clans: ['Reed', 'Heron'].map((name) => ({ clanId: 1, name, crystals: 2 })) }),
      ),
    ),
    { clans: [{ clanId: 1, name: 'Reed', crystals: 2 }] },
  ],
  [
    'invite_info',
    'the friends that are there',
    claiming(5, 24, inviteInfo.build({ rows: [friend, friend] })),
    { rows: [friend, friend] },
  ],
  [
    'pet_state',
    'no trip without a roster',
    without(7, petState()),
    { name: 'Rex', exploreNpc: 0, tripRemain: 0, roster: [] },
  ],
  ['pet_state', 'a trip', petState(), { exploreNpc: 3805, tripRemain: 60, roster: [] }],
  [
    'pet_bag',
    'the entries before the find',
    claiming(10, 2, petItems(found)),
    { items: [row, row, row], pickedUp: found },
  ],
  ['pet_bag', 'no find', petItems(null), { items: [row, row, row], pickedUp: null }],
  [
    'pet_pouch',
    'no held items',
    pets.petPouch.build({ smart: true, hold: true }),
    { smart: true, store: false, holdRemain: {} },
  ],
  ['pet_pouch', 'seconds by slot', pets.petPouch.build({ holdRemain: { 3: 60 } }), { holdRemain: { 3: 60 } }],
  [
    'pet_pouch_slot',
    'money only',
    pets.petPouchSlot.build({ slotNo: 0xffff, item: SWORD, heldRuze: 5e9, pickedUp: { ruze: 70 } }),
    { item: null, heldRuze: 5e9, pickedUp: { ruze: 70 }, holdRemain: 0 },
  ],
  [
    'mount_state',
    'as many speeds as it says',
    mounts.mountState.build({ count: 3, speeds: [1, 2, 3] }),
    { speeds: [1, 2, 3] },
  ],
  ['cart_part_changed', 'a run speed', cart(), { runSpeedBase: 550 }],
  ['cart_part_changed', 'no run speed', without(2, cart()), { itemNo: 2, runSpeedBase: undefined }],
  [
    'ride_request',
    'no place of the driver',
    raw(mounts.rideOffered, 1, ...u16(5, 6), ...Array(8).fill(9)),
    { riderIdx: 5, passengerIdx: 6 },
  ],
  ['boss_hunt_state', 'spots and rules', roster(), { bosses: [{ ...ogre, ...spot }], topN: 5, schedule: null }],
  [
    'boss_hunt_state',
    'the rules of an older server',
    boss.bossRoster.build({ minDamagePercent: 3, bosses: [ogre] }),
    { bosses: [ogre], minDamagePermille: 30, levelGate: true, topN: 0, schedule: null },
  ],
  [
    'boss_hunt_state',
    'no spot of an unknown boss',
    claiming(4, 16, roster()),
    { bosses: [{ ...ogre, mapId: 4 }], topN: 5 },
  ],
  [
    'boss_hunt_result',
    'a draw',
    bossResult(),
    { underMinDamage: true, cappedOut: false, ruzePaid: 7, drawWinners: ['Ann'] },
  ],
  [
    'boss_hunt_result',
    'levels but no payment',
    without(10, bossResult()),
    { maxHp: 900, ruzePaid: 0, wonDraw: false, drawWinners: [] },
  ],
  ['boss_hunt_rage', 'a scene', rage(), { scene: true, sceneMs: 5000 }],
  ['boss_hunt_rage', 'no scene', without(3, rage()), { speedPct: 300, scene: false, sceneMs: 0 }],
  ['season_exchange', 'a box', rewards(), { rewards: [{ itemType: 1, itemNo: 9, cost: 5 }, box] }],
  [
    'season_exchange',
    'a box cut open',
    without(1, rewards()),
    { rewards: [expect.anything(), { ...box, setItems: [] }] },
  ],
  [
    'season_exchange',
    'no contents',
    without(5, rewards()),
    {
      rewards: [
        { itemType: 1, itemNo: 9, cost: 5 },
        { itemType: 3, itemNo: 8, cost: 50 },
      ],
    },
  ],
  ['rlgl_state', 'a track of 24 bytes', redLight(), { yourPercent: 12.5, arenaMap: 87, trackHalfWidth: 6 }],
  ['rlgl_state', 'no track of 23 bytes', without(1, redLight()), { minProgress: 25, ...NO_TRACK }],
  [
    'tow_state',
    'lane, teams and rounds',
    tug(),
    { position: 100, teamsByObjectIdx: { 5: 1, 9: 2 }, rounds: 3, sittingOut: true },
  ],
  ['tow_state', 'lane and teams', without(3, tug()), { arenaMap: 87, teamsByObjectIdx: { 5: 1, 9: 2 }, ...NO_ROUNDS }],
  ['tow_state', 'the teams that fit', without(4, tug()), { teamsByObjectIdx: { 5: 1 }, ...NO_ROUNDS }],
  [
    'tow_state',
    'nothing of 17 bytes',
    without(12, tug()),
    { arenaMap: undefined, teamsByObjectIdx: undefined, ...NO_ROUNDS },
  ],
  [
    'tow_push',
    'a push to the Red goal',
    tugPush.build({ movedCm: -50, position: 49.5 }),
    { movedCm: -50, position: 49.5 },
  ],
  ['egg_state', 'a lobby', eggState(), { bridgeProgress: 0.25, open: false, cooldownLeft: 9 }],
  [
    'egg_state',
    'no lobby of 10 bytes',
    without(2, eggState()),
    { carrierName: 'Ann', open: true, cooldownLeft: 0, leaderName: '' },
  ],
  ['egg_result', 'no tokens', without(8, eggResult()), { wards: 3, tokens: 0, cooldownSeconds: 0 }],
  ['egg_denied', 'a name and its wait', eggDenied(), { who: 'Bo', secondsLeft: 90, teamMax: 4 }],
  ['egg_denied', 'a name only', without(8, eggDenied()), { who: 'Bo', secondsLeft: 0, teamMin: 0 }],
  [
    'egg_denied',
    'a reason only',
    without(11, eggDenied()),
    { reason: 13, who: '', secondsLeft: 0, teamMin: 0, teamMax: 0 },
  ],
  [
    'egg_layout',
    'a radius as it is',
    egg.eggLayout.build({ pickupReach: 2.5, guardianAggroRadius: 900 }),
    { pickupReach: 2.5, guardianAggroRadius: 900 },
  ],
  ['lms_state', 'entrant, floor and stage', tournament(), { registered: true, minLevel: 40, stage: 2 }],
  ['lms_state', 'an entrant only', without(3, tournament()), { registered: true, minLevel: 0, stage: -1 }],
  ['lms_state', 'no entrant', without(4, tournament()), { maxLevel: 60, registered: false, minLevel: 0, stage: -1 }],
  ['kotd_state', 'no match', raw(dragonMatch, 1, 0), { inMatch: false, phase: undefined }],
  [
    'lotto_state',
    'five numbers a ticket',
    lotto(),
    { cost: 5e9, ticket: [1, 2, 3, 4, 5], prizePct: [0, 0, 1, 2, 3, 4] },
  ],
  ['lotto_result', 'six numbers all the same', lottoResult.build({}), { ticket: [0, 0, 0, 0, 0, 0] }],
  ['pvp_profile', 'a pace', pvp(), { attackSpeedPct: -1.5, pacePct: 90 }],
  ['pvp_profile', 'no pace', without(2, pvp()), { attackSpeedPct: -1.5, pacePct: 0 }],
  ['pvp_profile', 'its settings only', without(105, pvp()), { version: 1, attackSpeedPct: 0, pacePct: 0 }],
  ['legend_state', 'no level-up', raw(profile.legendState, 1, 0x02, ...Array(26).fill(0)), { levelledUp: false }],
  [
    'party_item',
    'money',
    partyLoot.build({ itemType: ITEMTYPE.MONEY, quantity: 80 }),
    { item: expect.objectContaining({ money: 80 }) },
  ],
] as [string, string, TorvPacket, Record<string, unknown>][])('%s carries %s', (event, _what, packet, expected) => {
  // Takes the first event and ignores later ones; if a packet raised none, this line would throw
  // and fail the case.
  const [[name, data]] = hear(packet) as [string, Record<string, unknown>][];
  expect(name).toBe(event);
  // Narrows the data to the expected keys, so a row needn't list everything an event carries.
  // toEqual doesn't tell an undefined key from an absent one, which lets rows ask for undefined.
  expect(Object.fromEntries(Object.keys(expected).map((key) => [key, data[key]]))).toEqual(expected);
});

// Chunk 0 begins a list, the following numbers add to it, and the one marked as last hands it
// over.
test('a roster in chunks is one list; without its beginning it is none', () => {
  // The points differ by chunk, so the result shows which one they were taken from.
  const chunk = (number: number, last: boolean, ...ids: number[]) =>
    achievementChunk.build({
      chunk: number,
      last,
      rewardPoints: 10 * number,
      rows: ids.map((id) => ({ id }) as never),
    });
  // The 9 at the start has no chunk 0 before it and is dropped. The 8 goes when a second chunk 0
  // starts over with 1 and 2; 3 and 4 complete that list. The next 9 comes after the list was
  // handed over, so it is dropped as well. The 5 is first and last at once, a whole list by
  // itself.
  const lists = hear(
    chunk(1, true, 9),
    chunk(0, false, 8),
    chunk(0, false, 1, 2),
    chunk(1, false, 3),
    chunk(2, true, 4),
    chunk(1, true, 9),
    chunk(0, true, 5),
  );
  // The 20 points are those of chunk 2, the last, and not a sum. Arrays must match in length here,
  // so a third event would fail the test.
  expect(lists).toMatchObject([
    ['achievement_list', { action: 1, rewardPoints: 20, achievements: [{ id: 1 }, { id: 2 }, { id: 3 }, { id: 4 }] }],
    ['achievement_list', { rewardPoints: 0, achievements: [{ id: 5 }] }],
  ]);
});

// Rows without a text are commands that the client must pass over in silence. Tug-of-War has both
// kinds: action 7 is reported, action 6 is not.
test.each([
  [0x831, 3, 'Unhandled invite packet (0x831) action:'],
  [0x7fe, 11, 'Unhandled pet packet (0x7fe) action:'],
  [0x7e2, 3, 'Unhandled mount packet (0x7e2) action:'],
  [0x7fb, 5, 'Unhandled boss hunt packet (0x7fb) action:'],
  [0x835, 6, 'Unhandled Season Event packet (0x835) action:'],
  [0x7c9, 5, 'Unhandled Red Light packet (0x7c9) action:'],
  [0x7e9, 7, 'Unhandled Tug-of-War packet (0x7e9) action:'],
  [0x830, 9, 'Unhandled Dragon Egg packet (0x830) action:'],
  [0x832, 9, 'Unhandled Dragon Egg Delivery packet (0x832) action:'],
  [0x7ff, 5, 'Unhandled duel packet (0x7ff) action:'],
  [0x7fd, 5, 'Unhandled Last Man Standing packet (0x7fd) action:'],
  [0x836, 13, 'Unhandled Vado za rad Izudur packet (0x836) action:'],
  [0x7e3, 4, 'Unhandled lotto packet (0x7e3) action:'],
  [0x7e6, 3, 'Unhandled lucky spin packet (0x7e6) action:'],
  [0x7e8, 3, 'Unhandled slot machine packet (0x7e8) action:'],
  [0x834, 2, 'Ignoring PvP profile packet of unknown version'],
  // Not worth a word
  ...[0x7f4, 0x7f5, 0x7f6, 0x7f7, 0x7f8, 0x7dd, 0x7ea].map((cmd) => [cmd, 5] as const),
  [0x7e9, 6],
] as [cmd: number, action: number, warning?: string][])('0x%x says nothing with %i', (cmd, action, warning) => {
  // Drops the calls recorded by earlier cases but keeps the console silent.
  warn.mockClear();
  // The three bytes after the action are mere filling. Whatever the warning, no event may come of
  // the packet.
  expect(hear(raw({ cmd }, action, 1, 2, 3))).toEqual([]);
  // Compares the full list of calls: exactly one with the text and the number as two arguments, or
  // none. For the profile packet that number is the version.
  expect(warn.mock.calls).toEqual(warning ? [[warning, action]] : []);
});

test('a clan house shows its owner, and a party its members', () => {
  const setOwner = vi.fn();
  // The client reaches this object by its page-wide name, so the stub must be in place before the
  // packet is heard.
  vi.stubGlobal('ClanPhoto', { setOwner });
  // The owner goes straight to ClanPhoto and raises no event. Clan 0 must be passed on too, not
  // skipped as if nothing had been sent.
  expect(hear(clan.clanHouseOwner.build({ clanId: 0 }))).toEqual([]);
  expect(setOwner).toHaveBeenCalledWith(0);
  const [[, party]] = hear(partyRoster.build({ members: [{ name: 'Bo' } as never] }));
  // Members must be real instances of the class, not the plain objects that the builder was given.
  expect((party as { members: object[] }).members[0]).toBeInstanceOf(PartyData.Member);
});

// Each row has a title, the call, the command and the bytes after it. Numbers go out with the low
// byte first: reward 7 becomes 7, 0. A season request with item type 0 ends after three bytes,
// without an item number. A pet name of blanks is sent as an empty one, a lone 0. The compensation
// holds the account name, a 0, the digest of the password instead of the password, and the choice.
test.each([
  ['an invitation', (c) => c.partyRequest(codes.PARTY_REQ_JOIN, 700), 0x7d0, [1, ...u32(700)]],
  ['the board', (c) => c.partyFinderRequest(0), 0x7ea, [0]],
  ['an application', (c) => c.partyFinderRequest(2, 9), 0x7ea, [2, ...u32(9)]],
  ['an end to a ride', (c) => c.rideReply(codes.RIDE_ACTION_GETOFF, 7, 8), 0x7dd, [4, ...u16(7, 8)]],
  ['a seat in the cart', (c) => c.toggleMount(), 0x782, [2]],
  ['a pet without a name', (c) => c.petRename('  '), 0x7fe, [5, 0]],
  ['the fifth wave', (c) => c.clanEventStart(5), 0x7f7, [0x21, 5, 0]],
  ['a raid', (c) => c.clanWarRaid(70000), 0x7f8, [1, ...u32(70000)]],
  ['the rewards of a season', (c) => c.seasonExchange(2, 0, 0), 0x835, [4, 2, 0]],
  ['a reward of a season', (c) => c.seasonExchange(2, 1, 7), 0x835, [4, 2, 1, 7, 0]],
  ['a match for all', (c) => c.kotdRegister(), 0x836, [0x10, 0, 0]],
  ['a spin without a nonce', (c) => c.slotMachineSpin(1, 2 ** 32), 0x7e8, [0x11, 1, 1, 0, 0, 0]],
  [
    'a compensation, without its password',
    (c) => c.compensationClaim('Beta', 'secret', 3),
    0x7f4,
    [2, ...Buffer.from(`Beta\0${passwordDigest('secret')}`), 3],
  ],
] as [string, (c: typeof client) => void, number, number[]][])('asks for %s', (_name, ask, cmd, bytes) => {
  // Matches the whole list, so a second packet or a surplus byte fails as much as a wrong one.
  expect(asked(ask)).toEqual([[cmd, ...bytes]]);
});
