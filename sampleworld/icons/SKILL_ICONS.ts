import { IconTable } from './IconTable';
import * as deeds from './pictures/deeds';
import * as gestures from './pictures/gestures';
import { gemPick } from './pictures/goods';
import { rune } from './pictures/signs';

/** What lies behind each kind of skill. */
const COMMAND = 'lake';
const GESTURE = 'irisGold';
const BLOW = 'ember';
const SPELL = 'irisViolet';
const HELP = 'irisGreen';
const BLESSING = 'irisBlue';
const PASSIVE = 'iron';

/** The client's own buttons for Pick Up and Sit show the two cells behind this one. */
const FIRST_CELL = 676;

/** The picture of each skill, by its name. A new line goes at the end, so that all others keep their cells. */
export const SKILL_ICONS = new IconTable(FIRST_CELL, [SPELL, rune('frost')], {
  'Pick Up': [COMMAND, deeds.pickUp],
  Sit: [COMMAND, deeds.sit],
  Jump: [COMMAND, deeds.jump],
  'Nearest Foe': [COMMAND, deeds.nearestFoe],
  Attack: [COMMAND, deeds.attack],
  'Drive Cart': [COMMAND, deeds.drive],
  Befriend: [COMMAND, deeds.befriend],
  Party: [COMMAND, deeds.party],
  Trade: [COMMAND, deeds.trade],
  'Open Stall': [COMMAND, deeds.stall],
  'Offer Ride': [COMMAND, deeds.offerRide],
  'Sit Down': [GESTURE, deeds.sitDown],
  'Look Around': [GESTURE, deeds.lookAround],
  'Undertow Cut': [BLOW, deeds.undertowCut],
  'Turning Tide': [BLOW, deeds.turningTide],
  Hobble: [BLOW, deeds.hobble],
  'Thick Hide': [BLESSING, deeds.thickHide],
  'Long Breath': [PASSIVE, deeds.longBreath],
  'Barrel Stance': [PASSIVE, deeds.barrelStance],
  'Light Bolt': [SPELL, deeds.lightBolt],
  'Call to Shore': [HELP, deeds.callToShore],
  'Hearth Fire': [SPELL, deeds.hearthFire],
  'Wide Hearth': [PASSIVE, deeds.wideHearth],
  Whittling: [COMMAND, deeds.whittling],
  'Gem Cutting': [COMMAND, gemPick],
  'Market Ear': [PASSIVE, deeds.marketEar],
  'Mending Light': [HELP, deeds.mendingLight],
  'Rousing Word': [BLESSING, deeds.rousingWord],
  'Still Water': [SPELL, deeds.stillWater],
  'Rousing Chorus': [BLESSING, deeds.rousingChorus],
  Wave: [GESTURE, gestures.wave],
  Bow: [GESTURE, gestures.bow],
  Cheer: [GESTURE, gestures.cheer],
  Laugh: [GESTURE, gestures.laugh],
  Dance: [GESTURE, gestures.dance],
  Point: [GESTURE, gestures.point],
});
