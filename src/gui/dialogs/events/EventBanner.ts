import './eventbanner.css';
import type { PhaseEvents } from '#src/gamedata/events/EventModel';
import type { EventEmitter } from '#src/util/EventEmitter';
import { formatClock } from '#src/util/text/formatClock';
import { Dialog } from '../../widgets/Dialog';
import { BigLayer } from './BigLayer';
import { type Bands, placeBanner, STRIP_BANDS } from './placeBanner';

/** The viewport is measured, never the banner: a hidden one has no width, and would never come back. */
const NARROWEST_VIEWPORT = 240;
const URGENT_SECONDS = 10;

/** An `EventModel` is one. */
export interface BannerModel extends EventEmitter<PhaseEvents> {
  readonly phase: number;
  isActive(): boolean;
  secondsLeft(): number;
}

export interface BannerOptions {
  /** Of its classes: `duel` gives `duel-urgent`, `duel-pop`, `duel-go` and `duel-layer`. */
  prefix: string;
  /** The phase that counts down in big numbers, and the one that follows with "GO!". */
  countdown: number;
  fight: number;
  /** The banner's class in each phase that has one. `…-countdown-phase` warns, `…-battle` is red. */
  accents?: Readonly<Record<number, string>>;
  /** Under the numbers, and under "GO!". */
  countLine?: string;
  goLine?: string;
  goMs?: number;
  tickMs?: number;
  urgentSeconds?: number;
  bands?: Bands;
}

/**
 * Base of the events' banners: it shows while its model is active, keeps the clock, and counts down to the start. Its
 * template is an `event-window` around an `event-banner` with a `clock`. A banner ends its constructor with `start()`.
 */
export abstract class EventBanner extends Dialog {
  protected readonly banner = this.find('.event-banner');
  protected readonly layer: BigLayer;
  readonly #model: BannerModel;
  readonly #options: BannerOptions;

  constructor(templateName: string, model: BannerModel, options: BannerOptions) {
    super(templateName);
    this.#model = model;
    this.#options = options;
    this.layer = new BigLayer(`${options.prefix}-layer`);
    this.atEnd(() => this.layer.dispose());
  }

  reposition(): void {
    if (!this.banner.hidden) placeBanner(this, this.#options.bands ?? STRIP_BANDS);
  }

  /** Writes the texts, whenever the active model has changed. */
  protected abstract paint(): void;

  protected start(): void {
    this.listen(this.#model, 'changed', () => this._rebuild());
    this.listen(this.#model, 'phase_changed', (phase, previous) => this._onPhaseChanged(phase, previous));
    this.onViewportChange(() => this._rebuild());
    this.every(this.#options.tickMs ?? 250, () => this.#model.isActive() && this._tick());
    this._rebuild();
  }

  /** Whether the last seconds of the present phase are worth a warning. */
  protected canBeUrgent(): boolean {
    return true;
  }

  protected _rebuild(): void {
    const model = this.#model;
    this.banner.hidden = !model.isActive() || ui.viewportWidth() < NARROWEST_VIEWPORT;
    if (this.banner.hidden) return;
    this.paint();
    for (const [phase, accent] of Object.entries(this.#options.accents ?? {})) {
      this.banner.classList.toggle(accent, Number(phase) === model.phase);
    }
    this._tick();
    this.reposition();
  }

  /** The number holds at 1 until the server says go. */
  protected _tick(): void {
    const { prefix, countdown, countLine, urgentSeconds = URGENT_SECONDS } = this.#options;
    const seconds = Math.ceil(this.#model.secondsLeft());
    this.write('.clock', formatClock(seconds));
    this._element.classList.toggle(`${prefix}-urgent`, seconds <= urgentSeconds && this.canBeUrgent());
    if (this.#model.phase === countdown) this.layer.count(Math.max(1, seconds), `${prefix}-pop`, countLine);
  }

  /** "GO!" never comes from the local clock, which may run ahead while the players are still held. */
  protected _onPhaseChanged(phase: number, previous: number): void {
    const { prefix, countdown, fight, goMs = 900, goLine } = this.#options;
    if (previous === countdown && phase === fight) this.layer.flash('GO!', `${prefix}-go`, goMs, goLine);
    else if (!this.layer.isFlashing) this.layer.hide();
  }
}
