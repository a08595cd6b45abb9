import '#src/gamedata/craft/GemData';
import { ITEM_TABLES } from '#sampleworld/tables/items';
import { LIST_SKILL } from '#sampleworld/tables/skills';
import { PvmPolicy } from '#src/gamedata/combat/PvmPolicy';
import { SKILL_TABLE } from '#src/loaders/columns';

/** Rows as the client reads them from the files. */
const texts = (rows: (string | number)[][]): readonly string[][] => rows.map((row) => row.map(String));

const items = ITEM_TABLES.map(({ rows }) => texts(rows));
export const SKILL_ROWS = texts(LIST_SKILL);

const tables: Record<string, object> = {
  item_data: { getData: (type: number, itemNo: number) => items[type - 1]?.[itemNo] ?? null },
  skill_data: {
    getData: (skillIdx: number) => SKILL_ROWS[skillIdx] ?? null,
    getName: (skillIdx: number) => SKILL_ROWS[skillIdx]?.[SKILL_TABLE.NAME] ?? '',
  },
};

/**
 * Client and server reckon by the same rules. These ask for the tables by a page-wide name; here that names the sample
 * world's own.
 */
globalThis.GDM ??= { getIfLoaded: (key: string) => tables[key] ?? null } as never;

/** This server reckons blows at monsters in the newer way, and tells its clients so. */
PvmPolicy.applyFromServer({ enabled: true });
