/*
 * Plays the party features through Torv's browser, while Ann and Bob are guests driven through
 * their clients, with what they hear kept in a list. The tests are one story and depend on their
 * order: Ann's party passes to Torv, Bob joins by the advert, Torv breaks it up and later joins
 * Bob's party through the finder. Levels, deeds and membership left by one test are counted on by
 * later ones. Errors gathered by the playground are checked once, at the end.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { stateOf } from '#host/servers/zone/rules/character/achievements';
import { MILESTONES } from '#host/servers/zone/rules/character/MILESTONES';
import { joinParty, partyOf } from '#host/servers/zone/rules/Party';
import { PLACES } from '#sampleworld/tables/zones/places';
import * as codes from '#src/constants/serverCodes';
import { MARKER_COLOURS } from '#src/gui/dialogs/guide/map/marks';
import { ACHIEVEMENT_READY } from '#src/net/packets/game/character/achievements';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';
import { runAction } from '../support/orders';

/** No server of ours lets such a name in; another might. */
const MARKUP = '<b>"Ann"';

let game: Playground;
let torv: Visitor;
/**
 * Taken from an empty list, so both start out undefined and the clean-up can skip a guest who
 * never arrived.
 */
let [ann, bob]: Awaited<ReturnType<Playground['invite']>>[] = [];

beforeAll(async () => {
  game = await openPlayground();
  torv = await game.enter();
  ann = await game.invite({ name: MARKUP });
  // The advert test relies on both settings: level 9 appears in Bob's request, and zone 2 makes
  // his row in the panel read as away.
  bob = await game.invite({ name: 'Bob', at: { zoneNo: 2, ...PLACES[2].start }, prepare: (each) => (each.level = 9) });
});
afterAll(async () => {
  for (const guest of [ann, bob]) guest?.client.end();
  await game.close();
  // Checked after closing, so that an error raised while the game shuts down counts too.
  expect(game.errors).toEqual([]);
});

/**
 * Without a text the filter is undefined, and the selector alone decides.
 */
const find = (selector: string, text?: string) => torv.page.locator(selector, { hasText: text });
const panel = (selector: string, text?: string) => find(`.dialog.party ${selector}`, text);
/**
 * Being in the page is enough; the line need not be in view.
 */
const said = (line: string) => find('.dialog.chatbox', line).waitFor({ state: 'attached' });
const answer = (question: string, button: string) =>
  find('.message-box', question).getByText(button, { exact: true }).click();
/**
 * Searches everything the guest has heard so far, so an event that came before this call counts as
 * well. A line that has to be new needs another check.
 */
const heard = (guest: typeof ann, event: string, record: object) =>
  expect.poll(() => guest.heard).toContainEqual([event, expect.objectContaining(record)]);
const run = (action: string) => runAction(torv.page, action);

test('an invitation is declined, and the next accepted; the leader alone sets the rules', async () => {
  const invite = () => ann.client.partyRequest(codes.PARTY_REQ_MAKE, torv.player.objectIdx);
  invite();
  await answer(`${MARKUP} has invited you to party`, 'Decline');
  await heard(ann, 'party_reply', { reply: codes.PARTY_REPLY_REJECT_JOIN });
  invite();
  await answer(`${MARKUP} has invited you to party`, 'Accept');
  await panel('.fold').click();
  await panel('.partymember.leader:has(.job-visitor)', MARKUP).click();
  // A click on a member's row makes that member the target, which is compared by the host's object
  // index because names need not be unique.
  await torv.page.waitForFunction((idx) => MC!.target?.serverObjectIdx === idx, ann.objectIdx);

  await panel('.settings').click();
  await panel('.loot-in-turns').click();
  await said('Only the party leader can change the party rules.');
  // Read once: the refusal has been awaited just above, so the click has had its answer by now.
  expect(await panel('.loot-in-turns.checked').count()).toBe(0);
  ann.client.partyRequest(codes.PARTY_REQ_CHANGE_OWNER, torv.player.objectIdx);
  // The selector makes the click wait until the choice is no longer dimmed, that is, until the
  // page has learned that Torv leads.
  await panel('.loot-in-turns:not(.dimmed)').click();
  await heard(ann, 'party_rule', { rule: codes.PARTY_RULE_ITEM_TO_ORDER });
});

