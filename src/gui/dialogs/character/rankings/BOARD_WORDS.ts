/*
 * Holds the wording of the leaderboards: titles, column heads, hints and nouns, looked up by the
 * numbers that the rankings packet uses for boards. BoardChoice picks from it according to board,
 * metric and view, and RankingsDialog takes the titles directly. Legend levels, and the seasons in
 * which kills count towards the overall board, have wording of their own that replaces the
 * table's.
 */
import { BOARD } from '#src/net/packets/game/character/rankings';

/**
 * The meaning lies in the position: value and extra for columns, season and all time for hints.
 */
type Pair = readonly [string, string];

interface Words {
  title: string;
  subtitle: string;
  /**
   * Follows the player's own score in the line about their standing.
   */
  noun: string;
  /** Over the value and the extra. */
  columns: Pair;
  /**
   * Takes the place of `columns` in the season view; a board without it uses the same heads in
   * both views.
   */
  seasonColumns?: Pair;
  /** For the season, and for all time. */
  hints: Pair;
}

/**
 * Every board that can be chosen needs an entry. The key type is a plain number, so the compiler
 * does not notice a missing one, and BoardChoice would fail on reading its hints.
 */
export const BOARD_WORDS: Record<number, Words> = {
  [BOARD.OVERALL]: {
    title: 'Overall champions',
    subtitle: 'Best across every discipline',
    noun: 'points',
    columns: ['Points', 'Boards'],
    hints: [
      'Points for where you placed on Level, Boss Hunt and PvP this season. 100 for a win, down to 4 for placing at all -- so breadth beats one big number. Kills do not count here.',
      'The same, across every season. Placing on three boards beats topping one.',
    ],
  },
  [BOARD.LEVEL]: {
    title: 'Level leaders',
    subtitle: "The server's strongest adventurers",
    noun: 'level',
    columns: ['Level', 'Job'],
    seasonColumns: ['Gained', 'Chars'],
    hints: [
      'Levels gained since the season began. A character made this season counts from level 1.',
      'The highest character on each account. This ladder never resets.',
    ],
  },
  [BOARD.BOSS]: {
    title: 'Boss hunters',
    subtitle: 'Elite damage dealers',
    noun: 'boss damage',
    columns: ['Damage', 'Bosses'],
    hints: [
      "Boss damage this season. Only hits that met the fight's own damage threshold count.",
      'Boss damage across every hunt this server has ever run.',
    ],
  },
  [BOARD.PVP]: {
    title: 'PvP champions',
    subtitle: "The arena's most dangerous rivals",
    noun: 'duel score',
    columns: ['Score', 'Win %'],
    hints: [
      'Duel wins this season, counted at most three times against the same opponent.',
      'Duel wins across every season, still capped at three per opponent PER MONTH -- so a long rivalry keeps paying, a farming session does not.',
    ],
  },
  [BOARD.LIFETIME]: {
    title: 'Lifetime legends',
    subtitle: 'Long-term achievements',
    noun: 'score',
    columns: ['Total', 'Lifetime'],
    seasonColumns: ['Season', 'Lifetime'],
    hints: [
      'Counted since the season began, not since your account was made.',
      'Everything this account has ever done, including before the leaderboards existed.',
    ],
  },
};

/**
 * Replaces the overall hints while kills are a fourth board there, up to and including
 * KILLS_LAST_SEASON.
 */
export const HINTS_OVERALL_KILLS: Pair = [
  'Points for where you placed on Level, Boss Hunt, PvP and Kills this season. 100 for a win, down to 4 for placing at all -- so breadth beats one big number.',
  'The same, across every season. Placing on four boards beats topping one.',
];

/**
 * One text and not a pair, since legend levels are shown for all time only.
 */
export const HINT_LEGEND =
  'Legend EXP earned past level 250 by every character on the account. Legend Levels never reset.';
export const LEGEND_COLUMNS: Pair = ['Legend EXP', 'Legend Lv'];

/** By metric. */
export const COUNTER_NOUNS = ['monsters killed', 'quests completed', 'items crafted', 'days played', 'Legend EXP'];
