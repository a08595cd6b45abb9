import type { Shortcut } from '#src/net/packets/game/character/character';
import { addPlayerModel } from '#src/objects/playerModels';
import { EventEmitter } from '#src/util/EventEmitter';
import { HOT_ICON_TYPE } from './HOT_ICON_TYPE';

class Icon implements Shortcut {
  type: number = HOT_ICON_TYPE.EMPTY;
  /** What it means, the type says. */
  slot = 0;
}

/**
 * The local player's shortcuts, by the numbers that the server keeps them under; one that is missing is empty. Emits
 * `changed`, with a list of the one that changed or without an argument.
 */
export class HotIcons extends EventEmitter<{ changed: [ids?: number[]] }> {
  static readonly Icon = Icon;

  icons: Shortcut[] = [];

  setIcon(id: number, type: number, slot: number): void {
    this.icons[id] ??= new Icon();
    Object.assign(this.icons[id], { type, slot });
    this.emit('changed', [id]);
  }

  /** Windows index into the list, so a damaged record of the character leaves an empty one. */
  setIcons(icons: readonly Shortcut[] | null | undefined): void {
    this.icons = Array.isArray(icons) ? [...icons] : [];
    this.emit('changed');
  }
}

declare global {
  var HotIcons: typeof import('./HotIcons').HotIcons;
  interface PlayerModels {
    hotIcons: HotIcons;
  }
}
globalThis.HotIcons = HotIcons;
addPlayerModel('hotIcons', () => new HotIcons());
