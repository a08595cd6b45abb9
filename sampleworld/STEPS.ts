/** One part of the sample world. It writes its files below a folder, the same bytes each time. */
export interface WorldStep {
  name: string;
  /** From this folder. It exports a function of its own name, which takes the folder to write in. */
  module: string;
  /**
   * Runs on what all steps before it have written, each time. Every other step starts in an empty folder, side by side
   * with the rest, and what it wrote is kept until code changes that it really uses.
   */
  readsOthers?: boolean;
}

/** Paths in the world are those below `/data/`. Where two steps write the same file, the later one holds. */
export const STEPS: readonly WorldStep[] = [
  { name: 'tables and texts', module: 'tables/writeTables' },
  { name: 'icons', module: 'icons/writeIcons' },
  { name: 'skill trees', module: 'icons/writeSkillTrees' },
  { name: 'people', module: 'people/writePeople' },
  { name: 'villagers and creatures', module: 'npcs/writeNpcs' },
  { name: 'what pets do and wear', module: 'pets/writePets' },
  { name: 'effects', module: 'effects/writeEffects' },
  { name: 'sounds', module: 'sounds/writeSounds' },
  { name: 'music by day', module: 'music/writeDayMusic' },
  { name: 'music at night', module: 'music/writeNightMusic' },
  { name: 'things', module: 'things/writeThings' },
  { name: 'skies and water', module: 'skies/writeSkies' },
  { name: 'flags', module: 'landscaping/village/writeFlags' },
  { name: 'the ground', module: 'landscaping/ground/writeGround' },
  { name: 'the lake of the title', module: 'lands/title/writeTitle' },
  { name: 'Willowmere', module: 'lands/willowmere/writeWillowmere' },
  { name: 'Amberholt', module: 'lands/amberholt/writeAmberholt' },
  { name: 'the Undercroft', module: 'lands/undercroft/writeUndercroft' },
  { name: 'the Gull Steps', module: 'lands/gullsteps/writeGullSteps' },
  { name: 'Dozad Eviv', module: 'lands/steppe/writeSteppe' },
  { name: 'the desert', module: 'lands/desert/writeDesert' },
  { name: 'the clan house', module: 'lands/clanhouse/writeClanHouse' },
  { name: 'the Ring of Crowns', module: 'lands/crownring/writeCrownRing' },
  { name: 'the Fairground', module: 'lands/fairground/writeFairground' },
  { name: 'the Dragon Arena', module: 'lands/dragonarena/writeDragonArena' },
  { name: "the clans' pictures", module: 'clans/writeClanPictures' },
  { name: 'finishing', module: 'finishing/finishWorld', readsOthers: true },
];
