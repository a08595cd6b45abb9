/** The top-right corner and what gives way to it: measures, has `decide` say where things go, and puts them there. */
import type { MenuDialog } from '../../dialogs/hud/menu/MenuDialog';
import type { Box } from '../../placement';
import type { Dialog } from '../../widgets/Dialog';
import type { HudFields } from '../types';
import { boxAt, boxesOf, currentScreen, GAP, type Screen, setLength, shown } from './boxes';
import { dockedWarningPlace, edgePlace, meterPlace, railPlace, sideColumnPlace, topBandPlace } from './decide';
import { CLUSTER, CLUSTER_BUTTONS } from './landmarks';

/** Smaller, its figures can't be read. */
const LEAST_METER_SCALE = 0.7;
const METER = { width: 80, height: 48 };
/** The ring of a packaged app's data download, and the developers' panel. */
const GUESTS = '.data-download-ring, .dialog.debug';

export function layOutTopRight(hud: HudFields, dialogs: readonly Dialog[]): void {
  const screen = currentScreen();
  if (hud.menu) placeMenu(screen, hud, hud.menu);
  if (hud.gearWarning) placeWarning(screen, hud, hud.gearWarning._element, dialogs);
  placeMeter(hud);
}

function placeMenu(screen: Screen, hud: HudFields, menu: MenuDialog): void {
  const { side, rail } = menu;
  const map = shown(hud.miniMap?._element);
  const standsApart = !ui.isMobileLayout();
  side.classList.toggle('beside-map', map !== undefined);
  const sideSize = shown(side);
  const beside = standsApart && map && sideSize ? sideColumnPlace(screen, map, sideSize) : undefined;
  side.style.top = pixels(beside?.top);
  side.style.right = pixels(beside && Math.round(screen.width - beside.right));

  const rows = [shown(rail), standsApart ? undefined : sideSize].filter((box) => box !== undefined);
  const span = (from: keyof Box, to: keyof Box) =>
    Math.max(0, Math.max(...rows.map((box) => box[to])) - Math.min(...rows.map((box) => box[from])));
  const { top, shift } = railPlace(screen, {
    rail: { width: span('left', 'right'), height: span('top', 'bottom') },
    map,
    side: standsApart ? (beside ?? shown(side)) : undefined,
    cluster: clusterBoxes(),
  });
  menu._element.style.top = pixels(top);
  rail.style.marginRight = pixels(shift || undefined);
  // On a small phone held sideways the two share a row, and the rail's margin moves both.
  side.style.marginRight = standsApart || ui.isCompactLandscapeLayout() ? '' : rail.style.marginRight;
  menu.fitPanel();
}

/** It gives way to every control: folded to its first row, then moved to the top of the screen, then left out. */
function placeWarning(screen: Screen, hud: HudFields, warning: HTMLElement, dialogs: readonly Dialog[]): void {
  warning.classList.remove('compact', 'no-room');
  if (warning.classList.contains('empty')) return;
  const anchor = shown(hud.menu?.rail) ?? shown(hud.miniMap?._element);
  const cluster = shown(hud.combatBar?._element);
  const docked = () => dockedWarningPlace(screen, ui.rect(warning), anchor, cluster);
  let place = docked();
  if (!place) {
    warning.classList.add('compact');
    const taken = allShown(partsOf(hud, dialogs).filter((each) => each !== warning)).map((box) => ({
      ...box,
      right: box.right + GAP,
    }));
    place = docked() ?? topBandPlace(screen, ui.rect(warning), taken);
  }
  if (place) Object.assign(warning.style, { top: pixels(place.top), right: pixels(screen.width - place.right) });
  else warning.classList.add('no-room');
}

/** They give way to everything. */
export function placeGuests(hud: HudFields, dialogs: readonly Dialog[]): void {
  for (const guest of ui._element.querySelectorAll<HTMLElement>(GUESTS)) {
    const box = shown(guest);
    const place = box && edgePlace(currentScreen(), box, allShown(partsOf(hud, dialogs)));
    if (place) for (const side of ['left', 'top'] as const) setLength(guest, side, place[side]);
  }
}

/** The frame-rate meter lies outside the scaled HUD: its lengths are the screen's. */
function placeMeter(hud: HudFields): void {
  const meter = document.getElementById('fpsMeter');
  if (!meter?.checkVisibility()) return;
  const scale = Math.max(ui.scale(), LEAST_METER_SCALE);
  const size = {
    width: (meter.offsetWidth || METER.width) * scale,
    height: (meter.offsetHeight || METER.height) * scale,
  };
  const onGlass = (element?: Element | null) => {
    const box = shown(element) && element!.getBoundingClientRect();
    return box && new DOMRect(box.x, box.y - ui._top, box.width, box.height);
  };
  const near = {
    strip: onGlass(hud.currencyBar?._element),
    map: onGlass(hud.miniMap?._element),
    side: onGlass(hud.menu?.side),
    card: onGlass(hud.charStatus?._element),
    tracker: onGlass(hud.questTracker?._element),
    chat: onGlass(hud.chatBox?._element),
  };
  const windows = [hud.combatBar, hud.party, hud.gearWarning, hud.quickbar, hud.expBar, hud.bossHunt];
  const others = [hud.menu?.rail, ...windows.map((window) => window?._element)].map(onGlass);
  const taken = [...Object.values(near), ...others].filter((box) => box !== undefined);
  const screen = { ...ui.screenViewportSize(), insets: ui._screenSafeInsets() };
  const { left, top } = meterPlace(screen, size, scale, near, taken);
  meter.style.transform = scale === 1 ? '' : `scale(${scale})`;
  meter.style.left = pixels(Math.round(left));
  meter.style.top = pixels(Math.round(top + ui._top));
}

/** The menu's frame is as wide as a phone. */
function partsOf(hud: HudFields, dialogs: readonly Dialog[]): Element[] {
  return dialogs.flatMap((dialog) => (dialog === hud.menu ? hud.menu.blocks : [dialog._element]));
}

function allShown(elements: readonly Element[]): Box[] {
  return elements.map(shown).filter((box) => box !== undefined);
}

/** What the menu's rail must leave free of the combat cluster. */
function clusterBoxes(): Box[] {
  // Beside the map of an upright phone is the character's card.
  if (ui.isPortraitLayout()) return [];
  return ui.isPhoneSideways() ? boxesOf(CLUSTER_BUTTONS).map(discIn) : boxesOf(CLUSTER);
}

/** The square that a round button fills: its corners are free. */
function discIn({ left, top, width, height }: Box): Box {
  return boxAt(left + width * 0.15, top + height * 0.15, { width: width * 0.7, height: height * 0.7 });
}

/** Without a length the style sheet decides. */
function pixels(length: number | undefined): string {
  return length === undefined ? '' : `${length}px`;
}
