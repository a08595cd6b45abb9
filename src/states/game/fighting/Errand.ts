import type { Dialog } from '#src/gui/widgets/Dialog';
import { MoveToPosCmd } from '#src/objects/commands/MoveToPosCmd';
import type { ZoneObject } from '#src/objects/ZoneObject';

/** So many milliseconds a talk or a shop may take to open, or to follow on another. */
const GREETING_MS = 1500;

/** What the player does beside the fight: a walk, and the talk, menu or shop that it has led to. */
export class Errand {
  #host: ZoneObject | null = null;
  #seenAt = 0;

  /** To be asked in every frame: whoever stands near is met within one. */
  isUnderWay(target: ZoneObject | null, now: number): boolean {
    const host = target && !GC.canAttackObj(target) ? target : null;
    const isWalking = (MC?.nextCmd ?? MC?.activeCmd) instanceof MoveToPosCmd;
    if (isWalking || host !== this.#host || ui._dialogs.some((window) => isAbout(host, window))) this.#seenAt = now;
    this.#host = host;
    return now - this.#seenAt <= (host ? GREETING_MS : 0);
  }
}

/** The HUD's own windows stay, and are about nobody. A talk may also be with a place. */
function isAbout(host: ZoneObject | null, window: Dialog): boolean {
  return window.backAction === 'close' && (host !== null || window instanceof ui.NpcChatDialog) && window.isVisible();
}
