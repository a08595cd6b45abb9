/** Shows a village from its files: baked light, people and flags that move, water, sky and the title's camera flights. */
import * as THREE from 'three';
import { CameraAnimator } from '#src/animators/CameraAnimator';
import { AnimationData } from '#src/loaders/models/AnimationData';
import type { MapManager } from '#src/maps/MapManager';
import { openTestZone } from '#src/states/developer/openTestZone';
import { State } from '#src/states/State';
import { Bench } from '../props/Bench';
import { Walker } from './Walker';

const TITLE_ZONE = 4;

/**
 * The values are the middle of a file name: fly makes 3DDATA/TITLE/CAMERA01_LOGIN01.QMO of the
 * first.
 */
const FLIGHTS = {
  Title: 'LOGIN01',
  Intro: 'INTRO01',
  'Into the room': 'INSELECT',
  'Out again': 'INGAME01',
} as const;
const INTRO_PARTS = 5;
const STEPS: Readonly<Record<number, string>> = { 1: 'left foot', 2: 'right foot' };

/**
 * The ends differ in x alone, so the way is straight and 47 units long. The places are relative to
 * the map, since the walker hangs on the map's root.
 */
const WALK = [new THREE.Vector3(-35, 0.1, 53.1), new THREE.Vector3(12, 0.1, 53.1)] as const;

export class VillageState extends State {
  map: MapManager | undefined;
  walker: Walker | undefined;
  flight: CameraAnimator | undefined;
  /**
   * True while update ties the camera to the walker. follow sets it, and fly clears it once its
   * motion has arrived.
   */
  #follows = false;

  override enter(): void {
    const bench = new Bench();
    // The walker has no file, and its empty string is what sends the choice to follow instead of
    // fly.
    bench.choices('Camera', { ...FLIGHTS, 'The walker': '' }, (file) => (file ? this.fly(file) : this.follow()));
    bench.hours();
    bench.choices('Scene', { 'Load again': TITLE_ZONE }, () => this.load(() => {}, bench));
    bench.log('Frame events of the walk');
    this.load(() => {
      document.body.dataset.ready = 'true';
    }, bench);
    // Comes after load, because the flight takes its origin from the map that load has put in
    // place.
    this.fly('LOGIN01');
    globalThis.village = this;
  }

  override update(delta: number): void {
    this.map?.update(delta);
    // The walker steps before the camera reads its place; the other way round, the camera would
    // trail one frame behind.
    this.walker?.update(delta);
    if (this.#follows && this.walker) {
      const place = this.walker.pawn.rootObj.getWorldPosition(new THREE.Vector3());
      camera.position.copy(place).add(new THREE.Vector3(2.4, -2.9, 1.5));
      // lookAt turns the camera by its up vector, so z is made to point up again, whatever was set
      // before.
      camera.up.set(0, 0, 1);
      camera.lookAt(place.x, place.y, place.z + 1.05);
    }
  }

  /**
   * Lets go of the old map and walker first, so it can be called again at any time. Without a
   * bench the walk goes on, but its events are told nowhere.
   */
  load(whenLoaded: () => void, bench?: Bench): void {
    this.release();
    this.map = openTestZone(TITLE_ZONE, (map) => map.setViewerInfo(null, whenLoaded));
    this.walker = new Walker(...WALK, (code, seconds) => {
      bench?.tell(`${seconds.toFixed(2)} s   event ${code}, ${STEPS[code] ?? 'unnamed'}`);
    });
    this.map.rootObj.add(this.walker.pawn.rootObj);
  }

  /**
   * Clears both fields, so that update skips them and a second call does nothing.
   */
  release(): void {
    this.walker?.release();
    this.map?.removeFromScene();
    this.walker = this.map = undefined;
  }

  fly(name: string): void {
    AnimationData.load(`3DDATA/TITLE/CAMERA01_${name}.QMO`, (motion) => {
      // The old flight is stopped here and not when the new one is asked for, so the camera keeps
      // moving while the file loads.
      this.flight?.stop();
      this.#follows = false;
      // A motion that can't be had has no channels: the camera stays where it is.
      if (motion.channels.length === 0) return;
      this.flight = new CameraAnimator(camera, motion, this.map?.rootObj.position);
      // INTRO03 gives 3. Names of other flights don't match and give NaN, which fails the test
      // below.
      const part = Number(name.match(/^INTRO0(\d)/)?.[1]);
      // Chains the parts of the intro: INTRO03 is followed by INTRO04, and INTRO05, the last, by
      // LOGIN01.
      if (part) this.flight.on('complete', () => this.fly(part < INTRO_PARTS ? `INTRO0${part + 1}` : 'LOGIN01'));
      this.flight.play(name === 'LOGIN01' ? undefined : 1);
    });
  }

  /**
   * Stops the flight, so that it and update don't both steer the camera. The new field of view
   * takes effect only with the projection matrix that is computed after it.
   */
  follow(): void {
    this.flight?.stop();
    camera.fov = 40;
    camera.updateProjectionMatrix();
    this.#follows = true;
  }
}

declare global {
  /** For the console and for journeys. */
  var village: VillageState;
}
StateManager.register('village', VillageState);
