/*
 * Gives a role a body, a name plate and, if it has something to say, a chat balloon. The
 * constructor copies the role's fields onto the actor itself, so the actor can be handed on as a
 * zone object, and starts loading the model. The model arrives through callbacks, so the root may
 * still be empty when the constructor returns. nameIt is a separate, later step that hangs the
 * sprites on the same root, and change alters fields and tells the listeners.
 */
import * as THREE from 'three';
import { SkeletonAnimator } from '#src/animators/SkeletonAnimator';
import { AnimationData } from '#src/loaders/models/AnimationData';
import { SkeletonData } from '#src/loaders/models/SkeletonData';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { OrthoSprite } from '#src/render/OrthoSprite';
import { EventEmitter } from '#src/util/EventEmitter';

/** Pixels from the head to a balloon's tip. */
const BALLOON_LIFT = 90;
/**
 * Index of the bone that face and hair are fixed to.
 */
const AVATAR_HEAD = 4;

export interface Role {
  /** Of a villager or creature: its number. Players are dressed by theirs. */
  look: number;
  /** Metres above the feet at which the plate hangs. */
  height: number;
  /**
   * Scale of the whole root, sprites' places included. Left out, the root keeps its scale of 1.
   */
  size?: number;
  says?: string;
  fields: Partial<ZoneObject> & { name: string; type: string };
}

type Changeable = { -readonly [K in keyof ZoneObject]: ZoneObject[K] };

/** Somebody to hang a name over. */
export class Actor extends EventEmitter {
  readonly rootObj = new THREE.Group();
  readonly role: Role;
  /**
   * Declared only, so it stays undefined until nameIt has run.
   */
  declare pawn: { rootObj: THREE.Object3D; nameTag: OrthoSprite };

  constructor(role: Role, serverObjectIdx: number) {
    super();
    this.role = role;
    Object.assign(this, role.fields, { serverObjectIdx });
    // Players are dressed whatever their look, 0 included. For the other types a look of 0 means
    // that no model is loaded.
    if (role.fields.type === 'char' || role.fields.type === 'local') this.#dress(role.look);
    else if (role.look) this.#embody(role.look);
    if (role.size) this.rootObj.scale.setScalar(role.size);
  }

  /**
   * The same object, not a copy, seen as a zone object whose fields may be written.
   */
  get fields(): Changeable {
    return this as unknown as Changeable;
  }

  /** The plate reads the local player, so it comes when that one is there. */
  nameIt(): void {
    const texture = ui.createNamePlate(this.fields);
    const { width, height } = texture.image as HTMLCanvasElement;
    // Items have a fixed offset. For the others a plate taller than 64 pixels is shifted by half
    // the surplus: a height of 96 with no top extra gives -48 + 16 = -32.
    const down = this.fields.type === 'item' ? -36 : -48 + (height - 64) / 2 - texture.plateTopExtra;
    const nameTag = this.#hang(texture, width, height, down);
    Object.assign(nameTag, { isNamePlate: true, plateOwner: this });
    nameTag.alwaysShowPlate = this.fields.type === 'npc' || this.fields.type === 'item';
    this.pawn = { rootObj: this.rootObj, nameTag };
    const balloon = ui.createChatBalloon(this.role.says);
    if (balloon) {
      // The offset is that of the balloon's middle, hence the half height: a balloon 40 pixels
      // high gets -90 - 20 = -110.
      this.#hang(balloon.texture, balloon.width, balloon.height, -BALLOON_LIFT - balloon.height / 2);
    }
  }

  change(fields: Partial<Changeable>, event: string): void {
    // The fields are written before the event goes out, so listeners read the new values.
    Object.assign(this, fields);
    this.emit(event);
  }

  #hang(map: THREE.Texture, width: number, height: number, down: number): OrthoSprite {
    const sprite = new OrthoSprite(new THREE.SpriteMaterial({ map, depthWrite: false }), new THREE.Vector2(0, down));
    // The sprite is a child of the scaled root, so the height is divided by the scale first: 2
    // metres at size 2 become 1 here and 2 again in the world.
    sprite.position.z = this.role.height / (this.role.size ?? 1);
    sprite.scale.set(width, height, 1);
    this.rootObj.add(sprite);
    return sprite;
  }

  #embody(look: number): void {
    // Each step waits for the one before: the lists name the skeleton, and both the meshes and the
    // animator need the skeleton that was created from it.
    GDM.get('npc_chars', 'npc_models', (list, models) => {
      const character = list.characters[look]!;
      SkeletonData.load(list.skeletons[character.skeletonIdx], (data) => {
        const skeleton = data.create(this.rootObj);
        for (const model of character.models) models.createForSkinned(model, skeleton, this.rootObj);
        AnimationData.load(list.animations[character.animations.get(0)!], (motion) => {
          new SkeletonAnimator(skeleton, motion).play();
        });
      });
    });
  }

  #dress(look: number): void {
    GDM.get('male_skel', 'itm_mbody', 'itm_marms', 'itm_mfoot', 'itm_mface', 'itm_mhair', (data, ...wardrobe) => {
      const skeleton = data.create(this.rootObj);
      const [body, arms, foot, ...head] = wardrobe;
      // Model 0 is what is left when nothing is worn.
      for (const models of [body, arms, foot])
        models.createForSkinned(models.data.models[look] ? look : 0, skeleton, this.rootObj);
      for (const [i, models] of head.entries()) {
        // The first of the two is the face, always model 1. The second is the hair at five times
        // the look, so look 2 takes model 10. A missing model yields no parts.
        for (const part of models.data.models[i ? look * 5 : 1]?.parts ?? []) {
          models._createMesh(part.meshIdx, (geometry) => {
            // A copy with another bone, so the part in the shared table keeps its own index.
            const onHead = { ...part, boneIndex: AVATAR_HEAD };
            if (geometry) models._attachRigidPart(onHead, geometry, skeleton, this.rootObj);
          });
        }
      }
      AnimationData.load('3DDATA/MOTION/AVATAR/STOP1.QMO', (motion) => {
        new SkeletonAnimator(skeleton, motion).play();
      });
    });
  }
}
