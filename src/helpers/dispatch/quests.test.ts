/*
 * Calls `onReply` directly with a made-up world and checks the lines told and the log left behind.
 */
import { expect, test } from 'vitest';
import * as codes from '../../constants/serverCodes';
import { withScripts } from '../../events/testing/withScripts';
import { onReply } from './quests';
import type { Session } from './Session';

const FULL = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];

function hear(held: number[], reply: { result: number; autoTrigger?: boolean }) {
  const world = withScripts([], held);
  onReply({ questSlot: 2, triggerHash: 0, ...reply }, { player: world.player } as Session);
  return world;
}

// Ten quests fill the log and nine do not, which decides between the two wordings. A step that the
// client fired by itself is refused in silence.
test.each([
  [FULL, true, []],
  [FULL, false, ['Your quest log is full (10/10). Abandon a quest and try again.']],
  [FULL.slice(1), false, ['The server refused that quest step -- its requirements are not met.']],
])('a refusal with quests %j, of a step that the client fired: %s', (held, autoTrigger, lines) => {
  expect(hear(held, { result: codes.RESULT_QUEST_REPLY_TRIGGER_FAILED, autoTrigger }).said).toEqual(lines);
});

// Slot 2 holds quest 3. It goes, the later ones move up, and an empty quest with id 0 keeps the
// length at ten.
test('the log closes up behind an abandoned quest', () => {
  const { log } = hear(FULL, { result: codes.RESULT_QUEST_REPLY_DEL_SUCCESS });
  expect(log.quests!.map(({ id }) => id)).toEqual([1, 2, 4, 5, 6, 7, 8, 9, 10, 0]);
});
