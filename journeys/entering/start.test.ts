/*
 * Checks how the page starts and what it does when something it needs is missing: a style sheet, a
 * script, its configuration, WebGL, a template, or readable settings. Most tests open a page of
 * their own on the host of `game`, which serves the built client in the empty state, and use
 * `started` to know that it is up and `wallOf` to read the error that fills the screen. Failures
 * are made by routes or scripts put in place before the load they are meant for. The last group
 * uses a second game that names the first one's host in its configuration.
 */
import type { Page } from 'playwright';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { type Game, openGame } from '../support/openGame';
import { stopDrawing } from '../support/stopDrawing';

/** Every name that the rest of the client, the console and the second screen count on after start-up. */
const PUBLISHED = `
  NativeDataCache DualClient netLogin netWorld netGame __tbWhenSession __tbDataUrl __tbSessionArrived
  MOTION_TABLE AVTBODYPART
  Int64 Color4 DebugLogger netConsole luaConsole qsdConsole BinaryReader EventEmitter StrToHashKey Font MultiWait
  normalizePath slerp1d enumToName debugValidateProps VIRTUAL_FUNC
  LoginClient WorldClient GameClient InputManager DataManager MutableData Settings
  WorldEnv Weather SoundManager SoundEvents
  TORVLoader CharacterList NpcChatData NpcConData LangTable DDS EffectData HeightmapData ZoneChunkData LightmapData
  ParticleSystemData QuestLogicData QsdBundle DataTable StringTable TilemapData CameraSpec SkeletonData AnimationData
  Mesh ZoneData ModelList
  CameraAnimator GeometryAnimator SkeletonAnimator ObjectAnimator IndexedCache DataCache
  ItemPawn NpcPawn CharPawn WingFlap WingDust GemDust GemAura ABILTYPE
  AchievementData CharStats ClanData CompensationData ClanSkillData ClanGradeColors ClanHouseData Bestiary BuffData
  CartData CombatPace PvmPolicy CraftData FateData FriendsData GemData GradeData HotIcons IngStatus InventoryData
  JobStats ItemNameColors ItemMallData ItemModData ItemTrackerData PointsTrackerData ItemRestrict ItemJobs McStats
  MedalData NpcStats PartyData PartyFinder QuestData QuestGuide ShopData SkillData StorageData SummonGauge TradeData
  UnionData UnionShopData VendShopData
  EffectManager BulletEffect ScreenShake BossRageScene KotdScene KotdWatch QuestTrail PetClaimBubble PetPerch
  MapManager GateEditor GemAnchors GemEditor NpcEditor ClanPhoto ClanFlags OrthoSprite
  LoadScreen ConnectionOverlay DebugHelper NetManager DamageRender PreviewRender EventState
  BossHunt Rankings LastManStanding TugOfWar RedLight DragonEgg EggCourier KingOfTheDragon SeasonEvent Duel Pet
  PetEmotes PetCosmetics PetItems MountData LottoData LuckySpinData SlotMachineData InviteData PvpProfile PetShop ClanWar
  GC FreeCam GCM iconManager tooltipManager
  ShaderManager TextureManager LowTextures WebGPUSwitch ModelListManager LightmapManager MorphAnimManager
  ItemDataManager SkillDataManager luaFunctions QuestScriptManager Conversation NpcConversation
  GZM GameObject ProxyObject ItemObject ActorObject MobObject NpcObject CharObject MyCharacter
  StateManager ui AndroidShell AppUpdate DataDownload CombatFx GDM MC
  renderer APPLE_MOBILE MAX_PIXEL_RATIO isAppleMobile scene camera skyScene skyObject spriteScene spriteCam clock
  ambientLight directionalLight AMBIENT_BASE DIFFUSE_BASE debugCamera debugControls debugCamFrust debugInput debugGui
  launchStateName`;

let game: Game;

beforeAll(async () => {
  game = await openGame({ production: true, config: { state: 'empty' } });
  // The tests open pages of their own, so only the host and the browser of this game are kept.
  await game.page.close();
});
afterAll(() => game?.close());

/**
 * Both are needed: an active state tells that the client runs, and the hidden load screen that it
 * has let go of the start.
 */
