import { LOCATION_SCALE } from '../../constants/questCodes';
import { numberOfSerial, typeOfSerial } from '../../gamedata/quests/itemSerial';
import { _checkTrigger, QuestParam } from './conditions';
import { loadTriggers } from './loadTriggers';
import { _placeOf, _placeOfLocation, _routeTowards } from './routes';
import { type IndexedTrigger, type LocationTrigger, TriggerIndex } from './TriggerIndex';

/** A step to finish, a quest to take, one under way, or one that the player can't have; the first weighs most. */
export type QuestMarkerState = 'complete' | 'new' | 'inprogress' | 'unavailable';

/** Something that a quest counts: a variable, which has a label, or an item, which its caller names. */
export interface ProgressLine {
  label: string | null;
  itemType?: number;
  itemNo?: number;
  /** Never more than is needed. */
  have: number;
  need: number;
  done: boolean;
}

const talk = (name: string, file: string) => ({ name, con: `3Ddata\\Event\\${file}.con` });

/**
 * The client's copy of all quest triggers. The server alone runs them; this tells beforehand what it is likely to
 * decide. It keeps nothing of a character: every answer reads `MC` anew.
 */
export class QuestScriptManager extends TriggerIndex {
  /** Functions of the client's scripts that a step may call, and the talk that each of them opens. */
  static readonly LUA_EVENT_DIALOGS: Readonly<Record<string, { name: string; con: string }>> = {
    mushroom: talk('Mushroom', 'Object002'),
    mushroom2: talk('Mushroom', 'Object011'),
    sandglass: talk('Sandglass', 'Object012'),
    owl: talk('Owl', 'Object007'),
    mana: talk('Mana', 'Object008'),
    piramid01: talk('Pyramid', 'Object005'),
    piramid02: talk('Pyramid', 'Object006'),
    piramid03: talk('Pyramid', 'Object005'),
    genzistone: talk('Genzi Stone', 'Object009'),
    purgerackie: talk('Purgerackie', 'Object010'),
  };

  /** Takes the list of the scripts. It never fails: a script that can't be had is left out. */
  static load(path: string, callback: (scripts: QuestScriptManager) => void): void {
    QsdBundle.load(() => {
      const scripts = new QuestScriptManager();
      loadTriggers(scripts, path, () => callback(scripts));
    });
  }

  /** Whether the server would find the conditions met, of this trigger or of a later link of its chain. */
  checkOnly(triggerName: string): boolean {
    const trigger = this.triggers.get(triggerName);
    if (!trigger) qsdConsole.warn('Unknown quest trigger', triggerName);
    return this.#passingLink(trigger) !== null;
  }

  /** Which function of the client's scripts the trigger would call now. Ask before the server has run it. */
  luaFunctionFor(triggerName: string): string | null {
    return this.#passingLink(this.triggers.get(triggerName))?.runLua ?? null;
  }

