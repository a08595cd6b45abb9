/*
 * Plays the quests of the sample world through talks with villagers, then feeds the client broken
 * conversation files. One visitor, one page and one quest log serve all the tests, so they run in
 * order: the tale must be finished before the errands fill the log. Small helpers move the
 * visitor, open a talk and pick replies, and larger ones take or hand in a whole quest with them.
 * The page's system lines and talk log are gathered in two arrays outside, which the checks poll.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { assembleScript } from '#sampleworld/formats/quests/assembleScript';
import { encodeChat } from '#sampleworld/formats/quests/encodeChat';
import { encodeConversation } from '#sampleworld/formats/quests/encodeConversation';
import { QUESTS } from '#sampleworld/stories/quests';
import { WHO } from '#sampleworld/stories/types';
import { PLACES } from '#sampleworld/tables/zones/places';
import { residentsOf } from '#sampleworld/tables/zones/residents';
import { CXEINSTYPE } from '#src/loaders/quests/chatCodes';
import { MESSAGE_TYPE } from '#src/loaders/quests/NpcConData';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';

/**
 * One flat list over all lands, where each villager also carries the land's number, so that a talk
 * needs nothing but npcNo.
 */
const VILLAGERS = Object.keys(PLACES)
  .map(Number)
  .flatMap((zoneNo) => residentsOf(zoneNo).map((each) => ({ ...each, zoneNo })));

let game: Playground;
let torv: Visitor;
/** The chat's system lines, and what talks have logged. */
const said: string[] = [];
const logged: string[] = [];

beforeAll(async () => {
  // Without touch in the browser's context Playwright refuses tap().
  game = await openPlayground({ browser: { hasTouch: true } });
  torv = await game.enter({ prepare: (character) => (character.level = 40) });
  // On a busy machine the first file may be asked for before its token has come.
  game.errors.length = 0;
  torv.page.on('console', (line) => line.text().startsWith('[talk]') && logged.push(line.text()));
  // Must come before the listener below, which calls noteLine inside the page.
  await torv.page.exposeFunction('noteLine', (line: string) => said.push(line));
  // Passed as a string, so it is run in the page as it stands; void keeps the result of the call
  // from being sent back.
  await torv.page.evaluate("void GCM.on('system_message', ({ message }) => noteLine(message))");
});
afterAll(() => game?.close());

const chat = () => torv.page.locator('.npc-chat');
/**
 * Matches a part of the text, so the number before a reply doesn't matter. A click fails if two
 * rows fit.
 */
const row = (text: string) => chat().locator('.listitem', { hasText: text });
/**
 * Free places in the log have no id and drop out: ids of 3, 0 and 5 would come out as 3 and 5. The
 * order of the log is kept.
 */
const held = () => expect.poll(() => torv.page.evaluate(() => MC!.quests.quests!.flatMap(({ id }) => id || [])));
const markerOf = (npcNo: number) =>
  expect.poll(() => torv.page.evaluate((no) => GDM.getNow('quest_scripts').getQuestMarkerState(no), npcNo));
const questOf = (key: string) => QUESTS.find((each) => each.key === key)!;

/** Within a land without the walk, to another by teleport. */
async function goTo(zoneNo: number, x: number, y: number) {
  if (zoneNo !== torv.player.zoneNo) return torv.send(x, y, zoneNo);
  // No walk tells the server of the move, so its position and the page's are set one after the
  // other; otherwise the two would disagree about who is near.
  torv.character.position.set(x, y);
  await torv.page.evaluate(([x, y]) => void MC!.position.setX(x).setY(y), [x, y]);
}

async function talkTo(npcNo: number) {
  const { zoneNo, x, y } = VILLAGERS.find((each) => each.npcNo === npcNo)!;
  // Two metres to the south of the villager, near enough to talk.
  await goTo(zoneNo, x, y - 2);
  // Polls until the villager is in the scene, and starts the talk in the same step that finds him.
  // That step returns true and ends the polling, so the talk begins just once.
  await torv.page.waitForFunction((no) => {
    const npc = GZM.objects!.objects.find((each) => each instanceof NpcObject && each.charIdx === no);
    if (npc instanceof NpcObject) StateManager.get('game')._interactNpc(npc);
    return npc !== undefined;
  }, npcNo);
  // Who has something to sell too offers a menu first.
  const talk = torv.page.locator('.npc-menu .listitem', { hasText: 'Talk' });
  // isVisible answers at once, so a villager without a menu costs no wait.
  if (await talk.isVisible()) await talk.click();
}

