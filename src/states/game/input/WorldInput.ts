/*
 * Subscribes to the input events and passes them on: presses to the picker, touches through Taps,
 * keys to the set that Steering reads. One HoldWalk serves mouse and fingers alike, so whatever
 * interrupts a held walk ends it there. Between events, update() runs steering and the hold by the
 * given time. Onlookers, the free camera and the map editors are checked before a mouse press
 * reaches the world.
 */
import { rayThrough } from '#src/controls/rayThrough';
import { EDITORS } from '#src/maps/editors/editors';
import { Subscriptions } from '#src/util/Subscriptions';
import type { GameState } from '../GameState';
import { isInCameraScene, isOnlooker } from '../spectating';
import { HoldWalk } from './HoldWalk';
import { cursorFor, setWorldCursor } from './hoverCursor';
import { Picker } from './Picker';
import { RaceKeys } from './RaceKeys';
import { Steering } from './Steering';
import { Taps } from './Taps';

const LEFT = 0;
/** Its bit of `buttons`. */
const LEFT_HELD = 1;

/** Hears mouse, fingers, stick and keys over the world, and hands each to the part that knows what it means. */
export class WorldInput {
  readonly steering: Steering;
  readonly #game: GameState;
  readonly #picker: Picker;
  readonly #hold: HoldWalk;
  readonly #keys = new RaceKeys();
  /**
   * Null while not listening.
   */
  #subscriptions: Subscriptions | null = null;

  constructor(game: GameState) {
    this.#game = game;
    this.#picker = new Picker(game);
    this.#hold = new HoldWalk(game.following);
    // Steering must get the very key set that the key events fill.
    this.steering = new Steering(game.rig, game.following, this.#keys);
  }

  /**
   * Pair each call with stopListening(): a second one in a row would overwrite the only handle to
   * the first subscriptions.
   */
  listen(): void {
    const taps = new Taps(this.#picker, this.#hold, this.#game.rig);
    this.#subscriptions = new Subscriptions(InputManager, {
      mousemove: (event) => this.#move(event),
      mousedown: (event) => this.#press(event),
      mousewheel: () => this.#wheel(),
      dblclick: (event) => this.#doubleClick(event),
      touchstart: (event) => taps.start(event),
      touchmove: (event) => taps.move(event),
      touchend: (event) => taps.end(event),
      touchcancel: () => taps.cancel(),
      mouseup: (event) => this.#release(event),
      keydown: (event) => this.#keys.press(event),
      keyup: (event) => this.#keys.release(event),
    });
    // A field, not a fresh arrow function, because removeEventListener needs the same reference.
    addEventListener('blur', this.#letGo);
  }

  stopListening(): void {
    this.#subscriptions?.dispose();
    this.#subscriptions = null;
    removeEventListener('blur', this.#letGo);
    // No mouseup or keyup will be heard from here on, so a held walk or key would stay held.
    this.#letGo();
  }

  /** Nothing that was meant for one place carries over to the next. */
  reset(): void {
    this.#hold.end();
    // A stick still pushed is ignored until it is let go; held race keys go on.
    this.steering.reset();
    this.#picker.marker.remove();
    setWorldCursor(null);
  }

  update(now: number): void {
    this.steering.update(this.#game.gameUI?.joystick?.vector(), now);
    // The stick takes over: while it shows, a held walk ends on every update.
    if (this.isStickOnScreen()) this.#hold.end();
    this.#hold.update(now);
  }

  /** It comes and goes with the panels around it, so the setting doesn't tell. */
  isStickOnScreen(): boolean {
    return this.#game.gameUI?.joystick?.isActive() ?? false;
  }

  #press(event: MouseEvent): void {
    event.preventDefault();
    if (isOnlooker()) this.#hold.end();
    if (isOnlooker() || FreeCam.isCamera()) return;
    // The first editor that takes the press ends the search, and the world doesn't get it.
    if (EDITORS.some((editor) => editor.onMouseDown(event, rayThrough(event)))) return;
    this.#game.rig.noteInput();
    // Only a walk on bare ground can be held; pick() returns false for objects and refusals.
    if (event.button === LEFT && this.#picker.pick(event, false)) this.#hold.beginWithMouse(event);
  }

  #move(event: MouseEvent): void {
    if (isOnlooker()) {
      this.#hold.end();
      setWorldCursor(null);
    } else if (!FreeCam.isCamera()) {
      const ray = rayThrough(event);
      if (EDITORS.some((editor) => editor.onMouseMove(event, ray))) return;
      // A move event's `button` doesn't tell what is held, but the `buttons` mask does: 3, left
      // and right together, gives true, and 2 gives false.
      this.#hold.noteMouse(event, Boolean(event.buttons & LEFT_HELD));
      setWorldCursor(cursorFor(GZM.objectRayPick(ray)));
    }
  }

  #release(event: MouseEvent): void {
    if (event.button === LEFT && !EDITORS.some((editor) => editor.onMouseUp(event))) this.#hold.end();
  }

  #wheel(): void {
    if (!isInCameraScene()) this.#game.rig.noteInput();
  }

  #doubleClick(event: MouseEvent): void {
    // Both presses have already gone through pick(); this adds only the double click's meaning.
    if (event.button === LEFT && !FreeCam.isCamera() && !isOnlooker()) this.#picker.pickTwice(event, false);
  }

  /** What is released in another window never tells. */
  readonly #letGo = () => {
    this.#hold.end();
    this.#keys.releaseAll();
  };
}
