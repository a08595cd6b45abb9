/*
 * Checks the wire form of a sticker against the catalogue, then the loader's cache. `Image` is
 * stubbed, so the test itself settles each picture.
 */
import { expect, test, vi } from 'vitest';
import { loadStickerTexture } from './loadStickerTexture';
import { parseStickerMessage, stickerMessage } from './stickers';

test('only a line that names a sticker of the catalogue is one', () => {
  expect(parseStickerMessage(stickerMessage('bear')!)).toBe('bear');
  // The last two are names that a plain object would inherit; the catalogue is a `Map`, so they
  // find nothing.
  for (const id of ['', 'Bear', 'bear ', '../bear', 'constructor', '__proto__']) {
    expect([stickerMessage(id), parseStickerMessage(`\x1dSTK${id}`)]).toEqual([null, null]);
  }
  expect(parseStickerMessage('STKbear')).toBeNull();
});

test.each([
  ['bear', 'onload', { aspect: 2 }],
  ['batling', 'onerror', null],
] as const)('the picture of %s is fetched once for all who ask', (id, outcome, art) => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const pictures: Record<string, () => void>[] = [];
  vi.stubGlobal(
    'Image',
    class {
      width = 4;
      height = 2;
      constructor() {
        pictures.push(this as never);
      }
    },
  );
  const answers: unknown[] = [];
  const ask = (asker: number) => loadStickerTexture(id, (given) => answers.push([asker, given]));
  [1, 2].forEach(ask);
  pictures[0][outcome]();
  // This asker comes after the picture has settled and is answered from the cache within the call,
  // even where the outcome was a failure.
  ask(3);
  expect(answers).toMatchObject([1, 2, 3].map((asker) => [asker, art]));
  expect(pictures).toHaveLength(1);
});
