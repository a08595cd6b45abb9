/*
 * Has two players buy, sell, repair, store, trade and keep stalls through their pages, and
 * compares the outcome with the host's purses and bags. The helpers returned for each player do
 * the clicking and wait for results, so a test reads as a list of deeds. Bags, money and open
 * stalls carry over, so the tests need their order: the bound set given for the storage is tried
 * again in the trade, and one stall passes through two tests. After each test the windows are
 * closed and the playground's errors checked.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { openMarket } from '#host/servers/zone/families/trade/stalls/openMarket';
import { tellSlots } from '#host/servers/zone/rules/belongings';
import { MARKET } from '#sampleworld/tables/items/market';
import { residentsOf } from '#sampleworld/tables/zones/residents';
import { ITEMTYPE } from '#src/constants/items';
import { TRADE_ACTION_CANCEL, TRADE_ACTION_LOCK, TRADE_ACTION_REQUEST } from '#src/constants/serverCodes';
import { buyPrice, repairPrice, sellPrice } from '#src/gamedata/trade/shop/prices';
import { lookTowards, onScreen } from '../support/handsOn';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';
import { closeWindows, inSight, speakTo } from '../support/orders';

const [GROCER, SMITH, STOREKEEPER] = [1003, 1008, 1128];
const { USE, NATURAL, HELMET, WEAPON, QUEST, SET } = ITEMTYPE;
/**
 * Numbers count within an item type: driftwood and the straw hat are both 1, so a number is of use
 * only together with its type.
 */
const [EEL, DRIFTWOOD, STRAW_HAT, OARBLADE] = [3, 1, 1, 3];
const SQUARE = { x: 5200, y: 5200 };

let game: Playground;
let ann: Hands;
let bob: Hands;

type Hands = ReturnType<typeof handsOf>;

/** What a player does and sees at the counters. */
function handsOf(visitor: Visitor) {
  const { page, character } = visitor;
  // Several windows can be open at once. Of the visible buttons with exactly this caption the last
  // in the page is pressed, which for message boxes is the newest if they are added in turn.
  const press = (caption: string, within = '.message-box') =>
    page.locator(`${within} .button:visible`).getByText(caption, { exact: true }).last().click();
  return {
    ...visitor,
    bag: character.bag,
    press,
    card: (name: string) => page.locator('.item-card:visible', { hasText: name }),
    says: (selector: string, text: string) =>
      expect.poll(async () => (await page.locator(selector).allTextContents()).join('\n')).toContain(text),
    // Returns the poll itself, so the caller adds the matcher and awaits it.
    count: (selector: string) => expect.poll(() => page.locator(selector).count()),
    /** Answers a question for a number. */
    async enter(count: number, caption: string) {
      await page.locator('.message-input').last().fill(String(count));
      await press(caption);
    },
    /** Clicks the first cell of a grid that shows such an item. */
    async pick(grid: string, itemType: number, itemNo: number) {
      const cells = page.locator(`${grid} .slot`);
      // Runs over all cells in the page and gives the index of the first match, or -1 when there
      // is none. The wanted item is passed in because page code cannot see these variables.
      const find = () =>
        cells.evaluateAll(
          (all, kind) =>
            all.findIndex((cell) => {
              const item = ((cell as HTMLElement).__widget as InstanceType<typeof ui.IconSlot>).icon() as
                | typeof kind
                | null;
              return item?.itemType === kind.itemType && item.itemNo === kind.itemNo;
            }),
          { itemType, itemNo },
        );
      // The grid may not have caught up with the host yet, so a -1 is asked again.
      await expect.poll(find).toBeGreaterThanOrEqual(0);
      // The index is looked up once more for the click, as the cells may have shifted since the
      // poll.
      await cells.nth(await find()).click();
    },
    /** Waits until the server's purse holds so much, and the page's too. */
    async has(money: number) {
      // Reads both purses in one poll, so it passes when host and page agree on the amount, not
      // when one of them is ahead.
      const purses = async () => [character.bag.money, await page.evaluate(() => MC!.inventory.balance())];
      await expect.poll(purses).toEqual([money, money]);
    },
    // Adds up all stacks of the kind: two stacks of 4 and 3 make 7, while empty slots and other
    // items add 0.
    owns: (itemType: number, itemNo: number) =>
      character.bag.slots.reduce(
        (sum, item) => sum + (item?.itemType === itemType && item.itemNo === itemNo ? item.quantity : 0),
        0,
      ),
  };
}

