/*
 * Checks riding from both sides: Ann rides a horse and then drives a cart, with Bob first as
 * onlooker and then as passenger. Actions start in a page or directly on the host, and the wait
 * that follows asks both browsers how the rider is seated. The cart test needs Ann on foot, as the
 * horse test leaves her.
 */
import type { Page } from 'playwright';
import * as THREE from 'three';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { FIRST_CART_SLOT, makeItem } from '#host/servers/itemRows';
import { changeFuel, fuelOf } from '#host/servers/zone/rules/riding';
import { PLACES } from '#sampleworld/tables/zones/places';
import { ITEMTYPE } from '#src/constants/items';
import { onScreen } from '../support/handsOn';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';

const [AURELIA, HER_WHISTLE, LAMP_OIL] = [3826, 847, 7];
const UNDERCROFT = 2;

let game: Playground;
let ann: Visitor;
let bob: Visitor;

beforeAll(async () => {
  game = await openPlayground();
  ann = await game.enter({
    name: 'Ann',
    prepare(character) {
      character.level = 5;
      // The position in the list is the slot, so part 601 lands in the fifth cart slot.
      for (const [slot, itemNo] of [1, 2, 3, 0, 601].entries()) {
        character.bag.slots[FIRST_CART_SLOT + slot] = makeItem(ITEMTYPE.RIDE_PART, itemNo);
      }
    },
  });
  bob = await game.enter({ name: 'Bob' });
});

afterAll(async () => {
  await game.close();
  expect(game.errors).toEqual([]);
});

/**
 * The same line may stand in several places of the page; the first one found will do.
 */
const told = (page: Page, line: string) => page.getByText(line).first().waitFor({ state: 'attached' });

async function use(itemNo: number): Promise<void> {
  ann.give(ITEMTYPE.USE, itemNo);
  // Clears the wait between two uses, so that the host does not turn this one down for coming too
  // soon.
  ann.player.nextUseAt = 0;
  // The host gives the item, and the page hears of it later. Without this wait the search below
  // could find nothing to use. The type is a bare number because the function runs in the page,
  // where the imports do not exist.
  await ann.page.waitForFunction(
    (no) => MC!.inventory.inBag().some((item) => item.itemNo === no && item.itemType === 10),
    itemNo,
  );
  await ann.page.evaluate(
    (no) => MC!.inventory.useItem(MC!.inventory.inBag().find((item) => item.itemNo === no && item.itemType === 10)!),
    itemNo,
  );
}

/** Waits until both browsers show somebody so. */
async function bothSee({ player }: Visitor, seat: 'saddle' | 'wheel' | 'back seat' | 'ground'): Promise<void> {
  // Runs in the page, so all it needs is handed in as an argument. A character whose pawn or
  // skeleton is not there yet counts as not shown, and the wait goes on.
  const isShown = ({ objectIdx, seat }: { objectIdx: number; seat: string }) => {
    const found = GZM.findByServerObjectIdx(objectIdx);
    const pawn = found instanceof CharObject ? found.pawn : null;
    if (!pawn?.skel) return false;
    const { mount, cart, isSeated, sitsBehind, seatPose } = pawn.riding;
    // A loaded mount is not enough: the rider's root bone must also be above 1.3, or she would
    // still be standing inside the horse.
    if (seat === 'saddle') return mount.reference && pawn.skel.bones[0].position.z > 1.3;
    // On the ground nothing of the ride may be left, and the weapon hidden for it must be back.
    if (seat === 'ground') return !isSeated && !mount.body && !cart.body && !pawn._weaponHidden;
    return seatPose && (seat === 'wheel' ? cart.body : sitsBehind);
  };
  for (const { page } of [ann, bob]) await page.waitForFunction(isShown, { objectIdx: player.objectIdx, seat });
}

test('a whistle calls a horse, which is ridden into another land and back, and until a blow falls', async () => {
  const { page, player } = ann;
  await page.evaluate(() => void ui.mountDialog());
  await page.getByText('You have no mounts yet.').waitFor();
  await use(HER_WHISTLE);
  await page.locator('.mount-row', { hasText: 'Aurelia' }).click();
  await page.locator('.mount-row.riding').waitFor();
  await told(page, 'You climb onto your Aurelia.');
  await bothSee(ann, 'saddle');

  // Noted before the teleport, so that Ann can be sent back to where Bob sees her.
  const { x, y } = player.position;
  const { zoneNo } = player;
  await ann.send(PLACES[UNDERCROFT].start.x, PLACES[UNDERCROFT].start.y, UNDERCROFT);
  // Only her own page is asked here, because Bob has stayed in the other land.
  await page.waitForFunction(() => MC!.pawn?.riding.mount.reference);
  await ann.send(x, y, zoneNo);
  await bothSee(ann, 'saddle');
  expect(player.mountNpcId).toBe(AURELIA);
  await page.waitForFunction((speed) => MC!.moveSpeed === speed, player.pace);

  // Deals the blow on the host, with any creature of the zone as its source, so no fight has to be
  // staged.
  player.flinch(player.zones.creatures[0]);
  await told(page, 'You dismount.');
  await bothSee(ann, 'ground');
});

test('a cart takes a passenger, runs dry, and is filled again', async () => {
  const { page, player } = ann;
  await page.evaluate(() => netGame!.toggleMount());
  await bothSee(ann, 'wheel');
  await page.evaluate((idx) => GC.offerRide(GZM.findByServerObjectIdx(idx) ?? null), bob.player.objectIdx);
  await bob.page.locator('.button', { hasText: 'Accept' }).click();
  await told(bob.page, 'You climb onto their cart.');
  await bothSee(bob, 'back seat');
  // A point 1.1 above Ann's feet, where Bob's double click meets her body and opens the menu.
  const chest = await onScreen(bob.page, player.position, 1.1);
  await bob.page.mouse.dblclick(chest.x, chest.y);
  await bob.page.locator('.npc-menu .listitem', { hasText: 'Get Off' }).waitFor();

  // Brings the fuel to exactly 1, whatever it was: at 40 the change is -39.
  changeFuel(player, 1 - fuelOf(player));
  await told(page, 'Your cart is low on fuel (1%).');
  const home = player.position.clone();
  await expect
    .poll(() => {
      // Keeps the cart moving until the tank is empty. A new goal is set when there is none, and
      // it lies on the other side of home: from x = 100 she drives to 102, then back to 98, and so
      // stays near the start.
      player.goal ??= new THREE.Vector2(home.x + (player.position.x > home.x ? -2 : 2), home.y);
      return fuelOf(player);
    })
    .toBe(0);
  await told(page, 'Your cart is out of fuel');
  await use(LAMP_OIL);
  await page.waitForFunction(() => MC!.inventory.getCartFuel()! > 10);

  // The driver's getting off ends the ride for both, though Bob never used his own menu entry.
  await page.evaluate(() => netGame!.toggleMount());
  await told(bob.page, "You got off Ann's cart.");
  await bothSee(ann, 'ground');
  await bothSee(bob, 'ground');
});
