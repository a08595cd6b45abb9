/*
 * Drives the windows around the login as a player would, by clicks, typing and back presses, and
 * checks what they show and emit. The bare imports matter for their side effects: each puts its
 * window's factory on `ui`, through which the tests open it. Templates are registered once for the
 * whole run, while open windows and local storage are cleared before each test. Most tests attach
 * `record` to a window right after opening it and compare the resulting log, so the order of
 * events is checked too.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { config } from '#src/config';
import type { EventEmitter } from '#src/util/EventEmitter';
import { setTemplate } from '../../testing/windowSystem';
import '../questions/MessageBoxDialog';
import './CharacterCreateDialog';
import './CharacterSelectDialog';
import './LoginDialog';
import './ServerSelectDialog';
import './StatusDialog';
import type { Dialog } from '../../widgets/Dialog';

beforeAll(() => {
  // The glob climbs one folder, so it also takes in the neighbouring folders, such as the one of
  // the message box opened below.
  const markup = import.meta.glob<string>('../**/*.html', { query: '?raw', import: 'default', eager: true });
  for (const [path, html] of Object.entries(markup)) setTemplate(path.match(/(\w+)\.html/)![1], html);
  document.body.append(ui._element);
});

beforeEach(() => {
  // Walks a copy, as closing removes a window from the list. Clearing the storage keeps a
  // remembered name or a hidden hint from reaching the next test.
  for (const dialog of ui._dialogs.slice()) dialog.close();
  localStorage.clear();
});

const find = (dialog: Dialog, selector: string) => dialog._element.querySelector<HTMLElement>(selector)!;
const texts = (dialog: Dialog, selector: string) =>
  [...dialog._element.querySelectorAll(selector)].map(({ textContent }) => textContent);

/** What the window emits, as `name:arguments`. */
function record(dialog: EventEmitter, ...names: string[]): string[] {
  const log: string[] = [];
  // `map(String)` matters for missing arguments: a bare `join` would turn undefined into nothing,
  // but the log must read `done:8,undefined`. An event without arguments is logged as `cancel:`.
  for (const name of names) dialog.on(name, (...args) => log.push(`${name}:${args.map(String).join()}`));
  return log;
}

/**
 * Timers of equal delay run in the order they were set, so when this resolves, the one a window
 * set in its constructor has already run.
 */
const nextTurn = () => new Promise((done) => setTimeout(done));

function type(dialog: Dialog, selector: string, text: string): void {
  const field = find(dialog, selector) as HTMLInputElement;
  field.value = text;
  // Setting `value` from code fires no event, and the window listens for `input` to clear its
  // fault.
  field.dispatchEvent(new InputEvent('input'));
}

const NAME_LENGTH = 'Username must be 5-15 characters';
const NAME_SIGNS = 'Username may only contain letters and numbers';
const PASSWORD_LENGTH = 'Password must be 6-32 characters';

// `under_score` with `short` is wrong twice, and only the name's fault may show. `Müller` has a
// fitting length and fails by its umlaut alone. The last two rows sit on the limits: 5 and 6
// characters pass, and so do 15 and 32.
it.each([
  ['four', 'secret', NAME_LENGTH],
  ['a'.repeat(16), 'secret', NAME_LENGTH],
  ['under_score', 'short', NAME_SIGNS],
  ['Müller', 'secret', NAME_SIGNS],
  ['fives', 'short', PASSWORD_LENGTH],
  ['fives', 'p'.repeat(33), PASSWORD_LENGTH],
  ['fives', 'secret', ''],
  ['a'.repeat(15), 'p'.repeat(32), ''],
])('a login as %s with %s answers "%s"', (userName, password, fault) => {
  const login = ui.loginDialog();
  const log = record(login, 'done');
  type(login, '.username', userName);
  type(login, '.password', password);
  find(login, '.confirm').click();
  expect(log).toEqual(fault ? [] : [`done:${userName},${password}`]);
  if (!fault) return;
  const error = find(login, '.error');
  expect([error.textContent, error.hidden]).toEqual([fault, false]);
  // Emptying the field counts as typing too, so the fault goes although the input is no better.
  type(login, '.password', '');
  expect(error.hidden).toBe(true);
});

