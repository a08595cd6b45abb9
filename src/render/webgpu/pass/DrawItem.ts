import * as THREE from 'three';
import type { Drawable, Sortable } from '#src/platform/scene/drawRules';
import type { Program } from '../programs/Programs';
import type { Slot } from '../records/ObjectSlots';
import type { VertexInput, VertexLayout } from '../resources/Geometries';
import type { MaterialGroup } from '../resources/MaterialGroups';
import type { PipelineEntry } from '../resources/Pipelines';

/** A pipeline, and what it was chosen for. */
export interface PipelineChoice {
  readonly entry: PipelineEntry;
  readonly layout: VertexLayout;
  readonly code: number;
  readonly side: THREE.Side;
  readonly mirrored: boolean;
  readonly offsetFactor: number;
  readonly offsetUnits: number;
}

/** What the renderer remembers of one node, for as long as the node keeps its geometry and its material. */
export class DrawItem implements Sortable {
  readonly object: Drawable;
  readonly material: THREE.Material;
  readonly geometry: THREE.BufferGeometry;
  readonly program: Program;
  readonly topology: GPUPrimitiveTopology;
  /** Sprites, points and lines are seen from everywhere. */
  readonly hasSides: boolean;
  /** Only parts of the world have one; all else has a record in each pass. */
  readonly slot: Slot | undefined;
  /** Its node has another by now, and its slot may be another's. */
  isDropped = false;

  readonly id: number;
  readonly materialId: number;
  groupOrder = 0;
  renderOrder = 0;
  z = 0;

  /** In this pass: the number of its record, and where its bones lie. */
  rec = 0;
  skinOffset = 0;

  input: VertexInput | undefined;
  /** The second is for back faces that have a pass of their own. */
  pipe: PipelineChoice | undefined;
  backPipe: PipelineChoice | undefined;
  group: MaterialGroup | undefined;
  /** Those that the group was found for, by slot. */
  readonly textures: (THREE.Texture | null)[];

  constructor(object: Drawable, program: Program, slot: Slot | undefined) {
    this.object = object;
    this.material = object.material;
    this.geometry = object.geometry;
    this.program = program;
    this.topology = topologyOf(object);
    this.hasSides = object instanceof THREE.Mesh;
    this.slot = slot;
    this.id = object.id;
    this.materialId = Reflect.get(object.material, 'id');
    this.textures = Array.from({ length: program.textures?.length ?? 1 }, () => null);
  }
}

function topologyOf(object: Drawable): GPUPrimitiveTopology {
  if (object instanceof THREE.LineSegments) return 'line-list';
  return object instanceof THREE.Line ? 'line-strip' : 'triangle-list';
}
