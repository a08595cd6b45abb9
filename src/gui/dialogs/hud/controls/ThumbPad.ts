import './thumbpad.css';
import { Drag } from '#src/gui/pointer/Drag';
import type { ScreenPoint } from '#src/types/ScreenPoint';
import type { StickVector } from '#src/types/StickVector';

/** Within this share of the radius the knob moves, but asks for nothing. */
const DEAD_ZONE = 0.18;

export interface Deflection extends StickVector {
  readonly magnitude: number;
}

/** A round pad with a knob, which follows one finger or the mouse. Other fingers are free for other things. */
export class ThumbPad {
  /** None at rest. */
  vector: Deflection | null = null;
  readonly #pad: HTMLElement;
  readonly #knob: HTMLElement;
  readonly #deflected: (isDeflected: boolean) => void;
  #drag: Drag | null = null;

  constructor(pad: HTMLElement, deflected: (isDeflected: boolean) => void) {
    this.#pad = pad;
    this.#knob = pad.querySelector('.thumb-knob')!;
    this.#deflected = deflected;
    pad.addEventListener('mousedown', (event) => event.button === 0 && this.#press(event));
    pad.addEventListener('touchstart', (event) => this.#press(event), { passive: false });
  }

  get isHeld(): boolean {
    return this.#drag !== null;
  }

  release(): void {
    this.#drag?.cancel();
  }

  /** Measured once: the pointer is compared with the painted pad, the knob is moved in the pad's own pixels. */
  #press(event: MouseEvent | TouchEvent): void {
    event.preventDefault();
    if (this.#drag) return;
    const { left, top, width, height } = this.#pad.getBoundingClientRect();
    const radius = Math.max(1, width / 2);
    const reach = this.#pad.offsetWidth / 2;
    const track = ({ clientX, clientY }: ScreenPoint) =>
      this.#deflect((clientX - left - width / 2) / radius, (clientY - top - height / 2) / radius, reach);
    this.#drag = new Drag(event, {
      slop: 0,
      move: ({ point }) => track(point),
      end: () => {
        this.#drag = null;
        this.#deflect(0, 0, reach);
      },
    });
    track(this.#drag.point);
  }

  /** By so many radii; beyond the rim only the direction counts. */
  #deflect(across: number, down: number, reach: number): void {
    const distance = Math.hypot(across, down);
    const [x, y] = [across / Math.max(1, distance), down / Math.max(1, distance)];
    this.#knob.style.transform = `translate(${x * reach}px, ${y * reach}px)`;
    this.vector = distance < DEAD_ZONE ? null : { x, y, magnitude: Math.min(distance, 1) };
    this.#deflected(this.vector !== null);
  }
}
