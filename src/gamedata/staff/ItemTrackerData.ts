/*
 * Keeps the latest custody answer in the shape that its kind of query needs. Each setter goes
 * through the inherited `replace`, which clears everything, sets the mode, fills in the answer and
 * then emits `changed`. So `mode` tells which fields count, and those that an answer doesn't bring
 * are empty.
 */
import type { Read } from '../../net/PacketType';
import type * as packets from '../../net/packets/game/staff/trackers';
import { addPlayerModel } from '../../objects/playerModels';
import { EVENTS, FLAGGED, LOCATIONS } from './custody';
import { TrackerData } from './TrackerData';

export type TrackedItem = Read<typeof packets.trackedItem>;
export type JournalRow = TrackedItem['rows'][number];
type TrackedCharacter = Read<typeof packets.trackedCharacter>;
type TrackedKind = Read<typeof packets.trackedKind>;
export type LiveCopy = TrackedKind['entries'][number];

/** Through whose hands items went. Its level is the client's only sign that an account is staff. */
export class ItemTrackerData extends TrackerData<'item' | 'char' | 'find' | 'suspicious'> {
  /**
   * As the class is also a global, these tables can be reached through it without an import.
   */
  static readonly EVENTS = EVENTS;
  static readonly LOCATIONS = LOCATIONS;
  static readonly FLAGGED = FLAGGED;

  /** What the answer is about: one item, a character, or a kind of item. */
  header: TrackedItem | Omit<TrackedCharacter, 'rows'> | Omit<TrackedKind, 'entries'> | null = null;
  rows: JournalRow[] = [];
  entries: LiveCopy[] = [];

  static eventName(code: number): string {
    // An unlisted code still gets a readable name: 30 gives 'Traded in', 40 gives 'Event 40'.
    return EVENTS[code] ?? `Event ${code}`;
  }

  static locationName(code: number): string {
    return LOCATIONS[code] ?? `Location ${code}`;
  }

  /**
   * `replace` calls this before it fills, so a new answer field must be reset here too or it would
   * outlive its answer. `gmLevel` stays, as it doesn't belong to an answer.
   */
  override clear(): void {
    super.clear();
    this.header = null;
    this.rows = [];
    this.entries = [];
  }

  setItem(item: TrackedItem): void {
    // The header is the whole item, so it shares its `rows` array with the field.
    this.replace('item', () => Object.assign(this, { header: item, rows: item.rows }));
  }

  setChar({ rows, ...header }: TrackedCharacter): void {
    this.replace('char', () => Object.assign(this, { header, rows }));
  }

  setFind({ entries, ...header }: TrackedKind): void {
    // The assignment must stay inside the callback: done before `replace`, it would be wiped by
    // the clearing.
    this.replace('find', () => Object.assign(this, { header, entries }));
  }

  setSuspicious({ rows }: { rows: JournalRow[] }): void {
    // This answer has no subject, so `header` stays null.
    this.replace('suspicious', () => (this.rows = rows));
  }
}

declare global {
  var ItemTrackerData: typeof import('./ItemTrackerData').ItemTrackerData;
  interface PlayerModels {
    itemTracker: ItemTrackerData;
  }
}
globalThis.ItemTrackerData = ItemTrackerData;
addPlayerModel('itemTracker', () => new ItemTrackerData());
