import { boxesOf, currentScreen, setLength, shown } from '../../hud/layout/boxes';
import { BUFFS, CARD, CORNER, DOCKED_TRACKER, STRIP } from '../../hud/layout/landmarks';
import type { Dialog } from '../../widgets/Dialog';

/** Left and top of a banner on phones; elsewhere it is centred, at `top`. */
export interface Bands {
  landscape: readonly [left: number, top: number];
  portrait: readonly [left: number, top: number];
  top: number;
}

/** Under the currency strip, which has the top of the screen. */
export const STRIP_BANDS: Bands = { landscape: [8, 80], portrait: [4, 80], top: 52 };
/** The same place on a desktop, but further down on phones. */
export const LOW_BANDS: Bands = { landscape: [8, 174], portrait: [8, 212], top: 52 };
/** Of a `tall-banner`: upright it takes the place of the balances, so that it ends above the player's head. */
export const TALL_BANDS: Bands = { ...LOW_BANDS, portrait: STRIP_BANDS.portrait };

const GAP = 6;
/** Of its own width: a narrower one would be a column that nobody can read. */
const LEAST_PART = 0.6;
/** What may reach down into a phone's band. */
const ABOVE = [CARD, BUFFS, STRIP];
/** What may reach into the middle of a phone held sideways. */
const BESIDE = `${CARD}, ${DOCKED_TRACKER}, .dialog.party, .dialog.gear-warning, ${CORNER}`;
/** The training meter isn't among them, and so goes under them all. */
const BANNERS = '.boss-hunt, .event-window:not(.training-dummy)';

/** Puts an `event-window` into its band; of two that show at once, the later one goes under the earlier. */
export function placeBanner(window: Dialog, bands: Bands): void {
  const phone = ui.isCompactLandscapeLayout() ? bands.landscape : ui.isPortraitLayout() ? bands.portrait : null;
  const inset = ui.safeInsets().top;
  // Under a finger the currency strip is higher than the desktop's band allows for.
  let top = Math.max((phone?.[1] ?? bands.top) + inset, ui.stackBelow(phone ? ABOVE : [STRIP], 0) + GAP);
  for (const other of ui._element.querySelectorAll(BANNERS)) {
    if (other === window._element) break;
    const box = shown(other);
    if (box) top = Math.max(top, box.bottom + GAP);
  }
  // It is measured as wide as it would like to be.
  setLength(window._element, 'maxWidth');
  if (phone) window.alignLeftEdge(phone[0]);
  else if (ui.isPhoneSideways()) fitBetween(window, top);
  else window.centerX();
  window.alignTopEdge(Math.round(top - inset));
}

/** As near to the middle as its neighbours at that height let it, and no wider than there is room, if there is any. */
function fitBetween(window: Dialog, top: number): void {
  const banner = window._element;
  const { width, insets } = currentScreen();
  const middle = (insets.left + width - insets.right) / 2;
  const bottom = top + banner.offsetHeight;
  let [first, last] = [insets.left, width - insets.right];
  for (const box of boxesOf(BESIDE)) {
    if (box.bottom <= top || box.top >= bottom) continue;
    if (box.left + box.right < 2 * middle) first = Math.max(first, box.right + GAP);
    else last = Math.min(last, box.left - GAP);
  }
  if (last - first < banner.offsetWidth * LEAST_PART) {
    window.centerX();
    return;
  }
  if (banner.offsetWidth > last - first) setLength(banner, 'maxWidth', last - first);
  const own = banner.offsetWidth;
  setLength(banner, 'left', Math.max(first, Math.min(middle - own / 2, last - own)));
}
