import type { EventEmitter } from '../../util/EventEmitter';
import type { LuaValue } from '../lua/Lua4VM';

/** An NPC, or a record in the place of one for a thing that speaks; that has `charIdx` 0. */
export interface Speaker {
  name?: string;
  charIdx?: number;
  serverObjectIdx?: number;
  position?: { x: number; y: number };
}

export type TalkEvents = { changed: []; closed: [] };

/** All that the chat window knows of a conversation. It emits `changed` for a new page, and `closed` at its end. */
export interface Talk extends EventEmitter<TalkEvents> {
  readonly npc: Speaker;
  readonly message: string;
  /** The replies by their ids. */
  readonly options: ReadonlyMap<number, string>;
  /** One that leads to a negative menu is the page's own way out. */
  readonly _responses?: readonly { menuIndex: number }[];
  pickOption(id: number): void;
  /** The player leaves. */
  end(): void;
  /** The player has walked away. */
  abandon(): void;
}

/** What scripts may call: with any arguments, for a list of results. */
export type HostFunction = (...args: LuaValue[]) => LuaValue[];
