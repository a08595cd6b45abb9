/** Shows every picture of the sample world in a slot, to point at or to tap. */
import './tooltips.css';
import { SKILL_ACTION_TYPE } from '#src/gamedata/skills/skillRules';
import { attachTooltip } from '#src/gui/pointer/attachTooltip';
import type { IconSlot } from '#src/gui/widgets/items/IconSlot';
import { SKILL, STATUS } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';
import { createElement } from '#src/platform/dom';
import { block } from '#src/platform/markup';
import { State } from '#src/states/State';
import { READERS } from './readers';
import { allItems, namedRows, tellingItems } from './samples';

/**
 * Medal names with the glyphs that are drawn on their icons. The name also heads the tooltip.
 */
const MEDALS = { EXP: 'XP', 'Drop Rate': '$', Retrieval: '↻', 'Egg Points x2': 'x2' };
/**
 * Ten minutes, counted from the moment the icons are made.
 */
const LASTS_MS = 600_000;

export class TooltipsState extends State {
  /**
   * The rest of this state reads its tables with GDM.getNow, which doesn't wait. They are
   * therefore asked for here, and the callback is held back until they have come. A table that a
   * new shelf needs belongs in this list.
   */
  override prepare(callback: () => void): void {
    GDM.get('item_data', 'skill_data', 'list_grade', 'list_status', 'list_effect', 'list_npc', () => callback());
  }

  override enter(): void {
    // Made before its shelves, because sizeChoice needs the element to set its zoom on.
    const gallery = block('gallery');
    const telling = Object.entries(tellingItems()).map(([word, item]) => {
      return block(
        'sample',
        slot((cell) => cell.setItem(item)),
        word,
      );
    });
    // Both choices take effect while they are being built, so a reader and a zoom are set before
    // the gallery reaches the page.
    gallery.append(
      shelf('Seen by', [readerChoice(), sizeChoice(gallery)]),
      shelf('What can become of an item', telling),
      shelf('Skills, commands and emotes', skillSlots()),
      shelf('Statuses and medals', statusIcons()),
      shelf(
        'All items',
        allItems().map((item) => slot((cell) => cell.setItem(item))),
      ),
    );
    ui._element.append(gallery);
    LoadScreen.hide();
    document.body.dataset.ready = 'true';
  }
}

const shelf = (title: string, things: HTMLElement[]) => block('', block('heading', title), block('shelf', things));

/**
 * Locks the cell against use and dragging before it is filled: these things are for looking at,
 * and there is no bag behind them.
 */
function slot(fill: (cell: IconSlot) => void): HTMLElement {
  const cell = ui.iconslot(ui.IconSlot.Create());
  cell._usable = false;
  cell.dragEnabled(false);
  fill(cell);
  return cell._element;
}

/**
 * Calls choose with the first name straight away, since a select shows its first option without
 * firing a change event. The list must not be empty, or choose would get undefined.
 */
function choice(names: string[], choose: (name: string) => void): HTMLElement {
  const select = createElement('select', '');
  select.append(...names.map((name) => new Option(name)));
  select.addEventListener('change', () => choose(select.value));
  choose(names[0]);
  return select;
}

/**
 * Builds a new reader at every choice and puts it in the global MC. For Nobody, MC becomes null.
 */
const readerChoice = () => choice(Object.keys(READERS), (name) => (globalThis.MC = READERS[name]()));

const sizeChoice = (gallery: HTMLElement) =>
  choice(['40 pixels', '28 pixels', '80 pixels'], (name) => {
    // parseInt stops at the space, so '28 pixels' gives 28 / 40 = 0.7, and '80 pixels' gives 2.
    // The names must therefore begin with their number, and 40 is the size at zoom 1.
    gallery.style.setProperty('--zoom', String(Number.parseInt(name, 10) / 40));
  });

function skillSlots(): HTMLElement[] {
  const table = GDM.getNow('skill_data').data!;
  return namedRows(table).map((skillIdx) => {
    // No server has dealt out slots here, so the row number serves as the slot as well, which
    // keeps the slots distinct.
    const skill = { skillIdx, slot: skillIdx };
    // Emotes live in the same table as skills and are told apart by their type alone; they need
    // the cell's other setter.
    const isEmote = cellNumbers(table.row(skillIdx))[SKILL.TYPE] === SKILL_ACTION_TYPE.EMOTION_ACTION;
    return slot((cell) => (isEmote ? cell.setEmote(skill) : cell.setSkill(skill)));
  });
}

function statusIcons(): HTMLElement[] {
  const table = GDM.getNow('list_status');
  // Taken once, so that all the icons run out at the same moment.
  const endTime = Date.now() + LASTS_MS;
  // The tooltip is handed over as a function and marked live, because the time left until endTime
  // shrinks while somebody reads it.
  const explained = (icon: HTMLElement, name: string, isDebuff: boolean) => {
    attachTooltip(icon, () => tooltipManager.getStatusTooltip({ name, isDebuff, endTime }), { live: true });
    return icon;
  };
  const statuses = namedRows(table).map((rowIdx) => {
    const row = table.row(rowIdx);
    const cells = cellNumbers(row);
    // The icon number and the flag come from the numeric cells, the name from the text row. Just a
    // 1 in the flag's column makes a debuff.
    return explained(iconManager.getStatusIcon(cells[STATUS.ICON]), row[STATUS.NAME], cells[STATUS.IS_DEBUFF] === 1);
  });
  const medals = Object.entries(MEDALS).map(([name, glyph]) =>
    explained(iconManager.getMedalIcon(glyph, name), name, false),
  );
  return [...statuses, ...medals];
}

StateManager.register('tooltips', TooltipsState);
