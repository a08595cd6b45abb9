import type { MapManager } from '../../maps/MapManager';
import { State } from '../State';
import { CameraFlights } from './CameraFlights';

const CAMERA_MOTIONS = {
  /** Behind the login window and the server list. */
  canim_login: 'LOGIN01',
  /** Into the room with the account's characters, and out of it. */
  canim_inselect: 'INSELECT',
  canim_outselect: 'INGAME01',
  canim_intro1: 'INTRO01',
  canim_intro2: 'INTRO02',
  canim_intro3: 'INTRO03',
  canim_intro4: 'INTRO04',
  canim_intro5: 'INTRO05',
} as const;

type CameraMotion = keyof typeof CAMERA_MOTIONS;

const INTRO = ['canim_intro1', 'canim_intro2', 'canim_intro3', 'canim_intro4', 'canim_intro5'] as const;
const SKIP_EVENTS = ['mousedown', 'keydown'] as const;

/** Degrees; what the game's camera starts with. */
const FIELD_OF_VIEW = 45;

/** The title's zone, and the camera's flights over it. */
export abstract class TitleScene extends State {
  readonly flights = new CameraFlights('3DDATA/TITLE', CAMERA_MOTIONS);
  world: MapManager | null = null;
  /** The intro may still be skipped. */
  _introActive = false;

  readonly #skip = () => this._skipIntro();

  /** What follows the intro. */
  protected abstract openLogin(): void;

  override prepareOnce(callback: () => void): void {
    this.flights.load(['canim_intro1', 'canim_login'], callback);
  }

  override leave(): void {
    this.#endIntro();
    this.flights.stop();
    camera.fov = FIELD_OF_VIEW;
    camera.updateProjectionMatrix();
    this.world?.removeFromScene();
    this.world = null;
  }

  override update(delta: number): void {
    // What couldn't be had of it is asked for again.
    if (this.world?.isLoaded) this.world.setViewerInfo(null);
    this.world?.update(delta);
  }

  playCamAnim(name: CameraMotion, loopCount?: number, speed?: number, callback?: () => void): void {
    this.flights.play(name, loopCount, speed, callback);
  }

  /** Behind the login window and the server list; a flight that is under way goes on. */
  flyOverLake(): void {
    if (this.flights.current !== 'canim_login') this.playCamAnim('canim_login');
  }

  playIntro(): void {
    this._introActive = true;
    if (DualClient.isGuest()) {
      this._skipIntro();
      return;
    }
    for (const event of SKIP_EVENTS) document.addEventListener(event, this.#skip);
    this.#playSegment(0);
  }

  _skipIntro(): void {
    if (!this._introActive) return;
    this.#endIntro();
    this.openLogin();
  }

  #playSegment(index: number): void {
    if (!this._introActive) return;
    if (index === INTRO.length) this._skipIntro();
    else this.playCamAnim(INTRO[index], 1, 1, () => this.#playSegment(index + 1));
  }

  #endIntro(): void {
    this._introActive = false;
    for (const event of SKIP_EVENTS) document.removeEventListener(event, this.#skip);
  }
}
