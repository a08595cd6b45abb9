import type { MapManager } from '../maps/MapManager';
import type { QuestMarkerState } from '../pawns/npc/QuestMarker';
import { MobObject } from './MobObject';

/** Somebody to talk to. */
export class NpcObject extends MobObject {
  /** What the server has set for its conversation to read, by number. */
  readonly eventVar: Record<number, number> = {};

  constructor(world?: MapManager | null) {
    super(world);
    this.type = 'npc';
  }

  setEventVar(number: number, value: number): void {
    this.eventVar[number] = value;
  }

  /** None while the quest scripts are on their way. */
  getQuestMarkerState(): QuestMarkerState | null {
    if (!this.charIdx) return null;
    return GDM.getIfLoaded('quest_scripts')?.getQuestMarkerState(this.charIdx) ?? null;
  }
}

declare global {
  var NpcObject: typeof import('./NpcObject').NpcObject;
}
globalThis.NpcObject = NpcObject;
