/** How riders sit: corrections, measured by hand, on top of the seated pose. Lengths are metres, angles radians. */
export interface SeatFit {
  /** Moves the seat toward the back, and up. */
  dy: number;
  dz: number;
  /** Turns the thighs outward; below 0 the knees come in. */
  spread: number;
  /** Below 0 it raises the knees. */
  lift: number;
  /** Straightens the knees. */
  knee: number;
  /** Lifts the toes. */
  toe: number;
  /** Below 0 it lifts the chin. */
  head: number;
  /** The left upper arm about X, Y and Z, then its elbow about Z. The right arm takes the first two negated. */
  reach: readonly [x: number, y: number, z: number, elbow: number] | null;
}

/** Item numbers that share a body, and where their fit differs from the base. */
type Group = readonly [itemNos: readonly number[], differences: Partial<SeatFit>];

export const BACK_SEAT_FIT_BASE: SeatFit = { dy: 0, dz: 0, spread: 0, lift: 0, knee: 0, toe: 0, head: 0, reach: null };
export const SEAT_FIT_DEFAULT: SeatFit = { ...BACK_SEAT_FIT_BASE, spread: -0.12, toe: 0.12, head: -0.1 };

/** By the frame: no other part moves the driver's seat. */
export const SEAT_FIT_GROUPS: readonly Group[] = [
  // The back rises behind the seat
  [[21, 1213], { dy: -0.06 }],
  // A car with a rear bar
  [[176, 179, 183], { dy: -0.04 }],
  // Scooters: knees together, boots on the board
  [[441, 444, 445, 446, 447, 448, 1375], { dy: -0.04, spread: -0.4, lift: -0.05, knee: -0.3, toe: 0 }],
  [[1378, 1379, 1380, 1381, 1382], { dy: -0.02, dz: 0.01, spread: -0.4, lift: -0.05, knee: -0.26 }],
  // A slim body between the wheels
  [[1351], { dy: -0.01, spread: -0.45, lift: -0.075, knee: -0.3, toe: 0.06 }],
  // Snakes, which raise their heads behind the seat
  [[1216, 1234, 1358], { dy: -0.02, dz: 0.01, spread: -0.08 }],
  // The carriage of toy blocks, and the orca
  [[1212], { dy: 0.03 }],
  [[1354], { dy: 0.02, spread: -0.16, knee: -0.08 }],
  // A narrow footwell, and its larger model
  [[1223, 1233], { dy: -0.01, spread: -0.23, lift: -0.02 }],
  [[1292], { dy: 0.06, lift: -0.1 }],
  // Snowmobiles: astride, hands on the ends of the handlebar
  [
    [1001, 1002, 1003, 1004, 1005, 1006, 1007, 1008, 1009, 1010],
    { dy: -0.09, spread: -0.12, lift: -0.2, knee: -0.15, toe: 0, reach: [-0.096, -0.064, 0.26, -0.32] },
  ],
];

const STEEL_BACK_SEAT = 601;

/** By the back seat. Each reach lays the passenger's palms on the thighs. */
export const BACK_SEAT_FIT_GROUPS: readonly Group[] = [
  // Steel and carbon
  [
    [STEEL_BACK_SEAT, 1282, 1283, 1284, 1288, 1289, 1291],
    { dz: 0.08, lift: 0.03, knee: 0.04, toe: 0.05, reach: [1.058, -0.052, 0.139, -0.465] },
  ],
  // The longer, wooden bench
  [[600], { dy: 0.03, dz: 0.08, lift: 0.05, reach: [1.046, -0.046, 0.137, -0.442] }],
  // The hover scooter's box
  [[1388], { dy: 0.21, dz: -0.04, lift: 0.1, toe: -0.1, reach: [1.017, -0.031, 0.13, -0.381] }],
  // Astride a panda's back
  [[1406], { dy: 0.05, dz: 0.45, spread: 0.6, lift: 0.6, knee: -1.2, reach: [0.932, -0.076, 0.273, 0.099] }],
  // The unseen seat of the flying carriage
  [[1390], { dy: 0.14, lift: -0.25, knee: -0.3, reach: [1.228, -0.132, 0.167, -0.771] }],
];

export const SEAT_FIT = byItemNo(SEAT_FIT_DEFAULT, SEAT_FIT_GROUPS);
export const BACK_SEAT_FIT = byItemNo(BACK_SEAT_FIT_BASE, BACK_SEAT_FIT_GROUPS);
export const BACK_SEAT_FIT_DEFAULT = BACK_SEAT_FIT.get(STEEL_BACK_SEAT)!;

function byItemNo(base: SeatFit, groups: readonly Group[]): ReadonlyMap<number, SeatFit> {
  return new Map(
    groups.flatMap(([itemNos, differences]) => {
      const fit = { ...base, ...differences };
      return itemNos.map((itemNo) => [itemNo, fit] as const);
    }),
  );
}
