import './serverselect.css';
import type { Read } from '#src/net/PacketType';
import type { channelListReply, loginReply } from '#src/net/packets/login';
import { createElement } from '#src/platform/dom';
import { Dialog } from '../../widgets/Dialog';

ui.loadTemplateFile('serverselect');

type Server = Read<typeof loginReply>['servers'][number];
type Channel = Read<typeof channelListReply>['channels'][number];

/** From so many percent of its players on; the word, and the look of its row. */
const LOADS = [
  [90, 'Full', 'full'],
  [50, 'Busy', 'busy'],
  [Number.NEGATIVE_INFINITY, 'Not Busy', 'quiet'],
] as const;

/**
 * Asks for a server, and one of its channels. `channelRequest` asks for the channels of a server, which `setChannels`
 * then shows; `done` carries the server's id and the channel's, if one was chosen; `cancel` leads back.
 */
export class ServerSelectDialog extends Dialog<{
  channelRequest: [serverId: number];
  done: [serverId: number, channelId?: number];
  cancel: [];
}> {
  override backAction = 'none' as const;

  readonly #servers: readonly Server[];
  readonly #serverList = ui.list(this, '.servers')!;
  readonly #channelList = ui.list(this, '.channels')!;
  #channels: readonly Channel[] = [];
  /** The server that the shown channels belong to. */
  #channelsOf: number | undefined;

  constructor(servers: readonly Server[]) {
    super('serverselect');
    this.#servers = servers;
    // The name begins with a digit that tells the kind of server.
    for (const { name } of servers) addRow(this.#serverList, name.replace(/^\d/, ''));
    this.#serverList.index(0, true);

    this.#serverList.on('itemclicked', (row) => this.emit('channelRequest', servers[row].id));
    this.#serverList.on('itemdoubleclicked', () => this.#confirm());
    this.#channelList.on('itemdoubleclicked', () => this.#confirm());
    const ok = ui.button(this, '.ok')!;
    ok.on('clicked', () => this.#confirm());
    ui.button(this, '.cancel')!.on('clicked', () => {
      this.emit('cancel');
      this.close();
    });
    ui.autoFitDialog(this, 575, 510, { maxScale: 1, padX: 0.97, padY: 0.94 });
    // Enter leads on, as it did at the login.
    ok._element.focus();

    // By then whoever opened the window listens.
    setTimeout(() => {
      if (this._element && servers.length > 0) this.emit('channelRequest', servers[0].id);
    });
  }

  /** Highlights the quietest channel: most players take what is highlighted. */
  setChannels(serverId: number, channels: readonly Channel[]): void {
    if (!this._element) return;
    this.#channels = channels;
    this.#channelsOf = serverId;
    this.#channelList.clear();
    for (const { name, userPercent } of channels) {
      const [, word, look] = LOADS.find(([from]) => userPercent >= from)!;
      addRow(this.#channelList, `${name} (${word})`).classList.add(look);
    }
    const loads = channels.map(({ userPercent }) => userPercent);
    if (channels.length > 0) this.#channelList.index(loads.indexOf(Math.min(...loads)), true);
  }

  #confirm(): void {
    const server = this.#servers[this.#serverList.index()];
    if (!server) return;
    const channel = this.#channelsOf === server.id ? this.#channels[this.#channelList.index()] : undefined;
    this.emit('done', server.id, channel?.id);
    this.close();
  }
}

function addRow(list: InstanceType<typeof ui.List>, text: string): HTMLElement {
  const row = ui.listitem(createElement('button', 'listitem'));
  row.text(text);
  return list.append(row)._element;
}

declare global {
  interface UI {
    ServerSelectDialog: typeof ServerSelectDialog;
    serverSelectDialog: (servers: readonly Server[]) => ServerSelectDialog;
  }
}
ui.ServerSelectDialog = ServerSelectDialog;
ui.serverSelectDialog = (servers) => new ServerSelectDialog(servers);
