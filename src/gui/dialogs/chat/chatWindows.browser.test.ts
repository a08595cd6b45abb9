/*
 * Runs the chat box and the friends' chat windows in a real browser, since heights, scrolling and
 * window positions need true layout. Each test starts with both templates set and the HUD in the
 * page, and ends with its dialogs closed. Messages go in through `GCM`, as in the game, and the
 * tests read the result from the page.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setTemplate } from '../../testing/windowSystem';
import './ChatBox';
import '../company/FriendChatDialog';
import friendchat from '../company/friendchat.html?raw';
import chatbox from './chatbox.html?raw';

beforeEach(() => {
  for (const [name, html] of Object.entries({ chatbox, friendchat })) setTemplate(name, html);
  ui.applyLayoutClass();
  document.body.append(ui._element);
});
afterEach(() => {
  // A copy is walked, so that a dialog leaving the list as it closes can't make the loop skip the
  // next one.
  for (const dialog of ui._dialogs.slice()) dialog.close();
});

// The first row implies a starting height of 132, as 132 + 50 = 182. Dragging up by 600 would give
// 732 and is held at 460; dragging down by 100 would give 32 and is held at 40.
test.each([
  [50, 182],
  [600, 460],
  [-100, 40],
])('the grip dragged up by %i makes the log %i high, with its newest line in sight', (up, height) => {
  const { _element } = ui.chatBox();
  for (let i = 0; i < 50; i++) GCM.system('A line');
  const send = (type: string, clientY: number) =>
    _element.querySelector('.chat-grip')!.dispatchEvent(new MouseEvent(type, { clientY, buttons: 1, bubbles: true }));
  send('mousedown', 600);
  send('mousemove', 600 - up);
  send('mouseup', 600 - up);
  const log = _element.querySelector('.chat-log')!;
  // At the very bottom, what lies below `scrollTop` is just the visible height, so both numbers
  // must be equal. `scrollTop` may be a fraction, hence the rounding.
  expect([log.clientHeight, log.scrollHeight - Math.round(log.scrollTop)]).toEqual([height, height]);
});

test.each([
  [true, ['Not now.']],
  [false, []],
])("a folded chat box echoes the game's newest answer, on a phone (%s)", (isPhone, echoes) => {
  const box = ui.chatBox();
  box.toggleCollapse();
  const layout = vi.spyOn(ui, 'isMobileLayout').mockReturnValue(isPhone);
  const echoed = () => [...document.querySelectorAll<HTMLElement>('.chat-echo')].map(({ dataset }) => dataset.words);
  GCM.error('No.');
  GCM.system('Not now.');
  // On a phone the second answer has replaced the first by now, and Anna's words, being talk, must
  // not replace it in turn.
  GCM.addGameMessage(MSG_TYPE.SAY, 'Hello', 'Anna');
  layout.mockRestore();
  expect(echoed()).toEqual(echoes);
  box.toggleCollapse();
  expect(echoed()).toEqual([]);
});

test("only people talking mark a folded chat box, not the game's own lines", () => {
  const box = ui.chatBox();
  const isMarked = () => box._element.querySelector('.has-unread') !== null;
  box.toggleCollapse();
  GCM.quest('Done.');
  expect(isMarked()).toBe(false);
  GCM.addGameMessage(MSG_TYPE.SAY, 'Hello', 'Anna');
  expect(isMarked()).toBe(true);
  box.focusInput();
  expect(isMarked()).toBe(false);
});

test('a chat box begins with what was said before there was one', () => {
  vi.stubGlobal('netGame', {});
  GCM.addGameMessage(MSG_TYPE.WHISPER, 'Psst', 'Anna');
  GCM.system('Your bag is full.');
  const lines = () => [...ui.chatBox()._element.querySelectorAll('.chat-msg')].map(({ textContent }) => textContent);
  // The second box begins empty: the earlier lines are handed over once, to the first box.
  expect([lines(), lines()]).toEqual([['Anna: Psst', '[System] Your bag is full.'], []]);
  vi.unstubAllGlobals();
});

test("friends' windows open in a cascade, and stay there when they are shown again", async () => {
  // All share one name, so only the id can tell their windows apart.
  const friends = [1, 2, 3, 4, 5, 6, 7].map((id) => ({ id, name: 'Namesake', online: true }));
  for (const friend of friends) ui.friendChatDialog(friend)!.hide();
  await new Promise((done) => setTimeout(done));
  for (const friend of friends) ui.friendChatReceived(friend, 'Hello');
  const boxes = [...ui._friendChatDialogs.values()].map(({ _element }) => ui.rect(_element));
  const steps = boxes.map(({ left, top }) => [left - boxes[0].left, top - boxes[0].top]);
  // Six steps of 24 pixels, then the seventh window starts over at 0. The count of opened windows
  // lives as long as the module, so a friend's window opened by an earlier test would shift where
  // the wrap falls.
  expect(steps).toEqual([0, 24, 48, 72, 96, 120, 0].map((step) => [step, step]));
});
