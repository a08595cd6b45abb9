import { boxesOf, boxOf, currentScreen, type LengthName, setLength } from '#src/gui/hud/layout/boxes';
import {
  BANNER,
  BUFFS,
  CARD,
  CHAT,
  CLUSTER_BUTTONS,
  DOCKED_TRACKER,
  STRIP,
  TALL_BANNER,
  TRACKER,
} from '#src/gui/hud/layout/landmarks';
import { stickPlace } from '#src/gui/hud/layout/stickPlace';
import { foldedPlace, openPlace } from './partyPlaces';

/** Where the column begins while nothing stands in it. */
const FALLBACK_TOP = 102;

const STICK = '.dialog.joystick';
const READOUTS = [CARD, BUFFS, STRIP, '.dialog.boss-hunt'];
const CONTROLS = `${CHAT}, .dialog.quickbar, .dialog.exp-strip, ${CLUSTER_BUTTONS}, .event-window :is(.button, .pickable)`;

const LENGTHS = ['left', 'top', 'width', 'height', 'maxWidth', 'maxHeight'] as const;
type Place = Partial<Record<LengthName, number>>;

const find = (selector: string) => ui._element.querySelector(selector);

/** Measures the panel's neighbours and puts it in its place. */
export function dockParty(panel: HTMLElement, isFolded: boolean): void {
  // The open panel is measured, and must not have the button's size then.
  if (!isFolded && panel.style.width) panel.style.width = '';
  const place = isFolded ? whileFolded() : whileOpen(panel);
  for (const name of LENGTHS) setLength(panel, name, place[name]);
}

function whileOpen(panel: HTMLElement): Place {
  // Also while it is hidden: the stick finds its place by the open panel.
  const stick = ui.controlScheme() === 'joystick' && find(STICK);
  return openPlace({
    screen: currentScreen(),
    width: panel.offsetWidth,
    gutter: boxOf(`${TRACKER}.collapsed`) ? ui.PAIR_GUTTER() : 0,
    columnEnd: ui.stackBelow(ui.isPortraitLayout() ? [CARD, BANNER] : READOUTS, FALLBACK_TOP),
    cardEnd: ui.stackBelow([CARD], FALLBACK_TOP),
    controls: boxesOf(CONTROLS),
    stickFloor: stick ? stickPlace(stick).columnFloor : Infinity,
  });
}

function whileFolded(): Place {
  const size = ui.PAIR_BUTTON();
  const tracker = boxOf(DOCKED_TRACKER);
  const place = foldedPlace({
    screen: currentScreen(),
    size,
    tracker: tracker && { ...tracker, isOpen: !find(`${TRACKER}.collapsed`) },
    columnEnd: ui.stackBelow(
      [DOCKED_TRACKER, ...READOUTS, ...(ui.isPortraitLayout() ? [TALL_BANNER] : [])],
      FALLBACK_TOP,
    ),
    controls: boxesOf(`${STICK}, ${CHAT}`),
  });
  return { ...place, width: size, height: size };
}
