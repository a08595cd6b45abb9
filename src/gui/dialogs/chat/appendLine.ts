import { afterLayout } from '#src/platform/afterLayout';
import type { Label } from '../../widgets/Label';

/** Adds a line to a log that keeps only its newest, and shows it. */
export function appendLine(log: Label, line: HTMLElement, mostLines: number): void {
  log.append(line);
  if (log._element.childElementCount > mostLines) log._element.firstElementChild!.remove();
  afterLayout(() => (log._element.scrollTop = log._element.scrollHeight));
}
