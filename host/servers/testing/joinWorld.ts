// It also lets the clients load without a page
import '#src/net/testing/offlineClient';
import type { GameServers } from '../startGameServers';
import { plugIn } from './plugIn';

const { WorldClient } = await import('#src/net/WorldClient');

/** Brings a character onto the world server: the game's own client on a plain connection, without a page. */
export async function joinWorld({ accounts, world }: GameServers, name: string, password: string) {
  const client = new WorldClient();
  plugIn(client.socket, world.port);

  /** Everything told since the last look. */
  let heard: [event: string, data: object][] = [];
  client._emitPE = (event, data) => {
    heard.push([event, data as object]);
    client.emit(event, data);
  };
  const account = accounts.find(name)!;
  const ticket = accounts.issueTicket(account);
  await new Promise<void>((done) => client.connect('', 0, ticket, password, done));
  const [character] = account.characters;
  await new Promise((done) => client.selectCharacter(character.name, done));
  return {
    client,
    character,
    take() {
      const taken = heard;
      heard = [];
      return taken;
    },
  };
}
