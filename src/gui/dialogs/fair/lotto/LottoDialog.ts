/*
 * Keeps the player's picks and at most one unanswered purchase, and draws the rest from the global
 * `LottoData`. A change there repaints the whole window, while a draw or a result updates only its
 * own part. Clicks on cells go through `#toggle` to `#select`, which stores the picks and
 * refreshes cells, hint and buttons together. Purchases go through `#order`, which blocks further
 * ones until a state, a result or the timeout in `#tick` releases it.
 */
import './lotto.css';
import '#src/gamedata/fair/LottoData';
import type { ZoneEvents } from '#src/helpers/dispatch/types';
import { createElement, createText, setText } from '#src/platform/dom';
import { ChanceDialog } from '../ChanceDialog';
import { drawVerdict, footLine, statusLine } from './lottoTexts';

ui.loadTemplateFile('lotto');

/** A server that is flooded drops a purchase without a word. */
const PATIENCE_MS = 5000;

/** Sells tickets, and shows pot, draw and prizes. A ticket shows only once the server has sold it. */
export class LottoDialog extends ChanceDialog {
  readonly #grid = this.find('.lotto-grid');
  /** Clicked and not yet bought, ascending. */
  #selected: number[] = [];
  /** How the player did. It stays as long as the numbers of its draw, also into the next round. */
  #banner?: { forDraw: string; mood: string; text: string };
  /** When the purchase went out that is still unanswered. */
  #busySince: number | null = null;

  constructor() {
    super('lotto');
    ui.button(this, '.lotto-buy')!.on('clicked', () => this.#buy());
    ui.button(this, '.lotto-quick')!.on('clicked', () => this.#order(() => netGame!.lottoQuickPick()));
    ui.button(this, '.lotto-clear')!.on('clicked', () => this.#select([]));
    this.listen(LottoData, 'changed', () => this.#repaint());
    this.listen(LottoData, 'draw', (outcome) => this.#onDraw(outcome));
    this.listen(LottoData, 'result', ({ result }) => this.#onResult(result));
    this.every(1000, () => this.#tick());
    // The window first shows what `LottoData` already holds; the state asked for next repaints it
    // through `changed`.
    this.#repaint();
    netGame?.lottoRequestState();
    this.center();
  }

  #repaint(): void {
    // Any new state counts as an answer, so it also ends the wait for a purchase.
    this.#busySince = null;
    this.write('.lotto-jackpot', LottoData.jackpot.toLocaleString());
    this.write('.lotto-status', statusLine());
    this.#showDraw();
    this.#showBalls('.lotto-ticket', LottoData.ticket, () => 'mine');
    this.#showPicker();
    this.#showPrizes();
    this.#tick();
    ui.recenterDialog(this);
  }

  #showDraw(): void {
    const { lastDraw, drawnTicket } = LottoData;
    this.#showBalls('.lotto-draw', lastDraw, (number) => (drawnTicket.includes(number) ? 'drawn hit' : 'drawn'));
    // The verdict is tied to its draw by the joined numbers, so it vanishes as soon as `LottoData`
    // holds a different draw.
    const banner = this.#banner?.forDraw === lastDraw.join() ? this.#banner : undefined;
    const line = this.find('.lotto-banner');
    line.className = `lotto-banner ${banner?.mood ?? ''}`;
    setText(line, banner?.text ?? '');
  }

  #showBalls(card: string, numbers: number[], look: (number: number) => string): void {
    this.find(card).hidden = numbers.length === 0;
    const balls = numbers.map((number) => createText('div', `lotto-ball ${look(number)}`, String(number)));
    this.find(`${card} .lotto-balls`).replaceChildren(...balls);
  }

  /** The cells stay while their count does, so that a repaint drops no click. */
  #showPicker(): void {
    const { active, maxNumber, picks } = LottoData;
    this.find('.lotto-picker').hidden = !active || LottoData.hasTicket();
    if (this.#grid.childElementCount !== maxNumber) {
      this.#grid.replaceChildren(...Array.from({ length: maxNumber }, (_, i) => this.#cell(i + 1)));
    }
    // Picks that the new round doesn't allow are dropped: with 9 and 40 picked and a maximum of
    // 30, only 9 stays. Going through `#select` also marks cells that were just rebuilt and
    // refreshes the buttons.
    this.#select(this.#selected.filter((number) => number <= maxNumber).slice(0, picks));
  }

  #cell(number: number): HTMLElement {
    const cell = createText('div', 'lotto-num', String(number));
    cell.addEventListener('click', () => this.#toggle(number));
    return cell;
  }

  #showPrizes(): void {
    // The index is the number of matches: `[0, 10, 100]` gives rows for 1 and 2 matches and none
    // for 0. Reversed below, the row with the most matches comes first.
    const rows = LottoData.prizePct.flatMap((percent, matches) => {
      if (!percent) return [];
      const row = createElement('div', 'lotto-prize');
      row.append(
        createText('span', 'match', `Match ${matches}${matches >= LottoData.picks ? ' (jackpot)' : ''}`),
        createText('span', 'amount', `${percent}%  ·  ${LottoData.prizeFor(matches).toLocaleString()}`),
      );
      return row;
    });
    this.find('.lotto-prizes').replaceChildren(...rows.reverse());
  }

  #showButtons(): void {
    // `offer` sets only the look and the ARIA state here, so `#order` checks `#mayBuy` again
    // before it sends.
    const mayBuy = this.#mayBuy();
    this.offer('.lotto-buy', mayBuy && this.#selected.length === LottoData.picks);
    this.offer('.lotto-quick', mayBuy);
    this.offer('.lotto-clear', mayBuy && this.#selected.length > 0);
  }

  #mayBuy(): boolean {
    return LottoData.active && !LottoData.hasTicket() && this.#busySince === null;
  }

  #tick(): void {
    // This runs once a second, so the buttons come back on the first tick after more than 5000 ms.
    // A late answer does no harm, as it only clears the mark again.
    if (this.#busySince !== null && Date.now() - this.#busySince > PATIENCE_MS) {
      this.#busySince = null;
      this.#showButtons();
    }
    this.write('.lotto-foot', footLine());
  }

  #toggle(number: number): void {
    const selected = this.#selected;
    // A click on a picked number drops it, even when the ticket is full. The sort keeps the picks
    // ascending: 9 and then 3 are sent as 3,9.
    if (selected.includes(number)) this.#select(selected.filter((each) => each !== number));
    else if (selected.length < LottoData.picks) this.#select([...selected, number].sort((a, b) => a - b));
    else GCM.system(`[Lotto] That is already ${LottoData.picks} numbers. Click one to drop it first.`);
  }

