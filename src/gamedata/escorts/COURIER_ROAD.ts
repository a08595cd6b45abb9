export const START_MAP = 2;
export const MID_MAP = 25;
export const NEST_MAP = 24;
export const ROUTE_MAPS: readonly number[] = [START_MAP, MID_MAP, NEST_MAP];

export const NEST_LEG = 2;
export const MASTER_LEG = 5;

interface Leg {
  map: number;
  /** The gate that it heads for, and what lies behind it; none for the nest and for the Master. */
  gateId?: number;
  nextStop?: string;
  text: string;
}

/** As the server numbers them: three legs out to the nest, and three back. */
// biome-ignore format: each leg begins with a line that names it
export const COURIER_ROAD: readonly Leg[] = [
  {
    map: START_MAP, gateId: 56, nextStop: 'Dozad Eviv',
    text: 'Leave Divid Uzodu by the south-east gate, into Dozad Eviv.',
  },
  {
    map: MID_MAP, gateId: 36, nextStop: 'El Ridodur Desert',
    text: 'Cross Dozad Eviv and take the west gate into El Ridodur Desert.',
  },
  { map: NEST_MAP, text: 'The nest is ahead. Walk the egg into it.' },
  {
    map: NEST_MAP, gateId: 33, nextStop: 'Dozad Eviv',
    text: 'The egg is in the nest. Head back through the gate into Dozad Eviv.',
  },
  {
    map: MID_MAP, gateId: 38, nextStop: 'Divid Uzodu',
    text: 'Cross Dozad Eviv again and take the gate home to Divid Uzodu.',
  },
  { map: START_MAP, text: 'Walk back to the Dragon Egg Master and claim your Union Tokens.' },
];
