/*
 * Pairs of bounds with a way to pick a random value between them, from a single number up to a
 * colour. Each class keeps the two bounds that it is given and leaves the arithmetic for every
 * component to `draw`.
 */
import * as THREE from 'three';
import { Color4 } from '../types/Color4';

/**
 * Math.random stays below 1: bounds 2 and 6 with a roll of 0.25 give 3. Equal bounds give their
 * own value, and bounds in falling order work as well.
 */
function draw(min: number, max: number): number {
  return min + Math.random() * (max - min);
}

/** A value that is drawn anew at each use. */
export class RangeFloat {
  min: number;
  max: number;

  constructor(min = 0, max = 0) {
    this.min = min;
    this.max = max;
  }

  getValueInRange(): number {
    return draw(this.min, this.max);
  }
}

/** Like the next two, it draws each component by itself, into `target` if there is one. */
export class RangeVector2 {
  min: THREE.Vector2;
  max: THREE.Vector2;

  /**
   * The bounds are kept, not copied, so a vector that is changed later or shared by two ranges
   * changes what is drawn.
   */
  constructor(min = new THREE.Vector2(), max = new THREE.Vector2()) {
    this.min = min;
    this.max = max;
  }

  getValueInRange(target = new THREE.Vector2()): THREE.Vector2 {
    const { min, max } = this;
    return target.set(draw(min.x, max.x), draw(min.y, max.y));
  }
}

export class RangeVector3 {
  min: THREE.Vector3;
  max: THREE.Vector3;

  constructor(min = new THREE.Vector3(), max = new THREE.Vector3()) {
    this.min = min;
    this.max = max;
  }

  getValueInRange(target = new THREE.Vector3()): THREE.Vector3 {
    const { min, max } = this;
    return target.set(draw(min.x, max.x), draw(min.y, max.y), draw(min.z, max.z));
  }
}

export class RangeColor4 {
  min: Color4;
  max: Color4;

  constructor(min = new Color4(), max = new Color4()) {
    this.min = min;
    this.max = max;
  }

  getValueInRange(target = new Color4()): Color4 {
    const { min, max } = this;
    target.r = draw(min.r, max.r);
    target.g = draw(min.g, max.g);
    target.b = draw(min.b, max.b);
    target.a = draw(min.a, max.a);
    return target;
  }
}
