/*
 * Plays quests from the client's side and judges them by the server's replies, the quest log, the
 * purse and the union points. A trigger's name is the quest's key with a suffix, and fire() sends
 * it and returns whether the server took the step. The tests share one village and one character.
 * Before each test the log, the quest items and the quest variables are emptied, while level,
 * place and money carry over.
 */
import { beforeEach, expect, test } from 'vitest';
import { QUESTS } from '#sampleworld/stories/quests';
import { type Quest, WHO } from '#sampleworld/stories/types';
import { isGround } from '#sampleworld/tables/zones/places';
import * as codes from '#src/constants/serverCodes';
import { QuestData } from '#src/gamedata/quests/QuestData';
import { openVillage } from '../../testing/openVillage';
import { TICK_MS } from '../const';

const { games, ann } = await openVillage({ speed: 0 });
const { zones } = games.zone;
const { character, client } = ann;
const player = zones.playerOf(character)!;

/**
 * An empty slot has a falsy id and drops out, so this gives the ids of the quests held, in slot
 * order.
 */
const held = () => character.quests.quests.map(({ id }) => id).filter(Boolean);

/**
 * Writes the place straight into the server's character, with no walking, so the next request is
 * judged from there.
 */
function standAt(zoneNo: number, { x, y }: { x: number; y: number }) {
  character.zoneNo = zoneNo;
  character.position.set(x, y);
}

function visit(npcNo: number) {
  const { zoneNo, position } = [...zones.villagers.values()].find((each) => each.npcNo === npcNo)!;
  standAt(zoneNo, position);
}

/** The storage's answer shows that all before it has arrived. */
const settle = (first = () => {}) =>
  ann.ask(() => {
    first();
    client.storageOpen();
  }, 'storage_list');

/**
 * Takes the first quest_reply in ann.heard, so it relies on that list holding what came since the
 * latest question.
 */
async function fire(trigger: string): Promise<boolean> {
  await settle(() => client.questRequest(codes.TYPE_QUEST_REQ_DO_TRIGGER, 0, 0, trigger));
  const [, reply] = ann.heard.find(([event]) => event === 'quest_reply')!;
  return (reply as { result: number }).result === codes.RESULT_QUEST_REPLY_TRIGGER_SUCCESS;
}

function take({ giver, key }: Quest) {
  visit(giver);
  return fire(`${key}-take`);
}

async function beat(npcNo: number) {
  const creature = zones.creatures.find((each) => each.npcNo === npcNo)!;
  standAt(creature.zoneNo, creature.position);
  await settle(() => creature.fall(player));
  await settle();
}

/**
 * Does what the goal asks, short of delivering. A goal of kind 'bring' needs nothing here unless
 * it has a spot.
 */
async function reachGoal({ key, goal }: Quest) {
  if (goal.kind === 'beat') for (let left = goal.count; left > 0; left--) await beat(goal.npcNo);
  // A rest smaller than one tick still gets a whole one, so the full time has passed when the loop
  // ends.
  if (goal.kind === 'wait') for (let left = goal.minutes * 60_000; left > 0; left -= TICK_MS) zones.tick();
  if (goal.kind === 'ask') expect([await fire(`${key}-wake`), await fire(`${key}-please`)]).toEqual([true, true]);
  if (!('spot' in goal)) return;
  expect(isGround(goal.spot.zoneNo, goal.spot)).toBe(true);
  // One step beyond the radius must fail and the centre must pass; with x 100 and radius 10 the
  // first try is made at x 111.
  standAt(goal.spot.zoneNo, { x: goal.spot.x + goal.spot.radius + 1, y: goal.spot.y });
  expect(await fire(`${key}-reach`)).toBe(false);
  standAt(goal.spot.zoneNo, goal.spot);
  expect(await fire(`${key}-reach`)).toBe(true);
}

const quest = (key: string) => QUESTS.find((each) => each.key === key)!;

beforeEach(() => {
  // Mapping over the old slots keeps their number, so a full log stays as long as it was.
  Object.assign(character.quests, { items: [], quests: character.quests.quests.map(() => new QuestData.Quest()) });
  character.quests.vars.switches.fill(0);
  character.quests.vars.episode.fill(0);
});

test('an offer is refused from afar, out of turn, twice, and when the log is full', async () => {
  visit(WHO.MARIN);
  expect(await fire('letter-take')).toBe(false);
  expect(await take(quest('ropes'))).toBe(false);
  expect(await take(quest('undertow'))).toBe(false);
  expect([await take(quest('letter')), await take(quest('letter'))]).toEqual([true, false]);

  const errands = QUESTS.filter(({ part, level }) => part === undefined && !level);
  const taken = [];
  for (const errand of errands) taken.push(await take(errand));
  // The letter is still held, so nine errands bring the log to ten and the last two are refused.
  expect(taken).toEqual([...new Array(9).fill(true), false, false]);
});

test('a kill counts for every quest that wants it, and none can be made up', async () => {
  // With this at 0 the ropes are refused, as the test above shows.
  character.quests.vars.episode[0] = 1;
  await take(quest('ropes'));
  await take(quest('cabbages'));
  await beat(WHO.HOPPER);
  expect([await fire('fallen-1'), await fire('cabbages-count')]).toEqual([false, false]);
  // One hopper raised both counts to 1, and the two triggers sent by hand added nothing.
  expect(character.quests.quests.slice(0, 2).map(({ vars }) => vars[0])).toEqual([1, 1]);
});

test('a quest that is given up takes its items along, and the next one moves up', async () => {
  await take(quest('letter'));
  await take(quest('mill'));
  const state = await ann.ask(() => client.questRequest(codes.TYPE_QUEST_REQ_DEL, 0, 1), 'questitem_list');
  expect(ann.heard[0]).toMatchObject(['quest_reply', { result: codes.RESULT_QUEST_REPLY_DEL_SUCCESS }]);
  expect([state.items, held()]).toEqual([[], [quest('mill').id]]);
});

test('every quest can be played through, is paid once, and not before its goal is reached', async () => {
  character.level = 10;
  const paid = () => [character.bag.money, ann.account.vault.unionPoints];
  for (const each of QUESTS) {
    const { key, giver, taker = giver, goal, reward, returns = false } = each;
    const deliver = () => {
      visit(taker);
      return fire(`${key}-deliver`);
    };
    expect([key, await take(each)]).toEqual([key, true]);
    // A 'bring' quest is left out because going to the taker is all it asks, so an early delivery
    // would rightly succeed.
    if (goal.kind !== 'bring') expect([key, await deliver()]).toEqual([key, false]);
    await reachGoal(each);
    // Read after the goal is reached, so that whatever the fights brought in isn't taken for
    // reward.
    const [money, unionPoints] = paid();
    expect([key, await deliver(), await deliver()]).toEqual([key, true, false]);
    expect([key, paid(), held(), character.quests.items]).toEqual([
      key,
      [money + (reward.money ?? 0), unionPoints + (reward.unionPoints ?? 0)],
      [],
      [],
    ]);
    expect([key, await take(each)]).toEqual([key, returns]);
    // A quest that returns has just been taken again; left in its slot, it would spoil the next
    // round's check that nothing is held.
    character.quests.quests[0] = new QuestData.Quest();
  }
});
