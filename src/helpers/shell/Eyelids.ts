const EYES_CLOSE_MS = 320;
const EYES_OPEN_MS = 420;

/** How far the lids must have come before they are fully black. */
const OPAQUE_LEVEL = 0.12;

/**
 * Black eyelids over the whole window: they close over the view, what is behind them changes while they are shut, and
 * they open on the new view by themselves.
 */
export class Eyelids {
  #layer: HTMLElement | undefined;
  #phase: 'open' | 'closing' | 'shut' | 'opening' = 'open';
  #since = 0;
  /** Where the current closing began: 0 is open, 1 shut. */
  #from = 0;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #frame = 0;
  readonly #whenShut: (() => void)[] = [];

  /** Closes the lids, from where they are, and calls back while they are shut. */
  close(callback?: () => void): void {
    if (callback) this.#whenShut.push(callback);
    if (this.#phase === 'closing' || this.#phase === 'shut') return;
    this.#layer ??= makeLayer();
    if (!this.#layer) {
      this.#shut();
      return;
    }
    this.#from = this.#level();
    // A click is aimed at a view that is going away.
    this.#layer.style.pointerEvents = 'auto';
    this.#enter('closing', this.#closingTime(), () => this.#shut());
  }

  #shut(): void {
    this.#phase = 'shut';
    this.#paint(1);
    for (let callback = this.#whenShut.shift(); callback; callback = this.#whenShut.shift()) {
      try {
        callback();
      } catch (error) {
        // Reported by the page as any other error, without leaving the screen black.
        setTimeout(() => {
          throw error;
        }, 0);
      }
    }
    if (!this.#layer) {
      this.#phase = 'open';
      return;
    }
    this.#layer.style.pointerEvents = 'none';
    this.#enter('opening', EYES_OPEN_MS, () => {
      this.#phase = 'open';
      this.#paint(0);
    });
  }

  #enter(phase: 'closing' | 'opening', duration: number, then: () => void): void {
    this.#phase = phase;
    this.#since = performance.now();
    clearTimeout(this.#timer);
    this.#timer = setTimeout(then, duration);
    if (!this.#frame) this.#repaint();
  }

  #repaint(): void {
    this.#frame = 0;
    if (this.#phase !== 'closing' && this.#phase !== 'opening') return;
    this.#paint(this.#level());
    this.#frame = requestAnimationFrame(() => this.#repaint());
  }

  /** Lids that are half shut close in half the time. */
  #closingTime(): number {
    return Math.max(1, EYES_CLOSE_MS * (1 - this.#from));
  }

  #level(): number {
    if (this.#phase === 'open') return 0;
    if (this.#phase === 'shut') return 1;
    const elapsed = performance.now() - this.#since;
    if (this.#phase === 'opening') return (1 - Math.min(1, elapsed / EYES_OPEN_MS)) ** 3;
    const t = Math.min(1, elapsed / this.#closingTime());
    return this.#from + (1 - this.#from) * t * t * (3 - 2 * t);
  }

  #paint(level: number): void {
    if (!this.#layer) return;
    const { style } = this.#layer;
    style.display = level > 0 ? 'block' : 'none';
    style.opacity = level < 1 ? Math.min(1, level / OPAQUE_LEVEL).toFixed(3) : '1';
    style.background = level < 1 ? almondOf(level) : '#000';
  }
}

/** What the lids leave open: wide at first, with dark corners, and closing from above and below. */
function almondOf(level: number): string {
  const width = Math.round(innerWidth * 1.25 * (1 - 0.3 * level));
  const height = Math.max(0.5, innerHeight * 0.95 * (1 - level)).toFixed(1);
  const shade = `rgba(0, 0, 0, ${(0.45 * level).toFixed(3)})`;
  return `radial-gradient(ellipse ${width}px ${height}px at center, ${shade} 0%, ${shade} 55%, #000 100%)`;
}

function makeLayer(): HTMLElement | undefined {
  if (!document.body) return undefined;
  const layer = document.createElement('div');
  layer.id = 'loadEyelids';
  document.body.append(layer);
  return layer;
}
