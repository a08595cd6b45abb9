import type { Dialog } from '../../gui/widgets/Dialog';
import { NpcChatData } from '../../loaders/quests/NpcChatData';
import { type ConMessage, MESSAGE_TYPE, NpcConData } from '../../loaders/quests/NpcConData';
import { LangTable } from '../../loaders/tables/LangTable';
import type { FailureCallback } from '../../loaders/types';
import type { BinaryReader } from '../../util/BinaryReader';
import { EventEmitter } from '../../util/EventEmitter';
import { messageOf } from '../../util/text/messageOf';
import { EndlessScriptError, type HostCallback, HostClosure, Lua4VM, TOTAL_STEP_BUDGET } from '../lua/Lua4VM';
import { parseChunk } from '../lua/parseChunk';
import { Conversation } from './Conversation';
import { fillPlaceholders } from './fillPlaceholders';
import { noteQuestTimers } from './noteQuestTimers';
import { HOST_FUNCTIONS, SCRIPT_CONSTANTS } from './scriptGlobals';
import { talkServices } from './talkServices';
import type { HostFunction, Speaker, Talk, TalkEvents } from './types';

export const NOTHING_TO_SAY = 'This NPC has nothing to say right now.';

const OLDER_MAGIC = 'CXE1000';
const LANGUAGE_FILE = 'ULNGTB_CON.LTB';
const MAX_MENU_DEPTH = 64;
/** For one page. A menu that leads back to itself twice would otherwise be walked 2^65 times. */
const MAX_MESSAGES = 10_000;
const REPLY_TYPES: readonly number[] = [MESSAGE_TYPE.CLOSE, MESSAGE_TYPE.PLAYER_SELECT, MESSAGE_TYPE.JUMP_SELECT];

/** It holds the words of all NPCs, so it is loaded once. */
let languageTable: LangTable | undefined;

/** One talk with an NPC: menus of messages, whose conditions and actions are functions of the file's script. */
export class NpcConversation extends EventEmitter<TalkEvents> implements Talk {
  readonly npc: Speaker;
  message = '';
  options = new Map<number, string>();
  dialog: Dialog | null = null;
  _responses: { text: string; action: string; menuIndex: number }[] = [];
  readonly _con: NpcConData;
  readonly _ltb: LangTable;
  readonly _vm = new Lua4VM();
  readonly _host = new Map<string, HostFunction>(HOST_FUNCTIONS);
  _pendingService: (() => void) | null = null;
  readonly #callHost: HostCallback = (name, args) => this._host.get(name)?.(...args);
  /** What the walk to the next page may still spend. */
  #messagesLeft = 0;
  #lastStep = 0;
  /** Something has failed that the talk can't go on without. The log has been told. */
  #isBroken = false;

  /** Loads a conversation of either kind and starts it. The quest scripts must be loaded. */
  static begin(npc: Speaker, path: string): void {
    const player = MC;
    const warn = (reason: unknown) => console.warn(`[talk] ${path} can't be played: ${reason}`);
    const failed: FailureCallback = (reason) => {
      warn(reason);
      GCM.system(NOTHING_TO_SAY);
    };
    const startOlder = async (data: NpcChatData) => {
      const { LuaSource } = await import('../../platform/lua/LuaSource');
      if (MC === player) new Conversation(npc, data, 'en', LuaSource).start();
    };
    const start = (file: BinaryReader, texts: LangTable) => {
      languageTable = texts;
      try {
        if (MC === player) new NpcConversation(npc, new NpcConData(file), texts).start();
      } catch (error) {
        failed(error as Error);
      }
    };
    const open = (file: BinaryReader) => {
      const isOlder = file.readStrLen(OLDER_MAGIC.length + 1) === OLDER_MAGIC;
      file.seek(0);
      if (isOlder) NpcChatData.load(path, (data) => startOlder(data).catch(warn), warn);
      else if (languageTable) start(file, languageTable);
      else LangTable.load(path.replace(/[^/\\]*$/, LANGUAGE_FILE), (texts) => start(file, texts), failed);
    };
    TORVLoader.load(path, open, failed);
  }

