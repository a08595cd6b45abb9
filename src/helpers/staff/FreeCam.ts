import { ADMIN_ACCESS } from '../../gamedata/staff/ADMIN_ACCESS';
import { Chrome } from './camera/Chrome';
import { Flight, type LentRig } from './camera/Flight';
import { MapBar } from './camera/MapBar';
import { TripleTap } from './camera/TripleTap';

const MODE = { OFF: 0, HUD: 1, CAMERA: 2 } as const;
type Mode = (typeof MODE)[keyof typeof MODE];

const ESCAPE = 27;
const RIGHT_BUTTON = 2;

const CAMERA_HINT = [
  'Free camera',
  'W A S D move',
  'Q / E down / up',
  'right-drag to look',
  'Shift faster, Ctrl slower',
  'map picker top-left',
  'Esc to exit',
];

/**
 * Two ways to see the world without the interface, with one way out. Everybody may hide it, and plays on; staff may also
 * take the camera off their character and fly it.
 */
export class _FreeCam {
  readonly MODE = MODE;
  readonly ADMIN_ACCESS = ADMIN_ACCESS;
  mode: Mode = MODE.OFF;

  readonly #flight = new Flight();
  #rig: LentRig | null = null;
  #chrome: Chrome | null = null;
  #mapBar: MapBar | null = null;
  #listening: AbortController | null = null;

  /** The game state lends these for a session. */
  setRig(camera: LentRig['camera'], controls: LentRig['controls'], anchor: LentRig['anchor']): void {
    this.#rig = { camera, controls, anchor };
  }

  clearRig(): void {
    this.#rig = null;
  }

  isActive(): boolean {
    return this.mode !== MODE.OFF;
  }

  isCamera(): boolean {
    return this.mode === MODE.CAMERA;
  }

  /** Who flies keeps the names: they are what one flies out to see. */
  platesHidden(): boolean {
    return this.mode === MODE.HUD;
  }

  canUseCamera(): boolean {
    if (!this.#rig || ui.layoutMode() !== 'desktop' || KingOfTheDragon.isWatching()) return false;
    return Number(MC?.accessLevel) >= this.ADMIN_ACCESS;
  }

  enterHud(): void {
    if (this.mode === MODE.HUD) return;
    const wayBack = ui.hasCoarsePointer() ? 'triple-tap to bring it back' : 'press Esc to bring it back';
    this.#enter(MODE.HUD, ['Interface hidden', wayBack]);
  }

  enterCamera(): boolean {
    if (!this.canUseCamera()) return false;
    if (this.isCamera()) return true;
    this.#enter(MODE.CAMERA, CAMERA_HINT);
    this.#flight.takeOff(this.#rig!);
    this.#mapBar = new MapBar();
    return true;
  }

  exit(): void {
    this.mode = MODE.OFF;
    this.#listening?.abort();
    this.#mapBar?.remove();
    this.#chrome?.bringBack();
    this.#listening = this.#mapBar = this.#chrome = null;
    this.#flight.land();
  }

  /** One frame of flight; seconds. */
  update(delta: number): void {
    this.#flight.update(delta);
    this.#mapBar?.update();
  }

  #enter(mode: Mode, hint: readonly string[]): void {
    this.exit();
    this.mode = mode;
    this.#chrome = new Chrome(hint);
    this.#listening = new AbortController();
    this.#listen(this.#listening.signal);
  }

  /** On the document itself, so that they are heard whatever else listens. None stops an event. */
  #listen(signal: AbortSignal): void {
    const flight = this.#flight;
    const taps = new TripleTap();
    const first = { signal, capture: true };
    document.addEventListener('keydown', (event) => this.#keyDown(event), first);
    document.addEventListener('keyup', ({ keyCode }) => flight.release(keyCode), first);
    document.addEventListener('mousedown', (event) => this.#mouseDown(event), first);
    document.addEventListener('contextmenu', (event) => event.preventDefault(), first);
    document.addEventListener('mousemove', (event) => flight.look(event), { signal });
    document.addEventListener('mouseup', ({ button }) => button === RIGHT_BUTTON && flight.endLook(), { signal });
    document.addEventListener('touchend', (event) => taps.isCompletedBy(event) && this.exit(), { signal });
    // What is released in another window never tells.
    addEventListener('blur', () => flight.letGo(), { signal });
  }

  #keyDown(event: KeyboardEvent): void {
    if (event.keyCode === ESCAPE) {
      event.preventDefault();
      this.exit();
    } else if (this.isCamera() && !this.#mapBar?.holds(event.target) && this.#flight.press(event.keyCode)) {
      event.preventDefault();
    }
  }

  #mouseDown(event: MouseEvent): void {
    if (!this.isCamera() || event.button !== RIGHT_BUTTON) return;
    event.preventDefault();
    this.#flight.beginLook(event);
  }
}

declare global {
  var FreeCam: _FreeCam;
}
globalThis.FreeCam = new _FreeCam();
