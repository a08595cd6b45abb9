/*
 * Runs the overlay against the page's real markup and styles, and checks what is visible and what
 * the label says after each call.
 */
import { expect, test } from 'vitest';
import markup from '/index.html?raw';
import '../../boot/shell.css';
import './ConnectionOverlay';

test('the overlay spins while the freeze will lift by itself', () => {
  // This must come before the first `show`, since the overlay looks its elements up once and keeps
  // them.
  document.body.innerHTML = new DOMParser().parseFromString(markup, 'text/html').body.innerHTML;
  const isSeen = (id: string) => document.getElementById(id)!.checkVisibility();
  const state = () => [isSeen('connSpinner'), document.getElementById('connLabel')!.textContent];
  expect(isSeen('connOverlay')).toBe(false);

  ConnectionOverlay.show('Please update.', false);
  expect(state()).toEqual([false, 'Please update.']);
  ConnectionOverlay.showMaintenance(true);
  expect(state()).toEqual([
    true,
    'The server is currently under maintenance. Please try again later. Retrying automatically...',
  ]);
  // Without a text the label is emptied, but the spinner stays.
  ConnectionOverlay.setMessage();
  expect(state()).toEqual([true, '']);
  ConnectionOverlay.hide();
  expect(isSeen('connOverlay')).toBe(false);
});
