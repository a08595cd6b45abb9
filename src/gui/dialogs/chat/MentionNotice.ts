import { block } from '#src/helpers/tooltips/markup';

const LIFETIME_MS = 2500;

/** Floating words in the middle of the screen, seen also while the chat box is folded. The newest wins. */
export class MentionNotice {
  #element: HTMLElement | undefined;
  #timer: ReturnType<typeof setTimeout> | undefined;

  show(speaker: string, isAll: boolean): void {
    this.remove();
    this.#element = block('chat-mention-notice', `${speaker} mentioned ${isAll ? '@all' : 'you'}`);
    this.#element.classList.toggle('mention-all', isAll);
    Object.assign(this.#element, { role: 'status', ariaLive: 'polite' });
    ui._element.append(this.#element);
    this.#timer = setTimeout(() => this.remove(), LIFETIME_MS);
  }

  remove(): void {
    clearTimeout(this.#timer);
    this.#element?.remove();
    this.#element = undefined;
  }
}
