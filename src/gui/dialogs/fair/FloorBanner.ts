/*
 * Builds on the countdown banner for events that a player can join. The model listeners of the
 * base class drive `_rebuild` and `_onPhaseChanged`, and the overrides here add the joinable look,
 * a mark on the shared `ui._element` and the clean-up of lines and big words. Subclasses put up
 * their own messages through `flash` and `_addTicker`.
 */
import './floorbanner.css';
import { SND } from '#src/audio/SND';
import { createText } from '#src/platform/dom';
import { type BannerModel, type BannerOptions, EventBanner } from '../events/EventBanner';
import { TALL_BANDS } from '../events/placeBanner';

export const FLASH_HOLD_MS = 1200;
/** It has figures to read. */
export const RESULT_HOLD_MS = 9000;
const FADE_MS = 400;

interface FloorOptions extends BannerOptions {
  join(): void;
  ticker: { most: number; lifeMs: number; fading: string; newest: 'prepend' | 'append' };
}

/** What the banners of the two floor games share: a click joins, and a `ticker` of fading lines hangs under them. */
export abstract class FloorBanner extends EventBanner {
  protected readonly ticker = this.find('.ticker');
  readonly #model: BannerModel & { canJoin(): boolean };
  readonly #options: FloorOptions;
  readonly #openMark: string;

  constructor(templateName: string, model: BannerModel & { canJoin(): boolean }, options: FloorOptions) {
    // The spread comes last, so an option from the subclass beats these two defaults.
    super(templateName, model, { goMs: FLASH_HOLD_MS, bands: TALL_BANDS, ...options });
    this.#model = model;
    this.#options = options;
    this.#openMark = `${options.prefix}-banner-open`;
    // The mark sits on the shared root, which outlives this banner, so it has to be taken off at
    // the end.
    this.atEnd(() => ui._element.classList.remove(this.#openMark));
    this.banner.addEventListener('click', () => {
      if (!model.canJoin()) return;
      ui.playSound(SND.BUTTON_CLICK);
      options.join();
    });
  }

  protected override _rebuild(): void {
    ui._element.classList.toggle(this.#openMark, this.#model.isActive() && ui.isMobileLayout());
    this.banner.classList.toggle(`${this.#options.prefix}-joinable`, this.#model.canJoin());
    super._rebuild();
    // A banner hidden only by a narrow viewport keeps its lines; they go once the model is
    // inactive.
    if (this.#model.isActive()) return;
    this.ticker.replaceChildren();
    this.layer.hide();
  }

  /** Here no flash outlives its phase. */
  protected override _onPhaseChanged(phase: number, previous: number): void {
    // The base spares a running flash, so it is ended first; the base may then start "GO!".
    this.layer.hide();
    super._onPhaseChanged(phase, previous);
  }

  protected flash(title: string, line: string, holdMs = FLASH_HOLD_MS, look = 'go'): void {
    this.layer.flash(title, `${this.#options.prefix}-${look}`, holdMs, line);
  }

  protected _addTicker(className: string, text: string): HTMLElement {
    const { most, lifeMs, fading, newest } = this.#options.ticker;
    const line = createText('div', className, text);
    this.ticker[newest](line);
    // One line comes in per call, so dropping the oldest, at the far end, is enough to keep the
    // limit.
    if (this.ticker.childElementCount > most) {
      (newest === 'append' ? this.ticker.firstElementChild : this.ticker.lastElementChild)!.remove();
    }
    // Neither timer is cancelled: on a line already pushed out they change nothing on screen.
    setTimeout(() => line.classList.add(fading), lifeMs);
    setTimeout(() => line.remove(), lifeMs + FADE_MS);
    return line;
  }
}
