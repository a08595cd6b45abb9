/*
 * Offers the gear that a hammer can work on, asks for a yes and sends the request. The hammer
 * decides the kind of work, which in turn picks the texts, the filter and the notes under the
 * pieces. The hammer is also handed to offer(), so the window closes when its slot no longer holds
 * the same item.
 */
import { ITEM_LIFESPAN_MAX } from '#src/constants/items';
import { itemName } from '#src/gamedata/bag/items/itemName';
import { type HammerWork, hammerWorkOf, takesHammerWork } from '#src/gamedata/craft/tools';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { askYesNo } from '../../questions/askCount';
import { type Note, writeNote } from '../ItemCell';
import { GearPickerDialog, type PickerTexts } from './GearPickerDialog';

const CRITICAL_LIFESPAN = 10;
const SOUND_LIFESPAN = 40;

const REPAIR = {
  title: 'Repair Gear',
  info: `Select gear to repair back to ${ITEM_LIFESPAN_MAX}%:`,
  whenEmpty: 'None of your gear needs repairing.',
};

/**
 * Keyed by every kind of hammer work, so a new kind without texts does not compile.
 */
const TEXTS: Readonly<Record<HammerWork, PickerTexts & { cost: Note; question(name: string): string }>> = {
  roughRepair: {
    ...REPAIR,
    cost: { text: 'Costs 1 durability (rare gear is exempt).', tone: 'fair' },
    question: (name) => `Repair ${name} for 1 durability?`,
  },
  repair: { ...REPAIR, cost: { text: 'Costs no durability.', tone: 'good' }, question: (name) => `Repair ${name}?` },
  reroll: {
    title: 'Re-roll Item Stat',
    info: 'Select an item to re-roll its bonus stat:',
    whenEmpty: 'No gem-free equipment to re-roll.',
    cost: { text: 'Rolls a new random bonus stat. The old one is lost.', tone: 'fair' },
    question: (name) => `Re-roll the bonus stat on ${name}?`,
  },
};

/**
 * A lifespan of 10 is bad, 11 to 39 is fair, and from 40 up the note has no tone.
 */
function wearOf({ lifespan }: PlacedItem): Note {
  const tone = lifespan <= CRITICAL_LIFESPAN ? 'bad' : lifespan < SOUND_LIFESPAN ? 'fair' : undefined;
  return { text: `${lifespan}%`, tone };
}

/** A hammer was used: on what? It stays for the next piece, until the stack is spent. */
export class RepairPickerDialog extends GearPickerDialog {
  constructor(hammer: PlacedItem) {
    // Worked out before super(), which needs the texts and must run before anything touches this.
    const work = hammerWorkOf(hammer);
    super('repairpicker', TEXTS[work]);
    writeNote(this.find('.cost'), TEXTS[work].cost);
    // The most worn pieces come first. The filters have already made a new array, so the sort
    // leaves the bag's own order alone.
    const pieces = () =>
      this.wornOrInBag()
        .filter((piece) => takesHammerWork(piece, work))
        .sort((a, b) => a.lifespan - b.lifespan)
        .map((item) => ({ item, note: work === 'reroll' ? null : wearOf(item), press: () => this.#ask(hammer, item) }));
    this.offer(pieces, hammer);
  }

  #ask(hammer: PlacedItem, piece: PlacedItem): void {
    const { bag } = this;
    // The question is shown as markup, so the name is escaped before the bold tags go around it.
    const name = `<b>${ui.escapeHtml(itemName(piece) || 'this item')}</b>`;
    // The bag may change while the question is open. Both items are looked for again on a yes, and
    // nothing is sent if either is gone.
    const strike = () => {
      if (bag.findAgain(hammer) && bag.findAgain(piece))
        netGame?.repairWithTool(bag.indexOf(hammer), bag.indexOf(piece));
    };
    this.ask(askYesNo(TEXTS[hammerWorkOf(hammer)].question(name), strike, { markup: true }));
  }
}

declare global {
  interface UI {
    RepairPickerDialog: typeof RepairPickerDialog;
    repairPickerDialog: (hammer: PlacedItem) => RepairPickerDialog;
  }
}
ui.RepairPickerDialog = RepairPickerDialog;
ui.repairPickerDialog = (hammer) => new RepairPickerDialog(hammer);
