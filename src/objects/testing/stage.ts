/** Objects in the test zone, with pawns that draw nothing and note what they are asked for. */
import '../../audio/testing/silence';
import * as THREE from 'three';
import { vi } from 'vitest';
import { openWorld, settings } from '../../maps/testing/openWorld';
import type { Files } from '../../maps/testing/testZone';
import { EventEmitter } from '../../util/EventEmitter';
import type { GameObject } from '../GameObject';
import { MyCharacter } from '../MyCharacter';
import { _ZoneManager } from '../ZoneManager';

export class NotingPawn {
  readonly rootObj = new THREE.Object3D();
  readonly boundingBoxObj = new THREE.Mesh(new THREE.BoxGeometry(1, 1, 4));
  readonly notes: string[] = [];
  isDestroyed = false;
  /** Ends the motion that was asked for last. */
  endMotion = () => {};

  constructor() {
    this.rootObj.add(this.boundingBoxObj);
  }

  readonly playIdleMotion = this.#noting('idle');
  readonly playRunMotion = this.#noting('run');
  readonly playAttackMotion = this.#noting('swing');
  readonly playSitDownMotion = this.#noting('sit down');
  readonly playSittingMotion = this.#noting('seated');
  readonly playStandUpMotion = this.#noting('stand up');
  readonly noteNoSkillImpact = this.#noting('no impact');
  isMoveMotionPlaying = () => false;
  _hasMotion = () => true;
  setDirection() {}
  setBackSeat() {}
  setMountModel() {}
  clearMountModel() {}
  setMountedPose() {}
  setCartModel() {}
  clearCartModel() {}
  setDrivingPose() {}
  update() {}

  /** Every clip is 1.2 seconds long. */
  playMotion(motion: number, timeScale: number, loop: number, started: (clip: object) => void) {
    this.notes.push(`motion ${motion} x${loop}`);
    const clip = Object.assign(new EventEmitter(), { length: 1.2, timeScale });
    this.endMotion = () => clip.emit('finish');
    started(clip);
  }

  playSkillEffect(effectIdx: number) {
    this.notes.push(`effect ${effectIdx}`);
    return { stop: () => this.notes.push(`stop ${effectIdx}`) };
  }

  setPosition(position: THREE.Vector3) {
    this.rootObj.position.copy(position);
    this.rootObj.updateMatrixWorld();
  }

  destroy() {
    this.isDestroyed = true;
  }

  count(note: string): number {
    return this.notes.filter((noted) => noted === note).length;
  }

  #noting(note: string) {
    return (onFinish?: () => void) => {
      this.notes.push(note);
      if (onFinish) this.endMotion = onFinish;
    };
  }
}

/** Everybody reaches 2 m, at the usual speed. */
const PLAIN_STATS = { getAttackDistance: () => 2, getAttackSpeed: () => 100 };

/** A fresh `GZM` in the first test zone. Only the middle chunk has arrived; the other begins at x = 5280. */
export function openStage(changes: Files = {}) {
  const world = openWorld(changes);
  const server = { stopChar: vi.fn(), sendWeight: vi.fn(), toggleRun: vi.fn() };
  const chat = { system: vi.fn(), notice: vi.fn() };
  const gate = {
    isStealthHidden: () => false,
    isKeepingStall: () => Boolean(MC?.myShopOpen),
    canAttackObj: () => true,
    canAttackBossLevel: () => true,
  };
  const page = { hidden: false };
  Object.assign(globalThis, {
    GZM: new _ZoneManager(),
    MC: null,
    netGame: server,
    GCM: chat,
    GC: gate,
    document: page,
  });
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const warn = vi.fn();
  // The test zones have no baked light.
  vi.spyOn(console, 'warn').mockImplementation((text) => text.startsWith('[Lightmap') || warn(text));
  // The object list would swallow it.
  vi.spyOn(console, 'error').mockImplementation((text, error) => {
    throw error ?? new Error(text);
  });
  settings.viewDistance = 50;
  GZM.prepare(1, new THREE.Vector3(5200, 5200, 0));
  world.settle();
  let lastIdx = 0;
  let clock = performance.now();
  vi.spyOn(performance, 'now').mockImplementation(() => clock);

  /** Puts an object on the topmost surface. */
  function spawn<Kind extends GameObject>(object: Kind, x: number, y: number, fields: Partial<Kind> = {}) {
    const pawn = new NotingPawn();
    if (object instanceof MyCharacter) MC = object;
    Object.assign(object, { serverObjectIdx: ++lastIdx, pawn, noted: pawn, stats: PLAIN_STATS }, fields);
    object.setPosition(x, y, 0);
    GZM.addObject(object);
    return object as Kind & { noted: NotingPawn };
  }

  /**
   * Plays frames for so many seconds, or until something has happened; answers how long it took. The game may take
   * shorter steps than the frames are long.
   */
  function play(seconds: number, fps = 60, until = () => false, step = 1 / fps): number {
    let frames = 0;
    for (; frames < seconds * fps && !until(); frames++) {
      clock += 1000 / fps;
      GZM.objects!.update(step);
    }
    return frames / fps;
  }

  /** A hidden page gets no frames. */
  function wait(seconds: number): void {
    clock += 1000 * seconds;
  }

  function loadAll(): void {
    GZM.map!.setViewerInfo(null, () => {});
    world.settle();
  }

  return { page, world, server, chat, warn, spawn, play, wait, loadAll };
}
