import './letterbox.css';
import { createElement } from '../../platform/dom';
import { replayAnimation } from '../../platform/replayAnimation';

let frame: HTMLElement | undefined;

/** The black bars of all camera scenes. They slide in, hold, and are gone again when the time is up. */
export function showLetterbox(ms: number): void {
  hideLetterbox();
  frame = createElement('div', 'boss-rage-cinema');
  for (const side of ['brc-top', 'brc-bottom']) {
    const bar = createElement('div', `brc-bar ${side}`);
    bar.style.animationDuration = `${Math.max(0, ms)}ms`;
    frame.append(bar);
  }
  ui._element.append(frame);
  replayAnimation(frame, 'brc-play');
}

export function hideLetterbox(): void {
  frame?.remove();
  frame = undefined;
}
