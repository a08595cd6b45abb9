/*
 * Keeps at most one alert card on the page for files that failed to load. The first list with a
 * name in it builds the card, later calls only rewrite its text and button, and an empty list
 * removes it. The button hands over to NeededLoads.
 */
import './missingData.css';

let card: HTMLElement | undefined;

/** Names the files that can't be had, above the load screen too, with a button for another try; none hides it again. */
export function showMissingData(paths: readonly string[], retrying: boolean): void {
  if (paths.length === 0) {
    card?.remove();
    card = undefined;
    return;
  }

  if (!card) {
    card = document.createElement('div');
    card.id = 'missingData';
    card.setAttribute('role', 'alert');
    const text = document.createElement('p');
    const button = document.createElement('button');
    button.type = 'button';
    button.onclick = () => NeededLoads.retry();
    card.append(text, button);
    document.body.append(card);
  }
  // This relies on the order in which the two were appended.
  const [text, button] = card.children as unknown as [HTMLParagraphElement, HTMLButtonElement];
  text.textContent = `Some game data could not be loaded:\n${listed(paths)}\nPlease check your connection.`;
  button.textContent = retrying ? 'Trying again…' : 'Try again';
  button.disabled = retrying;
}

const MOST_NAMES = 4;

function listed(paths: readonly string[]): string {
  // A path without a slash gives -1 + 1 = 0 and stays whole. Six paths give four names and " and 2
  // more".
  const names = paths.slice(0, MOST_NAMES).map((path) => path.slice(path.lastIndexOf('/') + 1));
  const more = paths.length - names.length;
  return names.join(', ') + (more > 0 ? ` and ${more} more` : '');
}
