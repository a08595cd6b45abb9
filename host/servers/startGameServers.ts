import { PvmPolicy } from '#src/gamedata/combat/PvmPolicy';
import { passwordDigest } from '#src/platform/passwordDigest';
import type { GameServerAddress } from '../relay/Relay';
import { Accounts } from './Accounts';
import { openWorld } from './data/openWorld';
import { Director } from './events/Director';
import { loginServer } from './login/loginServer';
import { makeReady } from './makeCharacter';
import { worldServer } from './world/worldServer';
import { type ZoneOptions, ZoneServer } from './zone/ZoneServer';

/** The one address that the client knows; the others it hears from the servers. */
const LOGIN_ADDRESS = { host: '127.0.0.1', port: 45510 } as const;
const WORLD_NAME = 'Lakeside';
const STAFF_LEVEL = 950;

export interface GameOptions extends ZoneOptions {
  /** The folder whose tables the game is played by. */
  world: string;
  /** Else the same as the player's; there is no staff account with an empty one. */
  staffPassword?: string;
}

/** The login, world and zone server on free ports of this machine, for playing and testing. */
export async function startGameServers(password: string, options: GameOptions) {
  const { staffPassword = password } = options;
  const closeWorld = await openWorld(options.world);
  // These servers reckon blows at monsters in the newer way, and tell their clients so
  PvmPolicy.applyFromServer({ enabled: true });

  const accounts = new Accounts();
  makeReady(accounts.add('player', password, 0, 'Torv'));
  if (staffPassword) accounts.add('staff', staffPassword, STAFF_LEVEL, 'Warden');
  accounts.testers.push({ name: 'tester', digest: passwordDigest(password) });

  const zone = new ZoneServer(accounts, options);
  const world = worldServer(accounts, WORLD_NAME, zone);
  const login = loginServer(
    accounts,
    WORLD_NAME,
    () => world.port,
    () => zone.peers.size,
  );
  const servers = [login, world, zone];
  await Promise.all(servers.map((server) => server.listen(0)));

  const at = (port: number) => ({ host: '127.0.0.1', port });
  const addresses: GameServerAddress[] = [{ ...LOGIN_ADDRESS, at: at(login.port) }, at(world.port), at(zone.port)];
  const events = new Director({ accounts, zone });
  return {
    accounts,
    events,
    login,
    world,
    zone,
    /** What the relay may dial. */
    addresses,
    close() {
      events.stopAll();
      return Promise.all(servers.map((server) => server.close())).finally(closeWorld);
    },
  };
}

export type GameServers = Awaited<ReturnType<typeof startGameServers>>;
