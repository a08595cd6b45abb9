import { EventEmitter } from '../../util/EventEmitter';
import { toOneByte } from '../../util/text/toOneByte';
import { ALL, ALL_ACCESS_LEVEL, mentions } from './mentions';

/** The chat channels; a channel's value is also its place in `types`. */
export const MSG_TYPE = {
  SAY: 0,
  SHOUT: 1,
  WHISPER: 2,
  PARTY: 3,
  TRADE: 4,
  CLAN: 5,
  ALLY: 6,
  SYSTEM: 7,
  NOTICE: 8,
  ERROR: 9,
  QUEST: 10,
  QUEST_REWARD: 11,
  BROADCAST: 12,
  VENDING: 13,
  VEND_SALE: 14,
  SERVER: 15,
} as const;

interface MessageType {
  /** The style class of the channel's lines. */
  name: string;
  /** What a typed line starts with to go to this channel. */
  prefix: string | null;
  sendFunc: (text: string) => boolean;
}

export interface Message {
  type: number;
  /** Plain text, as typed or received. */
  message: string;
  /** The speaker's world, on the channel that joins all worlds. */
  world?: string;
  sender?: { name: string; object: object | null };
}

/** The server drops lines that come faster; its own gap is a little shorter. */
const SERVER_CHAT_GAP_MS = 2000;

/**
 * The one way of a chat line: typed lines go to their server connection, every line for the player's eyes comes out
 * as `game_message` (it has a speaker) or `system_message`.
 *
 * A send operation returns true when the typed line is dealt with, and false when the chat box should keep it.
 */
export class ChatManager extends EventEmitter<{ game_message: [Message]; system_message: [Message] }> {
  readonly types: readonly MessageType[] = (
    [
      ['say', null, this.say],
      ['shout', '!', this.shout],
      ['whisper', '"', this.whisper],
      ['party', '#', this.party],
      ['trade', '$', this.trade],
      ['clan', '@', this.clan],
      ['ally', '~', this.ally],
      ['system', null, this.system],
      ['notice', null, this.notice],
      ['error', null, this.error],
      ['quest', null, this.quest],
      ['quest-reward', null, this.questReward],
      ['broadcast', null, this.broadcast],
      ['vending', null, this.vending],
      ['vend-sale', null, this.vendSale],
      ['server', null, this.server],
    ] as const
  ).map(([name, prefix, send]) => ({ name, prefix, sendFunc: send.bind(this) }));
  /** What a session has said so far without a chat box, which comes only after the first load screen, and takes it. */
  readonly unheard: Message[] = [];
  /** On the page's own clock, which nobody sets back. */
  #lastServerLine = Number.NEGATIVE_INFINITY;

  say(text: string): boolean {
    return send(netGame, text, (server) => server.chatSay(text));
  }

  shout(text: string): boolean {
    return send(netGame, text, (server) => server.chatShout(text));
  }

  /** "Name words": the author sees an own copy at once, since the server echoes no whisper. */
  whisper(text: string): boolean {
    const space = text.indexOf(' ');
    if (space < 0) return false;
    const name = text.slice(0, space);
    const message = text.slice(space + 1);
    return send(netGame, message, (server) => {
      this.addGameMessage(MSG_TYPE.WHISPER, message, `To ${name}`);
      server.chatWhisper(name, message);
    });
  }

  party(text: string): boolean {
    return send(netGame, text, (server) => server.chatParty(text));
  }

  trade(text: string): boolean {
    return send(netGame, text, (server) => server.chatTrade(text));
  }

  clan(text: string): boolean {
    if (text && !MC?.clan.exists) return this.error('You are not in a clan.');
    return send(netWorld, text, (server) => server.chatClan(text));
  }

  /** Sent even without a known union: the server may have changed it without a word. */
  ally(text: string): boolean {
    if (text && !MC?.union) this.error('You are not in a union.');
    return send(netGame, text, (server) => server.chatUnion(text));
  }

  server(text: string): boolean {
    if (!text.trim() || this.refusesAll(text)) return false;
    const now = performance.now();
    if (now - this.#lastServerLine < SERVER_CHAT_GAP_MS) {
      this.error('Server chat allows one message every 2 seconds.');
      return false;
    }
    if (!send(netWorld, text, (server) => server.chatServer(text))) return false;
    this.#lastServerLine = now;
    return true;
  }

  /** Whether the line addresses everybody although the player may not; then the player is told. */
  refusesAll(text: string): boolean {
    if (!mentions(text, ALL) || Number(MC?.accessLevel) >= ALL_ACCESS_LEVEL) return false;
    return this.error('Only GMs can use @all.');
  }

  /** Whether the name would arrive as another, maybe somebody else's; then the player is told. */
  refusesName(name: string, tell: (words: string) => void = (words) => this.error(words)): boolean {
    const odd = [...name].find((letter) => !toOneByte(letter));
    if (!odd) return false;
    tell(`Names cannot contain "${odd}".`);
    return true;
  }

  system(text: string): boolean {
    return this.addSystemMessage(MSG_TYPE.SYSTEM, text);
  }

  notice(text: string): boolean {
    return this.addSystemMessage(MSG_TYPE.NOTICE, text);
  }

  error(text: string): boolean {
    return this.addSystemMessage(MSG_TYPE.ERROR, text);
  }

  quest(text: string): boolean {
    return this.addSystemMessage(MSG_TYPE.QUEST, text);
  }

  questReward(text: string): boolean {
    return this.addSystemMessage(MSG_TYPE.QUEST_REWARD, text);
  }

  broadcast(text: string): boolean {
    return this.addSystemMessage(MSG_TYPE.BROADCAST, text);
  }

  vending(text: string): boolean {
    return this.addSystemMessage(MSG_TYPE.VENDING, text);
  }

  vendSale(text: string): boolean {
    return this.addSystemMessage(MSG_TYPE.VEND_SALE, text);
  }

  addGameMessage(type: number, message: string, name: string, object: object | null = null, world?: string): void {
    this.#tell('game_message', { type, message, world, sender: { name, object } });
  }

  addSystemMessage(type: number, message: string): boolean {
    this.#tell('system_message', { type, message });
    return true;
  }

  #tell(event: 'game_message' | 'system_message', message: Message): void {
    if (netGame && !this.eventHandlers.get(event)?.length) this.unheard.push(message);
    else this.emit(event, message);
  }
}

/** Refuses an empty line, and any line while its connection is down: it stays typed for another try. */
function send<T>(connection: T | null, text: string, request: (connection: T) => void): boolean {
  if (!text || !connection) return false;
  request(connection);
  return true;
}

declare global {
  var MSG_TYPE: typeof import('./GCM').MSG_TYPE;
  var GCM: ChatManager;
}
globalThis.MSG_TYPE = MSG_TYPE;
globalThis.GCM = new ChatManager();
