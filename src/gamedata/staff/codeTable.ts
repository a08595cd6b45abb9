/** For each member its code, and what a window calls it. */
type CodeTable<Member extends string> = Record<Member, readonly [code: number, label: string]>;

export function codesOf<Member extends string>(table: CodeTable<Member>): Readonly<Record<Member, number>> {
  const codes = {} as Record<Member, number>;
  for (const member in table) [codes[member]] = table[member];
  return codes;
}

export const labelsOf = (table: CodeTable<string>): Readonly<Record<number, string | undefined>> =>
  Object.fromEntries(Object.values(table));
