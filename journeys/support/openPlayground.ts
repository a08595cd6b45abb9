import type { Page } from 'playwright';
import type { Character } from '#host/servers/Character';
import { makeItem } from '#host/servers/itemRows';
import { restore } from '#host/servers/makeCharacter';
import { joinZone } from '#host/servers/testing/joinZone';
import { tellSlots } from '#host/servers/zone/rules/belongings';
import { gainExp } from '#host/servers/zone/rules/character/growth';
import type { Player } from '#host/servers/zone/types';
import { SAMPLE_PASSWORD } from '#host/settings';
import { CORE_MANIFEST } from '#src/states/login/CORE_MANIFEST';
import { arrival, travel } from './arrival';
import { type GameOptions, openGame } from './openGame';
import { skipGreetings } from './skipGreetings';
import { stopDrawing } from './stopDrawing';

/** Metres of land around a player whose page isn't drawn: the rest would take most of the way in. */
const UNSEEN_VIEW = 60;

export interface Who {
  /** The character's; Torv and Warden are there from the start, any other is made with an account of its own. */
  name?: string;
  /** Metres; else where newcomers arrive. */
  at?: { x: number; y: number; zoneNo?: number };
  /** Changes the character before it comes: its level, job, skills, bag. It then has full health. */
  prepare?(character: Character): void;
  /** The news and the guides open as for a newcomer; else they count as read. */
  greeted?: boolean;
}

interface InBrowser extends Who {
  /** For screenshots; drawing takes most of the machine. */
  draw?: boolean;
  /** Where the page is fetched, if not from the host itself: see `Line`. */
  url?: string;
  /** Runs in the page, before its scripts. */
  beforeLoad?(): void;
}

/**
 * The shortest way into the world, for journeys and screenshots: the built client, without title and login.
 *
 *     const game = await openPlayground();
 *     const { page, player, give, send } = await game.enter();     // Torv stands in Willowmere
 *     const ann = await game.invite({ name: 'Ann' });              // without a page: ann.client.moveTo(…)
 *     await game.close();
 */
export async function openPlayground({ config, ...options }: GameOptions = {}) {
  const game = await openGame({
    production: true,
    path: '/appversion',
    config: { state: 'empty', ...config },
    ...options,
  });
  const { accounts, world, zone } = game.host.games;
  const { zones } = zone;
  let unusedPage: Page | undefined = game.page;

  function findAccount({ name = 'Torv', at, prepare }: Who) {
    if (!accounts.hasCharacter(name)) accounts.add(`${name}-account`, SAMPLE_PASSWORD, 0, name);
    const account = accounts.all.find(({ characters }) => characters.some((each) => each.name === name))!;
    const character = account.characters.find((each) => each.name === name)!;
    character.zoneNo = at?.zoneNo ?? character.zoneNo;
    if (at) character.position.set(at.x, at.y);
    prepare?.(character);
    restore(character);
    return { account, character };
  }

  const playerOf = (character: Character) => [...zones.players].find((each) => each.character === character)!;

  /** A page with the client started, and in no state. */
  async function startPage({ draw, greeted, beforeLoad, url = game.host.url }: InBrowser = {}): Promise<Page> {
    const page = unusedPage ?? (await game.newPage('/appversion'));
    unusedPage = undefined;
    if (!draw) await stopDrawing(page);
    if (beforeLoad) await page.addInitScript(beforeLoad);
    await page.goto(url);
    await whenStarted(page, draw);
    if (!greeted) await skipGreetings(page, game.host);
    return page;
  }

  /** Also for a page that was loaded anew. */
  async function whenStarted(page: Page, draw = false): Promise<void> {
    await page.waitForFunction(() => globalThis.StateManager?._activeState && __tbSocketIo.connected);
    await page.evaluate((keys) => new Promise<void>((done) => GDM.get(...keys, () => done())), CORE_MANIFEST);
    if (!draw) await page.evaluate((cap) => void Object.assign(MapManager, { viewDistanceCap: cap }), UNSEEN_VIEW);
  }

  /** Sets out for the world, and doesn't wait for the arrival. */
  async function setOut(page: Page, who: Who = {}): Promise<Character> {
    const { account, character } = findAccount(who);
    if (!who.greeted) await skipGreetings(page, game.host);
    await page.evaluate(connectAsChosen, {
      port: world.port,
      ticket: accounts.issueTicket(account),
      password: SAMPLE_PASSWORD,
      name: character.name,
    });
    return character;
  }

  return {
    ...game,
    zones,
    playerOf,
    villager: (npcNo: number) => [...zones.villagers.values()].find((each) => each.npcNo === npcNo)!,
    startPage,
    whenStarted,
    setOut,

    /** A browser whose character stands in the world, the load screen gone. The first one is `game.page`. */
    async enter(who: InBrowser = {}) {
      const page = await startPage(who);
      const character = await setOut(page, who);
      await arrival(page);
      const player = playerOf(character);
      return {
        page,
        ...handleOn(player),
        /** A teleport, up to the arrival. */
        send: (x: number, y: number, zoneNo = player.zoneNo) =>
          travel(page, player, () => zones.send(player, zoneNo, { x, y })),
      };
    },

    /** Company without a page: the game's own `client` on a plain connection, and what it has `heard`. */
    async invite(who: Who & { name: string }) {
      const { account, character } = findAccount(who);
      const guest = await joinZone(game.host.games, account.name, SAMPLE_PASSWORD);
      return { ...guest, ...handleOn(playerOf(character)) };
    },
  };
}

export type Playground = Awaited<ReturnType<typeof openPlayground>>;
export type Visitor = Awaited<ReturnType<Playground['enter']>>;

/** The server's side of a player. */
function handleOn(player: Player) {
  const { character } = player;
  return {
    player,
    character,
    /** Puts an item into the bag, and names its slot. */
    give(itemType: number, itemNo: number, quantity?: number): number {
      const slot = character.bag.add(makeItem(itemType, itemNo, quantity)!);
      tellSlots(player, slot);
      return slot;
    },
    /** Level by level, as experience does it. */
    raiseTo(level: number): void {
      while (character.level < level) gainExp(player, player.reckoned.stats.getNeedRawExp() - character.exp);
    },
  };
}

/** Runs in the page: what the login does once a character is chosen. */
function connectAsChosen({
  port,
  ticket,
  password,
  name,
}: {
  port: number;
  ticket: number;
  password: string;
  name: string;
}) {
  // From here on the page is a player's: leaving the game leads to the title.
  delete (globalThis as { config?: { state?: string } }).config!.state;
  const world = new WorldClient();
  netWorld = world;
  world.connect('127.0.0.1', port, ticket, password, () =>
    world.selectCharacter(name, ({ gameIp, gamePort, transferKey1 }) => {
      netGame = new GameClient();
      netGame.connect(gameIp, gamePort, transferKey1, password, () => StateManager.prepareAndSwitch('pregame'));
    }),
  );
}
