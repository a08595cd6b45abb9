/*
 * Drives an older conversation as a loop between its program and the game. `ConversationState`
 * runs instructions until it needs something, and `#answer` supplies it: a condition's result goes
 * back through `condValue`, where a later conditional jump compares it. The loop rests when a page
 * is shown, and `pickOption` sets it going again.
 */
import type { Dialog } from '../../gui/widgets/Dialog';
import { CXECURREQ } from '../../loaders/quests/chatCodes';
import type { NpcChatData } from '../../loaders/quests/NpcChatData';
import type { LuaSource } from '../../platform/lua/LuaSource';
import { EventEmitter } from '../../util/EventEmitter';
import { messageOf } from '../../util/text/messageOf';
import { ConversationState } from './ConversationState';
import { fillPlaceholders } from './fillPlaceholders';
import { QF } from './QF';
import type { Speaker, Talk, TalkEvents } from './types';

/** A talk from a file of the older kind (CXE): it answers what the file's program asks for. */
export class Conversation extends EventEmitter<TalkEvents> implements Talk {
  readonly npc: Speaker;
  message = '';
  options = new Map<number, string>();
  dialog: Dialog | null = null;
  readonly #state: ConversationState;
  readonly #lua: LuaSource;

  /** The interpreter is handed in, since it is loaded only for such a file. */
  constructor(npc: Speaker, data: NpcChatData, langId: string, Interpreter: typeof LuaSource) {
    super();
    this.npc = npc;
    this.#state = new ConversationState(data, langId);
    this.#lua = new Interpreter(data.luaData);
    luaFunctions.init(this.#lua);
  }

  start(): void {
    this.#goOn();
  }

  pickOption(id: number): void {
    // The reply's id takes the place of a condition's result, so it must be stored before the
    // program resumes; the jumps behind the page compare it strictly.
    this.#state.condValue = id;
    this.#goOn();
  }

  end(): void {
    this.emit('closed');
  }

  abandon(): void {
    this.end();
  }

  /** Up to the next page, or to the end. */
  #goOn(): void {
    this.#lua.renewBudget();
    try {
      // The body is empty because `#answer` does the work. A Lua condition gives true and the
      // program runs on; a page or a close gives false. An error from either side ends the talk
      // below.
      while (this.#answer(this.#state.exec()));
    } catch (error) {
      console.warn(`[talk] The talk with ${this.npc.name} broke off: ${messageOf(error)}`);
      this.end();
    }
  }

  /** Whether the program goes on at once. */
  #answer(request: number): boolean {
    const state = this.#state;
    switch (request) {
      case CXECURREQ.CLOSE:
        this.end();
        return false;
      case CXECURREQ.OPTCONDITION:
        this.#showPage();
        return false;
      case CXECURREQ.LUACONDITION:
        // Only the first result counts; an empty list leaves `undefined`.
        [state.condValue] = this.#lua.call(state.condParam, [this]);
        return true;
      case CXECURREQ.LUAACTION:
        // Results are dropped, so `condValue` still holds what the last condition gave.
        this.#lua.call(state.condParam, [this]);
        return true;
      case CXECURREQ.QSDCONDITION:
        [state.condValue] = QF.checkQuestCondition(state.condParam);
        return true;
      case CXECURREQ.QSDACTION:
        // Without a second argument this counts as the player's own request, so the trigger's
        // conditions aren't checked first. The result is ignored, and the program goes on even if
        // nothing was sent.
        QF.doQuestTrigger(state.condParam);
        return true;
      default:
        console.warn('Received unknown request from ConversationState.');
        return false;
    }
  }

  #showPage(): void {
    this.message = fillPlaceholders(this.#state.message);
    // A new map, because the program goes on changing the state's own one.
    this.options = new Map([...this.#state.options].map(([id, text]) => [id, fillPlaceholders(text)]));
    if (this.dialog) this.emit('changed');
    else this.dialog = ui.npcChatDialog(this);
  }
}

declare global {
  var Conversation: typeof import('./Conversation').Conversation;
}
globalThis.Conversation = Conversation;
