import { Drag } from '#src/gui/pointer/Drag';
import type { Dialog } from '#src/gui/widgets/Dialog';
import type { Button } from '#src/gui/widgets/inputs/Button';
import { createElement } from '#src/platform/dom';

/** One sword, and its mirror image. */
const SWORD =
  '<path d="M2.500 2.500l4 .8 10.700 11.400 1.900-1.900 1.300 1.300-2.300 2.300 3.700 3.700-1.700 1.700-3.700-3.700-2.300 2.300-1.300-1.300 1.900-1.900L3.300 6.500z"/>';

/** Drawings in a square of 24, or cells of the skills' sheets. */
const PICTURES = {
  attack: `<g transform="matrix(-1 0 0 1 24 0)">${SWORD}</g>${SWORD}`,
  auto: '<path d="M4.200 10A8 8 0 0 1 18.500 7.300M19 3v4.500h-4.500M19.800 14A8 8 0 0 1 5.500 16.700M5 21v-4.500h4.500"/>',
  target: '<circle cx="12" cy="12" r="7"/><path d="M12 2v5M12 17v5M2 12h5M17 12h5M12 11.700v.6"/>',
  sit: 678,
  pickup: 677,
} as const;

/** A round button of the cluster, with its picture. */
export function clusterButton(cluster: Dialog, name: keyof typeof PICTURES, pressed: () => void): Button {
  const button = ui.button(cluster, `.cb-${name}`)!.on('clicked', pressed);
  const picture = PICTURES[name];
  const face = createElement('span', 'face');
  if (typeof picture === 'number') face.append(iconManager._makeIcon('skill-iconsheet-', picture));
  else face.innerHTML = `<span class="glyph"><svg viewBox="0 0 24 24">${picture}</svg></span>`;
  button._element.prepend(face);
  ui.attachRipple([face]);

  // Browsers make no click of a tap while another finger is down, and the other thumb is on the stick.
  const tap = (touch: TouchEvent) =>
    new Drag(touch, {
      slop: face.getBoundingClientRect().width / 2,
      click(_, release) {
        if (release.cancelable) release.preventDefault();
        button.click();
      },
    });
  button._element.addEventListener('touchstart', tap, { passive: true });
  return button;
}
