import { NPC_TALK_LEAVE_RANGE } from '../constants/distances';
import { distanceBetween } from '../util/distanceBetween';

export interface Placed {
  position?: { x: number; y: number } | null;
}

const CHECK_MS = 250;

/** The watches that run: one for each open window of an NPC. */
const watches = new Set<unknown>();

/** Closes the windows of an NPC when the player walks away from it. */
export const npcRange = {
  _serviceNpc: null as Placed | null,

  /** Calls back once when the player leaves; the returned function ends the watch, and `close` must call it. */
  watchNpcRange(npc: Placed | null | undefined, onLeave: () => void): () => void {
    if (!npc?.position) return () => {};
    const end = () => {
      clearInterval(timer);
      watches.delete(timer);
    };
    const timer = setInterval(() => {
      const player = MC?.position;
      if (!player || !npc.position) return;
      if (distanceBetween(player, npc.position) <= NPC_TALK_LEAVE_RANGE) return;
      end();
      onLeave();
    }, CHECK_MS);
    watches.add(timer);
    return end;
  },

  /** Whether the player stands before an NPC who has opened a window. */
  isNpcServing: () => watches.size > 0,

  /** Names the NPC whose service window opens next. */
  setServiceNpc(npc: Placed | null): void {
    ui._serviceNpc = npc;
  },

  watchServiceNpcRange(onLeave: () => void): () => void {
    return ui.watchNpcRange(ui._serviceNpc, onLeave);
  },
};
