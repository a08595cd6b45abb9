/*
 * Builds and spins the slot machine's reels. build() fills each strip with repeated copies of the
 * symbols, run() shifts the strips frame by frame until the wanted symbols stand on the payline,
 * and stop() drops the pending frames and timers. The goals are worked out from the strip's length
 * when a run starts, so the strips must not be rebuilt before it ends. The caller hears of the end
 * through done(), which does not come for a run that was stopped.
 */
import type { Synthesiser } from '#src/audio/Synthesiser';
import type { SlotSymbol } from '#src/gamedata/fair/SlotMachineData';
import { createElement } from '#src/platform/dom';
import { wantsReducedMotion } from '#src/platform/wantsReducedMotion';
import { Timers } from '#src/util/Timers';
import { itemPicture } from '../prizes/prizePicture';
import { SLOT_SOUNDS, stopSound } from './SLOT_SOUNDS';

const SPIN_MS = 1450;
const REEL_STAGGER_MS = 430;
/** The last reel holds on when the first two are alike. */
const ANTICIPATION_MS = 950;
const LANDED_MS = 420;
const STILL_MS = 240;
/**
 * The distance is the same for each reel, so a later reel, which has more time, turns more slowly.
 */
const REEL_TRAVEL_CELLS = 16;
/** A cell's height, as a share of the face. */
const CELL_FRAC = 0.56;
const LEAST_COPIES = 6;
/** Whole copies of the strip that stay beyond either end of a run. */
const SPARE_COPIES = 2;
/** Shares of a run. */
const WIND_UP = 0.08;
const BLURRED = { from: 0.1, to: 0.62 };
const TICKS_UNTIL = 0.85;

/** Of the travel: a small pull backwards, then a run that passes its cell and settles onto it. */
function progress(t: number): number {
  // Half a sine wave, zero at both ends. It is deepest at t = 0.04 with -0.012, which over 16
  // cells is a pull of about 0.19 cells.
  if (t < WIND_UP) return -0.012 * Math.sin((Math.PI * t) / WIND_UP);
  // Here v goes from -1 to 0. The curve starts at 1 - 2.05 + 1.05 = 0, where the wind-up ended,
  // and rests at 1; changing one factor alone would make it jump. At v = -0.3 it is about 1.04,
  // some 0.6 cells too far, before it comes back.
  const v = (t - WIND_UP) / (1 - WIND_UP) - 1;
  return 1 + 2.05 * v ** 3 + 1.05 * v ** 2;
}

/** The three reels. Each is one long strip, which a run only shifts. */
export class Reels {
  readonly #faces: HTMLElement[];
  readonly #strips: HTMLElement[];
  readonly #sounds: Synthesiser;
  readonly #timers = new Timers();
  /**
   * The pending frame of each reel, at the reel's own index.
   */
  readonly #frames: number[] = [];
  #symbols: SlotSymbol[] = [];
  #builtKey = '';
  #copies = LEAST_COPIES;

  constructor(stage: HTMLElement, sounds: Synthesiser) {
    this.#faces = [...stage.querySelectorAll<HTMLElement>('.slot-face')];
    this.#strips = [...stage.querySelectorAll<HTMLElement>('.slot-reel-strip')];
    this.#sounds = sounds;
  }