it('remembers a name that logged in with the tick set, and hides the hint at the app until the next build', () => {
  // Names both systems at once, to show that Android is asked for first.
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Windows NT, or an Android');
  const open = () => {
    const login = ui.loginDialog();
    return {
      login,
      name: (find(login, '.username') as HTMLInputElement).value,
      hint: find(login, '.app-hint').classList.contains('shown') && find(login, '.app-text').textContent,
    };
  };
  // The rest pattern leaves `first` with just the name and the hint, ready to compare.
  const { login, ...first } = open();
  expect(first).toEqual({ name: '', hint: 'Smoother gameplay in the Android app.' });
  find(login, '.app-hide').click();
  find(login, '.remember').click();
  type(login, '.username', 'Ferry');
  type(login, '.password', 'secret');
  find(login, '.confirm').click();
  expect(open()).toMatchObject({ name: 'Ferry', hint: false });
  // The stored stamp no longer matches the running build, so the hint returns.
  config.buildStamp = 'the next one';
  expect(open()).toMatchObject({ hint: 'Smoother gameplay in the Android app.' });
});

it.each([
  ['Ferry', true],
  ['Guest', false],
])('offers the refused name %s again, ticked to be remembered: %s', (name, ticked) => {
  // Stored directly, so the tick depends only on whether the refused name equals this one.
  localStorage.setItem('login_user', 'Ferry');
  const login = ui.loginDialog(name);
  expect((find(login, '.username') as HTMLInputElement).value).toBe(name);
  expect(find(login, '.remember').classList.contains('checked')).toBe(ticked);
});

it('has the answer that leads on to the left of the other, in every window', () => {
  for (const dialog of [ui.loginDialog(), ui.serverSelectDialog([]), ui.messageBox('Sure?', ['Yes', 'No'])]) {
    const [yes, no] = ['.primary', ':is(.answers, .button-area) > :not(.primary)'].map((each) => find(dialog, each));
    expect(ui.rect(yes).left).toBeLessThan(ui.rect(no).left);
  }
});

it('shows servers and channels as players know them, and highlights the quietest', async () => {
  // Only one leading digit is cut: `12ab` keeps its 2, and a name without a digit stays whole. The
  // tag has to appear as plain text.
  const servers = ['1Test001', '12ab', '!Old <b>'].map((name, id) => ({ id, name }));
  const window = ui.serverSelectDialog(servers);
  const log = record(window, 'channelRequest', 'done');
  await nextTurn();
  expect(texts(window, '.servers .listitem')).toEqual(['Test001', '2ab', '!Old <b>']);

  // 90 and 50 are the first values of their bands, 89 and 49 the last below them. The two equal
  // lowest loads test the tie, where the first wins: channel 4, as the log shows.
  const loads = [90, 89, 50, 49, -1, -1];
  const channels = loads.map((userPercent, id) => ({ id, userPercent, name: `C${id}`, lowAge: 0, highAge: 0 }));
  window.setChannels(0, channels);
  expect(texts(window, '.channels .listitem')).toEqual([
    'C0 (Full)',
    'C1 (Busy)',
    'C2 (Busy)',
    'C3 (Not Busy)',
    'C4 (Not Busy)',
    'C5 (Not Busy)',
  ]);
  find(window, '.ok').click();
  expect(log).toEqual(['channelRequest:0', 'done:0,4']);
  // A reply may arrive after the window has closed; it has to be ignored without throwing.
  window.setChannels(0, channels);
});

it('takes no channel that belongs to another server, and nothing from an empty list', async () => {
  const window = ui.serverSelectDialog(['One', 'Two'].map((name, i) => ({ id: i + 7, name })));
  const log = record(window, 'channelRequest', 'done');
  await nextTurn();
  // Selecting the second server asks for the channels of 8, but the reply that follows is for 7.
  // Its channel is listed, yet confirming must send server 8 with no channel.
  (window._element.querySelectorAll('.servers .listitem')[1] as HTMLElement).click();
  window.setChannels(7, [{ id: 1, userPercent: 0, name: 'Late', lowAge: 0, highAge: 0 }]);
  find(window, '.ok').click();
  expect(log).toEqual(['channelRequest:7', 'channelRequest:8', 'done:8,undefined']);

  // With no servers there is nothing to ask for at the start and nothing for the ok button to
  // confirm, so cancelling is the only event.
  const empty = ui.serverSelectDialog([]);
  const silence = record(empty, 'channelRequest', 'done', 'cancel');
  await nextTurn();
  find(empty, '.ok').click();
  find(empty, '.cancel').click();
  expect(silence).toEqual(['cancel:']);
});

it('lets a back press leave a dead end only, as its button does', () => {
  const status = ui.statusDialog('<b>Connecting</b>');
  // Without a button the back press is not taken, and the message shows its tags as text.
  expect([texts(status, '.label')[0], ui.handleBackPress()]).toEqual(['<b>Connecting</b>', false]);
  const log = record(status, 'close');
  // A second call replaces the first handler, so `replaced` must not reach the log.
  status.showClose(() => log.push('replaced'));
  status.showClose(() => log.push(`handler, ${ui._dialogs.length} windows`));
  // The first press closes the box, and the second finds no window to act on. The log proves the
  // order: the box is gone, then `close` is emitted, then the handler runs and counts 0 windows.
  expect([ui.handleBackPress(), ui.handleBackPress()]).toEqual([true, false]);
  expect(log).toEqual(['close:', 'handler, 0 windows']);
});

