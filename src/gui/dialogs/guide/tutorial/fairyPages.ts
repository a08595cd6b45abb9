import { callout, lead, shot, steps } from '../reading/blocks';
import type { Chapter } from './types';

interface FairyLocation {
  picture: string;
  mapName: string;
}

/** Every map on which she stands. */
export const FAIRY_LOCATIONS: readonly FairyLocation[] = [{ picture: 'fairy-willowmere.jpg', mapName: 'Willowmere' }];

const FAIRY = '<b>[Visitor Guide] Daro&rsquo;s Fairy</b>';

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
