/*
 * Builds the two tutorial chapters about event games, as markup put together from the shared
 * reading blocks. Each page is a function, so the input device and the race's numbers are looked
 * up when the chapter is built. A chapter already built keeps its old wording until its page
 * function is called again.
 */
import { callout, lead, shot, steps } from '../reading/blocks';
import type { Chapter } from './types';

type Step = [leadIn: string, rest: string];

/** Until a race has told its own. */
const USUAL = { winnerCap: 5, minProgress: 50 };

/**
 * These steps are spread into the middle of the race page, between registration and winning: touch
 * gives 1 + 3 + 1 = 5 steps, keys 1 + 2 + 1 = 4.
 */
const BY_THUMB: Step[] = [
  [
    'Switch the thumbstick on:',
    'Menu, Settings, Controls, Movement, Joystick. If the pad finds no room, fold the chat or the quest tracker.',
  ],
  ['On green,', 'push the stick toward Mayor Rodido and keep your thumb on it.'],
  [
    'On red,',
    'lift your thumb at once: the bar under the light is the time you have. If you walk by tapping, press STOP on the banner. Once the bar has run out, any tap on the ground puts you out.',
  ],
];

const BY_KEYS: Step[] = [
  [
    'On green, hold W.',
    'It runs straight at Mayor Rodido, whichever way the camera faces; A and D step sideways, S backs up. Clicking the ground moves nobody here, so the mouse is free for the camera.',
  ],
  ['On red, let go of every key.', 'One that is still held when the bar under the light runs out puts you out.'],
];

const pressBanner = (): string => `${ui.isTouchInput() ? 'Tap' : 'Click'} the event banner`;

/**
 * The fallback is taken with ||, so a 0 counts as not told yet: a winnerCap of 0 reads "First 5
 * win.", one of 3 reads "First 3 win."
 */
export const redLightPage = (): Chapter => ({
  name: 'Red Light',
  title: 'Red Light, Green Light',
  html:
    shot('redlight-track.jpg', 'One straight, and Mayor Rodido at its end.') +
    lead('Mayor Rodido&rsquo;s stop-and-go race. Green: run. Red: freeze.') +
    steps([
      [
        pressBanner(),
        'while registration is open. You are put on the starting line, and held there through the countdown.',
      ],
      ...(ui.isTouchInput() ? BY_THUMB : BY_KEYS),
      [
        `First ${RedLight.winnerCap || USUAL.winnerCap} win.`,
        'Reach Mayor Rodido before the places are gone. Who is out, or never catches up, watches the rest from the pen beside him.',
      ],
    ]) +
    callout(
      `Cover <b>${RedLight.minProgress || USUAL.minProgress}%</b> of the track and you get a consolation reward even if you are caught. Finishing pays more.`,
    ),
});

/**
 * Only the banner step depends on the device. The two seconds are plain prose, read from no
 * setting, so a change of that rule must be made here by hand.
 */
export const tugOfWarPage = (): Chapter => ({
  name: 'Tug-of-War',
  title: 'Boss Tug-of-War',
  html:
    shot('tugofwar-lane.jpg', 'Red pushes from one side, Blue from the other.') +
    lead('Two teams, and one boss that cannot die. Push it into the other team&rsquo;s goal.') +
    steps([
      [pressBanner(), 'while registration is open. The teams are drawn when it closes.'],
      ['At GO, attack the boss.', 'Every two seconds it gives way to the team that did more.'],
      ['Stay on your side', 'of it. Blows from the other side don&rsquo;t count.'],
      ['Watch the banner.', 'Now and then the rules change for a while: double pushes, a rest, swapped sides.'],
    ]) +
    callout('Rewards are for <b>taking part</b>: keep fighting until the banner stops counting your active seconds.'),
});