  build(symbols: SlotSymbol[]): void {
    const key = symbols.map(({ index, itemType, itemNo }) => `${index}:${itemType}:${itemNo}`).join('|');
    // The same symbols in the same order leave the strips as they stand, so build() may be called
    // on every change of state.
    if (key === this.#builtKey) return;
    this.#builtKey = key;
    this.#symbols = symbols;
    // Room for a whole run and for the spare copies at both ends. Four symbols need 16 / 4 + 4 = 8
    // copies; ten need 2 + 4 = 6, which is also the minimum. An empty list divides by 1 instead of
    // 0.
    this.#copies = Math.max(LEAST_COPIES, Math.ceil(REEL_TRAVEL_CELLS / (symbols.length || 1)) + 2 * SPARE_COPIES);
    const length = this.#copies * symbols.length;
    for (const [reel, strip] of this.#strips.entries()) {
      strip.replaceChildren(...Array.from({ length }, (_, i) => cellOf(symbols[i % symbols.length])));
      // A cell takes 56% of the face, so half of the remaining 44%, that is 22%, lies above the
      // payline's cell.
      strip.style.top = `${50 * (1 - CELL_FRAC)}%`;
      strip.style.height = `${100 * CELL_FRAC * length}%`;
      // Parked apart, so that a machine nobody has played shows neither win nor loss.
      if (length > 0) this.#place(reel, this.#landingCell(symbols[(2 * reel) % symbols.length].index));
    }
  }

  /** To the symbols with these indexes. */
  run(stops: number[], done: () => void): void {
    // Stops are the symbols' own index values, not places in the list.
    const cells = stops.map((index) => this.#landingCell(index));
    // With no symbols there is nothing to move, and #place() would divide by zero.
    if (this.#symbols.length === 0) done();
    else if (wantsReducedMotion()) {
      for (const [reel, cell] of cells.entries()) this.#place(reel, cell);
      this.#timers.after(STILL_MS, done);
    } else this.#runAll(cells, stops[0] === stops[1], done);
  }

  stop(): void {
    // splice(0) empties the list while it hands the frames over.
    for (const frame of this.#frames.splice(0)) cancelAnimationFrame(frame);
    this.#timers.clear();
  }

  #runAll(cells: number[], isTense: boolean, done: () => void): void {
    const last = cells.length - 1;
    for (const [reel, cell] of cells.entries()) {
      // The reels stop one after another, at 1450, 1880 and 2310 ms. If the first two are alike,
      // the third takes 3260 ms.
      const ms = SPIN_MS + reel * REEL_STAGGER_MS + (isTense && reel === last ? ANTICIPATION_MS : 0);
      this.#runOne(reel, cell, ms, () => {
        // The last reel has the longest time, so when it lands the others already stand.
        if (reel === last) done();
        else if (isTense && reel === last - 1) {
          this.#faces[last].classList.add('anticipate');
          this.#sounds.play(SLOT_SOUNDS.anticipation);
        }
      });
    }
  }

  #runOne(reel: number, goal: number, ms: number, landed: () => void): void {
    const marks = this.#faces[reel].classList;
    marks.remove('landed', 'anticipate', 'win');
    marks.add('spinning');
    let start: number | undefined;
    let passed = goal - REEL_TRAVEL_CELLS;
    const step = (now: number) => {
      start ??= now;
      // The cap makes the final frame land exactly on the goal, however late it comes.
      const t = Math.min(1, (now - start) / ms);
      const cell = goal - REEL_TRAVEL_CELLS * (1 - progress(t));
      this.#place(reel, cell);
      marks.toggle('blur', t > BLURRED.from && t < BLURRED.to);
      // At most one tick per frame, even if several cells went by. Past 85% of the time it is
      // quiet, so settling back onto the cell makes no extra ticks.
      if (Math.floor(cell) !== passed && t < TICKS_UNTIL) this.#sounds.play(SLOT_SOUNDS.tick);
      passed = Math.floor(cell);
      if (t < 1) this.#frames[reel] = requestAnimationFrame(step);
      else {
        this.#land(reel);
        landed();
      }
    };
    this.#frames[reel] = requestAnimationFrame(step);
  }

  #land(reel: number): void {
    const marks = this.#faces[reel].classList;
    marks.remove('spinning', 'anticipate');
    marks.add('landed');
    this.#sounds.play(stopSound(reel));
    this.#timers.after(LANDED_MS, () => marks.remove('landed'));
  }

  /**
   * Picks the symbol in the last copy but one, which leaves strip beyond it for the overshoot.
   * With 4 symbols and 8 copies, position 1 gives 4 * 6 + 1 = 25, and the run begins at cell 9. An
   * index that is not on the strip lands on the first symbol.
   */
  #landingCell(index: number): number {
    const position = this.#symbols.findIndex((symbol) => symbol.index === index);
    return this.#symbols.length * (this.#copies - SPARE_COPIES) + Math.max(0, position);
  }

  /** Puts a cell, or a place between two, on the payline. */
  #place(reel: number, cell: number): void {
    // Percentages in translate refer to the strip's own height, so cell 25 of 32 means a shift of
    // -78.125%.
    this.#strips[reel].style.translate = `0 ${(-100 * cell) / (this.#symbols.length * this.#copies)}%`;
  }
}

function cellOf(symbol: SlotSymbol): HTMLElement {
  const cell = createElement('div', 'slot-cell');
  cell.append(itemPicture(symbol, 'slot-symbol-icon'));
  return cell;
}
