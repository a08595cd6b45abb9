/*
 * Puts a purchase to the player in the chosen currency and sends it after a yes. Currency decides
 * price, balance and wording together, and a price of 0 turns the purchase into a claim.
 */
import type { ItemMallData } from '#src/gamedata/trade/mall/ItemMallData';
import { hasCap, MALL_CURRENCY, type MallCurrency, type MallEntry } from '#src/gamedata/trade/mall/mallRules';
import { askInZone } from '#src/helpers/dispatch/questions';
import { nameOrNumber } from '../fitting/mallEntries';
import { isStillOnSale } from '../shelves/shelfParts';

/** Asks, whatever the balance, and sends. The server checks everything, and its reply changes the model. */
export function askToBuy(mall: ItemMallData, entry: MallEntry, currency: MallCurrency): void {
  const withStars = currency === MALL_CURRENCY.REWARD_POINTS;
  const [price, balance, word] = withStars
    ? [entry.rewardPrice, mall.rewardPoints, 'Reward Points']
    : [entry.price, mall.points, 'Diamonds'];
  const name = `${entry.quantity > 1 ? `${entry.quantity}x ` : ''}${nameOrNumber(entry)}`;
  // The question also comes when the balance is too low, so 30 against a price of 50 reads as 0
  // left, not as -20.
  const left = Math.max(0, balance - price);
  const lines =
    price > 0
      ? [`Buy "${name}" for ${price.toLocaleString()} ${word}?`, `You would have ${left.toLocaleString()} left.`]
      : [`Claim "${name}" for free?`];
  if (withStars && hasCap(entry)) lines.push('', allowanceLine(entry.capLeft));
  lines.push('It will be delivered to your Item Mall storage.');

  const buy = () => {
    // The catalogue is read from the model at the time of the answer, not when the question was
    // put.
    if (isStillOnSale(entry, mall.catalog)) netGame?.itemMallBuy(entry.index, currency);
  };
  const question = askInZone(lines.join('\n'), [price > 0 ? 'Buy' : 'Claim', 'Cancel']);
  // The answer is named after its button, and only one of these two buttons exists in a given
  // question.
  question.on('buy', buy).on('claim', buy);
}

const allowanceLine = (left: number): string =>
  left > 1
    ? `You can buy ${left} more of these with Reward Points.`
    : 'This is the LAST one of these you can ever buy with Reward Points.';
