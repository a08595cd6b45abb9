/** The last row of the gem table that is a stat option; gems stand behind it. */
export const STAT_ROW_MAX = 300;

/** An item carries either a gem or a rolled stat in one field: its row number alone tells which. */
export const isGemRow = (row: number): boolean => row > STAT_ROW_MAX;
