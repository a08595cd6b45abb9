import type { Locator } from 'playwright';
import { middleOf, type Spot } from './handsOn';

/** With the browser's own mouse. The target may be covered until the icon is lifted. */
export async function dragByMouse(icon: Locator, target: Locator | Spot): Promise<void> {
  const { mouse } = icon.page();
  const [from, to] = [await middleOf(icon), await middleOf(target)];
  await mouse.move(from.x, from.y);
  await mouse.down();
  await mouse.move(to.x, to.y, { steps: 3 });
  await mouse.up();
}

/** The same with a finger. */
export async function dragByFinger(icon: Locator, target: Locator | Spot): Promise<void> {
  const [from, to] = [await middleOf(icon), await middleOf(target)];
  await touch(
    icon,
    ['touchStart', from],
    ['touchMove', { x: from.x, y: from.y - 30 }],
    ['touchMove', to],
    ['touchEnd'],
  );
}

export async function doubleTap(target: Locator): Promise<void> {
  const point = await middleOf(target);
  await touch(target, ['touchStart', point], ['touchEnd'], ['touchStart', point], ['touchEnd']);
}

/** All go out at once: a wait between two would be a long press on a busy machine. */
async function touch(on: Locator, ...steps: ['touchStart' | 'touchMove' | 'touchEnd', Spot?][]): Promise<void> {
  const screen = await on.page().context().newCDPSession(on.page());
  await Promise.all(
    steps.map(([type, point]) => screen.send('Input.dispatchTouchEvent', { type, touchPoints: point ? [point] : [] })),
  );
  await screen.detach();
}
