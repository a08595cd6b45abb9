const VEND_BOARD_FONT = 'bold 14px Arial';
const VEND_BOARD_FONT_2 = 'bold 11px Arial';

/** A text's width in a font. */
type Measure = (text: string, font: string) => number;

/** In the large font if it fits, else in the small one, else in two lines, which are cut if need be. */
export function fitShopName(name: string, room: number, measure: Measure): { font: string; lines: string[] } {
  const font = [VEND_BOARD_FONT, VEND_BOARD_FONT_2].find((each) => measure(name, each) <= room);
  if (font) return { font, lines: [name] };
  const fits = (text: string) => measure(text, VEND_BOARD_FONT_2) <= room;
  const lines = split(name, fits).map((line) => {
    return fits(line) ? line : `${longestStart(line, (start) => fits(`${start}…`)).trimEnd()}…`;
  });
  return { font: VEND_BOARD_FONT_2, lines };
}

/** At a blank, if there is one. */
function split(text: string, fits: (text: string) => boolean): string[] {
  const { length } = longestStart(text, fits);
  const blank = text.lastIndexOf(' ', length);
  const cut = blank > 0 ? blank : length;
  return [text.slice(0, cut).trim(), text.slice(cut).trim()];
}

/** One letter at least, and never half of one. */
function longestStart(text: string, fits: (text: string) => boolean): string {
  const letters = [...text];
  while (letters.length > 1 && !fits(letters.join(''))) letters.pop();
  return letters.join('');
}
