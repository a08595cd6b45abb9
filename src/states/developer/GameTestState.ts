import { config } from '../../config';
import { NETLOGINREPLY } from '../../constants/serverCodes';
import type { StatusDialog } from '../../gui/dialogs/login/StatusDialog';
import type { Read } from '../../net/PacketType';
import type { loginReply, selectServerReply } from '../../net/packets/login';
import type { selectCharacterReply } from '../../net/packets/world/characters';
import { enumToName } from '../../util/debug/enumToName';
import { CORE_MANIFEST } from '../login/CORE_MANIFEST';
import { LOGIN_PORT } from '../login/LoginState';
import { State } from '../State';

/** In local storage; made if they are missing, so that a developer finds them to fill in. */
const STORED = { autologin_user: '', autologin_char: '', autologin_server: 'Lakeside' };

/** The developer's own, from the configuration or the page's address, where a space reads %20. */
const setting = (name: 'testHost' | 'testServer' | 'testChannel') => decodeURIComponent(String(config[name] ?? ''));

/**
 * For developers: into the world without title and windows, as `autologin_user` of the local storage. It asks for the
 * password, which is stored nowhere. Nothing is tried twice.
 *
 *     /#state=gametest,testHost=127.0.0.1,testServer=Lakeside,testChannel=Channel 1
 */
export class GameTestState extends State {
  #status!: StatusDialog;
  #password = '';

  override enter(): void {
    for (const [key, value] of Object.entries(STORED)) {
      if (localStorage.getItem(key) === null) localStorage.setItem(key, value);
    }
    const user = localStorage.getItem('autologin_user');
    this.#password = (user && prompt(`Password of ${user}`)) || '';
    if (!user || !this.#password) {
      console.warn('An account name (autologin_user in the local storage) and a password must both be given.');
      return;
    }
    if (!setting('testHost')) {
      console.warn('testHost, testServer and testChannel must be given, in the address or the configuration.');
      return;
    }
    this.#status = ui.statusDialog('Connecting...');
    GDM.get(...CORE_MANIFEST);
    const login = new LoginClient();
    netLogin = login;
    login.connect(setting('testHost'), LOGIN_PORT, () => {
      this.#status.setMessage('Connected; Logging In.');
      login.login(user, this.#password, (reply) => this.#findServer(reply));
    });
  }

  #findServer({ result, servers }: Read<typeof loginReply>): void {
    const code = result & 0x7f;
    if (code !== NETLOGINREPLY.OK) {
      this.#fail(`Failed to Login (${enumToName(NETLOGINREPLY, code)}).`);
      return;
    }
    this.#status.setMessage('Logged In; Finding Server.');
    // With or without the leading digit that players never see.
    const server = servers.find(({ name }) => [name, name.slice(1)].includes(setting('testServer')));
    if (server) this.#findChannel(server.id);
    else this.#fail('Failed to find a server.', servers);
  }

  #findChannel(serverId: number): void {
    netLogin!.channelList(serverId, ({ channels }) => {
      this.#status.setMessage('Found Server; Retrieving endpoint info.');
      const channel = channels.findLast(({ name }) => name === setting('testChannel'));
      if (channel) netLogin!.selectServer(serverId, channel.id, (reply) => this.#connectWorld(reply));
      else this.#fail('Failed to find a channel.', channels);
    });
  }

  #connectWorld({ worldIp, worldPort, transferKey1 }: Read<typeof selectServerReply>): void {
    this.#status.setMessage('Found Endpoint; Connecting to World Server.');
    netLogin!.end();
    netLogin = null;
    const world = new WorldClient();
    netWorld = world;
    world.connect(worldIp, worldPort, transferKey1, this.#password, () => {
      this.#status.setMessage('Connected to World Server.  Loading characters.');
      world.characterList(({ characters }) => {
        this.#status.setMessage('Loaded characters; Selecting one.');
        if (characters.length === 0) {
          this.#fail('Failed to find a character.', characters);
          return;
        }
        const name = localStorage.getItem('autologin_char') || characters[0].name;
        // The title isn't there to load what the player is made of.
        GDM.get(...CORE_MANIFEST, () => world.selectCharacter(name, (reply) => this.#connectZone(reply)));
      });
    });
  }

  #connectZone({ gameIp, gamePort, transferKey1 }: Read<typeof selectCharacterReply>): void {
    this.#status.setMessage('Character Selected. Connecting to Game Server.');
    StateManager.prepare('pregame', () => {
      netGame = new GameClient();
      // At once: the character may lie in the same read as the answer.
      netGame.connect(gameIp, gamePort, transferKey1, this.#password, () => {
        this.#password = '';
        this.#status.close();
        StateManager.switch('pregame');
      });
    });
  }

  /** `offered` is the list that lacked what was sought. */
  #fail(message: string, offered?: readonly object[]): void {
    if (offered) console.log(offered);
    this.#status.setMessage(message);
    this.#password = '';
    (netWorld ?? netLogin)?.end();
    netLogin = netWorld = null;
  }
}

StateManager.register('gametest', GameTestState);
