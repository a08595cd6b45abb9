/*
 * Checks the font table, the pixels of a drawn text and the texture cache. It needs a real canvas,
 * since it reads the drawn pixels back.
 */
import { expect, test } from 'vitest';
import { Font } from './Font';

test('every unknown style is plain', () => {
  const plain = { family: 'Arial', weight: 'normal', size: 9, style: 0 };
  for (const number of [Font.FONT.NORMAL, Font.FONT.TITLE, 99]) expect(Font.getFont(number)).toEqual(plain);
  expect(Font.getFont(Font.FONT.OUTLINE_BOLD_24)).toEqual({ family: 'Arial', weight: 'bold', size: 24, style: 1 });
});

test('draws white letters, outlined on a canvas of even size, and shares the texture until the cache is full', () => {
  const { OUTLINE_BOLD_24, NORMAL } = Font.FONT;
  const texture = Font.createTEXTure(OUTLINE_BOLD_24, '1234');
  const canvas = texture.image as HTMLCanvasElement;
  expect([canvas.width % 2, canvas.height % 2]).toEqual([0, 0]);
  const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height);
  // Every fourth byte is a red value, which tells white (255) from black (0); the alpha test
  // leaves out the empty background, whose red is 0 too.
  const count = (red: number) =>
    data.filter((value, at) => at % 4 === 0 && value === red && data[at + 3] === 255).length;
  expect(count(255)).toBeGreaterThan(100);
  expect(count(0)).toBeGreaterThan(50);
  const whiteInTopRow = data.slice(0, 4 * canvas.width).some((value, at) => at % 4 === 0 && value > 200);
  expect(whiteInTopRow).toBe(false);

  expect(Font.createTEXTure(OUTLINE_BOLD_24, '1234')).toBe(texture);
  expect(Font.createTEXTure(NORMAL, '1234')).not.toBe(texture);
  // Two textures are already cached, so the 2048 limit is reached before the loop ends and the
  // whole cache is emptied.
  for (let number = 0; number < 2048; number++) Font.createTEXTure(NORMAL, `n${number}`);
  expect(Font.createTEXTure(OUTLINE_BOLD_24, '1234')).not.toBe(texture);
});