async function pick(...replies: string[]) {
  // One after the other, as each click brings up the replies for the next; the click itself waits
  // for its row.
  for (const text of replies) await row(text).click();
}

async function take(key: string) {
  const { giver, offer } = questOf(key);
  await talkTo(giver);
  // Entries 0 and 2 of an offer are the replies that lead to a yes.
  await pick(offer[0], offer[2]);
}

/** And takes the next part of the tale, which the same villager offers. */
async function handIn(key: string) {
  // A quest that names no taker goes back to its giver.
  const { id, giver, taker = giver, end } = questOf(key);
  await markerOf(taker).toBe('complete');
  await talkTo(taker);
  // The parts of the tale have ids in a row, so the next part is found by adding one.
  const next = QUESTS.find((each) => each.id === id + 1);
  // With a next part the talk runs straight on into its offer; without one, end[2] closes it and
  // the log must be empty.
  await pick(end[0], ...(next ? [next.offer[0], next.offer[2]] : [end[2]]));
  await held().toEqual(next ? [next.id] : []);
}

const onCard = (part: string) => expect.poll(() => torv.page.locator(`.quest-tracker .card ${part}`).allTextContents());

/** The card names the goal; in this land trail and map lead there, and for another land they show nothing. */
async function expectGuidance(goal: string, where: 'here' | 'elsewhere' = 'here') {
  // The goal is used as a pattern, so callers may write '.*' in it. 'Marin Toll' here becomes
  // 'Marin Toll\d+m' at the end of the text, a name with its distance right behind it.
  await onCard('.destination').toEqual([expect.stringMatching(`${goal}${where === 'here' ? '\\d+m' : 'Elsewhere'}$`)]);
  await expect
    .poll(() => torv.page.evaluate(guidanceShown))
    .toEqual({ trail: where === 'here', mark: where === 'here' });
}

/** Runs in the page. */
function guidanceShown() {
  // Playwright sends this function over as source, so it may use the page's globals but nothing
  // from this module.
  const { mesh, path } = GZM.map!.questTrail;
  const { x, y } = QuestGuide.tracked!.target!;
  // The points lie flat as x, y, x, y. A path of 3 segments has 4 points, so its last one starts
  // at index 6.
  const [endX, endY] = path.points.subarray(2 * path.segments);
  const from = MC!.position;
  // The difference between two bearings from the player, to the goal and to the trail's end. Its
  // cosine takes care of the jump at half a turn, and above 0.99 means less than about 8 degrees
  // apart.
  const astray = Math.atan2(y - from.y, x - from.x) - Math.atan2(endY - from.y, endX - from.x);
  const map = document.querySelector<HTMLCanvasElement>('.dialog.minimap canvas')!;
  // Each pixel's four bytes are read as one number, so one search finds a colour.
  const pixels = new Uint32Array(map.getContext('2d')!.getImageData(0, 0, map.width, map.height).data.buffer);
  // On a little-endian machine the bytes stand in reverse: red 0xff, green 0x7b, blue 0xe0, and
  // full opacity on top.
  const pink = 0xffe07bff;
  return { trail: mesh?.visible === true && Math.cos(astray) > 0.99, mark: pixels.includes(pink) };
}

/**
 * Fells the creatures on the server, without a fight in the page. If fewer than count live in the
 * player's land, just those fall.
 */
function beat(npcNo: number, count: number) {
  const { zones } = game;
  const herd = zones.creatures.filter((each) => each.npcNo === npcNo && each.zoneNo === torv.player.zoneNo);
  for (const creature of herd.slice(0, count)) creature.fall(torv.player);
}

