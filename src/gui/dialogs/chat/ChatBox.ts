import './chatbox.css';
import { type Message, MSG_TYPE } from '#src/helpers/chat/GCM';
import { canBeMentioned, isSameName } from '#src/helpers/chat/mentions';
import { asBroadcastReply, asServerReply, CHAT_TABS, type ChatTab, sendTypedLine } from '#src/helpers/chat/typedLine';
import { Drag } from '../../pointer/Drag';
import { Dialog } from '../../widgets/Dialog';
import { appendLine } from './appendLine';
import { chatLine } from './chatLine';
import { FleetingNotice, lineEcho, mentionNotice } from './FleetingNotice';

ui.loadTemplateFile('chatbox');

/** Lines, over all channels together. */
const CHAT_BACKLOG = 200;
/** Of the screen's height, what the log always leaves free. */
const ROOM_ABOVE_LOG = 200;
const MENTION_MS = 2500;
const ECHO_MS = 3500;
/** The game's answers to what the player did. A phone's log begins folded, and a refused button would seem dead. */
const ECHOED: readonly number[] = [MSG_TYPE.SYSTEM, MSG_TYPE.ERROR, MSG_TYPE.QUEST_REWARD];

/**
 * One log for every channel, tabs that filter it and choose where a line goes, and the field to type in.
 * It emits `collapse-changed`, `open-emoji` and `open-settings`.
 */
