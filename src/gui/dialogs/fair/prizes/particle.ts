import { createElement } from '#src/platform/dom';

/** A speck whose flight is the style sheet's, by the custom properties named here. */
export function particle(className: string, flight: Record<string, string>): HTMLElement {
  const speck = createElement('i', className);
  for (const [name, value] of Object.entries(flight)) speck.style.setProperty(`--${name}`, value);
  return speck;
}

export const between = (least: number, most: number): number => least + Math.random() * (most - least);
export const eitherWay = (): number => (Math.random() < 0.5 ? -1 : 1);
export const px = (length: number): string => `${Math.round(length)}px`;
