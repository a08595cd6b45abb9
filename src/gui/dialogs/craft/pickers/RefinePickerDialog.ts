/*
 * Lists the worn and carried gear that can be refined, and opens the item mod window, limited to
 * refining, for the piece that is pressed. Which gear qualifies is read from the item mod tables,
 * so the list waits behind a loading bar until they are there. The picker is also entered in
 * talkServices, through which a talk can open it.
 */
import { SND } from '#src/audio/SND';
import { isEquipment } from '#src/constants/items';
import { talkServices } from '#src/events/talks/talkServices';
import { ItemModData } from '#src/gamedata/craft/ItemModData';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { GearPickerDialog } from './GearPickerDialog';

const { REFINE_SAFE_MAX_GRADE, REFINE_DOUBLE_LOSS_GRADE } = ItemModData;

/**
 * Asks the tables, so it is used only from #list, which runs once they are loaded.
 */
const canBeRefined = ({ itemType, itemNo }: PlacedItem): boolean =>
  isEquipment(itemType) && ItemModData.getRefineMat1(itemType, itemNo) !== null;

/** What the smith is to refine. */
export class RefinePickerDialog extends GearPickerDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  constructor() {
    // The limits come from the constants: if the double loss began at grade 7, the text would say
    // that failing costs a grade to +6.
    super('refinepicker', {
      title: 'Item Upgrade',
      info:
        'Choose gear to upgrade. Refining raises its grade (+N) and stats. ' +
        `Failing is free up to +${REFINE_SAFE_MAX_GRADE}, costs a grade to +${REFINE_DOUBLE_LOSS_GRADE - 1}, ` +
        'and two grades above that. The item is never destroyed.',
      whenEmpty: 'You have no upgradeable equipment.',
    });
    this.stayWithSmith();
    if (ItemModData.isDataLoaded()) this.#list();
    else this.#load();
  }

  #load(): void {
    const bar = ui.progressbar(this, '.progressbar')!;
    this.write('.info', 'Preparing…');
    this.#showLoading(true);
    this.center();
    // With 3 of 8 parts loaded the bar stands at 38. The window may close before the end, and then
    // no list is drawn.
    ItemModData.ensureData(
      (loaded, total) => bar.value(Math.round((100 * loaded) / total)),
      () => this._element && this.#list(),
    );
  }

  #showLoading(isLoading: boolean): void {
    this.find('.loading').hidden = !isLoading;
    this.find('.cells').hidden = isLoading;
  }

  /**
   * Runs once for a window, since each offer() adds another listener to the bag. That call also
   * writes the real info text over "Preparing…".
   */
  #list(): void {
    this.#showLoading(false);
    const pieces = () => this.wornOrInBag().filter(canBeRefined);
    this.offer(() => pieces().map((item) => ({ item, press: () => this.#choose(item) })));
  }

  #choose(piece: PlacedItem): void {
    ui.itemModDialog(piece, { refineOnly: true });
    this.close();
  }
}

declare global {
  interface UI {
    RefinePickerDialog: typeof RefinePickerDialog;
    refinePickerDialog: () => RefinePickerDialog;
  }
}
ui.RefinePickerDialog = RefinePickerDialog;
ui.refinePickerDialog = () => new RefinePickerDialog();
talkServices.set('GF_openUpgrade', () => ui.refinePickerDialog());