  /** Throws if the script can't be read, or fails while it defines its functions. */
  constructor(npc: Speaker, con: NpcConData, ltb: LangTable) {
    super();
    this.npc = npc;
    this._con = con;
    this._ltb = ltb;
    for (const [name, open] of talkServices) {
      this._host.set(name, () => {
        this._openService(() => open(npc));
        return [0];
      });
    }
    for (const [name, value] of SCRIPT_CONSTANTS) this._vm.setGlobal(name, value);
    for (const name of this._host.keys()) this._vm.setGlobal(name, new HostClosure(name));
    this._vm.callFunction(parseChunk(con.scriptBinary), [], this.#callHost);
  }

  start(): void {
    const gate = this._con.initialMessages[0]?.condition;
    this.message = '';
    if ((gate && this._callFunc(gate) < 1) || !this.#turnTo(0)) {
      GCM.system(NOTHING_TO_SAY);
      return;
    }
    if (this.dialog) this.emit('changed');
    else this.dialog = ui.npcChatDialog(this);
    noteQuestTimers(this.npc.charIdx);
  }

  pickOption(id: number): void {
    const response = this._responses[id - 1];
    if (!response) return;
    // The page behind an action that failed would tell the player that it is done.
    if (response.action) this._callFunc(response.action, true);
    if (this.#turnTo(response.menuIndex)) this.emit('changed');
    else if (this.#isBroken) this.abandon();
    else this.end();
  }

  end(): void {
    this.emit('closed');
    const open = this._pendingService;
    if (!open) return;
    this._pendingService = null;
    ui.setServiceNpc(this.npc);
    open();
  }

  abandon(): void {
    this._pendingService = null;
    this.end();
  }

  /** The last service that a talk asks for opens at its end. */
  _openService(open: () => void): void {
    this._pendingService = open;
  }

  /**
   * The first result as a whole number; 0 for anything else, and for a function that fails.
   * One that never ends breaks the talk off, and so does any failure of one that `isVital`.
   */
  _callFunc(name: string, isVital = false): number {
    try {
      const [result] = this._vm.callGlobalClosure(name, [this], this.#callHost);
      return typeof result === 'object' ? 0 : Number(result) | 0;
    } catch (error) {
      console.warn(`[talk] The function \`${name}\` failed: ${messageOf(error)}`);
      this.#isBroken ||= isVital || error instanceof EndlessScriptError;
      return 0;
    }
  }

  /** Whether any message passed. The replies of all branches that pass add up; the last speech is the one shown. */
  _runMenu(menuIndex: number, depth: number): boolean {
    const menu = this._con.menus[menuIndex];
    if (!menu || depth > MAX_MENU_DEPTH) return false;
    let anyPassed = false;
    for (const message of menu.messages) {
      if (this._vm.steps > this.#lastStep) this.#messagesLeft = -1;
      if (this.#isBroken || --this.#messagesLeft < 0) break;
      if (message.condition && this._callFunc(message.condition) === 0) continue;
      anyPassed = true;
      this.#take(message, depth);
    }
    return anyPassed;
  }

  /** The window shows plain text, so all marks but the line break go. */
  _format(text: string): string {
    return fillPlaceholders(text)
      .replace(/\{br\}/gi, '\n')
      .replace(/\{(\/?b|fc=\d+|\/fc)\}/gi, '');
  }

  #take({ type, value, action, stringId }: ConMessage, depth: number): void {
    const text = this._ltb.getString(stringId);
    if (text === null) return;
    if (REPLY_TYPES.includes(type)) {
      this._responses.push({ text: this._format(text), action, menuIndex: value });
    } else {
      this.message = this._format(text);
      this._runMenu(value, depth + 1);
    }
  }

  /** Builds the page that a menu leads to; false if there is none. */
  #turnTo(menuIndex: number): boolean {
    this._responses = [];
    this.#messagesLeft = MAX_MESSAGES;
    this.#lastStep = this._vm.steps + TOTAL_STEP_BUDGET;
    const anyPassed = this._runMenu(menuIndex, 0);
    if (this.#isBroken) return false;
    if (this.#messagesLeft < 0) {
      console.warn(`[talk] Menu ${menuIndex} of ${this.npc.name} comes to no end`);
      return false;
    }
    this.options = new Map(this._responses.map(({ text }, index) => [index + 1, text]));
    return anyPassed;
  }
}

declare global {
  var NpcConversation: typeof import('./NpcConversation').NpcConversation;
}
globalThis.NpcConversation = NpcConversation;
