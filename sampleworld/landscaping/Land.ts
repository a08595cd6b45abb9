import type { Lighting } from './light/LightBaker';
import type { WaterPaint } from './water';

/** What one walks on: the number of its picture, which is also its row in the table of footsteps. */
export const GROUND = { GRASS: 0, SAND: 1, STONE: 2, PLANKS: 3 } as const;

export type Ground = (typeof GROUND)[keyof typeof GROUND];

/** How a zone's land is shaped, painted and lit. Metres from the zone's root, y to the north. */
export interface Land {
  /** The zone's folder below `3DDATA/MAPS`, and its name in the world. */
  folder: string;
  name: string;
  underground?: boolean;
  /** Numbers of its first and last chunk on both axes; they grow to the east and to the south. */
  chunks: { west: number; north: number; east: number; south: number };
  lighting: Omit<Lighting, 'lamps'>;
  heightAt(x: number, y: number): number;
  groundAt(x: number, y: number): Ground;
  /** Puts the ground's own colour into the list; 1 is full. The slope is 0 where it's flat, and 1 on a wall. */
  paintAt(x: number, y: number, z: number, slope: number, into: number[]): void;
  /** Still water: its height, and what it looks like. */
  water?: { height: number; paintAt: WaterPaint };
}
