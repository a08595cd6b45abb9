/** What the sheet under the hunt's banner says. */
import type { BossRanking } from '#src/gamedata/seasons/BossHunt';
import { createElement, createText } from '#src/platform/dom';

/**
 * Bracket and boss level are each left out when they are 0.
 */
export function sheetTitle({ bracketMin, bracketMax, bossLevel }: BossRanking): string {
  const bracket = bracketMin ? ` · Player Lv ${bracketMin}–${bracketMax} only` : '';
  return `Damage Ranking${bracket}${bossLevel ? ` · Boss Lv ${bossLevel}` : ''}`;
}

/** A bar is a share of what the listed have dealt together. */
export function sheetRows({ top, myRank }: BossRanking): HTMLElement[] {
  // The 1 stands in for a sum of zero, which would make the widths NaN. Damages of 300 and 100
  // give bars of 75.0% and 25.0%.
  const sum = top.reduce((all, { damage }) => all + damage, 0) || 1;
  return top.map(({ rank, name, damage }) => {
    const share = createElement('div', 'bh-share');
    share.style.width = `${((100 * damage) / sum).toFixed(1)}%`;
    const row = createElement('div', rank === myRank ? 'bh-row bh-row-me' : 'bh-row');
    const dealt = createText('span', '', BossHunt.formatDamage(damage));
    row.append(createText('span', '', `#${rank}`), createText('span', 'bh-who', name), dealt, share);
    return row;
  });
}

export function sheetNote({ top, myRank, myDamage }: BossRanking): string {
  if (top.length === 0) return 'Nobody has damaged this boss yet. First hit, first place.';
  // formatDamage is called detached from BossHunt here, so it must not rely on "this".
  const { TOP_N, randomWinners, randomPoints, formatDamage } = BossHunt;
  const draw =
    randomWinners && randomPoints ? ` You are in the draw for ${randomWinners} × ${randomPoints} Reward Points.` : '';
  const [floor, missing] = [BossHunt.requiredDamageFor(), BossHunt.damageToQualify(myDamage)];
  // No rank means no damage on the list yet, so the note names the goal, or just invites when no
  // floor is set.
  if (!myRank) {
    const share = BossHunt.minDamageLabel();
    const goal = ` -- ${formatDamage(floor)}${share && ` (${share} of its HP)`} qualifies you.${draw}`;
    return `Damage this boss to join the ranking${floor ? goal : '.'}`;
  }
  const place = `You are #${myRank}`;
  // This comes before the check for the top places: someone at #2 who is still below the floor
  // earns nothing yet, and must read what is missing rather than that the place is a rewarded one.
  if (missing) {
    return `${place}, but ${formatDamage(floor)} damage is required to earn anything -- ${formatDamage(missing)} to go.`;
  }
  if (myRank <= TOP_N) return `${place} -- in the Top ${TOP_N} reward places.`;
  return `${place} with ${formatDamage(myDamage)} -- reach the Top ${TOP_N} for a ranking reward.${draw}`;
}
