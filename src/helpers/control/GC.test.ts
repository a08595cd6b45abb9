/*
 * Runs the player's orders and the questions about targets against a small test land. `land.sent`
 * holds the requests to the server and `land.said` the lines in the chat, so a refusal is checked
 * from both sides. Event rules are switched on by spying on their global objects, one state at a
 * time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FLAG_ING } from '../../gamedata/combat/statusFlags';
import { ZONE_TABLE } from '../../loaders/columns';
import { StopCmd } from '../../objects/commands/StopCmd';
import type { ZoneObject } from '../../objects/ZoneObject';
import { type Meadow, meadow, stun } from '../../states/game/testing/meadow';

let land: Meadow;
beforeEach(() => {
  land = meadow();
});
// The spied objects are globals that outlive the land; a mock left behind would change the rules
// for the next test.
afterEach(() => vi.restoreAllMocks());

/**
 * Every zone number gets the same row. The state is text, as the rule parses it, and 2 is one of
 * the values that allow fighting.
 */
function makePvp(): void {
  const zones = { row: () => Object.assign([], { [ZONE_TABLE.PVP_STATE]: '2' }) };
  vi.spyOn(GDM, 'getIfLoaded').mockReturnValue(zones as never);
}

// The stun is given as 1000 and no end of it is ever reported. It still holds through the 4000
// that pass, with three notices in all, and is gone 50 later.
test('a stun holds the player, says so now and then, and lets go by itself if the server forgets it', () => {
  stun(land.player, 1000);
  land.pass(4000, () => expect(GC.moveTo(5, 0)).toBeInstanceOf(StopCmd));
  expect([land.sent, land.said]).toEqual([[], Array(3).fill('You are stunned.')]);
  land.pass(50);
  GC.moveTo(5, 0, 7);
  expect(land.sent).toEqual([['moveTo', 5, 0, 7]]);
});

