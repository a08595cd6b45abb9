/*
 * Paints crests on real canvases and compares their pixels, with a stubbed fight and a clock moved
 * by hand.
 */
import { expect, test, vi } from 'vitest';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { CHAR_PLATE_WIDTH } from '../const';
import { drawCrest } from './drawCrest';

test.each([101, 102, 103, 104, 950])(
  'the crest of level %i waits for its picture, and rests in a fight',
  async (accessLevel) => {
    let isFighting = false;
    vi.stubGlobal('CombatFx', { isFighting: () => isFighting });
    const paint = () => {
      const canvas = Object.assign(document.createElement('canvas'), { width: CHAR_PLATE_WIDTH, height: 90 });
      const height = drawCrest(canvas.getContext('2d')!, { accessLevel } as ZoneObject, 80);
      return { height, picture: canvas.toDataURL() };
    };
    // The first paint only starts the loading, so no height is taken yet.
    expect(paint().height).toBe(0);
    await expect.poll(() => paint().height, { timeout: 10_000 }).toBeGreaterThan(0);

    isFighting = true;
    // Taken when the fight is already on, as the glint is left out then and the clock stops at
    // this paint.
    const { picture } = paint();
    const later = vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 700);
    expect(paint().picture).toBe(picture);
    isFighting = false;
    // This paint lets the clock notice the end of the fight. Without it the next 700 milliseconds
    // would count as fighting too, and the picture would not change.
    paint();
    later.mockReturnValue(performance.now() + 700);
    expect(paint().picture).not.toBe(picture);
    later.mockRestore();
    vi.unstubAllGlobals();
  },
);
