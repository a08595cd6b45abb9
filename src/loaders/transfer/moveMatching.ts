/** Appends what matches to another list, in order, and answers the rest. */
export function moveMatching<T>(from: T[], to: T[], matches: (item: T) => boolean): T[] {
  const rest: T[] = [];
  for (const item of from) (matches(item) ? to : rest).push(item);
  return rest;
}
