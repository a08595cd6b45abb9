/*
 * Runs the refining part of a workbench window, from the choice of materials to the request. The
 * order holds the piece and its picks, and this panel draws them and turns presses into changes. A
 * change of pick ends in follow(), which brings the order up to date with the bag and redraws. The
 * constructor only builds the cells, so the owner must call follow() for the first drawing.
 * Refining asks first, checks on a yes that the terms still hold, and then sends.
 */
import { ItemModData } from '#src/gamedata/craft/ItemModData';
import { MATERIAL_KEYS, MATERIALS, RefineOrder } from '#src/gamedata/craft/RefineOrder';
import type { MaterialKey, RefinePick } from '#src/gamedata/craft/types';
import { wasSent } from '#src/gamedata/craft/wasSent';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { createText } from '#src/platform/dom';
import { askCount, askYesNo } from '../../questions/askCount';
import { ItemCell, ItemCells } from '../ItemCell';
import { nameOf } from '../nameOf';
import type { WorkbenchDialog } from '../WorkbenchDialog';
import { chanceMarkup, feeMarkup, infoLine, refineQuestion, slotNote, unitNote } from './refineTexts';

/** The four materials of a refining, what they buy, and the button. */
export class RefinePanel {
  readonly #window: WorkbenchDialog;
  readonly #order: RefineOrder;
  /**
   * In the order of MATERIAL_KEYS; captions and drawing match cells to keys by index.
   */
  readonly #cells = MATERIAL_KEYS.map(() => new ItemCell());
  readonly #chooser: ItemCells;
  /** The slot whose candidates are shown. */
  #choosing: MaterialKey | null = null;

