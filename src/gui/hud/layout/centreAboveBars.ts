import './centreAboveBars.css';
import type { Dialog } from '../../widgets/Dialog';

/** What the quick bar takes of the bottom edge; on an upright phone, with the arc above it. */
const BAR_ROOM = 90;
const BAR_AND_ARC_ROOM = 340;

/** The `centerY` of a window from which icons are dragged to the bars: it covers as little of them as it can. */
export function centreAboveBars(window: Dialog): void {
  const { top, bottom } = ui.safeInsets();
  const room = ui.isPortraitLayout() ? BAR_AND_ARC_ROOM : BAR_ROOM;
  window._centreY = true;
  window._centerAxis('top', ui.viewportHeight(), window._element.offsetHeight, top, bottom + room);
}
