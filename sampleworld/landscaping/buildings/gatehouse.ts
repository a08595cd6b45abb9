import * as THREE from 'three';
import { MAP_ORIGIN } from '#src/maps/const';
import type { PLACES } from '../../tables/zones/places';
import type { LandMaker } from '../LandMaker';
import { crypt } from './crypt';

/** Where the gate that the zone server knows stands, from the zone's root. */
type GatePlace = (typeof PLACES)[number]['gates'][number];

/** Houses a gate's portal, and marks its floor. One enters from -y before it is turned. */
export function gatehouse(maker: LandMaker, { warpId, x, y }: GatePlace, turn: number): void {
  const [left, low] = [x - MAP_ORIGIN, y - MAP_ORIGIN];
  maker.prop(crypt(), left, low, { turn, lift: -0.1 });
  maker.put('warps', { warpId, position: new THREE.Vector3(left, low, maker.terrain.heightAt(left, low)) });
}
