import { ITMSTACKABLE, MAX_STACK_SIZE } from '#src/constants/items';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import type { Item } from '#src/net/packets/values/packedItem';
import type { MessageBoxDialog } from './MessageBoxDialog';

/** Such questions are about things at hand: they outlive the window that asks, but not the zone. */
interface CountQuestion {
  message: string;
  /** The button that leads on, beside "Cancel". */
  verb: string;
  /** 1 unless told. */
  min?: number;
  max: number;
  /** What the field starts with: the most, unless told. */
  value?: number;
  /** Markup under the field, such as a total; for 0 too, which also stands for no number. */
  hint?(count: number): string;
  /** The message is markup, in which every name has been escaped. */
  markup?: boolean;
}

/** Asks for a number. One below the least, or none, ends it without a word; one above the most is lowered to that. */
export function askCount(question: CountQuestion, then: (count: number) => void): MessageBoxDialog {
  const { message, verb, min = 1, max, value = max, hint, markup = false } = question;
  const onInput = hint && ((count: number) => hint(Math.max(0, count)));
  const box = closeWithZone(ui.messageBox(message, [verb, 'Cancel'], { input: { min, max, value }, onInput, markup }));
  return box.on(verb.toLowerCase(), (count) => {
    if (count >= min) then(Math.min(count, max));
  });
}

/** "Yes" or "No". */
export function askYesNo(message: string, then: () => void, { markup = false } = {}): MessageBoxDialog {
  return closeWithZone(ui.messageBox(message, ['Yes', 'No'], { markup })).on('yes', then);
}

/** How many of an item one request can move. */
export const mostOf = ({ itemType, quantity }: Pick<Item, 'itemType' | 'quantity'>): number =>
  ITMSTACKABLE[itemType] ? Math.min(quantity || 1, MAX_STACK_SIZE) : 1;