test('a quest is offered, talked through by keys, and handed in by touch', async () => {
  const { keyboard } = torv.page;
  await markerOf(WHO.ONDRA).toBe('new');
  await talkTo(WHO.ONDRA);
  await chat().locator('.portrait canvas').waitFor();
  expect(await chat().locator('.speech').textContent()).toContain('Ah, Torv.');
  // A held key picks one reply, and one beyond the list none.
  await keyboard.down('1');
  await keyboard.down('1');
  await keyboard.up('1');
  await keyboard.press('9');
  // Still the same two replies: neither the repeat of the held key nor the 9 has chosen anything.
  expect(await chat().locator('.listitem').allTextContents()).toEqual([
    '1. I will take it, and not even shake it.',
    '2. Not just now.',
  ]);
  await keyboard.press('1');
  await held().toEqual([1]);
  expect(await chat().count()).toBe(0);
  await onCard('.head').toEqual(['A Light for the Ferry (1/6)']);
  await expectGuidance('Marin Toll');

  await markerOf(WHO.MARIN).toBe('complete');
  await talkTo(WHO.MARIN);
  // The first tap hands in the letter, the other two accept the next part in the same talk.
  for (const text of [questOf('letter').end[0], questOf('ropes').offer[0], questOf('ropes').offer[2]])
    await row(text).tap();
  await held().toEqual([2]);
  expect(said).toContain("You have earned Ondra's Letter (1).");
  await expect
    .poll(() => said.filter((line) => line.startsWith('Quest ')))
    .toEqual([
      'Quest accepted: A Light for the Ferry (1/6)',
      'Quest complete: A Light for the Ferry (1/6)',
      'Quest accepted: A Light for the Ferry (2/6)',
    ]);
});

test('the tale leads over creatures, a place to find and one that speaks, through two more lands and home', async () => {
  // Name and count are separate elements, and textContent joins them without a space.
  await onCard('.objective').toEqual(['Defeat Reed Hopper0 / 5']);
  await expectGuidance('Reed Hopper');
  beat(WHO.HOPPER, 5);
  // Moved by hand near to Marin, so that the trail leads to her from close by.
  await goTo(1, 5190, 5195);
  await expectGuidance('Marin Toll');
  await handIn('ropes');

  await expectGuidance('Amberholt', 'elsewhere');
  await goTo(5, PLACES[5].start.x, PLACES[5].start.y);
  await expectGuidance('Quest location');
  // Arriving at the place is enough to earn the item; nobody is spoken to.
  await goTo(5, 5264, 5320);
  await expect.poll(() => said).toContain("You have earned Tree's Regards (1).");
  await expectGuidance('Hesper.*');
  await handIn('tree');

  await expectGuidance('Quest location');
  // Just inside the stones.
  await goTo(5, 5377, 5340.5);
  // The second reply goes back to the start, so the talk is led through a detour before it ends.
  await pick('Give me a glowcap.', 'Let me start again.', 'please', 'All of you.');
  await expectGuidance('Ansel.* — .*Gull Steps', 'elsewhere');
  await goTo(7, PLACES[7].start.x, PLACES[7].start.y);
  await expectGuidance('Ansel.*');
  await handIn('glowcap');

  await onCard('.objective').toEqual(['Collect Lamp Prism0 / 3']);
  await expectGuidance('Silt Crab');
  beat(WHO.CRAB, 3);
  await handIn('prisms');
  await expectGuidance('Ondra Vell — Willowmere', 'elsewhere');
  await handIn('answer');
  await torv.page.getByText('No active quests').waitFor();
  // Looks back over all lines so far: no step of the tale may have been turned down.
  expect(said.filter((line) => /refused|could not/.test(line))).toEqual([]);
});

test('an eleventh quest is refused until one is given up', async () => {
  // Quests without a part stand alone and don't wait for one another, so eleven can be taken in a
  // row.
  const errands = QUESTS.filter(({ part }) => part === undefined).slice(0, 11);
  const ids = errands.map(({ id }) => id);
  for (const { key, id } of errands.slice(0, 10)) {
    await take(key);
    // Put before the next villager earlier, the player would have said yes from afar.
    await held().toContain(id);
  }
  await held().toEqual(ids.slice(0, 10));
  await take(errands[10].key);
  await expect
    .poll(() => said)
    .toContain('Your quest log is full (10/10). Abandon a quest before accepting a new one.');

  await torv.page.getByText('View All Quests').click();
  await torv.page.locator('.quest-list .listitem', { hasText: errands[0].name }).click();
  await torv.page.locator('.quest-list .abandon').click();
  await torv.page.locator('.button-area .button', { hasText: 'Yes' }).click();
  // Giving up the first leaves nine, in their old order.
  await held().toEqual(ids.slice(1, 10));
  // Giving up must not be reported as a completion.
  expect(said).not.toContain(`Quest complete: ${errands[0].name}`);
  await torv.page.locator('.quest-list > .close.button').click();
  await take(errands[10].key);
  // The order counts here too: the new quest must stand last, though the first place was the one
  // given up.
  await held().toEqual(ids.slice(1));
});

