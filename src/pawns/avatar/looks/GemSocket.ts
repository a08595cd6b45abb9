import * as THREE from 'three';
import type { Effect } from '#src/effects/Effect';
import { GemData } from '#src/gamedata/craft/GemData';
import '#src/helpers/looks/gems/GemAnchors';
import type { GemPoint } from '#src/helpers/looks/gems/GemAnchors';
import { GemAura } from '#src/helpers/looks/gems/GemAura';
import { GemDust } from '#src/helpers/looks/gems/GemDust';
import { gemEffectIdx, gemIsDust, WEAPON_GEM_EFFECT_FALLBACK } from '#src/helpers/looks/gems/gemEffects';
import type { CharPawn } from '../CharPawn';
import { isPartShown } from '../wardrobe/hiding';
import type { WornPart } from '../wardrobe/WornPart';
import { defaultGemPoint } from './defaultGemPoint';

/** A place in a node's own space. */
export interface GemAnchor {
  readonly parent: THREE.Object3D;
  readonly position: THREE.Vector3;
}

/** For an effect that never ends by itself. */
const BURST_MAX_MS = 3000;

const shedFrom = new THREE.Vector3();

/** The gem in one hand's weapon, and what shows of it: a glow, with a halo at the top grades, or golden dust. */
export class GemSocket {
  /** One of `AVTBODYPART`. */
  readonly part: number;
  /** A row of the gem table; 0 for none. */
  gem = 0;
  /** From the moment it is asked for. */
  glow: Effect | null = null;
  aura: GemAura | undefined;
  dust: GemDust | undefined;
  #dustAnchor: GemAnchor | null = null;
  readonly #pawn: CharPawn;
  readonly #hand: number;
  /** What was there to glow on at the last refresh. */
  #seen: { worn?: WornPart; meshCount: number } = { meshCount: 0 };

  /** The hand is the dummy that stands in for a weapon that hasn't come. */
  constructor(pawn: CharPawn, part: number, hand: number) {
    this.#pawn = pawn;
    this.part = part;
    this.#hand = hand;
  }

  get worn(): WornPart | undefined {
    return this.#pawn.modelParts[this.part];
  }

  /** Whether the weapon has changed, come, gone or been stowed since the last refresh. */
  get isStale(): boolean {
    const worn = this.#drawnWeapon;
    return worn !== this.#seen.worn || (worn?.meshes.length ?? 0) !== this.#seen.meshCount;
  }

  /** What the staff is trying out, else what it has saved, else the default. */
  get point(): GemPoint {
    const model = this.worn?.id ?? 0;
    const preview = this.#pawn._gemAnchorPreview?.[this.part];
    return preview ?? GemAnchors.get(GemAnchors.slotFor(this.part), model) ?? defaultGemPoint(model);
  }

  get anchor(): GemAnchor | null {
    const { worn } = this;
    const box = worn?.bounds;
    if (!worn || !box) {
      const hand = this.#pawn.skel?.dummies[this.#hand];
      return hand ? { parent: hand, position: new THREE.Vector3() } : null;
    }
    const position = box.getSize(new THREE.Vector3()).multiply(new THREE.Vector3(...this.point));
    return { parent: worn.meshes[0], position: position.add(box.min) };
  }

  get #drawnWeapon(): WornPart | undefined {
    return this.worn?.id && isPartShown(this.#pawn, this.part) ? this.worn : undefined;
  }

  refresh(): void {
    this.#putOut();
    const { gem } = this;
    const worn = this.#drawnWeapon;
    this.#seen = { worn, meshCount: worn?.meshes.length ?? 0 };
    const anchor = gem && worn ? this.anchor : null;
    if (!anchor) return;
    if (gemIsDust(gem)) {
      this.dust ??= new GemDust();
      this.#dustAnchor = anchor;
      return;
    }
    const color = GemData.isTopGrade(gem) && GemAura.colorFor(gem);
    if (color) {
      this.aura ??= new GemAura();
      this.aura.attach(anchor.parent, anchor.position, color);
    }
    const effectIdx = gemEffectIdx(gem);
    if (effectIdx >= 0) this.glow = EffectManager.loadEffectByIdx(effectIdx, (glow) => glow && light(glow, anchor));
  }

  /** The gem's effect once, over its glow. */
  burst(): void {
    const { anchor } = this;
    const own = gemEffectIdx(this.gem);
    const effectIdx = own >= 0 ? own : WEAPON_GEM_EFFECT_FALLBACK;
    if (anchor)
      this.#pawn._spawnOneShotEffect(effectIdx, anchor.parent, anchor.position, false).stopAfter(BURST_MAX_MS);
    else this.#pawn.playHitEffect(effectIdx);
  }

  /** While cosmetics pause, halo and dust are hidden and stand still; the glow goes on. */
  update(delta: number): void {
    const { aura, dust } = this;
    const { _fxHidden, rootObj } = this.#pawn;
    if (_fxHidden) {
      // One that is let go meanwhile doesn't come back to fade out.
      if (aura?.cloud?.parent && !aura._attached) aura.clear();
      if (aura?.cloud) aura.cloud.visible = false;
      if (dust?.cloud) dust.cloud.visible = false;
      return;
    }
    if (aura?.cloud?.parent) aura.cloud.visible = true;
    aura?.update(delta);
    const anchor = this.#dustAnchor;
    dust?.update(delta, anchor && shedFrom.copy(anchor.position).applyMatrix4(anchor.parent.matrixWorld), rootObj);
  }

  destroy(): void {
    this.#putOut();
    this.aura?.clear();
    this.dust?.clear();
  }

  /** A glow that is still on its way never arrives. The halo fades, and dust in the air finishes falling. */
  #putOut(): void {
    this.glow?.dispose();
    this.glow = this.#dustAnchor = null;
    this.aura?.detach();
  }
}

function light(glow: Effect, { parent, position }: GemAnchor): void {
  glow.rootObj.position.copy(position);
  glow.rootObj2.position.copy(position);
  parent.add(glow.rootObj, glow.rootObj2);
  _forceEffectLoop(glow);
  glow.on('finish', () => glow.play());
  glow.play();
}

function _forceEffectLoop({ particleEffects, animations }: Effect): void {
  for (const { animation, emitters } of particleEffects) {
    if (animation) animation.loop = 0;
    for (const emitter of emitters) emitter.loopCount = 0;
  }
  for (const { animation, meshAnimation } of animations) {
    if (animation) animation.loop = 0;
    if (meshAnimation) meshAnimation.loop = 0;
  }
}
