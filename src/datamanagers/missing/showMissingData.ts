import './missingData.css';

let card: HTMLElement | undefined;

/**
 * Names the files that can't be had, above the load screen too, with a button for another try. The other one leads back
 * to the title from a load screen, which can't end without the files, and else on with the game. No names hide it again.
 */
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
    card.append(
      document.createElement('p'),
      newButton('Try again', () => NeededLoads.retry()),
      newButton('Start over', () => location.reload()),
      newButton('Close', () => NeededLoads.dismiss()),
    );
    document.body.append(card);
  }
  const [text, button] = card.children as unknown as [HTMLParagraphElement, HTMLButtonElement];
  text.textContent = `Some game data could not be loaded:\n${listed(paths)}\nPlease check your connection.`;
  button.textContent = retrying ? 'Trying again…' : 'Try again';
  button.disabled = retrying;
}

function newButton(label: string, onclick: () => void): HTMLButtonElement {
  return Object.assign(document.createElement('button'), { type: 'button', textContent: label, onclick });
}

const MOST_NAMES = 4;

function listed(paths: readonly string[]): string {
  const names = paths.slice(0, MOST_NAMES).map((path) => path.replace(/.*[\\/]/, ''));
  const more = paths.length - names.length;
  return names.join(', ') + (more > 0 ? ` and ${more} more` : '');
}
