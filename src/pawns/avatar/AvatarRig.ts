import type { SkeletonData } from '../../loaders/models/SkeletonData';
import { mergeRideSkeleton } from './riding/mergeRideSkeleton';

export const GENDERSKELNAMES = ['male_skel', 'female_skel'] as const;

/** For a gender that a server names: one that has no body is shown with the first. */
export const shownGender = (gender: number): number => (gender in GENDERSKELNAMES ? gender : 0);

/** Which skeleton an avatar's body stands on: that of its gender, with a rider's bones while it rides. */
export class AvatarRig {
  /** 0 for men, 1 for women; -1 until it is set. */
  gender = -1;
  /** The body is on the riding rig, or on its way there. */
  _ridingSkeleton = false;
  /** Of all builds in flight only the one with the latest token lands. */
  #riderSkelToken = 0;
  /** Whoever set the gender dresses the body next, even if it gets on a mount before it stands. */
  #onGenderBuilt: (() => void) | undefined;
  readonly #rebuildBody: (data: SkeletonData) => void;

  constructor(rebuildBody: (data: SkeletonData) => void) {
    this.#rebuildBody = rebuildBody;
  }

  setGender(gender: number, callback?: () => void): void {
    if (gender === this.gender) return;
    this.gender = gender;
    if (!GENDERSKELNAMES[gender]) throw new Error(`Invalid gender specified (${gender})`);
    this.#onGenderBuilt = callback;
    this.#build();
  }

  setRiding(riding: boolean, callback?: () => void): void {
    if (riding === this._ridingSkeleton) {
      callback?.();
      return;
    }
    this._ridingSkeleton = riding;
    this.#build(callback);
  }

  /** Drops what is in flight. */
  cancel(): void {
    this.#riderSkelToken++;
  }

  #build(callback?: () => void): void {
    const token = ++this.#riderSkelToken;
    this.#loadRiderSkeleton((data) => {
      if (token !== this.#riderSkelToken) return;
      const onGenderBuilt = this.#onGenderBuilt;
      this.#onGenderBuilt = undefined;
      this.#rebuildBody(data);
      onGenderBuilt?.();
      callback?.();
    });
  }

  #loadRiderSkeleton(callback: (data: SkeletonData) => void): void {
    const name = GENDERSKELNAMES[this.gender];
    if (!name) return;
    GDM.get(name, (standing) => {
      if (this._ridingSkeleton) GDM.get('ride_skel', (riding) => callback(mergeRideSkeleton(standing, riding)));
      else callback(standing);
    });
  }
}
