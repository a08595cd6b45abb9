/*
 * Walks a page through the character room: choosing, creating, deleting and entering the game, by
 * mouse, touch and keyboard. What the page shows is compared with the scene's objects and with the
 * account on the server, which the tests also change directly. The tests share one page and
 * account and build on each other: the character made in the second is there in the later ones,
 * and the last logs in again after the fourth has dropped the connection.
 */
import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { makeCharacter } from '#host/servers/makeCharacter';
import { AVTBODYPART } from '#src/constants/avatar';
import { createCharacter } from '#src/net/packets/world/characters';
import { arrival } from '../support/arrival';
import { hurryTitle, logIn } from '../support/logIn';
import { type Game, openGame } from '../support/openGame';
import { stopDrawing } from '../support/stopDrawing';

let game: Game;
let page: Page;

const account = () => game.host.games.accounts.all.find(({ name }) => name === 'player')!;
const press = (selector: string) => page.locator(selector).click();
const card = (text: string) => page.locator('.avatar-card', { hasText: text }).waitFor();

beforeAll(async () => {
  game = await openGame({ production: true, path: '/appversion', browser: { hasTouch: true } });
  page = game.page;
  // Put on before the login, so that the room already shows the cap; the first test looks for this
  // 1.
  account().characters[0].parts[AVTBODYPART.Cap].itemNo = 1;
  await stopDrawing(page);
  await page.goto(game.host.url);
  await hurryTitle(page);
  await enterRoom();
});
afterAll(() => game?.close());

async function enterRoom(): Promise<void> {
  await logIn(page);
  await press('.server-select .ok');
  // The name is read at the time of the call. By the last test another character heads the list,
  // and this still waits for the right card.
  await card(account().characters[0].name);
}

async function answer(text: string, button = 'OK'): Promise<void> {
  // The text picks the box, and the exact match keeps a longer text that merely contains the
  // button's label from being clicked.
  await page.locator('.message-box', { hasText: text }).getByText(button, { exact: true }).click();
}

async function create(name: string): Promise<void> {
  // Filling replaces what is in the field, so a refused name needn't be cleared before the next
  // try.
  await page.locator('.character-create .name').fill(name);
  await press('.character-create .create');
}

/** What is seen of the room, once everybody in it is dressed. */
async function sitters() {
  // The parts are read only once no pawn is loading, as a half-dressed one would make the
  // comparisons depend on timing.
  await page.waitForFunction(() => StateManager.get('login').room!.sitters.every(({ pawn }) => !pawn.isLoading));
  return page.evaluate(() =>
    StateManager.get('login').room!.sitters.map(({ pawn, isStanding }) => ({
      gender: pawn.gender,
      worn: pawn.modelParts.map((part) => part?.id ?? 0),
      isStanding,
      isShown: pawn.rootObj.visible,
    })),
  );
}

/** The pixel at which a character's chest is. */
function pixelOf(index: number): Promise<[x: number, y: number]> {
  return page.evaluate((i): [number, number] => {
    const { position } = StateManager.get('login').room!.sitters[i].pawn.rootObj;
    // Both setZ and project change the vector they are called on. Without the clone, asking for a
    // pixel would move the character.
    const chest = position.clone().setZ(position.z + 0.7);
    const { x, y } = chest.project(camera);
    // Projected coordinates run from -1 to 1 with y upwards, pixels from the top left. In a window
    // of 390 by 844, x = 0.5 and y = 0.5 give 292.5 and 211.
    return [((x + 1) / 2) * innerWidth, ((1 - y) / 2) * innerHeight];
  }, index);
}

/**
 * Counts the children of the scene that have an owner, so a preview that a closed form left behind
 * would show up as one too many.
 */
const bodiesInScene = () => page.evaluate(() => scene.children.filter(({ owner }) => owner).length);

test('a character sits in what it wears, without its weapon; a form that is cancelled leaves the room as it was', async () => {
  await page.mouse.click(...(await pixelOf(0)));
  const before = await sitters();
  const { Cap, Weapon } = AVTBODYPART;
  expect([before[0].worn[Cap], before[0].worn[Weapon] ?? 0, before[0].isStanding]).toEqual([1, 0, true]);
  await press('.character-select .create');
  expect((await sitters())[0].isShown).toBe(false);
  await page.keyboard.press('Escape');
  await card('Torv');
  // The state to return to was taken after the click, so the character must be standing again as
  // well as visible.
  expect([await sitters(), await bodiesInScene()]).toEqual([before, 1]);
});

