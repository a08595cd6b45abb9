const MOST_COUNTED = 99;

/** Gives a button the attribute from which its style sheet draws a pip; none at 0. */
export function showCount(button: HTMLElement, count: number): void {
  if (count > 0) button.dataset.count = count > MOST_COUNTED ? `${MOST_COUNTED}+` : String(count);
  else delete button.dataset.count;
}
