import { block } from '#src/platform/markup';

/** Floating words, seen also while the chat box is folded. The newest wins. */
export class FleetingNotice {
  readonly #lifetimeMs: number;
  #element: HTMLElement | undefined;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(lifetimeMs: number) {
    this.#lifetimeMs = lifetimeMs;
  }

  show(element: HTMLElement): void {
    this.remove();
    this.#element = element;
    ui._element.append(element);
    this.#timer = setTimeout(() => this.remove(), this.#lifetimeMs);
  }

  remove(): void {
    clearTimeout(this.#timer);
    this.#element?.remove();
    this.#element = undefined;
  }
}

export function mentionNotice(speaker: string, isAll: boolean): HTMLElement {
  const notice = block('chat-mention-notice', `${speaker} mentioned ${isAll ? '@all' : 'you'}`);
  notice.classList.toggle('mention-all', isAll);
  return Object.assign(notice, { role: 'status', ariaLive: 'polite' });
}

/** The style sheet prints it: the page's text has the line once, in the log. */
export function lineEcho(words: string): HTMLElement {
  const echo = block('chat-echo hud-plate');
  echo.dataset.words = words;
  return echo;
}
