/*
 * Makes the tutorial pages about the fairy and her free buff: a general one, and one for each map
 * where she may be found. `fairyLocations` narrows the fixed list down to this world by the spots
 * of the buff NPCs, and `fairyLocationPage` turns an entry into a page.
 */
import { BuffData } from '#src/gamedata/character/BuffData';
import { zoneName } from '#src/gamedata/quests/guide/wording';
import { callout, lead, shot, steps } from '../reading/blocks';
import type { Chapter } from './types';

interface FairyLocation {
  picture: string;
  /**
   * Shown to the player and also matched against zone names, so a change in wording can lose the
   * match.
   */
  mapName: string;
}

/** Every map on which she may stand; a server has some of them. */
export const FAIRY_LOCATIONS: readonly FairyLocation[] = [
  { picture: 'fairy-willowmere.jpg', mapName: 'Willowmere' },
  { picture: 'fairy-adventure-plains.jpg', mapName: 'Adventure Plains' },
  { picture: 'fairy-canyon-vize.jpg', mapName: 'Canyon City of Vize' },
  { picture: 'fairy-diduz-polis.jpg', mapName: 'City of Divid Uzodu' },
  { picture: 'fairy-dedur.jpg', mapName: 'Magic City of the Dedur' },
  { picture: 'fairy-forest-wisdom.jpg', mapName: 'Forest of Wisdom' },
  { picture: 'fairy-vadi-refuge.jpg', mapName: 'Vadi Refuge' },
  { picture: 'fairy-shady-jungle.jpg', mapName: 'Shady Jungle' },
  { picture: 'fairy-vedeza-underground.jpg', mapName: 'Vedeza Underground' },
  { picture: 'fairy-vedeza-ruins.jpg', mapName: 'Vedeza Ruins' },
  { picture: 'fairy-desert-dead.jpg', mapName: 'Desert of the Dead' },
  { picture: 'fairy-marsh-ghosts.jpg', mapName: 'Marsh of Ghosts' },
  { picture: 'fairy-ruins-path-orla.jpg', mapName: 'Ruins Path (Orla)' },
];

/** Those where she stands in this world; all of them if nothing tells. */
export function fairyLocations(): readonly FairyLocation[] {
  // Without the quest targets, or for an NPC with no spots, this adds nothing; if no spot is found
  // at all, the full list is used.
  const spots = BuffData.BUFF_NPCS.flatMap((npcNo) => GDM.getIfLoaded('quest_targets')?.npcSpots[npcNo] ?? []);
  const lands = spots.flatMap(({ map }) => zoneName(map) ?? []);
  // The listed name may have more in front: a zone called "City of Vize" would match "Canyon City
  // of Vize", but not the other way round. Filtering the list keeps its order and gives a map
  // once, however many spots it has.
  const here = FAIRY_LOCATIONS.filter(({ mapName }) => lands.some((land) => mapName.endsWith(land)));
  return here.length > 0 ? here : FAIRY_LOCATIONS;
}

const FAIRY = '<b>[Visitor Guide] Daro&rsquo;s Fairy</b>';

/**
 * Also the third page of the basics guide, which passes on its own `isTouch`.
 */
export const freeBuffPage = (isTouch: boolean): Chapter => ({
  name: 'Free Buff',
  title: 'A Blessing for the Road',
  html:
    shot('buff-fairy.jpg') +
    lead(`${FAIRY} waits a few steps from where you first arrive.`) +
    steps([
      [`${isTouch ? 'Tap' : 'Click'} her,`, 'and you walk over.'],
      ['Pick Buff Me.', 'For a while, blows hurt you less.'],
    ]) +
    callout('It is <b>free</b>. Come back whenever it has worn off.'),
});

export const fairyLocationPage = ({ picture, mapName }: FairyLocation): Chapter => ({
  name: mapName,
  title: mapName,
  html:
    shot(picture, '', 'wide') +
    lead(`Find ${FAIRY} in ${mapName}. Click her and pick <b>Buff Me</b>: free, repeatable, one click.`),
});
