/*
 * Builds the ring button once, hidden, and redraws it from each status passed to `show`. One timer
 * slot serves both the wait before the tick fades and the fade itself, so any new status or a
 * `hide` can call off whichever is pending.
 */
import { createElement } from '#src/platform/dom';
import type { DownloadStatus } from '#src/platform/TorvDataCache';
import rules from './ring.css?inline';

const RING_R = 19;
/**
 * The circumference, about 119.38: a dash as long as the circle, shifted by the part still to
 * fetch.
 */
const RING_LEN = 2 * Math.PI * RING_R;
/** How long the tick stays, and how long it takes to fade. */
const DONE_HIDE_MS = 4000;
const FADE_MS = 400;
const [MB, GB] = [2 ** 20, 2 ** 30];

const CIRCLE = `cx="23" cy="23" r="${RING_R}"`;
const MARKUP = `<svg viewBox="0 0 46 46"><circle class="dd-track" ${CIRCLE}/>
  <circle class="dd-fill" ${CIRCLE} stroke-dasharray="${RING_LEN.toFixed(2)}" stroke-dashoffset="${RING_LEN.toFixed(2)}"/></svg>
  <span class="dd-pct"></span><span class="dd-state"></span>`;

/**
 * Never says 0: an empty download reads "1 MB". The unit changes at exactly 2 ** 30 bytes, so one
 * byte less reads "1024 MB".
 */
export function formatSize(bytes: number): string {
  return bytes >= GB ? `${(bytes / GB).toFixed(2)} GB` : `${Math.max(1, Math.round(bytes / MB))} MB`;
}

/** The round button on the HUD that shows how much of the game's data is on the device. */
export class DownloadRing {
  readonly #element = createElement('button', 'data-download-ring');
  #hideTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(onTap: () => void) {
    // Brought along: a browser never shows the ring.
    document.head.append(
      Object.assign(document.createElement('style'), { id: 'data-download-ring-css', textContent: rules }),
    );
    this.#element.innerHTML = MARKUP;
    this.#element.hidden = true;
    this.#element.addEventListener('click', onTap);
    // Enter and the space bar stay the game's.
    this.#element.addEventListener('mousedown', (event) => event.preventDefault());
    ui._element.prepend(this.#element);
  }

  /**
   * Needs a `totalBytes` above zero, or the fraction is no number; `DataDownload` hides the ring
   * instead of passing 0.
   */
  show({ state, doneBytes, totalBytes }: Required<DownloadStatus>): void {
    const ring = this.#element;
    const [isRunning, isDone] = [state === 'running', state === 'done'];
    const fraction = Math.min(1, doneBytes / totalBytes);
    // Half done gives 59.69, half the circle; 0 is a full ring.
    ring.querySelector('.dd-fill')!.setAttribute('stroke-dashoffset', (RING_LEN * (1 - fraction)).toFixed(2));
    ring.querySelector('.dd-pct')!.textContent = isDone ? '✓' : `${Math.min(99, Math.floor(fraction * 100))}%`;
    ring.querySelector('.dd-state')!.textContent = isRunning || isDone ? '' : '▶';
    ring.classList.toggle('running', isRunning);
    ring.classList.toggle('done', isDone);
    const sizes = `${formatSize(doneBytes)} / ${formatSize(totalBytes)}`;
    ring.title = isDone
      ? 'All game data downloaded'
      : `Game data: ${sizes} (tap to ${isRunning ? 'pause' : 'download'})`;

    // Without this, the timer of an earlier tick would hide a ring that has work to show again.
    this.#cancelFade();
    // The tick only ends a download that was on view. If all the data is there at login, the ring
    // stays hidden.
    if (!isDone) ring.hidden = false;
    else if (!ring.hidden) this.#hideTimer = setTimeout(() => this.#fade(), DONE_HIDE_MS);
  }

  hide(): void {
    this.#cancelFade();
    this.#element.hidden = true;
  }

  #fade(): void {
    this.#element.classList.add('fading');
    this.#hideTimer = setTimeout(() => this.hide(), FADE_MS);
  }

  #cancelFade(): void {
    clearTimeout(this.#hideTimer);
    this.#element.classList.remove('fading');
  }
}
