/*
 * Plays one client against a running server to check what comes of using and dropping items, and
 * how often flasks and skills work when requests come in a rush. The server's clock stands still
 * at speed 0, so time moves just where a test calls tick. Both tests share Ann and her bag, and
 * the second starts from what the first has left.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import { InventoryData } from '#src/gamedata/bag/InventoryData';
import { SkillData } from '#src/gamedata/skills/SkillData';
import { SERVER_SKILL_DELAY_MS } from '#src/gamedata/skills/skillRules';
import { EventEmitter } from '#src/util/EventEmitter';
import { makeItem } from '../itemRows';
import type { GameServers } from '../startGameServers';
import { joinZone } from '../testing/joinZone';
import { startOnTables } from '../testing/startOnTables';
import { TICK_MS } from './const';
import { USE_SECONDS } from './families/bag';

const { INVENTORY, EQUIPPED_EQUIP, EQUIPPED_AMMO, EQUIPPED_COSTUME } = ITEMLOC;
const MENDING_LIGHT = 921;
const { HELMET, USE, NATURAL, SET, JEWEL } = ITEMTYPE;

let games: GameServers;
let ann: Awaited<ReturnType<typeof joinZone>>;

beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  games = await startOnTables('secret', { speed: 0 });
  const { bag } = games.accounts.find('player')!.characters[0];
  // Added before Ann joins, so that the inventory_data she is sent already lists them.
  for (const kind of [SET, JEWEL]) bag.add(makeItem(kind, 1)!);
  ann = await joinZone(games, 'player', 'secret');
});
afterAll(async () => {
  ann.client.end();
  await games.close();
});

test('what the player does with items comes back from the server', async () => {
  const told = ann.heard.find(([event]) => event === 'inventory_data')![1];
  const inventory = InventoryData.fromPacketData(told as Parameters<typeof InventoryData.fromPacketData>[0]);
  // Keeps the client's copy up to date, so the checks below read what the server answered.
  ann.client.on('inventory_update_slots', ({ updates }) => inventory.updateSlots(updates));

  // The client's own bag code runs here without its page, so the globals it reaches for are put in
  // place first.
  vi.stubGlobal('netGame', ann.client);
  vi.stubGlobal('MC', { inventory, gender: 1, job: 0, level: 1, skills: new SkillData() });
  vi.stubGlobal('SoundEvents', { useItem() {} });
  vi.stubGlobal('PetItems', { isWearItem: () => false });
  const question = new EventEmitter();
  vi.stubGlobal('ui', { messageBox: () => question });

  const find = (type: number, no: number) =>
    inventory.items.find(({ itemType, itemNo }) => itemType === type && itemNo === no)!;
  /** Where the item is when the server has answered. */
  const use = async (type: number, no: number, aim?: number) => {
    await ann.ask(() => inventory.useItem(find(type, no), aim), 'inventory_update_slots');
    // Looked up again, since the update may have moved the item to another slot.
    const { location, slotNo } = find(type, no);
    return location === INVENTORY ? 'bag' : [location, slotNo];
  };
  expect(await use(HELMET, 1)).toEqual([EQUIPPED_EQUIP, 2]);
  expect(await use(HELMET, 1)).toBe('bag');
  expect(await use(HELMET, 1, EQUIPPED_COSTUME)).toEqual([EQUIPPED_COSTUME, 2]);
  expect(await use(HELMET, 1)).toBe('bag');
  expect(await use(SET, 1)).toEqual([EQUIPPED_COSTUME, 1]);
  expect(await use(JEWEL, 1)).toEqual([EQUIPPED_EQUIP, 10]);
  expect(await use(NATURAL, 11)).toEqual([EQUIPPED_AMMO, 0]);

  const flasks = find(USE, 1).quantity;
  await use(USE, 1);
  expect([find(USE, 1).quantity, inventory.getUseCooldown()?.duration]).toEqual([flasks - 1, 1.5]);
  inventory.dropItem(find(USE, 1));
  // Answers the message box that dropItem has opened, with 4 as the quantity. With the one used
  // before, 5 are gone: 20 flasks would now be 15.
  await ann.ask(() => question.emit('drop', 4), 'inventory_update_slots');
  expect(find(USE, 1).quantity).toBe(flasks - 5);
});

test('who hurries gets no more than others', async () => {
  const { client, character } = ann;
  const { zones } = games.zone;
  Object.assign(character, { hp: 1, mp: 500 });
  for (const slot of [0, 1]) character.skills.updateSkill(slot, MENDING_LIGHT);
  const flasks = character.bag.slots.findIndex((item) => item?.itemType === USE && item.itemNo === 1);
  /** How many flasks are left, and how many casts began. */
  const hurry = async () => {
    // Asks for each skill and the flask twice over without waiting. The storage is asked for last,
    // so its answer shows that the server has read the whole rush.
    const requests = () => {
      for (const slot of [0, 1]) {
        client.useSkillOnSelf(slot);
        client.useItem(flasks);
      }
      client.storageOpen();
    };
    await ann.ask(requests, 'storage_list');
    // The casts are those of this rush and no running total, as the expected 1, 1 and 0 show.
    return [character.bag.slots[flasks]!.quantity, ann.heard.filter(([event]) => event === 'self_skill').length];
  };
  const pass = (ms: number) => {
    // Rounds up to whole ticks: at 50 ms a tick, 2000 takes 40 and 2010 takes 41.
    for (let passed = 0; passed < ms; passed += TICK_MS) zones.tick();
  };
  const before = character.bag.slots[flasks]!.quantity;
  // The first test used a flask and the clock has not moved since, so that wait has to pass first.
  pass(2000);
  expect(await hurry()).toEqual([before - 1, 1]);
  pass(SERVER_SKILL_DELAY_MS);
  // The wait between casts is over, so the skill in the other slot begins; the flask still has to
  // wait.
  expect(await hurry()).toEqual([before - 1, 1]);
  // Both skills cool down now
  pass(USE_SECONDS * 1000);
  expect(await hurry()).toEqual([before - 2, 0]);
});
