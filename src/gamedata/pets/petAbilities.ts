import { counted } from '../../util/text/counted';

/** What a pet of some colour can loot, and how that is put in words. */

export const LOOT = { RUZE: 1, GEAR: 2, MATS: 4, CONS: 8, GEMS: 16, ALL: 31 } as const;
export const LOOT_NAMES: readonly (readonly [bit: number, name: string])[] = [
  [LOOT.RUZE, 'Ruze'],
  [LOOT.GEAR, 'Equipment'],
  [LOOT.MATS, 'Materials'],
  [LOOT.CONS, 'Consumables'],
  [LOOT.GEMS, 'Gems'],
];
export const FLAGS = { SMART: 1, AUTOCLAIM: 2, STORE: 4, HOLD: 8 } as const;
export const TIER_NAMES: readonly string[] = ['', 'Basic', 'Advanced', 'High Tier'];

const HOUR_SECS = 3600;
/** How long the pouch holds what didn't fit into the bag. */
export const HOLD_SECS = HOUR_SECS;
/** With no more time than this left, a held item is shown in red. */
export const HOLD_SOON_SECS = 600;
export const HOLD_HOURS = HOLD_SECS / HOUR_SECS;

/** The flags come as bits in roster and shop, and one by one with the pouch. */
export interface AbilityRow extends Partial<Record<'smart' | 'autoClaim' | 'store' | 'hold', boolean>> {
  loot: number;
  flags?: number;
  rangeMult: number;
  /** Seconds between claims. */
  claimWait: number;
}

export function abilityFlags({ flags, smart, autoClaim, store, hold }: AbilityRow): number {
  const bit = (isSet: boolean | undefined, flag: number) => (isSet ? flag : 0);
  return (
    flags ?? bit(smart, FLAGS.SMART) | bit(autoClaim, FLAGS.AUTOCLAIM) | bit(store, FLAGS.STORE) | bit(hold, FLAGS.HOLD)
  );
}

export function abilityText(row: AbilityRow): string {
  if (!row.loot) return 'Plain — no ability';
  const flags = abilityFlags(row);
  const kinds = LOOT_NAMES.filter(([bit]) => row.loot & bit).map(([, name]) => name);
  const parts = [flags & FLAGS.SMART ? 'Smart Loot' : `Auto Loot ${row.loot === LOOT.ALL ? 'All' : kinds.join(' + ')}`];
  if (flags & FLAGS.AUTOCLAIM) parts.push('Auto Claim');
  else if (!row.claimWait) parts.push('Claim Button');
  if (flags & FLAGS.HOLD) parts.push(`Holds Items ${HOLD_HOURS}h`);
  else if (flags & FLAGS.STORE) parts.push('Store Items');
  return parts.join(' + ') + (row.rangeMult > 1 ? ` (${row.rangeMult}x reach)` : '');
}

export function claimText(row: AbilityRow): string {
  if (!row.loot) return '—';
  const flags = abilityFlags(row);
  if (flags & FLAGS.AUTOCLAIM) {
    if (flags & FLAGS.HOLD) return `Straight to your bag, then held ${HOLD_HOURS}h in the pouch`;
    return flags & FLAGS.STORE ? 'Straight to your bag, then the pouch' : 'Straight to your bag';
  }
  if (!row.claimWait) return 'Any time';
  const hours = row.claimWait / HOUR_SECS;
  if (Number.isInteger(hours)) return `Every ${counted(hours, 'hour')}`;
  return `Every ${Math.round(row.claimWait / 60)} mins`;
}

export const storageText = ({ loot, storage }: { loot: number; storage: number }): string =>
  loot ? `${storage} slots` : '—';
