import type { ZoneObject } from '../../objects/ZoneObject';
import { NAME_LINE, SEL_ARROW_GAP, SEL_BAR_HEIGHT, SEL_BAR_WIDTH } from './const';
import { drawDarts } from './drawDarts';
import { PILL } from './drawPill';
import { addBar, readHp } from './gauges';
import { monsterNameColour } from './nameColours';
import { drawName, measureName } from './outlinedText';
import type { Sketch } from './Sketch';

const TAG_COLOUR = '#ffceae';
const BAR_Y = 64;

/** A name like "[Ferry] Old Tobb" wears its tag on a row of its own. */
export function splitName(name = ''): { tag: string; proper: string } {
  const end = name.indexOf(']') + 1;
  return { tag: name.slice(0, end).trim(), proper: name.slice(end).trim() };
}

export function addCentred(sketch: Sketch, text: string, y: number, colour: string): void {
  sketch.add(drawName, text, sketch.centre - measureName(text).x / 2, y, colour);
}

/** Around a row of such a width; the tips stay on the plate. */
export function addRowDarts(sketch: Sketch, width: number, y: number): void {
  const tip = Math.min(width / 2 + SEL_ARROW_GAP, sketch.centre - 13);
  sketch.add(drawDarts, sketch.centre - tip, sketch.centre + tip, y - 3);
}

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
  if (tag) addCentred(sketch, tag, y - (measureName(tag).y - 3), TAG_COLOUR);
  return proper ? y + 4 : 78;
}

/** A targeted monster stands in its own bar, which is always there. */
export function addTargetBar(sketch: Sketch, object: ZoneObject): void {
  const left = sketch.centre - SEL_BAR_WIDTH / 2;
  addBar(sketch, BAR_Y, SEL_BAR_WIDTH, SEL_BAR_HEIGHT, readHp(object) ?? { value: 1, max: 1 }, PILL.HP);
  sketch.add(drawDarts, left - SEL_ARROW_GAP, left + SEL_BAR_WIDTH + SEL_ARROW_GAP, BAR_Y + SEL_BAR_HEIGHT / 2);
  const { tag, proper } = splitName(object.name);
  if (proper) addCentred(sketch, proper, 74, monsterNameColour(object));
  if (tag) addCentred(sketch, tag, 59, TAG_COLOUR);
}
