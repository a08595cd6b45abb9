/*
 * Shows one inventory as cells: the pages of the bag, the worn gear, the costume and the cart,
 * with weight, purse and riding controls beside them. Cells are tied to places by names such as
 * inventory-slot-5, which nameOfPlace makes and getItemLocationFromName reads back when something
 * is dropped. Activating, dropping or a context press leads to a request or to another dialog,
 * apart from a trade of two bag cells, which happens on the page. Changes of the inventory or the
 * character lead back to _update, which fills the cells anew.
 */
import './inventory.css';
import { ANY_BAG_SLOT, COSTUMESLOTNAMES, ITEMLOC, ITEMTYPE, isEquipment } from '#src/constants/items';
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { itemCells } from '#src/gamedata/bag/items/itemCells';
import { USE_TYPE_REPAIR_TOOL } from '#src/gamedata/bag/useTypes';
import { CartData } from '#src/gamedata/pets/CartData';
import { USE_DATA } from '#src/loaders/columns';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { centreAboveBars } from '../../hud/layout/centreAboveBars';
import { openRightOfCharacter } from '../../hud/layout/sideBySide';
import { Dialog } from '../../widgets/Dialog';
import type { IconSlot } from '../../widgets/items/IconSlot';
import { ItemGrid } from '../../widgets/items/ItemGrid';
import { fittedParts, RideControls } from '../pets/RideControls';
import { dropItemOn } from './dropItemOn';
import { COSTUME_DISPLAY_ORDER, getItemLocationFromName, type ItemPlace, nameOfPlace } from './itemPlaces';
import { WeightGauge } from './WeightGauge';

ui.loadTemplateFile('inventory');

const CELLS_PER_PAGE = 30;

/** All that the character carries and wears. Every move is asked of the server, and shows when that has answered. */
export class InventoryDialog extends Dialog {
  /**
   * The position of the costume among the tabs of .pages, so it has to follow the order in the
   * markup.
   */
  static readonly PAGE_COSTUME = 1;

  readonly #inventory: InventoryData;
  readonly #character = MC!;
  readonly #pages = ui.tabpanel(this, '.pages')!;
  /** The cells of gear and ammunition, which the markup arranges around a figure. */
  readonly #worn: (ItemPlace & { cell: IconSlot })[];
  readonly #bag: ItemGrid[];
  readonly #costume: ItemGrid;
  readonly #cart: ItemGrid;
  readonly #ride = new RideControls(this);
  readonly #weight = new WeightGauge(this);
  readonly #purse = ui.label(this, '.purse')!;

