import type * as THREE from 'three';
import { isApart } from '../../types/ScreenPoint';
import type { EditorPanel } from './EditorPanel';

/** What an editor reads of a mouse event. */
export type Pointer = Pick<MouseEvent, 'button' | 'shiftKey' | 'clientX' | 'clientY'>;

export const PRIMARY_BUTTON = 0;
/** Pixels on either axis up to which a press is still a click. */
const DRAG_SLOP = 12;

export const isDragged = (press: Pointer, now: Pointer): boolean => isApart(press, now, DRAG_SLOP);

/**
 * A tool with which staff correct the world by hand. It grants nothing: the server opens it, and checks each change
 * again. The mouse handlers answer whether the editor took the event; what it leaves goes on to the world.
 */
export abstract class WorldEditor {
  protected panel: EditorPanel | null = null;

  get enabled(): boolean {
    return this.panel !== null;
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(on: boolean): void {
    if (on === this.enabled) return;
    this.panel?.remove();
    this.panel = on ? this.buildPanel().on('close', () => this.setEnabled(false)) : null;
    if (on) this.opened();
    else this.closed();
  }

  abstract update(): void;
  abstract onMouseDown(event: Pointer, ray: THREE.Raycaster): boolean;
  abstract onMouseMove(event: Pointer, ray: THREE.Raycaster): boolean;
  abstract onMouseUp(event: Pointer): boolean;

  protected abstract buildPanel(): EditorPanel;
  protected abstract opened(): void;
  protected abstract closed(): void;
}
