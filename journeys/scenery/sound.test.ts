/*
 * Plays the game with sound on and checks what the browser was told to play. A script put in
 * before the page's own wraps decoding, connecting and media playback, and keeps a record in the
 * page; the helpers turn that record into names of sounds and of running tracks, mostly by
 * polling, as sounds follow their cause with a delay. Except for the first test, which opens a
 * fresh page, the tests share one visitor and run in order, each taking up the place and hour the
 * last one left.
 */
import { readFileSync } from 'node:fs';
import type { ConsoleMessage, Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { soundPath } from '#sampleworld/sounds/paths';
import { SOUNDS } from '#sampleworld/tables/sounds';
import { PLACES } from '#sampleworld/tables/zones/places';
import { SND } from '#src/audio/SND';
import { ITEMTYPE } from '#src/constants/items';
import { clickGround } from '../support/handsOn';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';
import { stopDrawing } from '../support/stopDrawing';

declare global {
  /** Each sound that was started, known by the sum of its file's bytes, and each track that was. */
  var recorded: { plays: { sum: number; gain: number }[]; tracks: HTMLMediaElement[]; crossings: number };
}

/**
 * Finds a sound's name by the sum of its file's bytes, which the page can work out as well. Two
 * files with the same sum would share an entry, so the sums have to differ.
 */
const NAMES = new Map(
  Object.values(SOUNDS).map(({ NAME }) => [
    readFileSync(`world/${soundPath(String(NAME))}`).reduce((sum, byte) => sum + byte, 0),
    String(NAME),
  ]),
);
const GREEN = { x: 5194, y: 5180 };
/** Ticks of the day's clock. */
const [NOON, MIDNIGHT] = [30, 80];

let game: Playground;
let warden: Visitor;
let page: Page;

/** Runs in the page, before its scripts. */
function record(): void {
  globalThis.recorded = { plays: [], tracks: [], crossings: 0 };
  // Leads from a decoded buffer back to the sum of the file it came from.
  const sums = new WeakMap<object, number>();
  const { decodeAudioData } = AudioContext.prototype;
  AudioContext.prototype.decodeAudioData = async function (bytes) {
    // Summed before decoding, because decodeAudioData detaches the bytes it is given.
    const sum = new Uint8Array(bytes).reduce((all, byte) => all + byte, 0);
    const audio = await decodeAudioData.call(this, bytes);
    sums.set(audio, sum);
    console.info(`decoded ${sum}`);
    return audio;
  };
  // A connect of their own hides the inherited one for buffer sources alone, so other nodes
  // connect unrecorded. Buffer and gain are read at this moment and must have been set before it.
  Object.assign(AudioBufferSourceNode.prototype, {
    connect(this: AudioBufferSourceNode, stage: GainNode) {
      recorded.plays.push({ sum: sums.get(this.buffer!)!, gain: stage.gain.value });
      return AudioNode.prototype.connect.call(this, stage as never);
    },
  });
  const { play } = HTMLMediaElement.prototype;
  HTMLMediaElement.prototype.play = function () {
    if (!recorded.tracks.includes(this)) recorded.tracks.push(this);
    return play.call(this);
  };
  // Looks every 50 ms whether more than one track can be heard; such looks are the evidence that
  // one track faded into another instead of simply following it.
  setInterval(() => {
    if (recorded.tracks.filter(({ paused, volume }) => !paused && volume > 0).length > 1) recorded.crossings++;
  }, 50);
}

const plays = async () =>
  (await page.evaluate(() => recorded.plays)).map(({ sum, gain }) => ({ name: NAMES.get(sum)!, gain }));
/**
 * Other sounds may be among them, and the order is free.
 */
const hears = (...names: string[]) =>
  expect.poll(async () => [...new Set((await plays()).map(({ name }) => name))]).toEqual(expect.arrayContaining(names));
/**
 * A track counts until it is paused, even at volume 0, so a single name means that the previous
 * track has really stopped. The default page is looked up at each call, after beforeAll has set
 * it.
 */
const music = (on = page) =>
  on.evaluate(() =>
    recorded.tracks.filter((it) => !it.paused && it.currentTime > 0).map(({ src }) => src.match(/(\w+)\.MP3/)![1]),
  );

beforeAll(async () => {
  game = await openPlayground({ sound: true });
  // Init scripts act on pages loaded later, so this has to come before the visitor enters.
  await game.page.addInitScript(record);
  warden = await game.enter({ name: 'Warden', at: GREEN });
  page = warden.page;
  await page.evaluate((tick) => WorldEnv.syncTime(tick), NOON);
});
afterEach(async () => {
  expect(game.errors).toEqual([]);
  // Sounds are forgotten between tests, so that none can pass on an earlier one's. The tracks stay
  // listed, as the music plays on.
  await page.evaluate(() => void (recorded.plays = []));
});
afterAll(() => game.close());

test('what is asked for before the first click is never heard, and the music starts with that click', async () => {
  const fresh = await game.browser.newPage();
  await stopDrawing(fresh);
  await fresh.addInitScript(record);
  // From inside: whatever a test runs in a page counts as a click.
  await fresh.addInitScript((row) => {
    // So may the test runner's own looks at the page: the browser is kept as silent as it is before any.
    const { resume } = AudioContext.prototype;
    // Hides the inherited state until the page first calls resume, which deletes this property and
    // lets the real state show again.
    Object.defineProperty(AudioContext.prototype, 'state', { configurable: true, value: 'suspended' });
    AudioContext.prototype.resume = function () {
      Reflect.deleteProperty(AudioContext.prototype, 'state');
      return resume.call(this);
    };
    const timer = setInterval(() => {
      if (!globalThis.StateManager?._activeState) return;
      clearInterval(timer);
      SoundManager.play(row);
      GDM.get('list_zone', (zones) => SoundManager.setZone(zones.row(4)));
    }, 50);
  }, SND.LEVEL_UP);
  const isFanfare = (sum: number) => NAMES.get(sum) === 'UI/LEVEL_UP';
  const predicate = (line: ConsoleMessage) => isFanfare(Number(line.text().replace('decoded ', '')));
  // Listening starts together with loading, so the line cannot slip by unheard. Once it has come,
  // the fanfare is decoded, and its silence after the click is not just a matter of a late file.
  await Promise.all([fresh.waitForEvent('console', { predicate, timeout: 90_000 }), fresh.goto(game.host.url)]);
  await fresh.mouse.click(600, 300);
  await expect.poll(() => music(fresh)).toEqual(['TITLE_DAY']);
  expect((await fresh.evaluate(() => recorded.plays)).filter(({ sum }) => isFanfare(sum))).toEqual([]);
  await fresh.close();
});

test('walking, windows, a potion and a spell are heard', async () => {
  await clickGround(page, { x: GREEN.x + 5, y: GREEN.y - 3 });
  await hears('STEP/GRASS');
  await page.keyboard.press('o');
  await page.click('.options > .button.close');
  await hears('UI/WINDOW_OPEN', 'UI/CLICK', 'UI/WINDOW_CLOSE');

  const slot = warden.give(ITEMTYPE.USE, 1, 2);
  // The host hands the potion over, so the page has to learn of it before it can be used.
  await page.waitForFunction((at) => MC!.inventory.findBySlot(at), slot);
  await page.evaluate((at) => MC!.inventory.useItem(MC!.inventory.findBySlot(at)!), slot);
  await hears('ITEM/DRINK');
  await page.evaluate(() => MC!.skills.useSkill(MC!.skills.skills.find(({ skillIdx }) => skillIdx === 921)!));
  await hears('SKILL/GATHER', 'SKILL/MEND');
});

test('a sound is as loud as its distance says, and no more play at once than the table allows', async () => {
  // addScalar moves every axis, and metres / √2 on two of them makes the full distance on the
  // ground: 24 becomes about 16.97 each way, and √(2 × 16.97²) is 24 again.
  await page.evaluate((row) => {
    for (const metres of [50, 24, 3, 3, 3])
      SoundManager.play(row, { position: MC!.position.clone().addScalar(metres / Math.SQRT2) });
  }, SND.ITEM_CRISTAL);
  await hears('ITEM/CRYSTAL');
  const crystals = (await plays()).filter(({ name }) => name === 'ITEM/CRYSTAL');
  // Of five calls two are expected: 50 metres is out of hearing, 24 gives half the gain, and the
  // first at 3 metres gives the full one. The other two at 3 metres are over the limit.
  expect(crystals.map(({ gain }) => gain)).toEqual([expect.closeTo(0.5), 1]);
});

test('a fight has its swings, its blows and a voice', async () => {
  const { x, y } = PLACES[1].herds[0];
  await warden.send(x, y);
  await page.evaluate(() => StateManager.get('game')._setAutoAttack(true));
  await hears('VOICE/CHIRP_HURT');
  // Matched by pattern, since which of the blows falls is left open.
  await expect.poll(async () => (await plays()).map(({ name }) => name).join()).toMatch(/FIGHT\/(HIT|THUMP)_/);
  await expect.poll(async () => (await plays()).map(({ name }) => name).join()).toMatch(/FIGHT\/(SWING_|CAST)/);
  // Ends the attack, so that the fight does not run on into the next test.
  await page.evaluate(() => StateManager.get('game')._setAutoAttack(false));
});

test('the music crosses over with the hour and the land, and rests on the hidden one of two screens', async () => {
  // Sets the count of crossings back, makes the change, waits until the new track is the sole one
  // left, and then asks that both were heard together at one look or more.
  const crossesOverTo = async (track: RegExp, change: () => Promise<unknown>) => {
    await page.evaluate(() => void (recorded.crossings = 0));
    await change();
    await expect.poll(() => music()).toEqual([expect.stringMatching(track)]);
    expect(await page.evaluate(() => recorded.crossings)).toBeGreaterThan(0);
  };
  await page.evaluate((tick) => WorldEnv.syncTime(tick), NOON);
  await expect.poll(() => music()).toEqual(['WILLOWMERE_DAY']);
  await crossesOverTo(/WILLOWMERE_NIGHT/, () => page.evaluate((tick) => WorldEnv.syncTime(tick), MIDNIGHT));
  await crossesOverTo(/UNDERCROFT/, () => warden.send(PLACES[2].start.x, PLACES[2].start.y, 2));

  await page.evaluate(() => SoundManager.setDualHidden(true));
  // Not polled, unlike the return below: hiding has to silence the music at once.
  expect(await music()).toEqual([]);
  await page.evaluate(() => SoundManager.setDualHidden(false));
  await expect.poll(() => music()).toEqual([expect.stringMatching(/UNDERCROFT/)]);
});
