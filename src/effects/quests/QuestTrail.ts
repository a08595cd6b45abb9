import * as THREE from 'three';
import type { TrackedQuest } from '../../gamedata/quests/guide/types';
import { OrthoSprite } from '../../render/sprites/OrthoSprite';
import { distanceBetween } from '../../util/distanceBetween';
import { Font } from '../../util/Font';
import { isPaused } from '../../util/isPaused';
import { createStageRoot } from '../stage/pieces';
import { type TrailGround, TrailPath } from './TrailPath';
import { TrailRibbon } from './TrailRibbon';

/** Lengths are metres. */
const MAX_LENGTH = 80;
/** So near, the target counts as reached. */
const MIN_DISTANCE = 4;
const LABEL_LIFT = 1.5;
/** In pixels, upwards: straight ahead, where one mostly walks, the label would lie behind the player's own bars. */
const LABEL_RISE = 42;
/** The player's figure, and the share of that height which it takes to either side. */
const FIGURE_HEIGHT = 2;
const FIGURE_SPREAD = 0.25;
const REBUILD_MS = 50;

export interface TrailMap extends TrailGround {
  readonly isLoaded: boolean;
  readonly rootObj: THREE.Object3D;
}

const aim = new THREE.Vector2();
const feet = new THREE.Vector3();
const crown = new THREE.Vector3();
const spot = new THREE.Vector3();

/** In pixels from the window's middle. */
const toScreen = (place: THREE.Vector3): THREE.Vector3 => place.project(camera).unproject(spriteCam);

/** Dots on the ground from the player's feet towards what the tracker follows, and how far that is. Each map has one. */
export class QuestTrail {
  /** The labels of all trails that are built, for the sprite pass. */
  static readonly sprites: OrthoSprite[] = [];

  rootObj: THREE.Object3D | null = null;
  label: OrthoSprite | null = null;
  labelText = '';
  hostMap: TrailMap | null = null;
  nextBuildAt = 0;
  readonly path = new TrailPath();
  #ribbon: TrailRibbon | null = null;
  /** On which side of the figure the label waits: 1 is the right one. */
  #side = 0;

  get mesh(): TrailRibbon['mesh'] | null {
    return this.#ribbon?.mesh ?? null;
  }

  sync(map: TrailMap | null, tracked: TrackedQuest | null): void {
    const target = tracked?.target;
    const from = MC?.position;
    const isWanted = map?.isLoaded && target?.sameZone && from && Settings.get('showQuestTrail');
    const distance = isWanted ? distanceBetween(target, from) : 0;
    if (!isWanted || !(distance > MIN_DISTANCE)) {
      this.hide();
      return;
    }
    if (this.label?.visible) this.#keepOff(from, this.label);
    if (isPaused(REBUILD_MS, this.nextBuildAt)) return;
    const now = Date.now();
    if (this.hostMap !== map) this.#buildOn(map);
    this.nextBuildAt = now + REBUILD_MS;

    const share = Math.min(1, MAX_LENGTH / distance);
    aim.set(from.x + (target.x - from.x) * share, from.y + (target.y - from.y) * share);
    this.path.lay(map, from, aim, now);
    const ribbon = this.#ribbon!;
    const label = this.label!;
    ribbon.mesh.visible = label.visible = ribbon.follow(this.path, map, map.rootObj.position);
    if (!label.visible) return;
    label.position.copy(ribbon.ribs[0]).z += LABEL_LIFT;
    this.#write(QuestGuide.formatDistance(distance));
  }

  /** It stays built: the next target may be a step away. */
  hide(): void {
    if (this.#ribbon && this.label) this.#ribbon.mesh.visible = this.label.visible = false;
  }

  /** The textures stay: they are everybody's. */
  clear(): void {
    this.rootObj?.removeFromParent();
    this.#ribbon?.dispose();
    if (this.label) {
      QuestTrail.sprites.splice(QuestTrail.sprites.indexOf(this.label), 1);
      this.label.renderSprite.material.dispose();
    }
    this.rootObj = this.#ribbon = this.label = this.hostMap = null;
    this.labelText = '';
    this.nextBuildAt = 0;
    this.path.reset();
  }

  #buildOn(map: TrailMap): void {
    this.clear();
    this.hostMap = map;
    this.#ribbon = new TrailRibbon();
    this.label = Object.assign(new OrthoSprite(new THREE.SpriteMaterial({ depthWrite: false, depthTest: false })), {
      name: 'QuestTrailDistance',
      isNamePlate: true,
      alwaysShowPlate: true,
    });
    this.label.offset.y = -LABEL_RISE;
    this.#write('0m');
    QuestTrail.sprites.push(this.label);
    this.rootObj = createStageRoot('QuestTrail');
    map.rootObj.add(this.rootObj.add(this.#ribbon.mesh, this.label));
  }

  /** While the label would stand before the player's figure, it moves aside on the screen. */
  #keepOff(player: THREE.Vector3Like, label: OrthoSprite): void {
    toScreen(feet.copy(player));
    toScreen(crown.copy(player).setZ(player.z + FIGURE_HEIGHT));
    const { x, y } = toScreen(spot.setFromMatrixPosition(label.matrixWorld));
    const room = FIGURE_SPREAD * (crown.y - feet.y) + label.scale.x / 2;
    const isOver = Math.abs(x - feet.x) < room && y + LABEL_RISE > feet.y && y + LABEL_RISE < crown.y;
    this.#side = isOver ? this.#side || (x < feet.x ? -1 : 1) : 0;
    label.offset.x = isOver ? Math.round(feet.x + this.#side * room - x) : 0;
  }

  #write(text: string): void {
    if (text === this.labelText) return;
    this.labelText = text;
    const texture = Font.createTEXTure(Font.FONT.OUTLINE_BOLD_16, text);
    const { width, height } = texture.image as HTMLCanvasElement;
    this.label!.renderSprite.material.map = texture;
    this.label!.scale.set(width, height, 1);
  }
}

declare global {
  var QuestTrail: typeof import('./QuestTrail').QuestTrail;
}
globalThis.QuestTrail = QuestTrail;
