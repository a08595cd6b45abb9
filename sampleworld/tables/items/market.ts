import type { Place } from '../zones/places';

/** The item as shops' stocks name it, how many, and the price of one. */
export type Ware = readonly [cell: number, count: number, price: number];

interface MarketStall extends Place {
  keeper: string;
  name: string;
  diamond: boolean;
  zoneNo: number;
  sells: readonly Ware[];
  buys: readonly Ware[];
}

/** The pedlars on Willowmere's square. Their stalls are those of players who have gone offline. */
// biome-ignore format: each stall begins with a line that names it
export const MARKET: readonly MarketStall[] = [
  {
    keeper: 'Wick', name: "Wick's Odds & Ends", diamond: false, zoneNo: 1, x: 5198.5, y: 5214,
    sells: [
      [2005, 1, 45],
      [6006, 1, 590],
      [7001, 1, 140],
      [7003, 1, 200],
      [8013, 1, 450],
      [10003, 200, 17],
    ],
    buys: [
      [12001, 500, 6],
      [12002, 500, 7],
      [2001, 1, 35],
    ],
  },
  {
    keeper: 'Sable', name: 'Wings for Diamonds', diamond: true, zoneNo: 1, x: 5193.5, y: 5215.5,
    sells: [
      [6003, 1, 110],
      [6005, 1, 180],
      [7002, 1, 12],
    ],
    buys: [[11301, 40, 5]],
  },
];
