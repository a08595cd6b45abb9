import { Eyelids } from './Eyelids';

const THEMED_BACKGROUNDS = [
  '/public/loading/dragon-egg-loading.png',
  '/public/loading/loading-sunset.png',
  '/public/loading/loading-halloween.png',
];

/** How much of a phase's slice the bar fills by itself, however long the wait. */
const CREEP_CEILING = 0.92;
const CREEP_STEP = 0.02;
const EASE_STEP = 0.15;
/** The bar moves a step at each refresh of the display, and makes up for those that a busy device misses. */
const REFRESH_MS = 1000 / 60;
const MOST_MISSED = 60;
/** From here on a finished run counts as full. */
const FULL_PERCENT = 99.5;

const KB = 1024;
const MB = 1024 * KB;

function findParts() {
  const find = (id: string) => document.getElementById(id);
  return {
    screen: find('loadScreen'),
    bar: find('loadBar'),
    label: find('loadLabel'),
    file: find('loadFile'),
    stats: find('loadStats'),
  };
}

/**
 * The full-screen load screen: a bar that moves through phases and creeps on during opaque waits, and what is being
 * fetched. The plain look, with the game's logo, belongs to the way to the login; the themed look, a full picture, to
 * the way into the world.
 */
export class _LoadScreen {
  /** Found on first use. */
  #parts: ReturnType<typeof findParts> | undefined;
  readonly #eyelids = new Eyelids();

  /** What the bar shows, and where it is easing to, in percent. */
  #displayed = 0;
  #target = 0;
  #sliceStart = 0;
  #sliceEnd = 0;
  /** The trickle's next frame; 0 while it rests. */
  #frame = 0;
  /** When that was last; 0 after a rest. */
  #lastFrame = 0;
  #whenFull: (() => void)[] = [];

  #lastFile: string | null | undefined;
  #lastStats = '';
  /** The loader's counts when the screen came up. */
  #baseCompleted = 0;
  #baseBytes = 0;

  #hidePending = false;
  #blinksPending = 0;

  /** Shows the plain look. */
  show(): void {
    this.#screen?.classList.remove('themed');
    this.#bringUp();
  }

  showThemed(): void {
    const screen = this.#screen;
    if (screen && (screen.hidden || !screen.classList.contains('themed'))) {
      const pick = Math.floor(Math.random() * THEMED_BACKGROUNDS.length);
      screen.style.backgroundImage = `url("${THEMED_BACKGROUNDS[pick]}")`;
    }
    screen?.classList.add('themed');
    if (this.#bringUp()) {
      // Nobody reports phases on the way into the world: the bar creeps from the start, instead of standing full.
      this.reset();
      this.#sliceEnd = 100;
    }
  }

  /** Starts a slice of the bar, from one percentage to another. */
  setPhase(start: number, end: number, label?: string | null): void {
    if (end <= this.#displayed) this.reset();
    this.#sliceStart = Math.max(this.#displayed, start);
    this.#sliceEnd = end;
    this.#target = Math.max(this.#target, this.#sliceStart);
    if (label != null) this.setLabel(label);
    this.#startTrickle();
  }

  /** Moves the bar to that fraction of the slice; never back. */
  setProgress(fraction: number): void {
    const share = Math.min(Math.max(fraction, 0), 1);
    this.#target = Math.max(this.#target, this.#sliceStart + share * (this.#sliceEnd - this.#sliceStart));
    this.#startTrickle();
  }

  /** Runs the bar to its end, then calls back. */
  complete(callback?: () => void): void {
    this.#sliceStart = this.#displayed;
    this.#sliceEnd = 100;
    this.#target = 100;
    this.#whenFull.push(() => callback?.());
    this.#startTrickle();
    this.#settleWhenFull();
  }

  setLabel(text?: string | null): void {
    const { label } = this.#find();
    if (label) label.textContent = text ?? '';
  }

  reset(): void {
    this.#whenFull = [];
    this.#displayed = 0;
    this.#target = 0;
    this.#sliceStart = 0;
    this.#sliceEnd = 0;
    this.#paintBar();
  }

  /** Takes the screen away behind closed eyelids, which then open on the world. */
  hide(): void {
    cancelAnimationFrame(this.#frame);
    this.#frame = this.#lastFrame = 0;
    if (this.#whenFull.length > 0) {
      // A run that is cut short must not finish in, and hide, a later load.
      this.#whenFull = [];
      this.#target = this.#displayed;
    }
    const screen = this.#screen;
    if (!screen || screen.hidden || this.#hidePending) return;
    this.#hidePending = true;
    this.#eyelids.close(() => {
      if (this.#hidePending) screen.hidden = true;
      this.#hidePending = false;
    });
  }

  /** Closes the eyelids over the world and opens them on the themed look; calls back while they are shut. */
  blinkInThemed(callback?: () => void): void {
    if (this.#screen?.hidden === false && !this.#hidePending && this.#blinksPending === 0) {
      this.showThemed();
      callback?.();
      return;
    }
    this.#blinksPending++;
    this.#eyelids.close(() => {
      this.#blinksPending--;
      this.showThemed();
      callback?.();
    });
  }

