/*
 * Takes one pet through its life beside its owner Ann: it is bought, dressed, made to dance, sent
 * for loot and taken for a ride. The tests need their order, since the pet and its clothes carry
 * over from one to the next. Most looks are checked on Ann's page and on Bob's, so a change that
 * reaches the owner alone fails; money is also checked on the host.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { FIRST_CART_SLOT, makeItem } from '#host/servers/itemRows';
import { layDown } from '#host/servers/zone/rules/combat/loot';
import { residentsOf } from '#sampleworld/tables/zones/residents';
import { ITEMTYPE } from '#src/constants/items';
import { PET_SHOP_NPC } from '#src/constants/npcTypes';
import { makeMoney } from '#src/net/packets/values/foundItem';
import type { MobObject } from '#src/objects/MobObject';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';

/**
 * The place is looked up in the table of residents, so the tests follow the trainer if that table
 * changes.
 */
const TRAINER = residentsOf(1).find(({ npcNo }) => npcNo === PET_SHOP_NPC)!;
const NEARBY = { x: TRAINER.x + 3, y: TRAINER.y - 3 };
const DRIFTWOOD = 1;

let game: Playground;
let ann: Visitor;
/** Only looks on. */
let bob: Visitor;

beforeAll(async () => {
  game = await openPlayground();
  ann = await game.enter({
    at: NEARBY,
    // Fills the first three cart slots with ride parts 1, 2 and 3, which the last test needs for
    // its drive.
    prepare({ bag }) {
      for (const slot of [0, 1, 2]) bag.slots[FIRST_CART_SLOT + slot] = makeItem(ITEMTYPE.RIDE_PART, slot + 1);
    },
  });
  ann.player.account.vault.diamonds = 100;
  bob = await game.enter({ name: 'Bob', at: NEARBY });
}, 240_000);
// Runs after each test, so an error is laid to the test in which it came up.
afterEach(() => expect(game.errors).toEqual([]));
afterAll(() => game?.close());

const says = (selector: string, text: string) =>
  expect.poll(async () => (await ann.page.locator(selector).allTextContents()).join('\n')).toContain(text);

/** The pet as a page shows it. */
const petIn = ({ page }: Visitor) =>
  page.evaluate(() => {
    // Takes the first pet on the page, whoever owns it, so these tests work with a single pet in
    // sight.
    const pet = (GZM.objects!.objects as MobObject[]).find(({ charIdx }) => Pet.isPetNpc(charIdx));
    const body = pet?.pawn?.rootObj.getObjectByProperty('type', 'SkinnedMesh');
    // The pawn can be there before its body is. Null matches no looks, so the poll goes on until
    // the model has loaded.
    if (!pet?.pawn || !body) return null;
    const { skel, motionCache, _perchHolding } = pet.pawn;
    return {
      name: pet.name,
      hats: skel!.dummies[0].children.length,
      texture: (body as unknown as { material: { map: { path: string } } }).material.map.path,
      hasDanced: [...motionCache.keys()].some((key) => /dance01/.test(String(key))),
      isSeated: _perchHolding,
      isAtHeel: pet.position.distanceTo(GZM.findByServerObjectIdx(pet.summonOwnerIdx)!.position) < 4,
    };
  });

async function bothSee(looks: object): Promise<void> {
  for (const visitor of [ann, bob]) await expect.poll(() => petIn(visitor)).toMatchObject(looks);
}

test('buys a kitten and its clothes from the trainer', async () => {
  const { page } = ann;
  await page.evaluate((npcNo) => {
    const trainer = (GZM.objects!.objects as MobObject[]).find(({ charIdx }) => charIdx === npcNo);
    StateManager.get('game')._interactNpc(trainer!);
  }, PET_SHOP_NPC);
  await page.locator('.choice', { hasText: 'Blue' }).click();
  await page.locator('.petshop .buy').click();
  await says('.shop-note', 'You already have this one.');
  await bothSee({ name: 'Blue Divud' });

  await page.locator('.petshop .header').getByText('Costumes').click();
  // The amounts are what is left after each purchase in turn, so the order counts: from 85 the
  // suit takes 25 more and leaves 60.
  for (const [name, left] of Object.entries({ 'Mini Crown': 85, 'Butler Suit': 60 })) {
    await page.locator('.item-card', { hasText: name }).getByText('Buy').click();
    await says('.balances', `${left} DP`);
  }
  await page.evaluate(() => ui.petShopDialog().close());
});

test('dresses it, and lets it dance', async () => {
  const { page } = ann;
  await page.evaluate(() => {
    const { inventory } = MC!;
    // Relies on the bag listing the crown before the suit, the order in which they were bought.
    const [crown, suit] = inventory.inBag().filter(({ itemType, itemNo }) => PetItems.isWearItem(itemType, itemNo));
    // The two pieces go on by different ways, one by use from the bag and one through the pet's
    // window.
    inventory.useItem(crown);
    ui.petDialog().wearFromBag(suit);
  });
  await bothSee({ hats: 1, texture: expect.stringMatching(/butler/i) });

  await page.locator('[data-tab=dances]').click();
  await page.getByLabel('Dance 1', { exact: true }).click();
  // Asks for the dance in the motion cache and not for the movement itself, which could be over
  // before Bob's page is polled.
  await bothSee({ hasDanced: true });
  await page.evaluate(() => ui.petDialog().close());
});

test('it fetches loot, carries it through a teleport, and hands it over at a tap on its bubble', async () => {
  const { page, player, character } = ann;
  const money = character.bag.money;
  for (const found of [makeMoney(1234), makeItem(ITEMTYPE.NATURAL, DRIFTWOOD, 5)!]) {
    layDown(player.zones, player, found, character.id);
  }
  // Both finds must be with the pet before the teleport: 1234 in money, and the five pieces of
  // driftwood as one stack in its bag.
  await page.waitForFunction(() => Pet.heldRuze === 1234 && Pet.bagUsed() === 1);
  await ann.send(NEARBY.x + 4, NEARBY.y - 4);
  await bothSee({ hats: 1, isAtHeel: true });

  // So low a screen paints the HUD smaller, and the bubble must still stand over the pet.
  await page.setViewportSize({ width: 844, height: 390 });
  const bubble = page.locator('.pet-claim-bubble .bubble');
  const pixelsBeside = async () => {
    const box = await bubble.boundingBox();
    const x = await page.evaluate(() => {
      camera.updateMatrixWorld();
      // Projection gives x from -1 at the left edge to 1 at the right. On a page 844 wide, 0
      // becomes (0 + 1) / 2 * 844 = 422.
      return ((Pet.getObject()!.position.clone().project(camera).x + 1) / 2) * innerWidth;
    });
    // While there is no bubble the distance is infinite, so the poll goes on and does not fail on
    // a missing box.
    return box ? Math.abs(box.x + box.width / 2 - x) : Infinity;
  };
  await expect.poll(pixelsBeside).toBeLessThan(20);
  // Sends the event straight to the bubble, without Playwright's wait for an element to hold
  // still, as this one follows a moving pet.
  await bubble.dispatchEvent('click');
  await bubble.waitFor({ state: 'hidden' });
  expect(character.bag.money).toBe(money + 1234);
});

test('it rides on the shoulder of a driver, and hops down again', async () => {
  // The first toggle mounts and the second dismounts, so the pair leaves Ann on foot.
  for (const isSeated of [true, false]) {
    await ann.page.evaluate(() => netGame!.toggleMount());
    await bothSee({ isSeated });
  }
});
