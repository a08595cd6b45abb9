/** What a `catch` caught, in words: it needn't be an error. */
export function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}
