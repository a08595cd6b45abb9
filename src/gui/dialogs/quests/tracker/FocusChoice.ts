import { isWithin } from '#src/util/isWithin';
import { isEvent, type TrackerEntry } from './TrackerEntry';

const NEW_QUEST_FOCUS_MS = 60_000;
/** Nearer than anything. */
const HAND_IN_SCORE = -1;

/** Which entry gets the card. It remembers ids, never slots: those move when the log closes up. */
export class FocusChoice {
  _manualQuestId = 0;
  _newQuestId = 0;
  _newQuestAt = 0;

  promote(id: number): void {
    this._manualQuestId = id;
    this._newQuestId = 0;
  }

  noteAccepted(id: number): void {
    this._manualQuestId = 0;
    this._newQuestId = id;
    this._newQuestAt = Date.now();
  }

  /** A choice ends with its quest: taken again later, that is a new one. */
  keepOnly(entries: readonly TrackerEntry[]): void {
    const isListed = (wanted: number) => entries.some(({ id }) => id === wanted);
    if (!isListed(this._manualQuestId)) this._manualQuestId = 0;
    if (!isListed(this._newQuestId) || !isWithin(NEW_QUEST_FOCUS_MS, this._newQuestAt)) this._newQuestId = 0;
  }

  /** The player's pick, a quest just taken, an event, the nearest quest, or else the first. */
  pick(entries: readonly TrackerEntry[]): TrackerEntry {
    const chosen = this._manualQuestId || this._newQuestId;
    return entries.find(({ id }) => id === chosen) ?? entries.find(isEvent) ?? nearest(entries);
  }
}

function nearest(entries: readonly TrackerEntry[]): TrackerEntry {
  const scores = entries.map((entry) => {
    const target = entry.target();
    return target?.kind === 'npc' && target.ready
      ? HAND_IN_SCORE
      : (QuestGuide.distance(target) ?? Number.POSITIVE_INFINITY);
  });
  return entries[scores.indexOf(Math.min(...scores))];
}
