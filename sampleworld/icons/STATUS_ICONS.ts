/*
 * Composes status icons from a few signs, with the backdrop telling help from harm: good lays them
 * on pine, bad on ember, and raised and lowered add an arrow to those. Cells count from 0, where
 * the plain rune stands in for unknown names, so 'Second Wind' has 1. The signs are shared between
 * icons, which works because placed and turned make new layers and leave the ones they are given
 * alone.
 */
import { type Icon, IconTable } from './IconTable';
import { type Picture, placed, turned } from './painting/layers';
import { boot } from './pictures/clothes';
import { drop, leaf } from './pictures/goods';
import * as signs from './pictures/signs';
import { shield, slanted, sword } from './pictures/weapons';

/**
 * Later pictures lie in front of earlier ones, so struckOut must follow the sign that it crosses.
 */
const good = (...picture: Picture[]): Icon => ['pine', picture];
const bad = (...picture: Picture[]): Icon => ['ember', picture];

/** An arrow says it too, for those who can't tell the two colours apart. */
const raised = (sign: Picture) => good(placed(44, 46, 0.9, sign), placed(77, 74, 0.48, signs.upArrow('willow')));
/**
 * The arrow is turned before it is placed. The other way round, half a turn about the picture's
 * middle would carry it from 77, 76 to 23, 24, into the opposite corner.
 */
const lowered = (sign: Picture) =>
  bad(placed(44, 46, 0.9, sign), placed(77, 76, 0.48, turned(180, signs.upArrow('lamp'))));

const HEALTH = signs.heart('ember');
const MANA = drop('frost');
const PACE = boot('sand', 'linen');
const HASTE = signs.bolt('lamp');
const ATTACK = slanted(sword);
const DEFENCE = shield('steel', 'gold');
const MAGIC_DEFENCE = signs.rune('charm');
const ACCURACY = signs.eye('irisGold');
const CRITICAL = signs.burst('amber');

/** The picture of each status, by its name. A new line goes at the end, so that all others keep their cells. */
export const STATUS_ICONS = new IconTable(0, good(signs.rune('frost')), {
  'Second Wind': good(HEALTH, placed(50, 48, 0.5, signs.cross('snow'))),
  'Clear Mind': good(MANA, placed(50, 62, 0.5, signs.cross('snow'))),
  'Nettle Sting': bad(turned(30, leaf('willow'))),
  'Bog Fever': bad(signs.flame),
  'Adder Venom': bad(drop('willow')),
  'Black Venom': bad(signs.skull('charm')),
  'Lake Rot': bad(signs.skull('willow')),
  Hale: raised(HEALTH),
  'Deep Well': raised(MANA),
  'Fleet Foot': raised(PACE),
  Mired: lowered(PACE),
  'Quick Hands': raised(HASTE),
  'Numb Hands': lowered(HASTE),
  'Keen Edge': raised(ATTACK),
  'Dull Edge': lowered(ATTACK),
  'Thick Hide': raised(DEFENCE),
  'Thin Hide': lowered(DEFENCE),
  Warded: raised(MAGIC_DEFENCE),
  Unwarded: lowered(MAGIC_DEFENCE),
  'Heron Eye': raised(ACCURACY),
  'Fog in the Eyes': lowered(ACCURACY),
  'Killing Calm': raised(CRITICAL),
  Shaken: lowered(CRITICAL),
  'Eel Slip': raised(signs.feather),
  'Heavy Limbs': lowered(signs.feather),
  Silenced: bad(signs.speech, signs.struckOut),
  Asleep: bad(signs.moon),
  Fainting: bad(signs.whirl('lamp')),
  'Bristling Shield': good(signs.burst('steel'), placed(50, 52, 0.62, DEFENCE)),
  'Barbed Blows': good(placed(62, 38, 0.75, signs.burst('ember')), ATTACK),
  Disguised: good(signs.mask),
  Unseen: good(signs.eye('irisBlue'), signs.struckOut),
});
