/*
 * Presents the running courier delivery in the shape the quest tracker and quest list expect. The
 * EggCourier model is imported for its side effects and then used as a global. `current` gives a
 * new entry during a run and null otherwise; the entry fixes its name when built but reads
 * progress, target and description from the model at each call. `onOwnRun` wraps a listener so
 * that it hears only changes touching the player's own run.
 */
import '#src/gamedata/escorts/EggCourier';
import { COURIER_ROAD } from '#src/gamedata/escorts/COURIER_ROAD';
import type { QuestTarget } from '#src/gamedata/quests/guide/types';
import { createElement, createText } from '#src/platform/dom';
import { counted } from '#src/util/text/counted';
import type { EntryProgress, TrackerEntry } from '../../quests/tracker/TrackerEntry';

const COURIER_QUEST_ID = -3;

/** The delivery among the quests: in the tracker, and in the list. */
export class CourierEntry implements TrackerEntry {
  readonly id = COURIER_QUEST_ID;
  readonly slot = COURIER_QUEST_ID;
  readonly name = EggCourier.questName();
  readonly pip = { kind: 'event', label: 'Union Errand' };
  readonly rowTitle = 'Track this delivery';
  readonly opens = 'open-courier-quest';
  readonly items = [];
  readonly timeLine = '';
  /**
   * Fields are set in the order they are written, so `name` has to stay above this one.
   */
  readonly listTitle = `[Union] ${this.name}`;
  readonly timerText = '';

  static current(): CourierEntry | null {
    return EggCourier.isRunning() ? new CourierEntry() : null;
  }

  /** The bar is the shell's, not the road's. */
  progress(): EntryProgress {
    const { cracks, maxCracks, leg } = EggCourier;
    // Legs count from 0, so the first one shows as step 1.
    const way = { objective: EggCourier.objectiveText(), step: `${leg + 1} / ${COURIER_ROAD.length}` };
    // With the egg delivered the shell no longer matters: the bar is full and the counter points
    // to the pay.
    if (EggCourier.isReturning())
      return { ...way, counter: 'Claim pay', rowCounter: 'Claim pay', done: true, share: 1 };
    const sound = EggCourier.soundPieces();
    // The same count in a wide and a narrow spelling: 3 sound pieces of 5 give 'Shell 3 / 5' and
    // 'Shell 3/5'.
    const [counter, rowCounter] = [' / ', '/'].map((of) => `Shell ${sound}${of}${maxCracks}`);
    // On the way out `done` means a shell without cracks, not a finished delivery; 3 sound pieces
    // of 5 make a share of 0.6.
    return { ...way, counter, rowCounter, done: cracks === 0, share: sound / maxCracks };
  }

  target(): QuestTarget | null {
    return EggCourier.trackingTarget();
  }

  /** For the list's pane. */
  describe(): HTMLElement[] {
    // `paragraphOf` turns the text between stars bold, so stars must come in pairs; a single one
    // would make the rest of its paragraph bold. The objective passes through the same split.
    const paragraphs = [
      'Rodido, the Dragon Egg Master, has asked you to walk a dragon egg to the last clutch that still hatches, out in El Ridodur Desert.',
      '*Divid Uzodu* → *Dozad Eviv* → *El Ridodur Desert*, into the nest, then the same road back to the Dragon Egg Master to be paid.',
      EggCourier.objectiveText(),
      EggCourier.isReturning()
        ? 'The egg is *safe in the nest*. Walk back to the Dragon Egg Master in Divid Uzodu and talk to him to be paid. Your hands are free, so fight whatever gets in the way.'
        : `Shell: *${EggCourier.soundPieces()} / ${EggCourier.maxCracks}* sound. Every monster that lands a blow on you cracks it, and the last crack knocks it out of your hands. Set the egg down to free your hands for a fight, then pick it up again -- the shell re-knits in steady hands.`,
      'Both hands are on the egg, so you cannot attack or cast while you carry it. For as long as the delivery lasts -- the walk back included -- there is no mount, no cart, no Vozaza Dave, no /go, no teleport and no following another player.',
      'Dying, logging out or leaving the road loses the egg. On the way back, dying or leaving the road loses the pay -- but a disconnect does not: log back in and you are right where you left off. *There is no time limit* -- take as long as you like, and come back to the Dragon Egg Master for another the moment you are paid.',
      `Reward: *${counted(EggCourier.rewardTokens, 'Union Token')}*, every delivery.`,
    ];
    return [createText('b', 'title', `${this.name} — Union Errand`), ...paragraphs.map(paragraphOf)];
  }
}

/** A listener to the model that passes over other couriers' eggs: they would turn the page of one who reads a quest. */
export function onOwnRun(update: () => void): () => void {
  let wasRunning = EggCourier.isRunning();
  return () => {
    // The earlier state counts as well, so the change that ends a run still gets through and
    // clears the display. Renewing `wasRunning` afterwards makes that the last one until a new run
    // begins.
    if (wasRunning || EggCourier.isRunning()) update();
    wasRunning = EggCourier.isRunning();
  };
}

/** What stands between stars is bold. */
function paragraphOf(text: string): HTMLElement {
  const paragraph = createElement('p', '');
  // Splitting 'a *b* c' gives 'a ', 'b' and ' c', and the odd pieces are bold. A text that opens
  // with a star yields an empty first piece, which keeps the count right. Plain pieces are
  // appended as text nodes, so markup in them is not parsed.
  paragraph.append(...text.split('*').map((words, i) => (i % 2 ? createText('b', '', words) : words)));
  return paragraph;
}