const started = (page: Page) =>
  page.waitForFunction(() => globalThis.StateManager?._activeState && document.getElementById('loadScreen')!.hidden);
const wallOf = (page: Page) => page.locator('#fatalOverlayBody');

/** Loads the page anew while the host refuses its style sheet twice; the load screen must get its look all the same. */
async function loseStyles(page: Page): Promise<void> {
  // Counts 2 and 1 are refused, 0 goes through and leaves -1. A value below zero thus proves that
  // a third request was made.
  let refusals = 2;
  await page.route(/\/(boot|assets)\/[^/]+\.css$/, (route) =>
    refusals-- > 0 ? route.fulfill({ status: 503 }) : route.continue(),
  );
  // Returns as soon as the new document arrives, without waiting for the style sheets that are
  // being refused.
  await page.reload({ waitUntil: 'commit' });
  await page.waitForFunction(() => getComputedStyle(document.getElementById('loadScreen')!).position === 'fixed');
  expect(refusals).toBeLessThan(0);
}

test('the page boots into the empty state, runs frames and flies the debug camera', async ({ onTestFinished }) => {
  const { page, errors, close } = await openGame({ path: '/#state=empty' });
  // Registered at once, so that this game is closed even when an expectation fails.
  onTestFinished(close);
  await started(page);
  // `in` asks whether the name exists, not whether it has a value, so names that are still
  // undefined or null after the start count as published.
  expect(
    await page.evaluate((names) => names.filter((name) => !(name in globalThis)), PUBLISHED.trim().split(/\s+/)),
  ).toEqual([]);
  const states = ['test', 'login', 'gametest', 'pregame', 'game', 'particle', 'movgen', 'empty'];
  const active = (names: string[]) => names.filter((name) => StateManager.get(name) === StateManager._activeState);
  expect(await page.evaluate(active, states)).toEqual(['empty']);

  const meter = page.locator('#fpsMeter canvas').first();
  expect(await meter.isVisible()).toBe(false);
  await page.evaluate(() => Settings.set('showFps', true));
  const picture = () => meter.evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL());
  const first = await picture();
  // The meter's picture changes only if it is drawn again, which shows that frames are running.
  await expect.poll(picture).not.toBe(first);

  await page.evaluate(() => {
    // A witness for keys that reach the game. While the debug camera flies, `w` must move that
    // camera and leave the title alone; after the second backquote the same key must change it.
    InputManager.on('keydown', () => {
      document.title = 'The game heard a key';
    });
  });
  await page.keyboard.press('`');
  await page.keyboard.down('w');
  await page.waitForFunction(() => debugCamera && debugCamera.position.distanceTo(camera.position) > 10);
  await page.keyboard.up('w');
  await page.keyboard.press('`');
  expect(await page.evaluate(() => [debugCamera, document.title])).toEqual([undefined, 'Torv']);
  await page.keyboard.press('w');
  expect(await page.title()).toBe('The game heard a key');
  // Checked before `loseStyles`, whose refused requests may be reported as errors themselves.
  expect(errors).toEqual([]);
  await loseStyles(page);
});

test('the built page, too, asks again for a style sheet that was refused', async () => {
  const page = await game.newPage();
  await loseStyles(page);
  await page.close();
});

test.each([
  ['main script', /\/assets\/index-[^/]+\.js$/],
  ['configuration', /\/config\.js$/],
])('a page whose %s is lost loads itself anew, three times at most', async (_what, script) => {
  // Starts at an address without the client, so that the route and the counter are in place before
  // its first request.
  const page = await game.newPage('/appversion');
  let [losses, silences, loads] = [1, 1, 0];
  await page.route(script, (route) => {
    // Requests by a script element and requests made in another way are counted apart, and the
    // first of each kind is refused. `silences < 0` below shows that the second kind was asked for
    // again and let through.
    const isLost = route.request().resourceType() === 'script' ? losses-- > 0 : silences-- > 0;
    return isLost ? route.fulfill({ status: 502 }) : route.continue();
  });
  page.on('request', (request) => void (loads += Number(request.isNavigationRequest())));
  await page.goto(game.host.url, { waitUntil: 'commit' });
  await started(page);
  // Two loads: the one that lost the script and the one that the page began by itself.
  expect([loads, silences < 0, await page.evaluate('config.production')]).toEqual([2, true, true]);

  // Infinity stays Infinity when counted down, so the script never arrives. The reload and the
  // page's own three tries make the four loads expected below.
  [losses, loads] = [Number.POSITIVE_INFINITY, 0];
  await page.reload({ waitUntil: 'commit' });
  await wallOf(page).getByText('The game could not be loaded.').waitFor();
  expect(loads).toBe(4);
  await page.close();
});

