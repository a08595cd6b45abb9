/*
 * Lists the monsters of the bestiary by name, each with its levels and maps. The base class drives
 * it: it calls `_groups` once the bestiary has loaded, keeps the result, and fills the picker and
 * the table from it. Rows follow the order of COLUMNS after the name.
 */
import { compareTexts } from '#src/util/text/compareTexts';
import { RefListDialog, type Subject } from './RefListDialog';

/** Who lives where, and at which level. */
export class MonsterListDialog extends RefListDialog {
  override readonly COLUMNS = [
    { label: 'Monster', cls: 'col-name' },
    { label: 'Level', cls: 'col-level' },
    { label: 'Map', cls: 'col-map', repeat: false },
  ];

  constructor() {
    super('monster-list');
  }

  /**
   * The base constructor calls this before the fields of this class are set, so it can't read
   * COLUMNS.
   */
  override _title(): string {
    return 'Monsters';
  }

  override _searchPlaceholder(): string {
    return 'Search monster or map...';
  }

  override _allLabel(count: number): string {
    return `All monsters (${count})`;
  }

  /** Monsters of one name are one subject, with a row for each level and map. */
  override _groups(): Subject[] {
    const byName = new Map<string, Map<string, [level: number, map: string]>>();
    for (const { name, level, maps } of Bestiary.getMonsters()) {
      const rows = byName.get(name) ?? new Map();
      // Keyed by level and map, so a repeated pair makes one row. The level stays a number in the
      // value, and 9 sorts before 10.
      for (const map of maps) rows.set(`${level} ${map.name}`, [level, map.name]);
      byName.set(name, rows);
    }
    return Array.from(byName, ([name, rows]) => ({
      name,
      rows: [...rows.values()].sort((a, b) => a[0] - b[0] || compareTexts(a[1], b[1])),
    }));
  }
}

declare global {
  interface UI {
    MonsterListDialog: typeof MonsterListDialog;
    monsterListDialog: () => MonsterListDialog;
  }
}
ui.MonsterListDialog = MonsterListDialog;
ui.monsterListDialog = () => new MonsterListDialog();