beforeAll(async () => {
  game = await openPlayground();
  // Both log in at the same time. Promise.all keeps the order of the names, so Anna stays first
  // whoever is ready sooner.
  [ann, bob] = (await Promise.all(['Anna', 'Bobby'].map((name) => game.enter({ name })))).map(handsOf);
});
afterEach(async () => {
  // A window left open would cover the page or catch the clicks of the next test.
  for (const { page } of [ann, bob]) {
    await closeWindows(page);
  }
  expect(game.errors).toEqual([]);
});
afterAll(() => game.close());

const choose = (who: Hands, text: string) => who.page.locator('.listitem:visible', { hasText: text }).click();

/** Anna stands before a villager, and chooses from their menu. */
async function visit(npcNo: number, entry: string): Promise<void> {
  const { x, y } = residentsOf(1).find((each) => each.npcNo === npcNo)!;
  // She is moved only if she is more than 3 away. One step off on each axis puts her about 1.4
  // from the villager, well within that range.
  if (Math.hypot(x - ann.player.position.x, y - ann.player.position.y) > 3) await ann.send(x - 1, y - 1);
  await speakTo(ann.page, game.villager(npcNo));
  await choose(ann, entry);
}

/**
 * Five and four units make a walk of about 6.4, far enough for the counters to close by
 * themselves.
 */
const stepAway = (who: Hands) => who.page.evaluate(() => void GC.moveTo(MC!.position.x - 5, MC!.position.y - 4));

test('a talk opens the shop, which sells and buys to the last coin', async () => {
  // The tests keep their own running sum of what the purse should hold, and each deal is checked
  // against it.
  let money = ann.bag.money;
  await visit(GROCER, 'Talk');
  await choose(ann, 'Show me what you have.');
  await ann.page.locator('.npc-shop .textbox').fill('  SMOKED EEL ');
  await ann.count('.item-card:visible').toBe(1);

  // Too many: the order is cut to what the purse covers.
  const price = buyPrice(USE, EEL, 0)!;
  // With a purse of 100 and a price of 30, for example, 3 would be bought and 10 kept, however
  // many were asked for.
  const affordable = Math.floor(money / price);
  await ann.card('Smoked Eel').getByText('Buy').click();
  await ann.enter(5000, 'Buy');
  await ann.has((money -= affordable * price));
  await ann.says('.item-card.locked:visible', 'Not enough Ruridu');

  await ann.press('Sell', '.modes');
  await ann.card('Smoked Eel').locator('.icon').dblclick();
  // The number in the question is left as it stands, and the sum below expects all the eels to be
  // sold.
  await ann.press('Sell');
  await ann.has((money += affordable * sellPrice({ itemType: USE, itemNo: EEL }, 0)!));
  await ann.says('.wallet', money.toLocaleString('en'));
  // The search outlives the switch to selling. Its text is quoted without the spaces and capitals
  // that were typed.
  await ann.says('.no-results:visible', 'Nothing matches "smoked eel".');
  await ann.page.locator('.search-clear').click();

  // What no merchant takes stays, and so does what has taken the place of the item asked about.
  ann.give(QUEST, 1);
  // The letter is bound to no price: the yes that follows must leave it in the bag, which the last
  // check of this test confirms.
  await ann.card("Ondra's Letter").getByText('Sell').click();
  await ann.press('Yes');
  await ann.card('Straw Hat').getByText('Sell').click();
  const hat = ann.bag.slots.findIndex((item) => item?.itemType === HELMET);
  // The question about the hat is still open while the hat and a new blade change places on the
  // host. A yes that went by the slot alone would now sell the blade.
  ann.bag.swap(hat, ann.give(WEAPON, OARBLADE));
  tellSlots(ann.player, ...ann.bag.slots.keys());
  // The page must know of the swap before the yes, or the test would not reach the case it is
  // meant for.
  await ann.page.waitForFunction(([slot, type]) => MC!.inventory.findBySlot(slot)?.itemType === type, [hat, WEAPON]);
  await ann.press('Yes');
  await ann.says('.chatbox', 'That item is no longer there.');
  await ann.card('Driftwood').filter({ hasText: 'Material' }).getByText('Sell').click();
  await ann.enter(1, 'Sell');
  // Only the driftwood adds to the purse; a sale of the letter or the blade would show up here as
  // too much.
  await ann.has(money + sellPrice({ itemType: NATURAL, itemNo: DRIFTWOOD }, 0)!);
  expect([ann.owns(QUEST, 1), ann.owns(WEAPON, OARBLADE)]).toEqual([1, 1]);

  await stepAway(ann);
  await ann.count('.npc-shop').toBe(0);
});

