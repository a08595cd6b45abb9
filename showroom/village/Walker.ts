import * as THREE from 'three';
import { SkeletonAnimator } from '#src/animators/SkeletonAnimator';
import type { ModelListManager as Models } from '#src/datamanagers/ModelListManager';
import { AnimationData } from '#src/loaders/models/AnimationData';
import type { DummySkeleton } from '#src/loaders/models/SkeletonData';

const WALK = '3DDATA/MOTION/AVATAR/WALK.QMO';
const HEAD = 4;
/** Metres a second, as the motion's feet go. */
const SPEED = 2;

/** Somebody who walks up and down between two places, and tells of the frames in which something happens. */
export class Walker {
  readonly root = new THREE.Group();
  /** Leaves the pose out, as for somebody out of sight. */
  poseCulled = false;
  readonly #from: THREE.Vector3;
  readonly #way: THREE.Vector3;
  readonly #length: number;
  #walked = 0;
  #skeleton: DummySkeleton | undefined;
  #animator: SkeletonAnimator | undefined;
  #isGone = false;

  constructor(from: THREE.Vector3, to: THREE.Vector3, onEvent: (code: number, seconds: number) => void) {
    this.#from = from;
    this.#way = to.clone().sub(from);
    this.#length = this.#way.length();
    this.#way.normalize();
    GDM.get(
      'male_skel',
      'itm_mbody',
      'itm_marms',
      'itm_mfoot',
      'itm_mface',
      'itm_mhair',
      (data, body, arms, foot, face, hair) => {
        if (this.#isGone) return;
        const skeleton = data.create(this.root);
        this.#skeleton = skeleton;
        body.createForSkinned(2, skeleton, this.root);
        arms.createForSkinned(1, skeleton, this.root);
        foot.createForSkinned(1, skeleton, this.root);
        for (const [models, number] of [
          [face, 1],
          [hair, 5],
        ] as const)
          this.#wearOnHead(models, number, skeleton);
        AnimationData.load(WALK, (motion) => {
          if (this.#isGone) return;
          const animator = new SkeletonAnimator(skeleton, motion);
          animator.cullHost = this;
          animator.on('event', (code: number) => onEvent(code, animator.currentTime));
          animator.play();
          this.#animator = animator;
        });
      },
    );
  }

  update(delta: number): void {
    this.#walked = (this.#walked + delta * SPEED) % (2 * this.#length);
    const isBack = this.#walked > this.#length;
    const reach = isBack ? 2 * this.#length - this.#walked : this.#walked;
    this.root.position.copy(this.#from).addScaledVector(this.#way, reach);
    // People face -y.
    this.root.rotation.z = Math.atan2(this.#way.y, this.#way.x) + Math.PI / 2 + (isBack ? Math.PI : 0);
  }

  release(): void {
    this.#isGone = true;
    this.#animator?.stop();
    this.#skeleton?.dispose();
    this.root.removeFromParent();
  }

  #wearOnHead(models: Models, number: number, skeleton: DummySkeleton): void {
    for (const part of models.data.models[number]?.parts ?? []) {
      models._createMesh(part.meshIdx, (geometry) => {
        if (geometry) models._attachRigidPart({ ...part, boneIndex: HEAD }, geometry, skeleton, this.root);
      });
    }
  }
}
