import * as THREE from 'three';
import type { MapSurfaces } from '#src/maps/MapSurfaces';

export type Seat = THREE.Vector3Like;

/** The tops of the stools in the title's zone. */
const SEATS: readonly Seat[] = [
  { x: 5152.5, y: 5203.82, z: 55.48 },
  { x: 5154, y: 5204.07, z: 55.48 },
  { x: 5151.25, y: 5202.82, z: 55.48 },
  { x: 5155.43, y: 5203.5, z: 55.48 },
  { x: 5150.75, y: 5201.43, z: 55.48 },
  { x: 5156.46, y: 5202.54, z: 55.55 },
];
/** What everybody faces, and where one steps when one gets up. */
const SEAT_FACE_TARGET = { x: 5159.14, y: 5197.12 };
const SEAT_LOOKAT = { x: 5153.8, y: 5201 };
const SIT_YAW_OFFSET = 0;
/** A seated body's origin lies so many metres before its pelvis, and below it. */
const SIT_PELVIS_FWD = 0.44;
const SIT_PELVIS_Z = 0.08;
const STEP_OFF = 0.55;
/** The floor is sought from so far above a seat, which is well below the roof. */
const FLOOR_PROBE_HEIGHT = 1.2;
const CABIN_FLOOR_Z = 54.99;

/** Who comes after the last seat shares one. */
export function seatOf(index: number): Seat {
  return SEATS[index % SEATS.length];
}

/** A quarter turn more than the bearing, because bodies look along their negative y. */
export function seatFacing({ x, y }: Seat): number {
  return Math.atan2(SEAT_FACE_TARGET.y - y, SEAT_FACE_TARGET.x - x) + Math.PI / 2 + SIT_YAW_OFFSET;
}

/** Where a body's origin lies while its hips rest on the seat. */
export function seatSitPos({ x, y, z }: Seat, facing: number): THREE.Vector3 {
  const [east, north] = [Math.sin(facing) * SIT_PELVIS_FWD, -Math.cos(facing) * SIT_PELVIS_FWD];
  return new THREE.Vector3(x + east, y + north, z - SIT_PELVIS_Z);
}

/** On the floor, a step off the seat. */
export function seatStandPos(seat: Seat, map: Pick<MapSurfaces, 'findHighPoint'>): THREE.Vector3 {
  const spot = new THREE.Vector3(SEAT_LOOKAT.x - seat.x, SEAT_LOOKAT.y - seat.y, 0).setLength(STEP_OFF).add(seat);
  return spot.setZ(map.findHighPoint(spot.x, spot.y, seat.z + FLOOR_PROBE_HEIGHT) ?? CABIN_FLOOR_Z);
}
