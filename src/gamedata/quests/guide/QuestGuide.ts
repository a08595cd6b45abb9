import { currentObjective, kind, mobsFor, objectives } from './objectives';
import { TextTargets } from './TextTargets';
import type { QuestTarget, TrackedQuest } from './types';
import { _huntForMobs, currentZone, distance, formatDistance, npcsOnMap, npcTarget } from './whereabouts';
import { npcName, text, zoneName } from './wording';

/** A place step in this zone holds wherever the player is. */
const ANY_ZONE = 0;

/** Tells what a held quest asks for and where to go next. It shows nothing and sends nothing. */
export class _QuestGuide {
  /** Only the tracker writes it. Maps and trail read it, so that the three never disagree. */
  tracked: TrackedQuest | null = null;
  readonly #textTargets = new TextTargets();
  #fired: ReadonlyMap<string, number> = new Map();

  readonly npcName = npcName;
  readonly zoneName = zoneName;
  readonly text = text;
  readonly kind = kind;
  readonly mobsFor = mobsFor;
  readonly objectives = objectives;
  readonly currentObjective = currentObjective;
  readonly npcsOnMap = npcsOnMap;
  readonly distance = distance;
  readonly formatDistance = formatDistance;

  /** The place steps that the server has accepted during this visit to the zone. Its owner goes on filling it. */
  setFiredWaypoints(fired?: ReadonlyMap<string, number> | null): void {
    this.#fired = fired ?? new Map();
  }

  huntTarget(questID: number): QuestTarget | null {
    return _huntForMobs(mobsFor(questID));
  }

  /** The surest answer first. None is kept: each changes with the player's next step. */
  target(questID: number, slot?: number | null): QuestTarget | null {
    const scripts = GDM.getIfLoaded('quest_scripts');
    if (!scripts) return null;
    const here = currentZone();
    const step = scripts.getQuestLocationTarget(questID, this.#fired, here, MC?.position);
    if (step && (step.zoneNo === ANY_ZONE || step.zoneNo === here)) {
      return {
        kind: 'location',
        label: 'Quest location',
        x: step.x,
        y: step.y,
        zoneNo: here,
        sameZone: true,
        ready: true,
      };
    }

    const hasSlot = slot != null && slot >= 0;
    const hunt = hasSlot && currentObjective(questID, slot).done ? null : this.huntTarget(questID);
    if (hasSlot && hunt) return hunt;

    const npc = scripts.getQuestNpcTarget(questID);
    const farStep = step && stepElsewhere(step);
    // A spot still to visit goes before somebody who has nothing for the player yet.
    if (farStep && !npc?.ready) return farStep;
    const person = npc && (npcTarget(npc.npcId, npc.ready) ?? knownByName(npc.npcId, npc.ready));
    return person ?? farStep ?? hunt ?? this.#textTargets._textTarget(questID);
  }
}

function stepElsewhere({ zoneNo, x, y }: { zoneNo: number; x: number; y: number }): QuestTarget {
  return { kind: 'location', label: zoneName(zoneNo) ?? 'Another zone', x, y, zoneNo, sameZone: false, ready: true };
}

function knownByName(npcNo: number, ready: boolean): QuestTarget | null {
  const label = npcName(npcNo);
  return label ? { kind: 'npc', label, x: 0, y: 0, zoneNo: 0, sameZone: false, ready } : null;
}

declare global {
  var QuestGuide: _QuestGuide;
}
globalThis.QuestGuide = new _QuestGuide();
