/*
 * Shows the one egg of a run and moves the same model between parents: a carrier's pawn, a thief's
 * object or the floor's root. `update` first settles who holds it, then resets the aura and the
 * halo, and one of three branches shows what belongs to the run's state. Animation runs last, on
 * the final state of the frame.
 */
import type * as THREE from 'three';
import type { Layout } from '#src/gamedata/escorts/eggRoute';
import { EGG } from '#src/net/packets/game/escorts/dragonEgg';
import { CharPawn } from '#src/pawns/avatar/CharPawn';
import { distanceBetween } from '#src/util/distanceBetween';
import type { ArenaFloor } from '../../stage/ArenaFloor';
import { DragonEggModel } from '../DragonEggModel';
import { CarrierHalo, GroundAura } from '../props/marks';
import { drawnObject, OVERHEAD, type Run, THEME } from './common';

/** Metres. */
const EGG_HEIGHT = 0.75;
const LIFT = { altar: 0.35, nest: 0.15, aura: 0.02, halo: 0.04 };
const PEDESTAL_RADIUS = 0.7;

/** The run's egg wherever it is: in the carrier's hands with a halo, over a thief, or lying in its aura. */
export class EscortedEgg {
  readonly model = new DragonEggModel({ height: EGG_HEIGHT });
  readonly aura = new GroundAura(THEME);
  readonly halo = new CarrierHalo(THEME);
  readonly #floor: ArenaFloor;
  readonly #layout: Layout;
  #heldPawn: CharPawn | null = null;

  constructor(floor: ArenaFloor, layout: Layout) {
    this.#floor = floor;
    this.#layout = layout;
    floor.root.add(this.model.rootObj, this.aura.rootObj, this.halo.rootObj);
  }

  update(run: Run, step: number): void {
    const { model, aura, halo } = this;
    const carrier = run.eggState === EGG.CARRIED ? drawnObject(run.carrierIdx) : null;
    const thief = run.eggState === EGG.THIEF ? drawnObject(run.thiefIdx)?.pawn : null;
    this.#handTo(carrier?.pawn instanceof CharPawn ? carrier.pawn : null);
    model.setCracks(run.crackStage());
    model.setUrgency(0);
    aura.rootObj.visible = halo.rootObj.visible = false;
    // A carrier who isn't drawn, or whose pawn can't hold the egg, ends in `#lay`, which finds no
    // point for that state and hides the egg.
    if (carrier && this.#heldPawn) this.#showHalo(carrier.position);
    else if (thief) this.#hangOver(thief.rootObj);
    else this.#lay(run);

    model.update(step);
    if (aura.rootObj.visible) aura.update(step);
    if (halo.rootObj.visible) halo.update(step);
  }

  dispose(): void {
    this.#handTo(null);
    for (const part of [this.model, this.aura, this.halo]) part.dispose();
  }

  /** While a pawn has the egg, its pose decides whether it shows. */
  #handTo(pawn: CharPawn | null): void {
    if (pawn === this.#heldPawn) return;
    // The old pawn lets go before the new one takes the model, as both calls concern the same
    // object.
    this.#heldPawn?.clearEggCarry();
    this.#heldPawn = pawn;
    this.model.rootObj.visible = true;
    pawn?.setEggCarry(this.model);
  }

  #showHalo(feet: THREE.Vector3): void {
    this.halo.rootObj.visible = true;
    this.halo.setCracks(this.model.stage);
    this.#floor.toLocal(feet, feet.z + LIFT.halo, this.halo.rootObj.position);
  }

  #hangOver(thief: THREE.Object3D): void {
    // In the thief's own coordinates, so the egg follows it without further work.
    this.#hangOn(thief).position.set(0, 0, OVERHEAD);
    this.model.setMode('thief');
  }

  #lay(run: Run): void {
    const { eggState, eggPos } = run;
    const isDelivered = eggState === EGG.DELIVERED;
    const point = isDelivered ? this.#layout.nest : eggState === EGG.RESTING || eggState === EGG.GROUND ? eggPos : null;
    const z = point && this.#floor.underAgain(point);
    // Done even when the egg will be hidden, so that it no longer hangs on a thief.
    const { position } = this.#hangOn(this.#floor.root);
    this.model.setMode(z === null ? 'hidden' : 'ground');
    if (!point || z === null) return;
    const isOnAltar = eggState === EGG.RESTING && distanceBetween(point, this.#layout.altar) < PEDESTAL_RADIUS;
    this.#floor.toLocal(point, z + (isDelivered ? LIFT.nest : isOnAltar ? LIFT.altar : 0), position);

    // With 15 s of 60 s left this is 0.25, so the urgency below is 0.75; a resting egg has 1 and
    // no urgency.
    const left = eggState === EGG.GROUND ? run.groundMsLeft() / run.groundTotalMs : 1;
    const isLocked = run.lockMsLeft() > 0;
    this.model.setUrgency(1 - left);
    this.aura.rootObj.visible = !isDelivered;
    this.aura.setCountdown(left);
    if (this.aura.locked !== isLocked) this.aura.setLocked(isLocked);
    this.#floor.toLocal(point, z + LIFT.aura, this.aura.rootObj.position);
  }

  #hangOn(parent: THREE.Object3D): THREE.Object3D {
    const { rootObj } = this.model;
    // `add` takes the object from its old parent but keeps its local position, so a caller that
    // shows the egg sets that anew.
    if (rootObj.parent !== parent) parent.add(rootObj);
    return rootObj;
  }
}
