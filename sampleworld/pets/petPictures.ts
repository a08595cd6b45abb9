/** The icons of a pet's things are photographs of the things themselves. */
import * as THREE from 'three';
import type { Photo } from '../icons/IconTable';
import { photograph, type Shot } from '../pictures/photograph';
import { Shape } from '../shapes/Shape';
import { ACCESSORIES } from './accessories';
import { COATS, OUTFITS } from './clothes';
import { CLOTHED, FUR, kitten, plainKitten } from './kitten';

const MODEL_COAT = COATS.at(-1)!;

/** Turned to its left by so many radians, and seen a little from above. */
const viewOf = (turn: number) => new THREE.Matrix4().makeRotationFromEuler(new THREE.Euler(0.3, 0, turn));

const photoOf =
  (shape: () => Shape, turn: number, paintAt?: Shot['paintAt']): Photo =>
  (size) =>
    photograph(shape(), { size, view: viewOf(turn), paintAt });

export const accessoryPhoto = (id: number): Photo =>
  photoOf(() => new Shape().add(...ACCESSORIES[id - 1].map((piece) => piece())), 0.35);

export const outfitPhoto = (id: number): Photo =>
  photoOf(kitten, 1.15, ({ y, z }, own) => (own === CLOTHED ? OUTFITS[id - 1](y, z) : own === FUR ? MODEL_COAT : own));

export const posePhoto = (pose: (kitten: Shape) => Shape): Photo => photoOf(() => pose(plainKitten(MODEL_COAT)), 0.6);
