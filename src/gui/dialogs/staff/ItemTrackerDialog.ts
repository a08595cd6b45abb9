/*
 * Turns what staff type into one of four queries and draws the model's answer. The base class
 * passes the trimmed text to search, which announces the query to the shared model with beginQuery
 * and then sends it through netGame. When the model changes, answer picks the view by what the
 * header holds. Serial links in the results lead back to the 'item' tab and start a new query
 * there.
 */
import type { ItemKind } from '#src/net/packets/values/packedItem';
import { itemHeading, journal, kindText, liveCopies } from './itemViews';
import { TrackerDialog } from './TrackerDialog';
import { aside, headline, type View } from './trackerParts';

ui.loadTemplateFile('itemtracker');

/**
 * The keys are also the tab names, and a new one needs its own branch in search, whose last branch
 * treats whatever is left as 'char'.
 */
const PLACEHOLDERS = {
  item: 'Serial number...',
  char: 'Character name...',
  find: 'Item, as type:number (e.g. 8:339)...',
  flag: 'Narrow to a character or type:number (blank = whole server)...',
};
const FLAGGED_NOTE =
  'Items that left a character with no reason recorded. Each one is either a code path nothing has tagged yet, or the ' +
  'server losing an item on its own.';

/** What the wire has room for; more would ask for another item. */
const HIGHEST_SERIAL = 2n ** 64n - 1n;
const HIGHEST_KIND = 0xffff;

/** From the leading digits, exact however many; 0 without any. */
const readSerial = (text: string) => BigInt(/^\+?(\d+)/.exec(text)?.[1] ?? 0);

/**
 * Null unless there are exactly two numeric parts: '8:339' gives 8 and 339, '8:3:9' gives null.
 * The range isn't checked here, so '8:-5' comes back as a kind and callers must ask canBe.
 */
function readKind(text: string): ItemKind | null {
  const parts = text.split(':').map((part) => Number.parseInt(part, 10));
  return parts.length === 2 && !parts.some(Number.isNaN) ? { itemType: parts[0], itemNo: parts[1] } : null;
}

const canBe = (kind: ItemKind) => Object.values(kind).every((value) => value >= 0 && value <= HIGHEST_KIND);

/** For staff: the life of one item, what a character gained and lost, all copies of a kind, and unexplained losses. */
export class ItemTrackerDialog extends TrackerDialog<keyof typeof PLACEHOLDERS> {
  readonly #model = MC!.itemTracker;
  /** Of the last flagged query: named, so that a narrow, empty list isn't taken for a clean server. */
  #scope: ItemKind | { charName: string } | null = null;

  constructor() {
    super('itemtracker', MC!.itemTracker, PLACEHOLDERS);
    // Has to wait until super returns: _setMode leads to search, which reads #model, and a
    // subclass's fields don't exist while the base constructor runs.
    this._setMode('item');
    this.center();
    // Redraws when the NPC names arrive, as rows drawn earlier may show a bare number; skipped
    // without an element or a query.
    GDM.get('list_npc', 'npc_names', () => this._element && this.#model.mode && this._onChanged());
  }

  protected search(text: string): void {
    // 'flag' comes first because blank text is a valid request there; the other tabs ignore it.
    if (this.tab === 'flag') this.#askFlagged(text);
    else if (text && this.tab === 'item') this.#askSerial(readSerial(text));
    else if (text && this.tab === 'find') this.#askKind(readKind(text));
    else if (text) {
      this.#model.beginQuery('char');
      netGame?.itemTrackByChar(text);
    }
  }

  protected notFoundText(): string {
    // Goes by the query, since a flagged search can name a character too.
    const { mode } = this.#model;
    return mode === 'char' || mode === 'suspicious' ? 'No character by that name.' : 'No item with that serial.';
  }

  protected answer(): View {
    const { mode, header, rows, entries } = this.#model;
    if (!mode) return {};
    const follow = (uid: bigint) => this._setMode('item', String(uid));
    const results = journal(rows, mode !== 'char', follow);
    if (!header)
      return { summary: [headline(`Unexplained losses - ${this.#scopeText()}`), aside(FLAGGED_NOTE)], results };
    // 'uid' must be tested before 'itemType', because a tracked item carries both.
    if ('uid' in header) return { summary: itemHeading(header), results };
    if ('itemType' in header) return liveCopies(header, entries, follow);
    return { summary: [headline(header.charName), aside('Most recent item movements, newest first.')], results };
  }

  #askSerial(uid: bigint): void {
    // Text without leading digits reads as 0, so '-4' is refused here.
    if (uid > 0n && uid <= HIGHEST_SERIAL) {
      this.#model.beginQuery('item');
      netGame?.itemTrackByUid(uid);
    } else this.say('That is not a serial number.');
  }

  #askKind(kind: ItemKind | null): void {
    if (kind && canBe(kind)) {
      this.#model.beginQuery('find');
      netGame?.itemTrackByItem(kind.itemType, kind.itemNo);
    } else this.say('Write the item as type:number, for example 8:339.');
  }

  #askFlagged(text: string): void {
    const kind = readKind(text);
    // A kind out of range, such as 8:-5, widens the query to the whole server, and #scopeText then
    // says so. Text that is no kind is taken as a character's name.
    if (kind) this.#scope = canBe(kind) ? kind : null;
    else this.#scope = text ? { charName: text } : null;
    this.#model.beginQuery('suspicious');
    netGame?.itemTrackSuspicious(this.#scope);
  }

  #scopeText(): string {
    if (!this.#scope) return 'whole server';
    return 'charName' in this.#scope ? this.#scope.charName : kindText(this.#scope);
  }
}

declare global {
  interface UI {
    ItemTrackerDialog: typeof ItemTrackerDialog;
    itemTrackerDialog: () => ItemTrackerDialog;
  }
}
ui.ItemTrackerDialog = ItemTrackerDialog;
ui.itemTrackerDialog = () => ui.openOnce(ItemTrackerDialog);
