/*
 * Gives the egg event's props their shapes, their clock and their cleaning up. The builder methods
 * make a part, hang it under `rootObj` and register its geometry and material, so that `dispose`
 * can free them without the subclass keeping a list. `update` advances `time`, passes it to the
 * column materials, moves the motes and then calls `animate`, which subclasses override. Positions
 * are computed from `time` and not added up, so a frame of any length gives the right picture. Z
 * points up throughout.
 */
import * as THREE from 'three';
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js';
import { BOTH_FACES, GLOWING } from '../../stage/materials';
import { createStageRoot, triples } from '../../stage/pieces';
import { GOLDEN_ANGLE, toStep } from '../measures';
import { ColumnMaterial, SolidMaterial, spark } from './materials';
import { THEMES } from './THEMES';

type Geometry = THREE.BufferGeometry;
export type Coloured = THREE.Material & { color: THREE.Color };
export type Piece<Material extends THREE.Material = Coloured> = THREE.Mesh<Geometry, Material>;
export type Dots = THREE.Points<Geometry, THREE.PointsMaterial>;

const TURN = 2 * Math.PI;
/** The library's cylinders and cones lie along Y. */
const UPRIGHT = Math.PI / 2;

export const times = <T>(count: number, make: (index: number) => T): T[] =>
  Array.from({ length: count }, (_, index) => make(index));

/** Many small parts for one draw. */
export const merged = (parts: Geometry[]): Geometry =>
  mergeGeometries(parts.map((part) => (part.index ? part.toNonIndexed() : part)));

/**
 * Turns the part itself and returns it, not a copy.
 */
export const turned = (part: Geometry, x: number, y: number, z: number): Geometry =>
  part.applyQuaternion(new THREE.Quaternion().setFromEuler(new THREE.Euler(x, y, z)));

/**
 * Base of the things of the egg events, with the shapes that they are built from. Metres, seconds and radians. Its maker
 * hangs `rootObj` somewhere, calls `update` while it shows, and `dispose` in the end. No ray meets it.
 */
export class Prop {
  readonly rootObj = createStageRoot();
  time = 0;
  dead = false;
  /** Dots that circle and rise. */
  particles: (Dots & { radius: number; height: number }) | null = null;
  readonly materials: Coloured[] = [];
  /**
   * A set, because one geometry may serve many meshes and is registered with each.
   */
  readonly #geometries = new Set<Geometry>();
  /**
   * Taken by every prop, with or without dots, and given back once in `dispose`.
   */
  readonly #spark = spark.take();

  update(delta?: number): void {
    if (this.dead) return;
    const step = toStep(delta);
    this.time += step;
    for (const material of this.materials) {
      if (material instanceof ColumnMaterial) material.uniforms.clock.value = this.time;
    }
    this.#swirl();
    this.animate(step);
  }

