/** Plays the animation of a class from its start. A browser does that only if it has seen the element without it. */
export function replayAnimation(element: HTMLElement, className: string): void {
  element.classList.remove(className);
  void element.offsetWidth;
  element.classList.add(className);
}
