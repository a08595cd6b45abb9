/*
 * Builds the character sheet from lists of rows and refills it when the character reports a
 * change. The constructor makes a CharacterStat for each listed row and stores it by key, and
 * later steps reach the rows through that key. The PvP tab has its own set of rows for the same
 * columns and is refreshed both with the sheet and when PvpProfile changes. Raising an attribute
 * sends a request, and the new figures show up through the next change.
 */
import './character.css';
import './CharacterStat';
import { raisingCost } from '#src/gamedata/character/planStatSpend';
import { STAT_KEYS } from '#src/net/packets/game/character/training';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { createElement } from '#src/platform/dom';
import { openLeftOfBag } from '../../hud/layout/sideBySide';
import { Dialog } from '../../widgets/Dialog';
import { ATTRIBUTE_ROWS, describeAttribute } from './attributes';
import type { CharacterStat } from './CharacterStat';
import { PvpTab, type StatRows } from './PvpTab';
import { DEFENCE_ROWS, IDENTITY_ROWS, OFFENCE_ROWS, POINT_ROWS, type StatRow } from './STAT_ROWS';
import { StatSpending } from './StatSpending';

ui.loadTemplateFile('character');

/** The columns of both tabs. */
const GRID: readonly (readonly StatRow[])[] = [ATTRIBUTE_ROWS, OFFENCE_ROWS, DEFENCE_ROWS];
/**
 * What is listed here must also be built by #addRows in the constructor, because #row takes for
 * granted that the key exists.
 */
const ALL_ROWS = [IDENTITY_ROWS, POINT_ROWS, ...GRID].flat();
const PVP_TAB = 1;

/** The character sheet. It keeps no figure of its own, and spends points only by asking the server. */
export class CharacterDialog extends Dialog {
  readonly #character: MyCharacter;
  readonly #tabs = ui.tabpanel(this, '.tabpanel')!;
  readonly #hp = ui.progressbar(this, '.health')!;
  readonly #mp = ui.progressbar(this, '.mana')!;
  readonly #exp = ui.progressbar(this, '.exp')!;
  readonly #rows: StatRows;
  readonly #pvp: PvpTab;

  constructor(character: MyCharacter) {
    super('character');
    this.#character = character;
    // The three groups are merged by key, so a key used in two of them would keep only the later
    // row, and the earlier would stay unfilled.
    this.#rows = new Map([
      ...this.#addRows('.identity', [IDENTITY_ROWS]),
      ...this.#addRows('.points', [POINT_ROWS]),
      ...this.#addRows('.base', GRID),
    ]);
    // Units are set once, as they don't depend on the character.
    for (const { key, unit = '' } of ALL_ROWS) this.#row(key).unit(unit);
    // The second set is kept apart from the first: it has the same keys, and merging it would
    // displace the rows of the first tab.
    this.#pvp = new PvpTab(this, this.#rows, this.#addRows('.pvp', GRID));

    const spending = new StatSpending(character);
    this.atEnd(() => spending.dispose());
    // The position in STAT_KEYS is the id that goes out with the request, so the order of that
    // list matters.
    for (const [id, key] of STAT_KEYS.entries()) {
      this.#row(key).offerRaising(
        () => netGame?.addStatPoint(id),
        () => spending._maxStat(id),
      );
    }

    this.#tabs.button(PVP_TAB).on('clicked', () => this.#pvp._askPvp(true));
    const update = this.whenSeen(() => this._update());
    this.listen(character, 'changed', () => {
      update();
      // A change of the character asks again only while the PvP tab is in front. It passes false,
      // where a press on the tab or showing the window passes true.
      if (this.#tabs.index() === PVP_TAB) this.#pvp._askPvp(false);
    });
    this.listen(
      PvpProfile,
      'changed',
      this.whenSeen(() => this.#pvp._updatePvp(character.skills.skills)),
    );
    update();
  }

  override centerX(): void {
    super.centerX();
    openLeftOfBag(this);
  }

  override show(): void {
    this.#pvp._closePvpHelp();
    super.show();
    this.#pvp._askPvp(true);
  }

  _update(): void {
    const character = this.#character;
    // Missing points count as 0, so no row is offered a cost.
    const { stats, legend, statPoints = 0 } = character;
    for (const { key, value, isShown } of ALL_ROWS) {
      // A row without a condition of its own is shown. One without a value function keeps the text
      // it has.
      this.#row(key).visible(isShown?.(character) ?? true);
      if (value) this.#row(key).value(value(character));
    }

    this.#hp.fill(character.hp ?? 0, stats.getMaxHp());
    this.#mp.fill(character.mp ?? 0, stats.getMaxMp());
    // Where there is legend progress it takes the place of ordinary experience. The floor of 1
    // keeps the bar's maximum above 0 when need is 0.
    if (legend) this.#exp.fill(legend.into, Math.max(1, legend.need));
    else this.#exp.fill(character.xp ?? 0, stats.getNeedRawExp());

    for (const key of STAT_KEYS) {
      const cost = raisingCost(stats[key]);
      // With 3 points and a cost of 5 the row gets 5 and false, a price that can't be paid yet.
      // With no points at all it gets null for the cost.
      this.#row(key).setLevelupState(statPoints > 0 ? cost : null, statPoints >= cost);
      this.#row(key).describe(describeAttribute(key, stats._jw()));
    }
    this.#row('statPoints')._element.classList.toggle('unspent', statPoints > 0);
    this.#row('skillPoints')._element.classList.toggle('unspent', character.skillPoints > 0);

    this.#pvp._updatePvp(character.skills.skills);
  }

  #row(key: string): CharacterStat {
    return this.#rows.get(key)!;
  }

  /**
   * Makes one column per list, with the rows in the order of the list, and returns them by key.
   * The key is also written to the element as data-stat.
   */
  #addRows(selector: string, columns: typeof GRID): StatRows {
    const made = new Map<string, CharacterStat>();
    for (const rows of columns) {
      const column = createElement('div', 'column');
      for (const { key, label } of rows) {
        const row = ui.charstat();
        row._element.dataset.stat = key;
        row.name.textContent = label;
        column.append(row._element);
        made.set(key, row);
      }
      this.find(selector).append(column);
    }
    return made;
  }
}

declare global {
  interface UI {
    CharacterDialog: typeof CharacterDialog;
    characterDialog: (character: MyCharacter) => CharacterDialog;
  }
}
ui.CharacterDialog = CharacterDialog;
ui.characterDialog = (character) => new CharacterDialog(character);
