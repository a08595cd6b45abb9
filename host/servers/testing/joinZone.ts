import '../../relay/directTransport';
import '#src/net/testing/withoutPage';
import type { RecordsOf } from '#src/net/assembleClient';
import { GameClient } from '#src/net/GameClient';
import type { EventEmitter } from '#src/util/EventEmitter';
import type { GameServers } from '../startGameServers';

type Events = RecordsOf<GameClient>;

/** Brings an account's first character into its zone: the game's own client on a plain connection, without a page. */
export async function joinZone({ accounts, zone }: GameServers, name: string, password: string) {
  const account = accounts.find(name)!;
  const [character] = account.characters;
  const client = new GameClient();
  const heard: [event: string, data: unknown][] = [];
  client._emitPE = (event, data) => {
    heard.push([event, data]);
    (client as EventEmitter).emit(event, data);
  };

  const ticket = accounts.issueTicket(account, character);
  await new Promise<void>((done) => client.connect('127.0.0.1', zone.port, ticket, password, done));
  const { objectIdx } = await new Promise<{ objectIdx: number }>((done) => client.joinZone(0, done));
  // Once this is answered, all that the zone shows to a newcomer has arrived too
  await new Promise<unknown>((done) => client.on('storage_list', done).storageOpen());

  return {
    client,
    account,
    character,
    objectIdx,
    heard,
    /** Asks for something, and waits until the events of that name have arrived; gives back what the last carries. */
    async ask<K extends keyof Events & string>(request: () => void, event: K): Promise<Events[K]> {
      heard.length = 0;
      request();
      return new Promise((done) => {
        const wait = setInterval(() => {
          const found = heard.findLast(([each]) => each === event);
          if (!found) return;
          clearInterval(wait);
          done(found[1] as Events[K]);
        }, 1);
      });
    },
  };
}
