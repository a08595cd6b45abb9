/*
 * Lists the tutorial's guides and exports them as a map by id. Each `pages` is a function, so
 * chapters are built when a guide is opened, not when the module loads.
 */
import { basicsPages } from './basicsPages';
import { fairyLocationPage, fairyLocations } from './fairyPages';
import { redLightPage, tugOfWarPage } from './floorPages';
import { firstJobPage, secondJobPage } from './jobPages';
import { mallGuide } from './mallGuide';
import type { Guide } from './types';

/** In the order in which they are listed, and in which a level-up looks for one. */
const ALL: Guide[] = [
  { id: 'basics', tag: 'Getting Started', title: 'Welcome to Zarvo TORV Online', pages: basicsPages },
  {
    id: 'fairylocations',
    tag: 'Fairy Buff',
    title: 'Daro’s Fairy Buff Locations',
    // Asked at each opening, as the answer depends on what is loaded by then.
    pages: () => fairyLocations().map(fairyLocationPage),
  },
  { id: 'job1', tag: 'Level 10', title: 'Choose Your Job', level: 10, pages: () => [firstJobPage()] },
  mallGuide(),
  { id: 'job2', tag: 'Level 100', title: 'Your Second Job', level: 100, pages: () => [secondJobPage()] },
  { id: 'redlight', tag: 'Red Light, Green Light', title: 'Red Light, Green Light', pages: () => [redLightPage()] },
  { id: 'tugofwar', tag: 'Boss Tug-of-War', title: 'Boss Tug-of-War', pages: () => [tugOfWarPage()] },
];

/**
 * A `Map` keeps insertion order, so the order of `ALL` survives. Ids have to be unique: a second
 * one would replace the first.
 */
export const GUIDES: ReadonlyMap<string, Guide> = new Map(ALL.map((guide) => [guide.id, guide]));
