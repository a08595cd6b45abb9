/*
 * Builds the two chapters on choosing a job, at level 10 and at level 100. All of their text is
 * fixed: nothing is read from the game, so the wording is the same on every device.
 */
import { callout, lead, shot, steps } from '../reading/blocks';
import type { Chapter } from './types';

export const firstJobPage = (): Chapter => ({
  name: 'First Job',
  title: 'Level 10 &mdash; Choose Your Job',
  html:
    shot('npc-rodido.jpg') +
    lead('At level 10 a Visitor is ready for a job. Each of the four has skills of its own.') +
    steps([
      ['Soldier:', 'stands in front, and can take it. Likes Strength.'],
      ['Muse:', 'casts spells and mends friends. Likes Intelligence.'],
      ['Hawker:', 'quick, and hard to hit. Likes Dexterity.'],
      ['Dealer:', 'shoots, crafts and haggles. Likes Concentration.'],
    ]) +
    callout('A job is the reward of a <b>job quest</b>. Whoever offers one has a mark over their head.'),
});

/**
 * The level stands in the title and again in the lead, so change both together. The steps keep the
 * order of the first job page, Soldier to Dealer, and each job there forks into two here.
 */
export const secondJobPage = (): Chapter => ({
  name: 'Second Job',
  title: 'Level 100 &mdash; Your Second Job',
  html:
    shot('npc-zaruruv.jpg') +
    lead('You have come a long way. At level 100 your road forks once more, with another job quest.') +
    steps([
      ['A Soldier', 'becomes a Knight or a Champion.'],
      ['A Muse', 'becomes a Mage or a Cleric.'],
      ['A Hawker', 'becomes a Raider or a Scout.'],
      ['A Dealer', 'becomes a Bourgeois or an Artisan.'],
    ]) +
    callout('Each job makes something else of your stats. <b>Menu &rsaquo; News</b> has the tables.'),
});
