/*
 * Checks in a real browser how a speech balloon breaks, cuts and sizes its text, since the widths
 * come from the canvas's own measuring. Importing `createChatBalloon` puts the function on `ui`,
 * so the window system is imported before it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import '../testing/windowSystem';
import './createChatBalloon';

afterEach(() => {
  vi.restoreAllMocks();
});

/**
 * Each line is painted by one `fillText` call, so the spy's first arguments are the lines in
 * order.
 */
function say(text: string): { lines: string[]; width: number; height: number } {
  const write = vi.spyOn(CanvasRenderingContext2D.prototype, 'fillText');
  const { width, height, texture } = ui.createChatBalloon(text)!;
  expect(texture.image).toMatchObject({ width, height });
  const lines = write.mock.calls.map(([line]) => line);
  write.mockRestore();
  return { lines, width, height };
}

test('a balloon breaks its text at blanks, and never loses a letter', () => {
  expect(ui.createChatBalloon('')).toBeNull();
  const long = 'w'.repeat(40);
  const cases: [text: string, lines: string[]][] = [
    ['Hm', ['Hm']],
    ['two  blanks', ['two  blanks']],
    ['Aye\nno', ['Aye', 'no']],
    [`See ${long} there`, ['See', long, 'there']],
    ['a\nb\nc\nd\ne\nf', ['a', 'b', 'c', 'd', 'e…']],
    ['The ferry comes at dusk, if it comes at all', ['The ferry comes at dusk, if it', 'comes at all']],
  ];
  for (const [text, lines] of cases) expect(say(text).lines).toEqual(lines);
  const [short, usual, overlong] = ['Hm', 'The ferry comes at dusk, if it comes', long].map(say);
  expect(short.width).toBeLessThan(usual.width);
  expect(overlong.width).toBeGreaterThan(usual.width + 100);
  const address = say('w'.repeat(200));
  expect([address.lines.join('').length, address.width < innerWidth * 0.6]).toEqual([200, true]);
  // One more line adds 13 pixels of font and 4 of gap.
  expect(say('Aye\nno').height - short.height).toBe(17);
});

test('emoji take the room of their picture, not of their name', () => {
  // Misspelt, it stays text of equal letter count, to measure the picture against.
  const { width } = say(':raised_heads: at :30:');
  const decoded = say(':raised_hands: at :30:');
  expect(decoded.lines).toEqual(['🙌 at :30:']);
  expect(decoded.width).toBeLessThan(width - 40);
});