test('the smith mends all for the bill that he has shown', async () => {
  const slots = [ann.give(WEAPON, 11), ann.give(HELMET, 4)];
  // Puts a worn copy into each slot, and the page learns of it when the slots are told below.
  for (const slot of slots) ann.bag.slots[slot] = { ...ann.bag.at(slot)!, lifespan: 24 };
  tellSlots(ann.player, ...slots);
  // The bill is worked out before the visit with the shared price function, and the question in
  // the shop must name this very sum.
  const bill = repairPrice(WEAPON, 11, 24)! + repairPrice(HELMET, 4, 24)!;
  const money = ann.bag.money;
  await visit(SMITH, 'Shop');
  await ann.press('Repair', '.modes');
  await ann.count('.condition.critical').toBe(2);
  await ann.page.getByText('Repair All', { exact: true }).click();
  await ann.says('.message-box', `Repair all 2 items to 99% for ${bill}z?`);
  await ann.press('Yes');
  await ann.has(money - bill);
  await ann.says('.npc-shop', 'Nothing needs repairing.');
});

test('the storage keeps, sorts, finds and gives back; a talk that is walked away from opens nothing', async () => {
  // Taken before anything is stored, so that the end can show that all of it came back.
  const [money, wood] = [ann.bag.money, ann.owns(NATURAL, DRIFTWOOD)];
  ann.give(SET, 1);
  await visit(STOREKEEPER, 'Talk');
  await choose(ann, 'The quiet one.');
  await ann.pick('.carried', SET, 1);
  await ann.says('.chatbox', 'That item is bound to this character and cannot be stored.');
  // The second lot joins the first: 4 and 3 become one stack of 7, so the count stays at 1 of 200.
  for (const count of [4, 3]) {
    await ann.pick('.carried', NATURAL, DRIFTWOOD);
    await ann.enter(count, 'Store');
    await ann.says('.storage .count', 'Stored: 1 / 200 (199 left)');
  }
  await ann.pick('.carried', HELMET, STRAW_HAT);
  await ann.press('Yes');
  await ann.press('Store Ruridu', '.storage');
  await ann.enter(1200, 'Ok');
  await ann.has(money - 1200);
  await ann.says('.storage .kept', '1,200');

  await ann.press('Withdraw', '.storage');
  // Sorting by type brings the hat to the front of the two stored items, which is what the click
  // on the first cell counts on.
  await ann.press('Type', '.storage');
  await ann.page.locator('.stored .slot').first().click();
  await expect.poll(() => ann.owns(HELMET, STRAW_HAT)).toBe(1);
  await ann.press('Gem', '.storage');
  await ann.says('.storage .empty-note', 'No items in this category.');
  await ann.press('All', '.storage');
  await ann.page.locator('.storage .textbox').fill('DRIFT');
  await ann.pick('.stored', NATURAL, DRIFTWOOD);
  // Asks for 50 of the 7 that are stored. The last check of the wood shows that just the 7 come
  // back.
  await ann.enter(50, 'Take');
  await ann.press('Take Ruridu', '.storage');
  // The amount offered is accepted unchanged, and it must be the whole 1,200 for the purse to be
  // full again.
  await ann.press('Ok');
  await ann.has(money);
  expect(ann.owns(NATURAL, DRIFTWOOD)).toBe(wood);

  await ann.press('X', '.storage');
  await visit(STOREKEEPER, 'Talk');
  await ann.count('.npc-chat').toBe(1);
  await stepAway(ann);
  await ann.count('.npc-chat').toBe(0);
  // Read once after the talk has closed: the talk opened the storage before, but must not do so
  // when its speaker has walked off.
  expect(await ann.page.locator('.dialog.storage').count()).toBe(0);
  // Brings her back to the square, near enough to Bobby for the trade that comes next.
  await ann.send(SQUARE.x + 2, SQUARE.y - 2);
});

