import * as THREE from 'three';
import { Aura } from '#src/effects/seasons/BossRageFx';
import { distanceBetween } from '#src/util/distanceBetween';
import type { NpcPawn } from '../NpcPawn';
import { BossGlow } from './BossGlow';
import { frenzyPose, RAGE_FRENZY_PEAK_MS, RAGE_FRENZY_SETTLE_MS } from './frenzyPose';

/** Metres within which the player's camera shakes; by how many metres, and for how many seconds. */
const RAGE_FRENZY_SHAKE_RANGE = 30;
const SHAKE = { ERUPTION: [0.55, 0.9], STOMP: [0.3, 0.3] } as const;
/** Of a body that hasn't come, in the model's own units. */
const USUAL_HEIGHT = 2.4;

interface Frenzy {
  /** By the wall clock, as the server and the camera's scene count. */
  startedAt: number;
  duration: number;
  /** Metres. */
  height: number;
  baseScale: THREE.Vector3;
  shadowZ: number;
  peaked: boolean;
  stomps: number;
}

/** What sets a boss apart: its halo, the aura of its rage, and the frenzy with which that begins. */
export class BossLooks {
  readonly #pawn: NpcPawn;
  readonly #glow = new BossGlow();
  #glows = false;
  #isRaging = false;
  #aura: Aura | null = null;
  /** Asked for before there was a body to stand around. */
  #owesBurst = false;
  #hasDied = false;
  #frenzy: Frenzy | null = null;
  /** Radians that the frenzy has added to the heading in this frame. */
  #twist = 0;

  constructor(pawn: NpcPawn) {
    this.#pawn = pawn;
    pawn.owner?.on('died', this.#onDeath);
  }

  setGlow(on: boolean): void {
    const { rootObj, skel } = this.#pawn;
    this.#glows = on;
    if (on && skel) this.#glow.build(rootObj, skel);
    else this.#glow.clear();
  }

  setRage(on: boolean, withBurst: boolean): void {
    this.#isRaging = on;
    this.#owesBurst ||= withBurst;
    if (on) this.#kindle();
    else this.#quench();
  }

  /** Makes halo and aura anew, for a body that is complete now. */
  refit(): void {
    this.setGlow(this.#glows);
    this.#quench();
    this.#kindle();
  }

  playFrenzy(duration = 0): void {
    this.#endFrenzy();
    if (!(duration >= RAGE_FRENZY_PEAK_MS + RAGE_FRENZY_SETTLE_MS)) {
      this.#erupt();
      return;
    }
    const { boundingBox, rootObj, blobShadow } = this.#pawn;
    this.#frenzy = {
      startedAt: Date.now(),
      duration,
      height: (boundingBox.max.z > 0 ? boundingBox.max.z : USUAL_HEIGHT) * (Math.abs(rootObj.scale.z) || 1),
      baseScale: rootObj.scale.clone(),
      shadowZ: blobShadow?.position.z ?? 0,
      peaked: false,
      stomps: 0,
    };
  }

  /** Before the pawn turns towards its heading. `delta` is the frame's time in seconds. */
  update(delta: number): void {
    this.#glow.update(delta, this.#isRaging);
    this.#aura?.update(delta);
    this.#untwist();
  }

  /** After it has turned. Its object places it anew in every frame, so no hop need be taken back. */
  applyFrenzy(): void {
    const frenzy = this.#frenzy;
    if (!frenzy) return;
    const time = Date.now() - frenzy.startedAt;
    if (time >= frenzy.duration) {
      this.#endFrenzy();
      return;
    }
    if (time >= RAGE_FRENZY_PEAK_MS && !frenzy.peaked) {
      frenzy.peaked = true;
      this.#erupt();
    }
    const { width, tallness, hop, twist, tremble, landing } = frenzyPose(time, frenzy.duration);
    if (landing > frenzy.stomps) {
      frenzy.stomps = landing;
      this.#aura?.stomp();
      this.#shakeNear(SHAKE.STOMP);
    }

    const { scale, position, rotation } = this.#pawn.rootObj;
    const { baseScale, height } = frenzy;
    scale.set(baseScale.x * width, baseScale.y * width, baseScale.z * tallness);
    position.x += THREE.MathUtils.randFloatSpread(2 * tremble * height);
    position.y += THREE.MathUtils.randFloatSpread(2 * tremble * height);
    position.z += hop * height;
    rotation.z += twist;
    this.#twist = twist;
    this.#keepOnGround(frenzy, (hop * height) / (Math.abs(scale.z) || 1));
  }

  destroy(): void {
    this.#pawn.owner?.removeEventListener('died', this.#onDeath);
    this.#frenzy = null;
    this.setGlow(false);
    this.setRage(false, false);
  }

  readonly #onDeath = (): void => {
    this.#hasDied = true;
    if (this.#aura) this.#aura.rootObj.visible = false;
  };

  #kindle(): void {
    const { skel, boundingBox, rootObj } = this.#pawn;
    if (!this.#isRaging || !skel) return;
    if (!this.#aura) {
      this.#aura = new Aura(boundingBox, rootObj.scale.z);
      this.#aura.rootObj.visible = !this.#hasDied;
      rootObj.add(this.#aura.rootObj);
    }
    if (this.#owesBurst) this.#aura.burst();
    this.#owesBurst = false;
  }

  #quench(): void {
    this.#aura?.destroy();
    this.#aura = null;
  }

  #erupt(): void {
    this.setRage(true, true);
    this.#shakeNear(SHAKE.ERUPTION);
  }

  #endFrenzy(): void {
    const frenzy = this.#frenzy;
    if (!frenzy) return;
    this.#frenzy = null;
    this.#pawn.rootObj.scale.copy(frenzy.baseScale);
    this.#untwist();
    this.#keepOnGround(frenzy, 0);
    if (!frenzy.peaked) this.setRage(true, false);
  }

  #untwist(): void {
    if (this.#twist !== 0) this.#pawn.rootObj.rotation.z -= this.#twist;
    this.#twist = 0;
  }

  /** The hop is in the model's own units. */
  #keepOnGround({ shadowZ }: Frenzy, hop: number): void {
    this.#pawn.blobShadow?.position.setZ(shadowZ - hop);
    this.#aura?.rootObj.position.setZ(-hop);
  }

  #shakeNear([intensity, seconds]: readonly [number, number]): void {
    const [boss, player] = [this.#pawn.owner?.position, MC?.position];
    if (!boss || !player || distanceBetween(boss, player) >= RAGE_FRENZY_SHAKE_RANGE) return;
    ScreenShake.trigger(intensity, seconds);
  }
}
