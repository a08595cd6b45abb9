/*
 * Checks message boxes in a real page: how they show text, what they answer, how they stack, and
 * who gets the keyboard focus. hear() notes each answer in `answers` as the event's name and its
 * arguments, so "drop 3" is a Drop with the number 3. Some tests call click() directly; those
 * about double clicks need realClicks(), because the box looks at the click count that the browser
 * reports.
 */
import { beforeAll, beforeEach, expect, it } from 'vitest';
import type { EventEmitter } from '#src/util/EventEmitter';
import { middle, realClicks } from '../../testing/pointer';
import { setTemplate } from '../../testing/windowSystem';
import type { MessageBoxDialog } from './MessageBoxDialog';
import template from './messagebox.html?raw';

let answers: string[];

beforeAll(() => {
  setTemplate('messagebox', template);
  ui.applyLayoutClass();
  document.body.append(ui._element);
});
beforeEach(() => {
  answers = [];
});

/**
 * Listens by plain event names, so that one helper serves boxes with different captions.
 */
function hear(box: MessageBoxDialog): MessageBoxDialog {
  for (const name of ['ok', 'drop', 'cancel'])
    (box as EventEmitter).on(name, (...args) => answers.push([name, ...args].join(' ')));
  return box;
}

const press = (box: MessageBoxDialog, caption: string) =>
  [...box._element.querySelectorAll<HTMLElement>('.button')].find((each) => each.textContent === caption)!.click();

// A "<" turns the whole message into markup, so "&" and the tags are parsed. Without one, "&amp;"
// stays as written, and `false` keeps even tags as text.
it.each<[message: string, markup: boolean | undefined, text: string, bold: boolean]>([
  ['Sell the <b>Boots</b> & go?', undefined, 'Sell the Boots & go?', true],
  ['Rain & wind &amp; snow', undefined, 'Rain & wind &amp; snow', false],
  ['Delete <b>Ann</b>?', false, 'Delete <b>Ann</b>?', false],
])('shows "%s" (markup: %s)', (message, markup, text, bold) => {
  const box = hear(ui.messageBox(message, undefined, { markup }));
  const shown = box._element.querySelector('.message')!;
  expect([shown.textContent, shown.querySelector('b') !== null]).toEqual([text, bold]);
  press(box, 'OK');
  // The element is null once the box has closed, which a single press must bring about.
  expect([answers, box._element]).toEqual([['ok'], null]);
});

it('answers with the number, once for a held Enter', () => {
  const box = hear(
    ui.messageBox('How many?', ['Drop', 'Cancel'], { input: { value: 5 }, onInput: (n) => `<b>${n}</b>` }),
  );
  const field = box._element.querySelector('input')!;
  const hint = box._element.querySelector('.message-hint')!;
  expect(hint.textContent).toBe('5');
  // Parsing keeps only the whole part, so 3.7 counts as 3 in both the hint and the answer.
  field.value = '3.7';
  field.dispatchEvent(new Event('input'));
  expect(hint.textContent).toBe('3');
  // One press and two repeats, as a held key sends them. Only the first may answer.
  for (let i = 0; i < 3; i++) field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', repeat: i > 0 }));
  expect(answers).toEqual(['drop 3']);
});

it('gives the field to Cancel too, and nothing to a back press', () => {
  const box = hear(ui.messageBox('How many?', ['Drop', 'Cancel'], { input: {} }));
  press(box, 'Cancel');
  // The empty field is passed on unchecked as NaN; callers have to deal with it.
  expect(answers).toEqual(['cancel NaN']);
  hear(ui.messageBox('Again?'));
  expect(ui.handleBackPress()).toBe(true);
  // The back press closed the second box without adding an answer.
  expect([answers, ui._dialogs]).toEqual([['cancel NaN'], []]);
});

it('stays in front of what opens later, unless it only tells something, until it is sent away', () => {
  const notice = ui.messageBox('Your bag is full.');
  const question = ui.messageBox('A duel?', ['Accept', 'Decline'], { onDismiss: () => answers.push('sent away') });
  const later = ui.dialog('messagebox');
  // The question has two buttons and stays on top of the later dialog; the notice has one and is
  // covered.
  expect(ui._dialogs).toEqual([notice, later, question]);
  // Sends away the front box only, and onDismiss is how its owner hears of it.
  ui.handleBackPress();
  expect([answers, ui._dialogs]).toEqual([['sent away'], [notice, later]]);
  for (const each of [notice, later]) each.close();
});

it('leaves the box below for a click of its own', async () => {
  const below = hear(ui.messageBox('Sure?', ['Drop']));
  // The same message and one button each put the two boxes' buttons at the same spot.
  hear(ui.messageBox('Sure?', ['OK']));
  const at = middle(below._element.querySelector('.button')!);
  // The first click answers the upper box. The second then lands on the lower one, which must
  // ignore it as the rest of a double click.
  await realClicks(at, 2);
  expect(answers).toEqual(['ok']);
  // A fresh click counts from 1 again and is accepted.
  await realClicks(at, 1);
  expect(answers).toEqual(['ok', 'drop']);
});

it('opens once for a double click that begins on its opener, beside which it stands', async () => {
  const opener = ui.dialog('messagebox');
  // Moved into the corner, so that the centred box doesn't cover the button and both clicks land
  // on it.
  for (const align of ['alignLeftEdge', 'alignTopEdge'] as const) opener[align](0);
  const button = ui.button(ui.Button.Create()).on('clicked', () => hear(ui.messageBox('Sure?', ['Drop', 'Cancel'])));
  button.text('Drop');
  opener.find('.button-area').append(button._element);
  await realClicks(middle(button._element), 2);
  // The opener and a single box.
  expect(ui._dialogs).toHaveLength(2);
  for (const each of ui._dialogs.slice()) each.close();
});

it('takes the keys from the button that opened it, and gives them back', () => {
  const opener = document.createElement('button');
  ui._element.append(opener);
  opener.focus();
  const box = hear(ui.messageBox('Again?'));
  // The box focuses its first button because a button had the focus when it opened.
  expect(document.activeElement?.textContent).toBe('OK');
  (document.activeElement as HTMLElement).click();
  expect([answers, box._element, document.activeElement]).toEqual([['ok'], null, opener]);
  opener.remove();
  hear(ui.messageBox('In the game?'));
  // With no button focused beforehand, the box leaves the focus where it was.
  expect(document.activeElement).toBe(document.body);
});
