import './friendchat.css';
import type { Friend } from '#src/gamedata/company/FriendsData';
import { closeWithSession } from '#src/helpers/dispatch/questions';
import { block, span } from '#src/platform/markup';
import { Dialog } from '../../widgets/Dialog';
import { appendLine } from '../chat/appendLine';

ui.loadTemplateFile('friendchat');

const FRIEND_CHAT_MAX_LINES = 200;
/** Each new window lies so many pixels right of and below the one before, and after so many it starts over. */
const FRIEND_CHAT_CASCADE = 24;
const FRIEND_CHAT_CASCADE_WRAP = 6;

let opened = 0;

/** The conversation with one friend. Hidden, it keeps what was said. */
export class FriendChatDialog extends Dialog {
  override backAction = 'hide' as const;
  readonly friendId: number;
  friendName = '';
  readonly #log = ui.label(this, '.friend-chat-log')!;
  readonly #input = ui.textbox(this, '.friend-chat-input')!;

  constructor({ id, name }: Friend) {
    super('friendchat');
    this.friendId = id;
    this.rename(name);
    this.#input.on('returnpressed', () => this.#send());
    this.#place((opened++ % FRIEND_CHAT_CASCADE_WRAP) * FRIEND_CHAT_CASCADE);
  }

  rename(name: string): void {
    this.friendName = name;
    this.setTitle(name);
  }

  addLine(text: string, isMine: boolean): void {
    const speaker = isMine ? MC?.name || 'You' : this.friendName;
    const words = [span('friend-chat-who', `${speaker}:`), ' ', span('friend-chat-text', text)];
    appendLine(this.#log, block(`friend-chat-line ${isMine ? 'mine' : 'theirs'}`, words), FRIEND_CHAT_MAX_LINES);
  }

  addNotice(text: string): void {
    appendLine(this.#log, block('friend-chat-line notice', text), FRIEND_CHAT_MAX_LINES);
  }

  focusInput(): void {
    this.#input._element.focus();
  }

  /** Off the middle it gives up its claim to it, or showing it would take it back there. */
  #place(step: number): void {
    this.center();
    if (step === 0) return;
    const safe = ui.safeInsets();
    this.alignLeftEdge(this._element.offsetLeft - safe.left + step);
    this.alignTopEdge(this._element.offsetTop - safe.top + step);
  }

  /** The server echoes nothing, so the window shows its own copy: of what really went out. */
  #send(): void {
    const text = this.#input.sendable();
    if (!text || !MC || !netWorld) return;
    const friend = MC.friends.findById(this.friendId);
    if (!friend) {
      this.addNotice(`You are no longer friends with ${this.friendName}.`);
    } else if (!friend.online) {
      this.addNotice(`${friend.name} is offline.`);
    } else {
      netWorld.messengerChat(friend.id, MC.name, text);
      this.addLine(text, true);
      this.#input.text('');
    }
  }
}

/** Shows the one window of that friend. Only where the player asked for it may it take the keyboard. */
function friendChatDialog(friend: Friend | null, focus = false): FriendChatDialog | null {
  if (!friend?.id) return null;
  const window = ui._friendChatDialogs.get(friend.id) ?? ui.safeOpen('The friend chat', () => register(friend));
  window?.rename(friend.name);
  window?.show();
  if (focus) window?.focusInput();
  return window;
}

/** A line may come before the HUD is there, so it is the session that ends the window. */
function register(friend: Friend): FriendChatDialog {
  const window = closeWithSession(new FriendChatDialog(friend));
  ui._friendChatDialogs.set(friend.id, window);
  window.atEnd(() => ui._friendChatDialogs.delete(friend.id));
  return window;
}

declare global {
  interface UI {
    FriendChatDialog: typeof FriendChatDialog;
    /** By the friend's id. */
    _friendChatDialogs: Map<number, FriendChatDialog>;
    friendChatDialog: typeof friendChatDialog;
    friendChatReceived: (friend: Friend, message: string) => void;
  }
}
ui.FriendChatDialog = FriendChatDialog;
ui._friendChatDialogs = new Map();
ui.friendChatDialog = friendChatDialog;
ui.friendChatReceived = (friend, message) => friendChatDialog(friend)?.addLine(message, false);
