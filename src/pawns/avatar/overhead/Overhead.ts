import type * as THREE from 'three';
import { NAME_AREA_HEIGHT } from '#src/gui/plates/const';
import type { CharObject } from '#src/objects/CharObject';
import type { OrthoSprite } from '#src/render/sprites/OrthoSprite';
import { damp } from '#src/util/damp';
import { hangSprite } from '../../hangSprite';
import { ChatBalloon } from './ChatBalloon';
import { NAMEPLATE_LOCAL_Z } from './const';
import { STICKER_BALLOON_GAP, STICKER_LIFT, Sticker } from './Sticker';

/** Pixels from the anchor to the middle of the name area, whatever rows the plate has above and below that. */
const NAME_LIFT = 48;
const NAMEPLATE_SMOOTH_RATE = 8;
/** Metres that the plate may trail behind; more is no bump of the ground but a leap to another place. */
const MAX_TRAIL = 1;

/** What an avatar carries over its head: name plate, chat balloon and sticker, all at one height. */
export class Overhead {
  nameTag: OrthoSprite | null = null;
  balloon: ChatBalloon | null = null;
  sticker: Sticker | null = null;
  /** Metres by which a rider's head asks for more room. */
  liftTarget = 0;
  readonly #root: THREE.Object3D;
  readonly #owner: CharObject | null;
  #lift = 0;
  /** The root's height in the world, without the bumps. */
  #smoothZ = Number.POSITIVE_INFINITY;
  #localZ = NAMEPLATE_LOCAL_Z;
  #stickerRequest = 0;

  constructor(root: THREE.Object3D, owner: CharObject | null) {
    this.#root = root;
    this.#owner = owner;
  }

  createNamePlate(): void {
    const owner = this.#owner;
    if (!owner) return;
    const map = ui.createNamePlate(owner);
    const { width, height } = map.image;
    const down = -NAME_LIFT + (height - NAME_AREA_HEIGHT) / 2 - map.plateTopExtra;
    const plate = hangSprite(this.#root, map, this.#localZ, down);
    plate.scale.set(width, height, 1);
    plate.plateOwner = owner;
    plate.visible = !owner.isDead;
    this.nameTag = plate;
    owner.on('died', this.#hidePlate);
    owner.on('revived', this.#showPlate);
  }

  showChatBalloon(text: string): void {
    this.#clearChatBalloon();
    const picture = ui.createChatBalloon(text);
    if (!picture) return;
    const extraLift = (this.#owner && ui.staffPlateLift(this.#owner)) || 0;
    this.balloon = new ChatBalloon(picture, text.length, extraLift);
    this.#hang(this.balloon.sprite);
  }

  /** The newest request wins; a sticker that is up stays until its successor's picture is there. */
  showSticker(id: string): void {
    const request = ++this.#stickerRequest;
    loadStickerTexture(id, (art) => {
      if (!art || request !== this.#stickerRequest) return;
      this.#clearSticker();
      this.sticker = new Sticker(art, this.#stickerClearance());
      this.#hang(this.sticker.sprite);
    });
  }

  update(delta: number): void {
    this.balloon?.update(delta);
    if (this.balloon?.isOver) this.#clearChatBalloon();
    this.sticker?.update(delta, this.#stickerClearance());
    if (this.sticker?.isOver) this.#clearSticker();

    const { z } = this.#root.position;
    this.#smoothZ = Math.abs(z - this.#smoothZ) > MAX_TRAIL ? z : damp(this.#smoothZ, z, NAMEPLATE_SMOOTH_RATE, delta);
    this.#lift = damp(this.#lift, this.liftTarget, NAMEPLATE_SMOOTH_RATE, delta);
    this.#localZ = NAMEPLATE_LOCAL_Z + this.#lift + this.#smoothZ - z;
    this.nameTag?.position.setZ(this.#localZ);
    this.balloon?.sprite.position.setZ(this.#localZ);
    this.sticker?.sprite.position.setZ(this.#localZ);
  }

  /** The plate's picture is the window system's, which frees it when it finds the pawn destroyed. */
  destroy(): void {
    this.#stickerRequest++;
    this.#clearChatBalloon();
    this.#clearSticker();
    this.#owner?.removeEventListener('died', this.#hidePlate);
    this.#owner?.removeEventListener('revived', this.#showPlate);
  }

  readonly #hidePlate = () => {
    this.nameTag!.visible = false;
  };

  readonly #showPlate = () => {
    this.nameTag!.visible = true;
  };

  #hang(sprite: OrthoSprite): void {
    sprite.position.z = this.#localZ;
    this.#root.add(sprite);
  }

  #stickerClearance(): number {
    if (this.balloon) return this.balloon.top + STICKER_BALLOON_GAP;
    return STICKER_LIFT + ((this.#owner && ui.staffPlateLift(this.#owner)) || 0);
  }

  #clearChatBalloon(): void {
    this.balloon?.dispose();
    this.balloon = null;
  }

  #clearSticker(): void {
    this.sticker?.dispose();
    this.sticker = null;
  }
}
