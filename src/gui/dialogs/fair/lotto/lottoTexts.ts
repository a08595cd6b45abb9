/*
 * Turns the state in the global `LottoData`, or the outcome of a draw, into the lines that the
 * lotto window shows. The functions only read, so they can be called on each repaint or tick.
 */
import type { ZoneEvents } from '#src/helpers/dispatch/types';

export function statusLine(): string {
  const { loaded, active, cost, jackpot } = LottoData;
  if (!loaded) return 'Loading...';
  if (active) return `Round open  ·  ticket ${cost.toLocaleString()} zivev`;
  return jackpot > 0 ? 'No round open -- the jackpot rolls over.' : 'No round open right now.';
}

export function footLine(): string {
  const { active, jackpotCap } = LottoData;
  // Without a round the line names the jackpot's cap; a cap of 0 counts as none and leaves it
  // empty.
  if (!active) return jackpotCap > 0 ? `Jackpot caps at ${jackpotCap.toLocaleString()} zivev.` : '';
  if (!LottoData.hasDeadline()) return 'Drawn by a GM -- no fixed time.';
  return `Draw in ${formatCountdown(LottoData.secondsToDraw())}`;
}

/** Empty for a player who had no ticket, and so lost nothing. */
export function drawVerdict({ matched, prize }: ZoneEvents['lotto_draw']): string {
  // The order matters: a prize comes first, then matches without one.
  if (prize > 0) return `You matched ${matched} and won ${prize.toLocaleString()} zivev!`;
  if (matched > 0) return `You matched ${matched} -- no prize.`;
  return LottoData.drawnTicket.length > 0 ? 'No matches this round.' : '';
}

export function formatCountdown(seconds: number): string {
  if (seconds <= 0) return 'any moment';
  if (seconds < 60) return `${seconds}s`;
  // Parts of a minute are cut off: 3599 seconds give "59m", and 3600 give "1h 0m".
  const minutes = Math.floor(seconds / 60);
  return minutes < 60 ? `${minutes}m` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`;
}
