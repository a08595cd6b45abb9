/*
 * Draws the points tracker's two answers: an account with its balances, characters and history, or
 * a board of ranked accounts. The ledger reaches the model separately from the account. A falsy
 * `history` therefore means that none is held, while an empty array is a ledger without entries;
 * lifetime and ledger both keep to that difference.
 */
import { FIRST_JOB_LEVEL, JOB_NAMES, VISITOR } from '#src/gamedata/character/jobWeights';
import { type LedgerRow, PointsTrackerData, type TrackedAccount } from '#src/gamedata/staff/PointsTrackerData';
import { createText } from '#src/platform/dom';
import { block } from '#src/platform/markup';
import { aside, cell, headline, link, timeText, type View } from './trackerParts';

const DASH = '  -  ';

const DIAMOND_BOARD = {
  currency: 'Diamonds',
  note: 'Bought on the website (accounts.va_zezidori). A total far above the rest is either a real spender or a grant nobody remembers making.',
};
const POINTS_BOARD = {
  currency: 'Reward Points',
  note: 'Earned in game (accounts.reward_points). A total far above the rest was earned a way nobody else found.',
};

const amount = (value: number) => value.toLocaleString();
/**
 * A time of 0 gives an empty text, which becomes 'never'.
 */
const timeOrNever = (seconds: number) => timeText(seconds) || 'never';

/**
 * A balance below zero, such as -500, is marked bad.
 */
const chip = (kind: string, label: string, value: number) =>
  block(`chip ${kind} ${value < 0 ? 'bad' : ''}`, cell('aside', label), createText('b', '', amount(value)));

/**
 * lifetime is given the Reward Points alone, since the ledger doesn't cover Diamonds.
 */
export function accountView(account: TrackedAccount, model: PointsTrackerData): View {
  const { accessLevel, online, lastLogin, characters } = account;
  const seen = online ? 'online now' : `last login ${timeOrNever(lastLogin)}`;
  return {
    summary: [
      headline(`${account.accountName}  #${account.accountId}`),
      aside(`${PointsTrackerData.accessName(accessLevel)} (level ${accessLevel})${DASH}${seen}`),
      block(
        'chips',
        chip('diamond', 'Diamonds', account.diamonds),
        chip('reward', 'Reward Points', account.rewardPoints),
      ),
      ...lifetime(account.rewardPoints, model),
    ],
    results: [
      ...(characters.length > 0 ? characters.map(characterRow) : [aside('No characters on this account.')]),
      ...ledger(model),
    ],
  };
}

/** A ledger begins with the opening balance, so its sum is the balance unless something moved that unrecorded. */
function lifetime(balance: number, { history, historyGained, historySpent }: PointsTrackerData): HTMLElement[] {
  if (!history) return [aside('Balances only -- this world server does not send a points ledger.')];
  // With 100 gained and 20 spent the sum is 80: a balance of 90 brings the warning, a balance of
  // 80 the plain note.
  const sum = historyGained - historySpent;
  return [
    block('chips', chip('gain', 'Earned (lifetime)', historyGained), chip('spend', 'Spent (lifetime)', historySpent)),
    sum === balance
      ? aside(
          'Reward Points only. Diamonds are bought on the website, which keeps no journal, so those stay balance-only.',
        )
      : aside(
          `LEDGER DOES NOT RECONCILE: earned minus spent is ${amount(sum)}, but the balance is ${amount(balance)}. ` +
            'Something moved the column without recording it.',
          'bad',
        ),
  ];
}

function characterRow({ name, job, level }: TrackedAccount['characters'][number]): HTMLElement {
  // An unlisted job falls back on the level: below FIRST_JOB_LEVEL the visitor's name is used,
  // otherwise the number, so job 999 at level 50 reads 'class 999'.
  const jobName = JOB_NAMES[job] ?? (level < FIRST_JOB_LEVEL ? JOB_NAMES[VISITOR] : `class ${job}`);
  return block('entry', cell('what', name), cell('aside', `${jobName} ${level}`));
}

function ledger({ history, historyTotal }: PointsTrackerData): HTMLElement[] {
  if (!history) return [];
  // Holding 2 of 300 entries reads 'newest 2 of 300'; once the list reaches the total, the total
  // stands alone.
  const shown = history.length >= historyTotal ? historyTotal : `newest ${history.length} of ${historyTotal}`;
  const rows =
    history.length > 0 ? history.map(ledgerRow) : [aside('This account has never gained or spent a Reward Point.')];
  return [headline(`Reward Point history (${shown})`), ...rows];
}

/**
 * A delta of 0 counts as a gain and prints '+0', while a loss brings its own minus sign. An empty
 * detail or charName is filtered out first, so no dash is left hanging.
 */
function ledgerRow({ delta, source, detail, charName, at, balanceAfter }: LedgerRow): HTMLElement {
  return block(
    'entry',
    delta < 0 ? cell('amount spend', amount(delta)) : cell('amount gain', `+${amount(delta)}`),
    cell(source === PointsTrackerData.SOURCE.UNKNOWN ? 'what bad' : 'what', PointsTrackerData.sourceName(source)),
    cell('why', [detail, charName].filter(Boolean).join(DASH)),
    cell('when', timeOrNever(at)),
    // Below zero, the server failed to read it back.
    cell('amount', balanceAfter < 0 ? '' : amount(balanceAfter)),
  );
}

/**
 * Both boards show both balances; topDiamonds chooses just the wording. The rank is the entry's
 * position, so `entries` has to arrive in order. An account without a topChar gets no link.
 */
export function leaderboard({ topDiamonds, entries }: PointsTrackerData, follow: (name: string) => void): View {
  const { currency, note } = topDiamonds ? DIAMOND_BOARD : POINTS_BOARD;
  const rows = entries.map(({ accountName, diamonds, rewardPoints, topChar }, i) =>
    block(
      'entry',
      cell('when', `#${i + 1}`),
      cell('what', accountName),
      cell('amount', `${amount(diamonds)}d`),
      cell('amount', `${amount(rewardPoints)}rp`),
      block('who', topChar !== '' && link(topChar, () => follow(topChar))),
    ),
  );
  return {
    summary: [headline(`Highest ${currency} balances`), aside(note)],
    results: rows.length > 0 ? rows : [aside(`No account holds any ${currency.toLowerCase()}.`)],
  };
}
