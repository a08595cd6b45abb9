import { replayAnimation } from '../platform/replayAnimation';

/** The animation's end may never be reported, for example when the element is hidden during the press. */
const RIPPLE_MS = 900;

type FullscreenElement = HTMLElement & { webkitRequestFullscreen?: HTMLElement['requestFullscreen'] };
type FullscreenDocument = Document & { webkitFullscreenElement?: Element | null };

/** How the interface answers a press. */
export const feedback = {
  /** Gives each element, once, an ink circle that blooms from the press point and takes no part in the press. */
  attachRipple(elements: Iterable<HTMLElement>): void {
    for (const element of elements) {
      if (element.classList.contains('rippled')) continue;
      element.classList.add('rippled');
      element.addEventListener('pointerdown', (event) => bloom(element, event));
    }
  },

  replayAnimation,

  /** For the click that starts the game: browsers grant it only from inside one. A refusal leaves the game windowed. */
  enterFullscreen(): void {
    if (!Settings.get('fullscreenOnPlay')) return;
    try {
      // The second screen runs in a frame of the first one's page, and must never cover that page alone.
      const page = DualClient.topWindow().document as FullscreenDocument;
      const root = page.documentElement as FullscreenElement;
      const request = root.requestFullscreen ?? root.webkitRequestFullscreen;
      if (!request || page.fullscreenElement || page.webkitFullscreenElement) return;
      request.call(root, { navigationUI: 'hide' })?.catch(() => {});
    } catch {
      // Windowed it is.
    }
  },
};

function bloom(element: HTMLElement, event: PointerEvent): void {
  const box = element.getBoundingClientRect();
  // One ratio for every scaled ancestor.
  const painted = box.width / element.offsetWidth || 1;
  const width = box.width / painted;
  const height = box.height / painted;
  const x = (event.clientX - box.left) / painted;
  const y = (event.clientY - box.top) / painted;
  const radius = Math.hypot(Math.max(x, width - x), Math.max(y, height - y));

  const ink = document.createElement('span');
  ink.className = 'ripple-ink';
  ink.style.left = `${x - radius}px`;
  ink.style.top = `${y - radius}px`;
  ink.style.width = ink.style.height = `${2 * radius}px`;
  element.append(ink);
  const timer = setTimeout(() => ink.remove(), RIPPLE_MS);
  ink.addEventListener('animationend', () => {
    clearTimeout(timer);
    ink.remove();
  });
}
