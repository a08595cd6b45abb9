/** The dragon egg's way through the Dragon Arena, from the altar in the south to the nest by the throne. Metres. */
import * as THREE from 'three';

const at = (x: number, y: number) => new THREE.Vector2(x, y);
const onCauseway = (y: number) => at(5200, y);

const FIRST = 5100;
const [WEST, EAST] = [5176, 5224];
/** Of the corner platforms, and of the bridges that lead to them. */
const [SOUTH, NORTH] = [5138, 5187];

export const ESCORT_ROUTE = {
  route: [FIRST, 5135, 5150, 5175, 5190, 5225, 5250].map(onCauseway),
  bridgeSegment: 2,
  bridgeWidth: 12,
  bridgeHalfWidth: 6,
  landHalfWidth: 6,
  /** The wards stand aside, out of the carrier's way. */
  checkpoints: [35, 90, 135].map((s) => ({ s, ward: at(5203, FIRST + s) })),
  altar: onCauseway(FIRST),
  nest: onCauseway(5250),
  nestBarrierRadius: 6,
  nestReach: 3,
  switches: [WEST, EAST].map((x) => at(x, SOUTH)),
  switchReach: 5,
  lures: [at(WEST, NORTH), at(EAST, NORTH - 3), at(EAST, NORTH + 3)],
  lureReach: 5,
  guardianHome: onCauseway(5236),
  pickupReach: 5,
  guardianAggroRadius: 0,
};

/** Where the bridges to the platforms leave the causeway. */
export const ESCORT_CROSSINGS = [SOUTH, NORTH].map(onCauseway);

/** Rows of the NPC table. */
export const ESCORT_FOES = { raider: 3870, thief: 3871, guardian: 3872 } as const;