  constructor(inventory: InventoryData) {
    super('inventory');
    this.#inventory = inventory;
    // The panel isn't kept, because nothing here asks which page of the bag is open.
    ui.tabpanel(this, '.bag');
    this.#worn = this.findAll('.figure .slot').map((element) => this.#bindWorn(element));
    this.#bag = this.findAll('.bag .item-grid').map((element, page) => this.#bindPage(element, page));
    this.#costume = new ItemGrid(this.find('.costume-cells'), {
      labels: COSTUME_DISPLAY_ORDER.map((slotNo) => COSTUMESLOTNAMES[slotNo]),
      // The grid counts cells in display order, so the position has to be turned into the costume
      // slot. The cart below needs no such step, as its cells are counted by slot number.
      name: (i) => nameOfPlace(ITEMLOC.EQUIPPED_COSTUME, COSTUME_DISPLAY_ORDER[i]),
    }).on('activate', ({ slotNo }) => netGame?.changeCostume(slotNo, ANY_BAG_SLOT));
    this.#cart = new ItemGrid(this.find('.cart-cells'), {
      labels: CartData.SLOT_NAMES,
      name: (slotNo) => nameOfPlace(ITEMLOC.EQUIPPED_PAT, slotNo),
    }).on('activate', ({ slotNo }) => netGame?.changeCart(slotNo, ANY_BAG_SLOT));
    // Worn gear is missing here because #bindWorn attaches its own swap handler.
    for (const grid of [...this.#bag, this.#costume, this.#cart]) {
      grid.on('swap', (item, target) => this._swapSlot(item, target));
    }

    const update = this.whenSeen(() => this._update());
    this.listen(inventory, 'changed', update);
    // These come from the character and not from the inventory. Without them the gauge and the
    // riding controls would stay out of date until some item changed.
    for (const event of ['weight_changed', 'overweight_changed', 'driving_changed'] as const) {
      this.listen(this.#character, event, update);
    }
    update();
  }

  override centerX(): void {
    super.centerX();
    openRightOfCharacter(this);
  }

  override centerY(): void {
    centreAboveBars(this);
  }

  _update(): void {
    const inventory = this.#inventory;
    for (const { cell, location, slotNo } of this.#worn) cell.showItem(inventory.findByLocSlot(location, slotNo));
    for (const [page, grid] of this.#bag.entries()) {
      // Slots run on from page to page: cell 4 of page 1 is slot 1 * 30 + 4 = 34, and its name,
      // counted from 1, is inventory-slot-35.
      grid.fill(grid.cells.map((_, i) => inventory.findByLocSlot(ITEMLOC.INVENTORY, page * CELLS_PER_PAGE + i)));
    }
    this.#costume.fill(COSTUME_DISPLAY_ORDER.map((slot) => inventory.findByLocSlot(ITEMLOC.EQUIPPED_COSTUME, slot)));
    const fitted = fittedParts(inventory);
    // The same list of parts goes to the cart's cells and to the riding controls, so both show the
    // same state.
    this.#cart.fill(fitted);
    this.#ride.show(fitted, this.#character.driving);
    this.#weight.show(this.#character);
    this.#purse.text(`Ruridu: ${inventory.balance().toLocaleString()}`);
  }

  _swapSlot(item: PlacedItem, target: string): void {
    // The trade is passed in as a callback because only this window can find its cells.
    dropItemOn(this.#inventory, item, target, (slotNo, otherSlotNo) => this.#tradeCells(slotNo, otherSlotNo));
  }

  _useSlot(item: PlacedItem): void {
    // The open tab decides: on the costume page an activated item is meant for the costume,
    // elsewhere for the gear.
    const asCostume = this.#pages.index() === InventoryDialog.PAGE_COSTUME;
    this.#inventory.useItem(item, asCostume ? ITEMLOC.EQUIPPED_COSTUME : ITEMLOC.EQUIPPED_EQUIP);
  }

  /**
   * The order decides, and one branch at most is taken: a repair tool opens its picker even if it
   * isn't appraised, and unappraised gear is identified before it can be modified. Only an
   * explicit false counts as unappraised; an item without that field passes on to the next test.
   */
  _onSlotContext(item: PlacedItem): void {
    const { itemType, itemNo } = item;
    // Other kinds of item are not looked up, and a missing table row gives undefined, which
    // matches no tool.
    const useType = itemType === ITEMTYPE.USE ? itemCells(itemType, itemNo)?.[USE_DATA.TYPE] : undefined;
    if (useType === USE_TYPE_REPAIR_TOOL) ui.repairPickerDialog(item);
    else if (item.appraised === false) this.#inventory.identifyItem(item);
    else if (isEquipment(itemType)) ui.itemModDialog(item);
  }

  #bindWorn(element: HTMLElement): ItemPlace & { cell: IconSlot } {
    const cell = ui.iconslot(element);
    cell.acceptsItem(true);
    // The event brings only the target, so the item is read from the cell at the moment of the
    // drop.
    cell.on('swap', (target) => this._swapSlot(cell.icon() as PlacedItem, target));
    // The class of a .slot in the figure has to contain a place name. Without one the cell would
    // get no location, and _update could find nothing for it.
    return { cell, ...getItemLocationFromName(element.className)! };
  }

  #bindPage(element: HTMLElement, page: number): ItemGrid {
    const name = (i: number) => nameOfPlace(ITEMLOC.INVENTORY, page * CELLS_PER_PAGE + i);
    return new ItemGrid(element, { cells: CELLS_PER_PAGE, name })
      .on('activate', (item) => this._useSlot(item))
      .on('context', (item) => this._onSlotContext(item));
  }

  /** On the screen alone: the cells keep their names, and the items their slots. */
  #tradeCells(...slotNos: [number, number]): void {
    const [one, other] = slotNos.map((slotNo) => this.find(`.${nameOfPlace(ITEMLOC.INVENTORY, slotNo)}`));
    // Holds the first cell's position while that cell moves: A B becomes mark B, then mark A, then
    // B A. A cell dropped on itself ends where it was, since replacing a detached element does
    // nothing and the mark then gives way to it.
    const mark = document.createComment('');
    one.replaceWith(mark);
    other.replaceWith(one);
    mark.replaceWith(other);
  }
}

declare global {
  interface UI {
    InventoryDialog: typeof InventoryDialog;
    inventoryDialog: (inventory: InventoryData) => InventoryDialog;
  }
}
ui.InventoryDialog = InventoryDialog;
ui.inventoryDialog = (inventory) => new InventoryDialog(inventory);
