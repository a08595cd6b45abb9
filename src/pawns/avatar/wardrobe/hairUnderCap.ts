import * as THREE from 'three';
import { AVTBODYPART, DummyIndex } from '#src/constants/avatar';
import { ITEMTYPE } from '#src/constants/items';
import { itemCells } from '#src/gamedata/bag/items/itemCells';
import type { Faces, HairCut } from '#src/helpers/looks/hair/cut';
import { HairFit } from '#src/helpers/looks/hair/HairFit';
import { CAP_DATA } from '#src/loaders/columns';
import type { CharPawn } from '../CharPawn';
import type { WornMesh, WornPart } from './WornPart';

/** A style has this many models in a row: itself, and those that are shaped for headgear. */
export const HAIR_VARIANTS_PER_STYLE = 5;
export const CAP_HAIR_TYPE_COLUMN = CAP_DATA.HAIR_TYPE;
/** Of the way from the head's joint to the top of the skull. */
const SKULL_CENTRE_FRACTION = 0.55;

interface HairBase extends HairCut {
  positions: Float32Array;
}

/** By cap and hair mesh, for everybody and for good; null where the cap covers nothing. */
const _hairCutCache = new Map<string, HairCut | null>();
/** By cap and gender: measuring takes longer than cutting, and serves every style. */
const coveredHeads = new Map<string, ReturnType<typeof measureHead>>();
/** Of each mesh that has been fitted: how it came, and what it draws now. */
const fitted = new WeakMap<WornMesh, { base: HairBase; shown: HairCut }>();

/** The variant of the hair that a cap asks for; 0 for the style as it is. */
export function capHairType(cap: number): number {
  const variant = cap ? (itemCells(ITEMTYPE.HELMET, cap)?.[CAP_HAIR_TYPE_COLUMN] ?? 0) : 0;
  return variant > 0 && variant < HAIR_VARIANTS_PER_STYLE ? variant : 0;
}

export function hairModelFor(style: number, cap: number): number {
  const variant = capHairType(cap);
  return variant ? style - (style % HAIR_VARIANTS_PER_STYLE) + variant : style;
}

/** Cuts the hair to the cap, or lets it grow back. A cap that brings no mesh is no cap. */
export function fitHair(pawn: CharPawn): void {
  const { [AVTBODYPART.Hair]: hair, [AVTBODYPART.Cap]: cap } = pawn.modelParts;
  // A cut is kept for good, so it waits for the whole cap.
  if (!hair || cap?.isLoading) return;
  const meshes = hair.meshes.filter((mesh) => mesh.visible && mesh.geometry.index);
  if (cap?.meshes.length) _cutHairForHeadgear(pawn, meshes, cap);
  else for (const mesh of meshes) if (fitted.has(mesh)) setHairCut(mesh, hairBase(mesh));
}

/** The first of a gender to wear a cap over hair measures it for all. */
export function wearsUnmeasuredCap(pawn: CharPawn): boolean {
  const { [AVTBODYPART.Hair]: hair, [AVTBODYPART.Cap]: cap } = pawn.modelParts;
  if (!hair?.meshes.length || !cap?.meshes.length || cap.isLoading) return false;
  return !!pawn.skel?.dummies[DummyIndex.Cap] && !coveredHeads.has(headKey(pawn));
}

/** Comes before the cut, and costs enough to be a turn of its own. */
export function measureCap(pawn: CharPawn): void {
  const { [AVTBODYPART.Hair]: hair, [AVTBODYPART.Cap]: cap } = pawn.modelParts;
  pawn.rootObj.updateMatrixWorld(true);
  coveredHeads.set(
    headKey(pawn),
    measureHead(hair!.meshes[0].parent!, pawn.skel!.dummies[DummyIndex.Cap], cap!.meshes),
  );
}

const headKey = ({ modelParts, gender }: CharPawn): string => `${modelParts[AVTBODYPART.Cap]?.id}|${gender}`;

function _cutHairForHeadgear(pawn: CharPawn, hairMeshes: readonly WornMesh[], cap: WornPart): void {
  const frame = hairMeshes[0]?.parent;
  const head = coveredHeads.get(headKey(pawn));
  if (!frame || !head) return;
  const { coverage, centre, shell, radius } = head;
  for (const mesh of hairMeshes) {
    const key = `${cap.id}|${mesh.geometry.path}`;
    if (!_hairCutCache.has(key)) {
      pawn.rootObj.updateMatrixWorld(true);
      const { positions, faces } = hairBase(mesh);
      const toFrame = frame.matrixWorld.clone().invert().multiply(mesh.matrixWorld);
      _hairCutCache.set(key, HairFit.cut(positions, faces, coverage, toFrame, centre, shell, radius));
    }
    setHairCut(mesh, _hairCutCache.get(key) ?? hairBase(mesh));
  }
}

/** A skull and the cap on it, in the space of the head's bone. */
function measureHead(frame: THREE.Object3D, headTop: THREE.Object3D, capMeshes: readonly WornMesh[]) {
  const top = frame.worldToLocal(new THREE.Vector3().setFromMatrixPosition(headTop.matrixWorld));
  const centre = top.clone().multiplyScalar(SKULL_CENTRE_FRACTION);
  const shell = HairFit.prepareShell(HairFit.trianglesInFrame(capMeshes, frame), centre);
  return { centre, radius: top.distanceTo(centre), shell, coverage: HairFit.buildCoverage(shell, centre) };
}

/** The mesh as it came. */
export function hairBase(mesh: WornMesh): HairBase {
  if (!fitted.has(mesh)) {
    const { index, attributes } = mesh.geometry;
    const base = { faces: (index!.array as Faces).slice(), positions: new Float32Array(attributes.position.array) };
    fitted.set(mesh, { base, shown: base });
  }
  return fitted.get(mesh)!.base;
}

export function setHairCut(mesh: WornMesh, cut: HairCut): void {
  const base = hairBase(mesh);
  if (fitted.get(mesh)!.shown === cut) return;
  fitted.set(mesh, { base, shown: cut });
  const { geometry } = mesh;
  const position = geometry.attributes.position as THREE.BufferAttribute;
  geometry.index!.set(cut.faces).needsUpdate = true;
  position.set(cut.positions ?? base.positions).needsUpdate = true;
  geometry.computeVertexNormals();
  geometry.computeBoundingSphere();
}
