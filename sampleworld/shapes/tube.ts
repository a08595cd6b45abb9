import * as THREE from 'three';
import type { Paint } from '../palette';
import type { Place } from './Place';
import { Shape } from './Shape';

/** A cross-section of a tube: half its width, half its depth, and where its middle lies. */
export interface Ring {
  at: Place;
  width: number;
  /** To the front; as much to the back unless told otherwise. */
  depth?: number;
  back?: number;
  /** From round at 0 to square at 1. */
  square?: number;
}

export interface TubeOptions {
  sides?: number;
  paint?: Paint;
  /** Which way the depth is measured: people face -y. */
  front?: Place;
  /** Closes the ends; a number lifts the middle of the lid by so much. */
  start?: number | false;
  end?: number | false;
}

/** A skin over a row of rings: limbs, trunks, pots, hair. */
export function tube(rings: readonly Ring[], options: TubeOptions = {}): Shape {
  const { sides = 8, paint, front = [0, -1, 0], start = 0, end = 0 } = options;
  const shape = new Shape();
  const places = rings.map(({ at }) => new THREE.Vector3(...at));
  const tangents = places.map((_, i) => {
    const next = places[Math.min(i + 1, places.length - 1)];
    return next
      .clone()
      .sub(places[Math.max(i - 1, 0)])
      .normalize();
  });
  const frontward = new THREE.Vector3(...front);

  rings.forEach(({ width, depth = width, back = depth, square = 0 }, k) => {
    const across = new THREE.Vector3().crossVectors(frontward, tangents[k]).normalize();
    const ahead = new THREE.Vector3().crossVectors(tangents[k], across);
    for (let i = 0; i < sides; i++) {
      const angle = ((i + 0.5) / sides) * 2 * Math.PI;
      const [c, s] = [Math.cos(angle), Math.sin(angle)];
      const reach = 1 + square * (1 / Math.max(Math.abs(c), Math.abs(s)) - 1);
      const place = places[k].clone();
      place.addScaledVector(across, c * reach * width).addScaledVector(ahead, s * reach * (s > 0 ? depth : back));
      shape.corner(place.x, place.y, place.z);
    }
  });
  for (let k = 0; k + 1 < rings.length; k++) {
    for (let i = 0; i < sides; i++) {
      const next = (i + 1) % sides;
      shape.quad(k * sides + i, k * sides + next, (k + 1) * sides + next, (k + 1) * sides + i);
    }
  }
  const lid = (k: number, lift: number | false, direction: number) => {
    if (lift === false) return;
    const middle = places[k].clone().addScaledVector(tangents[k], direction * lift);
    const centre = shape.corner(middle.x, middle.y, middle.z);
    for (let i = 0; i < sides; i++) {
      const [a, b] = [k * sides + i, k * sides + ((i + 1) % sides)];
      shape.faces.push(centre, ...(direction > 0 ? [a, b] : [b, a]));
    }
  };
  lid(0, start, -1);
  lid(rings.length - 1, end, 1);
  return paint ? shape.paint(paint) : shape;
}
