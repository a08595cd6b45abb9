import { config } from '../../config';
import { NETLOGINREPLY } from '../../constants/serverCodes';
import type { StatusDialog } from '../../gui/dialogs/login/StatusDialog';
import type { Dialog } from '../../gui/widgets/Dialog';
import { eagerReading } from '../../loaders/transfer/eagerReading';
import type { Read } from '../../net/PacketType';
import type { channelListReply, loginReply, selectServerReply } from '../../net/packets/login';
import type { characterListReply, selectCharacterReply } from '../../net/packets/world/characters';
import { enumToName } from '../../util/debug/enumToName';
import { MultiWait } from '../../util/MultiWait';
import { CORE_MANIFEST } from './CORE_MANIFEST';
import { type Connectable, connectClient } from './connectClient';
import { connectRetrying, type Retrying } from './connectRetrying';
import { CharacterChoice } from './room/CharacterChoice';
import { CharacterRoom } from './room/CharacterRoom';
import { ServerLine } from './ServerLine';
import { TitleScene } from './TitleScene';
import { waits } from './waits';

type LoginReply = Read<typeof loginReply>;
type ChannelList = Read<typeof channelListReply>;
type Admission = Read<typeof selectServerReply>;
type ZoneAdmission = Read<typeof selectCharacterReply>;
type CharacterList = Read<typeof characterListReply>;

/** The way to one of the three servers. */
interface Connection<Client> {
  /** A new client for each attempt. */
  make(): Client;
  greet(client: Client, answer: () => void): void;
  connected(client: Client): void;
  /** The server keeps hanging up. Without it the attempts go on. */
  refused?(): void;
}

const LOGIN_HOST = '127.0.0.1';
export const LOGIN_PORT = 45510;
const SWITCH_LOGIN_RETRIES = 3;
const TITLE_MAP_IDX = 4;
const INSELECT_SPEED = 1.5;

/** Without these windows nobody gets past the title. */
const NEEDED_TEMPLATES = ['status', 'login', 'serverselect', 'characterselect', 'charactercreate'] as const;

const NOT_LET_IN = 'The server did not let you in. Please try again later.';
const REFUSALS: Readonly<Record<number, string>> = {
  [NETLOGINREPLY.NoRealName]: 'Account not activated. Please check your email to activate your account.',
  [NETLOGINREPLY.RefusedAccount]:
    'This account has been banned. If you believe this is a mistake, please contact the GM team.',
};

// Of the latest login, for the servers behind the first one; never written to any storage.
let activeUser: string | null = null;
let activePass: string | null = null;

/**
 * From the title to the zone server: shows the title's zone, and leads over login, server and channel to the account's
 * characters. Every step says in the one status box what it waits for; wherever a step ends for good, the box says
 * why, and its button leads back to the login window.
 */
export class LoginState extends TitleScene {
  /** For journeys. */
  readonly waits = waits;
  _connRetry: Retrying | null = null;
  _switchTimer: ReturnType<typeof setTimeout> | undefined;
  /** The player left the game for another server: logs in again by itself, from that time on. */
  _serverSwitch: { notBefore: number } | null = null;
  /** The account's characters, from their list to the end of the world server's connection or of the state. */
  room: CharacterRoom | null = null;
  /** The windows before them, once the camera has arrived. */
  characterChoice: CharacterChoice | null = null;

