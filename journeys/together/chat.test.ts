import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { lookTowards, onScreen } from '../support/handsOn';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';

/** No server should allow such a name; the client must not count on that. */
const ODD = '<b>x';

let game: Playground;
let torv: Visitor;
/**
 * Reassigned when the friend comes back on a new page, so read it anew in each test and keep no
 * copy.
 */
let odd: Visitor;

beforeAll(async () => {
  game = await openPlayground();
  torv = await game.enter();
  odd = await game.enter({ name: ODD, at: { x: 5194, y: 5204 } });
  // Being in the world on one's own page doesn't yet mean being seen on the other's.
  await torv.page.waitForFunction((name) => GZM.objects!.findCharByName(name), ODD);
});
afterEach(async () => {
  // A `b` element starting with "x" can come about here if the name "<b>x" was parsed as markup;
  // as plain text it leaves no such element.
  for (const { page } of [torv, odd]) expect(await page.locator('.ui b', { hasText: /^x/ }).count()).toBe(0);
  expect(game.errors).toEqual([]);
});
afterAll(() => game?.close());

/**
 * Hands back a polling expectation: await the matcher, or nothing is checked. `toEqual` compares
 * the whole list, so an extra line fails too.
 */
const texts = ({ page }: Visitor, selector: string) => expect.poll(() => page.locator(selector).allTextContents());
const chatOf = (who: Visitor) => texts(who, '.chat-msg:visible');
const press = ({ page }: Visitor, within: string, text: string) =>
  page.locator(within).getByText(text, { exact: true }).click();

/**
 * Filling replaces whatever draft an earlier test left. With ":focus" in the selector, this also
 * demands that the field already has the keyboard.
 */
async function type({ page }: Visitor, text: string, field = '.chat-input'): Promise<void> {
  await page.fill(field, text);
  await page.press(field, 'Enter');
}

/**
 * The double click needs the other's place on the screen, so the view is turned there first and
 * the host's position is then projected.
 */
async function chooseFromMenu(who: Visitor, other: Visitor, entry: string): Promise<void> {
  await lookTowards(who.page, other.character.position);
  const { x, y } = await onScreen(who.page, other.character.position, 1);
  await who.page.mouse.dblclick(x, y);
  await who.page.locator('.npc-menu').getByText(entry).click();
}

test('Enter switches between playing and typing, and the letters open no windows meanwhile', async () => {
  const { keyboard } = torv.page;
  await keyboard.press('Enter');
  await keyboard.type('fee');
  // Puts the caret between the two e's, so that the wave lands inside the word: "fe👋e" instead of
  // "fee👋".
  await keyboard.press('ArrowLeft');
  await torv.page.click('.chat-emoji');
  await torv.page.getByTitle(':wave:').click();
  await torv.page.click('.chat-emoji');
  await keyboard.press('Enter');
  await chatOf(odd).toContain('Torv: fe👋e');
  // F opens the friends and E the emotes in later tests, so "fee" would have left windows behind
  // if the letters had reached the game.
  expect(await torv.page.locator('.framed:visible').count()).toBe(0);
  expect(await torv.page.getAttribute('.chat-input', 'placeholder')).toBe('Press Enter to chat');
});

test('every channel carries words as words, and a tab shows its own, whispers and refusals', async () => {
  // Left is what is typed, right what Torv reads. The sign in front picks the channel and is gone
  // from the line.
  const said = {
    '<b>x said': `${ODD}: <b>x said`,
    '!shouted': `[World] ${ODD}: shouted`,
    $offered: `[Trade] ${ODD}: offered`,
    '~united': `[Union] ${ODD}: united`,
    '/b <b>x to all': `[Broadcast] ${ODD}: <b>x to all`,
    '"Torv whispered': `${ODD}: whispered`,
  };
  for (const [typed, line] of Object.entries(said)) {
    await type(odd, typed);
    await chatOf(torv).toContain(line);
  }
  await press(odd, '.chat-tabs', 'Server');
  await type(odd, '@all');
  await type(odd, '@torv, across worlds');
  // The full content of the tab, in order: the lines of the other channels above must be missing,
  // and the whisper shows from its sender's side.
  await chatOf(odd).toEqual([
    'To Torv: whispered',
    '[System] Only GMs can use @all.',
    expect.stringMatching(/^\[.+\] <b>x: @torv, across worlds$/),
  ]);
});