test('a talk of the older kind runs its source, and takes a quest back', async () => {
  await talkTo(WHO.OSK);
  await pick('How many herons');
  expect(await chat().locator('.speech').textContent()).toContain('There may be four');
  // Two talks can be open at once, so this one is left; otherwise a reply could be found in both
  // windows.
  await pick('(Leave)');
  await talkTo(WHO.OSK);
  await pick(questOf('supper').end[0], questOf('supper').end[2]);
  await held().not.toContain(questOf('supper').id);
});

test('a key ends the upper of two talks, and walking away the other', async () => {
  await talkTo(WHO.OSK);
  await talkTo(WHO.OSK);
  await expect.poll(() => chat().count()).toBe(2);
  await torv.page.keyboard.press('Escape');
  expect(await chat().count()).toBe(1);
  // Six metres along both axes is about 8.5 m, too far for the talk that is still open.
  await torv.page.evaluate(() => void GC.moveTo(MC!.position.x + 6, MC!.position.y - 6, MC!.position.z));
  await chat().waitFor({ state: 'detached' });
  expect([logged, game.errors]).toEqual([[], []]);
});

/**
 * A label and a jump back to it, which never ends by itself.
 */
const LOOP = 'again:; JMP again';

/** Its one reply runs `act`, and leads to a menu that isn't there. */
function con(scriptBinary: Uint8Array<ArrayBuffer>) {
  // The value 9 points at a menu, and the file has just one.
  const messages = [{ id: 0, type: MESSAGE_TYPE.PLAYER_SELECT, value: 9, condition: '', action: 'act', stringId: 1 }];
  return encodeConversation({
    eventFunctions: new Array(16).fill(null),
    initialMessages: [],
    menus: [{ messages }],
    scriptBinary,
  });
}

function older(luaData: string) {
  const { SETOPTION, OPTCONDITION, LUAACTION } = CXEINSTYPE;
  // The order matters to the reader of the chat: first the option, then its condition, then what
  // it runs.
  const instructions = [
    { type: SETOPTION, optionId: 1 },
    { type: OPTCONDITION },
    { type: LUAACTION, luaFuncName: 'act' },
  ];
  return encodeChat({ instructions, strings: new Map(), luaData });
}

// The flag tells when a script fails. With false it fails while loading and no reply is ever
// shown; with true the talk opens, and the reply must be picked first.
test.each([
  ['loops as it loads', con(assembleScript({}, LOOP)), false, 'budget exceeded'],
  ['loops in a reply', con(assembleScript({ act: LOOP })), true, 'budget exceeded'],
  ['is cut off', con(assembleScript({ act: LOOP }).slice(0, -9)), false, 'cut off'],
  ['is source that loops', older('function act() while true do end end'), true, 'budget exceeded'],
  ['is source that is cut off', older('function act() if'), false, 'unexpected symbol'],
  ['names what is not there', older('function act() os.exit() end'), true, "global 'os'"],
])('a script that %s ends in one line of log, and no window', async (name, file, hasPage, reason) => {
  const { page } = torv;
  // Each row gets a path of its own, such as 3DDATA/EVENT/is_cut_off.CON, so no row is served the
  // file of another.
  const path = `3DDATA/EVENT/${name.replaceAll(' ', '_')}.CON`;
  // Both sides are put in capitals, so the match doesn't depend on how the client writes the path.
  await page.route(
    (url) => url.pathname.toUpperCase().endsWith(path.toUpperCase()),
    (route) => route.fulfill({ body: Buffer.from(file) }),
  );
  // Emptied in place, because the console listener goes on pushing into this same array.
  logged.length = 0;
  await page.evaluate((from) => NpcConversation.begin({ name: 'Ada' }, from), path);
  if (hasPage) await pick('1.');
  // Exactly one line: a script that kept failing and logging would not pass.
  await expect.poll(() => logged).toEqual([expect.stringContaining(reason)]);
  expect([await chat().count(), game.errors]).toEqual([0, []]);
});
