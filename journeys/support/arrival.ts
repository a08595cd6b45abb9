import type { Frame, Page } from 'playwright';

const PATIENCE = { timeout: 90_000 };

/** Waits until the page's player stands in a zone, or in this one, and sees it. */
export async function arrival(page: Page | Frame, zoneNo?: number): Promise<void> {
  if (zoneNo !== undefined) await page.waitForFunction((wanted) => GZM.map?.mapIdx === wanted, zoneNo);
  await page.waitForFunction(
    () => netGame && MC && GZM.centerObj === MC && document.getElementById('loadScreen')!.hidden,
    undefined,
    PATIENCE,
  );
}

/** Sets a teleport going, and waits for its end. Even within a zone, it deals the player another index. */
export async function travel(page: Page, { objectIdx }: { objectIdx: number }, setOut: () => unknown): Promise<void> {
  await setOut();
  await page.waitForFunction((formerIdx) => MC!.serverObjectIdx !== formerIdx, objectIdx);
  await arrival(page);
}
