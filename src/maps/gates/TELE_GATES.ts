/** A gate as the server lists it. World metres. */
export interface TeleGate {
  /** What the client asks to warp with; several gates of a zone may share it. */
  id: number;
  /** The zone that it stands on, and where. */
  srcmap: number;
  srcx: number;
  srcy: number;
  /** Staff may pin the portal to a height; otherwise it finds the floor by itself. */
  srcz?: number;
  /** The server's own; the client has one range for all. */
  radius: number;
  /** It is meant to differ from the server's. */
  pinned?: boolean;
}

const at = (id: number, srcmap: number, srcx: number, srcy: number): TeleGate => {
  return { id, srcmap, srcx, srcy, radius: 5 };
};

const GATES = [
  at(1, 1, 5218, 5229),
  at(3, 1, 5412, 5234),
  at(2, 2, 5200, 5137),
  at(6, 2, 5218, 5153),
  at(56, 2, 5240, 5166),
  at(5, 5, 5134, 5262),
  at(7, 5, 5424, 5330),
  at(8, 7, 5674, 5012),
  at(33, 24, 5268, 5180),
  at(38, 25, 5268, 5215),
  at(36, 25, 5132, 5190),
  at(9, 40, 5200, 5161),
];

/** Where these lead; they ask before they carry anybody off. */
const DIALOG_GATES: Readonly<Record<number, string>> = {
  4: "Santa's Planetoid",
  6: 'your Clan House',
  172: 'Paradise of Ra',
  188: 'the Zazivizu Mine entrance (leave B1)',
  189: 'Zazivizu Mine B2',
  190: 'the Zazivizu Mine entrance (leave B2)',
  191: 'Zazivizu Mine B3',
  192: 'the Zazivizu Mine entrance (leave B3)',
  193: 'Zazivizu Mine B4',
  194: 'the Zazivizu Mine entrance (leave B4)',
  195: 'Zazivizu Mine B5',
  196: 'the Zazivizu Mine entrance (leave B5)',
  197: 'the Zazivizu Mine entrance (B5 cleared)',
  203: 'the Dragon Arena (PvP)',
};

/** The least level that these let through. */
const LEVEL_GATES: Readonly<Record<number, number>> = { 170: 250, 172: 250 };

const MINE = [{ gate: 187, label: 'Enter Zazivizu Mine B1' }];

/** The journeys that villagers offer, by their row of the NPC table. These gates stand nowhere. */
const NPC_TRAVEL: Readonly<Record<number, readonly { gate: number; label: string }[]>> = {
  4012: [{ gate: 173, label: "Travel to Adventurer's Plains" }],
  4013: [{ gate: 178, label: 'Travel to Geb Desert' }],
  4026: [{ gate: 174, label: 'Travel to Heliopolis' }],
  4027: [{ gate: 175, label: 'Travel to Paradise of Ra' }],
  4049: MINE,
  4050: MINE,
  4051: MINE,
  4052: [
    { gate: 185, label: 'Travel to Heliopolis' },
    { gate: 186, label: 'Travel to Paradise of Ra' },
  ],
};

/** To which zones the gates lead that the zones' own pictures don't show. */
const MAP_MARKERS: Readonly<Record<number, number>> = {
  1: 2,
  2: 1,
  3: 5,
  5: 1,
  6: 40,
  7: 7,
  8: 5,
  9: 2,
  33: 25,
  36: 24,
  38: 2,
  56: 25,
  170: 95,
  171: 76,
  172: 96,
  176: 99,
  177: 96,
  179: 96,
  180: 98,
  181: 97,
  188: 98,
  189: 122,
  190: 98,
  191: 123,
  192: 98,
  193: 124,
  194: 98,
  195: 125,
  196: 98,
  197: 98,
  203: 100,
  204: 2,
};

/** The gates of all zones, as the server listed them when the client was built; it corrects them as one enters. */
export const TELE_GATES = Object.assign(GATES, { DIALOG_GATES, LEVEL_GATES, NPC_TRAVEL, MAP_MARKERS });

declare global {
  var TELE_GATES: typeof import('./TELE_GATES').TELE_GATES;
}
globalThis.TELE_GATES = TELE_GATES;