  /**
   * The `dead` check makes a second call harmless; without it the shared spark would be released
   * twice.
   */
  dispose(): void {
    if (this.dead) return;
    this.dead = true;
    this.rootObj.removeFromParent().clear();
    for (const owned of [...this.#geometries, ...this.materials]) owned.dispose();
    spark.release();
  }

  /** A prop's own part of a frame. */
  protected animate(_step: number): void {}

  protected geometry(geometry: Geometry): Geometry {
    this.#geometries.add(geometry);
    return geometry;
  }

  /**
   * Each call makes a new material, so fading one part leaves the others alone; parts that should
   * change together must be given the same one. `opacity` counts only for glowing ones.
   */
  protected material(color: number, glows = false, opacity = 1): Coloured {
    return this.own(
      glows ? new THREE.MeshBasicMaterial({ color, opacity, ...GLOWING, ...BOTH_FACES }) : new SolidMaterial(color),
    );
  }

  /**
   * What is registered here is freed by `dispose` and also follows `recolour`. A material made
   * elsewhere has to pass through it.
   */
  protected own<Material extends Coloured>(material: Material): Material {
    this.materials.push(material);
    return material;
  }

  protected add<Node extends THREE.Object3D & { geometry: Geometry }>(node: Node): Node {
    this.geometry(node.geometry);
    node.raycast = () => {};
    this.rootObj.add(node);
    return node;
  }

  protected mesh<M extends Coloured>(geometry: Geometry, material: M, x = 0, y = 0, z = 0): Piece<M> {
    const mesh = this.add(new THREE.Mesh(geometry, material));
    mesh.position.set(x, y, z);
    return mesh;
  }

  protected ring(radius: number, colour: number, tube = 0.025): Piece {
    return this.mesh(new THREE.TorusGeometry(radius, tube, 4, 64), this.material(colour, true), 0, 0, 0.045);
  }

  /**
   * An open tube, narrower at the top. It is turned to stand along Z and lifted by half its
   * height, so that its foot is on the ground.
   */
  protected column(radius: number, height: number, colour: number): Piece<ColumnMaterial> {
    const tube = new THREE.CylinderGeometry(0.75 * radius, radius, height, 32, 1, true).rotateX(UPRIGHT);
    return this.mesh(tube, this.own(new ColumnMaterial(colour)), 0, 0, height / 2);
  }

  /** A circle of crosses. */
  protected runes(radius: number, colour: number, count = 16): Piece {
    // Strokes come in pairs at one place, tilted 45 and 135 degrees, which makes a cross. With 16
    // crosses, strokes 0 and 1 stand at 0 degrees, 2 and 3 at 22.5.
    const strokes = times(2 * count, (i) =>
      new THREE.BoxGeometry(0.045, 0.15, 0.012)
        .rotateZ(TURN * (i % 2 ? 3 / 8 : 1 / 8))
        .translate(radius, 0, 0)
        .rotateZ((TURN * (i >> 1)) / count),
    );
    return this.mesh(merged(strokes), this.material(colour, true), 0, 0, 0.06);
  }

  /**
   * `looks` is spread last, so a caller can replace the map or the blending. The caller has to
   * fill in the positions.
   */
  protected dots(count: number, looks: THREE.PointsMaterialParameters): Dots {
    const geometry = new THREE.BufferGeometry().setAttribute('position', triples(count));
    return this.add(
      new THREE.Points(geometry, this.own(new THREE.PointsMaterial({ map: this.#spark, ...GLOWING, ...looks }))),
    );
  }

  /**
   * There is one set for each prop: a second call would replace `particles`, and the first dots
   * would stand still. They are placed at once, so that the first frame doesn't show them in a
   * heap.
   */
  protected motes(count: number, radius: number, height: number, color: number): Dots {
    this.particles = Object.assign(this.dots(count, { color, size: 0.13 }), { radius, height, frustumCulled: false });
    this.#swirl();
    return this.particles;
  }

  protected stone(radius: number, height: number, base: number, colour = THEMES.classic.stone): Piece {
    // Without an index no corner is shared, so the normals come out flat for each face and the
    // block looks hewn.
    const block = new THREE.CylinderGeometry(0.87 * radius, radius, height, 8).rotateX(UPRIGHT).toNonIndexed();
    block.computeVertexNormals();
    return this.mesh(block, this.material(colour), 0, 0, base + height / 2);
  }

  protected crystal(radius: number, halfHeight: number, centre: number, colour: number): Piece {
    // Stretched along Z only: a radius of 0.3 and a half height of 0.4 give a factor of 1.33.
    const gem = new THREE.OctahedronGeometry(radius).scale(1, 1, halfHeight / radius);
    return this.mesh(gem, this.material(colour), 0, 0, centre);
  }

  /** A crown of cones that lean outwards. */
  protected spikes(count: number, radius: number, height: number, base: number, colour: number, lean = 0.35): Piece {
    // The order matters: each cone is first lifted onto its foot, so that it leans about that
    // foot, then moved out, then turned around the centre. The half step puts 5 cones at 36, 108,
    // 180, 252 and 324 degrees.
    const cones = times(count, (i) =>
      new THREE.ConeGeometry(0.16 * height, height, 5)
        .rotateX(UPRIGHT)
        .translate(0, 0, height / 2)
        .rotateY(lean)
        .translate(radius, 0, base)
        .rotateZ((TURN * (i + 0.5)) / count),
    );
    return this.mesh(merged(cones), this.material(colour));
  }

  /**
   * Reaches every registered material, so parts meant to keep their own colour must not be in a
   * prop that uses this.
   */
  protected recolour(colour: number): void {
    for (const material of this.materials) material.color.setHex(colour);
  }

  #swirl(): void {
    if (!this.particles) return;
    const { radius, height, geometry } = this.particles;
    const { position } = geometry.attributes;
    for (let i = 0; i < position.count; i++) {
      const angle = GOLDEN_ANGLE * i + 0.45 * this.time;
      const out = radius * (0.5 + 0.5 * Math.sin(7.1 * i));
      // A mote climbs the full height in about 2.9 seconds and starts again at the bottom. At time
      // 2, mote 3 is at 1.219, so 0.219 of the height.
      const up = ((0.35 * this.time + 0.173 * i) % 1) * height + 0.08;
      position.setXYZ(i, Math.cos(angle) * out, Math.sin(angle) * out, up);
    }
    position.needsUpdate = true;
  }
}
