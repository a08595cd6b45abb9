import { SND } from '#src/audio/SND';
import type { ZoneObject } from '#src/objects/ZoneObject';

/** Metres around the player. */
const TARGET_SEARCH_RANGE = 30;

const distanceOf = ({ position }: ZoneObject) => (MC ? position.distanceTo(MC.position) : Number.POSITIVE_INFINITY);

export const isInSearchRange = (object: ZoneObject): boolean => distanceOf(object) <= TARGET_SEARCH_RANGE;

/** What the player could attack from here, nearest first. It walks all objects: not for every frame. */
export function attackableObjects(): ZoneObject[] {
  const objects: readonly ZoneObject[] = GZM.objects?.liveObjects ?? [];
  return objects
    .filter((object) => !object.isDead && isInSearchRange(object) && GC.canAttackObj(object))
    .sort((a, b) => distanceOf(a) - distanceOf(b));
}

/** The player's one target. It keeps `MC.target`, the object's `selected` and the HUD in step. */
export class Targeting {
  #target: ZoneObject | null = null;
  readonly #show: (target: ZoneObject | null) => void;

  constructor(show: (target: ZoneObject | null) => void) {
    this.#show = show;
  }

  get target(): ZoneObject | null {
    return this.#target;
  }

  set(target: ZoneObject | null): void {
    const previous = this.#target;
    this.#target = target;
    if (MC) MC.target = target?.ref ?? null;
    if (previous && previous !== target) {
      previous.selected = false;
      previous.emit('deselected');
    }
    if (target && previous !== target) {
      target.selected = true;
      target.emit('selected');
    }
    this.#show(target);
  }

  clear(): void {
    this.set(null);
  }

  /** A corpse goes without a word from the server, and its index may be the next monster's. */
  dropIfUnseen(): void {
    const target = this.#target;
    if (target && (target.ref.object !== target || GC.isStealthHidden(target))) this.clear();
  }

  isAttackable(): boolean {
    return this.#target !== null && !this.#target.isDead && GC.canAttackObj(this.#target);
  }

  /** The Target button: the next one farther out, and after the last the nearest again. */
  cycle(): void {
    const candidates = attackableObjects();
    const held = this.#target ? candidates.indexOf(this.#target) : -1;
    this.choose(candidates[(held + 1) % candidates.length]);
  }

  /** What a button found. With nothing the old target goes too, or skills would still be cast at it. */
  choose(found: ZoneObject | undefined): void {
    if (!found) SoundEvents.ui(SND.CLICK_FORBIDDEN);
    this.set(found ?? null);
  }
}
