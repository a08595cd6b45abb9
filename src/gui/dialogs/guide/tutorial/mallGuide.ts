/*
 * Describes the mall guide and builds its chapters on demand. The mall's minimum level shapes both
 * the guide's entry and the text of its first page, and each reads it for itself when called. The
 * levelGate import binds no name and is there for its side effects.
 */
import '../../trade/mall/levelGate';
import { callout, lead, shot, steps } from '../reading/blocks';
import type { Chapter, Guide } from './types';

/** Raised by the level at which the mall opens, if it has one. */
export function mallGuide(): Guide {
  const level = ui.ITEM_MALL_MIN_LEVEL;
  // With a minimum of 30 the guide gets the tag "Level 30" and level 30; with 0 it is tagged
  // "Shopping" and has no level key at all, so no level-up is named to raise it.
  return {
    id: 'mall',
    title: 'The Item Mall',
    ...(level > 0 ? { tag: `Level ${level}`, level } : { tag: 'Shopping' }),
    pages: () => (ui.ACHIEVEMENTS_ENABLED ? [itemMallPage(), rewardPointsPage()] : [itemMallPage()]),
  };
}

function itemMallPage(): Chapter {
  const level = ui.ITEM_MALL_MIN_LEVEL;
  // Keeps every mention of a level out of the text when there is no gate. At 30 the title opens
  // with "Level 30" and a dash; at 0 it is just "The Item Mall".
  const gated = (words: string) => (level > 0 ? words : '');
  return {
    name: 'Item Mall',
    title: `${gated(`Level ${level} &mdash; `)}The Item Mall`,
    html:
      shot('item-mall.jpg', 'Shelves of costumes, mounts and gems.') +
      lead(
        `${gated(`At level ${level} the Item Mall opens to you. `)}The mall sells costumes, wings, mounts and gems: ` +
          'not for Zivev, but for Diamonds and Reward Points.',
      ) +
      steps([
        ['Open it', 'with the Shop button, the Item Mall tile of the menu, or at a keeper of storage.'],
        ['Two currencies', 'show at the top: Diamonds come from the web site, Reward Points from achievements.'],
        ['Try things on', 'in the fitting room first. A purchase cannot be undone.'],
        ['Collect', 'what you bought, here or on the web site, from the Storage tab with a double-click.'],
        ['Wish', 'for up to 30 items: double-click them in your bag on the Wish List tab.'],
      ]) +
      callout(
        `The <b>Storage</b> tab is shared by all characters of your account.${gated(
          ` The mall stays shut below level ${level}: web purchases wait there until one of them is level ${level}.`,
        )}`,
      ),
  };
}

/**
 * A const is not hoisted as itemMallPage is, so pages() may ask for this chapter only after the
 * module has finished loading.
 */
const rewardPointsPage = (): Chapter => ({
  name: 'Reward Points',
  title: 'Earning Reward Points',
  html:
    shot('achievements.jpg', 'Each achievement names its reward.') +
    lead('Reward Points are the currency of the mall that nobody pays for. Achievements earn them.') +
    steps([
      ['Open Achievements', 'by its tile or the star at the top. The tile has a badge while something waits.'],
      ['Just play.', 'They count by themselves; there is nothing to accept.'],
      ['Claim', 'the finished ones on the Ready tab, one by one or all at once.'],
      ['All your characters', 'add to the same counters.'],
      ['Grey rows', 'begin to count once any of them has the level that they name.'],
    ]) +
    callout(
      'Points buy what has a <b>★ price</b>. Costume sets and armour take Diamonds only, and some rows limit how many points may buy.',
    ),
});
