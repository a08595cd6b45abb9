/*
 * Plays the wheel, the slot machine and the lottery in a browser, and compares what the page shows
 * with what the host sent and booked. A hook in the page wraps the notice call and reports, for
 * each prize line, which pictures stood in place at that moment; the reports gather in an array of
 * the test process, from which a test takes one per prize. One player goes through all tests in
 * order, and a window opened in one test may be used or closed by a later one.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { lotteryOf } from '#host/servers/zone/families/fair/Lottery';
import { luckySpinResult } from '#src/net/packets/game/fair/luckySpin';
import { slotMachineResult, slotMachineSpin } from '#src/net/packets/game/fair/slotMachine';
import { openTile } from '../support/handsOn';
import { Line } from '../support/Line';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';

let game: Playground;
let wire: Line;
let ann: Visitor;

beforeAll(async () => {
  game = await openPlayground();
  // No newcomer, whom other windows greet; and one whose free spin waits.
  game.host.games.accounts.all.find(({ name }) => name === 'staff')!.freeSpinAt = 0;
  // The page reaches the host through this line, so the last test can cut the connection while the
  // host keeps running.
  wire = await Line.to(game.host);
  ann = await game.enter({ name: 'Warden', url: wire.url });
  // The function has to be there before the hook first calls it. The hook itself sits in the
  // loaded page and would be lost with a reload.
  await ann.page.exposeFunction('noteTold', (each: Told) => told.push(each));
  await ann.page.evaluate(noteWhatStands);
}, 240_000);
// But for the browser's own complaints about a line that is cut.
afterEach(() => expect(game.errors.filter((error) => !/net::ERR_|WebSocket|socket\.io/.test(error))).toEqual([]));
afterAll(async () => {
  // Either may still be undefined if the setup failed halfway.
  await game?.close();
  wire?.close();
});

/** For each line about a prize, what the player had under the pointer or on the payline when it came. */
interface Told {
  line: string;
  /**
   * Slot numbers of the wheel come as strings, pictures of the reels as class names, from left to
   * right in page order.
   */
  stands: string[];
}

const told: Told[] = [];
declare function noteTold(told: Told): void;

/** Runs in the page. It goes by where things are on the screen. */
function noteWhatStands(): void {
  // The bounding box takes rotation into account, so a label on a turned wheel is found where it
  // is seen.
  const centre = (element: Element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    return { x: left + width / 2, y: top + height / 2 };
  };
  const nearest = (things: Element[], { x, y }: { x: number; y: number }) => {
    const distance = (thing: Element) => Math.hypot(centre(thing).x - x, centre(thing).y - y);
    return things.sort((a, b) => distance(a) - distance(b))[0];
  };
  const all = (selector: string, root: ParentNode = document) => [...root.querySelectorAll(selector)];
  // Keeps the real notice, bound to its owner, so that the line is still shown after the report.
  const notice = GCM.notice.bind(GCM);
  GCM.notice = (line) => {
    // A window that isn't open has no frame or face and adds nothing. With the wheel still open, a
    // wedge would join the three symbols and expectReelsToShow would fail on the length.
    const wedges = all('.lspin-frame').map((frame) => {
      // The pointer is taken to be at the middle of the frame's top edge.
      const pointer = { x: centre(frame).x, y: frame.getBoundingClientRect().top };
      return (nearest(all('.lspin-label'), pointer) as HTMLElement).dataset.slot!;
    });
    // The third class of a picture serves as its name, so the order of its classes matters here.
    const symbols = all('.slot-face').map((face) => nearest(all('.prize-picture', face), centre(face)).classList[2]);
    if (/^\[(Lucky Spin|Slot Machine)\]/.test(line)) noteTold({ line, stands: [...wedges, ...symbols] });
    return notice(line);
  };
}

async function nextTold(): Promise<Told> {
  // Waiting for exactly one report also catches a second prize that has already come in; pop then
  // empties the list for the next call.
  await expect.poll(() => told.length).toBe(1);
  return told.pop()!;
}

const close = (window: string) =>
  ann.page
    .locator(`.dialog.${window}`)
    .evaluate((root) => ui._dialogs.find(({ _element }) => _element === root)!.hide());
/**
 * Gives back an open poll, to which the caller adds the matcher and the await. No match reads as
 * an empty list.
 */
const shows = (selector: string) => expect.poll(() => ann.page.locator(selector).allTextContents());
/**
 * Reads the account anew on each call, whereas a number taken out of it before a move keeps its
 * old value.
 */
const vault = () => ann.player.account.vault;
/** Both clicks come before any answer can, however slow the machine is. */
const doubleClick = (selector: string) =>
  ann.page.locator(selector).evaluate((control: HTMLElement) => {
    control.click();
    control.click();
  });

function expectReelsToShow({ line, stands }: Told): void {
  // Three alike count as 10, otherwise each picture counts 2 per reel: a, b, a becomes "4x a, 2x
  // b", and a, a, a becomes "10x a". The set keeps the order of first appearance, and the line
  // must name the prizes in that order.
  const pieces = [...new Set(stands)].map((art) => {
    const count = stands.filter((each) => each === art).length;
    return `${count === 3 ? 10 : 2 * count}x ${art.replace('-', ' ')}`;
  });
  expect(stands).toHaveLength(3);
  expect(line.toLowerCase()).toContain(pieces.join(', '));
}

