/*
 * Plays a running village through the clients of two players and checks what each of them hears
 * back. An ask performs an action and yields the named event that follows, so most steps are a
 * request by one player and an answer seen by the same or the other one. The tests share one world
 * and depend on their order: the skill test leaves Ann with the level, job and skills that the
 * last test looks for after a new login.
 */
import { randomBytes } from 'node:crypto';
import { expect, test, vi } from 'vitest';
import { ITEMTYPE, MAX_STACK_SIZE } from '#src/constants/items';
import { storageOpen } from '#src/net/packets/game/trade/shops';
import { raw } from '#src/net/testing/bytes';
import { containedFaults } from '../contain';
import { makeItem } from '../itemRows';
import { joinZone } from '../testing/joinZone';
import { openVillage } from '../testing/openVillage';

const THICK_HIDE = 301;
/**
 * The row of the cut's first level; 202 and 203 further down are its next two levels.
 */
const UNDERTOW_CUT = 201;
const SOLDIER = 111;

// A second lasts a fiftieth of one
const { games, ann, bob } = await openVillage({ speed: 50, random: () => 0.3 });

test('people hear each other, each in the right way', async () => {
  const [senderObjectIdx, senderName] = [ann.objectIdx, ann.character.name];
  const say = () => ann.client.chatSay('Hello');
  // Nearby speech names the speaker by object index, while whispers, shouts and union chat carry a
  // name.
  expect(await bob.ask(say, 'chat_say')).toEqual({ senderObjectIdx, message: 'Hello' });
  // One's own line comes back for the speech balloon
  expect(await ann.ask(say, 'chat_say')).toEqual({ senderObjectIdx, message: 'Hello' });
  expect(await bob.ask(() => ann.client.chatWhisper('warden', 'Psst'), 'chat_whisper')).toEqual({
    senderName,
    message: 'Psst',
  });
  // A whisper to an unknown name is answered by the server itself instead of vanishing.
  expect(await ann.ask(() => ann.client.chatWhisper('Nobody', 'Psst'), 'chat_whisper')).toMatchObject({
    senderName: 'Server',
  });
  expect(await bob.ask(() => ann.client.chatShout('Fish!'), 'chat_shout')).toEqual({ senderName, message: 'Fish!' });
  expect(await bob.ask(() => ann.client.chatUnion('Ours!'), 'chat_union')).toEqual({ senderName, message: 'Ours!' });
  expect(await bob.ask(() => ann.client.setMotion(5, 1), 'obj_motion')).toEqual({
    objectIdx: ann.objectIdx,
    motion: 5,
  });
});

test('who carries too much can only walk', async () => {
  const { objectIdx } = ann;
  expect(await bob.ask(() => ann.client.toggleSit(), 'obj_stance')).toMatchObject({ objectIdx, sitting: true });
  // Gets her up again, and waits for it, so that the stance checks below start from standing.
  await bob.ask(() => ann.client.toggleSit(), 'obj_stance');
  const { bag } = ann.character;
  const stacks = [1, 2, 3].map(() => bag.add(makeItem(ITEMTYPE.USE, 1, MAX_STACK_SIZE)!));
  // Whatever the client makes of it
  expect(await bob.ask(() => ann.client.sendWeight(20), 'obj_speed')).toEqual({ objectIdx, moveSpeed: 200 });
  // The storage request follows the toggle on the same line. Once its list arrives the toggle has
  // been dealt with, so a lacking obj_stance means a refusal and not a late answer.
  const run = () => {
    ann.client.toggleRun();
    ann.client.storageOpen();
  };
  await ann.ask(run, 'storage_list');
  expect(ann.heard.map(([event]) => event)).not.toContain('obj_stance');
  // Empties the server's own bag, by the slot numbers that add gave back.
  for (const slot of stacks) bag.slots[slot] = null;
  const lighten = () => {
    ann.client.sendWeight(80);
    ann.client.toggleRun();
  };
  expect(await bob.ask(lighten, 'obj_stance')).toMatchObject({ walking: false });
});

test('skills cost mana, wound, and protect for as long as they say', async () => {
  const { character, client, objectIdx } = ann;
  Object.assign(character, { job: SOLDIER, level: 10, skillPoints: 2, mp: 100 });
  character.skills.updateSkill(0, UNDERTOW_CUT);
  character.skills.updateSkill(1, THICK_HIDE);

  // It comes back while the test waits for the answer.
  const mana = [character.mp];
  // Records each value written to mp. With 100, 90, 100 a look at the end would show no cost, but
  // the list still holds the drop.
  Object.defineProperty(character, 'mp', { get: () => mana.at(-1), set: (mp) => mana.push(mp) });
  const effect = await bob.ask(() => client.useSkillOnSelf(1), 'skill_effect');
  expect(effect).toMatchObject({ sourceObjectIdx: objectIdx, destObjectIdx: objectIdx, successBits: 1 });
  expect(mana.some((mp, i) => mp < mana[i - 1])).toBe(true);
  // Does nothing but wait: the next refresh with no status flags set shows that the protection has
  // run out.
  const ended = await bob.ask(() => {}, 'status_refresh');
  expect(ended).toMatchObject({ objectIdx, statusFlags: { lo: 0 } });

  const prey = games.zone.zones.creatures.find(({ zoneNo, hp }) => zoneNo === 1 && hp > 0)!;
  // Puts her on top of a living creature of zone 1, so that distance can't spoil the attack.
  character.position.copy(prey.position);
  const destObjectIdx = prey.objectIdx;
  const wound = await bob.ask(() => client.useSkillOnTarget(0, destObjectIdx), 'skill_damage');
  expect(wound).toMatchObject({ sourceObjectIdx: objectIdx, destObjectIdx });
  expect(wound.amount).toBeGreaterThan(0);

  const ask = () => {
    // Two levels at once, and sitting, which has none
    client.levelUpSkill(0, 203);
    client.levelUpSkill(340, 12);
  };
  expect(await ann.ask(ask, 'char_hpmp_info')).toBeDefined();
  expect(ann.heard.map(([event]) => event)).not.toContain('skill_level_up_reply');
  // One level up from 201 is accepted and costs one of her two points, which leaves 1.
  const raised = await ann.ask(() => client.levelUpSkill(0, 202), 'skill_level_up_reply');
  expect(raised).toEqual({ slot: 0, skillIdx: 202, skillPoints: 1 });
});

