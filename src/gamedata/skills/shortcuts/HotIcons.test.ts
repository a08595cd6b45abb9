/*
 * Checks what the shortcut list holds and what it emits after a single change and after a full
 * replacement.
 */
import { expect, test, vi } from 'vitest';
import { HOT_ICON_TYPE } from './HOT_ICON_TYPE';
import { HotIcons } from './HotIcons';

test('shortcuts are set one by one or all together, and a damaged list empties them', () => {
  const hotIcons = new HotIcons();
  const changed = vi.fn();
  hotIcons.on('changed', changed);
  hotIcons.setIcon(3, HOT_ICON_TYPE.SKILL, 12);
  expect([hotIcons.icons[3], hotIcons.icons[0]]).toEqual([{ type: HOT_ICON_TYPE.SKILL, slot: 12 }, undefined]);
  hotIcons.setIcons(undefined);
  expect(hotIcons.icons).toEqual([]);
  // A single change passes its id in a list; a replacement passes no argument, meaning that any
  // shortcut may differ.
  expect(changed.mock.calls).toEqual([[[3]], []]);
});
