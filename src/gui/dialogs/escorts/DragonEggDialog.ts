/*
 * Paints the state of a dragon egg run into a banner and flashes its events and result in large
 * type. State flows one way, from the global DragonEgg model: `_rebuild` and `paint` show what the
 * model holds, while `_tick` refreshes what changes with time or movement. Wording comes from
 * escortWords. The dialog itself remembers only the last painted pips, the time of the next
 * recheck and whether a result is showing. Requests to the server are limited to setting the egg
 * down and asking for the state again.
 */
import './dragonegg.css';
import { SND } from '#src/audio/SND';
import type { EscortFx, EscortResult } from '#src/gamedata/escorts/DragonEgg';
import { BRIDGE, EGG, EGG_FX, ESCORT_PHASE, GUARD } from '#src/net/packets/game/escorts/dragonEgg';
import { createElement } from '#src/platform/dom';
import { replayAnimation } from '#src/platform/replayAnimation';
import { EventBanner } from '../events/EventBanner';
import { TALL_BANDS } from '../events/placeBanner';
import * as words from './escortWords';

ui.loadTemplateFile('dragonegg');

const { COUNTDOWN, ROUND, ENDED } = ESCORT_PHASE;
const TICK_MS = 200;
const FLASH_HOLD_MS = 1800;
const RESULT_HOLD_MS = 9000;
const RECHECK_MS = 3000;

/**
 * Shares outside 0 to 1 are pinned to the ends, so 1.2 gives 100.0% and a bar cannot outgrow its
 * track.
 */
const percent = (share: number) => `${(100 * Math.min(1, Math.max(0, share))).toFixed(1)}%`;

/** The escort at a glance: the egg's bars, how far it has come, what to do next, and how long a loose egg can be saved. */
export class DragonEggDialog extends EventBanner {
  readonly #pips = this.findAll('.de-pips > span');
  readonly #stops = this.findAll('.de-stop');
  readonly #wash = createElement('div', 'de-wash');
  /**
   * The key saves repainting unchanged pips, and `bars` tells a loss from a gain. Null means there
   * is nothing to compare with, so the first paint of a run plays no hit.
   */
  #paintedPips: { key: string; bars: number } | null = null;
  #recheckAt = 0;
  /**
   * Set by a result and cleared by the next event flash; while it is set, the end of the run
   * leaves the layer up.
   */
  #isResultUp = false;

