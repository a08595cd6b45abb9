/*
 * Checks that a name takes its colour from its first word alone, whatever its case or leading
 * spaces, and is white otherwise.
 */
import { expect, test } from 'vitest';
import { ItemNameColors } from './ItemNameColors';

test.each([
  ['Saint Katana', '#8fd8ff'],
  ['  saint katana', '#8fd8ff'],
  ['Brave Blood Sword', '#a84a5c'],
  ['Luminous Pallid Armor', '#4d8cff'],
  ["Dark Elf's Sword", '#8fd8ff'],
  ['Black Demon Sword', '#ffffff'],
  ['Darkness', '#ffffff'],
  ['  ', '#ffffff'],
  ['', '#ffffff'],
  [undefined, '#ffffff'],
])('%s is written in %s', (name, colour) => expect(ItemNameColors.forName(name)).toBe(colour));
