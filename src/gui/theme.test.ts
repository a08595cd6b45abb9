/*
 * Reads the six-digit hex colours out of the stylesheet's text and checks the contrast of each
 * text colour, except `text-on-bright`, against the surfaces it may lie on.
 */
import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';

const colours = Object.fromEntries(
  [...readFileSync('src/gui/theme.css', 'utf8').matchAll(/--([\w-]+): (#\w{6});/g)].map(([, name, hex]) => [name, hex]),
);

/**
 * Relative luminance as WCAG defines it, from 0 for black to 1 for white; #404040 gives about
 * 0.051.
 */
function luminance(hex: string): number {
  const [r, g, b] = [1, 3, 5].map((at) => {
    const channel = Number.parseInt(hex.slice(at, at + 2), 16) / 255;
    return channel <= 0.04045 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

/** What the veil makes of a white sky. */
const VEILED_SKY = '#404040';

it('keeps every text colour legible on every surface', () => {
  const texts = Object.keys(colours).filter((name) => name.startsWith('text') && name !== 'text-on-bright');
  const surfaces = ['well', 'panel', 'panel-raised', 'panel-hover'].map((name) => colours[name]);
  // Guards against a pattern that matches too little: with no names the list of poor pairs would
  // be empty and the test would pass.
  expect(texts.length).toBeGreaterThan(5);
  const poor = texts.flatMap((text) =>
    [...surfaces, VEILED_SKY]
      .map((surface) => ({ text, surface, contrast: (luminance(colours[text]) + 0.05) / (luminance(surface) + 0.05) }))
      .filter(({ contrast }) => contrast < 4.5),
  );
  expect(poor).toEqual([]);
});
