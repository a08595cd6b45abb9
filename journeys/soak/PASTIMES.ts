/*
 * Holds what the browser's player does in a round, each entry with its own wait for the result.
 * `Evening` runs them in the order they stand here and matches troubles to them by position, so a
 * new or moved entry changes which meets which. They start from the green and must end there, with
 * the windows as they were, because the next one and the checks after the round count on it. Most
 * act through the page's own globals; the chat uses real keys and the trade real clicks.
 */
import { HerdCreature } from '#host/servers/zone/beings/HerdCreature';
import { PLACES } from '#sampleworld/tables/zones/places';
import { arrival } from '../support/arrival';
import { atRest } from '../support/handsOn';
import { HORSE, LANDS, TOKEN } from './Crowd';
import type { Evening } from './Evening';

/** Open ground in Willowmere, a little way from its gate. */
export const GREEN = { x: 5194, y: 5180 };
const HOPPER = 1;
const WINDOWS = [
  'character',
  'inventory',
  'quest-list',
  'skill-list',
  'clan',
  'party-finder',
  'rankings',
  'pet',
  'cart',
];

/**
 * `void` keeps the page from waiting for the move itself. Arrival is judged by the distance, less
 * than 1 from the goal, and then by the player coming to rest.
 */
async function walk({ hero: { page } }: Evening, to: { x: number; y: number }): Promise<void> {
  await page.evaluate(({ x, y }) => void GC.moveTo(x, y), to);
  await page.waitForFunction(({ x, y }) => Math.hypot(MC!.position.x - x, MC!.position.y - y) < 1, to);
  await atRest(page);
}

/** What the browser's player does in each round, from the green and back to it. Each waits for its outcome. */
export const PASTIMES: Record<string, (evening: Evening) => Promise<void>> = {
  async walk(evening) {
    // This calls the function above, not the entry: a method in an object literal doesn't bring
    // its own name into scope.
    await walk(evening, { x: GREEN.x + 6, y: GREEN.y - 3 });
    await walk(evening, GREEN);
  },

  async chat({ hero: { page }, round }) {
    const words = `Round ${round}, and all is well.`;
    // A handle keeps the object in the page, so the later wait sees the same `line` that the
    // listener changes; a plain result would be a copy. The listener is in place before the
    // typing, so a quick echo isn't missed.
    const heard = await page.evaluateHandle((text) => {
      const line = { came: false };
      const listener = ({ message }: { message: string }) => {
        // The crowd talks as well. The round's number in the text also tells this line from those
        // of earlier rounds.
        if (message !== text) return;
        line.came = true;
        // Taken off once it has served, or each round would leave one listener more.
        netGame!.removeEventListener('chat_say', listener);
      };
      netGame!.on('chat_say', listener);
      return line;
    }, words);
    await page.keyboard.press('Enter');
    await page.keyboard.type(words);
    await page.keyboard.press('Enter');
    await page.waitForFunction(({ came }) => came, heard);
    // Takes the focus out of the chat, so that later keys don't end up in it.
    await page.evaluate(() => (document.activeElement as HTMLElement).blur());
  },

  async fight(evening) {
    const { page, player } = evening.hero;
    const { zones } = player;
    // One creature, with no spread, 3 from the green, so the fight begins close by and in the same
    // place each round.
    const hopper = new HerdCreature(zones, LANDS[0], {
      npcNo: HOPPER,
      x: GREEN.x + 3,
      y: GREEN.y,
      radius: 0,
      count: 1,
    });
    // Known to the zone only while it lives, so that the herd doesn't grow with the evening.
    zones.creatures.push(hopper);
    hopper.live(0);
    const { objectIdx } = hopper;
    // An attack needs the creature to be known to the page. The handle is given back at once,
    // since it would keep the creature in the page's memory.
    await page.waitForFunction((idx) => GZM.findByServerObjectIdx(idx), objectIdx).then((found) => found.dispose());
    // Between the two calls the creature may already have gone, as the crowd fights from the same
    // list; the player then stands in for it. The wait below asks only that it falls, not by whose
    // hand.
    await page.evaluate((idx) => void GC.attackObj(GZM.findByServerObjectIdx(idx) ?? MC!), objectIdx);
    await evening.until('the hopper falls', () => hopper.hp <= 0);
    zones.creatures.splice(zones.creatures.indexOf(hopper), 1);
    await atRest(page);
    await walk(evening, GREEN);
  },

  async trade({ hero: { page }, partner }) {
    await page.evaluate((idx) => MC!.trade.request(GZM.findByServerObjectIdx(idx)!), partner.player.objectIdx);
    await page.locator('.dialog.trade').waitFor();
    await page.evaluate(({ itemType, itemNo }) => {
      const { inventory, trade } = MC!;
      const tokens = inventory.inBag().find((item) => item.itemType === itemType && item.itemNo === itemNo)!;
      // The offer is entered in the page's own trade and then sent to the server. The hero gives 2
      // tokens and the partner 1, so a hero with 200 ends with 199, and the sum stays the same.
      trade.setMyOffer(0, inventory.indexOf(tokens), { ...tokens, quantity: 2 });
      netGame!.tradeAddItem(0, inventory.indexOf(tokens), 2);
    }, TOKEN);
    await page.click('.dialog.trade .lock');
    // The selector matches only when the button is no longer disabled, so the click waits until
    // the exchange is possible.
    await page.click('.dialog.trade .exchange:not(.disabled)');
    await page.locator('.dialog.trade').waitFor({ state: 'detached' });
  },

  async ride(evening) {
    const { page, player } = evening.hero;
    // A mount doesn't come right after a fight.
    await evening.until('the horse comes', async () => {
      // Asks again on each look, every 250 ms, until the server has the player mounted, and not
      // after that.
      if (!player.mountNpcId) await page.evaluate((horse) => netGame!.mountRide(horse), HORSE);
      return player.mountNpcId === HORSE;
    });
    await page.waitForFunction(() => MC!.pawn!.riding.isSeated);
    await PASTIMES.walk(evening);
    await page.evaluate(() => netGame!.mountRide(0));
    await page.waitForFunction(() => !MC!.pawn!.riding.isSeated);
  },

  async windows({ hero: { page } }) {
    // The list runs twice: what the first pass opens the second closes, and the other way round.
    // The windows end as they began, which the round's check demands.
    for (const name of [...WINDOWS, ...WINDOWS]) {
      await page.evaluate((action) => StateManager.get('game').gameUI!.run(action), `toggle-${name}`);
    }
  },

  async travel(evening) {
    const { page, send } = evening.hero;
    const [gate] = PLACES[LANDS[0]].gates;
    await page.evaluate(({ x, y }) => void GC.moveTo(x, y), gate);
    // `gate.to` is where the gate leads, so being within 2 of it means the passage has happened
    // and not just the walk to the gate.
    await page.waitForFunction(({ x, y }) => Math.hypot(MC!.position.x - x, MC!.position.y - y) < 2, gate.to);
    await arrival(page);
    // The way back is not walked: the server sends the player to the green.
    await send(GREEN.x, GREEN.y, LANDS[0]);
  },
};
