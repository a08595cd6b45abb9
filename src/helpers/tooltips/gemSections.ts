/*
 * Writes the lines for what gems and rolled stats grant, whether the gem sits in a socket or is an
 * item itself. Both come from GemData by number and share the same wording, and those that don't
 * apply are still listed, with a note.
 */
import { GemData } from '../../gamedata/craft/GemData';
import { block, type Markup, span } from '../../platform/markup';
import { _abilName, _bonusValueText, signed } from './abilities';
import type { DescribedItem } from './itemRuntime';
import { section } from './markup';

/** What gems and rolled stats grant. */

const bonusText = (code: number, value: number) => `${_abilName(code)} ${_bonusValueText(code, value)}`;

export const bonusLine = (code: number, value: number): HTMLElement => block('tt-bonus', bonusText(code, value));

const inertLine = (code: number, value: number) =>
  block('tt-bonus inert', `${bonusText(code, value)} `, span('tt-note', '(no effect on this server)'));

function _gemStatLines(gem: number): Markup {
  // A stat can carry a flat amount and a percent at once, and then gets two lines. One that
  // doesn't apply gets a single line with its flat amount.
  return GemData.getStats(gem).map(({ abilType, value, percent, apply }) => {
    if (!apply) return inertLine(abilType, value);
    return [
      value !== 0 && bonusLine(abilType, value),
      percent !== 0 && block('tt-bonus', `${_abilName(abilType)} ${signed(percent)}%`),
    ];
  });
}

function _statOptionLines(statsOpt: number): Markup {
  return GemData.getStatOption(statsOpt).map(({ abilType, value, apply }) =>
    (apply ? bonusLine : inertLine)(abilType, value),
  );
}

export function _statOptionHtml({ statsOpt = 0 }: DescribedItem): Markup {
  return section('tt-statopt', _statOptionLines(statsOpt), block('tt-subhead', 'Sub Stat'));
}

export function _socketHtml({ gem, socketed }: DescribedItem): Markup {
  // Without a gem there are two cases: an open socket is shown as empty, and a piece with no
  // socket shows nothing.
  if (!gem) return Boolean(socketed) && block('tt-socket empty', 'Empty Socket');
  // A gem without a name is still told apart by its number.
  const heading = block('tt-subhead', `Socket: ${GemData.getName(gem) || `Gem #${gem}`}`);
  return block('tt-socket gemmed', heading, _gemStatLines(gem));
}

/** Of a gem that isn't set yet. */
export const _gemStatsHtml = ({ itemNo }: DescribedItem): Markup => section('tt-gem-stats', _gemStatLines(itemNo));