export class ChatBox extends Dialog<{
  'open-emoji': [];
  'open-settings': [];
  'collapse-changed': [folded: boolean];
}> {
  static readonly MIN_LOG = 40;
  static readonly MAX_LOG = 460;

  readonly #log = ui.label(this, '.chat-log')!;
  readonly #tabs = ui.radiogroup(this, '.chat-tabs')!;
  readonly #input = ui.textbox(this, '.chat-input')!;
  readonly #fold = ui.button(this, '.chat-fold')!;
  readonly #mention = new FleetingNotice(MENTION_MS);
  readonly #echo = new FleetingNotice(ECHO_MS);
  #tab: ChatTab | undefined;
  #resizing: Drag | undefined;

  constructor() {
    super('chatbox');
    this.#bindReplies();
    this.#bindInput();
    this.#tabs.on('itemclicked', (index) => this.#setTab(index));
    this.#bindButton('.chat-send', () => this.#send());
    this.#bindButton('.chat-emoji', () => this.emit('open-emoji'));
    this.#bindButton('.chat-settings', () => this.emit('open-settings'));
    this.#fold.on('clicked', () => this.toggleCollapse());
    if (ui.isMobileLayout()) this.toggleCollapse();
    this.listen(this.find('.chat-grip'), 'mousedown', (event: MouseEvent) => this.#resize(event));
    ui.attachRipple(this.findAll('.button'));
    this.#setTab(0);
    this.listen(GCM, 'game_message', (message) => this.#show(message));
    this.listen(GCM, 'system_message', (message) => this.#show(message));
    for (const message of GCM.unheard.splice(0)) this.#show(message);
    // Its lines wrap anew.
    this.onViewportChange(() => this.#log.scrollToBottom());
    this.atEnd(() => {
      this.#mention.remove();
      this.#echo.remove();
      this.#resizing?.cancel();
    });
  }

  toggleCollapse(): void {
    const isFolded = this._element.classList.toggle('collapsed');
    this.#fold.text(isFolded ? '▲' : '▼');
    this.#fold._element.title = isFolded ? 'Show chat' : 'Minimize chat';
    this.emit('collapse-changed', isFolded);
    if (isFolded) return;
    this.#echo.remove();
    this.#log.scrollToBottom();
    this.#fold._element.classList.remove('has-unread');
    // There it lies over the quick bar and the combat cluster, which were built later.
    if (ui.isPortraitLayout()) ui.bringToTop(this);
  }

  /** A half-typed line goes on where it stopped. */
  focusInput(): void {
    if (this.isCollapsed()) this.toggleCollapse();
    const field = this.#input._element;
    field.focus();
    field.setSelectionRange(field.value.length, field.value.length);
  }

  /** In place of the selection, and the caret behind it. */
  insertText(text: string): void {
    const field = this.#input._element;
    const { length } = field.value;
    field.setRangeText(text, field.selectionStart ?? length, field.selectionEnd ?? length, 'end');
    field.focus();
  }

  #bindReplies(): void {
    const reply = (event: Event) => {
      const person = (event.target as Element).closest<HTMLElement>('.chat-person');
      if (!person) return;
      event.preventDefault();
      this.#replyTo(person.dataset.name!, person.closest('.chan-server') !== null);
    };
    this.#log._element.addEventListener('click', reply);
    this.#log._element.addEventListener('keydown', (event) => {
      if (event.key === 'Enter' || event.key === ' ') reply(event);
    });
  }

  #bindInput(): void {
    const field = this.#input._element;
    this.#input.on('returnpressed', () => {
      this.#send();
      // With a keyboard, Enter is the switch between typing and playing.
      if (!ui.isTouchInput()) field.blur();
    });
    const prompt = () => {
      const isReady = ui.isTouchInput() || document.activeElement === field;
      field.placeholder = isReady ? 'Enter message...' : 'Press Enter to chat';
    };
    for (const name of ['focus', 'blur']) field.addEventListener(name, prompt);
    prompt();
  }

  /** The field keeps the focus, and so a phone its keyboard. */
  #bindButton(selector: string, act: () => void): void {
    const button = ui.button(this, selector)!;
    button._element.addEventListener('mousedown', (event) => event.preventDefault());
    button.on('clicked', act);
  }

  /** The style sheet does the filtering. */
  #setTab(index: number): void {
    const tab = CHAT_TABS[index] ?? 'all';
    if (tab === this.#tab) return;
    this.#tab = tab;
    for (const each of CHAT_TABS) this.#log._element.classList.toggle(`filter-${each}`, each === tab);
    this.#log.scrollToBottom();
  }

  #show(message: Message): void {
    const line = chatLine(message);
    appendLine(this.#log, line, CHAT_BACKLOG);
    if (this.isCollapsed() && !line.matches('.chan-system')) this.#fold._element.classList.add('has-unread');
    // The window's width comes last: asked for after a change, it costs a layout of the whole page.
    const isEchoed = this.isCollapsed() && ECHOED.includes(message.type);
    if (isEchoed && (ui.isTouchInput() || ui.isMobileLayout())) this.#echo.show(lineEcho(message.message));
    if (!message.sender || !line.matches('.mentions-me')) return;
    // The server echoes a line to its author, who needs no notice of their own name.
    const isAll = line.querySelector('.mention-all') !== null;
    if (isAll || !isSameName(message.sender.name, MC?.name))
      this.#mention.show(mentionNotice(message.sender.name, isAll));
  }

  #send(): void {
    const left = sendTypedLine(this.#input.text(), this.#tab!);
    if (left !== null) this.#input.text(left);
  }

  #replyTo(name: string, isOnServerChat: boolean): void {
    if (!canBeMentioned(name)) return;
    if (isOnServerChat) {
      const index = CHAT_TABS.indexOf('server');
      this.#tabs.index(index, true);
      this.#setTab(index);
    }
    this.#input.text((isOnServerChat ? asServerReply : asBroadcastReply)(this.#input.text(), name));
    this.focusInput();
  }

  #resize(press: MouseEvent): void {
    if (press.button !== 0) return;
    press.preventDefault();
    const log = this.#log._element;
    const startHeight = log.offsetHeight;
    this.#resizing = new Drag(press, {
      slop: 0,
      move: ({ dy }) => {
        const wanted = startHeight - ui.toCanvas(dy);
        const height = Math.min(ChatBox.MAX_LOG, wanted, ui.viewportHeight() - ROOM_ABOVE_LOG);
        log.style.height = `${Math.max(ChatBox.MIN_LOG, height)}px`;
      },
      end: () => this.#log.scrollToBottom(),
    });
  }
}

declare global {
  interface UI {
    ChatBox: typeof ChatBox;
    chatBox: () => ChatBox;
  }
}
ui.ChatBox = ChatBox;
ui.chatBox = () => new ChatBox();
