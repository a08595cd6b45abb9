import * as THREE from 'three';
import type { ModelListManager } from '#src/datamanagers/scene/ModelListManager';
import type { MountRow, MountSeat } from '#src/gamedata/pets/MOUNTS';
import { MountData } from '#src/gamedata/pets/MountData';
import type { Character, CharacterList } from '#src/loaders/models/CharacterList';
import { loadSkeleton } from '#src/pawns/loadPart';
import type { Pawn } from '#src/pawns/Pawn';
import { Carrier } from '../Carrier';
import { boneSkeletonPos, boneSkeletonQuat } from '../riderPose';
import { Sway } from './Sway';

/** Slots of a creature's motions. */
export const MOUNT_ANI_STOP = 0;
export const MOUNT_ANI_MOVE = 1;
export const MOUNT_ANI_RUN = 5;

/** Of the gait's own pace, the least at which it still looks like one. */
const SLOWEST_GAIT = 0.4;

const idleSeats = new WeakMap<MountSeat, MountSeat>();

/** The creature under a rider. Whether anybody may ride it is the server's matter. */
export class Mount {
  /** Its row of the roster. */
  seat: MountRow | null = null;
  /** Once its skeleton has come. */
  body: Carrier | null = null;
  seatBone: THREE.Bone | null = null;
  /** Where the seat bone is, and how it is turned, in the first posed frame of the rest: what every gait is measured by. */
  reference: { position: THREE.Vector3; rotation: THREE.Quaternion } | null = null;
  isMoving = false;
  /** The slot that was asked for by the clip that plays, and by the one that has shaped this frame's pose. */
  playingSlot: number | null = null;
  posedSlot: number | null = null;
  /** A new one for each creature. */
  sway: Sway | null = null;
  /** Seconds, for the rider's breath. */
  time = 0;
  readonly #pawn: Pawn;
  #pathOf: (slot: number) => string | undefined = () => undefined;
  #token = 0;

  constructor(pawn: Pawn) {
    this.#pawn = pawn;
  }

  /** The seat of this frame: a creature that stands up to rest has another one then. */
  get seatRow(): MountSeat | null {
    const { seat } = this;
    if (!seat?.idle || this.posedSlot !== MOUNT_ANI_STOP) return seat;
    if (!idleSeats.has(seat)) idleSeats.set(seat, { ...seat, ...seat.idle });
    return idleSeats.get(seat)!;
  }

  build(npcId: number): void {
    this.clear();
    this.seat = MountData.forNpc(npcId);
    if (!this.seat) return;
    const token = this.#token;
    const isWanted = () => token === this.#token;
    GDM.get('npc_chars', 'npc_models', (list, models) => {
      if (!isWanted()) return;
      const record = list.characters[npcId];
      const path = record && list.skeletons[record.skeletonIdx];
      if (!record || !path) return console.warn('Mount NPC', npcId, 'has no LIST_NPC.CHR record; not drawn');
      loadSkeleton(path, {
        options: { priority: true },
        isWanted,
        arrived: (skeleton) => this.#assemble(new Carrier(this.#pawn, skeleton), record, list, models),
      });
    });
  }

  clear(): void {
    this.#token++;
    this.body?.destroy();
    this.seat = this.body = this.seatBone = this.reference = this.sway = this.playingSlot = this.posedSlot = null;
  }

  /** The rest comes first in any case, for the reference. */
  setMoving(isMoving: boolean): void {
    this.isMoving = isMoving;
    this.#play(isMoving && this.reference ? MOUNT_ANI_RUN : MOUNT_ANI_STOP);
  }

  /** Before the rider is posed. `speed` is the rider's, in centimetres a second. */
  update(delta: number, speed?: number): void {
    const { body, seat, seatBone } = this;
    const clip = body?.playing;
    this.time += delta;
    if (!body || !seat || !clip) return;
    clip.timeScale = speed && this.playingSlot === MOUNT_ANI_RUN ? Math.max(SLOWEST_GAIT, speed / seat.speed) : 1;
    // A clip that began after this frame's animators shows only in the next.
    if (clip.currentTime > 0) this.posedSlot = this.playingSlot;
    if (this.reference || this.posedSlot !== MOUNT_ANI_STOP || !seatBone) return;
    this.reference = {
      position: boneSkeletonPos(seatBone, body.root, new THREE.Vector3()),
      rotation: boneSkeletonQuat(seatBone, body.root, new THREE.Quaternion()),
    };
    this.setMoving(this.isMoving);
  }

  #assemble(body: Carrier, record: Character, list: CharacterList, models: ModelListManager): void {
    const { scale, seatBone } = this.seat!;
    const { bones } = body.skel;
    body.root.scale.setScalar(scale);
    for (const model of record.models) models.createForSkinned(model, body.skel, body.root);
    this.body = body;
    this.seatBone = bones.find(({ name }) => name === seatBone) ?? bones[0] ?? null;
    this.sway = new Sway(this.isMoving);
    this.#pathOf = (slot) => list.animations[record.animations.get(slot) ?? -1];
    this.#play(MOUNT_ANI_STOP);
  }

  #play(slot: number): void {
    const gait = slot === MOUNT_ANI_RUN ? (this.#pathOf(slot) ?? this.#pathOf(MOUNT_ANI_MOVE)) : undefined;
    const path = gait ?? this.#pathOf(MOUNT_ANI_STOP);
    if (!path) return;
    this.body?.play(path, () => {
      this.playingSlot = slot;
    });
  }
}
