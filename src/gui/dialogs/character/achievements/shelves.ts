/** The roster as the window lists it: a shelf for each category. */
import { type Achievement, AchievementData } from '#src/gamedata/character/AchievementData';
import { showSign } from '#src/gui/signs';
import { block } from '#src/platform/markup';

const { LOCKED, CLAIMABLE, CLAIMED } = AchievementData;

/** The title and the glyph of each, in the order of the shelves. A server may have more. */
const CATEGORIES = new Map([
  ['login', ['Dedication', '◴']],
  ['level', ['Levelling', '↑']],
  ['legend', ['Legend Levels', '★']],
  ['job', ['Job Advancement', '⚔']],
  ['combat', ['Combat', '☠']],
  ['quest', ['Quests', '❕']],
  ['skill', ['Skills', '✦']],
  ['craft', ['Crafting', '⚒']],
  ['social', ['Social', '☺']],
  ['wealth', ['Wealth', '◆']],
  ['support', ['Support', '♥']],
]);

/**
 * An empty category becomes "other", which also guarantees a first letter for the title made from
 * the key.
 */
const keyOf = ({ category }: Achievement) => category || 'other';

/** Those on which the search, in lower case, has left something. */
export function shelves(rows: readonly Achievement[], filter: string, bestLevel: number): HTMLElement[] {
  // Known categories come first in the order of the map, then the server's own in alphabetical
  // order. The set drops repeats but keeps first positions, and the sort works on the mapped
  // array, not on the caller's rows.
  const keys = new Set([...CATEGORIES.keys(), ...rows.map(keyOf).sort()]);
  return [...keys].flatMap((key) => {
    // An unknown "pets" becomes "Pets" with a plain dot.
    const [title, glyph] = CATEGORIES.get(key) ?? [key[0].toUpperCase() + key.slice(1), '●'];
    const own = rows.filter((row) => keyOf(row) === key);
    // The shelf's title is searched too, so "crafting" keeps every row of that shelf. An empty
    // filter matches everything.
    const found = own.filter(({ name, description }) =>
      `${name} ${description} ${title}`.toLowerCase().includes(filter),
    );
    // Covers both a search without hits and a known category without rows; flatMap drops the empty
    // array.
    if (found.length === 0) return [];
    // Counted over the whole category, so a search that leaves one row of ten still shows the
    // progress of all ten.
    const count = block('shelf-count', `${own.filter(({ state }) => state !== LOCKED).length} / ${own.length}`);
    const sign = block('shelf-glyph');
    showSign(sign, glyph);
    const head = block('shelf-head', sign, block('shelf-title', title), count);
    const shelf = block(
      'shelf',
      head,
      found.map((row) => line(row, bestLevel)),
    );
    shelf.dataset.category = key;
    return shelf;
  });
}

/** An amount of Reward Points, or of ruze. */
export const chip = (amount: number, currency: 'points' | 'ruze'): HTMLElement =>
  block(`ach-chip ${currency}`, block('ach-coin'), amount.toLocaleString());

export const emptyCard = (glyph: string, title: string, detail = ''): HTMLElement =>
  block('ach-empty', block('medallion', glyph), block('ach-name', title), block('ach-description', detail));

/**
 * The level requirement and the progress appear only on locked rows: the first while the account's
 * best level is too low, the second for a target above 1, as a bar from 0 to 1 would say nothing.
 */
function line(row: Achievement, bestLevel: number): HTMLElement {
  const { state, reward, rewardRuze, minLevel } = row;
  // Any state other than the two named is drawn as locked, in agreement with actionOf.
  const [look, glyph] = state === CLAIMED ? ['done', '✓'] : state === CLAIMABLE ? ['ready', '★'] : ['locked', '○'];
  const isLocked = look === 'locked';
  return block(
    `achievement ${look}${row.repeatable ? ' repeatable' : ''}`,
    block('medallion', glyph),
    block(
      'ach-body',
      block('ach-name', row.name),
      block('ach-description', row.description),
      isLocked && minLevel > bestLevel && block('ach-floor', `Requires level ${minLevel} on this account`),
      isLocked && row.target > 1 && progressOf(row),
    ),
    block('ach-payout', reward > 0 && chip(reward, 'points'), rewardRuze > 0 && chip(rewardRuze, 'ruze')),
    actionOf(row),
  );
}

function progressOf({ progress, target }: Achievement): HTMLElement[] {
  const bar = ui.progressbar('');
  bar.fill(progress, target);
  return [bar._element, block('ach-figures', `${progress.toLocaleString()} / ${target.toLocaleString()}`)];
}

function actionOf({ id, state, repeatable }: Achievement): HTMLElement {
  // A claimed repeatable row comes round again, hence the different word.
  if (state === CLAIMED) return block('ach-state', repeatable ? 'Tomorrow' : 'Claimed');
  if (state !== CLAIMABLE) return block('ach-state', 'Locked');
  const claim = ui.button('.primary.claim');
  claim.text('Claim');
  // Only sends the request. The button stays as it is until the model changes and the list is
  // built anew.
  claim.on('clicked', () => netGame?.achievementClaim(id));
  return claim._element;
}
