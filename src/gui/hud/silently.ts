/** Windows that come and go in here aren't opened or closed by the player, and make no sound. */
export function silently(work: () => void): void {
  const before = ui.suppressSounds;
  ui.suppressSounds = true;
  try {
    work();
  } finally {
    ui.suppressSounds = before;
  }
}
