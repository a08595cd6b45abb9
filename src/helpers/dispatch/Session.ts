import { insistAnew } from '../../loaders/transfer/insist';
import type { GameClient } from '../../net/GameClient';
import type { WorldClient } from '../../net/WorldClient';
import type { MyCharacter } from '../../objects/MyCharacter';
import { waits } from '../../states/login/waits';
import { formatClock } from '../../util/text/formatClock';
import { clearSession } from './clearing';

const SOCKET_ENDS = ['error', 'end'] as const;
/** A server that removes a player says why right before: anything older was about something else. */
const KICK_REASON_MS = 5000;

interface Exit {
  requested: boolean;
  switchServer: boolean;
  offlineShop: boolean;
}

/**
 * One character's stay in the game: its two connections, the wait for a line that has dropped, and the ways in which it
 * ends. Every handler of a server's event is given it.
 */
export class Session {
  readonly wn: WorldClient;
  readonly gn: GameClient;
  readonly player: MyCharacter;
  isOver = false;

  #zoneCount = 0;
  #notice: { text: string; at: number } | null = null;
  #awaitsAnswer = false;
  #answerTimer: ReturnType<typeof setTimeout> | undefined;
  #isReconnecting = false;

  constructor(wn: WorldClient, gn: GameClient, player: MyCharacter) {
    this.wn = wn;
    this.gn = gn;
    this.player = player;
    RSocket.reconnectEvents.on('waiting', this.#onWaiting);
    RSocket.reconnectEvents.on('resumed', this.#onResumed);
    RSocket.setReconnectHold(true);
    // A file may meet the dead line long before the channel notices.
    TORVLoader.outage.patienceMs = 2 * RSocket.reconnectGraceMs;
    insistAnew();
    for (const { socket } of [wn, gn]) for (const event of SOCKET_ENDS) socket.on(event, this.#onLost);
  }

  /** The player sets out for a zone. What is given back tells, after every wait, whether that is still the one. */
  setOut(): () => boolean {
    const count = ++this.#zoneCount;
    this.awaitAnswer(false);
    return () => !this.isOver && this.#zoneCount === count;
  }

  /** The server has told the player something; it may be about to remove them for it. */
  noteNotice(text: string): void {
    this.#notice = { text, at: performance.now() };
  }

  /** While the game can't go on without an answer. The time that the line is down doesn't count. */
  awaitAnswer(awaits: boolean): void {
    this.#awaitsAnswer = awaits;
    this.#restartAnswerTimer();
  }

  /** The server has saved the character and hangs up. */
  exit(exit?: Exit): void {
    console.log('Server confirmed exit; returning to login.');
    let message: string | undefined;
    if (exit && !exit.requested) {
      const isFresh = this.#notice && performance.now() - this.#notice.at < KICK_REASON_MS;
      message = isFresh ? this.#notice!.text : 'You were disconnected from the server.';
    } else if (exit?.offlineShop) {
      message = 'You are offline and your shop is still open. Logging in again closes it.';
    }
    if (exit?.switchServer) StateManager.get('login').resumeAtServerSelect();
    this.#end(message);
  }

  readonly #onLost = () => {
    if (this.isOver) return;
    console.warn('Lost connection to server; showing maintenance notice.');
    ConnectionOverlay.showMaintenance(false);
    this.#end(ConnectionOverlay.maintenanceMessage);
  };

  readonly #onWaiting = (msLeft: number) => {
    this.#isReconnecting = true;
    this.#restartAnswerTimer();
    const left = formatClock(Math.round(msLeft / 1000));
    ConnectionOverlay.show(`Connection lost. Reconnecting... (${left} left)`);
  };

  readonly #onResumed = () => {
    this.#isReconnecting = false;
    this.#restartAnswerTimer();
    ConnectionOverlay.hide();
    // What a zone missed meanwhile needn't sit out its pause.
    NeededLoads.retry();
  };

  #restartAnswerTimer(): void {
    clearTimeout(this.#answerTimer);
    if (!this.#awaitsAnswer || this.#isReconnecting) return;
    this.#answerTimer = setTimeout(() => this.#end('The server does not answer.'), waits.REPLY_MS);
  }

  /** The key that opened the world server opens nothing twice, so the next session starts at the login. */
  #end(message?: string): void {
    this.isOver = true;
    this.awaitAnswer(false);
    this.#detach();
    netGame?.end();
    netWorld?.end();
    netGame = netWorld = null;
    clearSession();
    StateManager.prepareAndSwitch('login', () => {
      ConnectionOverlay.hide();
      if (message) ui.messageBox(message, undefined, { markup: false });
    });
  }

  #detach(): void {
    RSocket.setReconnectHold(false);
    TORVLoader.outage.patienceMs = 0;
    RSocket.reconnectEvents.removeEventListener('waiting', this.#onWaiting);
    RSocket.reconnectEvents.removeEventListener('resumed', this.#onResumed);
    for (const { socket } of [this.wn, this.gn]) {
      for (const event of SOCKET_ENDS) socket.removeEventListener(event, this.#onLost);
    }
  }
}
