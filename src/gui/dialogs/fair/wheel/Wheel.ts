import type { Wedge } from '#src/gamedata/fair/LuckySpinData';
import { createElement, createText } from '#src/platform/dom';
import { wantsReducedMotion } from '#src/platform/wantsReducedMotion';
import { prizeIcon, wheelCopy } from './wheelCards';

const SPIN_MS = 4200;
const SPIN_TURNS = 5;
/** Between the pegs that tick. */
const PEG_DEG = 15;
/** The share of the way to its neighbour that a card may fill. */
const LABEL_GUTTER = 0.92;
/** Sweeps below which a card moves outwards, shrinks, and shrinks again. */
const SWEEP = { NARROW: 22, COMPACT: 28, MICRO: 20 };
/** From the hub to a card, in percent of the disc. */
const CARD_RADIUS = { USUAL: 30.5, NARROW: 31.5 };
const DIVIDER = { color: '#e6a622', mostDegrees: 0.85, share: 0.045 };
const WEDGE_COLORS = '#512080 #0f4d98 #08702f #b64c08 #056773 #9d124e #075486 #a66d04 #07636e #3f176f'.split(' ');
/** For the last of an odd number, which must not look like one slice with the first. */
const WEDGE_ODD_COLOR = '#2f4a2a';
const WEDGE_WIN_COLOR = '#d8a12a';
const RADIANS = Math.PI / 180;

/** The disc with its wedges and cards. It turns to the slot it is told, and decides nothing. */
export class Wheel {
  readonly #disc: HTMLElement;
  readonly #onPeg: () => void;
  #wedges: Wedge[] = [];
  #drawnKey = '';
  /** Degrees. Never wrapped, so that each turn runs forwards from the last. */
  #rotation = 0;
  #frame: number | null = null;

  constructor(disc: HTMLElement, onPeg: () => void) {
    this.#disc = disc;
    this.#onPeg = onPeg;
  }

  get isTurning(): boolean {
    return this.#frame !== null;
  }

  /** Does nothing in a turn, whose goal belongs to the wedges that it began with. Answers whether they changed. */
  draw(wedges: Wedge[]): boolean {
    const key = JSON.stringify(wedges);
    if (this.isTurning || key === this.#drawnKey) return false;
    this.#drawnKey = key;
    this.#wedges = wedges;
    this.#disc.replaceChildren(...wedges.map(card));
    this.markWinner(null);
    return true;
  }

  markWinner(slot: number | null): void {
    const wedges = this.#wedges;
    const bands = wedges.map((wedge, i) => {
      const isOddOne = wedges.length % 2 === 1 && i === wedges.length - 1;
      const color = isOddOne ? WEDGE_ODD_COLOR : WEDGE_COLORS[i % WEDGE_COLORS.length];
      this.#disc.children[i].classList.toggle('won', wedge.slot === slot);
      return band(wedge, wedge.slot === slot ? WEDGE_WIN_COLOR : color);
    });
    this.#disc.style.background = bands.length > 0 ? `conic-gradient(${bands.join()})` : WEDGE_COLORS[1];
  }

  /** Frame by frame, not by a transition: the ticks must know where the wheel is. */
  spinTo(slot: number, done: () => void): void {
    this.stop();
    const from = this.#rotation;
    const to = landingAngle(from, this.#wedges.find((wedge) => wedge.slot === slot)?.mid ?? 0);
    if (wantsReducedMotion()) {
      this.#turn(to);
      done();
      return;
    }
    const start = performance.now();
    const step = () => {
      const t = Math.min(1, (performance.now() - start) / SPIN_MS);
      const angle = from + (to - from) * (1 - (1 - t) ** 4);
      if (Math.floor(angle / PEG_DEG) !== Math.floor(this.#rotation / PEG_DEG)) this.#onPeg();
      this.#turn(angle);
      this.#frame = t < 1 ? requestAnimationFrame(step) : null;
      if (t === 1) done();
    };
    this.#frame = requestAnimationFrame(step);
  }

  stop(): void {
    if (this.#frame !== null) cancelAnimationFrame(this.#frame);
    this.#frame = null;
  }

  #turn(angle: number): void {
    this.#rotation = angle;
    this.#disc.style.rotate = `${angle}deg`;
  }
}

/** The rotation that brings a heading of the disc under the pointer, after more than five turns and six at most. */
export function landingAngle(from: number, heading: number): number {
  const next = from - (from % 360) + 360 - heading;
  return (next > from ? next : next + 360) + 360 * SPIN_TURNS;
}

function band({ start, sweep }: Wedge, color: string): string {
  const edge = Math.min(DIVIDER.mostDegrees, DIVIDER.share * sweep);
  const end = start + sweep;
  return `${DIVIDER.color} 0 ${start + edge}deg, ${color} 0 ${end - edge}deg, ${DIVIDER.color} 0 ${end}deg`;
}

function angularGap(a: number, b: number): number {
  const gap = Math.abs(a - b) % 360;
  return Math.min(gap, 360 - gap);
}

function card({ slot, prize, sweep, mid }: Wedge, i: number, wedges: Wedge[]): HTMLElement {
  const neighbours = [wedges.at(i - 1)!, wedges[(i + 1) % wedges.length]];
  const gap = Math.min(...neighbours.map((other) => angularGap(mid, other.mid)));
  const radius = sweep < SWEEP.NARROW ? CARD_RADIUS.NARROW : CARD_RADIUS.USUAL;
  const room = wedges.length > 2 ? 2 * radius * Math.sin((gap / 2) * RADIANS) * LABEL_GUTTER : 100;
  const label = createElement('div', 'lspin-label');
  label.dataset.slot = String(slot);
  label.classList.toggle('compact', sweep < SWEEP.COMPACT);
  label.classList.toggle('micro', sweep < SWEEP.MICRO);
  label.style.left = `${50 + Math.sin(mid * RADIANS) * radius}%`;
  label.style.top = `${50 - Math.cos(mid * RADIANS) * radius}%`;
  label.style.maxWidth = `${room}%`;
  const [value, kind] = wheelCopy(prize);
  label.append(
    prizeIcon(prize, 'lspin-label-icon'),
    createText('div', 'lspin-label-value', value),
    createText('div', 'lspin-label-kind', kind),
  );
  return label;
}
