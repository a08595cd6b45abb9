import { formatChance, formatLevel } from './dropTexts';
import { RefListDialog, type Subject } from './RefListDialog';

/** Drop rates are tuned for somebody of the monster's own level, with this charm. */
const REFERENCE_CHARM = 10;

const reader = () => ({ level: MC?.level ?? 0, charm: Bestiary.playerCharm() });

/** Who drops which material or gem, and how often. */
export class MaterialListDialog extends RefListDialog {
  override readonly COLUMNS = [
    { label: 'Item', cls: 'col-name' },
    { label: 'Kind', cls: 'col-kind' },
    { label: 'Monster', cls: 'col-monster' },
    { label: 'Level', cls: 'col-level', repeat: false },
    { label: 'Map', cls: 'col-map', repeat: false },
    { label: 'Chance', cls: 'col-chance', repeat: false },
  ];
  /** The level and the charm that the table is true for. */
  _builtFor = '';

  constructor() {
    super('material-list');
  }

  override _title(): string {
    return 'Materials & Gems';
  }

  override _searchPlaceholder(): string {
    return 'Search item, monster or map...';
  }

  override _allLabel(count: number): string {
    return `All materials & gems (${count})`;
  }

  override show(): void {
    const { level, charm } = reader();
    const context = `${level}:${charm}`;
    if (context !== this._builtFor) this._data = null;
    this._builtFor = context;
    super.show();
  }

  /** Monsters that read the same make one row. */
  override _groups(): Subject[] {
    const { level, charm } = reader();
    return Bestiary.getDropItems().map(({ name, kind, sources }) => {
      const rows = sources.map((source) => [
        kind,
        source.monsterName,
        formatLevel(source.level, level, charm),
        source.mapName,
        formatChance(
          Bestiary.dropOdds(source, source.level, REFERENCE_CHARM),
          level > 0 ? Bestiary.dropOdds(source, level, charm) : null,
        ),
      ]);
      return { name, rows: [...new Map(rows.map((row) => [row.join(' '), row])).values()] };
    });
  }
}

declare global {
  interface UI {
    MaterialListDialog: typeof MaterialListDialog;
    materialListDialog: () => MaterialListDialog;
  }
}
ui.MaterialListDialog = MaterialListDialog;
ui.materialListDialog = () => new MaterialListDialog();