  constructor(window: WorkbenchDialog, piece: PlacedItem) {
    this.#window = window;
    this.#order = new RefineOrder(window.bag, piece);
    this.#chooser = new ItemCells(window.find('.chooser'));
    for (const [i, { element }] of this.#cells.entries()) {
      element.lastChild!.before(createText('div', 'caption', MATERIALS[MATERIAL_KEYS[i]].label));
      window.find('.materials').append(element);
    }
    ui.button(window, '.start-refine')!.on('clicked', () => this.#askToRefine());
  }

  follow(piece: PlacedItem): void {
    this.#order.follow(piece);
    this.#show();
  }

  #show(): void {
    const order = this.#order;
    const window = this.#window;
    // The texts and cells below count on a talisman, so without one the panel is hidden and
    // nothing more is drawn.
    window.find('.refine').hidden = !order.talisman;
    if (!order.talisman) return;
    for (const [i, key] of MATERIAL_KEYS.entries()) {
      const pick = order.picks[key];
      // The item is copied with the count to be used, so 3 out of a stack of 20 show as 3. The
      // first slot takes no press: its pick comes from the order and not from the player.
      this.#cells[i].show({
        item: pick && { ...pick.item, quantity: pick.count },
        note: slotNote(order, key),
        locked: key === 'mat1' && !pick,
        picked: key === this.#choosing,
        press: key === 'mat1' ? null : () => this.#press(key),
      });
    }
    this.#showChooser();
    const money = window.bag.balance();
    window.write('.info', infoLine(order));
    window.find('.fee').innerHTML = feeMarkup(order, money);
    // Money equal to the fee is enough, here as in #canPay.
    window.find('.start-refine').classList.toggle('disabled', !order.isComplete || order.fee > money);
    ui.clampDialogToViewport(window);
  }

  #showChooser(): void {
    const key = this.#choosing;
    const looks = (key ? this.#order.candidates(key) : []).map((item) => {
      return { item, note: unitNote(key!, item.itemNo), press: () => this.#select(key!, item) };
    });
    // When the last candidate has left the bag, the choosing ends and the chooser hides.
    if (looks.length === 0) this.#choosing = null;
    this.#chooser.fill(looks);
    this.#chooser.element.hidden = !this.#choosing;
    this.#window.write('.chooser-label', this.#choosing ? `Pick a ${MATERIALS[this.#choosing].label}:` : '');
  }

  #press(key: MaterialKey): void {
    const candidates = this.#order.candidates(key);
    // A press on a filled slot empties it, and one on the slot being chosen for closes the
    // chooser. Otherwise the number of candidates decides: none gives a message, one is selected
    // at once, and more open the chooser.
    if (this.#order.picks[key] || this.#choosing === key) {
      this.#load(key, null);
    } else if (candidates.length === 0) {
      GCM.system(`You have no ${MATERIALS[key].label.toLowerCase()} material in your bag.`);
    } else if (candidates.length === 1) {
      this.#select(key, candidates[0]);
    } else {
      this.#choosing = key;
      this.#show();
    }
  }

  #select(key: MaterialKey, item: PlacedItem): void {
    const { cap } = MATERIALS[key];
    // With 12 held and a cap of 5 the player is asked for up to 5. With a single one there is
    // nothing to ask, and it is loaded directly.
    const max = Math.min(item.quantity, cap);
    if (max <= 1) {
      this.#load(key, { item, count: 1 });
      return;
    }
    const order = this.#order;
    const message = `How many ${nameOf(item)} to use? (up to ${cap} count towards the roll)`;
    // Tries the typed count on a copy of the picks, so the order stays as it is until the player
    // confirms. A count of 0 is tried as an empty slot.
    const hint = (count: number) =>
      chanceMarkup(
        ItemModData.projectRefineChance(order.piece, { ...order.picks, [key]: count ? { item, count } : null }),
        count,
        cap,
      );
    this.#window.ask(askCount({ message, verb: 'Ok', max, hint }, (count) => this.#load(key, { item, count })));
  }

  #load(key: MaterialKey, pick: RefinePick<PlacedItem> | null): void {
    this.#order.picks[key] = pick;
    this.#choosing = null;
    // The stack may have shrunk or gone while the player typed.
    this.follow(this.#order.piece);
  }

  #askToRefine(): void {
    const order = this.#order;
    // _refineProgress is set while a progress window is there, which keeps a second refining from
    // starting.
    if (ui._refineProgress || !order.isComplete || !this.#canPay()) return;
    this.#choosing = null;
    this.#show();
    // These are the terms that the question states. If the order's terms differ when the yes
    // comes, nothing is sent and the player is asked again with the new ones.
    const { piece, terms } = order;
    const agree = () => {
      // Both can change while the question is open: another refining may have begun, or the piece
      // may be gone.
      if (ui._refineProgress || !this.#window.bag.findAgain(piece)) return;
      if (order.terms === terms) {
        this.#refine();
      } else {
        GCM.system('Your materials have changed; nothing was refined.');
        this.#askToRefine();
      }
    };
    this.#window.ask(askYesNo(refineQuestion(order), agree));
  }

  #canPay(): boolean {
    const [fee, money] = [this.#order.fee, this.#window.bag.balance()];
    if (fee > money) {
      GCM.system(`You need ${fee.toLocaleString()} ruridu to refine this; you have ${money.toLocaleString()}.`);
    }
    return fee <= money;
  }

  #refine(): void {
    const { bag } = this.#window;
    const picks = MATERIAL_KEYS.map((key) => this.#order.picks[key]);
    // The names on the left rely on the order of MATERIAL_KEYS. An empty slot is sent as position
    // 0 with count 0.
    const [talisman, catalyst, enhancement, protection] = picks.map((pick) => (pick ? bag.indexOf(pick.item) : 0));
    const counts = picks.map((pick) => pick?.count ?? 0);
    const piece = bag.indexOf(this.#order.piece);
    const sent = netGame?.modifyItemRefine(piece, talisman, catalyst, enhancement, protection, ...counts);
    if (wasSent(sent)) ui.beginRefineProgress();
  }
}
