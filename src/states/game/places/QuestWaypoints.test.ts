/*
 * Runs QuestWaypoints against a scripted quest log with a controlled clock. A helper builds the
 * world with an altar and three triggers, and returns functions that let the player stand
 * somewhere for a time and let the server answer. The tests cover which trigger is sent, the
 * retries after a refusal, and when a finished step counts as open again.
 */
import { expect, test, vi } from 'vitest';
import { CHECK_OP, CONDITIONS } from '#src/constants/questCodes';
import {
  RESULT_QUEST_REPLY_TRIGGER_FAILED as NO,
  RESULT_QUEST_REPLY_TRIGGER_SUCCESS as YES,
} from '#src/constants/serverCodes';
import { trigger, withScripts } from '#src/events/testing/withScripts';
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import { EventEmitter } from '#src/util/EventEmitter';
import { StrToHashKey } from '#src/util/StrToHashKey';
import { QuestWaypoints } from './QuestWaypoints';

/**
 * The centre is cut to whole metres, which puts it at 0. With a radius of 10 the reach is 0.8 * 10
 * = 8 metres, so 8.5 is too far and 7.5 is close enough.
 */
const altar = { type: CONDITIONS.LOCATION, zoneNo: 1, x: 99, y: 0, radius: 10 };
const quest = (questID: number) => ({ type: CONDITIONS.SET_ACTIVE_QUEST, questID });
const veteran = { type: CONDITIONS.ABILITY, abils: [{ type: ABILTYPE.LEVEL, op: CHECK_OP.AT_LEAST, value: 180 }] };

/** Quest 1 has two alternatives at the altar, quest 2 one step. */
function atAltar(level: number, held = [1]) {
  vi.spyOn(console, 'log').mockReturnValue();
  const world = withScripts(
    [
      trigger('high', [quest(1), altar, veteran]),
      trigger('low', [quest(1), altar]),
      trigger('other', [quest(2), altar]),
    ],
    held,
  );
  world.player.level = level;
  const client = new EventEmitter();
  const waypoints = new QuestWaypoints();
  waypoints.start(client);
  return {
    ...world,
    restart() {
      waypoints.stop();
      waypoints.start(client);
    },
    answer: (name: string, result: number) => client.emit('quest_reply', { result, triggerHash: StrToHashKey(name) }),
    /** What is sent while the player stands there. */
    stand(ms: number, x = 0, zoneNo = 1) {
      // Emptied first, so that each call reports just what was sent during its own time.
      world.sent.length = 0;
      world.pass(ms, (now) => waypoints.update(zoneNo, { x, y: 0 }, now));
      return world.requests('questRequest').map((values) => values[3]);
    },
  };
}

// At level 190 both triggers of quest 1 would do, but the first in order goes out and the other
// waits. Different quests don't block each other, so quest 2 sends its own step in the same place.
test.each([
  [150, [1], ['low']],
  [190, [1], ['high']],
  [190, [2, 1], ['other', 'high']],
])('level %i with quests %j sends %j once, from well inside', (level, held, names) => {
  const { stand } = atAltar(level, held);
  expect([stand(1000, 8.5), stand(1000, 0, 2), stand(60_000, 7.5)]).toEqual([[], [], names]);
});

test('a refused step is tried five times, with pauses, and anew after another zone', () => {
  const { stand, answer, said } = atAltar(190);
  for (let tries = 0; tries < 5; tries++) {
    expect(stand(1000)).toEqual(['high']);
    answer('high', NO);
    // The pause after a refusal is 2000 ms: 1900 pass here in silence, and the retry falls into
    // the next second.
    expect(stand(1900)).toEqual([]);
  }
  expect([stand(10_000), said.length]).toEqual([[], 1]);
  // A scan in another zone starts a new visit, which clears the count of tries.
  stand(1000, 0, 2);
  expect(stand(1000)).toEqual(['high']);
});

test('a step is sent, and tried again, though the clock was set back', () => {
  const { stand, answer } = atAltar(190);
  for (let tries = 0; tries < 2; tries++) {
    expect(stand(1000)).toEqual(['high']);
    answer('high', NO);
    // The time for the retry now lies three hours ahead. A plain comparison with the clock would
    // hold the step back that long, yet it must go out within the next second.
    vi.setSystemTime(Date.now() - 3 * 3_600_000);
  }
  expect(stand(1000)).toEqual(['high']);
});

test('an accepted step is done for this visit, but not for who takes the quest again, nor for the next character', () => {
  const { stand, answer, restart, log } = atAltar(150);
  stand(1000);
  answer('low', YES);
  expect(stand(10_000)).toEqual([]);
  const held = log.quests!;
  log.setQuests([]);
  // A scan has to see the log without the quest; otherwise nothing would notice that it was gone,
  // and the step would stay done.
  stand(1000);
  log.setQuests(held);
  expect(stand(1000)).toEqual(['low']);
  answer('low', YES);
  expect(stand(10_000)).toEqual([]);
  restart();
  expect(stand(1000)).toEqual(['low']);
});
