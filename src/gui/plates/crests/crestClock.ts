/** When the fight began, and how long earlier ones took; milliseconds. */
let heldAt: number | null = null;
let heldFor = 0;

/** The crests stand still while the player fights: each step of theirs is a picture sent to the graphics card. */
export function _crestHeld(): boolean {
  return globalThis.CombatFx?.isFighting() ?? false;
}

/** Seconds. After a fight it goes on where it stood. */
export function _crestClock(): number {
  const now = performance.now();
  if (_crestHeld()) {
    heldAt ??= now;
  } else if (heldAt !== null) {
    heldFor += now - heldAt;
    heldAt = null;
  }
  return ((heldAt ?? now) - heldFor) / 1000;
}
