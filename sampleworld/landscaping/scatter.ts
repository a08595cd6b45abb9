import { type Random, randomFrom } from '../randomFrom';

type Spot = (x: number, y: number, random: Random) => void;

/** Visits places that lie about as far apart as told, none of them in a row. */
export function scatter(
  { west, south, east, north }: { west: number; south: number; east: number; north: number },
  distance: number,
  seed: number,
  visit: Spot,
): void {
  const random = randomFrom(seed);
  for (let y = south + distance / 2; y < north; y += distance) {
    for (let x = west + distance / 2; x < east; x += distance) {
      visit(x + (random() - 0.5) * distance * 0.9, y + (random() - 0.5) * distance * 0.9, random);
    }
  }
}

/** So many plants of one kind, none like the other. */
export function kinds<T>(count: number, make: (seed: number) => T): T[] {
  return Array.from({ length: count }, (_, i) => make(i + 1));
}

export function any<T>(list: readonly T[], random: Random): T {
  return list[Math.floor(random() * list.length)];
}
