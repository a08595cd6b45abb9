/*
 * Builds the guide's spawn, drop and competition data from the zone server's own tables. The zones
 * are walked first, because the loot pass reads each creature's spawn maps back to key its exact
 * entries. Competition counts a creature's whole loot, while the item list takes only the kinds in
 * LISTED.
 */
import { ITEMTYPE } from '#src/constants/items';
import { BestiaryData, CERTAIN } from '#src/loaders/guide/BestiaryData';
import { PLACES } from '../zones/places';
import { DROP_CONFIG, LOOT } from './loot';

const LISTED: readonly number[] = [ITEMTYPE.USE, ITEMTYPE.GEM, ITEMTYPE.NATURAL];

/** What the reference lists must know of this world, from the very herds and loot that the zone server uses. */
export function bestiary(): BestiaryData {
  const data = new BestiaryData();
  data.dropConfig = DROP_CONFIG;
  for (const [zoneNo, { herds }] of Object.entries(PLACES)) {
    // The set keeps a zone with two herds of one creature from being listed twice.
    for (const npcNo of new Set(herds.map((herd) => herd.npcNo))) (data.spawns[npcNo] ??= []).push(Number(zoneNo));
  }
  for (const [npcNo, loot] of Object.entries(LOOT)) {
    const anywhere = { mob: Number(npcNo), map: 0, minLevel: 0, maxLevel: 0 };
    const rules = loot.map(([type, item, percent]) => ({ ...anywhere, type, item, prob: (percent * CERTAIN) / 100 }));
    const probs = rules.map(({ prob }) => prob);
    const sumOf = (power: number) => probs.reduce((sum, prob) => sum + prob ** power, 0);
    data.itemDrops.push(...rules.filter(({ type }) => LISTED.includes(type)));
    data.competition.byMob[npcNo] = [[0, 0, 0, sumOf(1), sumOf(2)]];
    for (const map of data.spawns[npcNo] ?? []) data.competition.exact[`${npcNo}:${map}`] = probs;
  }
  return data;
}
