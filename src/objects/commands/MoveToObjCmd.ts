import * as THREE from 'three';
import { AVT_CLICK_EVENT_RANGE, ITEM_CLICK_EVENT_RANGE, NPC_CLICK_EVENT_RANGE } from '../../constants/distances';
import type { ActorObject } from '../ActorObject';
import type { GORef } from '../GORef';
import { MoveToPosCmd } from './MoveToPosCmd';

/** By the target's `type`. */
const STOP_DISTANCES: Readonly<Record<string, number>> = {
  npc: NPC_CLICK_EVENT_RANGE,
  char: AVT_CLICK_EVENT_RANGE,
  local: AVT_CLICK_EVENT_RANGE,
  item: ITEM_CLICK_EVENT_RANGE,
};

const offset = new THREE.Vector3();

/** Walking up to an object, wherever it goes; out of sight, to where it was last heard of. */
export class MoveToObjCmd extends MoveToPosCmd {
  readonly target: GORef;
  /** Metres short of the target; unless given, it is chosen as soon as the target is seen. */
  distance?: number;

  constructor(object: ActorObject, target: GORef, distance?: number) {
    super(object, target.position);
    this.target = target;
    this.distance = distance;
  }

  override update(delta: number): number {
    if (this.wantInterrupt) return this._giveWay(delta);
    const { object: seen, position } = this.target;
    if (seen) this.distance ??= stopDistanceFor(seen.type);
    const distance = this.distance ?? 0;
    offset.subVectors(position, this.object.position);
    this._face(offset.x, offset.y);
    if (offset.lengthSq() <= distance * distance) return this._arrive(delta);
    offset.setLength(distance);
    this.targetPos.set(position.x - offset.x, position.y - offset.y);
    return super.update(delta);
  }
}

function stopDistanceFor(type: string): number {
  if (!(type in STOP_DISTANCES)) console.warn('Distanceless MovToObj on unknown GO type.');
  return STOP_DISTANCES[type] ?? 0;
}