  #select(numbers: number[]): void {
    this.#selected = numbers;
    // Cells stand in the order of their numbers, so the cell at index `i` is number `i + 1`.
    for (const [i, cell] of [...this.#grid.children].entries())
      cell.classList.toggle('picked', numbers.includes(i + 1));
    this.write('.lotto-hint', `${numbers.length} / ${LottoData.picks} selected`);
    this.#showButtons();
  }

  #buy(): void {
    // An incomplete ticket is ignored silently.
    if (this.#selected.length === LottoData.picks) this.#order(() => netGame!.lottoBuyTicket(this.#selected));
  }

  #order(send: () => void): void {
    if (!netGame || !this.#mayBuy()) return;
    // The mark is set before sending, so a second click is refused at once and an immediate answer
    // can still clear it.
    this.#busySince = Date.now();
    this.#showButtons();
    send();
  }

  /** A state follows a sale, but none a refusal. */
  #onResult(code: number): void {
    this.#busySince = null;
    // The cells aren't repainted here; `#showPicker` does that when the state after the sale
    // arrives.
    if (code === LottoData.RESULT.OK) this.#selected = [];
    else {
      this.write('.lotto-status', LottoData.resultText(code));
      this.#showButtons();
    }
  }

  #onDraw(outcome: ZoneEvents['lotto_draw']): void {
    this.#selected = [];
    const text = drawVerdict(outcome);
    // An empty verdict leaves no banner. Matches without a prize get the mood `lose`, since only
    // the prize decides.
    this.#banner = text ? { forDraw: outcome.draw.join(), mood: outcome.prize > 0 ? 'win' : 'lose', text } : undefined;
    this.#showDraw();
  }
}

declare global {
  interface UI {
    LottoDialog: typeof LottoDialog;
    lottoDialog: () => LottoDialog;
  }
}
ui.LottoDialog = LottoDialog;
ui.lottoDialog = () => ui.openOnce(LottoDialog);
