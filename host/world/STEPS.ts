import { fillGaps } from './fillGaps';
import { writeLowTextureIndex } from './writeLowTextureIndex';
import { writeMapBounds } from './writeMapBounds';

/** One part of the sample world. It writes its files below the folder, the same bytes each time. */
export interface WorldStep {
  name: string;
  write(folder: string): Promise<void> | void;
}

/** In the order they run; a step may read what an earlier one wrote. Paths are those below `/data/`. */
export const STEPS: WorldStep[] = [
  // Loaded only when the world is made, so that the host starts fast.
  { name: 'tables and texts', write: async (folder) => (await import('./tables/writeTables')).writeTables(folder) },
  { name: 'people', write: async (folder) => (await import('./people/writePeople')).writePeople(folder) },
  { name: 'villagers and creatures', write: async (folder) => (await import('./npcs/writeNpcs')).writeNpcs(folder) },
  { name: 'effects', write: async (folder) => (await import('./effects/writeEffects')).writeEffects(folder) },
  { name: 'things', write: async (folder) => (await import('./things/writeThings')).writeThings(folder) },
  { name: 'low textures', write: writeLowTextureIndex },
  // Behind the steps that make zones.
  { name: 'map bounds', write: writeMapBounds },
  // The last one.
  { name: 'filling the gaps', write: fillGaps },
];
