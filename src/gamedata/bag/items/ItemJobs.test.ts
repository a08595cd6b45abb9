/*
 * Checks how the three occupation cells of a gear row become a label, and how they decide who may
 * wear it. Both tests run tables of cases through rows that `gear` builds.
 */
import { expect, test, vi } from 'vitest';
import { ItemJobs } from './ItemJobs';

/** A row with these codes in the three occupation columns. */
const gear = (codes: (number | string)[], weaponKind: number | string = ''): string[] => {
  const row: string[] = new Array(48).fill('');
  row[4] = String(weaponKind);
  for (const [at, code] of codes.entries()) row[16 + at] = String(code);
  return row;
};

test('gear says for whom it is made', () => {
  // Only house 1 has a name here, so code 3 has to fall back to `Union 3`.
  vi.stubGlobal('UnionData', { getHouseName: (union: number) => (union === 1 ? 'Diduz Order' : null) });
  const labels: [codes: (number | string)[], label: string | null][] = [
    [[0, 0, 0], null],
    [['', 'none', 45], null],
    [[41], 'Soldier'],
    [[44], 'Dealer'],
    [[51], 'Knight / Champion'],
    [[11], 'Knight'],
    [[21], 'Angel Knight'],
    [[46], 'Soldier / Muse / Hawker / Dealer'],
    [[47], 'Knight / Champion / Mage / Cleric / Raider / Scout / Bourgeois / Artisan'],
    [[68], 'Artisan / Master Artisan'],
    [[71], 'Soldier / Hawker'],
    [[12, 1, 11], 'Diduz Order / Champion / Knight'],
    [[3], 'Union 3'],
  ];
  for (const [codes, label] of labels) expect(ItemJobs.getLabel(gear(codes))).toBe(label);
  expect(ItemJobs.getLabel(null)).toBe(null);

  // Null has two causes here: code 68 already gives the row a label of its own, and kind 212
  // without codes has no class to advise.
  const weapons: [kind: number, codes: number[], label: string | null][] = [
    [271, [], 'Soldier / Hawker'],
    [253, [], 'Dealer'],
    [212, [68], null],
    [212, [], null],
  ];
  for (const [kind, codes, label] of weapons) expect(ItemJobs.getWeaponLabel(gear(codes, kind))).toBe(label);
});

test('a fitting job or union is enough', () => {
  // Code 45 has no row in the class table, so it restricts nobody. Code 21 lists job 131 alone,
  // which turns 121 away. In the last case job 211 fits code 42, and that makes up for the wrong
  // union.
  const wearers: [codes: number[], job: number, union: number, may: boolean][] = [
    [[0], 0, 0, true],
    [[45], 0, 0, true],
    [[41], 122, 0, true],
    [[41], 211, 0, false],
    [[41], 0, 0, false],
    [[21], 121, 0, false],
    [[1], 111, 0, false],
    [[1], 111, 3, false],
    [[1], 0, 1, true],
    [[1, 42], 211, 0, true],
  ];
  for (const [codes, job, union, may] of wearers) expect(ItemJobs.allows(gear(codes), job, union)).toBe(may);
});
