/**
 * Where the ground is, and what stands and lives on it, by zone. Metres, y to the north. The maps are shaped to this,
 * and the zone server plays on it.
 */
export interface Place {
  x: number;
  y: number;
}

interface Circle extends Place {
  radius: number;
}

/** Creatures of one kind that share a meadow. */
export interface Herd extends Circle {
  /** Row of the NPC table. */
  npcNo: number;
  count: number;
  /** They attack whoever comes near. */
  fierce?: boolean;
}

interface Gate extends Place {
  warpId: number;
  /** Where it leads. */
  to: Place & { zoneNo: number };
}

interface ZonePlaces {
  west: number;
  south: number;
  east: number;
  north: number;
  waters: Circle[];
  /** Where newcomers arrive, and where the dead stand up again. */
  start: Place;
  gates: Gate[];
  herds: Herd[];
}

/** It comes down from the woods and runs into the lake; a point every few metres. */
const BROOK = [
  [5446, 5098],
  [5390, 5112],
  [5340, 5100],
  [5295, 5116],
  [5255, 5122],
  [5220, 5116],
  [5192, 5096],
  [5176, 5078],
].flatMap(fillIn);

/** It runs from north to south through Amberholt, with a stream at its bottom. */
const RAVINE = [
  [5318, 5446],
  [5330, 5400],
  [5312, 5350],
  [5318, 5300],
  [5336, 5250],
  [5322, 5190],
  [5330, 5114],
].flatMap(fillIn);

/** A point every few metres on the way to the next bend. */
function fillIn([x, y]: number[], i: number, bends: number[][]): number[][] {
  const [nextX, nextY] = bends[i + 1] ?? [x, y];
  const steps = Math.max(1, Math.round(Math.hypot(nextX - x, nextY - y) / 5));
  return Array.from({ length: steps }, (_, k) => [x + ((nextX - x) * k) / steps, y + ((nextY - y) * k) / steps]);
}

