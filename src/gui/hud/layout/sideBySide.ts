/** Where the bag opens, and the windows that are read beside it. Each moves a centred window, where there is room. */
import type { Dialog } from '../../widgets/Dialog';

/** How far right of the middle the bag begins: the player sees what the character puts on. */
const BESIDE_CHARACTER = 110;
/** Of the screen's width, what a window that leaves the middle keeps free at its side. */
const FREE_SHARE = 0.11;

const bagLeft = (): number => Math.round(ui.viewportWidth() / 2 + BESIDE_CHARACTER);

export function openRightOfCharacter(bag: Dialog): void {
  moveIfRoom(bag, bagLeft());
}

export function openLeftOfBag(window: Dialog): void {
  const left = bagLeft() - ui.HUD_STACK_GAP - window._element.offsetWidth;
  if (left < window._element.offsetLeft) moveIfRoom(window, left);
}

function moveIfRoom({ _element }: Dialog, left: number): void {
  const room = ui.viewportWidth();
  const free = Math.min(left, room - left - _element.offsetWidth);
  if (free >= room * FREE_SHARE) _element.style.left = `${left}px`;
}