async function beginTrade(): Promise<void> {
  // The request needs Bobby as an object on Anna's page, so he has to be in her sight first.
  await inSight(ann.page, bob.player);
  await ann.page.evaluate((idx) => MC!.trade.request(GZM.findByServerObjectIdx(idx)!), bob.player.objectIdx);
  await bob.press('Accept');
  await ann.says('.dialog.trade .titlebar', 'Trade with Bobby');
}

test('two players trade, whatever a third does', async () => {
  const [annHad, bobHad, wood] = [ann.bag.money, bob.bag.money, bob.owns(NATURAL, DRIFTWOOD)];
  // Carl is a guest without a page, which lets him send trade messages that no window would offer.
  const carl = await game.invite({ name: 'Carl' });
  await beginTrade();
  await ann.pick('.picker', SET, 1);
  await ann.says('.chatbox', 'That item cannot be traded.');
  await ann.pick('.picker', NATURAL, DRIFTWOOD);
  await ann.enter(5, 'Offer');
  await ann.press('Lock', '.trade');
  await bob.says('.theirs .state', 'Locked');
  await bob.count('.theirs .icon').toBe(1);

  // After her lock he may still change his side; she may not, even past the window.
  await ann.page.evaluate(() => netGame!.tradeAddItem(0, 0, 0));
  await bob.press('Offer Ruridu', '.trade');
  await bob.enter(1250, 'Ok');
  await ann.says('.theirs .money', 'Ruridu: 1,250');
  for (const action of [TRADE_ACTION_CANCEL, TRADE_ACTION_LOCK, TRADE_ACTION_REQUEST]) {
    // Each of these could harm a trade if it were taken for Bobby's: a cancel would end it, and a
    // lock would count as his.
    carl.client.tradeReply(action, ann.player.objectIdx);
  }
  // She accepts Carl's request, and the host refuses because she is trading already.
  await ann.press('Accept');
  await ann.says('.chatbox', 'You are already in a trade.');
  // She is still waiting for Bobby, so Carl's lock has not been taken for his.
  await ann.says('.guidance', 'Waiting for Bobby to lock...');

  await bob.press('Lock', '.trade');
  // Nothing changes hands until both have locked and both have said yes.
  for (const who of [ann, bob]) await who.press('Exchange', '.trade');
  await ann.has(annHad + 1250);
  await bob.has(bobHad - 1250);
  // Carl's messages were sent in the middle of the trade, and still exactly the five pieces and
  // the 1,250 have moved.
  expect(bob.owns(NATURAL, DRIFTWOOD)).toBe(wood + 5);
  for (const who of [ann, bob]) await who.count('.dialog.trade').toBe(0);
  carl.client.end();
});

