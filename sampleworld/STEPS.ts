import { apart } from './apart';
import { fillGaps } from './fillGaps';
import { writeLowTextureIndex } from './writeLowTextureIndex';
import { writeMapBounds } from './writeMapBounds';

/** One part of the sample world. It writes its files below the folder, the same bytes each time. */
export interface WorldStep {
  name: string;
  write(folder: string): Promise<void> | void;
  /**
   * Of a step that takes long: all that it is made from. While none of it changes, what it wrote is used again. Such
   * steps run side by side, and read nothing that others write.
   */
  sources?: readonly string[];
}

/** What pictures and models are made with. */
const CRAFT = ['formats', 'palette.ts', 'pictures', 'randomFrom.ts', 'shapes', 'writeFiles.ts'];
const from = (...sources: string[]) => [...sources, ...CRAFT].map((source) => `sampleworld/${source}`);

/** What every land is laid out with. */
const LAND = ['lands', 'light', 'skies/noise.ts', 'tables/places.ts', 'village'];

/** In the order they run; a step may read what an earlier one wrote. Paths are those below `/data/`. */
export const STEPS: WorldStep[] = [
  // Loaded only when the world is made, so that the host starts fast.
  { name: 'tables and texts', write: async (folder) => (await import('./tables/writeTables')).writeTables(folder) },
  { name: 'people', write: async (folder) => (await import('./people/writePeople')).writePeople(folder) },
  { name: 'villagers and creatures', write: async (folder) => (await import('./npcs/writeNpcs')).writeNpcs(folder) },
  { name: 'effects', write: async (folder) => (await import('./effects/writeEffects')).writeEffects(folder) },
  { name: 'things', write: async (folder) => (await import('./things/writeThings')).writeThings(folder) },
  {
    name: 'skies and water',
    write: (folder) => apart('skies/writeSkies', folder),
    sources: from('skies', 'water'),
  },
  { name: 'flags', write: async (folder) => (await import('./village/writeFlags')).writeFlags(folder) },
  {
    name: 'the lake of the title',
    write: (folder) => apart('title/writeTitle', folder),
    sources: from('title', 'village', 'light', 'skies/dome.ts'),
  },
  {
    name: 'the ground',
    write: (folder) => apart('lands/writeGround', folder),
    sources: from('lands/writeGround.ts', 'lands/groundTiles.ts', 'skies/noise.ts'),
  },
  {
    name: 'Willowmere',
    write: (folder) => apart('willowmere/writeWillowmere', folder),
    sources: from(...LAND, 'willowmere'),
  },
  {
    name: 'Amberholt',
    write: (folder) => apart('amberholt/writeAmberholt', folder),
    sources: from(...LAND, 'amberholt'),
  },
  {
    name: 'the Undercroft',
    write: (folder) => apart('undercroft/writeUndercroft', folder),
    sources: from(...LAND, 'undercroft'),
  },
  {
    name: 'the Gull Steps',
    write: (folder) => apart('gullsteps/writeGullSteps', folder),
    sources: from(...LAND, 'gullsteps', 'willowmere/lake.ts'),
  },
  { name: 'low textures', write: writeLowTextureIndex },
  // Behind the steps that make zones.
  { name: 'map bounds', write: writeMapBounds },
  // The last one.
  { name: 'filling the gaps', write: fillGaps },
];
