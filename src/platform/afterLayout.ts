const waiting = new Set<() => void>();
let observer: ResizeObserver | undefined;

/**
 * Does the work once the next frame is laid out and before it is painted, however often it is asked for until then.
 * Measuring is free at that moment; at any other it may have the page laid out for that alone.
 */
export function afterLayout(work: () => void): void {
  // An observer reports once when it begins. On the page's root, that is before any other observer's last turn.
  observer ??= new ResizeObserver(runWaiting);
  if (waiting.size === 0) observer.observe(document.documentElement);
  waiting.add(work);
}

function runWaiting(): void {
  observer!.disconnect();
  for (const work of waiting) {
    try {
      work();
    } catch (error) {
      reportError(error);
    }
  }
  waiting.clear();
}
