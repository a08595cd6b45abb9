import * as THREE from 'three';
import { CHUNK_SIZE } from '#src/maps/const';
import type { MeshSource } from '../formats/models/encodeMesh';
import type { Pixels } from '../formats/textures/encodeTexture';
import { ease } from '../maths';
import { mixtureAt } from './light/Daylight';
import type { Terrain } from './Terrain';
import { wash } from './wash';

const SIZE = 256;
/** How far open water reaches. */
const HORIZON = 3400;
const FAR_TEXELS = 64;
/**
 * Metres before the zone's edge at which its water begins to pass into the open water, and at which it has, for each
 * metre of depth: a flat look meets a deep bed far beyond where it enters the water.
 */
const BLEND = [26, 10] as const;
/** Between these depths; shallower water stays clear. */
const SHALLOWS = [0.2, 2.2] as const;
/** Open water reaches so far into the zone, or a crack would show between them; metres. */
const OVERLAP = 1;

/** What lies over the bed of a lake: its colour and how clear it is, with foam along the shore. */
export type WaterPaint = (x: number, y: number, into: number[]) => void;

/** Paints a chunk's water; the first texel lies in the north-west. */
export function paintWater(paint: WaterPaint, west: number, north: number): Pixels {
  const data = new Uint8ClampedArray(4 * SIZE * SIZE);
  const colour = [0, 0, 0, 0];
  for (let i = 0; i < SIZE * SIZE; i++) {
    // The outermost texels lie on the edge, as the neighbour's do.
    const [x, y] = [i % SIZE, Math.floor(i / SIZE)].map((at) => (at / (SIZE - 1)) * CHUNK_SIZE);
    paint(west + x, north - y, colour);
    for (let k = 0; k < 4; k++) data[4 * i + k] = colour[k] * 255;
  }
  return { width: SIZE, height: SIZE, data };
}

/** The colour of the water around a zone: that of its deepest, with the bed mixed in. Nothing shows through it. */
export function openColour(paint: WaterPaint, terrain: Terrain): readonly number[] {
  let [deepest, x, y] = [Infinity, 0, 0];
  for (let atX = terrain.west; atX <= terrain.east; atX += 5) {
    for (let atY = terrain.south; atY <= terrain.north; atY += 5) {
      const height = terrain.heightAt(atX, atY);
      if (height < deepest) [deepest, x, y] = [height, atX, atY];
    }
  }
  const colour = [0, 0, 0, 0];
  paint(x, y, colour);
  wash(colour, 'lake', 0.36, 1 - colour[3]);
  colour[3] = 1;
  return colour;
}

/** Lets a zone's water pass into the open water, which hides the straight line where the zone's bed ends. */
export function passingInto(open: readonly number[], paint: WaterPaint, terrain: Terrain, height: number): WaterPaint {
  const { west, east, south, north } = terrain;
  return (x, y, colour) => {
    paint(x, y, colour);
    const depth = height - terrain.heightAt(x, y);
    if (depth <= 0) return;
    const toEdge = Math.min(x - west, east - x, y - south, north - y);
    const share = ease(...BLEND, toEdge / depth) * ease(...SHALLOWS, depth);
    for (let k = 0; k < 4; k++) colour[k] += (open[k] - colour[k]) * share;
  };
}

/** Open water, from the zone's edge out into the haze. */
export function paintOpenWater(colour: readonly number[]): Pixels {
  const data = new Uint8ClampedArray(4 * FAR_TEXELS);
  const hazy = [0, 0, 0, 0];
  for (let i = 0; i < FAR_TEXELS; i++) {
    hazy.splice(0, 4, ...colour);
    const haze = 0.75 * ease(0, 1, i / FAR_TEXELS) ** 0.5;
    wash(hazy, 'frost', 0.72, haze);
    data.set(
      hazy.map((value) => value * 255),
      4 * i,
    );
  }
  return { width: 1, height: FAR_TEXELS, data };
}

type Rectangle = Readonly<Record<'west' | 'south' | 'east' | 'north', number>>;

const place = (part: number) => (0.5 + part * (SIZE - 1)) / SIZE;
const LIGHT = mixtureAt(0.35, 1);

/** A rectangle of water with its picture. */
export function waterSheet({ west, south, east, north }: Rectangle, height: number): MeshSource {
  return {
    vertices: [west, south, height, east, south, height, east, north, height, west, north, height],
    faces: [0, 1, 2, 0, 2, 3],
    uv: [
      [place(0), place(1), place(1), place(1), place(1), place(0), place(0), place(0)],
      [0, 1, 2, 3].flatMap(() => LIGHT),
    ],
  };
}

/** Water around a rectangle, as far as one sees; it looks alike everywhere. */
export function openWater(zone: Rectangle, height: number): MeshSource {
  const [west, south] = [zone.west + OVERLAP, zone.south + OVERLAP];
  const [east, north] = [zone.east - OVERLAP, zone.north - OVERLAP];
  const inner = [west, south, height, east, south, height, east, north, height, west, north, height];
  const outer = [-1, -1, 1, -1, 1, 1, -1, 1].flatMap((side, i) =>
    i % 2 ? [side * HORIZON, height] : [side * HORIZON],
  );
  return {
    vertices: [...inner, ...outer],
    faces: [0, 1, 2, 3].flatMap((i) => [4 + i, 4 + ((i + 1) % 4), (i + 1) % 4, 4 + i, (i + 1) % 4, i]),
    uv: [
      [0.5 / FAR_TEXELS, 1 - 0.5 / FAR_TEXELS].flatMap((v) => [0.5, v, 0.5, v, 0.5, v, 0.5, v]),
      Array.from({ length: 8 }, () => LIGHT).flat(),
    ],
  };
}

/** How far around a rectangle the water glitters; metres. */
const GLINTS = 1600;

/** Rectangles of glitter around one. */
export function glintsAround({ west, south, east, north }: Rectangle, height: number) {
  return [
    [west - GLINTS, south - GLINTS, west, north + GLINTS],
    [east, south - GLINTS, east + GLINTS, north + GLINTS],
    [west, south - GLINTS, east, south],
    [west, north, east, north + GLINTS],
  ].map(([left, low, right, high]) => glints({ west: left, south: low, east: right, north: high }, height));
}

/** They run a little above the water. */
export function glints({ west, south, east, north }: Rectangle, height: number) {
  const z = height + 0.03;
  return { start: new THREE.Vector3(west, south, z), end: new THREE.Vector3(east, north, z) };
}