test('both maps draw a member in the colour of the party', async () => {
  // Runs inside the page and settles at the first fill in the wanted colour. It needs no picture
  // to compare, as it listens in on the canvas method that both maps paint with.
  const awaitDot = (colour: string) =>
    new Promise<void>((done) => {
      const pens = CanvasRenderingContext2D.prototype;
      const { fill } = pens;
      pens.fill = function (this: CanvasRenderingContext2D, ...path: []) {
        // Paints before it looks, so the map is drawn as usual while it is being watched.
        fill.apply(this, path as never);
        // A canvas gives an opaque colour back as lower-case #rrggbb, so the marker's colour has
        // to be written that way to match.
        if (this.fillStyle !== colour) return;
        // Putting the method back before settling lets the second round wrap the plain one and not
        // a wrapper.
        pens.fill = fill;
        done();
      };
    });
  // The first round watches before the toggle and the second after it; the second toggle puts the
  // view back for the tests that follow.
  for (const _view of ['near', 'whole land']) {
    await torv.page.evaluate(awaitDot, MARKER_COLOURS.party);
    await run('toggle-world-map');
  }
});

test('an advert brings a member from another land', async () => {
  await panel('.recruiting').click();
  await panel('.find').click();
  await find('.partyfinder', 'Your party is on the board.').waitFor();
  // The low byte of this sign is 0, which ends a text on the wire.
  await find('.advert-note').fill('<i>boars\u0100 at noon');
  await find('.advert-note').press('Enter');
  // Asks the board afresh at each poll, since the advert may not have been posted when the first
  // answer comes.
  const board = async () => (await bob.ask(() => bob.client.partyFinderRequest(0), 'party_finder_list')).listings;
  // The pattern leaves open what became of the odd sign, but wants the words on both sides of it
  // to have come through, and the markup to have stayed text.
  await expect.poll(board).toMatchObject([{ members: 2, comment: expect.stringMatching(/^<i>boars.* at noon$/) }]);
  await run('toggle-party-finder');

  bob.client.partyFinderRequest(2, torv.character.id);
  await answer('Bob (Level 9) wants to join your party.', 'Accept');
  await panel('.partymember:has(.job-away)', 'Bob').waitFor();
});

test.each([
  [390, 844],
  [844, 390],
  [1280, 720],
])('panel and tracker share their column at %i by %i', async (width, height) => {
  await torv.page.setViewportSize({ width, height });
  for (const opens of ['questTracker', 'party'] as const) {
    // Runs in the page and may be polled many times, so it unfolds the box only when that is
    // folded; a plain toggle would flip it at each poll.
    const faults = (name: typeof opens) => {
      const hud = StateManager.get('game').gameUI!;
      if (hud[name]!.isCollapsed()) hud[name]!.toggleCollapse();
      // The order matters: the party's box comes first and is measured against the other three.
      const [party, ...others] = [hud.party!, hud.questTracker!, hud.charStatus!, hud.chatBox!].map(({ _element }) =>
        _element.getBoundingClientRect(),
      );
      // One open box means that unfolding the tracker folded the party, and the other way round.
      // Two boxes cover each other when they overlap on both axes. The comparisons are strict, so
      // a box that ends at 200 and one that starts at 200 merely touch and are not counted.
      return {
        open: [hud.party!, hud.questTracker!].filter((each) => !each.isCollapsed()).length,
        isOnScreen: party.width > 0 && party.right <= innerWidth && party.bottom <= innerHeight,
        covered: others.filter(
          (box) => box.left < party.right && party.left < box.right && box.top < party.bottom && party.top < box.bottom,
        ).length,
      };
    };
    await expect.poll(() => torv.page.evaluate(faults, opens)).toEqual({ open: 1, isOnScreen: true, covered: 0 });
  }
});

