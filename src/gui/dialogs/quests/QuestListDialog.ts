/*
 * Lists the held quests and the running events, and shows the details of the selected one. Any
 * change of the log or an event runs _update, which empties the window and refills the list once
 * the tables are there; choosing a row leads to _selectQuest, which fills the details in stages as
 * their tables arrive. Quests are known by their slot and events by negative numbers, so one
 * number says what is selected. Since slots move and tables come late, each delayed step first
 * checks that its quest or selection still stands.
 */
import { CourierEntry } from '../escorts/courier/CourierEntry';
import { BossHuntEntry } from '../seasons/hunt/BossHuntEntry';
import './questlist.css';
import { TYPE_QUEST_REQ_DEL } from '#src/constants/serverCodes';
import { chainPosition, chainSuffix, questEntry, questItemName } from '#src/gamedata/quests/guide/wording';
import { QuestData } from '#src/gamedata/quests/QuestData';
import { askOnce } from '#src/helpers/dispatch/questions';
import { createElement, createText } from '#src/platform/dom';
import { Dialog } from '../../widgets/Dialog';
import { askYesNo } from '../questions/askCount';
import { followEntries } from './followEntries';
import { questItemSlot } from './questItemSlot';

ui.loadTemplateFile('questlist');

/**
 * The selections without a slot are negative, so they never equal an index into the log, and
 * looking one up there finds no quest.
 */
const NO_SELECTION = -1;
const BOSS_HUNT_SELECTION = -2;
const COURIER_SELECTION = -3;
const ITEM_SLOTS = 6;

/** What stands in the list after the quests, without a slot of the log. */
interface EventRow {
  listTitle: string;
  /** The line under its description. */
  timerText: string;
  describe(): HTMLElement[];
}

/** By the selection that stands for each. */
function runningEvents(): Map<number, EventRow> {
  // The order of insertion is the order in the list: the hunt stands before the delivery.
  const events = new Map<number, EventRow>();
  const hunt = BossHuntEntry.current();
  if (hunt) events.set(BOSS_HUNT_SELECTION, hunt);
  const delivery = CourierEntry.current();
  if (delivery) events.set(COURIER_SELECTION, delivery);
  return events;
}

/** The whole quest log, and the details of one quest. It emits `quest-abandoned`, with slot and id, before it asks the server. */
export class QuestListDialog extends Dialog<{ 'quest-abandoned': [slot: number, questID: number] }> {
  /** The server never tells it. */
  static readonly DAILY_QUEST_MAX = 15;

  /** A slot of the log. */
  _selected = NO_SELECTION;
  readonly #log: QuestData;
  readonly #count = ui.label(this, '.count')!;
  readonly #daily = ui.label(this, '.daily')!;
  readonly #list = ui.list(this, '.entries')!;
  readonly #description = this.find('.description');
  readonly #items = this.find('.items');
  readonly #timer = ui.label(this, '.timer')!;
  readonly #abandon = ui.button(this, '.abandon')!;
  /** Counts the selections, so that tables which come late fill only the newest. */
  #turn = 0;

  constructor(log: QuestData) {
    super('questlist');
    this.#log = log;
    this.#abandon.on('clicked', () => this._abandonQuest());
    followEntries(this, log, () => this._update());
    // followEntries reports only later changes, so the first fill happens here.
    this._update();
  }

  showBossHunt(): void {
    this.#showEvent(BOSS_HUNT_SELECTION);
  }

  showCourier(): void {
    this.#showEvent(COURIER_SELECTION);
  }

  /** Selects it, or an event; showing the window is the caller's. */
  showQuest(slot: number): void {
    const row = this.#rows().indexOf(slot);
    if (row < 0) return;
    // The rows are missing while #fillList still waits for its tables; the details can be chosen
    // without them.
    if (row >= this.#list.length) {
      this._selectQuest(slot);
      return;
    }
    this.#list.index(row);
    this.#list._element.children[row].scrollIntoView({ block: 'nearest' });
  }

  _update(): void {
    // Kept before the reset below, which overwrites _selected.
    const selected = this._selected;
    this._updateCounts();
    this.#list.clear();
    // Besides emptying the details, this starts a new turn, so whatever an earlier selection still
    // waits for is dropped.
    this._selectQuest(NO_SELECTION);
    // The window may have closed by the time the tables arrive, hence the look at _element.
    if (this.#log.quests) GDM.get('list_quest', 'quest_names', () => this._element && this.#fillList(selected));
  }

  _updateCounts(): void {
    const events = runningEvents().size;
    const quests = `Quests ${this.#log.heldSlots().length} / ${QuestData.QUEST.PLAYER_QUESTS}`;
    this.#count.text(events ? `${quests} · Event ${events}` : quests);
    this.#daily.text(`Daily ${this.#log.dailyLog?.dailyQuests ?? 0} / ${QuestListDialog.DAILY_QUEST_MAX}`);
  }

  #showEvent(selection: number): void {
    // For an event that is not running, the window does not even open.
    if (!runningEvents().has(selection)) return;
    this.show();
    this.showQuest(selection);
  }

