import { AVTBODYPART } from '#src/constants/avatar';
import { createOverlay, type Overlay, sphereOf } from '#src/helpers/looks/shine/createOverlay';
import { Lightning } from '#src/helpers/looks/shine/Lightning';
import {
  FIRST_SHINING_GRADE,
  REFINE_LIGHTNING_STYLES,
  refineShineStyle,
} from '#src/helpers/looks/shine/refineShineStyle';
import type { CharPawn } from '../CharPawn';
import { WEAPON_PART_INDICES } from '../wardrobe/partTypes';
import type { WornMesh } from '../wardrobe/WornPart';

/** Refine grades by `AVTBODYPART`. */
export type Grades = Record<number, number>;

interface PartShine {
  readonly grade: number;
  /** Each hangs on the mesh that it covers, and so is hidden and taken off with it. */
  readonly overlays: readonly Overlay[];
  readonly lightning?: Lightning;
}

const { Cap, Body, Arms, Foot, FaceItem, Back, Weapon, SubWeapon } = AVTBODYPART;
export const REFINE_SHINE_PARTS: readonly number[] = [Cap, Body, Arms, Foot, FaceItem, Back, Weapon, SubWeapon];

/** Parts of a cycle from one slot to the next. */
const BAND_PHASE_STEP = 0.137;
const LIGHTNING_PHASE_STEP = 0.173;
/** Radians between the two most unlike wearers' bolts. */
const LIGHTNING_TURN = 0.18;
/** Seconds. */
const CLOCK_SPREAD = 8;

/** What an avatar's refined gear shows: a glow from grade 3, bands from 16, and lightning instead on armour from 26. */
export class RefineShine {
  /** By `AVTBODYPART`. */
  readonly parts: (PartShine | undefined)[] = [];
  readonly #grades: number[] = [];
  /** Each avatar has its own time and phases, so that a crowd doesn't pulse in step. All its overlays read this. */
  readonly #clock = { value: Math.random() * CLOCK_SPREAD };
  readonly #seed = Math.random();
  readonly #pawn: CharPawn;
  #shining: readonly PartShine[] = [];

  constructor(pawn: CharPawn) {
    this.#pawn = pawn;
  }

  set(grades: Readonly<Grades>): void {
    for (const slot of REFINE_SHINE_PARTS) this.#grades[slot] = Math.trunc(grades[slot] ?? 0);
    this.refresh();
  }

  /** Builds anew only the parts whose grade or meshes have changed. */
  refresh(): void {
    const { modelParts, _stealthFaded } = this.#pawn;
    for (const slot of REFINE_SHINE_PARTS) {
      const grade = this.#grades[slot];
      const worn = modelParts[slot];
      const shines = worn?.id && grade >= FIRST_SHINING_GRADE && !_stealthFaded;
      const meshes = shines ? worn.meshes.filter((mesh) => mesh.visible) : [];
      if (!covers(this.parts[slot], grade, meshes)) this.#rebuild(slot, grade, meshes);
    }
    this.#shining = this.parts.filter((part) => part !== undefined);
  }

  update(delta: number): void {
    if (this.#shining.length === 0) return;
    this.#clock.value += delta;
    for (const { lightning } of this.#shining) lightning?.update(this.#clock.value);
  }

  destroy(): void {
    this.set({});
  }

  #rebuild(slot: number, grade: number, meshes: readonly WornMesh[]): void {
    const old = this.parts[slot];
    for (const overlay of old?.overlays ?? []) overlay.removeFromParent().material.dispose();
    old?.lightning?.dispose();
    this.parts[slot] = meshes.length ? this.#build(slot, grade, meshes) : undefined;
  }

  #build(slot: number, grade: number, meshes: readonly WornMesh[]): PartShine {
    const hasLightning = grade in REFINE_LIGHTNING_STYLES && !WEAPON_PART_INDICES.includes(slot);
    const style = { ...refineShineStyle(grade), ...(hasLightning && { intensity: 0, sweepCount: 0 }) };
    const phaseBy = (step: number) => (this.#seed + step * slot) % 1;
    const overlays = meshes.map((mesh) => {
      const overlay = createOverlay(mesh, style, phaseBy(BAND_PHASE_STEP), this.#clock);
      mesh.add(overlay);
      return overlay;
    });
    if (!hasLightning) return { grade, overlays };
    const largest = meshes.reduce((a, b) => (sphereOf(b).radius > sphereOf(a).radius ? b : a));
    const turn = (this.#seed - 0.5) * LIGHTNING_TURN;
    return { grade, overlays, lightning: new Lightning(largest, grade, phaseBy(LIGHTNING_PHASE_STEP), turn) };
  }
}

function covers(shine: PartShine | undefined, grade: number, meshes: readonly WornMesh[]): boolean {
  if (!shine) return meshes.length === 0;
  const { overlays } = shine;
  const isOnAll = overlays.length === meshes.length && overlays.every(({ parent }, i) => parent === meshes[i]);
  return shine.grade === grade && isOnAll;
}
