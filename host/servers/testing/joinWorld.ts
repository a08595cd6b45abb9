import '../../relay/directTransport';
import { WorldClient } from '#src/net/WorldClient';
import type { EventEmitter } from '#src/util/EventEmitter';
import type { GameServers } from '../startGameServers';

/** Brings a character onto the world server: the game's own client on a plain connection, without a page. */
export async function joinWorld({ accounts, world }: GameServers, name: string, password: string) {
  const client = new WorldClient();

  /** Everything told since the last look. */
  let heard: [event: string, data: object][] = [];
  client._emitPE = (event, data) => {
    heard.push([event, data as object]);
    (client as EventEmitter).emit(event, data);
  };
  const account = accounts.find(name)!;
  const ticket = accounts.issueTicket(account);
  await new Promise<void>((done) => client.connect('127.0.0.1', world.port, ticket, password, done));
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