test('a bad name and a taken one are refused, and impatient presses make one character', async () => {
  await press('.character-select .create');
  await create('Ann Vell');
  await answer('must only contain');
  await create('warden');
  await answer('Character name is already taken.');
  for (const row of ['.face', '.hair', '.gender']) await press(`${row} .next`);
  // Waits until the preview has taken all three changes: gender 1, and 8 and 5 for its first two
  // parts. The finished character is compared with the same numbers below.
  await page.waitForFunction(() => {
    const { pawn } = StateManager.get('login').characterChoice!._createPreview!;
    return !pawn.isLoading && [pawn.gender, pawn.modelParts[0]?.id, pawn.modelParts[1]?.id].join() === '1,8,5';
  });

  const held: (() => void)[] = [];
  // Keeps the server's replies back instead of sending them, so the further presses fall into the
  // time when the first request is still open.
  game.host.games.world.faults.set(createCharacter.cmd, (_peer, reply) => void held.push(reply));
  await create('Annika');
  await press('.character-create .create');
  await press('.character-create .create');
  await expect.poll(() => held.length).toBeGreaterThan(0);
  // Cleared before the reply is let go, so that later requests are answered as usual.
  game.host.games.world.faults.clear();
  held[0]();
  await card('Annika');
  const [annika] = await sitters();
  // One held reply means that three presses sent one request. Two bodies are the two characters,
  // with no preview left over.
  expect([held.length, annika.gender, annika.worn.slice(0, 2), await bodiesInScene()]).toEqual([1, 1, [8, 5], 2]);
});

test('the one whom the question names is deleted, and the player thinks better of it', async () => {
  await page.touchscreen.tap(...(await pixelOf(1)));
  await card('Torv');
  await press('.character-select .delete');
  // The question lies over the room.
  await page.evaluate(() => {
    // Moves the selection to the other character while the question about Torv is open. It is done
    // by script, as a click would not get through to the room. The answer must still concern Torv
    // and not whoever is selected now.
    ui._dialogs.find((dialog) => dialog instanceof ui.CharacterSelectDialog)!.setSelected(0);
  });
  expect((await sitters()).map(({ isStanding }) => isStanding)).toEqual([true, false]);
  await answer('Delete Torv?');
  await page.mouse.click(...(await pixelOf(1)));
  await card('Deleting in 2');
  // Read on the server: only the second character, Torv, is marked for deletion.
  expect(account().characters.map(({ deleteAt }) => deleteAt > 0)).toEqual([false, true]);
  await press('.character-select .delete');
  await answer('Cancel the deletion of Torv?');
  await card('Job: Visitor');
});

test('a full account is told so, and a line lost at the form leaves nothing behind', async () => {
  // With the two already there, these four make six. They are put straight into the server's
  // account, and the refusal comes when a seventh is asked for.
  for (const name of ['Third', 'Fourth', 'Fifth', 'Sixth']) account().characters.push(makeCharacter(name, 0, 1, 0));
  await press('.character-select .create');
  await create('OneMore');
  await page.locator('.message-box', { hasText: 'No more free character slots available.' }).waitFor();
  // Ends the connections from the server's side while the form is open. Afterwards one dialog may
  // be left, and no body in the scene.
  for (const peer of game.host.games.world.peers) peer.end();
  await press('.status-close');
  expect([await page.locator('.ui > .dialog:visible:not(.debug)').count(), await bodiesInScene()]).toEqual([1, 0]);
});

test('an upright phone shows all six, and a double click leads one of them into Willowmere', async () => {
  await enterRoom();
  await page.setViewportSize({ width: 390, height: 844 });
  // The camera widens for the narrow window, and pixels measured before that would be wrong.
  await page.waitForFunction(() => camera.fov > 70);
  // The middle of 390 is 195, so a distance below 185 keeps each chest between 10 and 380, more
  // than ten pixels from either edge.
  for (let i = 0; i < 6; i++) expect(Math.abs((await pixelOf(i))[0] - 195)).toBeLessThan(185);
  await page.evaluate(() => {
    Settings.set('fullscreenOnPlay', false);
    MapManager.viewDistanceCap = 60;
  });
  await page.mouse.dblclick(...(await pixelOf(1)));
  await arrival(page);
  // The view is back at 45 although the room had widened it past 70, and the room itself is gone.
  expect(await page.evaluate(() => [MC!.name, camera.fov, StateManager.get('login').room])).toEqual(['Torv', 45, null]);
  expect(game.errors).toEqual([]);
});