test('an error takes the card in the world, and fills the screen once outside it', async () => {
  const page = await game.newPage();
  await started(page);
  const fail = (message: string) =>
    page.evaluate((text) => {
      // Thrown from a timer, the error goes uncaught to the window; thrown directly, it would only
      // reject this evaluation. The 10 ms give the page time to show it.
      setTimeout(() => {
        throw new Error(text);
      });
      return new Promise((done) => setTimeout(done, 10));
    }, message);

  const inWorld = (is: boolean) =>
    page.evaluate((ready) => {
      globalThis.__tbClientReady = ready;
    }, is);

  await inWorld(true);
  await fail('A failure in the world');
  expect(await page.locator('#errorToast').innerText()).toContain('A failure in the world');
  expect(await wallOf(page).isVisible()).toBe(false);
  await inWorld(false);
  await fail('The first failure');
  await fail('The second failure');
  expect(await wallOf(page).innerText()).toContain('The first failure');
  // The wall keeps the first failure, as later ones are often only its consequences.
  expect(await wallOf(page).innerText()).not.toContain('The second failure');
  await page.close();
});

test('a lost graphics context restarts the page once', async () => {
  const page = await game.newPage();
  // Waits for a running client, takes its context away and returns what the wall says. The context
  // is held by the listener, so `restore` can give it back later from outside.
  const lose = async () => {
    await started(page);
    await page.evaluate(() => {
      const context = renderer.getContext!().getExtension('WEBGL_lose_context')!;
      context.loseContext();
      // A context can be given back only after its loss has been told.
      renderer.domElement.addEventListener('restore', () => context.restoreContext());
    });
    await wallOf(page).waitFor();
    return wallOf(page).innerText();
  };
  const restore = () => page.evaluate(() => renderer.domElement.dispatchEvent(new Event('restore')));

  expect(await lose()).toContain('It will restart by itself');
  // The wait for the load begins before the context is restored, or a quick restart could be
  // missed.
  await Promise.all([page.waitForEvent('load'), restore()]);
  expect(await lose()).toContain('Reload the page to start again.');
  // After the second loss the page must not restart. The logged line proves that the context did
  // come back, so the wall that still stands is not just waiting for it.
  const reported = page.waitForEvent('console', (line) => line.text() === '[render] WebGL context restored');
  await Promise.all([reported, restore()]);
  expect(await wallOf(page).isVisible()).toBe(true);
  await page.close();
});

test.each([
  ['A WebGL context could not be created.', 'HTMLCanvasElement.prototype.getContext = () => null'],
  ['The browser reports no WebGL support at all.', 'delete globalThis.WebGLRenderingContext'],
])('a device without WebGL reads what it can do: %s', async (detail, cripple) => {
  const page = await game.browser.newPage();
  // Runs before the page's own scripts, so the client finds WebGL missing from its first look.
  await page.addInitScript(cripple);
  await page.goto(game.host.url);
  await wallOf(page).waitFor();
  const text = await wallOf(page).innerText();
  expect(text).toContain('Things worth trying:');
  expect(text.trim().endsWith(detail), text).toBe(true);
  await page.close();
});

test('a window whose template is missing does not hold up the start', async () => {
  // A service worker could fetch the template itself, where the page's route would not see it;
  // blocked, it leaves the request to the route.
  const page = await game.browser.newPage({ serviceWorkers: 'block' });
  await page.route('**/templates/debug', (route) => route.abort());
  await page.goto(game.host.url);
  await started(page);
  expect(await page.evaluate(() => ui.missingTemplates())).toEqual(['debug']);
  await page.close();
});

