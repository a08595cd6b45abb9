import * as THREE from 'three';
import type { MeshSource } from '../formats/models/encodeMesh';
import type { Paint } from '../palette';
import { paintAt } from '../pictures/paintBox';

/** Up to four bones and their weights. */
export type Bind = readonly (readonly [bone: number, weight: number])[];

interface Corner {
  place: THREE.Vector3;
  paint: Paint;
  /** Brightness of the paint, from 0 to 1. */
  tone: number;
  bind?: Bind;
}

const { min, max } = Math;
const normal = new THREE.Vector3();
const side = new THREE.Vector3();

/** A painted surface under construction: metres, z up. Operations change it and answer it. */
export class Shape {
  corners: Corner[] = [];
  /** Three corners a triangle. */
  faces: number[] = [];

  corner(x: number, y: number, z: number, paint: Paint = 'linen', tone = 0.5): number {
    return this.corners.push({ place: new THREE.Vector3(x, y, z), paint, tone }) - 1;
  }

  quad(a: number, b: number, c: number, d: number): this {
    this.faces.push(a, b, c, a, c, d);
    return this;
  }

  add(...shapes: Shape[]): this {
    for (const { corners, faces } of shapes) {
      const first = this.corners.length;
      this.corners.push(...corners.map((corner) => ({ ...corner, place: corner.place.clone() })));
      this.faces.push(...faces.map((index) => first + index));
    }
    return this;
  }

  copy(): Shape {
    return new Shape().add(this);
  }

  /** Changes each corner's place. */
  bend(change: (place: THREE.Vector3) => void): this {
    for (const { place } of this.corners) change(place);
    return this;
  }

  transform(matrix: THREE.Matrix4): this {
    if (matrix.determinant() < 0) this.flip();
    return this.bend((place) => place.applyMatrix4(matrix));
  }

  move(x: number, y: number, z: number): this {
    return this.bend((place) => place.add(side.set(x, y, z)));
  }

  scale(x: number, y = x, z = x): this {
    return this.transform(new THREE.Matrix4().makeScale(x, y, z));
  }

  /** Radians about the x, then the y, then the z axis. */
  turn(x: number, y = 0, z = 0): this {
    return this.transform(new THREE.Matrix4().makeRotationFromEuler(new THREE.Euler(x, y, z, 'ZYX')));
  }

  flip(): this {
    const { faces } = this;
    for (let i = 0; i < faces.length; i += 3) [faces[i], faces[i + 1]] = [faces[i + 1], faces[i]];
    return this;
  }

  /** The shape and its mirror image across the body's middle. */
  pair(): Shape {
    return this.copy().add(this.copy().scale(-1, 1, 1));
  }

  paint(paint: Paint | ((place: THREE.Vector3) => Paint)): this {
    for (const corner of this.corners) corner.paint = typeof paint === 'string' ? paint : paint(corner.place);
    return this;
  }

  /** Gives each triangle corners of its own, so that it is drawn flat. */
  facet(): this {
    const { corners, faces } = this;
    this.corners = faces.map((index) => ({ ...corners[index], place: corners[index].place.clone() }));
    this.faces = faces.map((_, i) => i);
    return this;
  }

  /**
   * Paints light from above and shade below, as a painter would before any lamp is lit: what looks up is brighter than
   * what looks down, and the shape's top is brighter than its foot.
   */
  light({ contrast = 0.3, fall = 0.22, middle = 0.52 } = {}): this {
    const normals = this.corners.map(() => new THREE.Vector3());
    for (let i = 0; i < this.faces.length; i += 3) {
      const [a, b, c] = this.faces.slice(i, i + 3);
      const at = this.corners[a].place;
      normal.subVectors(this.corners[b].place, at).cross(side.subVectors(this.corners[c].place, at));
      for (const index of [a, b, c]) normals[index].add(normal);
    }
    const heights = this.corners.map(({ place }) => place.z);
    const [low, high] = [heights.reduce((a, b) => min(a, b), Infinity), heights.reduce((a, b) => max(a, b), -Infinity)];
    this.corners.forEach((corner, i) => {
      const up = normals[i].normalize().z;
      const height = high > low ? (corner.place.z - low) / (high - low) - 0.5 : 0;
      corner.tone = middle + contrast * up + fall * height;
    });
    return this;
  }

  /** Lightens or darkens, as a whole or corner by corner. */
  tone(change: number | ((place: THREE.Vector3) => number)): this {
    for (const corner of this.corners) corner.tone += typeof change === 'number' ? change : change(corner.place);
    return this;
  }

  bind(to: (place: THREE.Vector3) => Bind): this {
    for (const corner of this.corners) corner.bind = to(corner.place);
    return this;
  }

  /** What the mesh file holds; triangles without a surface are left out. */
  toMesh(): MeshSource {
    const { corners } = this;
    const faces: number[] = [];
    for (let i = 0; i < this.faces.length; i += 3) {
      const triangle = this.faces.slice(i, i + 3);
      const [a, b, c] = triangle.map((index) => corners[index].place);
      if (side.subVectors(b, a).cross(normal.subVectors(c, a)).lengthSq() > 1e-16) faces.push(...triangle);
    }
    const mesh: MeshSource = {
      vertices: corners.flatMap(({ place }) => place.toArray()),
      faces,
      uv: [corners.flatMap(({ paint, tone }) => paintAt(paint, tone))],
    };
    if (!corners.every(({ bind }) => bind)) return mesh;
    const four = (pick: 0 | 1) => corners.flatMap(({ bind }) => [0, 1, 2, 3].map((i) => bind![i]?.[pick] ?? 0));
    return { ...mesh, skinIndices: four(0), skinWeights: four(1) };
  }
}
