/** Lotto, wheel and slot machine. The model hears a result first, so that an open window can hold its line back. */
import { setAccountBalances } from '../trade/setAccountBalances';
import type { ZoneEvents } from '../types';

/** Of rounds that open later, the server tells everybody itself. */
export function onLottoState(state: ZoneEvents['lotto_state']): void {
  // Read before `updateState`, after which the model counts as loaded. Only the first state since
  // then may announce a round.
  const isFirst = !LottoData.loaded;
  LottoData.updateState(state);
  if (!isFirst || !state.active) return;
  const [jackpot, cost] = [state.jackpot.toLocaleString(), state.cost.toLocaleString()];
  GCM.notice(`[Lotto] A round is open -- jackpot ${jackpot} zivev, tickets ${cost}.`);
}

/**
 * Zeros in the ticket are blanks and are left out of the line, so [1, 7, 0, 0, 0, 0] would read "1
 * - 7".
 */
export function onLottoResult(answer: ZoneEvents['lotto_result']): void {
  LottoData.applyResult(answer);
  if (answer.result !== LottoData.RESULT.OK) GCM.error(`[Lotto] ${LottoData.resultText(answer.result)}`);
  else GCM.notice(`[Lotto] Ticket bought: ${answer.ticket.filter(Boolean).join(' - ')}`);
}

export function onLottoDraw(outcome: ZoneEvents['lotto_draw']): void {
  LottoData.applyDraw(outcome);
  const { matched, prize } = outcome;
  const numbers = matched === 1 ? 'number' : 'numbers';
  // No match at all is passed over without a line.
  if (prize > 0) GCM.notice(`[Lotto] You matched ${matched} and won ${prize.toLocaleString()} zivev!`);
  else if (matched > 0) GCM.system(`[Lotto] You matched ${matched} ${numbers} -- no prize this time.`);
}

export function onWheelResult(answer: ZoneEvents['luckyspin_result']): void {
  LuckySpinData.applyResult(answer);
  // Runs at once if no reveal was begun while the result was applied; otherwise it waits for the
  // reveal's end.
  if (answer.result === LuckySpinData.RESULT.OK) LuckySpinData.whenRevealed(() => tellWheelPrize(answer));
  else GCM.error(`[Lucky Spin] ${LuckySpinData.resultText(answer.result)}`);
  // The price does not wait for the wheel, and it is settled even when the answer is a refusal. A
  // free spin leaves the diamonds alone.
  if (answer.paid) setAccountBalances(answer.diamonds);
}

function tellWheelPrize(prize: ZoneEvents['luckyspin_result']): void {
  if (LuckySpinData.isNothing(prize)) GCM.notice('[Lucky Spin] No luck this time. Come back for your next free spin.');
  else GCM.notice(`[Lucky Spin] You won ${LuckySpinData.prizeText(prize)}!`);
  // Told only after the reveal, since a higher balance would betray the prize. The undefined
  // leaves the diamonds as they are.
  if (prize.rewardPoints > 0) setAccountBalances(undefined, prize.rewardPoints);
}

export function onSlotState(state: ZoneEvents['slotmachine_state']): void {
  SlotMachineData.setState(state);
  setAccountBalances(state.diamonds, state.rewardPoints);
}

export function onSlotResult(answer: ZoneEvents['slotmachine_result']): void {
  // A pull that was sent twice may be answered twice. Once its result is known, the echo is
  // dropped whole, before it can touch the model, the chat or the balances.
  if (SlotMachineData.expectsOnlyEcho()) return;
  SlotMachineData.setResult(answer);
  if (answer.result === SlotMachineData.RESULT.OK) SlotMachineData.whenRevealed(() => tellSlotPrize(answer));
  else GCM.error(`[Slot Machine] ${SlotMachineData.resultText(answer.result)}`);
  // Refusals carry balances too, so this runs for either outcome.
  setAccountBalances(answer.diamonds, answer.rewardPoints);
}

function tellSlotPrize({ reward, jackpot }: ZoneEvents['slotmachine_result']): void {
  const prizes = reward.map((each) => SlotMachineData.rewardText(each)).join(', ');
  GCM.notice(jackpot ? `[Slot Machine] JACKPOT! ${prizes}!` : `[Slot Machine] You won ${prizes}.`);
}
