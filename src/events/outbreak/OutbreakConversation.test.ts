/*
 * Plays the server's part in a conversation: `answer` feeds quest results to `SeasonEvent`, and
 * `words` flattens the current page into one string to compare. What the conversation sends is
 * collected in `sent` by a stubbed `netGame`. A new conversation begins before each test, so no
 * page or request carries over.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import '../../gamedata/seasons/SeasonEvent';
import { QUEST_RESULT } from '../../net/packets/game/seasons/season';
import { OutbreakConversation } from './OutbreakConversation';
import { OPT } from './outbreakPage';

const { STATE, ACCEPTED, PROGRESS, CLAIMED, NOT_RUNNING, TOO_FAR } = QUEST_RESULT;
const VODU = { position: { x: 0, y: 0 } };
let talk: OutbreakConversation;
let sent: number[];

const answer = (result: number, fields = {}) =>
  SeasonEvent.applyQuest({ id: 2, result, active: false, kills: 0, need: 10, reward: 1, running: true, ...fields });
const words = () => [...talk.page!.paragraphs, ...talk.page!.buttons.map(({ label }) => `[${label}]`)].join(' ');

// Fake timers and stubs must be in place before `begin`, so that the conversation's own timers and
// requests go through them.
beforeEach(() => {
  sent = [];
  vi.useFakeTimers();
  vi.stubGlobal('QuestGuide', { zoneName: () => 'Diduz' });
  vi.stubGlobal('ui', { zombieOutbreakDialog: () => ({}) });
  vi.stubGlobal('netGame', { seasonQuest: (_id: number, op: number) => sent.push(op) });
  talk = OutbreakConversation.begin(VODU);
});
afterEach(() => void vi.useRealTimers());

// The expected text is only a part of the page. With 12 kills of 10 needed, the report still says
// 10.
test.each([
  [STATE, {}, "[I'll put them down] [Not now]"],
  [STATE, { running: false }, 'quiet... for now'],
  [STATE, { active: true, need: 25 }, 'once all 25 are down'],
  [NOT_RUNNING, { active: true, running: false }, 'I have kept your count'],
  [STATE, { active: true, kills: 12 }, '[Report: 10 Zombies defeated]'],
  [CLAIMED, { reward: 3 }, 'Take these 3 Halloween Points'],
  [CLAIMED, { running: false }, '🎃 [Close]'],
  [TOO_FAR, {}, 'Stand with [Outbreak Investigator] Vodu'],
  [99, {}, 'nothing for you'],
])('the answer %i with %j reads "%s"', (result, fields, text) => {
  answer(result, fields);
  expect(words()).toContain(text);
});

// The second answer claims an inactive quest with no kills, yet the page for 9 of 10 stays. The
// PROGRESS answer with the tenth kill replaces it.
test('of what comes unasked, only a kill turns the page', () => {
  answer(STATE, { active: true, kills: 9 });
  answer(STATE);
  expect(words()).toContain('Back to the hunt');
  answer(PROGRESS, { active: true, kills: 10 });
  expect(words()).toContain("You're back!");
});

// The second pick adds nothing to `sent` while the page is busy. After 5000 ms the notice stands,
// and the late ACCEPTED neither replaces it nor ends the conversation; beginning another one does
// end it.
test('a request goes out once, and an answer that comes after the notice leaves it there', () => {
  answer(STATE);
  talk.pickOption(OPT.ACCEPT);
  talk.pickOption(OPT.ACCEPT);
  expect([sent, talk.page!.busy]).toEqual([[0, 1], true]);
  vi.advanceTimersByTime(5000);
  answer(ACCEPTED, { active: true });
  expect([words(), talk._ended]).toEqual(['Vodu has nothing for you right now. [Close]', false]);
  OutbreakConversation.begin(VODU);
  expect(talk._ended).toBe(true);
});
