const FEWEST_PLACES = 4;
const MOST_PLACES = 7;
const LEVELS_PER_PLACE = 5;

/** How many a party of a level holds, the player included. */
export const getMaxMembers = (level: number): number =>
  Math.min(FEWEST_PLACES + Math.floor(level / LEVELS_PER_PLACE), MOST_PLACES);

/** The experience that takes a party through a level. */
export const getLevelMaxXP = (level: number): number => level * (level + 15) * 16;
