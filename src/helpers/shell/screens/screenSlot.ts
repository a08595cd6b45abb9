/** Marks the frame that holds the second screen; the page inside finds it on its own frame element. */
export const FRAME_ATTR = 'data-tb-dual';

/** Which screen of the two-screen page this page is: 2 inside the marked frame, else 1. */
export function screenSlot(): 1 | 2 {
  try {
    return window.frameElement?.getAttribute(FRAME_ATTR) === '2' ? 2 : 1;
  } catch {
    return 1;
  }
}
