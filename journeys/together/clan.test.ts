/*
 * One clan is followed from its founding to its war, with the Warden on a real page and the host
 * in the same process. Clicks go through the page, while purse, points, items and foes are set on
 * the host where earning them would take long. The tests run in order and lean on each other: the
 * first fills `clan`, and the war calls off the waves that the test before it started. Windows are
 * toggled by tiles, so a test that leaves one open turns the next toggle around.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { Clan } from '#host/servers/Clans';
import { joinWorld } from '#host/servers/testing/joinWorld';
import { warOf } from '#host/servers/zone/families/company/clan/clanWar';
import { HALL } from '#host/servers/zone/families/company/clan/WaveRun';
import { tellPurse } from '#host/servers/zone/rules/belongings';
import { strike } from '#host/servers/zone/rules/combat/fighting';
import type { Creature } from '#host/servers/zone/types';
import { SAMPLE_PASSWORD } from '#host/settings';
import { ITEMTYPE } from '#src/constants/items';
import { CLAN_HOUSE_KEEPER_NPC, CLAN_WAR_MANAGER_NPC } from '#src/constants/npcTypes';
import { TD_DUMMIES } from '#src/gamedata/arena/DamageTest';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';
import { attack, inSight, speakTo } from '../support/orders';

/** A boar might knock the founder out before the first blow, and the stunned attack nobody. */
const HOPPER = 1;
/**
 * The villager whose talk offers to raise a clan's grade.
 */
const CLAN_OWNER = 1120;
/**
 * Holds a tag and quotes, so that each place showing it must treat it as plain text.
 */
const NAME = '<b>"Herons"';

let game: Playground;
let warden: Visitor;
/**
 * The host's own record, set by the first test. Later ones change its grade and read its record of
 * waves.
 */
let clan: Clan;

/**
 * The selector is joined without a space: ".clan .new-name" becomes ".dialog.clan .new-name", so
 * the first class must sit on the dialog itself.
 */
const find = (selector: string) => warden.page.locator(`.dialog${selector}`);
/**
 * Captions must match exactly, except in a villager's windows, where a part of the entry will do.
 * Of several matches the last is clicked.
 */
const press = (window: string, caption: string) =>
  find(window)
    .getByText(caption, { exact: !window.startsWith('.npc') })
    .last()
    .click();
/**
 * The texts are joined by commas into one string. `toBe` thus fails when a second element matches:
 * "a" and "b" read as "a,b", and none reads as an empty string.
 */
const reads = (selector: string) => expect.poll(() => find(selector).allTextContents().then(String));
/**
 * Being attached is enough: the line counts even while it is hidden.
 */
const said = (line: string) => warden.page.getByText(line).first().waitFor({ state: 'attached' });
/**
 * Dispatches the event without Playwright's checks, so a tile that is hidden or covered can be
 * pressed as well.
 */
const pressTile = (action: string) => find(`.menu [data-action="${action}"]`).dispatchEvent('click');
/**
 * The zone is looked up at each call, so the same filter serves in the fields, the hall and a
 * raided house.
 */
const isFoe = ({ zoneNo, hp, npcNo }: Creature) => zoneNo === warden.player.zoneNo && hp > 0 && !(npcNo in TD_DUMMIES);
const around = () => game.zones.creatures.filter(isFoe);

async function visit(npcNo: number): Promise<void> {
  const villager = game.villager(npcNo);
  const { position, zoneNo } = villager;
  // A step and a half away, near enough to be spoken to.
  await warden.send(position.x - 1.5, position.y, zoneNo);
  await speakTo(warden.page, villager);
}

/** By the player's own order, until a blow has landed. */
async function wound(foe: Creature): Promise<void> {
  // Taken before the order, as the foe's own value changes with the blow.
  const { hp } = foe;
  await inSight(warden.page, foe);
  await attack(warden.page, foe);
  await expect.poll(() => foe.hp).toBeLessThan(hp);
}

function fell(foe: Creature): void {
  // Leaves one point at most, so the first blow that does damage kills. The kill still goes
  // through `strike` and brings what a kill brings, which setting zero would skip. The loop's
  // bound keeps a foe that can't be hit from hanging the test.
  foe.hp = Math.min(foe.hp, 1);
  for (let swings = 0; swings < 100 && foe.hp > 0; swings++) strike(game.zones, warden.player, foe);
}

beforeAll(async () => {
  game = await openPlayground();
  warden = await game.enter({ name: 'Warden', prepare: (character) => void (character.level = 60) });
});
afterEach(() => expect(game.errors).toEqual([]));
afterAll(() => game?.close());