test('the leader kicks, hands over and leaves', async () => {
  await panel('.kick').click();
  // Nobody is selected yet, so the kick has to ask for a choice before it can ask for a yes.
  await said('Select a party member to kick first.');
  await panel('.partymember', 'Bob').click();
  await panel('.kick').click();
  await answer('Kick Bob from the party?', 'Yes');
  await said('Bob has been kicked from the party.');
  await panel('.partymember', MARKUP).click();
  await panel('.make-leader').click();
  await answer(`Make ${MARKUP} the party leader?`, 'Yes');
  // The button goes when Torv stops being leader. Waiting for that keeps his leaving from
  // overtaking the handover.
  await panel('.kick').waitFor({ state: 'hidden' });
  await panel('.leave').click();
  await answer('Leave the party?', 'Yes');
  // Bob has been kicked and Torv leaves, so Ann would be alone: she hears that the party is
  // dissolved.
  await heard(ann, 'party_reply', { reply: codes.PARTY_REPLY_DESTROY });
  await find('.dialog.party').waitFor({ state: 'hidden' });
});

test('the finder leads into a party far away', async () => {
  await ann.ask(() => ann.client.partyFinderPublish(true, '<u>mill'), 'party_finder_state');
  await bob.ask(() => bob.client.partyFinderPublish(true, ''), 'party_finder_state');
  await run('toggle-party-finder');
  // Finding the tags as plain text, in the name and in the note, shows that the page printed them
  // and made no elements of them.
  await find('.listing', MARKUP).getByText('<u>mill').waitFor();
  await find('.listing', 'Forming a new party').getByText('Join').click();
  await answer('Ask Bob to let you join their party?', 'Yes');
  await find('.listing.waiting', 'Bob').waitFor();
  await find('.listing', MARKUP).getByText('Join').click();
  // The request to Bob is still open, so a second one to Ann is turned down until he answers.
  await said('You already have a request waiting for an answer.');
  bob.client.partyFinderAnswer(torv.character.id, true);
  // This notice is for members who do not lead, so it shows that Bob's yes has arrived and Torv is
  // in his party.
  await find('.partyfinder', 'Only the party leader can publish the party.').waitFor();
  await run('toggle-party-finder');
});

test('an achievement is announced, counted on the menu, found and claimed', async () => {
  torv.raiseTo(5);
  await said('Achievement unlocked -- Finding your feet (25 Reward Points to claim).');
  // With those that waited at the login already, such as the daily check-in.
  const ready = MILESTONES.filter((row) => stateOf(torv.player.account, row) === ACHIEVEMENT_READY);
  // The number is worked out from the host's own records, so the test need not know which
  // achievements were waiting beforehand.
  await find(`[data-action="toggle-achievements"][data-count="${ready.length}"]`).waitFor({ state: 'attached' });
  await run('toggle-achievements');
  await find('.achievements .search-field input').fill('LEVELLING');
  await expect.poll(() => find('.achievement').count()).toBe(3);
  // Playwright refuses a click that fits several elements, so this also holds that the three rows
  // found have a single claim button among them.
  await find('.achievement .claim').click();
  await find('.achievement.done', 'Finding your feet').waitFor();
  // Claiming all comes after the search is cleared, so that the whole list is shown again.
  await find('.achievements .search-clear').click();
  await find('.achievements .claim-all').click();
  await find('.achievement.repeatable', 'Tomorrow').waitFor();
  await find('.currency-bar .rewards', String(torv.player.account.vault.rewardPoints)).waitFor();
  // With nothing left to claim the attribute itself goes, rather than falling to 0.
  expect(await find('[data-action="toggle-achievements"][data-count]').count()).toBe(0);
  await run('toggle-achievements');
});

