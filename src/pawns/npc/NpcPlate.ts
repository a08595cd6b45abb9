import type { Object3D } from 'three';
import { NAME_AREA_HEIGHT } from '../../gui/plates/const';
import type { MobObject } from '../../objects/MobObject';
import type { OrthoSprite } from '../../render/sprites/OrthoSprite';
import { damp } from '../../util/damp';
import { hangSprite } from '../hangSprite';
import { givesQuests, QuestMarker } from './QuestMarker';

/** From the anchor to the middle of the name's area; window pixels. */
const NAME_OFFSET_Y = -48;
/** How quickly the plate follows a step up or down; a second. */
const NPC_NAMEPLATE_SMOOTH_RATE = 8;

/** What hangs over a creature while it lives: its name, and over a villager's the marker of their quests. */
export class NpcPlate {
  readonly sprite: OrthoSprite;
  readonly #root: Object3D;
  readonly #height: number;
  readonly marker: QuestMarker | null;
  /** The root's height as the plate has followed it so far. */
  #smoothZ: number | undefined;

  /** `height` is in the root's own units. */
  constructor(root: Object3D, owner: MobObject, height: number) {
    this.#root = root;
    this.#height = height;
    const texture = ui.createNamePlate(owner);
    const canvas = texture.image as HTMLCanvasElement;
    // Gauges hang below the name, which stays where it is.
    this.sprite = hangSprite(root, texture, height, NAME_OFFSET_Y + (canvas.height - NAME_AREA_HEIGHT) / 2);
    this.sprite.scale.set(canvas.width, canvas.height, 1);
    this.sprite.plateOwner = owner;
    this.sprite.alwaysShowPlate = owner.type === 'npc';
    this.marker = givesQuests(owner) ? new QuestMarker(root, owner, height) : null;
    if (owner.isDead) this.#hide();
    else owner.on('died', () => this.#hide());
  }

  update(delta: number): void {
    const { z } = this.#root.position;
    this.#smoothZ = damp(this.#smoothZ ?? z, z, NPC_NAMEPLATE_SMOOTH_RATE, delta);
    // What it trails by is metres; its own height is in the units of a root that may be scaled.
    this.sprite.position.z = this.#height + (this.#smoothZ - z) / this.#root.scale.z;
    this.marker?.update(delta, this.sprite.position.z);
  }

  destroy(): void {
    this.sprite.removeFromParent().renderSprite.material.dispose();
    this.marker?.destroy();
  }

  #hide(): void {
    this.sprite.visible = false;
    this.marker?.destroy();
  }
}