const torv = { name: 'Torv', gender: 0, level: 9, job: 999, remainTime: 0, parts: [], zoneNo: 0 };

// A job without a name reads as Visitor at level 9 but as its number at level 10. Any remaining
// time other than 0 replaces the job, even 59 seconds, which round down to 0h 0m. 90,061 seconds
// are 1501 whole minutes, so 25h 1m: hours do not roll over into days.
it.each([
  [{}, 'Job: Visitor'],
  [{ level: 10 }, 'Job: 999'],
  [{ level: 99, job: 0 }, 'Job: Visitor'],
  [{ job: 421 }, 'Job: Bourgeois'],
  [{ remainTime: 59 }, 'Deleting in 0h 0m'],
  [{ remainTime: 3599 }, 'Deleting in 0h 59m'],
  [{ remainTime: 90_061 }, 'Deleting in 25h 1m'],
])('a character with %o reads "%s"', (changes, job) => {
  const window = ui.characterSelectDialog([{ ...torv, ...changes } as never]);
  expect(texts(window, '.avatar-card .job')).toEqual([job]);
});

it('plays only a character that is there, and asks for the full screen before anything else', () => {
  const order: string[] = [];
  // `void` drops the new length that `push` returns, so the mock gives back nothing.
  vi.spyOn(ui, 'enterFullscreen').mockImplementation(() => void order.push('fullscreen'));
  const empty = ui.characterSelectDialog([]);
  empty._selectCharacter();
  expect([texts(empty, '.avatar-card .label'), empty.selectedIndex(), order]).toEqual([
    ['No Characters', '', 'Create one!'],
    -1,
    [],
  ]);

  const window = ui.characterSelectDialog([torv, { ...torv, name: 'Ann' }] as never);
  const log = record(window, 'selectionChanged');
  window.on('done', (name) => order.push(name));
  // -1 and 2 have no character and are ignored without an event. Selecting 1 twice emits twice, as
  // a repeat is not filtered out.
  for (const index of [-1, 2, 1, 1]) window.setSelected(index);
  find(window, '.start').click();
  expect([log, order]).toEqual([
    ['selectionChanged:1', 'selectionChanged:1'],
    ['fullscreen', 'Ann'],
  ]);
});

// Each row starts at its first choice and wraps at both ends: two steps through two genders lead
// back to Male, and one step back from the first face shows 29, the last. The label gives the
// position while the event carries the value, so face 21 is told as 162.
it.each([
  ['.gender .next', 2, 'Male', 'change_gender:0'],
  ['.face .previous', 1, '29', 'change_face:218'],
  ['.face .next', 19, '20', 'change_face:134'],
  ['.face .next', 20, '21', 'change_face:162'],
  ['.hair .previous', 1, '21', 'change_hair_style:100'],
  ['.hair .next', 21, '1', 'change_hair_style:0'],
])('the form for a character: %s, %i times, shows %s', (button, times, shown, told) => {
  const form = ui.characterCreateDialog();
  const log = record(form, 'change_gender', 'change_face', 'change_hair_style');
  for (let i = 0; i < times; i++) find(form, button).click();
  expect([texts(form, `${button.split(' ')[0]} .label`), log.at(-1)]).toEqual([[shown], told]);
});

// `A_b` breaks both rules and is told only of its length. `Ann4` has exactly the shortest length
// allowed, and its event lists name, gender, face, hair style and the fixed hair colour.
it.each([
  ['A_b', 'between 4 and 20'],
  ['Ann Vell', 'must only contain'],
  ['Anné', 'must only contain'],
  ['Ann4', 'create:Ann4,0,1,0,1'],
  ['A'.repeat(20), 'create:AAAA'],
])('the form for a character answers the name %s with "%s", and a back press cancels it', (name, answer) => {
  const form = ui.characterCreateDialog();
  const log = record(form, 'create', 'cancel');
  (find(form, '.name') as HTMLInputElement).value = name;
  find(form, '.create').click();
  const boxes = ui._dialogs.filter((dialog) => dialog !== form).flatMap((box) => texts(box, '.message'));
  // Comparing with a single entry shows that a name leads either to one message box or to one
  // event, never to both.
  expect([...boxes, ...log]).toEqual([expect.stringContaining(answer)]);
  // Dismissing the form has to take a complaint that is still open along with it, which is why no
  // window may remain.
  expect([form.dismiss(), log.at(-1), ui._dialogs]).toEqual([true, 'cancel:', []]);
});