// biome-ignore format: the four sides of a land read as one line
export const PLACES: Readonly<Record<number, ZonePlaces>> = {
  // Willowmere: the lake to the south-west, meadows around it, woods to the east.
  1: {
    west: 4968, south: 4968, east: 5432, north: 5432,
    waters: [
      { x: 5080, y: 5100, radius: 85 },
      { x: 5150, y: 5050, radius: 60 },
      { x: 4985, y: 5050, radius: 95 },
      { x: 5000, y: 5165, radius: 60 },
      { x: 5060, y: 4975, radius: 75 },
      ...BROOK.map(([x, y]) => ({ x, y, radius: 7 })),
    ],
    start: { x: 5200, y: 5200 },
    gates: [
      // North of the square, where no newcomer's errand leads past.
      { warpId: 1, x: 5218, y: 5229, to: { zoneNo: 2, x: 5200, y: 5146 } },
      { warpId: 3, x: 5412, y: 5234, to: { zoneNo: 5, x: 5146, y: 5262 } },
    ],
    herds: [
      { npcNo: 1, x: 5150, y: 5205, radius: 18, count: 5 },
      { npcNo: 1, x: 5215, y: 5150, radius: 20, count: 5 },
      { npcNo: 2, x: 5233, y: 5085, radius: 17, count: 4 },
      { npcNo: 3, x: 5080, y: 5215, radius: 20, count: 4 },
      { npcNo: 4, x: 5320, y: 5300, radius: 25, count: 4 },
      // Well south of the road to the pass, and of the straight way from the landing.
      { npcNo: 5, x: 5352, y: 5142, radius: 25, count: 4, fierce: true },
    ],
  },
  // Divid Uzodu, the abbey's undercroft: one drowned hall, with a pool in its middle.
  2: {
    west: 5128, south: 5128, east: 5272, north: 5272,
    waters: [{ x: 5200, y: 5205, radius: 22 }],
    start: { x: 5200, y: 5146 },
    gates: [
      { warpId: 2, x: 5200, y: 5137, to: { zoneNo: 1, x: 5213, y: 5221 } },
      { warpId: 6, x: 5218, y: 5153, to: { zoneNo: 40, x: 5200, y: 5171 } },
      { warpId: 56, x: 5240, y: 5166, to: { zoneNo: 25, x: 5256, y: 5215 } },
    ],
    herds: [
      { npcNo: 2, x: 5160, y: 5190, radius: 14, count: 3 },
      { npcNo: 4, x: 5240, y: 5190, radius: 14, count: 3 },
      { npcNo: 6, x: 5200, y: 5246, radius: 12, count: 1, fierce: true },
    ],
  },
  // Amberholt: a wood in its autumn, cut in two by a ravine.
  5: {
    west: 5126, south: 5126, east: 5434, north: 5434,
    waters: RAVINE.map(([x, y]) => ({ x, y, radius: 16 })),
    start: { x: 5146, y: 5262 },
    gates: [
      { warpId: 5, x: 5134, y: 5262, to: { zoneNo: 1, x: 5400, y: 5232 } },
      { warpId: 7, x: 5424, y: 5330, to: { zoneNo: 7, x: 5676, y: 5024 } },
    ],
    herds: [
      { npcNo: 4, x: 5210, y: 5350, radius: 22, count: 5 },
      { npcNo: 5, x: 5240, y: 5190, radius: 22, count: 4 },
      { npcNo: 5, x: 5380, y: 5230, radius: 24, count: 5, fierce: true },
      { npcNo: 3, x: 5385, y: 5385, radius: 16, count: 3 },
    ],
  },
  // The Gull Steps: a rock in the lake, with a light for the ferries.
  7: {
    west: 5606, south: 4966, east: 5754, north: 5274,
    waters: [],
    start: { x: 5676, y: 5024 },
    gates: [{ warpId: 8, x: 5674, y: 5012, to: { zoneNo: 5, x: 5410, y: 5330 } }],
    herds: [{ npcNo: 2, x: 5690, y: 5180, radius: 14, count: 4 }],
  },
  // El Ridodur Desert, where the couriers' road ends.
  24: {
    west: 5126, south: 5126, east: 5274, north: 5274,
    waters: [],
    start: { x: 5256, y: 5180 },
    gates: [{ warpId: 33, x: 5268, y: 5180, to: { zoneNo: 25, x: 5144, y: 5190 } }],
    herds: [{ npcNo: 2, x: 5222, y: 5180, radius: 8, count: 2, fierce: true }],
  },
  // Dozad Eviv: a dale between Divid Uzodu and the desert.
  25: {
    west: 5126, south: 5126, east: 5274, north: 5274,
    waters: [],
    start: { x: 5256, y: 5215 },
    gates: [
      { warpId: 38, x: 5268, y: 5215, to: { zoneNo: 2, x: 5230, y: 5166 } },
      { warpId: 36, x: 5132, y: 5190, to: { zoneNo: 24, x: 5256, y: 5180 } },
    ],
    herds: [{ npcNo: 1, x: 5176, y: 5208, radius: 9, count: 3, fierce: true }],
  },
  // The clan house; `lands/clanhouse/SPOTS.ts` has the places of keeper, chest, crystals and the hall's gates.
  40: {
    west: 5179, south: 5158, east: 5265, north: 5216,
    waters: [],
    start: { x: 5200, y: 5171 },
    gates: [{ warpId: 9, x: 5200, y: 5161, to: { zoneNo: 2, x: 5209, y: 5153 } }],
    herds: [],
  },
  // The Ring of Crowns, the tournament's arena. No gate leads there.
  84: {
    west: 5179, south: 5179, east: 5221, north: 5221,
    waters: [],
    start: { x: 5200, y: 5200 },
    gates: [],
    herds: [],
  },
  // The Fairground, where the floor games are played. No gate leads there.
  87: {
    west: 5128, south: 5148, east: 5272, north: 5252,
    waters: [],
    start: { x: 5200, y: 5192 },
    gates: [],
    herds: [],
  },
  // The Dragon Arena, a fortress over lava; `lands/dragonarena/floors.ts` says where its floors are. No gate leads there.
  100: {
    west: 5168, south: 5088, east: 5232, north: 5279,
    waters: [],
    start: { x: 5200, y: 5106 },
    gates: [],
    herds: [],
  },
};

/** Where couriers take their eggs. */
export const DRAGON_NEST = { zoneNo: 24, x: 5180, y: 5222 } as const;

export function isOnMap(zoneNo: number, { x, y }: Place): boolean {
  const zone = PLACES[zoneNo];
  return Boolean(zone) && x >= zone.west && x <= zone.east && y >= zone.south && y <= zone.north;
}

/** Whether one can stand there. */
export function isGround(zoneNo: number, place: Place): boolean {
  const isIn = ({ x, y, radius }: Circle) => Math.hypot(place.x - x, place.y - y) < radius;
  return isOnMap(zoneNo, place) && !PLACES[zoneNo].waters.some(isIn);
}
