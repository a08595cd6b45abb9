import type { Label } from '../../widgets/Label';

/** Told once the frame is laid out, and before it is painted: scrolling at once would cost a layout for each line. */
const afterLayout = new ResizeObserver((reports) => {
  for (const { target } of reports) {
    afterLayout.unobserve(target);
    target.scrollTop = target.scrollHeight;
  }
});

/** Adds a line to a log that keeps only its newest, and shows it. */
export function appendLine(log: Label, line: HTMLElement, mostLines: number): void {
  log.append(line);
  if (log._element.childElementCount > mostLines) log._element.firstElementChild!.remove();
  afterLayout.observe(log._element);
}