test('whoever asks on and on keeps nobody else waiting', async () => {
  let answered = 0;
  // Stands in front of the ordinary storage answer, which goes out when answer is called.
  games.zone.faults.set(storageOpen.cmd, (_player, answer) => {
    const end = performance.now() + 5;
    // Spins on purpose: a timer would let other work run meanwhile. At 5 ms each, 300 requests
    // hold the server for 1.5 seconds in all.
    while (performance.now() < end);
    answered++;
    answer();
  });
  for (let i = 0; i < 300; i++) ann.client.storageOpen();
  // Bob speaks only once the burst is being worked on, and must be answered before it is through.
  await vi.waitFor(() => expect(answered).toBeGreaterThan(0));
  await bob.ask(() => bob.client.chatSay('Hello?'), 'chat_say');
  expect(answered).toBeLessThan(300);
  // The next test uses storage requests as well and needs them answered at the usual pace.
  games.zone.faults.clear();
});

test('a flood of chat does not get through, whatever its kinds', async () => {
  games.accounts.add('carl', 'secret', 0, 'Carl');
  const { client, heard } = await joinZone(games, 'carl', 'secret');
  // Drops what was heard while joining and in earlier tests, so that the counts below cover the
  // flood alone.
  heard.length = bob.heard.length = 0;
  for (let i = 0; i < 100; i++) {
    client.chatSay('Eels!');
    client.chatSay('/b Eels!');
    client.chatShout('Eels!');
    client.chatTrade('Eels!');
    client.chatUnion('Eels!');
    client.chatWhisper('Warden', 'Eels!');
  }
  // Carl's list shows that his 600 lines have been handled, and Bob's, asked for afterwards, that
  // what was sent to him has arrived.
  for (const each of [client, bob.client])
    await new Promise<unknown>((done) => each.on('storage_list', done).storageOpen());
  const eels = bob.heard.filter(([event]) => event.startsWith('chat_'));
  // Some lines must get through, but fewer than 100 over all kinds together, so switching kinds
  // gains nothing.
  expect(eels.length).toBeGreaterThan(10);
  expect(eels.length).toBeLessThan(100);
  // One notice for the whole flood, not one for each dropped line.
  expect(heard.filter(([, data]) => (data as { senderName?: string }).senderName === 'Server')).toHaveLength(1);
  client.end();
});

test("a player's nonsense harms nobody", async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  const { zones } = games.zone;
  // The spy still runs the real tick; it only counts the calls.
  const tick = vi.spyOn(zones, 'tick');
  const mad = await joinZone(games, 'staff', 'secret');
  // 352 commands with five lengths and two fillings each make 3,520 packets.
  for (let cmd = 0x710; cmd < 0x870; cmd++) {
    for (const length of [0, 1, 3, 9, 40]) {
      mad.client.socket.sendPacket(raw({ cmd }, ...randomBytes(length)));
      // Bytes from 0 to 4 pass for small indices and slots more often than evenly random ones, and
      // so get further into the handlers.
      mad.client.socket.sendPacket(raw({ cmd }, ...randomBytes(length).map((byte) => byte % 5)));
    }
  }
  await ann.ask(() => ann.client.chatSay('What is it?'), 'chat_say');
  await vi.waitFor(() => expect(tick.mock.calls.length).toBeGreaterThan(100));
  expect(containedFaults()).toBe(0);
  // A NaN or an infinity in either coordinate makes the sum not finite, so one check covers both.
  expect(zones.creatures.every(({ position }) => Number.isFinite(position.x + position.y))).toBe(true);
  mad.client.end();
});

test('the next login finds everything as it was left', async () => {
  ann.client.setHotIcon(4, 3, 1);
  // Waits for the exit to be confirmed before the same character comes in again.
  await ann.ask(() => ann.client.exit(), 'exit');
  const again = await joinZone(games, 'player', 'secret');
  const [, data] = again.heard.find(([event]) => event === 'char_data')!;
  expect(data).toMatchObject({
    level: 10,
    job: SOLDIER,
    skills: expect.arrayContaining([{ slot: 0, skillIdx: 202, expireSec: 0 }]),
  });
  expect((data as { hotIcons: object[] }).hotIcons[4]).toEqual({ type: 3, slot: 1 });

  // And a book takes back what was learned: both levels of the cut, and the hide.
  const book = again.character.bag.add(makeItem(ITEMTYPE.USE, 10)!);
  const emptied = await again.ask(() => again.client.useItem(book), 'reset_book_result');
  // One point was left, and the rows 201, 202 and 301 give back three more. The range ends before
  // slot 80.
  expect(emptied).toEqual({ kind: 1, slotFrom: 0, slotTo: 80, skillPoints: 4 });
  again.client.end();
});