test('settings survive a reload, and a damaged record does not keep the page from starting', async () => {
  const page = await game.newPage();
  await started(page);
  const read = async () => {
    await started(page);
    return page.evaluate(() => [Settings.get('viewDistance'), Settings.get('fpsLimit'), Settings.get('showSky')]);
  };

  await page.evaluate(() => {
    Settings.set('viewDistance', 450);
    Settings.set('fpsLimit', '30');
    Settings.set('showSky', false);
  });
  await page.reload();
  expect(await read()).toEqual([450, '30', false]);
  // The record breaks off after a comma and cannot be parsed. The client falls back to its
  // defaults as a whole: even the readable 450 becomes 300.
  await page.evaluate(() => localStorage.setItem('torv.settings', '{"viewDistance":450,'));
  await page.reload();
  expect(await read()).toEqual([300, 'unlimited', true]);
  await page.close();
});

describe('the built client', () => {
  let built: Game;

  beforeAll(async () => {
    // The first game's host serves as `siteBase`, a foreign origin that the page is allowed to
    // reach.
    built = await openGame({
      production: true,
      compress: true,
      path: '/appversion',
      config: { siteBase: game.host.url },
    });
    await stopDrawing(built.page);
  });
  afterAll(() => built?.close());

  test('reaches the title although the channel comes after the first requests, and has no developer buttons', async () => {
    const { page, host, errors } = built;
    const channel = /\/socket\.io\//;
    let late = true;
    // Closes both ways to the channel, plain requests and WebSocket, until `late` is false.
    await page.route(channel, (route) => (late ? route.abort() : route.continue()));
    await page.routeWebSocket(channel, (socket) => (late ? socket.close() : socket.connectToServer()));
    // Set up before the page opens. A 403 shows that a request went out ahead of the channel and
    // was refused; only then is the channel let through.
    const refused = page.waitForResponse((response) => response.status() === 403);
    // The address asks for the empty state and for debugging, but the built client must show the
    // login state and no debug buttons.
    await page.goto(`${host.url}/#state=empty,debug`);
    await refused;
    late = false;

    await page.waitForFunction(() => StateManager._activeState === StateManager.get('login'));
    const missing = (names: string[]) => names.filter((name) => !(name in globalThis));
    expect(await page.evaluate(missing, PUBLISHED.trim().split(/\s+/))).toEqual([]);
    expect(await page.locator('.debug:visible').count()).toBe(0);
    // The cut channel reports errors of its own, so those that name it are left out.
    expect(errors.filter((error) => !/socket\.io/.test(error))).toEqual([]);
  });

  test('may frame itself and use the hosts of its `config`, but runs no smuggled script', async () => {
    const page = await built.newPage();
    await stopDrawing(page);
    await page.goto(built.host.url);
    const found = await page.evaluate(async (site) => {
      // Turns a fetch that is blocked or fails into false, so that the results can be compared in
      // one object.
      const reaches = (address: string) =>
        fetch(address).then(
          ({ ok }) => ok,
          () => false,
        );
      const frame = Object.assign(document.createElement('iframe'), { src: '/' });
      const framed = new Promise((done) => frame.addEventListener('load', done));
      // An inline script would run as soon as it is appended. The title, read after the frame has
      // loaded, shows whether it did.
      const script = Object.assign(document.createElement('script'), { text: 'document.title = "smuggled"' });
      document.body.append(frame, script);
      await framed;
      return {
        title: document.title,
        bootedInFrame: '__showFatalError' in frame.contentWindow!,
        site: await reaches(`${site}/appversion`),
        blob: await reaches(URL.createObjectURL(new Blob())),
        stranger: await reaches(`${site.replace('127.0.0.1', 'localhost')}/appversion`),
      };
    }, game.host.url);
    // `stranger` is the same host under another name, thus another origin: it answers to `site`
    // but must be out of reach here, since `config` does not name it.
    expect(found).toEqual({ title: 'Torv', bootedInFrame: true, site: true, blob: true, stranger: false });
    await page.close();
  });
});
