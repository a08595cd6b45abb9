/** The first name that holds the value, for failure texts and debug lines. */
export function enumToName(enumeration: Readonly<Record<string, unknown>>, value: unknown): string {
  return Object.keys(enumeration).find((name) => enumeration[name] === value) ?? `unknown:${value}`;
}

declare global {
  var enumToName: typeof import('./enumToName').enumToName;
}
globalThis.enumToName = enumToName;
