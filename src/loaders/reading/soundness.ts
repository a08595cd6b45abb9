/** Checks for what a JSON file holds, which may be anything. */

export const listOf = (isSound: (each: never) => boolean) => (list: unknown) =>
  Array.isArray(list) && (list as never[]).every(isSound);

export const withNumbers =
  (...fields: string[]) =>
  (record: Record<string, unknown> | null) =>
    fields.every((field) => Number.isFinite(record?.[field]));