test('a trade that is cancelled at any step, or loses its line before the last yes, moves nothing', async () => {
  // A deep copy, since the live bags go on changing and would otherwise be compared with
  // themselves.
  const belongings = () => structuredClone([ann, bob].map(({ bag }) => [bag.money, bag.slots]));
  const before = belongings();
  const steps = [
    () => ann.pick('.picker', HELMET, STRAW_HAT),
    () => ann.press('Lock', '.trade'),
    () => bob.press('Lock', '.trade'),
    () => ann.press('Exchange', '.trade'),
  ];
  // Five rounds. Rounds 1 to 4 take that many steps and then cancel, by Bobby in the odd rounds
  // and Anna in the even ones. The fifth takes all four steps, so that his yes alone is missing,
  // and drops his line instead.
  for (let taken = 1; taken <= steps.length + 1; taken++) {
    await beginTrade();
    for (const step of steps.slice(0, taken)) await step();
    if (taken > steps.length) bob.player.end();
    else await (taken % 2 ? bob : ann).press('Cancel', '.trade');
    for (const who of [ann, bob]) await who.count('.dialog.trade').toBe(0);
  }
  // Compares money and slots of both, so an item that came back to another slot would fail as
  // well.
  expect(belongings()).toEqual(before);
  await bob.page.close();
  // Bobby's line was cut in the last round. He logs in anew, and the whole set of helpers is
  // replaced because the old one is tied to the closed page.
  bob = handsOf(await game.enter({ name: 'Bobby' }));
});

/** Bobby clicks the stall that stands at a place. */
async function browse(at: { x: number; y: number }, title: string): Promise<void> {
  // Waits until the stall is drawn on Bobby's page, within half a unit of the place, before
  // anything is clicked.
  await bob.page.waitForFunction(
    ({ x, y }) =>
      GZM.objects!.objects.some(
        (each) => 'vending' in each && each.vending && Math.hypot(each.position.x - x, each.position.y - y) < 0.5,
      ),
    { x: at.x, y: at.y },
  );
  await expect
    .poll(
      async () => {
        // The view is turned and the point on the screen worked out again at each try, as both
        // change while Bobby walks or the camera settles.
        await lookTowards(bob.page, at);
        const { x, y } = await onScreen(bob.page, at, 1);
        // Clicks only while no shop is open, so that a later try does not hit the window that an
        // earlier one opened.
        if ((await bob.page.locator('.vend-shop').count()) === 0) await bob.page.mouse.click(x, y);
        return bob.page.locator('.vend-shop .titlebar').allTextContents();
      },
      { interval: 700 },
    )
    .toEqual([title]);
}

async function list(itemType: number, itemNo: number, count: number, price: number): Promise<void> {
  await ann.pick('.vend-setup .item-grid', itemType, itemNo);
  await ann.enter(count, 'Next');
  await ann.enter(price, 'Set');
}

async function askToClose(answer: string): Promise<void> {
  // The same key closes an open stall and begins a new one, so the page must first know that the
  // stall is open.
  await ann.page.waitForFunction(() => MC!.myShopOpen);
  await ann.page.keyboard.press('v');
  await ann.press(answer);
}

async function setUp(currency: string): Promise<void> {
  // The counterpart of the wait above: with the old stall still open, the key would ask about
  // closing it.
  await ann.page.waitForFunction(() => !MC!.myShopOpen);
  await ann.page.keyboard.press('v');
  await ann.press(currency);
}

