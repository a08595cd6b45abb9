/** Who stands where. No land is shaped to this list, so a change here bakes nothing again. */
import { MAYOR } from './fairground';
import type { Place } from './places';

export interface Resident extends Place {
  /** Row of the NPC table. */
  npcNo: number;
  /** Degrees, one of `FACING`. */
  direction: number;
  /** Row of the event table. */
  talk: number;
}

/** A figure that isn't turned looks south. */
const FACING = { S: 0, SE: 45, E: 90, NE: 135, N: 180, NW: 225, W: 270, SW: 315 } as const;

/** By zone. They look the way that visitors come from; the first stands in a newcomer's first view, clear of trees. */
const RESIDENTS: Readonly<Record<number, Resident[]>> = {
  1: [
    { npcNo: 1001, x: 5203.5, y: 5204.5, direction: FACING.SW, talk: 1 },
    { npcNo: 1002, x: 5164, y: 5168, direction: FACING.NE, talk: 2 },
    { npcNo: 1003, x: 5211, y: 5206, direction: FACING.SW, talk: 3 },
    { npcNo: 1004, x: 5167, y: 5153, direction: FACING.NW, talk: 4 },
    { npcNo: 1008, x: 5226, y: 5194, direction: FACING.W, talk: 5 },
    { npcNo: 1030, x: 5197.5, y: 5206, direction: FACING.S, talk: 0 },
    { npcNo: 1128, x: 5186, y: 5221, direction: FACING.SE, talk: 6 },
    { npcNo: 3830, x: 5192, y: 5210, direction: FACING.SE, talk: 0 },
    { npcNo: 3840, x: 5191, y: 5222, direction: FACING.SE, talk: 0 },
    { npcNo: 1005, x: 5072, y: 5247, direction: FACING.SE, talk: 7 },
  ],
  2: [
    { npcNo: 1120, x: 5212, y: 5157.5, direction: FACING.SW, talk: 10 },
    { npcNo: 3832, x: 5194, y: 5156, direction: FACING.SE, talk: 0 },
    { npcNo: 3841, x: 5191, y: 5149, direction: FACING.E, talk: 0 },
    { npcNo: 3830, x: 5204, y: 5160, direction: FACING.S, talk: 0 },
    { npcNo: 1121, x: 5212, y: 5148.5, direction: FACING.W, talk: 0 },
    { npcNo: 1030, x: 5199, y: 5161, direction: FACING.S, talk: 0 },
  ],
  5: [{ npcNo: 1006, x: 5170, y: 5293, direction: FACING.S, talk: 8 }],
  7: [{ npcNo: 1007, x: 5688, y: 5154, direction: FACING.S, talk: 9 }],
  40: [{ npcNo: 1122, x: 5218, y: 5192.5, direction: FACING.W, talk: 0 }],
  87: [{ ...MAYOR, direction: FACING.W, talk: 0 }],
};

export const residentsOf = (zoneNo: number): readonly Resident[] => RESIDENTS[zoneNo] ?? [];
