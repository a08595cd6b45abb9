import { boxAt, boxesOf, currentScreen, EDGE, overlap } from '#src/gui/hud/layout/boxes';
import { BUFFS, CARD, CORNER, STRIP } from '#src/gui/hud/layout/landmarks';
import type { Box } from '#src/gui/placement';
import type { Size } from '#src/gui/screen';

const GAP = 6;
/** Below it, name, clock and chip no longer fit side by side. */
const BANNER_MIN_WIDTH = 110;
const DOCKED_MIN_WIDTH = 120;

const CLUSTER = '.dialog.combatbar :is(.button, .cb-look)';

/** Where the hunt's banner fits between the other windows; nowhere, when they leave no room. */
export function findLane(wanted: Size): Box | null {
  const { width, insets } = currentScreen();
  const upright = ui.isPortraitLayout();
  const top = ui.stackBelow(upright ? [BUFFS, CARD, STRIP] : [STRIP], insets.top + EDGE) + GAP;
  const card = upright ? undefined : boxesOf(CARD)[0];
  const left = card ? card.right + GAP : insets.left + EDGE;
  const corner = boxesOf(CORNER).filter((box) => !upright || (box.top < top + wanted.height && box.bottom > top));
  const room = Math.min(width - insets.right - EDGE, ...corner.map((box) => box.left - GAP)) - left;
  if (upright) return boxAt(left, top, { ...wanted, width: Math.max(DOCKED_MIN_WIDTH, room) });
  if (room < BANNER_MIN_WIDTH) return null;

  const own = Math.min(wanted.width, room);
  const box = boxAt(left + (room - own) / 2, top, { ...wanted, width: own });
  return ui.isMobileLayout() && boxesOf(CLUSTER).some((button) => overlap(box, button)) ? null : box;
}