test('a clan is founded, whatever its words hold, and its founder fights a hopper', async () => {
  warden.character.bag.money = 1_000_040;
  // The bag was changed behind the page's back; it learns of the money through this message.
  tellPurse(warden.player);
  await warden.page.waitForFunction(() => MC!.inventory.balance() > 1_000_000);
  await pressTile('toggle-clan');
  await find('.clan .new-name').fill('Łódź');
  await press('.clan', 'Create Clan');
  await reads('.message-box .message').toBe('Names cannot contain "Ł".');
  await press('.message-box', 'OK');
  await find('.clan .new-name').fill(NAME);
  await find('.clan .new-slogan').fill('<i>Ā tall');
  await press('.clan', 'Create Clan');
  await reads('.clan .clan-title').toBe(`${NAME}  (Grade 1)`);
  // A name with an unsupported letter is refused, but in a slogan the letter turns into a question
  // mark.
  await reads('.clan .slogan').toBe('"<i>? tall"');
  // 1,000,040 less the fee of 1,000,000.
  expect(await warden.page.evaluate(() => MC!.inventory.balance())).toBe(40);
  clan = game.zones.clans.of(warden.character)!;

  const hopper = around().find(({ npcNo }) => npcNo === HOPPER)!;
  await warden.send(hopper.position.x + 1, hopper.position.y);
  await wound(hopper);
  fell(hopper);
  // Points for the kill have reached the page, not just the host.
  await warden.page.waitForFunction(() => MC!.clan.cp > 0);
});

test('a member is invited, promoted and told the news', async () => {
  // A connection to the world server without a page or a place in a zone; it is enough to be
  // invited and to answer.
  const torv = await joinWorld(game.host.games, 'player', SAMPLE_PASSWORD);
  await find('.clan .invitee').fill('Ŕorv');
  await press('.clan', 'Invite');
  await said('Names cannot contain "Ŕ".');
  await find('.clan .invitee').fill('Torv');
  await press('.clan', 'Invite');
  await expect.poll(() => torv.take().map(([event]) => event)).toContain('clan_invited');
  torv.client.clanAcceptInvite('Warden');
  await find('.clan .roster').getByText('Torv').click();
  await press('.clan', 'Promote');
  // One promotion leads to this rank, so a newcomer starts below it.
  await reads('.clan .roster .selected .rank').toBe('  Member');
  await find('.clan .new-news').fill('<img src=x> at noon');
  await press('.clan', 'Set News');
  await reads('.clan .clan-news').toBe('News: <img src=x> at noon');
  torv.client.end();
  await said('Torv has gone offline.');
  await pressTile('toggle-clan');
});

test('the grade is raised, and house and skill are bought', async () => {
  // Grade and points are put in place on the host, and the raise itself is then asked for in the
  // talk.
  clan.grade = 6;
  game.zones.clans.addPoints(clan, 120_000);
  await visit(CLAN_OWNER);
  await find('.npc-chat').getByText('Raise my clan to grade 7').click();
  await said('Your clan has reached grade 7!');
  await press('.npc-chat', 'Thank you.');

  await pressTile('toggle-clan');
  await press('.clan', 'House');
  await press('.clan', 'Build Clan House');
  await press('.message-box', 'Build');
  await reads('.clan .house-status').toBe('Clan house: built');
  await press('.clan', 'Skills');
  await press('.clan', 'Buy');
  await press('.message-box', 'Buy');
  await reads('.clan .clan-skills .listitem:has(.owned)').toContain('Fortune');
  await pressTile('toggle-clan');
});

test('the chest is filled and emptied, and never with another thing than was meant', async () => {
  const { bag } = warden.character;
  // Empties 120 slots, 12 to 131, on the host. The page isn't told, so its own list is cleared
  // separately below.
  for (let slot = 12; slot < 132; slot++) bag.slots[slot] = null;
  await visit(CLAN_HOUSE_KEEPER_NPC);
  await press('.npc-menu', 'Clan Chest');
  await warden.page.evaluate(() => MC!.inventory.setItems([]));
  const slot = warden.give(ITEMTYPE.HELMET, 1);
  await find('.clanstorage .deposit .slot').click();
  // The question about the first helmet is open while another takes its slot. "Yes" must then not
  // put the second one away.
  bag.slots[slot] = null;
  warden.give(ITEMTYPE.HELMET, 2);
  await warden.page.waitForFunction((index) => MC!.inventory.findBySlot(index)?.itemNo === 2, slot);
  await press('.message-box', 'Yes');

  // This click finds the second helmet still in the bag, which shows that the earlier "Yes" moved
  // nothing. Now it is meant, and goes in and out again.
  await find('.clanstorage .deposit .slot').click();
  await press('.message-box', 'Yes');
  await press('.clanstorage', 'Take Out');
  await find('.clanstorage .withdraw .slot').click();
  await find('.clanstorage').getByText('The clan chest is empty.').waitFor();
  expect(bag.at(slot)).toMatchObject({ itemNo: 2 });
});

