import type { Locator, Page } from 'playwright';

export interface Spot {
  x: number;
  y: number;
}

/** Where a point of the world is on the screen, so many metres above what one stands on there. */
export function onScreen(page: Page, { x, y }: Spot, above = 0): Promise<Spot> {
  return page.evaluate(
    (spot) => {
      camera.updateMatrixWorld();
      const z = GZM.map!.findHighPoint(spot.x, spot.y, MC!.position.z + 3)! + spot.above;
      const point = camera.position.clone().set(spot.x, spot.y, z).project(camera);
      return { x: ((point.x + 1) / 2) * innerWidth, y: ((1 - point.y) / 2) * innerHeight };
    },
    { x, y, above },
  );
}

/** Turns the camera towards a place, as a player would before clicking there. */
export function lookTowards(page: Page, spot: Spot): Promise<void> {
  return page.evaluate(({ x, y }) => {
    const { rig } = StateManager.get('game');
    const forward = rig.forward()!;
    rig.controls!.rotateLeft(Math.atan2(forward.y, forward.x) - Math.atan2(y - MC!.position.y, x - MC!.position.x));
    rig.controls!.update();
  }, spot);
}

export async function clickGround(page: Page, spot: Spot): Promise<void> {
  await lookTowards(page, spot);
  const { x, y } = await onScreen(page, spot);
  await page.mouse.click(x, y);
}

export function whereIs(page: Page): Promise<Spot & { z: number }> {
  return page.evaluate(() => ({ x: MC!.position.x, y: MC!.position.y, z: MC!.position.z }));
}

/** Waits until the player has come to rest, and says where. */
export async function atRest(page: Page): Promise<Spot & { z: number }> {
  await page.waitForFunction(() => MC!.isIdle() && !MC!.nextCmd);
  return whereIs(page);
}

export const apart = (a: Spot, b: Spot): number => Math.hypot(a.x - b.x, a.y - b.y);

/** By way of the menu. */
export async function openTile(page: Page, action: string): Promise<void> {
  await page.locator('[data-action="menu"]').click();
  await page.locator(`.menu-panel [data-action="${action}"]`).click();
}

export async function middleOf(target: Locator | Spot): Promise<Spot> {
  if ('x' in target) return target;
  await target.waitFor();
  const { x, y, width, height } = (await target.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}
