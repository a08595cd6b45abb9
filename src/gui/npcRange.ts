import { NPC_TALK_LEAVE_RANGE } from '../constants/distances';
import { distanceBetween } from '../util/distanceBetween';

export interface Placed {
  position?: { x: number; y: number } | null;
}

const CHECK_MS = 250;

/** Closes the windows of an NPC when the player walks away from it. */
export const npcRange = {
  _serviceNpc: null as Placed | null,

  /** Calls back once when the player leaves; the returned function ends the watch, and `close` must call it. */
  watchNpcRange(npc: Placed | null | undefined, onLeave: () => void): () => void {
    if (!npc?.position) return () => {};
    const timer = setInterval(() => {
      const player = MC?.position;
      if (!player || !npc.position) return;
      if (distanceBetween(player, npc.position) <= NPC_TALK_LEAVE_RANGE) return;
      clearInterval(timer);
      onLeave();
    }, CHECK_MS);
    return () => clearInterval(timer);
  },

  /** Names the NPC whose service window opens next. */
  setServiceNpc(npc: Placed | null): void {
    ui._serviceNpc = npc;
  },

  watchServiceNpcRange(onLeave: () => void): () => void {
    return ui.watchNpcRange(ui._serviceNpc, onLeave);
  },
};
