/*
 * Places the slot machine's layers by writing the percentages of SlotLayout into their inline
 * styles. Layers with a data-box are placed by that name and the reel faces by their order, while
 * the flames and gems are created here. As the stage keeps a fixed aspect ratio, one call holds at
 * any size; a second would add the flames and gems again.
 */
import { createElement } from '#src/platform/dom';
import { type Box, type Point, REELS_CENTRE, SlotLayout } from './SlotLayout';

/** Seconds, which keep the flames and the gems out of step. */
const flameDelay = (i: number) => -0.53 * i;
/**
 * Gives 0, 1.25, 1.8 and 3.05 for the first four: the extra for odd ones makes the gaps uneven.
 */
const gemDelay = (i: number) => i * 0.9 + (i % 2) * 0.35;

/** Puts every layer onto its place in the art, at whatever size the stage has. */
export function layOutStage(stage: HTMLElement): void {
  const part = (selector: string) => stage.querySelector<HTMLElement>(selector)!;
  const { faces, flames, gems, leverPivot, costTag, resultAnchor } = SlotLayout;
  stage.style.aspectRatio = `${SlotLayout.stage.srcWidth} / ${SlotLayout.stage.srcHeight}`;
  for (const layer of stage.querySelectorAll<HTMLElement>('[data-box]')) {
    // The cast is not checked at run time, so data-box must name a single box and not a point or a
    // list.
    place(layer, SlotLayout[layer.dataset.box as keyof typeof SlotLayout] as Box);
  }
  for (const [i, face] of stage.querySelectorAll<HTMLElement>('.slot-face').entries()) place(face, faces[i]);
  // A y above 100% puts the pivot below the lever's own box.
  part('.slot-lever').style.transformOrigin = `${leverPivot.x}% ${leverPivot.y}%`;
  pin(part('.slot-cost-tag'), costTag);
  pin(part('.slot-result'), resultAnchor);
  part('.slot-jackpot').style.setProperty('--jx', `${REELS_CENTRE.x}%`);
  part('.slot-jackpot').style.setProperty('--jy', `${REELS_CENTRE.y}%`);
  part('.slot-flames').append(...flames.map((box, i) => decoration(box, flameDelay(i))));
  part('.slot-gems').append(...gems.map((box, i) => decoration(box, gemDelay(i))));
}

function place({ style }: HTMLElement, box: Box): void {
  // The keys of a box are CSS property names already, so they are written as they are.
  for (const [side, percent] of Object.entries(box)) style.setProperty(side, `${percent}%`);
}

function pin({ style }: HTMLElement, { x, y }: Point): void {
  Object.assign(style, { left: `${x}%`, top: `${y}%` });
}

function decoration(box: Box, delay: number): HTMLElement {
  const light = createElement('i', '');
  place(light, box);
  light.style.animationDelay = `${delay}s`;
  return light;
}
