import type { ScreenPoint } from '#src/types/ScreenPoint';
import type { Box } from '../../placement';
import type { IconSlot } from './IconSlot';

/** The name by which a slot's window knows it, such as `equip-slot-7`. */
const SLOT_NAME = /[a-z-]+-slot-\d+/;

/** A slot's icon on its way to another, above all windows. */
export class LiftedIcon {
  readonly #slot: HTMLElement;
  readonly #icon: HTMLElement;
  readonly #home: Box;

  constructor(slot: IconSlot) {
    this.#slot = slot._element;
    this.#icon = slot._iconElement!;
    this.#home = ui.rect(this.#icon);
    this.#icon.classList.add('lifted');
    this.#icon.style.zIndex = String(ui.IconSlot.MOVE_Z);
    ui._element.append(this.#icon);
    // For the style sheets. Were they to ask the root with `:has`, each new window would have the HUD styled anew.
    ui._element.dataset.lifting = this.#icon.className.includes('skill-iconsheet') ? 'skill' : 'item';
  }

  /** From its place in the slot, in screen pixels. */
  moveBy(dx: number, dy: number): void {
    this.#icon.style.translate = `${this.#home.left + ui.toCanvas(dx)}px ${this.#home.top + ui.toCanvas(dy)}px`;
  }

  putBack(): void {
    this.#icon.classList.remove('lifted');
    this.#icon.style.zIndex = this.#icon.style.translate = '';
    this.#slot.append(this.#icon);
    // Another finger may still hold one.
    if (!ui._element.querySelector(':scope > .lifted')) delete ui._element.dataset.lifting;
  }

  /** The name of the other slot at that point, or `drop` for the 3D view. */
  targetAt(point: ScreenPoint): string | null {
    const element = document.elementFromPoint(point.clientX, point.clientY);
    // The 3D view, not the small pictures that windows draw.
    if (element instanceof HTMLCanvasElement && !ui._element.contains(element)) return 'drop';
    const slot = element?.closest('.slot');
    return slot && slot !== this.#slot ? (slot.className.match(SLOT_NAME)?.[0] ?? null) : null;
  }
}
