import type * as THREE from 'three';
import { loadPageTexture } from '../../loaders/textures/pagePictures';
import type { OrthoSprite } from '../../render/sprites/OrthoSprite';
import type { EventEmitter } from '../../util/EventEmitter';
import { hangSprite } from '../hangSprite';

const QUEST_MARKER_TEXTURE_PATHS = {
  new: '/public/ui/quest-icons/quest_new.png',
  unavailable: '/public/ui/quest-icons/quest_unavailable.png',
  complete: '/public/ui/quest-icons/quest_complete.png',
  inprogress: '/public/ui/quest-icons/quest_inprogress.png',
  special: '/public/ui/quest-icons/quest_special.png',
  daily: '/public/ui/quest-icons/quest_daily.png',
} as const;

export type QuestMarkerState = keyof typeof QUEST_MARKER_TEXTURE_PATHS;

/** Window pixels. It clears the name's area by a gap of 8. */
const QUEST_MARKER_SIZE = 44;
const QUEST_MARKER_OFFSET_Y = -110;
/** On a phone, with a side shorter than this, it hugs the name: else the HUD's top edge hides that of a villager ahead. */
const SMALL_WINDOW = { side: 500, offsetY: -70 };
const QUEST_MARKER_BOB_AMPLITUDE = 3;
/** Radians a second. */
const QUEST_MARKER_BOB_SPEED = 2.4;
/** The player changes with every blow, and each look at the state walks the villager's quests; milliseconds. */
const QUEST_MARKER_MIN_INTERVAL = 1000;

interface QuestGiver {
  getQuestMarkerState(): QuestMarkerState | null | undefined;
}

export const givesQuests = (owner: object): owner is QuestGiver => 'getQuestMarkerState' in owner;

const textures = new Map<QuestMarkerState, THREE.Texture>();

/** The sign over a villager who has something for the player. It follows the player's changes until it is destroyed. */
export class QuestMarker {
  /** What it shows. */
  state: QuestMarkerState | null = null;
  readonly #root: THREE.Object3D;
  readonly #giver: QuestGiver;
  readonly #height: number;
  readonly #sources: EventEmitter<{ changed: [] }>[];
  #sprite: OrthoSprite | null = null;
  #bobTime = 0;
  #refreshedAt = -Infinity;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(root: THREE.Object3D, giver: QuestGiver, height: number) {
    this.#root = root;
    this.#giver = giver;
    this.#height = height;
    const player: (EventEmitter & { quests?: EventEmitter }) | null = MC;
    this.#sources = player?.quests ? [player, player.quests] : [];
    for (const source of this.#sources) source.on('changed', this.#noteChange);
    this.#show(giver.getQuestMarkerState());
  }

  /** `height` is the plate's. */
  update(delta: number, height: number): void {
    const sprite = this.#sprite;
    if (!sprite?.visible) return;
    this.#bobTime += delta;
    sprite.position.z = height;
    const isSmall = 2 * Math.min(spriteCam.top, spriteCam.right) < SMALL_WINDOW.side;
    const rest = isSmall ? SMALL_WINDOW.offsetY : QUEST_MARKER_OFFSET_Y;
    sprite.offset.y = rest + QUEST_MARKER_BOB_AMPLITUDE * Math.sin(QUEST_MARKER_BOB_SPEED * this.#bobTime);
  }

  destroy(): void {
    clearTimeout(this.#timer);
    for (const source of this.#sources) source.removeEventListener('changed', this.#noteChange);
    this.#sprite?.removeFromParent().renderSprite.material.dispose();
  }

  /** The first change shows at once, those that follow it closely together. */
  readonly #noteChange = () => {
    if (this.#timer) return;
    const wait = this.#refreshedAt + QUEST_MARKER_MIN_INTERVAL - Date.now();
    if (wait > 0) this.#timer = setTimeout(() => this.#refresh(), Math.min(wait, QUEST_MARKER_MIN_INTERVAL));
    else this.#refresh();
  };

  #refresh(): void {
    this.#timer = undefined;
    this.#refreshedAt = Date.now();
    this.#show(this.#giver.getQuestMarkerState());
  }

  #show(state: QuestMarkerState | null | undefined): void {
    this.state = state ?? null;
    if (state) {
      const map = textureOf(state);
      this.#sprite ??= hangSprite(this.#root, map, this.#height, QUEST_MARKER_OFFSET_Y);
      this.#sprite.scale.set(QUEST_MARKER_SIZE, QUEST_MARKER_SIZE, 1);
      this.#sprite.alwaysShowPlate = true;
      this.#sprite.renderSprite.material.map = map;
    }
    if (this.#sprite) this.#sprite.visible = !!state;
  }
}

function textureOf(state: QuestMarkerState): THREE.Texture {
  const texture = textures.get(state) ?? loadPageTexture(QUEST_MARKER_TEXTURE_PATHS[state]);
  textures.set(state, texture);
  return texture;
}
