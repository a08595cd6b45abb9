/*
 * Plays the show for a slot machine win: marks on layers, a card with the prizes, flying particles
 * and a sound, in a larger form for a jackpot. start() first wipes what an earlier show left
 * behind. Marks and particles each get a timer that takes them away again, and those timers share
 * one Timers, so clear() can end a show at any moment without a late callback reaching into the
 * next.
 */
import type { Synthesiser } from '#src/audio/Synthesiser';
import type { SlotResult, SlotReward } from '#src/gamedata/fair/SlotMachineData';
import { createElement } from '#src/platform/dom';
import { replayAnimation } from '#src/platform/replayAnimation';
import { wantsReducedMotion } from '#src/platform/wantsReducedMotion';
import { Timers } from '#src/util/Timers';
import { itemPicture } from '../prizes/prizePicture';
import { SLOT_SOUNDS } from './SLOT_SOUNDS';
import { coinShower, sparkles } from './showers';

/** How long each part of the show lasts. */
const WIN_MS = { SPARKS: 1400, GLOW: 3200, CARD: 4800 };
const JACKPOT_MS = { COINS: 3400, STROBE: 4000, OVERLAY: 5600 };
/**
 * A mark used below must also stand here, because clear() finds and strips the layers by this list
 * alone.
 */
const MARKS = ['shown', 'win', 'jackpot', 'shaking', 'flare', 'strobe'];

/** The show after the reels have stopped. It sets marks on the stage's layers; how they look is the style sheet's. */
export class Celebration {
  readonly #stage: HTMLElement;
  readonly #sounds: Synthesiser;
  readonly #timers = new Timers();

  constructor(stage: HTMLElement, sounds: Synthesiser) {
    this.#stage = stage;
    this.#sounds = sounds;
  }

  start(won: SlotResult): void {
    this.clear();
    if (won.jackpot) this.#jackpot(won);
    else this.#win(won);
  }

  clear(): void {
    this.#timers.clear();
    // join() puts commas between the classes, giving '.shown,.win,...', a selector for layers with
    // at least one of the marks.
    for (const layer of this.#all(MARKS.map((mark) => `.${mark}`).join())) layer.classList.remove(...MARKS);
    for (const holder of this.#all('.slot-prizes, .slot-coins')) holder.replaceChildren();
  }

  #win({ reels, reward }: SlotResult): void {
    // A symbol whose first and last places differ occurs more than once. For reels [4, 7, 4] the 4
    // is found at 0 and 2, so the outer faces light up; the 7 is at 1 both times and stays plain.
    const isPaired = (reel: number) => reels.indexOf(reels[reel]) !== reels.lastIndexOf(reels[reel]);
    // Relies on the faces standing in the document in the order of the reels.
    const pair = this.#all('.slot-face').filter((_, reel) => isPaired(reel));
    this.#mark([...pair, ...this.#all('.slot-window-fx')], 'win', WIN_MS.GLOW);
    this.#present('.slot-result', reward, WIN_MS.CARD);
    // Reduced motion leaves out the flying sparks only; the marks, the card and the sound still
    // come.
    if (!wantsReducedMotion()) this.#throw(sparkles, WIN_MS.SPARKS);
    this.#sounds.play(SLOT_SOUNDS.win);
  }

  #jackpot({ reward }: SlotResult): void {
    this.#mark(this.#all('.slot-face'), 'win', JACKPOT_MS.OVERLAY);
    this.#mark(this.#all('.slot-window-fx'), 'jackpot', JACKPOT_MS.OVERLAY);
    this.#mark(this.#all('.slot-chase'), 'strobe', JACKPOT_MS.STROBE);
    this.#mark(this.#all('.slot-flames'), 'flare', JACKPOT_MS.STROBE);
    this.#present('.slot-jackpot', reward, JACKPOT_MS.OVERLAY);
    // Here the shaking goes together with the coins when motion is reduced.
    if (!wantsReducedMotion()) {
      this.#mark(this.#all('.slot-shake'), 'shaking', JACKPOT_MS.COINS);
      this.#throw(coinShower, JACKPOT_MS.COINS);
    }
    this.#sounds.play(SLOT_SOUNDS.jackpot);
  }

  #present(card: string, reward: SlotReward[], ms: number): void {
    // The rows stay in the card after it loses its mark, until clear() or another win replaces
    // them.
    this.#all(`${card} .slot-prizes`)[0].replaceChildren(...reward.map(prizeRow));
    this.#mark(this.#all(card), 'shown', ms);
  }

  #throw(shower: (width: number) => HTMLElement[], ms: number): void {
    const [air] = this.#all('.slot-coins');
    // The width is read at this moment, so the distances fit the stage's present size.
    air.replaceChildren(...shower(this.#stage.offsetWidth));
    this.#timers.after(ms, () => air.replaceChildren());
  }

  #mark(layers: HTMLElement[], mark: string, ms: number): void {
    for (const layer of layers) {
      replayAnimation(layer, mark);
      this.#timers.after(ms, () => layer.classList.remove(mark));
    }
  }

  /**
   * Searches this stage only, and returns a true array so that callers can filter and spread it.
   */
  #all(selector: string): HTMLElement[] {
    return [...this.#stage.querySelectorAll<HTMLElement>(selector)];
  }
}

function prizeRow(reward: SlotReward): HTMLElement {
  const row = createElement('div', 'slot-prize');
  row.append(itemPicture(reward, 'slot-symbol-icon'), SlotMachineData.rewardText(reward));
  return row;
}
