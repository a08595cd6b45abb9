import { EPSILON } from '#src/constants/units';
import type { GroundPoint } from '#src/maps/types';
import { isTextField } from '#src/platform/isTextField';
import type { StickVector } from '#src/types/StickVector';

// W, A, S and D
const RLGL_KEY_FORWARD = 87;
const RLGL_KEY_LEFT = 65;
const RLGL_KEY_BACK = 83;
const RLGL_KEY_RIGHT = 68;

/** The keys that run in the Red Light race, and nowhere else. */
export class RaceKeys {
  readonly #held = new Set<number>();

  press({ target, ctrlKey, altKey, metaKey, keyCode }: KeyboardEvent): void {
    // The free camera flies by the same keys.
    if (!isTextField(target) && !ctrlKey && !altKey && !metaKey && !FreeCam.isActive()) this.#held.add(keyCode);
  }

  release({ keyCode }: KeyboardEvent): void {
    this.#held.delete(keyCode);
  }

  releaseAll(): void {
    this.#held.clear();
  }

  /** As a stick that is pushed all the way. */
  vector(): StickVector | null {
    if (!RedLight.isRacing()) return null;
    return unit(this.#axis(RLGL_KEY_LEFT, RLGL_KEY_RIGHT), this.#axis(RLGL_KEY_FORWARD, RLGL_KEY_BACK));
  }

  #axis(less: number, more: number): number {
    return Number(this.#held.has(more)) - Number(this.#held.has(less));
  }
}

/** From the start to the finish: there W leads, wherever the camera looks. */
export function trackDirection(): GroundPoint | null {
  const { startLine, finishLine } = RedLight;
  return startLine && finishLine ? unit(finishLine.x - startLine.x, finishLine.y - startLine.y) : null;
}

function unit(x: number, y: number): GroundPoint | null {
  const length = Math.hypot(x, y);
  return length < EPSILON ? null : { x: x / length, y: y / length };
}
