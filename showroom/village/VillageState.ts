/** Shows a village from its files: baked light, people and flags that move, water, sky and the title's camera flights. */
import * as THREE from 'three';
import { CameraAnimator } from '../../src/animators/CameraAnimator';
import { AnimationData } from '../../src/loaders/AnimationData';
import { MapManager } from '../../src/maps/MapManager';
import { State } from '../../src/states/State';
import { Bench } from './Bench';
import { Walker } from './Walker';

const TITLE_ZONE = 4;

const FLIGHTS = {
  Title: 'LOGIN01',
  Intro: 'INTRO01',
  'Into the room': 'INSELECT',
  'Out again': 'INGAME01',
} as const;
const INTRO_PARTS = 5;
/** Ticks of the zone's clock. */
const HOURS = { Morning: 3, Day: 30, Evening: 61, Night: 80 } as const;
const STEPS: Readonly<Record<number, string>> = { 1: 'left foot', 2: 'right foot' };

const WALK = [new THREE.Vector3(-35, 0.1, 53.1), new THREE.Vector3(12, 0.1, 53.1)] as const;

export class VillageState extends State {
  village: MapManager | undefined;
  walker: Walker | undefined;
  flight: CameraAnimator | undefined;
  #follows = false;

  override enter(): void {
    const bench = new Bench();
    const flights = Object.entries(FLIGHTS).map(([name, file]) => [name, () => this.fly(file)]);
    bench.choices('Camera', { ...Object.fromEntries(flights), 'The walker': () => this.follow() });
    const hours = Object.entries(HOURS).map(([name, tick]) => [name, () => WorldEnv.syncTime(tick)]);
    bench.choices('Hour', Object.fromEntries(hours));
    bench.choices('Scene', { 'Load again': () => this.load(() => {}, bench) });
    bench.log('Frame events of the walk');
    this.load(() => {
      document.body.dataset.ready = 'true';
    }, bench);
    this.fly('LOGIN01');
    globalThis.showroom = this;
  }

  override update(delta: number): void {
    this.village?.update(delta);
    this.walker?.update(delta);
    if (this.#follows && this.walker) {
      const place = this.walker.root.getWorldPosition(new THREE.Vector3());
      camera.position.copy(place).add(new THREE.Vector3(2.4, -2.9, 1.5));
      camera.up.set(0, 0, 1);
      camera.lookAt(place.x, place.y, place.z + 1.05);
    }
  }

  load(whenLoaded: () => void, bench?: Bench): void {
    this.release();
    const village = new MapManager();
    this.village = village;
    village.addToScene();
    village.setMap(TITLE_ZONE, () => village.setViewerInfo(null, whenLoaded));
    this.walker = new Walker(...WALK, (code, seconds) => {
      bench?.tell(`${seconds.toFixed(2)} s   event ${code}, ${STEPS[code] ?? 'unnamed'}`);
    });
    village.rootObj.add(this.walker.root);
  }

  release(): void {
    this.walker?.release();
    this.village?.removeFromScene();
    this.walker = this.village = undefined;
  }

  fly(name: string): void {
    AnimationData.load(`3DDATA/TITLE/CAMERA01_${name}.QMO`, (motion) => {
      this.flight?.stop();
      this.#follows = false;
      // A motion that can't be had has no channels: the camera stays where it is.
      if (motion.channels.length === 0) return;
      this.flight = new CameraAnimator(camera, motion, this.village?.rootObj.position);
      const part = Number(name.match(/^INTRO0(\d)/)?.[1]);
      if (part) this.flight.on('complete', () => this.fly(part < INTRO_PARTS ? `INTRO0${part + 1}` : 'LOGIN01'));
      this.flight.play(name === 'LOGIN01' ? undefined : 1);
    });
  }

  follow(): void {
    this.flight?.stop();
    camera.fov = 40;
    camera.updateProjectionMatrix();
    this.#follows = true;
  }
}

declare global {
  /** For the console and for journeys. */
  var showroom: VillageState;
}
StateManager.register('village', VillageState);