test('a stall sells in either currency, and never at a price that was not shown', async () => {
  const [annHad, bobHad] = [ann.bag.money, bob.bag.money];
  await setUp('Ruze');
  await ann.page.locator('.shop-name').fill('<b>Wood</b>');
  await list(NATURAL, DRIFTWOOD, 10, 7);
  await ann.press('Open Shop', '.vend-setup');
  await browse(ann.player.position, 'Shop: <b>Wood</b>');
  // Leaves the question at 7 a piece open on purpose, while Anna closes the stall and opens it
  // again at another price.
  await bob.card('Driftwood').locator('.icon').dblclick();
  await bob.says('.message-box', '(7z each)');

  await askToClose('Close');
  await setUp('Ruze');
  await ann.says('.chatbox', 'Your last shop setup is filled in.');
  // A click on the chosen item takes it off the list that was filled in, so it can be listed again
  // at 400.
  await ann.pick('.chosen', NATURAL, DRIFTWOOD);
  await list(NATURAL, DRIFTWOOD, 10, 400);
  await ann.press('Open Shop', '.vend-setup');
  await ann.page.waitForFunction(() => MC!.myShopOpen);
  await bob.count('.vend-shop').toBe(0);
  // The shop window is gone, but the question is still there. His yes was for 7 a piece and must
  // not buy at 400.
  await bob.enter(2, 'Buy');
  await bob.says('.chatbox', 'That offer no longer stands.');
  await browse(ann.player.position, 'Shop: <b>Wood</b>');
  await bob.card('Driftwood').getByText('Buy').click();
  await bob.enter(2, 'Buy');
  // Two at 400 make 800. Together with the check of Anna's purse this shows that the refused order
  // cost nothing.
  await bob.has(bobHad - 800);
  await ann.has(annHad + 800);
  await ann.says('.chatbox', 'Bobby bought 2x Driftwood from your shop for 800z.');

  await askToClose('Close');
  await setUp('Diamond');
  await list(NATURAL, DRIFTWOOD, 10, 55);
  // From here the list is of what Anna wants to buy: three pieces of item 2 at 4 each, which Bobby
  // sells her in the next test.
  await ann.press('Buying', '.vend-setup');
  await list(NATURAL, 2, 3, 4);
  await ann.press('Open Diamond Shop', '.vend-setup');
  await bob.count('.vend-shop').toBe(0);
  await browse(ann.player.position, 'Diamond Shop: Shop');
  await bob.card('Driftwood').getByText('Buy').click();
  await bob.enter(2, 'Buy');
  // Two at 55 make 110. A tenth of that, 11, is kept as tax, and 99 reach the owner.
  await ann.says('.chatbox', 'for 110 ◆ (11 ◆ tax, you received 99 ◆).');
  await bob.says('.vend-shop .balance', `Your Diamonds: ${bob.player.account.vault.diamonds}`);
});

test('a stall goes on without its owner, who is told at the next login', async () => {
  // Taken before she goes offline, because the purchase is made while she is away.
  const { diamonds } = ann.player.account.vault;
  await askToClose('Go Offline');
  await ann.says('.message-box', 'You are offline and your shop is still open.');
  // The stall that stays is a new one to him.
  await bob.count('.vend-shop').toBe(0);
  await browse(ann.player.position, 'Diamond Shop: Shop');
  await bob.press('Sell', '.modes');
  await bob.card('Reed Fibre').getByText('Sell').click();
  // The number offered is kept, and the notice at her login tells that it was all three that she
  // wanted.
  await bob.press('Sell');
  // Three were wanted and three were sold, so the stall has no wish left.
  await bob.says('.vend-shop', 'This shop is not buying anything.');

  await ann.page.close();
  // Her new login needs new helpers, since the old ones belong to the page just closed.
  ann = handsOf(await game.enter({ name: 'Anna' }));
  await ann.says('.message-box', 'made 1 trade:Bobby sold you 3x Reed Fibre for 12 ◆');
  // Three at 4 make 12, which she pays without any tax on top.
  expect(ann.player.account.vault.diamonds).toBe(diamonds - 12);
  await bob.count('.vend-shop').toBe(0);
});

test("a pedlar's stall is walked to, and bought from", async () => {
  const money = bob.bag.money;
  // The pedlars are set up only now, so their stalls cannot get in the way of the clicks in the
  // earlier tests.
  openMarket(bob.player.zones);
  const [{ x, y, name }] = MARKET;
  await browse({ x, y }, `Shop: ${name}`);
  await bob.card('Red Kerchief').getByText('Buy').click();
  // A single piece is asked about with a yes or no, so no number is entered here.
  await bob.press('Yes');
  await bob.has(money - 45);
});