test('a wave is held off, and raises the record', async () => {
  const { events } = game.host.games;
  // Held, the event waits for the test to move it on, so the first announcement can be read at
  // leisure.
  events.time('clanevent', { hold: true });
  await visit(CLAN_HOUSE_KEEPER_NPC);
  await press('.npc-menu', 'Clan Event');
  await find('.clanevent .start').waitFor();
  // Asks for wave 50, yet wave 1 comes, as the clan has no record so far.
  await find('.clanevent .wave').fill('50');
  await press('.clanevent', 'Start');
  await reads('.claneventhud .detail').toBe('Wave 1 is coming through the gates');
  await warden.send(HALL.x, HALL.y);
  const { exp } = warden.character;
  events.next('clanevent');
  await reads('.claneventhud .name').toBe('WAVE 1');
  // Foes are looked up anew in each round, because ticks can bring more. If 600 ticks don't clear
  // the wave, the loop ends and the next check fails.
  for (let ticks = 0; ticks < 600 && clan.eventRecord === 0; ticks++) {
    around().forEach(fell);
    game.zones.tick();
  }
  await reads('.claneventhud .name').toBe('WAVE 1 CLEARED');
  // Foes of a wave give no experience.
  expect(warden.character.exp).toBe(exp);
});

test("a war calls the waves off, and ends with a house's last crystal", async () => {
  await game.host.games.events.start('clanwar', { hold: true, players: 1 });
  // Needs the run of the test before, which is still going when the war starts.
  await warden.page.waitForFunction(() => MC!.clanHouse.clanEvent.lastEnd?.text === 'Called off for Clan War.');
  await warden.page.waitForFunction(() => ClanWar.isWarMap() && ClanWar.isActive());
  const mayHit = (idx: number) => GC.canAttackObj(GZM.findByServerObjectIdx(idx)!);
  // A clan's own crystal can't be attacked.
  expect(await warden.page.evaluate(mayHit, warOf(game.zones)!.standing(clan)[0].objectIdx)).toBe(false);

  await visit(CLAN_WAR_MANAGER_NPC);
  await reads('.clanwar .own .name').toBe(`${NAME} (your clan)`);
  const { objectIdx } = warden.player;
  await press('.clanwar', 'Raid');
  // The page is on a war map before the raid too, so that alone proves nothing. A new object
  // number shows that the move has happened, and `centerObj` that the figure is there.
  await warden.page.waitForFunction(
    (idx) => MC!.serverObjectIdx !== idx && GZM.centerObj && ClanWar.isWarMap(),
    objectIdx,
  );
  // The first crystal is wounded by the page's own order and kept for last, so the count can be
  // seen at one before the house falls.
  const [first, ...others] = around();
  await wound(first);
  for (const crystal of others) fell(crystal);
  await warden.page.waitForFunction(() => ClanWar.state!.clans.some(({ crystals }) => crystals === 1));
  fell(first);
  await said(`has fallen to ${NAME}`);
  // After the fall the page is taken to another map, and must have its figure there before the
  // test ends.
  await warden.page.waitForFunction(() => GZM.map?.mapIdx === 2 && GZM.centerObj);
});

test('the invite link is copied, and a friend who came by it pays', async () => {
  await pressTile('toggle-invite');
  await reads('.invite .invitees').toContain('Nobody has joined');
  await press('.invite', 'Copy Link');
  await said('Invite link copied');
  // The host's event brings the friend, so no second player has to join.
  await game.host.games.events.start('invite', { players: 1 });
  await reads('.invite .friend .standing').toBe('+50 RP paid');
  await pressTile('toggle-invite');
});

test('the compensation is refused for a wrong password, and paid for the right one', async () => {
  // Fills in the password each time, since a refusal empties the field. The user name stays from
  // before.
  const claim = async (password: string) => {
    await find('.compensation .password').fill(password);
    await press('.compensation', 'Claim Reward');
    await press('.message-box', 'Claim');
  };
  await pressTile('toggle-compensation');
  await find('.compensation .username').fill('tester');
  await claim('guess');
  await said('Those beta account details were not recognised.');
  expect(await find('.compensation .password').inputValue()).toBe('');
  await press('.compensation', 'Hawker');
  await claim(SAMPLE_PASSWORD);
  await reads('.compensation .sub').toBe('Already collected.');
  await reads('.compensation .reward-list').toContain('Red Kerchief');
});
