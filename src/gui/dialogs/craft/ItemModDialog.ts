/*
 * Offers work on a single item: refining, disassembly, or gems and sockets, depending on the mode.
 * The constructor sets up one of these services and keeps the function that repaints it. Each
 * change of the bag looks the item's slot up again, then repaints with what lies there or closes
 * the window if the slot is empty. Disassembly and socket work ask a question first, and look
 * their items up in the bag again before anything is sent.
 */
import './itemmod.css';
import { isEquipment } from '#src/constants/items';
import { ItemModData } from '#src/gamedata/craft/ItemModData';
import { type SocketWork, socketWorkOf, takesSocketWork } from '#src/gamedata/craft/tools';
import { wasSent } from '#src/gamedata/craft/wasSent';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { askYesNo } from '../questions/askCount';
import { ItemCells } from './ItemCell';
import { nameOf } from './nameOf';
import { RefinePanel } from './refining/RefinePanel';
import { sendSocketWork } from './requests';
import { WorkbenchDialog } from './WorkbenchDialog';

ui.loadTemplateFile('itemmod');

/** A smith's services. With neither, the window offers what players do by themselves. */
interface Mode {
  refineOnly?: boolean;
  disassembleOnly?: boolean;
}

/** Each is named after the first work that it offers. */
const SOCKET_SECTIONS: readonly { works: readonly SocketWork[]; whenEmpty: string }[] = [
  { works: ['gem'], whenEmpty: 'No gems in your bag.' },
  { works: ['drill'], whenEmpty: 'No drill tools in your bag.' },
  { works: ['degem', 'degemPerfect'], whenEmpty: 'No gem-removal tools in your bag.' },
];

const QUESTIONS: Readonly<Record<SocketWork, string>> = {
  gem: 'Insert this gem?',
  drill: 'Drill a socket into this item?',
  degem: 'Remove the gem? It will be destroyed.',
  degemPerfect: 'Remove the gem? It will be fully recovered at its current grade.',
};

/** Changes one piece: whatever lies in the slot that it was opened on. */
export class ItemModDialog extends WorkbenchDialog {
  /**
   * Replaced at each change of the bag, so handlers must read it when they run and not keep the
   * one from the constructor.
   */
  #piece: PlacedItem;
  readonly #showSections: () => void;

  constructor(piece: PlacedItem, { refineOnly, disassembleOnly }: Mode = {}) {
    super('itemmod');
    this.#piece = piece;
    // Refining wins if both flags are set. Each offer method does its setup once and returns the
    // repaint, so it must run before the first #show.
    if (refineOnly) this.#showSections = this.#offerRefining();
    else this.#showSections = disassembleOnly ? this.#offerDisassembly() : this.#offerSockets();
    if (refineOnly || disassembleOnly) this.stayWithSmith();
    this.atEnd(() => this.dropQuestion());
    this.listen(this.bag, 'changed', () => this.#follow());
    this.#show();
    this.center();
    // The window shows at once and is repainted when the data arrives. By then it may be closed,
    // which the check of _element catches.
    if (!ItemModData.isDataLoaded()) ItemModData.ensureData(null, () => this._element && this.#follow());
  }

  #follow(): void {
    // Found by place and not by identity, so an item that was changed or swapped in the same slot
    // becomes the new piece.
    const there = this.bag.findByLocSlot(this.#piece.location, this.#piece.slotNo);
    if (!there) {
      GCM.system('That item no longer exists.');
      this.close();
      return;
    }
    this.#piece = there;
    this.#show();
  }

  #show(): void {
    this.write('.item-name', nameOf(this.#piece));
    this.#showSections();
    // Comes last, since the sections shown or hidden above change the window's height.
    ui.clampDialogToViewport(this);
  }

  #offerRefining(): () => void {
    this.setTitle('Item Upgrade');
    const panel = new RefinePanel(this, this.#piece);
    return () => panel.follow(this.#piece);
  }

  #offerDisassembly(): () => void {
    this.setTitle('Item Disassembly');
    // A function, because both the piece and the loaded price data can change while the window is
    // open.
    const cost = () => ItemModData.getDisassemblyPrice(this.#piece).toLocaleString();
    ui.button(this, '.take-apart')!.on('clicked', () => {
      // Holds on to the piece that the question is about, as #piece may be another by the time of
      // the answer.
      const piece = this.#piece;
      // If the piece can't be found again nothing is sent. The index is taken at the moment of
      // sending, since it may have shifted while the question was open.
      const send = () => this.bag.findAgain(piece) && wasSent(netGame?.modifyItemDisassemble(this.bag.indexOf(piece)));
      this.ask(askYesNo(`Disassemble this item for ${cost()} ruridu?`, send));
    });
    return () => {
      this.find('.disassemble').hidden = !isEquipment(this.#piece.itemType);
      this.write('.cost', `Cost: ${cost()} ruridu. Destroys the item.`);
    };
  }

  #offerSockets(): () => void {
    // One list for each section, in the same order, as the repaint pairs them by index. They are
    // made once, so repaints reuse their cells.
    const lists = SOCKET_SECTIONS.map(({ works }) => new ItemCells(this.find(`.${works[0]} .cells`)));
    return () => {
      for (const [i, { works, whenEmpty }] of SOCKET_SECTIONS.entries()) {
        // The first work decides for the whole section: a piece that doesn't take 'degem' hides
        // the 'degemPerfect' tools too.
        this.find(`.${works[0]}`).hidden = !takesSocketWork(this.#piece, works[0]);
        const tools = this.bag.inBag().flatMap((item) => {
          const work = socketWorkOf(item);
          // An empty array drops the item from the flattened list, so only tools for this section
          // get a cell.
          return work && works.includes(work) ? { item, press: () => this.#askToUse(item, work) } : [];
        });
        lists[i].fill(tools, whenEmpty);
      }
    };
  }

  #askToUse(tool: PlacedItem, work: SocketWork): void {
    const { bag } = this;
    const piece = this.#piece;
    // Tool and piece must both still be in the bag when the answer comes; if either is gone, the
    // answer sends nothing.
    const send = () => bag.findAgain(piece) && bag.findAgain(tool) && sendSocketWork(bag, work, tool, piece);
    this.ask(askYesNo(QUESTIONS[work], send));
  }
}

declare global {
  interface UI {
    ItemModDialog: typeof ItemModDialog;
    itemModDialog: (piece: PlacedItem, mode?: Mode) => ItemModDialog;
  }
}
ui.ItemModDialog = ItemModDialog;
ui.itemModDialog = (piece, mode) => new ItemModDialog(piece, mode);