test('the wheel greets a player with a free spin, stops on what was won, and only then tells it', async () => {
  await shows('.lspin-status').toEqual(['You have a free spin waiting!']);
  const push = vi.spyOn(ann.player, 'push');
  await doubleClick('.lspin-spin');
  const { stands } = await nextTold();
  // Gathers the slot of each result sent since the spy was set. A second spin from the double
  // click would make this list longer than the one wedge on show.
  const slots = push.mock.calls.flatMap(([kind, answer]) =>
    Object.is(kind, luckySpinResult) ? String(Object(answer).slot) : [],
  );
  push.mockRestore();
  expect(stands).toEqual(slots);
  await shows('.lspin-status').toEqual([expect.stringMatching(/^Next free spin in 2[34]h/)]);
});

test('an extra spin is paid once, and nothing moves for a player who asks for that', async () => {
  await ann.page.emulateMedia({ reducedMotion: 'reduce' });
  const { diamonds } = vault();
  await doubleClick('.lspin-buy');
  const { stands } = await nextTold();
  expect(stands).toEqual([await ann.page.locator('.lspin-label.won').getAttribute('data-slot')]);
  // One spin costs 5 diamonds; if both clicks had counted, 10 would be missing.
  expect(vault().diamonds).toBe(diamonds - 5);
  // Looks for CSS animations below the stage as well, and leaves transitions out of the count.
  expect(
    await ann.page
      .locator('.lspin-stage')
      .evaluate(
        (stage) => stage.getAnimations({ subtree: true }).filter((each) => each instanceof CSSAnimation).length,
      ),
  ).toBe(0);
  await ann.page.emulateMedia({ reducedMotion: 'no-preference' });
  // The wheel must be gone before the reels are read, or its wedge would be reported along with
  // them.
  await close('luckyspin');
});

test('the reels stop on what was won, and a double pull is one', async () => {
  await openTile(ann.page, 'toggle-slot-machine');
  await ann.page.waitForSelector('.slotmachine.state-ready');
  const { rewardPoints } = vault();
  await doubleClick('.slot-lever-hit');
  expectReelsToShow(await nextTold());
  expect(vault().rewardPoints).toBe(rewardPoints - 10);
});

test('a pull whose answer was lost is made again for nothing', async () => {
  const { rewardPoints } = vault();
  // Bound before the spy takes its place; called through the player afterwards, it would run into
  // the mock again.
  const push = ann.player.push.bind(ann.player);
  // Swallows the result of the pull and lets all other packets through, so the host has booked a
  // pull of which the page hears nothing.
  const lossy = vi.spyOn(ann.player, 'push').mockImplementation((kind, record) => {
    if (!Object.is(kind, slotMachineResult)) push(kind, record);
  });
  await ann.page.click('.slot-spin-hit');
  await expect.poll(() => vault().rewardPoints).toBe(rewardPoints - 10);
  // The second pull needs its answer, so the real push comes back once the first has been paid
  // for.
  lossy.mockRestore();
  await ann.page.waitForSelector('.slotmachine.state-ready');
  await ann.page.click('.slot-spin-hit');
  expectReelsToShow(await nextTold());
  // Still 10 below the start: the repeated pull shows the prize without a second charge.
  expect(vault().rewardPoints).toBe(rewardPoints - 10);
  await close('slotmachine');
});

test('a ticket is bought once, and its hits stay on show in the next round', async () => {
  const lottery = lotteryOf(ann.player.zones);
  // A fresh round, which won't end by itself in the meantime.
  lottery.draw();
  const { bag } = ann.character;
  const { money } = bag;
  await openTile(ann.page, 'toggle-lotto');
  // The numbers are clicked out of order on purpose for the check below, which expects them
  // sorted.
  for (const number of [30, 3, 11, 17, 22, 28]) await ann.page.click(`.lotto-num:nth-child(${number})`);
  await doubleClick('.lotto-buy');
  await shows('.lotto-ball.mine').toEqual(['3', '11', '17', '22', '28', '30']);
  expect(bag.money).toBe(money - 100);

  // Of the ticket 3, 11, 17, 22, 28, 30 this draw hits 3, 11 and 17. The picker that returns
  // afterwards belongs to the next round, with the hits still on show.
  lottery.draw([1, 2, 3, 11, 17, 29]);
  await shows('.lotto-ball.hit').toEqual(['3', '11', '17']);
  await ann.page.waitForSelector('.lotto-picker');
  await shows('.lotto-banner.win').toEqual(['You matched 3 and won 505 zivev!']);
  // 100 for a single ticket and 505 won make 405 more than before; a ticket bought twice would
  // leave 305.
  expect(bag.money).toBe(money - 100 + 505);
});

test('a line that is cut in the middle of a pull costs one pull, and its prize is shown', async () => {
  await close('lotto');
  await openTile(ann.page, 'toggle-slot-machine');
  await ann.page.waitForSelector('.slotmachine.state-ready');
  const { rewardPoints } = vault();
  const { faults } = game.host.games.zone;
  // The fault removes itself first, so a repeated spin is handled as usual. The line is cut before
  // the answer, so the result can't reach the page until the connection is back.
  faults.set(slotMachineSpin.cmd, (_peer, answer) => {
    faults.delete(slotMachineSpin.cmd);
    wire.cut();
    answer();
  });
  await ann.page.click('.slot-spin-hit');
  await ann.page.locator('#connOverlay').waitFor();
  wire.restore();
  expectReelsToShow(await nextTold());
  expect(vault().rewardPoints).toBe(rewardPoints - 10);
});