  #revealed = false;
  #revealTimer: ReturnType<typeof setTimeout> | undefined;
  #status: StatusDialog | null = null;
  /** The window in which the player chooses, if there is one. */
  #choice: Dialog | null = null;
  /** The Escape key stands for a phone's back button. */
  readonly #onKey = ({ key }: KeyboardEvent) => {
    if (key === 'Escape' && !this._introActive) ui.handleBackPress();
  };
  readonly #line = new ServerLine((message) => this.#refuse(message));

  override prepareOnce(callback: () => void): void {
    eagerReading.start();
    super.prepareOnce(callback);
    GDM.get(...CORE_MANIFEST);
  }

  override enter(): void {
    if (!this._serverSwitch) DualClient.setAccount(null);
    document.addEventListener('keydown', this.#onKey);
    // A developer's state doesn't know the load screen.
    const loadScreen = config.state ? null : LoadScreen;
    loadScreen?.show();
    loadScreen?.setPhase(30, 55, 'Loading game data…');

    const world = new MapManager();
    this.world = world;
    world.addToScene();
    this.#revealed = false;
    eagerReading.start();
    const reveal = () => {
      if (this.#revealed || world._tornDown) return;
      this.#revealed = true;
      eagerReading.stop();
      WorldEnv.clearZone();
      Weather.clear();
      loadScreen?.complete(() => loadScreen.hide());
      if (this._serverSwitch) this._resumeServerSelect();
      else this.playIntro();
    };

    const all = new MultiWait();
    GDM.get(...CORE_MANIFEST, all.one());
    for (const name of NEEDED_TEMPLATES) needTemplate(this, name, all.one());
    all.wait(() => {
      if (world._tornDown) return;
      loadScreen?.setPhase(55, 98, 'Loading world…');
      this.#revealTimer = setTimeout(reveal, waits.REVEAL_MS);
      world.setMap(TITLE_MAP_IDX, () => world.setViewerInfo(null, reveal));
    });
  }

  override leave(): void {
    this._connRetry?.cancel();
    clearTimeout(this._switchTimer);
    clearTimeout(this.#revealTimer);
    eagerReading.stop();
    this._serverSwitch = null;
    document.removeEventListener('keydown', this.#onKey);
    this.#line.release();
    this.#closeWindows();
    this.#emptyRoom();
    super.leave();
  }

  override update(delta: number): void {
    super.update(delta);
    this.room?.update(delta);
    this.characterChoice?.update(delta);
  }

  /** Before the state is prepared for a player who changes servers. */
  resumeAtServerSelect(): void {
    this._serverSwitch = { notBefore: Date.now() + waits.SWITCH_LOGIN_DELAY_MS };
  }

  _resumeServerSelect(): void {
    const { notBefore } = this._serverSwitch!;
    this._serverSwitch = null;
    this.flyOverLake();
    if (!activeUser || !activePass) {
      this.openLogin();
      return;
    }
    this.#say('Returning to server selection...');
    this.#loginIn(Math.max(0, notBefore - Date.now()), activeUser, activePass, SWITCH_LOGIN_RETRIES);
  }

  protected openLogin(triedName?: string): void {
    this.flyOverLake();
    const login = ui.loginDialog(triedName);
    this.#choice = login;
    login.on('done', (userName, password) => {
      this._doneLogin(userName, password, SWITCH_LOGIN_RETRIES);
    });
    // A notice of why the player is back here must not lie under it.
    for (const dialog of ui._dialogs.slice()) if (dialog instanceof ui.MessageBoxDialog) ui.bringToTop(dialog);
  }

  _doneLogin(userName: string, password: string, retriesLeft: number): void {
    const other = DualClient.otherScreenWithAccount(userName);
    if (other) {
      activeUser = activePass = null;
      this.#refuse(`That account is already playing on screen ${other}. Log in with a different account here.`);
      return;
    }
    activeUser = userName;
    activePass = password;
    this.#say('Connecting...');
    this.#connect('Connecting to login server...', {
      make: () => (netLogin = new LoginClient()),
      greet: (client, answer) => client.connect(LOGIN_HOST, LOGIN_PORT, answer),
      connected: (client) => {
        this.#line.take(client);
        this.#say('Authenticating...');
        this.#line.ask(
          (answer) => client.login(userName, password, answer),
          (reply: LoginReply) => this.#loggedIn(reply, userName, password, retriesLeft),
        );
      },
    });
  }

  #loggedIn(reply: LoginReply, userName: string, password: string, retriesLeft: number): void {
    const result = reply.result & 0x7f;
    if (result === NETLOGINREPLY.OK) {
      this.#closeWindows();
      DualClient.setAccount(userName);
      this.#openServerList(reply.servers);
    } else if (result === NETLOGINREPLY.AlreadyLoggedIn && retriesLeft > 0) {
      this.#hangUp();
      this.#say('Waiting for the server to save your character...');
      this.#loginIn(waits.SWITCH_LOGIN_RETRY_MS, userName, password, retriesLeft - 1);
    } else {
      this.#refuse(REFUSALS[result] ?? `Failed to Login (${enumToName(NETLOGINREPLY, result)}).`);
    }
  }

  #loginIn(delay: number, userName: string, password: string, retriesLeft: number): void {
    this._switchTimer = setTimeout(() => this._doneLogin(userName, password, retriesLeft), delay);
  }

  #openServerList(servers: LoginReply['servers']): void {
    this.flyOverLake();
    const list = ui.serverSelectDialog(servers);
    this.#choice = list;
    const asked = new Set<number>();
    list.on('channelRequest', (serverId) => {
      if (asked.has(serverId)) return;
      asked.add(serverId);
      netLogin?.channelList(serverId, ({ channels }) => {
        asked.delete(serverId);
        list.setChannels(serverId, channels);
      });
    });
    list.on('done', (serverId, channelId) => this._doneSrvSel(serverId, channelId));
    list.on('cancel', () => {
      this.#hangUp();
      DualClient.setAccount(null);
      this.openLogin();
    });
  }

  _doneSrvSel(serverId: number, channelId?: number): void {
    this.#say('Finding Server...');
    this.#line.ask(
      (answer) => netLogin!.channelList(serverId, answer),
      ({ channels }: ChannelList) => {
        const channel = channels.find(({ id }) => id === channelId) ?? channels[0];
        if (!channel) {
          this.#refuse('Server is offline.');
          return;
        }
        this.#say('Found Server; Preparing to Connect...');
        ui.channelId = channel.id;
        ui.channelName = channel.name;
        ui.worldNames = Object.fromEntries(channels.map(({ id, name }) => [id, name]));
        this.#line.ask(
          (answer) => netLogin!.selectServer(serverId, channel.id, answer),
          (reply: Admission) => this.#connectWorld(reply),
        );
      },
    );
  }

  #connectWorld({ worldIp, worldPort, transferKey1 }: Admission): void {
    if (!worldIp || !worldPort) {
      this.#refuse(NOT_LET_IN);
      return;
    }
    this.#say('Prepared; Connecting to Character Server...');
    this.#hangUp();
    this.#connect('Connecting to character server...', {
      make: () => (netWorld = new WorldClient()),
      greet: (client, answer) => client.connect(worldIp, worldPort, transferKey1, activePass!, answer),
      connected: (client) => {
        this.#line.take(client);
        this.#say('Connected to World Server');
        this._startCharSelect();
      },
      refused: () => this.#logInAgain(),
    });
  }

  _startCharSelect(): void {
    this.#say('Downloading characters...');
    this.#line.ask(
      (answer) => netWorld!.characterList(answer),
      (reply: CharacterList) => {
        this.#closeWindows();
        this._beginCharSelect(reply);
      },
    );
  }

  _beginCharSelect({ characters }: CharacterList): void {
    this.#emptyRoom();
    const room = new CharacterRoom(characters, this.world!);
    this.room = room;
    this.playCamAnim('canim_inselect', 1, INSELECT_SPEED, () => {
      if (this.room !== room) return;
      room._restFov = camera.fov;
      this.characterChoice = new CharacterChoice(characters, room, this.#line, {
        play: (name) => this._doneCharSel(name),
        created: () => {
          this.#closeWindows();
          this._startCharSelect();
        },
      });
    });
  }

  _doneCharSel(name: string): void {
    this.#closeWindows();
    this.#say('Selecting Character...');
    this.room!._restFov = null;
    this.playCamAnim('canim_outselect', 1);
    this.#line.ask(
      (answer) => netWorld!.selectCharacter(name, answer),
      (reply: ZoneAdmission) => {
        this.#say('Character Selected; Connecting to Game Server...');
        StateManager.prepare('pregame', () => this.#connectZone(reply));
      },
    );
  }

  #connectZone({ gameIp, gamePort, transferKey1 }: ZoneAdmission): void {
    if (!gameIp || !gamePort) {
      this.#refuse(NOT_LET_IN);
      return;
    }
    this.#connect('Connecting to game server...', {
      make: () => (netGame = new GameClient()),
      greet: (client, answer) => client.connect(gameIp, gamePort, transferKey1, activePass!, answer),
      // At once: the character may lie in the same read as the answer.
      connected: () => StateManager.switch('pregame'),
      refused: () => this.#logInAgain(),
    });
  }

  #connect<Client extends Connectable>(label: string, { make, greet, connected, refused }: Connection<Client>): void {
    const attempt = (done: (client: Client) => void, failed: (wasRefused: boolean) => void) => {
      const client = make();
      connectClient(client, done, failed, (answer) => greet(client, () => answer(client)));
    };
    this._connRetry = connectRetrying(label, attempt, connected, refused);
  }

  /** A key opens one connection only, and not for long: the next login brings another. */
  #logInAgain(): void {
    this.#hangUp();
    this._doneLogin(activeUser!, activePass!, SWITCH_LOGIN_RETRIES);
  }

  #say(message: string): void {
    if (this.#status?._element) this.#status.setMessage(message);
    else this.#status = ui.statusDialog(message);
  }

  /** The end of the way: nothing is left in flight, and the player reads why. */
  #refuse(message: string): void {
    this.#hangUp();
    DualClient.setAccount(null);
    this.#closeWindows();
    this.#say(message);
    this.#status!.showClose(() => this.openLogin(activeUser ?? undefined));
  }

  #hangUp(): void {
    this._connRetry?.cancel();
    this.#line.drop();
    netGame?.end();
    netLogin = netWorld = netGame = null;
    this.#emptyRoom();
  }

  #emptyRoom(): void {
    this.room?.destroy();
    this.room = null;
  }

  #closeWindows(): void {
    for (const window of [this.#choice, this.#status]) if (window?._element) window.close();
    this.characterChoice?.close();
    this.characterChoice = null;
  }
}

/** Without it nobody gets past the title, so the player hears of one that can't be had. */
function needTemplate(owner: object, name: string, callback: () => void): void {
  NeededLoads.load<void>(
    owner,
    `${name}.html`,
    (done, failed) => ui.ensureTemplate(name, (isReady) => (isReady ? done() : failed(0))),
    callback,
  );
}

declare global {
  interface States {
    login: LoginState;
  }
  interface UI {
    // What the player chose at the server list.
    channelId?: number;
    channelName?: string;
    /** The names of all worlds of the chosen server, by their ids. */
    worldNames?: Record<number, string>;
  }
}
StateManager.register('login', LoginState);
