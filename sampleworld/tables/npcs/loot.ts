import type { DropConfig } from '#src/loaders/guide/BestiaryData';

/** The zone server's dice for a kill. */
export const DROP_CONFIG: DropConfig = { dropRate: 85, ruzePct: 25, rolls: 2 };

/** What may be found on a creature: kind, number, and chance in percent. Of those that come up in a roll, one drops. */
export const LOOT: Readonly<Record<number, [itemType: number, itemNo: number, percent: number][]>> = {
  1: [[12, 3, 50]],
  2: [
    [12, 1, 45],
    [12, 23, 20],
  ],
  3: [
    [12, 2, 50],
    [12, 22, 10],
    [11, 461, 6],
    [6, 3, 2],
  ],
  4: [
    [10, 2, 35],
    [12, 24, 15],
    [12, 61, 12],
    [11, 381, 6],
    [6, 5, 2],
  ],
  5: [
    [12, 4, 50],
    [12, 5, 15],
    [12, 6, 15],
    [12, 21, 10],
    [11, 331, 6],
  ],
  6: [
    [8, 4, 100],
    [11, 302, 80],
    [11, 329, 20],
    [12, 27, 30],
    [6, 4, 20],
  ],
};
