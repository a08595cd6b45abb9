/*
 * Checks when the sticker picker calls itself empty, with picture errors sent by hand. Nothing is
 * awaited, so the pictures' own events can't come in between.
 */
import { expect, test } from 'vitest';
import { setTemplate } from '#src/gui/testing/windowSystem';
import './StickerPickerDialog';
import html from './stickerpicker.html?raw';

test('no artwork is missed before the last picture has failed', () => {
  setTemplate('stickerpicker', html);
  const picker = ui.stickerPickerDialog();
  // One picture is held back to be the last to fail.
  const [last, ...others] = picker._element.querySelectorAll('img');
  const isEmpty = () => picker._element.classList.contains('empty');
  for (const picture of others) picture.dispatchEvent(new Event('error'));
  expect(isEmpty()).toBe(false);
  last.dispatchEvent(new Event('error'));
  expect(isEmpty()).toBe(true);
  picker.close();
});
