/*
 * Loads the real markup into a fresh frame for each test, sends it failures as events or direct
 * calls, and reads back the lines that the wall and the card show. A new frame brings new module
 * state, so a message seen in one test isn't taken for a repeat in the next. Setting
 * `__tbClientReady` moves reports from the wall to the card.
 */
import { beforeEach, expect, test } from 'vitest';
import markup from '../../index.html?raw';

let page: Window & typeof globalThis;

/** The real page in a frame, with the error script alone. */
beforeEach(async () => {
  const frame = document.createElement('iframe');
  const [body] = markup.split('<script data-boot="errors"></script>');
  frame.srcdoc = `${body}<script type="module" src="/src/boot/errors.ts"></script>`;
  document.body.replaceChildren(frame);
  // The load event waits for the module script, so the listeners are in place before a test sends
  // anything.
  await new Promise((loaded) => frame.addEventListener('load', loaded));
  page = frame.contentWindow as typeof page;
});

const fail = (message: string, error?: object) =>
  page.dispatchEvent(new ErrorEvent('error', { message, error, filename: 'Bag.ts', lineno: 12, colno: 5 }));

const shown = (id: string) => {
  const element = page.document.getElementById(id)!;
  return element.checkVisibility()
    ? [...element.querySelectorAll('.error-line')].map((line) => line.textContent)
    : null;
};

test('a start-up that fails fills the screen with its first failure, and with no false alarm', () => {
  fail('ResizeObserver loop completed with undelivered notifications.');
  fail('Script error.');
  fail('WebGL unavailable', { __tbHandled: true });
  expect(shown('fatalOverlay')).toBeNull();

  fail('', { stack: 'at open' });
  fail('Wreckage of the first');
  // A direct call skips the `wallShown` check in `report`, so it adds a line where the failure
  // before it was dropped.
  page.__showFatalError('The browser took the graphics memory.');
  expect(shown('fatalOverlay')).toEqual([
    'Unknown error\n  at Bag.ts:12:5\nat open',
    'The browser took the graphics memory.',
  ]);
});

test('in the world a card holds five different errors, until it is dismissed', () => {
  page.__tbClientReady = true;
  const reject = (reason: unknown) =>
    page.dispatchEvent(new PromiseRejectionEvent('unhandledrejection', { promise: Promise.resolve(), reason }));
  for (let time = 0; time < 100; time++) reject('no such item');
  for (const message of ['b', 'c', 'd', 'e', 'f', 'g']) page.__showClientError(message);
  expect(shown('errorToast')).toEqual(['Unhandled promise rejection: no such item', 'b', 'c', 'd', 'e']);

  page.document.getElementById('errorToastClose')!.click();
  expect(shown('errorToast')).toBeNull();
  // The full card still remembered `g` without showing it. Dismissal clears that memory, or this
  // one would pass for a repeat.
  page.__showClientError('g');
  expect(shown('errorToast')).toEqual(['g']);
  expect(shown('fatalOverlay')).toBeNull();
});
