import './price.css';
import { createText } from '#src/platform/dom';

/** An amount with the sign of its currency. Null is one that isn't known. */
export function priceLine(amount: number | null, currency: 'coins' | 'diamonds' | 'rewards'): HTMLElement {
  return createText('span', `price ${currency}`, amount?.toLocaleString() ?? '--');
}
