import { callout, lead, steps } from '../reading/blocks';
import { STAT_TREES, treeHtml } from './treeHtml';

export const NEWS_SEEN_KEY = 'torv.news.seen';

export interface Post {
  /** It keys the read mark, so another text needs another id. */
  id: string;
  /** YYYY-MM-DD. */
  date: string;
  tag: string;
  title: string;
  pages: { title: string; html: string }[];
}

const statPages = (Object.keys(STAT_TREES) as (keyof typeof STAT_TREES)[]).map((tree) => {
  const title = STAT_TREES[tree].name;
  const opening = `${title}: what each point raises, besides the attack that your weapon draws from it.`;
  return { title, html: lead(opening) + treeHtml(tree) };
});

/** The release notes, in any order. Each unread post opens the window on one arrival. */
export const NEWS: Post[] = [
  {
    id: 'gates-open',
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
            ['Four lands', 'to walk: a lakeside village, an autumn wood, a rock full of gulls and a drowned hall.'],
            ['A tale in six parts,', 'and errands on the side. Elder Ondra has a letter that needs carrying.'],
            ['Creatures', 'from the humble Reed Hopper up to Old Undertow. Bring a friend for that one.'],
            ['Company:', 'chat, whisper, keep a list of friends, and wave, bow or dance at them.'],
            ['Any screen:', 'mouse and keys, or two thumbs on a phone, held either way.'],
          ]) +
          callout('Points to spend? The next pages tell what each stat does for each job.'),
      },
      ...statPages,
    ],
  },
];