  #rows(): number[] {
    return [...this.#log.heldSlots(), ...runningEvents().keys()];
  }

  /** An event stays selected; a quest's slot may be another's by now. */
  #fillList(selected: number): void {
    const [rows, events] = [this.#rows(), runningEvents()];
    // Cleared again, because two updates may have waited for the same tables; the second fill
    // would otherwise double the rows.
    this.#list.clear();
    for (const slot of rows) {
      const row = ui.listitem();
      row.text(events.get(slot)?.listTitle ?? titleOf(this.#log.quests![slot].id));
      row.on('clicked', () => this._selectQuest(slot));
      this.#list.append(row);
    }
    // With quests in slots 0 and 2 and both events running, the rows are [0, 2, -2, -3]. A
    // selected -3 goes back to row 3, while a selected slot 2 gives way to row 0.
    this.#list.index(events.has(selected) ? rows.indexOf(selected) : 0);
  }

  _selectQuest(slot: number): void {
    const turn = ++this.#turn;
    const quest = this.#log.quests?.[slot];
    // An empty slot holds a quest with id 0.
    const isHeld = quest !== undefined && quest.id > 0;
    const event = runningEvents().get(slot);
    // A slot that has become empty, or an event that has ended, counts as no selection.
    this._selected = isHeld || event ? slot : NO_SELECTION;
    this.#description.replaceChildren(...(event?.describe() ?? []));
    this.#items.replaceChildren();
    this.#abandon._element.hidden = !isHeld;
    this.#timer.text(event?.timerText ?? '');
    if (!isHeld) return;

    this.#timer.text(quest.expiryTime > 0 ? 'Time limited' : 'No time limit');
    // Holds only until the next selection raises #turn, or until the window is gone.
    const isStillWanted = () => turn === this.#turn && this._element;
    GDM.get('list_quest', 'quest_names', 'item_data', () => {
      if (!isStillWanted()) return;
      // The words first: the scripts are large, and nothing of theirs may cost the player the text.
      this.#description.append(...describe(quest.id));
      this.#items.append(
        ...this.#log
          .itemsOf(quest.id)
          .slice(0, ITEM_SLOTS)
          .map((item) => questItemSlot(item)._element),
      );
      // Asked anew, since another quest may have been chosen while the scripts were loading.
      GDM.get('quest_scripts', () => isStillWanted() && this.#description.append(...listObjectives(quest.id, slot)));
    });
  }

  _abandonQuest(): void {
    // The id is remembered rather than the slot. If quests 1 and 2 are held and quest 1 goes while
    // the question stands, quest 2 moves from slot 1 to slot 0, and the request must name slot 0.
    const questID = this.#log.quests?.[this._selected]?.id;
    if (!questID) return;
    const abandon = () => {
      // The log may have closed up while the question stood.
      const slot = this.#log.findQuestByID(questID);
      if (slot < 0 || !this._element) return;
      this.emit('quest-abandoned', slot, questID);
      netGame?.questRequest(TYPE_QUEST_REQ_DEL, slot, questID);
    };
    // The key carries the quest id, so pressing the button again for the same quest does not stack
    // a second question.
    askOnce(`abandon ${questID}`, () => askYesNo('Are you sure you want to abandon this quest?', abandon));
  }
}

const titleOf = (questID: number): string => (questEntry(questID)?.text ?? '') + chainSuffix(chainPosition(questID));

function describe(questID: number): HTMLElement[] {
  const { comment = '', quest1 = '', quest2 = '' } = questEntry(questID) ?? {};
  const title = createText('b', 'title', titleOf(questID));
  // Texts of nothing but spaces count as missing too.
  if (!(comment + quest1 + quest2).trim())
    return [title, createText('p', 'no-description', 'No description available.')];
  return [title, createText('p', 'story', comment), createText('p', '', quest1), createText('p', '', quest2)];
}

/** One paragraph, or none for a quest that counts nothing. */
function listObjectives(questID: number, slot: number): HTMLElement[] {
  const paragraph = createElement('p', 'objectives');
  // getNow does not wait, so this may run only once 'quest_scripts' has been loaded; _selectQuest
  // sees to that.
  const progress = GDM.getNow('quest_scripts').getQuestProgress(questID, slot);
  for (const { label, itemType = 0, itemNo = 0, have, need, done } of progress) {
    paragraph.append(
      createText('span', done ? 'done' : '', `${label ?? questItemName(itemType, itemNo)} ${have} / ${need}`),
    );
  }
  return paragraph.hasChildNodes() ? [paragraph] : [];
}

declare global {
  interface UI {
    QuestListDialog: typeof QuestListDialog;
    questListDialog: (log: QuestData) => QuestListDialog;
  }
}
ui.QuestListDialog = QuestListDialog;
ui.questListDialog = (log) => new QuestListDialog(log);
