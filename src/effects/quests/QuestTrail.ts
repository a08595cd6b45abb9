import * as THREE from 'three';
import type { TrackedQuest } from '../../gamedata/quests/guide/types';
import { OrthoSprite } from '../../render/sprites/OrthoSprite';
import { distanceBetween } from '../../util/distanceBetween';
import { Font } from '../../util/Font';
import { createStageRoot } from '../stage/pieces';
import { type TrailGround, TrailPath } from './TrailPath';
import { TrailRibbon } from './TrailRibbon';

/** Lengths are metres. */
const MAX_LENGTH = 80;
/** So near, the target counts as reached. */
const MIN_DISTANCE = 4;
const LABEL_LIFT = 1.5;
/** In pixels, upwards: straight ahead, where one mostly walks, the label would lie behind the player's own bars. */
const LABEL_OFFSET = new THREE.Vector2(0, -42);
const REBUILD_MS = 50;

export interface TrailMap extends TrailGround {
  readonly isLoaded: boolean;
  readonly rootObj: THREE.Object3D;
}

const aim = new THREE.Vector2();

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
    const now = Date.now();
    if (now < this.nextBuildAt) return;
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
    this.label = Object.assign(new OrthoSprite(new THREE.SpriteMaterial({ depthWrite: false }), LABEL_OFFSET), {
      name: 'QuestTrailDistance',
      isNamePlate: true,
      alwaysShowPlate: true,
    });
    this.#write('0m');
    QuestTrail.sprites.push(this.label);
    this.rootObj = createStageRoot('QuestTrail');
    map.rootObj.add(this.rootObj.add(this.#ribbon.mesh, this.label));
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
