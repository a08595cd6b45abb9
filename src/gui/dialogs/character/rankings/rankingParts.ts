/** The cards, rows and chips of a board. */
import type { PrizeBand, RankedRow } from '#src/gamedata/character/Rankings';
import { block, span } from '#src/platform/markup';
import type { BoardChoice } from './BoardChoice';

/** The rows come in one after the other. */
const ROW_DELAY_MS = 22;
/**
 * Reached at the eleventh row, 10 × 22 = 220, and from there on the rows come in together, so a
 * long list does not keep the player waiting.
 */
const LONGEST_DELAY_MS = 220;

/**
 * The spread splits by code points, so a first character outside the basic plane is not cut in
 * half. A blank name gets a question mark.
 */
const avatarAndName = (name: string) => [
  block('rank-avatar', [...name.trim()][0]?.toUpperCase() ?? '?'),
  block('rank-name', name),
];

/**
 * A prize of 0 adds no line to the card.
 */
export function podiumCard(row: RankedRow, choice: BoardChoice, prize: number): HTMLElement {
  const [value, extra] = choice.figures(row);
  return block(
    `podium-card place-${row.rank}`,
    block('rank-place', span('podium-crown'), `#${row.rank}`),
    avatarAndName(row.name),
    block('rank-value', value),
    block('podium-extra', `${choice.columns()[1]}  ${extra}`),
    prize > 0 && block('podium-prize', `${prize} RP`),
  );
}

/**
 * `position` counts from 0 among the rows below the podium and sets only the delay; the place
 * shown is the row's rank.
 */
export function listRow(row: RankedRow, choice: BoardChoice, position: number): HTMLElement {
  const [value, extra] = choice.figures(row);
  const figures = [block('rank-value', value), block('rank-extra', extra)];
  const line = block('rank-row', block('rank-place', String(row.rank)), avatarAndName(row.name), figures);
  line.style.animationDelay = `${Math.min(position * ROW_DELAY_MS, LONGEST_DELAY_MS)}ms`;
  return line;
}

/** None for a band that pays nothing. */
export function prizeChip({ rankFrom, rankTo, points }: PrizeBand, position: number): HTMLElement[] {
  // A band of one rank reads #1, a wider one #4-10.
  const ranks = rankFrom === rankTo ? `#${rankFrom}` : `#${rankFrom}-${rankTo}`;
  // The place in the class name is the band's position and not a rank: the second band is place-2,
  // whatever ranks it covers.
  return points > 0 ? [block(`prize-band place-${position + 1}`, ranks, span('prize-points', `${points} RP`))] : [];
}
