/*
 * Lays out a monster or villager in two ways: as text that rises from the name line, or, for a
 * target, as a bar with name and tag at fixed heights. Both split the name first and leave out a
 * part that is empty.
 */
import type { ZoneObject } from '#src/objects/ZoneObject';
import { NAME_LINE, SEL_ARROW_GAP, SEL_BAR_HEIGHT, SEL_BAR_WIDTH } from '../const';
import { drawDarts } from '../drawing/drawDarts';
import { PILL } from '../drawing/drawPill';
import { measureName } from '../drawing/outlinedText';
import type { Sketch } from '../Sketch';
import { addBar, readHp } from './gauges';
import { monsterNameColour } from './nameColours';
import { addCentred, addRowDarts, splitName } from './nameRow';

const TAG_COLOUR = '#ffceae';
const BAR_Y = 64;

/** The name of a monster or villager, and its tag above it. Answers where the text ends. */
export function addCreatureRows(sketch: Sketch, object: ZoneObject): number {
  const { tag, proper } = splitName(object.name);
  let y = NAME_LINE;
  if (proper) {
    const { x: width, y: height } = measureName(proper);
    y = NAME_LINE + 3 - height;
    addCentred(sketch, proper, y, monsterNameColour(object));
    if (object.selected) addRowDarts(sketch, width, y);
  }
  // Without a proper name, y is still the name line, and the tag moves down to it. A tag 15 high
  // stands 12 above y.
  if (tag) addCentred(sketch, tag, y - (measureName(tag).y - 3), TAG_COLOUR);
  return proper ? y + 4 : 78;
}

/** A targeted monster stands in its own bar, which is always there. */
export function addTargetBar(sketch: Sketch, object: ZoneObject): void {
  const left = sketch.centre - SEL_BAR_WIDTH / 2;
  // Unknown health counts as 1 of 1, so the bar looks full.
  addBar(sketch, BAR_Y, SEL_BAR_WIDTH, SEL_BAR_HEIGHT, readHp(object) ?? { value: 1, max: 1 }, PILL.HP);
  sketch.add(drawDarts, left - SEL_ARROW_GAP, left + SEL_BAR_WIDTH + SEL_ARROW_GAP, BAR_Y + SEL_BAR_HEIGHT / 2);
  const { tag, proper } = splitName(object.name);
  if (proper) addCentred(sketch, proper, 74, monsterNameColour(object));
  if (tag) addCentred(sketch, tag, 59, TAG_COLOUR);
}
