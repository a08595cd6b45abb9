import type { Page } from 'playwright';

/** Within the page: an operation that answers through a callback, as a promise. */
function ask<A extends unknown[], R extends unknown[]>(
  operation: (...call: [...A, (...reply: R) => void]) => void,
  ...call: A
): Promise<R[0]> {
  return new Promise((done) => operation(...call, (...reply) => done(reply[0])));
}

declare global {
  var askServer: typeof ask;
}

/** Waits until the page can reach the game servers, and gives it `askServer`. */
export async function reachServers(page: Page): Promise<void> {
  await page.waitForFunction(() => globalThis.__tbSocketIo?.connected);
  await page.evaluate(`globalThis.askServer = ${ask}`);
}

/**
 * Takes a page into the game by the clients' own operations, without any window: `netWorld` and `netGame` are then
 * open, and the account's first character stands in its zone.
 */
export async function enterZone(page: Page, account = 'player', password = 'lakeside'): Promise<void> {
  await reachServers(page);
  await page.evaluate(
    async ([name, word]) => {
      const login = new LoginClient();
      await askServer(login.connect.bind(login), '127.0.0.1', 45510);
      const { result, servers } = await askServer(login.login.bind(login), name, word);
      if (result !== 0) throw new Error(`The login server refused with code ${result}.`);
      const toWorld = await askServer(login.selectServer.bind(login), servers[0].id, 1);
      login.end();

      const world = new WorldClient();
      await askServer(world.connect.bind(world), toWorld.worldIp, toWorld.worldPort, toWorld.transferKey1, word);
      const { characters } = await askServer(world.characterList.bind(world));
      const toZone = await askServer(world.selectCharacter.bind(world), characters[0].name);

      const game = new GameClient();
      await askServer(game.connect.bind(game), toZone.gameIp, toZone.gamePort, toZone.transferKey1, word);
      await askServer(game.joinZone.bind(game), 0);
      netWorld = world;
      netGame = game as NonNullable<typeof netGame>;
    },
    [account, password] as const,
  );
}
