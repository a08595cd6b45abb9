/*
 * Builds the four chapters of the first guide as markup, with the helpers from `blocks`.
 * `basicsPages` asks once whether input is by touch; that picks the two pages on controls, and is
 * handed to the buff and combat pages, which only change their wording. Sentences that touch and
 * desktop pages share stand in constants.
 */
import { isOffered } from '#src/gui/hud/ACTIONS';
import { HOTKEYS } from '#src/gui/hud/Hotkeys';
import { callout, keys, lead, shot, split, steps } from '../reading/blocks';
import { freeBuffPage } from './fairyPages';
import type { Chapter } from './types';

/**
 * Each key is looked up in `HOTKEYS`, so it has to be spelt as it is there. The page lists them in
 * this order.
 */
const WINDOW_KEYS = {
  C: 'Character',
  I: 'Bag',
  K: 'Skills',
  Q: 'Quests',
  G: 'Clan',
  F: 'Friends',
  E: 'Emotes',
  V: 'Stall',
  N: 'Costume',
  R: 'Cart',
  O: 'Settings',
  M: 'Minimap',
  U: 'World map',
  L: 'Events',
};

/**
 * The count has to match what `basicsPages` returns: two pages on controls, the free buff and the
 * fight.
 */
const WELCOME = 'Welcome, traveller! Four short pages, and you are ready for your first fight.';
const FIRST_QUEST =
  'Someone with a <b>mark over their head</b> has a quest for you. Take it, and a dotted trail shows the way through ' +
  'this land. To another, the quest names the gate.';
/**
 * Stands alone as a callout on the desktop page, but follows another sentence within a step on the
 * touch page, so it has to read well in both places.
 */
const WHISTLE = 'A mount&rsquo;s whistle makes the mount yours for good: then ride it from Menu &rsaquo; Mounts.';
const FIRST_PREY =
  'Begin with the Reed Hoppers <b>west of the square</b>, to the left on the map. ' +
  'The stone gate to the north leads down to Divid Uzodu: leave that for later.';

/** All that a newcomer needs, up to a first beaten creature. */
export function basicsPages(): Chapter[] {
  // Read when the chapters are built. A guide that is already open keeps its pages, as the
  // dialog's `select` returns early for the same id.
  const isTouch = ui.isTouchInput();
  // Both lists are two pages long, which keeps the total at four for either kind of input.
  const controls = isTouch ? [tapPage(), joystickPage()] : [desktopPage(), keysDesktopPage()];
  return [...controls, freeBuffPage(isTouch), combatPage(isTouch)];
}

/**
 * In `steps`, the first text of a pair is set in bold and the second follows after a space, so the
 * two read as one sentence: "Click the ground to walk there."
 */
const desktopPage = (): Chapter => ({
  name: 'Controls',
  title: 'Getting Around',
  html:
    shot('desktop-controls.jpg') +
    lead(WELCOME) +
    steps([
      ['Click the ground', 'to walk there. Keep the button down, and you follow the pointer.'],
      ['Drag with the right button', 'to look around. The wheel zooms.'],
      ['Click a villager', 'to walk over and talk.'],
      ['Press Enter', 'to say hello to other players. Double-click one to trade or team up.'],
      ['Menu,', 'under the map, holds your skills, party, pets, mounts and all the rest.'],
    ]) +
    callout(FIRST_QUEST),
});

/**
 * `title` is put into the heading as markup, hence `&amp;`. The key list leaves out windows that
 * `isOffered` turns down, so it can be shorter than `WINDOW_KEYS`.
 */
const keysDesktopPage = (): Chapter => ({
  name: 'Keys',
  title: 'Hotbar &amp; Windows',
  html: [
    shot('hotbar.jpg', 'The hotbar, at the bottom of the screen.', 'wide'),
    lead('Twelve slots keep what you use most at hand, and every window has a key.'),
    steps([
      ['Fill the bar', 'by dragging skills from the skill window and potions from the bag. It is kept for next time.'],
      ['F1 to F12', 'use the slots, from left to right. A double-click uses one, too, as it does in the bag.'],
      ['The six orbs', 'around the Attack button are a second set. They fill the same way, and have no keys.'],
      ['Space', 'walks to the nearest drop and picks it up.'],
    ]),
    '<h4>Window keys</h4>',
    keys(Object.entries(WINDOW_KEYS).filter(([key]) => isOffered(HOTKEYS[key]))),
    callout(WHISTLE),
  ].join(''),
});

/**
 * `split` sets the tall picture beside the steps, with the lead above and the callout below them.
 * `shot` takes the variant third, so the empty caption has to be passed.
 */
const tapPage = (): Chapter => ({
  name: 'Tapping',
  title: 'Getting Around',
  html:
    lead(WELCOME) +
    split(
      shot('tap-controls.jpg', '', 'tall'),
      steps([
        ['Tap the ground', 'to walk there. Hold still for a moment, and you follow your finger.'],
        ['Drag', 'to look around, and pinch to zoom.'],
        ['Tap a villager', 'to walk over and talk. Tap another player twice to trade or team up.'],
        ['Tap twice', `to use what is in the bag or on the quick bar. ${WHISTLE}`],
        ['Menu', 'holds your skills, party, pets, mounts and all the rest.'],
      ]),
    ) +
    callout(FIRST_QUEST),
});

const joystickPage = (): Chapter => ({
  name: 'Joystick',
  title: 'Rather Steer?',
  html:
    lead('A thumbstick can do the walking instead.') +
    split(
      shot('joystick-controls.jpg', '', 'tall'),
      steps([
        ['Switch it on', 'under Menu &rsaquo; Settings &rsaquo; Controls &rsaquo; Movement &rsaquo; Joystick.'],
        ['Fold away', 'the chat and the quest tracker: the stick takes their place on the left.'],
        ['Push to walk,', 'let go to stop. Villagers and creatures still answer to a tap.'],
        ['Look around', 'with the small stick at the bottom right. Dragging turns nothing while the sticks are up.'],
      ]),
    ) +
    callout('No stick to be seen? A panel is open in its place, and tapping the ground works meanwhile.'),
});

function combatPage(isTouch: boolean): Chapter {
  const press = isTouch ? 'Tap' : 'Click';
  // Has to go on from "Pick up what it leaves", and brings no full stop of its own, as the step
  // adds one.
  const pickUp = isTouch ? 'with a tap, or with the hand button' : 'with a click, or with Space';
  return {
    name: 'Combat',
    title: 'Your First Fight',
    html:
      shot('combat.jpg') +
      lead(FIRST_PREY) +
      steps([
        [`${press} a creature.`, 'You run up to it, and keep swinging until it falls.'],
        ['Or use the buttons', 'at the bottom right: Target picks a foe, Attack strikes, Auto goes on.'],
        ['Pick up what it leaves', `${pickUp}. Zivev, Ruridu or Ruze: it is all the same money.`],
        ['Watch your red bar.', 'Sit down between fights, and it fills faster.'],
        ['Each new level', 'brings points: spend them under Menu &rsaquo; Character.'],
      ]) +
      callout('If you fall, you get up again somewhere safe. <b>Menu &rsaquo; Monsters</b> tells who lives where.'),
  };
}