  /** What floats over the head of an NPC of this type. */
  getQuestMarkerState(npcNo: number): QuestMarkerState | null {
    const triggers = this.triggersByNpc.get(npcNo);
    const log = MC?.quests;
    if (!triggers || !log?.quests) return null;
    let isNew = false;
    let isInProgress = false;
    let isUnavailable = false;
    for (const trigger of triggers) {
      const { requiresQuestID } = trigger;
      if (requiresQuestID !== undefined) {
        if (log.findQuestByID(requiresQuestID) < 0 || this._offersHeldQuest(trigger)) continue;
        if (this.#passingLink(trigger)) return 'complete';
        isInProgress = true;
      } else if (!isNew) {
        // Most triggers are offers: nothing is asked about one that could no longer change the answer.
        if (this.#passingLink(trigger)) isNew = !this._offersHeldQuest(trigger);
        else isUnavailable ||= !this._offersHeldQuest(trigger);
      }
    }
    if (isNew) return 'new';
    if (isInProgress) return 'inprogress';
    return isUnavailable ? 'unavailable' : null;
  }

  /** Variables first, then items. Without a slot the variables read 0. */
  getQuestProgress(questID: number, questSlot: number | null = null): ProgressLine[] {
    const counters = this.progressByQuest.get(questID);
    const log = MC?.quests;
    if (!counters || !log) return [];
    const hasSlot = questSlot !== null && questSlot >= 0 && log.quests;
    const count = (held: number, need: number) => ({
      have: Math.min(Math.max(held, 0), need),
      need,
      done: held >= need,
    });
    return [
      ...counters.vars.map(({ index, target }) => ({
        label: 'Progress',
        ...count(hasSlot ? log.getQuestVar(questSlot, index) : 0, target),
      })),
      ...counters.items.map(({ itemSn, count: need }) => {
        const [itemType, itemNo] = [typeOfSerial(itemSn), numberOfSerial(itemSn)];
        return { label: null, itemType, itemNo, ...count(log.getQuestItemQuantity(questID, itemType, itemNo), need) };
      }),
    ];
  }

  /** Whom to talk to next; `ready` if that would move the quest on now. */
  getQuestNpcTarget(questID: number): { npcId: number; ready: boolean } | null {
    const triggers = this.npcTriggersByQuest.get(questID);
    if (!triggers?.length) return null;
    const open = MC?.quests.quests ? triggers.filter((trigger) => !this._offersHeldQuest(trigger)) : [];
    const ready = open.find((trigger) => this.#passingLink(trigger));
    return { npcId: (ready ?? open[0] ?? triggers[0]).npcNo, ready: ready !== undefined };
  }

  /** Where to go next, in metres: to the first step that isn't done, or to the first teleport on the way to it. */
  getQuestLocationTarget(
    questID: number,
    alreadyFired?: ReadonlyMap<string, unknown> | null,
    hereZone?: number,
    herePos?: { x: number; y: number } | null,
  ): { zoneNo: number; x: number; y: number; radius: number } | null {
    const triggers = this.locationTriggersByQuest.get(questID) ?? [];
    const step = triggers.find((trigger) => isOpenStep(trigger) && !alreadyFired?.has(trigger.name));
    if (!step) return null;

    let target = step;
    const routes = triggers.filter(({ routeTo }) => routeTo);
    if (routes.length > 0 && hereZone !== undefined && herePos && step.location.zoneNo !== 0) {
      const [start, goal] = [_placeOf(hereZone, herePos.x, herePos.y), _placeOfLocation(step.location)];
      if (start !== goal) target = _routeTowards(routes, start, goal) ?? step;
    }
    const { zoneNo, x, y, radius } = target.location;
    return { zoneNo, x: x / LOCATION_SCALE, y: y / LOCATION_SCALE, radius };
  }

  /** Whether it is an offer that the player has taken. Needs the quest log. */
  _offersHeldQuest({ offerSet }: IndexedTrigger): boolean {
    if (offerSet) for (const questID of offerSet) if (MC!.quests.findQuestByID(questID) !== -1) return true;
    return false;
  }

  /** A chain is a list of alternatives. A script that holds a name twice can make it a ring. */
  #passingLink(first: IndexedTrigger | undefined): IndexedTrigger | null {
    const player = MC;
    if (!player?.quests.quests) return null;
    let tried: Set<IndexedTrigger> | undefined;
    for (let link = first; link && !tried?.has(link); link = this.triggers.get(link.nextTriggerName)) {
      if (_checkTrigger(new QuestParam(player), link)) return link;
      if (!link.checkNext || link.nextTriggerName === undefined) break;
      (tried ??= new Set()).add(link);
    }
    return null;
  }
}

function isOpenStep({ routeTo, actionCount, onceSwitch }: LocationTrigger): boolean {
  const isDone = onceSwitch !== undefined && MC?.quests.vars && MC.quests.getSwitch(onceSwitch) === 1;
  return !routeTo && actionCount !== 0 && !isDone;
}

declare global {
  var QuestScriptManager: typeof import('./QuestScriptManager').QuestScriptManager;
}
globalThis.QuestScriptManager = QuestScriptManager;
