/*
 * Holds the news posts as data, each a list of pages whose HTML is put together from the reading
 * blocks. The pages about stats aren't written by hand: they are made from STAT_TREES when the
 * module loads, and the post spreads them in after its own pages.
 */
import { callout, lead, steps } from '../reading/blocks';
import { STAT_TREES, treeHtml } from './treeHtml';

export const NEWS_SEEN_KEY = 'torv.news.seen';

export interface Post {
  /** It keys the read mark, so another text needs another id. */
  id: string;
  /** YYYY-MM-DD. */
  date: string;
  /**
   * A short label for the sort of post, such as 'Release'.
   */
  tag: string;
  title: string;
  /**
   * `html` is markup and not plain text, so a literal < or & in a page has to be escaped.
   */
  pages: { title: string; html: string }[];
}

/**
 * One page for each tree, in the order of the object's keys, so a tree added to STAT_TREES brings
 * its page along. `Object.keys` gives plain strings, hence the cast back to the tree keys.
 */
const statPages = (Object.keys(STAT_TREES) as (keyof typeof STAT_TREES)[]).map((tree) => {
  const title = STAT_TREES[tree].name;
  const opening = `${title}: what each point raises, besides the attack that your weapon draws from it.`;
  // The opening and the tree are both strings of markup, simply joined.
  return { title, html: lead(opening) + treeHtml(tree) };
});

/** The release notes, in any order. Each unread post opens the window on one arrival. */
export const NEWS: Post[] = [
  {
    id: 'gates-wide-open',
    date: '2026-12-26',
    tag: 'Release',
    title: 'The gates are open',
    pages: [
      {
        title: 'Welcome',
        html:
          lead(
            'The light on the Gull Steps has gone dim, no ferry runs, and Willowmere could use a hand. Yours will do.',
          ) +
          steps([
            [
              'A tale in six parts,',
              'from the lake to an autumn wood and a rock full of gulls. Elder Ondra begins it.',
            ],
            ['Creatures', 'from the humble Reed Hopper up to Old Undertow. Bring a party for that one.'],
            ['Trade and crafts:', 'shops, stalls on the square, and gear that you make and better yourself.'],
            ['Company:', 'friends, parties and clans, a pet at your heel and a mount to ride.'],
            ['Any screen:', 'mouse and keys, or two thumbs on a phone, held either way.'],
          ]) +
          callout('All of it can wait. The next pages tell what there is to join, and what each stat does.'),
      },
      {
        title: 'Things to Join',
        html:
          lead('When something begins, a banner at the top of the screen says so.') +
          steps([
            ['Events', 'beside the map lists what is on.'],
            ['Arenas:', 'duels for a stake, Last Man Standing, and the fight for the Dragon Throne.'],
            ['Together:', 'boss hunts, and dragon eggs to carry. Rodido in Divid Uzodu hands those out.'],
            ['The fair:', 'Lucky Spin, Lotto and Slot Machine in the menu, and games on the Fairground.'],
            ['Achievements', 'count by themselves, and earn Reward Points for the Item Mall.'],
          ]) +
          callout('A first pet costs little: ask the trainer on the square of Willowmere.'),
      },
      ...statPages,
    ],
  },
];
