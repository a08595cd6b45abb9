/*
 * Builds small pieces of markup in a real page, wraps them in the widgets that the global `ui`
 * makes, and checks the resulting classes, text, styles and events. `make` replaces the whole body
 * content, so a call discards the markup before it. `record` turns emitted events into strings in
 * one list, which lets a test check their order across several event names.
 */
import { expect, it, vi } from 'vitest';
import '../testing/windowSystem';
import type { EventEmitter } from '../../util/EventEmitter';

/** An element of this markup, in the page. */
function make(markup: string): HTMLElement {
  const holder = document.createElement('div');
  holder.innerHTML = markup;
  document.body.replaceChildren(holder);
  return holder.firstElementChild as HTMLElement;
}

/**
 * Name and arguments are joined by spaces, so `itemclicked` with index 3 is logged as `itemclicked
 * 3`.
 */
function record(source: EventEmitter, ...names: string[]): string[] {
  const log: string[] = [];
  for (const name of names) source.on(name, (...args) => log.push([name, ...args].join(' ')));
  return log;
}

it('finds, makes or refuses the element of a widget', () => {
  const panel = ui.panel(
    make('<div class="panel"><i class="label a"></i><i class="label a b"></i><i class="c"></i></div>'),
  );
  // A selector must find one fitting element: `.b` does, `.none` gives null, `.a` matches two and
  // throws, and `.c` throws for lack of the class `label`. Without a parent, a new element is made
  // instead.
  expect(ui.label(panel, '.b')?.parent()).toBe(panel);
  expect(ui.label(panel, '.none')).toBeNull();
  expect(() => ui.label(panel, '.a')).toThrow('finds 2 elements');
  expect(() => ui.label(panel, '.c')).toThrow('Tried to create a new label widget on an element without the class');
  expect(ui.label('.gold.big')._element.className).toBe('label gold big');
});

it('keeps a button caption as text, and reports each press once', () => {
  const button = ui.button(make('<div class="button">Buy</div>'));
  const log = record(button, 'clicked');
  expect(button.text()).toBe('Buy');
  // The tags must stay visible characters, so no `b` element may arise from a caption.
  button.text('<b>Ann</b>');
  expect(button._element.querySelector('b')).toBeNull();
  button._element.click();
  button.click();
  expect(log).toEqual(['clicked', 'clicked']);
});

it('lets a window read the new state of a check box in its own press handler', () => {
  const box = ui.checkbox(make('<div class="checkbox"></div>'));
  const seen = vi.fn(() => box.checked());
  box._element.addEventListener('click', seen);
  box.click();
  // This checks what the handler read during the press, not the state after it.
  expect(seen).toHaveReturnedWith(true);
});

it('selects rows by click, by double click and by number', () => {
  const list = ui.list(make('<div class="list"></div>'));
  const log = record(list, 'itemclicked', 'itemdoubleclicked');
  // Selecting in a list without rows still reports, with -1, the first entry of the log below.
  list.index(0);
  const rows = [0, 1, 2, 3, 4].map(() => list.append(ui.label()));
  const selected = () => rows.findIndex((row) => row.selected());
  // The second argument keeps the selection silent: the log has no entry for 2.
  list.index(2, true);
  expect(selected()).toBe(2);
  // Beyond the end the index is held to the last row, so 9 becomes 4 among five rows.
  list.index(9);
  expect([selected(), list.index()]).toEqual([4, 4]);
  for (const type of ['click', 'click', 'dblclick']) rows[3]._element.dispatchEvent(new MouseEvent(type));
  expect(log).toEqual(['itemclicked -1', 'itemclicked 4', 'itemclicked 3', 'itemclicked 3', 'itemdoubleclicked 3']);
  list.clear();
  expect([list.index(), list.length]).toEqual([-1, 0]);
});

// The bar stops at 100% while the text keeps the true value, as with 124 of 100. The written
// percentage is rounded down, 66 for 2 of 3, but the width isn't. An empty range, 7 to 7, must
// give 0% rather than a division by zero.
it.each([
  [0, 200, 50, '25%', '50 / 200 | 25%'],
  [0, 100, 124, '100%', '124 / 100 | 100%'],
  [0, 3, 2, '66.6667%', '2 / 3 | 66%'],
  [7, 7, 7, '0%', '7 / 7 | 0%'],
])('fills a gauge from %i to %i at %i', (min, max, value, width, text) => {
  const bar = ui.progressbar(make('<div class="progressbar absolute percent"></div>'));
  bar.min(min);
  bar.max(max);
  bar.value(value);
  expect(bar._element.querySelector<HTMLElement>('.bar')!.style.width).toBe(width);
  expect([...bar._element.querySelector('.text')!.children].map((each) => each.textContent).join(' ')).toBe(text);
});

it('starts a radio group with its first button, and restores a choice in silence', () => {
  const group = ui.radiogroup(make(`<div class="radiogroup">${'<div class="button"></div>'.repeat(3)}</div>`));
  const log = record(group, 'itemclicked');
  const active = () => [...group._element.children].map((each) => each.classList.contains('active'));
  expect(active()).toEqual([true, false, false]);
  group.index(1, true);
  expect([group.index(), active(), log]).toEqual([1, [false, true, false], []]);
  // Unlike the silent call, this one reports, and so does a click on the button that is already
  // active.
  group.index(2);
  (group._element.children[2] as HTMLElement).click();
  expect(log).toEqual(['itemclicked 2', 'itemclicked 2']);
});

it('never stays on a hidden tab while another can be seen', () => {
  const panel = ui.tabpanel(
    make(`<div class="tabpanel"><div class="header">${'<div class="button"></div>'.repeat(4)}</div>
      ${'<div class="tab">page</div>'.repeat(4)}</div>`),
  );
  const shown = () => [0, 1, 2, 3].filter((i) => panel.tab(i)._element.checkVisibility());
  panel.button(1).click();
  panel.visible(1, false);
  expect(shown()).toEqual([0]);
  // With the last tab hidden nothing is shown; the next one made visible is then selected without
  // a click.
  for (const i of [0, 2, 3]) panel.visible(i, false);
  expect(shown()).toEqual([]);
  panel.visible(2, true);
  expect([shown(), panel.index()]).toEqual([[2], 2]);
});

it('leaves the Enter that accepts a composed word to the keyboard', () => {
  const field = ui.textbox(make('<input class="textbox">'));
  const log = record(field, 'returnpressed');
  const press = (init: KeyboardEventInit) => field._element.dispatchEvent(new KeyboardEvent('keydown', init));
  // Either sign marks an Enter that belongs to the input method: the composing flag, or key code
  // 229.
  press({ key: 'Enter', isComposing: true });
  press({ key: 'Enter', keyCode: 229 });
  expect(log).toHaveLength(0);
  press({ key: 'Enter' });
  // A line break that comes as input, without a keydown, counts as Enter too and makes the second
  // entry.
  field._element.dispatchEvent(new InputEvent('beforeinput', { inputType: 'insertLineBreak', cancelable: true }));
  expect(log).toHaveLength(2);
});
