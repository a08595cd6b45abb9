/** What the player does, told to the page directly: for journeys that are not about the click which would do it. */
import type { Page } from 'playwright';

/** Anybody of the server's zone. */
interface Somebody {
  objectIdx: number;
}

/** Waits until the page has their figure. */
export async function inSight(page: Page, { objectIdx }: Somebody): Promise<void> {
  await page.waitForFunction((idx) => Boolean(GZM.findByServerObjectIdx(idx)?.pawn), objectIdx);
}

export function attack(page: Page, { objectIdx }: Somebody): Promise<void> {
  return page.evaluate((idx) => void GC.attackObj(GZM.findByServerObjectIdx(idx)!), objectIdx);
}

/** Opens the menu or the talk of a villager who stands near. */
export async function speakTo(page: Page, villager: Somebody): Promise<void> {
  await inSight(page, villager);
  await page.evaluate((idx) => {
    const npc = GZM.findByServerObjectIdx(idx);
    if (npc instanceof NpcObject) StateManager.get('game')._interactNpc(npc);
  }, villager.objectIdx);
}

/** One of the HUD's `ACTIONS`. */
export function runAction(page: Page, action: string): Promise<void> {
  return page.evaluate((name) => void StateManager.get('game').gameUI!.run(name), action);
}

export function closeWindows(page: Page): Promise<void> {
  return page.evaluate(() => {
    while (ui.handleBackPress());
  });
}