test('each ranking shows its podium and the own place', async () => {
  // The order sets the ranks: Torv gets 10,350 damage and 1 kill, Bob 20,700 and 2, Ann 31,050 and
  // 3. So Ann leads these boards.
  for (const [i, { player }] of [torv, bob, ann].entries()) {
    player.account.deeds.note('bossDamage', 10_350 * (i + 1));
    player.account.deeds.note('kills', i + 1);
  }
  // Ann alone has a duel on record, which is why the PvP board has one player placed and Torv has
  // no rank there.
  ann.player.account.deeds.noteDuel('rival', true);
  await run('toggle-rankings');
  await find('.rankings .views .button', 'All Time').click();
  // Each row gives the tab, the winner and Torv's own line. His 5 levels come from the achievement
  // test, and his 10,350 damage is shortened to 10.4K.
  for (const [tab, first, standing] of [
    ['Overall', MARKUP, 'points'],
    ['Level', 'Warden', '5 level'],
    ['Boss Hunt', MARKUP, 'of 3 players · 10.4K boss damage'],
    ['PvP', MARKUP, 'Not ranked yet · 1 players placed'],
    ['Lifetime', MARKUP, '1 monsters killed all time'],
  ]) {
    await find('.rankings .header .button', tab).click();
    await find('.standing-text', standing).waitFor();
    await find('.podium-card.place-1', first).waitFor();
  }
  await find('.rankings .views .button', 'This Season').click();
  await find('.rankings .counters .button', 'Legend').click();
  await find('.rankings .rank-notice', 'Nobody has scored on this board yet.').waitFor();
  await find('.rankings .counters .button', 'Kills').click();
  await find('.rankings .board-subtitle', 'current season').waitFor();
  await run('toggle-rankings');
});

test("stickers go over heads, one at a time, from the quick bar's menu", async () => {
  await find('.qb-stickers').click();
  await find('.sticker-cell', 'Bear').waitFor();
  // Both within one task: on a busy machine the cooldown could pass between two clicks.
  const isCooling = await torv.page.evaluate(() => {
    // The first click starts the cooldown, and the second falls into it and must send nothing.
    for (const name of ['Bear', 'Jelly'])
      document.querySelector<HTMLElement>(`.sticker-cell[title="${name}"]`)!.click();
    // A last line with known words. Once Ann has heard it, whatever was sent before it has arrived
    // too, so the missing second sticker can be checked without a guess at how long to wait.
    netGame!.chatSay('done');
    return document.querySelector('.stickerpicker.cooling') !== null;
  });
  await heard(ann, 'chat_say', { message: 'done' });
  const lines = ann.heard.filter(([event]) => event === 'chat_say').map(([, line]) => line);
  expect([isCooling, lines]).toMatchObject([true, [{ message: '\x1dSTKbear' }, { message: 'done' }]]);

  // A sticker lasts four seconds, which a busy machine could miss.
  const isOverAnn = () => {
    // Sends the sticker anew at each poll, so a look that comes too early or too late is followed
    // by another chance.
    ann.client.chatSay('\x1dSTKfairy');
    return torv.page.evaluate(
      (idx) => (GZM.findByServerObjectIdx(idx)!.pawn as InstanceType<typeof CharPawn>).overhead.sticker !== null,
      ann.objectIdx,
    );
  };
  // Looking every 400 milliseconds gives about ten looks within the four seconds that a sticker
  // lasts.
  await expect.poll(isOverAnn, { interval: 400 }).toBe(true);
});

test('who logs out leaves the party first', async () => {
  // Torv has been in Bob's party since the finder test. With Ann there are three, so his logout
  // leaves two, and the party is not dissolved before it can be counted.
  joinParty(bob.player, ann.player);
  await run('logout');
  await answer('Leave the game', 'Logout');
  await expect.poll(() => partyOf(bob.player)?.members.length).toBe(2);
});