test('a mention marks the line, is announced to all but its author, and a click answers it', async () => {
  // Notices are gathered in the page as messages come in, because they vanish again. Torv's own
  // line adds an empty text, the other's adds the announcement.
  const notices = await torv.page.evaluateHandle(() => {
    const seen: string[] = [];
    GCM.on('game_message', () => seen.push(document.querySelector('.chat-mention-notice')?.textContent ?? ''));
    return seen;
  });
  await texts(torv, '.mentions-me .chat-mention').toEqual(['@torv']);
  await texts(torv, '.chat-mention-notice').toEqual([]);
  await type(torv, '/b I am @Torv');
  await chatOf(torv).toContain('[Broadcast] Torv: I am @Torv');
  // Folded, the chat marks its button when a line comes. Clicking ".has-unread" therefore waits
  // for the message and unfolds the log in one go.
  await torv.page.click('.chat-fold');
  await type(odd, '/b hello @TORV');
  await torv.page.click('.chat-fold.has-unread');
  expect(await notices.jsonValue()).toEqual(['', `${ODD} mentioned you`]);

  await press(odd, '.chat-tabs', 'World');
  await odd.page.fill('.chat-input', 'so you are');
  await press(odd, '.broadcast', 'Torv');
  expect(await odd.page.inputValue('.chat-input:focus')).toBe('/b @Torv so you are');
  await torv.page.locator('.chan-server .chat-mention').press('Space');
  expect(await torv.page.inputValue('.chat-input:focus')).toBe('@torv ');
  await texts(torv, '.chat-tabs .active').toEqual(['Server']);
  // `chatOf` reads visible lines, so a tab left on one channel would hide what the next tests wait
  // for.
  for (const who of [torv, odd]) await press(who, '.chat-tabs', 'All');
});

test('two become friends, and talk in windows of their own', async () => {
  await chooseFromMenu(torv, odd, 'Whisper');
  await chatOf(torv).toContain(`[System] ${ODD} is not on your friend list yet -- add them as a friend first.`);
  await chooseFromMenu(odd, torv, 'Add Friend');
  await press(torv, '.message-box', 'Decline');
  await chatOf(odd).toContain('[System] Torv declined your friend request.');

  await torv.page.keyboard.press('f');
  await type(torv, 'Nobody', '.friend-name');
  await chatOf(torv).toContain('[System] Nobody is not online.');
  await type(torv, '<b>Ÿ', '.friend-name');
  await chatOf(torv).toContain('[System] Names cannot contain "Ÿ".');
  await type(torv, ODD, '.friend-name');
  await press(odd, '.message-box', 'Accept');
  await torv.page.getByText(`● ${ODD}`).dblclick();
  // Moves the keyboard away from the friend window before the line arrives; otherwise the check
  // below couldn't tell whether the window took it.
  await odd.page.focus('.chat-input');
  // The curly apostrophe is dropped on the way, while the markup arrives as typed.
  await type(torv, 'It’s <b>x!', '.friend-chat-input:focus');
  for (const who of [torv, odd]) await texts(who, '.friend-chat-line').toEqual(['Torv: Its <b>x!']);
  expect(await odd.page.locator('.chat-input:focus').count(), 'an arriving line takes no keyboard').toBe(1);

  await torv.page.click('.friendchat .button.close');
  await type(odd, 'It is', '.friend-chat-input');
  // A closed window opens again for a new line, with the earlier talk still in it.
  await texts(torv, '.friend-chat-line:visible').toEqual(['Torv: Its <b>x!', `${ODD}: It is`]);
});

test('a friend goes, comes back to the same list, and is removed', async () => {
  // Leaves the game but keeps the page, so that the friend windows can be seen to close there too.
  await odd.page.evaluate(() => netGame!.exit(false));
  await chatOf(torv).toContain(`[System] ${ODD} has gone offline.`);
  await type(torv, 'Still there?', '.friend-chat-input');
  await texts(torv, '.friendchat .notice').toEqual([`${ODD} is offline.`]);
  await texts(odd, '.friendchat').toEqual([]);

  await odd.page.close();
  odd = await game.enter({ name: ODD });
  await texts(odd, '.friends .listitem').toEqual(['● Torv']);
  await texts(torv, '.friends .selected').toEqual([`● ${ODD}`]);
  await torv.page.click('.friendchat .button.close');
  await press(torv, '.friends', 'Remove Friend');
  await press(torv, '.message-box', 'Remove');
  await texts(torv, '.friends .listitem, .friendchat').toEqual([]);
});

test('one click on an emote shows it to the others', async () => {
  const seen = await odd.page.evaluateHandle(() => {
    const motions: object[] = [];
    netGame!.on('obj_motion', (motion) => motions.push(motion));
    return motions;
  });
  await torv.page.keyboard.press('e');
  await torv.page.locator('.emotes .slot').first().click();
  // Matching against a list of one also checks the length: one click must send exactly one motion.
  await expect.poll(() => seen.jsonValue()).toMatchObject([{ objectIdx: torv.player.objectIdx }]);
});

// The lines are alike but for their number, so equal element counts before and after mean that old
// lines leave the page as new ones come. The smaller flood sets the measure, and the larger one
// must match it.
test('after ten thousand lines, the log holds the newest and the page no more than after the first hundreds', async () => {
  const flood = (lines: number) =>
    torv.page.evaluate((count) => {
      for (let i = 1; i <= count; i++) GCM.addGameMessage(MSG_TYPE.BROADCAST, `@Anna ${i} :smile:`, 'Bella');
      const log = document.querySelector('.chat-log')!;
      return {
        lines: log.children.length,
        elements: log.querySelectorAll('*').length,
        last: log.lastChild!.textContent,
      };
    }, lines);
  await torv.page.click('.chat-fold');
  const early = await flood(200);
  expect(await flood(10_000)).toEqual({ ...early, lines: 200, last: '[Broadcast] Bella: @Anna 10000 😄' });
});