// Walking and attacking are refused separately: an empty tank or a race about to start stops the
// feet but not the weapon, while a mount or the egg does the reverse. The dead are told nothing,
// hence the empty pattern.
test.each<[string, () => unknown, mayWalk: boolean, mayAttack: boolean, line: RegExp]>([
  ['dead', () => land.player._die(), false, false, /^$/],
  ['on a mount', () => Object.assign(land.player, { mountNpcId: 9 }), true, false, /^Dismount/],
  ['in a back seat', () => Object.assign(land.player, { backSeatOf: land.other(1) }), false, false, /in Ann's back/],
  [
    'out of fuel',
    () => vi.spyOn(Object.assign(land.player, { driving: true }).inventory, 'getCartFuel').mockReturnValue(0),
    false,
    true,
    /out of fuel/,
  ],
  ['before the race', () => vi.spyOn(RedLight, 'isRunner').mockReturnValue(true), false, true, /Hold your position/],
  ['behind an open stall', () => (land.player.myShopOpen = true), false, false, /shop is open/],
  ['with the egg', () => vi.spyOn(DragonEgg, 'isCarrier').mockReturnValue(true), true, false, /hands are full/],
  [
    'below the bracket of a boss',
    () => {
      // The refusal comes from this check and the numbers in the message from the bracket below;
      // without a bracket the attack would be refused silently.
      vi.spyOn(BossHunt, 'canAttackAtLevel').mockReturnValue(false);
      vi.spyOn(BossHunt, 'levelBracketFor').mockReturnValue({ min: 50, max: 60 });
    },
    true,
    false,
    /levels 50–60\. Your level is 1\./,
  ],
])('%s, what is refused is not sent, and a living player reads why', (_, arrange, mayWalk, mayAttack, line) => {
  arrange();
  const commands = [GC.moveToObj(land.monster(5)), GC.attackObj(land.monster(6))];
  expect(commands.map((command) => !(command instanceof StopCmd))).toEqual([mayWalk, mayAttack]);
  // The unary plus turns the expected answer into a count: one request for an allowed order, none
  // for a refused one.
  expect([land.requests('moveTo').length, land.requests('attackObj').length]).toEqual([+mayWalk, +mayAttack]);
  expect(land.said.join()).toMatch(line);
});

test('who sits stands up before the attack', () => {
  land.player.setSitting(true);
  land.pass(50);
  const { serverObjectIdx } = land.monster(2);
  GC.attackObj(GZM.findByServerObjectIdx(serverObjectIdx)!);
  // The request to stand must leave before the attack, and the player stands locally without
  // waiting for a reply.
  expect([land.sent, land.player.isSitting()]).toEqual([[['toggleSit'], ['attackObj', serverObjectIdx]], false]);
});

test('who may be attacked: in peace, on a map for fighting, and in a duel', () => {
  const { player, other, monster } = land;
  const clanMate = other(1, { name: 'Bo', clanId: 7 });
  const stranger = other(1);
  const [hidden, hiddenFriend] = [other(1), other(1, { name: 'Cy' })];
  for (const each of [hidden, hiddenFriend]) each.ingStatus!.setFlag(FLAG_ING.TRANSPARENT);
  // The lookup by index finds nobody, so Cy is a party member by name alone.
  Object.assign(player, {
    clan: { exists: true, id: 7 },
    party: { exists: true, members: [{ name: 'Cy' }], findMemberByIdx: () => null },
  });
  vi.spyOn(Pet, 'isPetNpc').mockImplementation((row) => row === 99);
  const summonOf = (owner: ZoneObject) => monster(1, { isSummon: true, summonOwnerIdx: owner.serverObjectIdx });
  const everybody = {
    player,
    clanMate,
    stranger,
    hidden,
    hiddenFriend,
    wolf: monster(1),
    villager: monster(1, { type: 'npc' }),
    pet: monster(1, { charIdx: 99 }),
    ownCrystal: monster(1, { clanWarOwner: 7 }),
    alliedSummon: summonOf(clanMate),
    strangeSummon: summonOf(stranger),
  };
  // Names come out in the order of `everybody`, so the expected lists must keep that order.
  const targets = () => Object.entries(everybody).flatMap(([name, each]) => (GC.canAttackObj(each) ? name : []));

  // Where crystals stand, nobody fights before the war.
  expect(targets()).toEqual([]);
  ClanWar.updateState({ active: true });

  // Players and summons need a map for fighting. The villager is no `mob`, the pet is exempt, and
  // the crystal belongs to the player's own clan 7.
  expect(targets()).toEqual(['wolf']);
  makePvp();
  expect(targets()).toEqual(['stranger', 'wolf', 'strangeSummon']);
  // Nor do runners and onlookers on the track of a race.
  const race = vi.spyOn(RedLight, 'isActive').mockReturnValue(true);
  Object.assign(land.map, { mapIdx: RedLight.ARENA_MAP });
  expect(targets()).toEqual(['wolf']);
  race.mockReturnValue(false);
  vi.spyOn(Duel, 'isFighting').mockReturnValue(true);
  // A duel sets party and map aside but not stealth: Cy can be attacked because party members see
  // each other, the other hidden opponent can't, and a stranger outside the duel is no target.
  for (const opponent of [hidden, hiddenFriend]) {
    vi.spyOn(Duel, 'opponentIdx', 'get').mockReturnValue(opponent.serverObjectIdx);
    expect([GC.canAttackObj(opponent), GC.canAttackObj(stranger)]).toEqual([opponent === hiddenFriend, false]);
  }
});

test('a ride is offered within five metres, and ended by either side', () => {
  const { player, other, sent, said } = land;
  expect(GC.rideOfferRefusal(other(1))).toMatch(/need to be driving/);
  player.driving = true;
  vi.spyOn(player, 'getCartParts').mockReturnValue([1, 1, 1, 1, 1]);
  vi.spyOn(CartData, 'isCarFrame').mockReturnValue(true);
  vi.spyOn(CartData, 'hasPassengerSeat').mockReturnValue(true);
  const near = other(5);
  // The limit is inclusive: 5.01 metres is refused and 5 accepted. With nobody riding there is
  // nothing to end.
  expect([GC.offerRide(null), GC.offerRide(other(5.01)), GC.offerRide(near), GC.endRide()]).toEqual([
    false,
    false,
    true,
    false,
  ]);
  expect(said.slice(1)).toEqual(['Ann is too far away -- get within 5 m.', 'Offered Ann a ride.']);
  player.backSeatOf = near;
  GC.endRide();
  const [own, hers] = [player.serverObjectIdx, near.serverObjectIdx];
  // In both requests the driver's index comes first: the player's own in the offer, Ann's once the
  // player sits behind her.
  expect(sent).toEqual([
    ['rideRequest', own, hers],
    ['rideReply', 4, hers, own],
  ]);
});
