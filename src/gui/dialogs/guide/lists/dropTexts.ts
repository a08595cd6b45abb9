const EVERY_KILL = 99.995;
/** Percent; a smaller change isn't told. */
const NOTABLE_CHANGE = 5;

/** For a chance in percent. */
export function formatKills(chance: number): string {
  if (chance >= EVERY_KILL) return 'every kill';
  return chance > 0 ? `1 in ${Math.round(100 / chance).toLocaleString('en-US')}` : '0%';
}

export function formatChance(reference: number, readers: number | null): string {
  return formatKills(reference) + (readers === null ? '' : `  (you: ${formatKills(readers)})`);
}

/** With how much more or less it drops than a monster of the reader's own level. */
export function formatLevel(monsterLevel: number, readerLevel: number, charm: number): string {
  const matched = readerLevel && Bestiary.dropGateChance(readerLevel, readerLevel, charm);
  if (!(matched > 0)) return `${monsterLevel}`;
  const change = Math.round((Bestiary.dropGateChance(monsterLevel, readerLevel, charm) / matched - 1) * 100);
  return Math.abs(change) < NOTABLE_CHANGE ? `${monsterLevel}` : `${monsterLevel} (${change > 0 ? '+' : ''}${change}%)`;
}
