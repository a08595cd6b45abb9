import * as THREE from 'three';
import { AVTBODYPART } from '#src/constants/avatar';
import type { MapSurfaces } from '#src/maps/MapSurfaces';
import type { CharacterRecord } from '#src/net/packets/world/characters';
import { shownGender } from '#src/pawns/avatar/AvatarRig';
import { CharPawn } from '#src/pawns/avatar/CharPawn';
import { type Seat, seatFacing, seatSitPos, seatStandPos } from './seats';

const CHARSCALE = 1;
const GLIDE_SECONDS = 0.4;
/** Metres above the origin at which a press is measured: a body is as easy to hit seated as standing. */
const PROBE_HEIGHTS = [0.3, 0.7, 1.1, 1.5];

/** One of the account's characters on its stool, or on its feet before it. */
export class Sitter {
  readonly pawn = new CharPawn();
  isStanding = false;
  readonly #seat: Seat;
  #glide: { from: THREE.Vector3; to: THREE.Vector3; elapsed: number } | null = null;

  constructor({ gender, parts }: CharacterRecord, seat: Seat) {
    const { pawn } = this;
    this.#seat = seat;
    pawn.setGender(shownGender(gender), () => {
      // Without weapons, so that the hands rest in the lap. Backwards: the cap decides which hair is fetched.
      for (let slot = AVTBODYPART.Back; slot >= 0; slot--) pawn.setModelPart(slot, parts[slot].itemNo);
      pawn.setWeaponMotionType(0);
      if (!this.isStanding) pawn.playSittingMotion();
    });
    // Both, or the body would be seen turning.
    pawn.direction = pawn.rootObj.rotation.z = seatFacing(seat);
    pawn.rootObj.position.copy(seatSitPos(seat, pawn.direction));
    pawn.rootObj.scale.setScalar(CHARSCALE);
    scene.add(pawn.rootObj);
  }

  standUp(map: MapSurfaces): void {
    this.isStanding = true;
    // The motion tells of its end even if sitting down has cut it short.
    this.pawn.playStandUpMotion(() => this.isStanding && this.pawn.playIdleMotion());
    this.#glideTo(seatStandPos(this.#seat, map));
  }

  sitDown(): void {
    this.isStanding = false;
    this.pawn.playSittingMotion();
    this.#glideTo(seatSitPos(this.#seat, this.pawn.direction));
  }

  /** How closely a ray passes the body; a hidden one is out of all reach. */
  distanceTo(ray: THREE.Ray): number {
    const { position, visible } = this.pawn.rootObj;
    if (!visible) return Number.POSITIVE_INFINITY;
    return Math.min(...PROBE_HEIGHTS.map((height) => ray.distanceToPoint(position.clone().setZ(position.z + height))));
  }

  update(delta: number): void {
    this.pawn.update(delta);
    const glide = this.#glide;
    if (!glide) return;
    glide.elapsed += delta;
    const part = THREE.MathUtils.smoothstep(glide.elapsed, 0, GLIDE_SECONDS);
    this.pawn.rootObj.position.lerpVectors(glide.from, glide.to, part);
    if (part === 1) this.#glide = null;
  }

  destroy(): void {
    this.pawn.rootObj.removeFromParent();
    this.pawn.destroy();
  }

  #glideTo(to: THREE.Vector3): void {
    this.#glide = { from: this.pawn.rootObj.position.clone(), to, elapsed: 0 };
  }
}
