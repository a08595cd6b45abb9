/*
 * Lists what Halloween Points buy and carries out the exchange. Every request goes through #send,
 * which marks the view busy and starts a timeout; either #onAnswer or #onSilence ends the wait,
 * and both redraw. #isBusy and #isInDoubt together decide whether anything can be bought, and
 * #draw builds all cards anew from what SeasonEvent holds, so a change of state shows only after a
 * redraw. A purchase runs from a card or the fitting room through #confirm and its question to
 * #send.
 */
import { ITEMTYPE, SET_GENDER } from '#src/constants/items';
import { fullSetFits, fullSetGender } from '#src/gamedata/bag/items/fullSets';
import { newItem } from '#src/gamedata/bag/items/newItem';
import { HALLOWEEN } from '#src/gamedata/seasons/SEASON_EVENTS';
import type { Dialog } from '#src/gui/widgets/Dialog';
import { ItemCard } from '#src/gui/widgets/items/ItemCard';
import { Widget } from '#src/gui/widgets/Widget';
import { ask } from '#src/helpers/dispatch/questions';
import { EXCHANGE_OP, EXCHANGE_RESULT, type Reward } from '#src/net/packets/game/seasons/season';
import { createText } from '#src/platform/dom';
import type { Timers } from '#src/util/Timers';
import { nameOrNumber } from '../../trade/fitting/mallEntries';

/** A server without rewards never answers. */
const REWARDS_TIMEOUT_MS = 5000;
const ONLY_FOR: Readonly<Record<number, string>> = {
  [SET_GENDER.MALE]: 'Male only',
  [SET_GENDER.FEMALE]: 'Female only',
};

const nameOf = (reward: Reward) => nameOrNumber(reward, 'Reward ');
const costText = ({ cost }: Reward) => `${cost.toLocaleString()} Halloween Points`;
/**
 * Empty for anything that is not a set, and for sets whose gender has no entry in the table, so
 * callers can filter it out.
 */
const onlyFor = ({ itemType, itemNo }: Reward) => (itemType === ITEMTYPE.SET && ONLY_FOR[fullSetGender(itemNo)]) || '';
/**
 * Null means the balance is not known yet, which is different from a balance of 0.
 */
const balanceNow = () => SeasonEvent.rewardsFor(HALLOWEEN)?.balance ?? null;

/** What Halloween Points buy. It waits for one answer at a time. */
export class RewardsView {
  readonly #window: Dialog;
  readonly #tab: Widget;
  #cards: ItemCard[] = [];
  /** Points that come later, as for a quest handed in on the other tab, call for a new list. */
  #hasAskedList = false;
  #isBusy = false;
  /** A purchase went unanswered. It may have been made, so nothing is sold until the balance is known again. */
  #isInDoubt = false;
  readonly #patience: Timers;
  #fittingRoom: Dialog | null = null;
  #question: Dialog | null = null;

