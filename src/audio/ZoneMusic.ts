import { retryPause } from '../loaders/transfer/retryPause';
import { TORV_DATA_PATH } from '../loaders/transfer/TORV_DATA_PATH';
import { whenSession } from '../loaders/transfer/whenSession';
import { normalizePath } from '../util/normalizePath';

/** Seconds in which a track comes or goes. */
const MUSIC_FADE_TIME = 2;

interface Track {
  element: HTMLAudioElement;
  /** How far it has faded in: 0 to 1. */
  level: number;
}

/** A zone's track for the day and that for the night: streamed, and crossing over at each change. */
export class ZoneMusic {
  #day = '';
  #night = '';
  /** What was asked for last; nothing is silence. */
  #path = '';
  /** Counts the changes, so that only the last one makes a track. */
  #request = 0;
  #current: Track | null = null;
  #outgoing: Track | null = null;
  #hidden = false;

  setTracks(day: string, night: string): void {
    this.#day = normalizePath(day);
    this.#night = normalizePath(night || day);
    this.#followClock();
  }

  /** Paused rather than turned down: some phones ignore a track's volume. */
  setHidden(hidden: boolean): void {
    this.#hidden = hidden;
    this.#dropOutgoing();
    if (hidden) this.#current?.element.pause();
    else this.resume();
  }

  /** A browser refuses until the player has pressed something. */
  resume(): void {
    if (!this.#hidden && this.#current?.element.paused) this.#current.element.play().catch(() => {});
  }

  update(delta: number, volume: number): void {
    if (this.#day !== this.#night) this.#followClock();
    const step = delta / MUSIC_FADE_TIME;
    // One that hasn't begun yet would begin at full volume.
    if (this.#current) fade(this.#current, this.#current.element.paused ? 0 : step, volume);
    if (this.#outgoing) fade(this.#outgoing, -step, volume);
    if (this.#outgoing?.level === 0) this.#dropOutgoing();
  }

  #followClock(): void {
    const path = WorldEnv.getPhaseInfo().name === 'night' ? this.#night : this.#day;
    if (path === this.#path) return;
    this.#path = path;
    this.#request++;
    this.#dropOutgoing();
    this.#outgoing = this.#current;
    this.#current = null;
    if (path) this.#open(this.#request, 0);
  }

  #open(request: number, failures: number): void {
    const path = this.#path;
    const start = (localUrl: string | null) => {
      if (request !== this.#request) return;
      const element = Object.assign(new Audio(localUrl ?? __tbDataUrl(TORV_DATA_PATH + path)), {
        loop: true,
        volume: 0,
      });
      const token = __tbSessionToken();
      element.onerror = () => {
        // It doesn't say why: the line may be cut, or the token old. By the next try there may be a newer one.
        if (!localUrl) __tbAwaitFreshToken(token, () => {});
        const pause = retryPause(0, failures);
        if (pause) setTimeout(() => request === this.#request && this.#open(request, failures + 1), pause);
      };
      this.#current = { element, level: 0 };
      this.resume();
    };
    // After a failure the network: the device's copy may be what failed.
    const asksDevice = () => failures === 0 && NativeDataCache.isAvailable();
    whenSession(() => (asksDevice() ? NativeDataCache.resolve(path, start) : start(null)));
  }

  #dropOutgoing(): void {
    const element = this.#outgoing?.element;
    this.#outgoing = null;
    element?.pause();
    // Or it would go on fetching.
    element?.removeAttribute('src');
    element?.load();
  }
}

function fade(track: Track, step: number, volume: number): void {
  const { element } = track;
  track.level = Math.min(1, Math.max(0, track.level + step));
  if (element.volume !== track.level * volume) element.volume = track.level * volume;
  // An iPhone keeps the volume at 1.
  element.muted = volume === 0;
}
