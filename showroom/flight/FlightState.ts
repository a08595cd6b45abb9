/** Flies over a zone, `#zone=2` names another than the first: chunks come and go, and hours and weather pass. */
import * as THREE from 'three';
import { config } from '#src/config';
import type { MapManager } from '#src/maps/MapManager';
import { openTestZone } from '#src/states/developer/openTestZone';
import { State } from '#src/states/State';
import { Bench } from '../props/Bench';

/** Metres a second, and metres above whatever lies below: in the open, and under a roof. */
const SPEED = 25;
const HEIGHT = 22;
const LOW = 7;
/** Share of the zone that the round spans. */
const ROUND = 0.6;

const VIEWS = { '100 m': 100, '300 m': 300, '600 m': 600 };

const ahead = new THREE.Vector3();
const bounds = new THREE.Box3();

export class FlightState extends State {
  map: MapManager | undefined;
  /** Flies on by itself. */
  isFlying = true;
  /** Radians of the round. */
  angle = -Math.PI / 2;
  #height = 0;
  readonly #middle = new THREE.Vector3();
  readonly #reach = new THREE.Vector3();

  override enter(): void {
    const bench = new Bench();
    bench.hours();
    bench.choices('View', VIEWS, (metres) => Settings.set('viewDistance', metres));
    bench.choices('Flight', { On: true, Halt: false }, (on) => (this.isFlying = on));
    this.visit(Number(config.zone ?? 1));
    globalThis.flight = this;
  }

  /** Leaves the zone that is there for another. */
  visit(zoneNo: number, whenLoaded?: () => void): void {
    this.map?.removeFromScene();
    this.map = openTestZone(zoneNo, (map) => {
      bounds.setFromPoints([...map.chunks.values()].map(({ position }) => position)).expandByScalar(80);
      bounds.translate(map.rootObj.position);
      bounds.getCenter(this.#middle);
      bounds.getSize(this.#reach).multiplyScalar(ROUND / 2);
      this.#move(0);
      map.setViewerInfo(camera.position, () => {
        this.#height = this.#wantedHeight();
        document.body.dataset.ready = String(zoneNo);
        whenLoaded?.();
      });
    });
  }

  override update(delta: number): void {
    if (!this.map?.isLoaded) return;
    this.#move(this.isFlying ? delta : 0);
    this.map.setViewerInfo(camera.position);
    this.map.update(delta);
  }

  #move(delta: number): void {
    const { x, y } = this.#reach;
    this.angle += (SPEED * delta) / Math.max(x, y, 1);
    this.#height += (this.#wantedHeight() - this.#height) * Math.min(1, delta);
    const { position } = camera;
    position.set(x * Math.cos(this.angle), y * Math.sin(this.angle), this.#height).add(this.#middle);
    // Along the way, and a little inward and down.
    ahead.set(-x * Math.sin(this.angle) - 0.35 * x * Math.cos(this.angle), y * Math.cos(this.angle), 0);
    ahead.y -= 0.35 * y * Math.sin(this.angle);
    camera.up.set(0, 0, 1);
    camera.lookAt(position.x + ahead.x, position.y + ahead.y, position.z - 0.2 * ahead.length());
  }

  #wantedHeight(): number {
    const { x, y } = camera.position;
    const ground = this.map?.findGroundHeight(x, y);
    return ground === undefined ? this.#height : ground + (Weather._outdoors ? HEIGHT : LOW);
  }
}

declare global {
  /** For the console and for journeys. */
  var flight: FlightState;
}
StateManager.register('flight', FlightState);
