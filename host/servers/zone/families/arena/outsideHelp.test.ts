/*
 * Checks that a player in a duel or a tournament cannot be healed, blessed or warmed by somebody
 * outside it. Each way of helping is tried on a wounded fighter, and the outcome is compared with
 * that of the same wait without help.
 */
import { afterEach, expect, test } from 'vitest';
import { openVillage } from '#host/servers/testing/openVillage';
import { TICK_MS } from '#host/servers/zone/const';
import { putOutFlames } from '#host/servers/zone/rules/combat/flames';
import { joinParty } from '#host/servers/zone/rules/Party';
import { TOURNAMENT_MAP } from '#src/net/packets/game/arena/lastManStanding';

const { games, ann, bob } = await openVillage({ speed: 0 });
const { zones } = games.zone;
const [fighter, bystander] = [ann, bob].map(({ character }) => zones.playerOf(character)!);
afterEach(() => games.events.stopAll());

const [HEALING, BLESSING, CHORUS, HEARTH_FIRE] = [921, 986, 5557, 611];
// The slots follow the order of the list, and the calls in WAYS name a skill by its slot: 0 is the
// healing, 3 the fire.
for (const [slot, skillIdx] of [HEALING, BLESSING, CHORUS, HEARTH_FIRE].entries()) {
  bob.character.skills.updateSkill(slot, skillIdx);
}
joinParty(fighter, bystander);

const WAYS = {
  healing: () => bob.client.useSkillOnTarget(0, fighter.objectIdx),
  blessing: () => bob.client.useSkillOnTarget(1, fighter.objectIdx),
  'a blessing for the party': () => bob.client.useSkillOnSelf(2),
  'a fire': () => bob.client.useSkillOnSelf(3),
  'the fairy': () => ann.client.buffMe(),
};

/** What is left of a wound after a while, and what else has come. */
async function stateAfter(help = () => {}) {
  fighter.hp = 1;
  fighter.statuses.length = 0;
  putOutFlames(bystander);
  bystander.position.copy(fighter.position);
  bob.character.mp = 100;
  help();
  // Waits for a reply on both connections, so that the help sent just before has been received
  // before time moves on.
  for (const { client, ask } of [ann, bob]) await ask(() => client.storageOpen(), 'storage_list');
  // 300 ticks of 50 ms, enough for help that works over time to show.
  for (let ms = 0; ms < 15_000; ms += TICK_MS) zones.tick();
  return `${fighter.hp} ${fighter.statuses.length}`;
}

async function waysThatHelp() {
  const unaided = await stateAfter();
  const ways: string[] = [];
  // Compared with the unaided state and not with the starting values, so whatever changes without
  // help does not count.
  for (const [name, help] of Object.entries(WAYS)) if ((await stateAfter(help)) !== unaided) ways.push(name);
  return ways;
}

test.each([
  [
    'a duel',
    async () => {
      const { fromIdx } = await ann.ask(() => games.events.start('duel', { hold: true }), 'duel_invite');
      await ann.ask(() => ann.client.duelAccept(fromIdx), 'duel_state');
    },
  ],
  [
    'the tournament',
    async () => {
      await games.events.start('tournament', { players: 0, hold: true });
      await ann.ask(() => ann.client.lmsJoin(), 'teleport');
      // The bystander goes to the arena too, without entering the tournament; otherwise distance
      // alone could explain why nothing helps.
      zones.send(bystander, TOURNAMENT_MAP);
      for (const { client } of [ann, bob]) await new Promise((done) => client.joinZone(0, done));
    },
  ],
])('who is in %s gets no help from outside', async (_, enter) => {
  // All the ways must work first, or the empty list afterwards would prove nothing.
  expect(await waysThatHelp()).toEqual(Object.keys(WAYS));
  await enter();
  expect(await waysThatHelp()).toEqual([]);
});
