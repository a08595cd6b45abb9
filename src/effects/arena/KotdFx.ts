/*
 * Plays short-lived fire effects on one map at a time. Its big moments start their pieces through
 * `#start`, which places them under the map and keeps them in `items`. `attach` must have given a
 * map first, or nothing starts. `update` has to run once a frame to age the pieces, shape them and
 * free those whose life is over. A victory also books fireworks on timers, which `clear` cancels
 * along with the live pieces when the map changes or goes.
 */
import * as THREE from 'three';
import { createStageRoot, freePiece } from '../stage/pieces';
import { type FirePiece, makeEmbers, makeFirework, makePillar, makeShockwave } from './firePieces';

/** Skipping a decoration is free, another layer of overdraw on a phone is not. */
const MAX_LIVE = 24;
const GOLD = 0xffc23a;
const EMBER = 0xff8a2a;
const RED = 0xff3b2a;
const DARK_RED = 0xff4a2a;
/**
 * The seventh goes up at 250 + 6 * 520 = 3370 ms. There are five colours, so the sixth starts
 * again with the first.
 */
const FIREWORKS = { count: 7, firstMs: 250, everyMs: 520, colours: [0xffd24a, 0xff7a3a, 0xfff2b0, 0xff5a5a, GOLD] };

type Host = { rootObj: THREE.Object3D };

const { randFloat } = THREE.MathUtils;

/** The big moments of a match for the throne. World metres, and seconds. */
export class KotdFx {
  root: THREE.Object3D | null = null;
  hostMap: Host | null = null;
  readonly items: (FirePiece & { age: number; life: number })[] = [];
  /** Those of a victory that are yet to go up. */
  readonly #fireworks: ReturnType<typeof setTimeout>[] = [];

  attach(map: Host | null): void {
    // Attaching the same map again must not cut running effects short; any other value, null
    // included, clears first.
    if (map === this.hostMap) return;
    this.clear();
    if (!map) return;
    this.hostMap = map;
    this.root = createStageRoot('KingOfTheDragonFx');
    map.rootObj.add(this.root);
  }

  update(dt: number): void {
    // Backwards, since a splice shifts the later items down, and those have had their turn.
    for (let i = this.items.length - 1; i >= 0; i--) {
      const item = this.items[i];
      item.age += dt;
      // Held at 1, as the last frame can overshoot: 2.25 s of a 2.2 s life would give 1.02 and
      // push the fades below zero.
      item.step(Math.min(1, item.age / item.life), dt);
      if (item.age >= item.life) freePiece(this.items.splice(i, 1)[0].obj);
    }
  }

  clear(): void {
    if (!this.root) return;
    for (const timer of this.#fireworks.splice(0)) clearTimeout(timer);
    for (const { obj } of this.items.splice(0)) freePiece(obj);
    this.root.removeFromParent();
    this.root = this.hostMap = null;
  }

  /**
   * For a radius of 10 the ring runs out to 16 m, and the embers start within 8 m of the middle.
   */
  coronation(x: number, y: number, z: number, radius: number): void {
    this.pillar(x, y, z, GOLD, 16, 2.4, 2.2);
    this.shockwave(x, y, z, GOLD, radius + 6, 1.1);
    this.embers(x, y, z, GOLD, 40, 0.8 * radius, 2.6);
  }

  dethrone(x: number, y: number, z: number, radius: number): void {
    this.shockwave(x, y, z, RED, radius + 3, 0.8);
    this.embers(x, y, z, DARK_RED, 24, 0.6 * radius, 1.4);
  }

  ignite({ x, y, z }: THREE.Vector3Like, towers: readonly THREE.Vector3Like[], radius: number): void {
    for (const tower of towers) this.pillar(tower.x, tower.y, tower.z, EMBER, 11, 1.6, 1.8);
    this.pillar(x, y, z, GOLD, 20, 3.2, 2);
    this.shockwave(x, y, z, GOLD, radius + 14, 1.4);
  }

  rise(x: number, y: number, z: number): void {
    this.pillar(x, y, z, EMBER, 6, 1.1, 1);
    this.shockwave(x, y, z, EMBER, 4, 0.6);
  }

  suddenDeath(x: number, y: number, z: number, radius: number): void {
    this.pillar(x, y, z, RED, 18, 0.5 * radius, 2.2);
    this.shockwave(x, y, z, RED, radius + 10, 1.2);
  }

  victory(x: number, y: number, z: number): void {
    const around = (angle: number, out: number) => [x + out * Math.cos(angle), y + out * Math.sin(angle)] as const;
    // At 45, 135, 225 and 315 degrees, 4 m out.
    for (let i = 0; i < 4; i++) this.pillar(...around(((i + 0.5) * Math.PI) / 2, 4), z, GOLD, 12, 0.9, 4.5);
    this.shockwave(x, y, z, GOLD, 14, 1.3);
    const { count, firstMs, everyMs, colours } = FIREWORKS;
    for (let k = 0; k < count; k++) {
      const spot = around(randFloat(0, 2 * Math.PI), randFloat(3, 9));
      // The spot is drawn now, the height only at launch, when `#start` may still refuse it for
      // want of room.
      const launch = () => this.firework(...spot, z + randFloat(9, 14), colours[k % colours.length], 1.6);
      this.#fireworks.push(setTimeout(launch, firstMs + everyMs * k));
    }
  }

  pillar(x: number, y: number, z: number, colour: number, height: number, radius: number, seconds: number): void {
    this.#start(x, y, z, seconds, () => makePillar(colour, height, radius));
  }

  shockwave(x: number, y: number, z: number, colour: number, radius: number, seconds: number): void {
    this.#start(x, y, z, seconds, () => makeShockwave(colour, radius));
  }

  embers(x: number, y: number, z: number, colour: number, count: number, spread: number, seconds: number): void {
    this.#start(x, y, z, seconds, () => makeEmbers(colour, count, spread));
  }

  firework(x: number, y: number, z: number, colour: number, seconds: number): void {
    this.#start(x, y, z, seconds, () => makeFirework(colour));
  }

  #start(x: number, y: number, z: number, life: number, make: () => FirePiece): void {
    // Checked before `make` is called, so a refused piece builds no geometry or material.
    if (!this.root || !this.hostMap || this.items.length >= MAX_LIVE) return;
    const piece = make();
    piece.obj.raycast = () => {};
    // Callers give world places, but the root hangs under the map's object, so that object's own
    // position comes off: x = 105 on a map at 100 becomes 5.
    piece.obj.position.set(x, y, z).sub(this.hostMap.rootObj.position);
    this.root.add(piece.obj);
    this.items.push({ ...piece, age: 0, life });
    // Shapes it before it can be drawn; a shockwave would otherwise begin at its unscaled size.
    piece.step(0, 0);
  }
}
