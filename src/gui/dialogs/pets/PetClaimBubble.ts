import './claimBubble.css';
import './petFace.css';
import * as THREE from 'three';
import { HOLD_SOON_SECS } from '#src/gamedata/pets/petAbilities';
import type { MobObject } from '#src/objects/MobObject';
import { createElement } from '#src/platform/dom';
import { isWithin } from '#src/util/isWithin';

/** Metres: from the head to the bubble's point; the head of a pet on a shoulder, and of one without a plate. */
const BUBBLE_LIFT = 0.75;
const PERCHED_LIFT = 0.25;
const USUAL_HEIGHT = 1.2;
/** How far beyond the screen's edge, at 1, the point may lie. */
const IN_VIEW = 1.1;
/** How long a tap waits for the pouch's push before another is taken. */
const BUSY_MS = 1500;

const point = new THREE.Vector3();

/** Floats over the player's own pet while its pouch holds something to take. A tap claims it. */
export class _PetClaimBubble {
  #element: HTMLElement | null = null;
  #tappedAt = 0;
  #askedPouch = false;

  /** Each frame, after the zone's objects have moved. */
  update(): void {
    const pet = Pet.owned ? Pet.getObject() : null;
    if (pet && !this.#askedPouch && netGame) {
      // The server tells of the pouch only when asked, and it may have filled up before this login.
      this.#askedPouch = true;
      netGame.petBag();
    }
    if (pet && hasSomething() && isInView(pet)) this.#show();
    else this.#hide();
  }

  reset(): void {
    this.#askedPouch = false;
    this.#tappedAt = 0;
    this.#hide();
  }

  #show(): void {
    this.#element ??= this.#build();
    const { style, classList } = this.#element;
    const { x, y } = ui.pointerPoint({
      clientX: ((point.x + 1) / 2) * innerWidth,
      clientY: ((1 - point.y) / 2) * innerHeight,
    });
    style.translate = `${Math.round(x)}px ${Math.round(y)}px`;
    classList.toggle('urgent', Pet.bag.some(goesSoon));
    classList.toggle('busy', isWithin(BUSY_MS, this.#tappedAt));
    this.#element.toggleAttribute('hidden', false);
  }

  #hide(): void {
    this.#element?.toggleAttribute('hidden', true);
  }

  #build(): HTMLElement {
    const anchor = createElement('div', 'pet-claim-bubble');
    const box = anchor.appendChild(createElement('div', 'bubble'));
    box.appendChild(createElement('div', 'pet-face')).dataset.mood = 'happy';
    box.append('Claim');
    box.addEventListener('click', (event) => {
      event.preventDefault();
      event.stopPropagation();
      if (isWithin(BUSY_MS, this.#tappedAt) || !netGame || !hasSomething()) return;
      this.#tappedAt = Date.now();
      netGame.petBagTakeAll();
    });
    // First, so that every window lies over it.
    ui._element.prepend(anchor);
    return anchor;
  }
}

const hasSomething = (): boolean => Pet.pouchLoaded && Pet.mayClaim();

function goesSoon(_: unknown, slotNo: number): boolean {
  const seconds = Pet.holdRemain(slotNo);
  return seconds > 0 && seconds <= HOLD_SOON_SECS;
}

/** Leaves the bubble's place in `point`, from -1 to 1 across the screen. */
function isInView({ pawn, position }: MobObject): boolean {
  const isPerched = pawn !== null && PetPerch.isPerched(pawn);
  point.copy(isPerched ? pawn.rootObj.position : position);
  point.z += BUBBLE_LIFT + (isPerched ? PERCHED_LIFT : pawn?._nameTagLocalZ || USUAL_HEIGHT);
  point.project(camera);
  return point.z <= 1 && Math.abs(point.x) <= IN_VIEW && Math.abs(point.y) <= IN_VIEW;
}

declare global {
  var PetClaimBubble: _PetClaimBubble;
}
globalThis.PetClaimBubble = new _PetClaimBubble();