  constructor(window: Dialog, element: HTMLElement) {
    this.#window = window;
    this.#tab = new Widget(element);
    this.#patience = window.timers();
    window.listen(SeasonEvent, 'exchange', this.#onAnswer);
    // This asks for nothing by itself; the next open() does.
    window.listen(SeasonEvent, 'gained', () => (this.#hasAskedList = false));
    window.atEnd(() => {
      this.closeFittingRoom();
      this.#question?.closeIfOpen();
      this.#dropCards();
    });
  }

  open(): void {
    // Sending comes before drawing, so that the first drawing already shows the waiting text.
    if (!this.#hasAskedList) this.#send(EXCHANGE_OP.LIST);
    this.#hasAskedList = true;
    this.#draw();
  }

  /** Answers whether its own was open. */
  closeFittingRoom(): boolean {
    const room = this.#fittingRoom;
    // A room that was closed by other means has no element left, and counts as not open.
    if (!room?._element) return false;
    room.close();
    return true;
  }

  get #isSelling(): boolean {
    return !this.#isBusy && !this.#isInDoubt;
  }

  /**
   * The timeout remembers the operation, because silence after a purchase is handled differently
   * from silence after a list.
   */
  #send(op: number, itemNo = 0): void {
    this.#isBusy = true;
    this.#patience.only(REWARDS_TIMEOUT_MS, () => this.#onSilence(op));
    netGame?.seasonExchange(HALLOWEEN, op, itemNo);
  }

  #onSilence(op: number): void {
    this.#isBusy = false;
    if (op === EXCHANGE_OP.BUY) {
      this.#isInDoubt = true;
      this.#note('No answer came. Look into your inventory before you exchange again.', 'warn');
      // The list brings the balance back and thereby settles the doubt. This marks the view busy
      // again. If the list goes unanswered too, the doubt and its warning both stay, which is why
      // the other branch writes no note then.
      this.#send(EXCHANGE_OP.LIST);
    } else if (!this.#isInDoubt) this.#note('The rewards are not available right now.', 'warn');
    this.#draw();
  }

  readonly #onAnswer = (id: number, result: number, itemType: number, itemNo: number): void => {
    if (id !== HALLOWEEN) return;
    // Any answer for this event ends the doubt as well as the wait, even one that refuses.
    this.#isBusy = this.#isInDoubt = false;
    this.#patience.clear();
    const text = SeasonEvent.exchangeResultText(id, result, itemType, itemNo);
    // A list that arrives is no news to the player, so an earlier note is left standing.
    if (result !== EXCHANGE_RESULT.LIST) this.#note(text, result === EXCHANGE_RESULT.BOUGHT ? 'done' : 'warn');
    this.#draw();
  };

  #note(text: string, kind = ''): void {
    Object.assign(this.#tab.find('.story-note'), { textContent: text, className: `story-note ${kind}` });
  }

  #draw(): void {
    const items = SeasonEvent.rewardsFor(HALLOWEEN)?.items;
    const list = this.#tab.find('.zo-list');
    // Replacing the cards can lose the scroll position, so it is read first and put back at the
    // end.
    const { scrollTop } = list;
    this.#tab.write('.zo-balance', balanceNow()?.toLocaleString() ?? '—');
    // The old cards must be disposed of while the array still holds them, as the next line
    // replaces it.
    this.#dropCards();
    this.#cards = items?.map((reward) => this.#cardOf(reward)) ?? [];
    const waiting = this.#isBusy ? 'Vodu opens a battered chest...' : '';
    // A known but empty list says so. An unknown one shows the waiting text while a request is
    // out, and nothing after that.
    const nothing = createText('div', 'wait', items ? 'Vodu has nothing to trade right now.' : waiting);
    list.replaceChildren(...(items?.length ? this.#cards.map(({ _element }) => _element) : [nothing]));
    list.scrollTop = scrollTop;
    this.#window.center();
  }

  #cardOf(reward: Reward): ItemCard {
    // An unknown balance counts as just enough: for a cost of 500, null compares 500 < 500 and is
    // not too dear, while a balance of 300 is.
    const isTooDear = (balanceNow() ?? reward.cost) < reward.cost;
    const kind = ui.mallPreviewCart(reward) ? 'Cart Set Box' : ui.mallTypeName(reward.itemType) || 'Costume';
    const card = new ItemCard({
      item: newItem(reward.itemType, reward.itemNo),
      name: nameOf(reward),
      sub: [kind, onlyFor(reward)].filter(Boolean).join(' · '),
      meta: createText('div', isTooDear ? 'zo-cost too-dear' : 'zo-cost', costText(reward)),
    });
    const addButton = (look: string, label: string, isLive: boolean, action: () => void) => {
      const button = createText('div', `button ${look} ${isLive ? '' : 'disabled'}`, label);
      ui.button(button).on('clicked', action);
      card.actions.append(button);
    };
    addButton('', ui.mallPreviewVerb(reward), ui.canPreviewMallItem(reward), () => this.#tryOn(reward));
    addButton('primary', 'Exchange', this.#isSelling && !isTooDear, () => this.#confirm(reward));
    return card;
  }

  #tryOn(reward: Reward): void {
    const entry = { ...reward, price: reward.cost, priceText: costText(reward), buyLabel: 'Exchange' };
    this.#fittingRoom = ui.fittingRoomDialog(entry, () => this.#confirm(reward));
  }

  #confirm(reward: Reward): void {
    // The fitting room can call this long after the cards were drawn, so the state is checked here
    // and not just on the button.
    if (!this.#isSelling) return;
    const balance = balanceNow();
    const lines = [`Exchange ${costText(reward)} for "${nameOf(reward)}"?`];
    if (balance !== null) lines.push(`You would have ${Math.max(0, balance - reward.cost).toLocaleString()} left.`);
    if (MC && !fullSetFits(reward.itemType, reward.itemNo, MC.gender)) {
      lines.push('', `This set is ${onlyFor(reward).toLowerCase()} -- your character cannot wear it.`);
    }
    // Only one question stays open, so an older one can't buy a different reward.
    this.#question?.closeIfOpen();
    const question = ask(lines.join('\n'), ['Exchange', 'Cancel']);
    this.#question = question;
    question.on('exchange', () => {
      // The question may have stood open while another request went out or a purchase fell into
      // doubt.
      if (!this.#isSelling) return;
      this.#note('');
      this.#send(EXCHANGE_OP.BUY, reward.itemNo);
      // Drawn after sending, so that the Exchange buttons go dead while the answer is awaited.
      this.#draw();
    });
  }

  #dropCards(): void {
    for (const card of this.#cards) card.dispose();
  }
}
