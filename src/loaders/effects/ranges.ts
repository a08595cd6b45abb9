import * as THREE from 'three';
import { Color4 } from '../../types/Color4';

type Numbers = Float64Array;

function draw(min: number, max: number): number {
  // Most ranges hold one value, and a random number costs an object.
  return min === max ? min : min + Math.random() * (max - min);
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

  /** Like its namesakes below, draws into a list and answers how many numbers it wrote; makes nothing new. */
  drawInto(numbers: Numbers, at: number): number {
    numbers[at] = draw(this.min, this.max);
    return 1;
  }
}

/** Like the next two, it draws each component by itself. */
export class RangeVector2 {
  min: THREE.Vector2;
  max: THREE.Vector2;

  constructor(min = new THREE.Vector2(), max = new THREE.Vector2()) {
    this.min = min;
    this.max = max;
  }

  getValueInRange(): THREE.Vector2 {
    const { min, max } = this;
    return new THREE.Vector2(draw(min.x, max.x), draw(min.y, max.y));
  }

  drawInto(numbers: Numbers, at: number): number {
    const { min, max } = this;
    numbers[at] = draw(min.x, max.x);
    numbers[at + 1] = draw(min.y, max.y);
    return 2;
  }
}

export class RangeVector3 {
  min: THREE.Vector3;
  max: THREE.Vector3;

  constructor(min = new THREE.Vector3(), max = new THREE.Vector3()) {
    this.min = min;
    this.max = max;
  }

  getValueInRange(): THREE.Vector3 {
    const { min, max } = this;
    return new THREE.Vector3(draw(min.x, max.x), draw(min.y, max.y), draw(min.z, max.z));
  }

  drawInto(numbers: Numbers, at: number): number {
    const { min, max } = this;
    numbers[at] = draw(min.x, max.x);
    numbers[at + 1] = draw(min.y, max.y);
    numbers[at + 2] = draw(min.z, max.z);
    return 3;
  }
}

export class RangeColor4 {
  min: Color4;
  max: Color4;

  constructor(min = new Color4(), max = new Color4()) {
    this.min = min;
    this.max = max;
  }

  getValueInRange(): Color4 {
    const { min, max } = this;
    return new Color4(draw(min.r, max.r), draw(min.g, max.g), draw(min.b, max.b), draw(min.a, max.a));
  }

  drawInto(numbers: Numbers, at: number): number {
    const { min, max } = this;
    numbers[at] = draw(min.r, max.r);
    numbers[at + 1] = draw(min.g, max.g);
    numbers[at + 2] = draw(min.b, max.b);
    numbers[at + 3] = draw(min.a, max.a);
    return 4;
  }
}