  constructor() {
    super('dragonegg', DragonEgg, {
      prefix: 'de',
      countdown: COUNTDOWN,
      fight: ROUND,
      countLine: 'Protect the carrier. Every hit cracks the egg.',
      goLine: 'Pick up the egg and head for the nest!',
      goMs: 1400,
      tickMs: TICK_MS,
      bands: TALL_BANDS,
    });
    // The wash hangs under the UI root and not inside the banner, so the dialog has to remove it
    // itself at its end.
    ui._element.prepend(this.#wash);
    this.atEnd(() => this.#wash.remove());
    this.find('.de-put-down').addEventListener('click', putDown);
    this.listen(DragonEgg, 'fx', (fx) => this.#onFx(fx));
    this.listen(DragonEgg, 'result', (result) => this.#onResult(result));
    // Private fields exist only once `super` has returned, so work that touches the pips or the
    // wash has to begin here and not in the base constructor.
    this.start();
  }

  protected override canBeUrgent(): boolean {
    return false;
  }

  protected override _rebuild(): void {
    super._rebuild();
    // The steps below belong to the end of a run: they forget its pips and switch off the wash.
    if (DragonEgg.active) return;
    this.#paintedPips = null;
    this.#wash.classList.remove('de-wash-on');
    // The reward is still read on the way home.
    if (!this.#isResultUp) this.layer.hide();
  }

  protected override paint(): void {
    const { phase, bridgeState, guardState } = DragonEgg;
    const [word, detail] = words.phaseText();
    this.write('.phase', word);
    this.write('.detail', detail);
    this.write('.de-carrier-name', words.carrierText());
    this.#paintChip('.de-seal', words.sealText(), bridgeState === BRIDGE.BUILT);
    // A lured guardian opens the way just as a beaten one does, so both mark the chip as done.
    const isGateOpen = guardState === GUARD.DISTRACTED || guardState === GUARD.DEFEATED;
    this.#paintChip('.de-guardian', words.guardianText(), isGateOpen);
    this.#paintPips();
    this.banner.classList.toggle('de-carrier', DragonEgg.isCarrier());
    this.find('.de-put-down').hidden = !DragonEgg.canPutDown();
    // Leaving the ended phase clears the wait, so the end of the next run can be rechecked without
    // delay.
    if (phase !== ENDED) this.#recheckAt = 0;
  }

  /** The rail follows the carrier, a lock runs out and the arena is reached, all without a push. */
  protected override _tick(): void {
    super._tick();
    const isLive = DragonEgg.phase === ROUND && DragonEgg.onArena();
    // The rail stays up after the end, while the chips and the alert need a live round.
    const showsRun = isLive || (DragonEgg.phase === ENDED && DragonEgg.onArena());
    for (const part of this.findAll('[data-run]')) part.hidden = !showsRun;
    this.find('.de-chips').hidden = !isLive;
    // It has to run before the early return below, because a false argument is what hides the
    // alert and the wash.
    this.#paintAlert(isLive && DragonEgg.isLoose());
    this.#recheckEnd();
    if (!showsRun) return;
    this.write('.de-objective', DragonEgg.objective());
    this.#paintRoute();
  }

  #paintChip(selector: string, text: string, isDone: boolean): void {
    this.write(selector, text);
    this.find(selector).classList.toggle('de-chip-done', isDone);
  }

  #paintPips(): void {
    const { bars, maxBars, eggState } = DragonEgg;
    // The egg state is part of the key because a loose egg shows no lit pips even when `bars` has
    // not changed.
    const key = `${bars}/${maxBars}/${eggState}`;
    const painted = this.#paintedPips;
    if (key === painted?.key) return;
    this.#paintedPips = { key, bars };
    const lit = DragonEgg.isLoose() ? 0 : bars;
    // With 5 pips, `maxBars` 4 and `bars` 3, pips 0 to 2 are full, 3 is empty and 4 is broken.
    // Assigning `className` wipes earlier classes, so the hit animation has to come after this
    // loop.
    for (const [i, pip] of this.#pips.entries()) {
      pip.className = i >= maxBars ? 'de-pip-broken' : i < lit ? 'de-pip-full' : 'de-pip-empty';
    }
    const isLost = painted && eggState === EGG.CARRIED && bars < painted.bars;
    // The new count is also the index of the first pip lost: a fall from 4 to 3 animates pip 3.
    if (isLost && this.#pips[bars]) replayAnimation(this.#pips[bars], 'de-pip-hit');
  }

  #paintRoute(): void {
    const { layout, checkpointsDone, eggState } = DragonEgg;
    const nest = this.#stops.length - 1;
    this.find('.de-fill').style.width = percent(DragonEgg.routeFraction());
    for (const [i, stop] of this.#stops.entries()) {
      // Only the stops between start and nest are placed by distance. With 5 stops, a first
      // checkpoint at 30 on a route of 100 sits at 30.0%; without a layout it falls back to 1 / 4,
      // or 25.0%. A checkpoint the layout lacks lands at the far end.
      const isMeasured = layout?.length && i > 0 && i < nest;
      stop.style.left = percent(
        isMeasured ? (layout.checkpoints[i - 1]?.s ?? layout.length) / layout.length : i / nest,
      );
      // With one checkpoint done, stops 0 and 1 are reached and stop 2 is next. The nest counts
      // only once the egg is delivered, however many checkpoints are done.
      const isReached = i === nest ? eggState === EGG.DELIVERED : i <= checkpointsDone;
      stop.classList.toggle('de-stop-reached', isReached);
      stop.classList.toggle('de-stop-next', !isReached && i === checkpointsDone + 1);
    }
  }

  #paintAlert(shows: boolean): void {
    const alert = this.find('.de-alert');
    alert.hidden = !shows;
    this.#wash.classList.toggle('de-wash-on', shows);
    if (!shows) return;
    const { look, text, left } = words.alertOf();
    // The whole class list is rewritten so that the look of the previous alert does not linger.
    alert.className = `de-alert ${look}`;
    this.write('.de-alert span', text);
    this.find('.de-drain').style.width = percent(left);
  }

  /** A closing push that got lost must not leave the banner up. */
  #recheckEnd(): void {
    // Asks only when the ended phase has used up its time, and then at most once every
    // `RECHECK_MS` until the phase changes.
    if (DragonEgg.phase !== ENDED || DragonEgg.secondsLeft() > 0 || Date.now() < this.#recheckAt) return;
    this.#recheckAt = Date.now() + RECHECK_MS;
    netGame?.eggRequestState();
  }

  #onFx(fx: EscortFx): void {
    if (fx.kind === EGG_FX.CRACK) replayAnimation(this.banner, 'de-shake');
    const flash = words.flashOf(fx);
    if (!flash) return;
    const [title, line, holdMs = FLASH_HOLD_MS] = flash;
    // This flash takes the place of a result on the layer, so the end of the run may hide the
    // layer again.
    this.#isResultUp = false;
    this.layer.flash(title, 'de-go', holdMs, line);
  }

  #onResult(result: EscortResult): void {
    this.#isResultUp = true;
    this.layer.flash(
      result.success ? 'ESCORT COMPLETE' : 'ESCORT FAILED',
      'de-go',
      RESULT_HOLD_MS,
      words.resultText(result),
    );
  }
}

function putDown(): void {
  // The button shows the state of the last paint, so the model is asked again at the click.
  if (!DragonEgg.canPutDown()) return;
  ui.playSound(SND.BUTTON_CLICK);
  netGame?.eggPutDown();
}

declare global {
  interface UI {
    DragonEggDialog: typeof DragonEggDialog;
    dragonEggDialog: () => DragonEggDialog;
  }
}
ui.DragonEggDialog = DragonEggDialog;
ui.dragonEggDialog = () => new DragonEggDialog();
