/*
 * Puts a sign into an element, as plain text or, for the signs in the table, as an inline SVG
 * drawing. Either way the element's text content is the sign itself, which is how a repeated call
 * finds that nothing has to change.
 */
import './signs.css';

/** Signs that many devices lack a font for: a filled shape, and lines, in a square of 24. */
const DRAWN: Readonly<Record<string, readonly [shape: string, lines: string]>> = {
  '⏸': ['M6 4h4v16H6zM14 4h4v16h-4z', ''],
  '⛨': ['M12 2l8 3v6q0 7-8 11-8-4-8-11V5zM10.500 6v3.500H7v3h3.500V18h3v-5.500H17v-3h-3.500V6z', ''],
  '❕': ['M10 3h4l-.8 12h-2.400zM12 17a2 2 0 1 1 0 4a2 2 0 0 1 0-4z', ''],
  '🚶': [
    'M13 1.500a2.200 2.200 0 1 1 0 4.400a2.200 2.200 0 0 1 0-4.400z',
    'M12.500 8l-1 6.500M12 8.500l-3.500 3-.5 3.500M13 8.500l2.500 3.500 2.500 1M11.500 14.500L10.500 18 8 22M11.500 14.500l3 3 1 4.500',
  ],
  '🏃': [
    'M15.500 1.500a2.200 2.200 0 1 1 0 4.400a2.200 2.200 0 0 1 0-4.400z',
    'M13.500 8l-3 6M13.500 8L9 8.500 7 12M13.500 8l2.500 4h3.500M10.500 14L8 18l-5 .5M10.500 14l4.500 2-1 6',
  ],
  '🐎': [
    'M3 13q0-3 3-3h7l2.500-6.500L16.500 1l1.500 2.500 4.500 4.500-1.500 2-3-.5L17 16H5z',
    'M5 14l-1 4 .5 4M7.500 15.500v6.500M14.500 15.500V22M16 15l1.500 3-.5 4M4 11.500l-2.500 2v4',
  ],
  '🏇': [
    'M3 16q0-2.500 3-2.500h8L16.500 8l.5-2 1.500 2.200 4 3.800-1.500 1.700-2.700-.4L17 18H5zM12 .500a2 2 0 1 1 0 4a2 2 0 0 1 0-4z',
    'M5 16.500L3.500 19v3M8 17.500V22M14.500 17.500V22M16 17l2 2v3M4 14.500L1.500 16v3M10.500 6.500l-1 5.500 3 3M11 7.500l4 2.500',
  ],
  '🛺': [
    'M2 17V7q0-3 3-3h8q3 0 5 6l4 1.500V17zM10 6.500v4h5.500q-1.500-4-3-4zM6.500 15a3 3 0 1 1 0 6a3 3 0 0 1 0-6zM17.500 15a3 3 0 1 1 0 6a3 3 0 0 1 0-6z',
    '',
  ],
};

/** Shows a sign in the colour of the text around it. */
export function showSign(holder: Element, sign: string): void {
  // Also holds for a drawn sign, because the text of its `desc` counts as text content. Without
  // the `desc` each call would rebuild the SVG.
  if (holder.textContent === sign) return;
  // This is the final result for a sign without a drawing; for the others the markup below
  // replaces it.
  holder.textContent = sign;
  if (!(sign in DRAWN)) return;
  const [shape, lines] = DRAWN[sign];
  // Where a sign has no lines, the second path gets an empty `d` and paints nothing.
  holder.innerHTML = `<svg class="sign" viewBox="0 0 24 24"><desc>${sign}</desc><path d="${shape}"/><path class="lines" d="${lines}"/></svg>`;
}
