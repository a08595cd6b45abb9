import { CourierEntry } from '../../escorts/courier/CourierEntry';
import { BossHuntEntry } from '../../seasons/hunt/BossHuntEntry';
import './questtracker.css';
import { QuestData } from '#src/gamedata/quests/QuestData';
import { Dialog } from '#src/gui/widgets/Dialog';
import { followEntries } from '../followEntries';
import { FocusCard } from './FocusCard';
import { FocusChoice } from './FocusChoice';
import { compactRow, tappable } from './parts';
import { QuestEntry } from './QuestEntry';
import { QuestNews } from './QuestNews';
import { isEvent, type TrackerEntry, type TrackerEvents } from './TrackerEntry';
import { TrackerPlacement } from './TrackerPlacement';

ui.loadTemplateFile('questtracker');

const TICK_INTERVAL_MS = 250;

/**
 * What am I doing, and where do I go? One entry in full and a few more as rows. What it points at is published as
 * `QuestGuide.tracked`, for the maps and the trail.
 */
export class QuestTrackerDialog extends Dialog<TrackerEvents> {
  readonly #log: QuestData;
  readonly #choice = new FocusChoice();
  readonly #news = new QuestNews();
  readonly #placement = new TrackerPlacement(this._element);
  readonly #fold = ui.button(this, '.fold')!;
  #card: FocusCard | null = null;

  /** How many rows stand under the card. */
  static tracked(): number {
    return ui.isPortraitLayout() ? 2 : 3;
  }

  constructor(log: QuestData) {
    super('questtracker');
    this.#log = log;
    this.#fold.on('clicked', () => this.toggleCollapse());
    ui.button(this, '.view-all')!.on('clicked', () => this.emit('open-quest-list'));
    ui.attachRipple(this.findAll('.button'));
    if (ui.isMobileLayout()) this.toggleCollapse();
    this.#makeRoomForStick();
    this.listen(Settings, 'changed:controlScheme', () => this.#makeRoomForStick());

    followEntries(this, log, () => this._update());
    this.listen(log, 'abandon-refused', (questID) => this.#news._abandoned.delete(questID));
    this.listen(log, 'dropped', (questID) => this.#news._abandoned.add(questID));
    this.listen(log, 'reset', () => this.#news.noteReset());
    this._update();
    this.every(TICK_INTERVAL_MS, () => this._tick());
    this.atEnd(() => {
      this.#news.dispose();
      this.#placement.dispose();
      QuestGuide.tracked = null;
    });
    this.reposition();
  }

  /** The player has given it up: when it leaves the log, that is no success. */
  noteAbandoned(_slot: number, questID: number): void {
    this.#news._abandoned.add(questID);
  }

  reposition(): void {
    this.#placement.reposition();
  }

  toggleCollapse(): void {
    const folded = this._element.classList.toggle('collapsed');
    this.#fold.text(folded ? '▲' : '▼');
    this._tick();
    this.emit('collapse-changed', folded);
  }

  _active(): TrackerEntry[] {
    const events = [BossHuntEntry.current(), CourierEntry.current()].filter((entry) => entry !== null);
    return [...events, ...this.#log.heldSlots().map((slot) => new QuestEntry(this.#log, slot))];
  }

  /** Only this moves the focus: merely walking nearer to another quest doesn't. */
  _update(): void {
    const entries = this._active();
    const held = entries.filter((entry) => !isEvent(entry)).map(({ id }) => id);
    if (this.#log.quests) for (const id of this.#news._diff(held)) this.#choice.noteAccepted(id);
    this.#choice.keepOnly(entries);
    this.write('.count', held.length > 0 ? `${held.length} / ${QuestData.QUEST.PLAYER_QUESTS}` : '');
    this.find('.empty').hidden = entries.length > 0;

    // The tables may be long in coming, and the last target must not be followed meanwhile.
    this.#card = QuestGuide.tracked = null;
    this.find('.focus').replaceChildren();
    this.find('.rows').replaceChildren();
    if (entries.length > 0) GDM.get('list_quest', 'quest_names', 'quest_scripts', 'quest_targets', () => this.#build());
  }

  /** Folding asks for room, not for an end of the guidance: the target is published all the same. */
  _tick(): void {
    if (!this.#card) return;
    const { entry } = this.#card;
    if (entry.isStale?.()) {
      this._update();
      return;
    }
    const target = entry.target();
    QuestGuide.tracked = { questID: entry.id, slot: entry.slot, target, ...(isEvent(entry) && { name: entry.name }) };
    if (!this.isCollapsed() && !this._element.hidden) this.#card.show(target);
  }

  #build(): void {
    const entries = this._element ? this._active() : [];
    if (entries.length === 0) return;
    const focus = this.#choice.pick(entries);
    this.#card = new FocusCard(focus, this);
    this.find('.focus').replaceChildren(this.#card.element);

    const others = entries.filter((entry) => entry !== focus);
    const rows = others
      .slice(0, QuestTrackerDialog.tracked())
      .map((entry) => compactRow(entry, () => this.#promote(entry)));
    const unshown = others.length - rows.length;
    if (unshown > 0) rows.push(tappable('more', [`+${unshown} more`], () => this.emit('open-quest-list')));
    this.find('.rows').replaceChildren(...rows);
    this._tick();
  }

  /** On a phone held sideways the open panel fills the column, and the thumbstick would stay away. */
  #makeRoomForStick(): void {
    if (ui.controlScheme() === 'joystick' && !this.isCollapsed()) this.toggleCollapse();
  }

  #promote({ id }: TrackerEntry): void {
    this.#choice.promote(id);
    this._update();
  }
}

declare global {
  interface UI {
    QuestTrackerDialog: typeof QuestTrackerDialog;
    questTrackerDialog: (log: QuestData) => QuestTrackerDialog;
  }
}
ui.QuestTrackerDialog = QuestTrackerDialog;
ui.questTrackerDialog = (log) => new QuestTrackerDialog(log);
