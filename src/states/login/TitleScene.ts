import * as THREE from 'three';
import { CameraAnimator } from '../../animators/CameraAnimator';
import { DataManager } from '../../datamanagers/DataManager';
import { AnimationData } from '../../loaders/models/AnimationData';
import type { MapManager } from '../../maps/MapManager';
import { State } from '../State';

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
/** The place that the motions are measured from. */
const ROOT = new THREE.Vector3(5200, 5200, 0);

/** The title's zone, and the camera's flights over it. */
export abstract class TitleScene extends State {
  readonly DM = new DataManager<Record<CameraMotion, AnimationData>>();
  world: MapManager | null = null;
  activeCamAnim: CameraAnimator | null = null;
  /** Counts the flights that were asked for, for as long as the page lives: one may still load after its visit. */
  _camAnimToken = 0;
  /** The intro may still be skipped. */
  _introActive = false;

  /** Asked for last. */
  #flight: CameraMotion | undefined;
  readonly #skip = () => this._skipIntro();

  /** What follows the intro. */
  protected abstract openLogin(): void;

  override prepareOnce(callback: () => void): void {
    const names = Object.keys(CAMERA_MOTIONS) as CameraMotion[];
    for (const name of names)
      this.DM.register(name, AnimationData, `3DDATA/TITLE/CAMERA01_${CAMERA_MOTIONS[name]}.QMO`);
    this.DM.get('canim_intro1', 'canim_login', () => {
      callback();
      this.DM.get(...names);
    });
  }

  override prepare(callback: () => void): void {
    this.world = null;
    this.activeCamAnim = null;
    this._introActive = false;
    this.#flight = undefined;
    callback();
  }

  override leave(): void {
    this.#endIntro();
    // A flight that is still loading comes too late.
    this._camAnimToken++;
    this.activeCamAnim?.stop();
    camera.fov = FIELD_OF_VIEW;
    camera.updateProjectionMatrix();
    this.world?.removeFromScene();
  }

  override update(delta: number): void {
    // What couldn't be had of it is asked for again.
    if (this.world?.isLoaded) this.world.setViewerInfo(null);
    this.world?.update(delta);
  }

  /** Without a count the flight repeats for ever. Whatever arrives in between, the flight asked for last wins. */
  playCamAnim(name: CameraMotion, loopCount?: number, speed?: number, callback?: () => void): void {
    const token = ++this._camAnimToken;
    this.#flight = name;
    this.DM.get(name, (motion) => {
      if (token !== this._camAnimToken) return;
      this.activeCamAnim?.stop();
      this.activeCamAnim = null;
      // A file that can't be had moves nothing: the camera rests, and the way goes on.
      if (motion.channels.length === 0) {
        callback?.();
        return;
      }
      const flight = new CameraAnimator(camera, motion, ROOT);
      if (speed) flight.timeScale = speed;
      if (callback) flight.on('complete', callback);
      this.activeCamAnim = flight;
      flight.play(loopCount);
    });
  }

  /** Behind the login window and the server list; a flight that is under way goes on. */
  flyOverLake(): void {
    if (this.#flight !== 'canim_login') this.playCamAnim('canim_login');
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
