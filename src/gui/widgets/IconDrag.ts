import type { IconSlot } from './IconSlot';

interface Point {
  clientX: number;
  clientY: number;
}

/** The name by which a slot's window knows it, such as `equip-slot-7`. */
const SLOT_NAME = /[a-z-]+-slot-\d+/;

/** An icon on its way from one slot to another, under the pointer. */
export class IconDrag {
  lifted = false;
  readonly #slot: IconSlot;
  readonly #icon: HTMLElement;
  readonly #press: Point;
  readonly #home: DOMRect;

  constructor(slot: IconSlot, press: Point) {
    this.#slot = slot;
    this.#icon = slot._iconElement!;
    this.#press = press;
    this.#home = this.#icon.getBoundingClientRect();
  }

  move(point: Point): void {
    if (!this.lifted) this.#lift();
    const x = ui.toCanvas(this.#home.left + point.clientX - this.#press.clientX);
    const y = ui.toCanvas(this.#home.top + point.clientY - this.#press.clientY);
    this.#icon.style.translate = `${x}px ${y}px`;
  }

  /** Puts the icon back, and reports what it was dropped on; without a point, nothing. */
  finish(point: Point | null): void {
    this.#icon.classList.remove('lifted');
    this.#icon.style.zIndex = this.#icon.style.translate = '';
    this.#slot._element.append(this.#icon);
    const target = point && targetAt(point, this.#slot._element);
    if (target) this.#slot.emit('swap', target);
  }

  #lift(): void {
    this.lifted = true;
    tooltipManager.hideTooltip();
    this.#icon.classList.add('lifted');
    this.#icon.style.zIndex = String((this.#slot.constructor as typeof IconSlot).MOVE_Z);
    ui._element.append(this.#icon);
  }
}

function targetAt(point: Point, home: HTMLElement): string | null {
  const element = document.elementFromPoint(point.clientX, point.clientY);
  // The 3D view, not the small pictures that windows draw.
  if (element instanceof HTMLCanvasElement && !ui._element.contains(element)) return 'drop';
  const slot = element?.closest('.slot');
  return slot && slot !== home ? (slot.className.match(SLOT_NAME)?.[0] ?? null) : null;
}