  /** Tells whether a new load begins: the screen was away, or on its way. */
  #bringUp(): boolean {
    const screen = this.#screen;
    if (!screen) return false;
    const isNewLoad = screen.hidden !== false || this.#hidePending;
    if (isNewLoad) {
      this.#baseCompleted = TORVLoader.completed;
      this.#baseBytes = TORVLoader.bytes;
    }
    this.#hidePending = false;
    screen.hidden = false;
    this.#startTrickle();
    this.#paintDetail();
    return isNewLoad;
  }

  #startTrickle(): void {
    if (!this.#frame) this.#frame = requestAnimationFrame((now) => this.#trickle(now));
  }

  #trickle(now: number): void {
    this.#frame = 0;
    const refreshes = this.#lastFrame ? Math.round((now - this.#lastFrame) / REFRESH_MS) : 1;
    this.#lastFrame = now;
    for (let i = 0; i < Math.min(Math.max(refreshes, 1), MOST_MISSED); i++) this.#moveBar();
    this.#paintBar();
    this.#paintDetail();
    this.#startTrickle();
    this.#settleWhenFull();
  }

  #moveBar(): void {
    const ceiling = this.#sliceStart + CREEP_CEILING * (this.#sliceEnd - this.#sliceStart);
    if (this.#target < ceiling) this.#target += (ceiling - this.#target) * CREEP_STEP;
    if (this.#displayed < this.#target) {
      this.#displayed += (this.#target - this.#displayed) * EASE_STEP;
      if (this.#target - this.#displayed < 0.05) this.#displayed = this.#target;
    }
  }

  #settleWhenFull(): void {
    if (this.#whenFull.length === 0 || this.#displayed < FULL_PERCENT) return;
    this.#displayed = 100;
    this.#paintBar();
    const callbacks = this.#whenFull;
    this.#whenFull = [];
    for (const callback of callbacks) callback();
  }

  #paintBar(): void {
    const { bar } = this.#find();
    if (bar) bar.style.width = `${this.#displayed.toFixed(1)}%`;
  }

  #paintDetail(): void {
    const { file, stats } = this.#find();
    const { started, completed, bytes, inflight, current, currentSource } = TORVLoader;
    if (file && current !== this.#lastFile) {
      this.#lastFile = current;
      file.textContent = current?.split('/').at(-1) ?? '';
    }
    const total = started - this.#baseCompleted;
    const received = bytes - this.#baseBytes;
    let text = '';
    if (total > 0) {
      text = `${completed - this.#baseCompleted} / ${total} files`;
      if (received > 0) text += ` · ${sizeText(received)}`;
      if (currentSource === 'cache' && inflight > 0) text += ' · cached';
    }
    if (stats && text !== this.#lastStats) {
      this.#lastStats = text;
      stats.textContent = text;
    }
  }

  get #screen(): HTMLElement | null {
    return this.#find().screen;
  }

  #find(): ReturnType<typeof findParts> {
    return (this.#parts ??= findParts());
  }
}

function sizeText(bytes: number): string {
  if (bytes < KB) return `${bytes} B`;
  return bytes < MB ? `${(bytes / KB).toFixed(0)} KB` : `${(bytes / MB).toFixed(1)} MB`;
}

declare global {
  var LoadScreen: _LoadScreen;
}
globalThis.LoadScreen = new _LoadScreen();
