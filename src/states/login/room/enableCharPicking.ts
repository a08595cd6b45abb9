import type { CharacterSelectDialog } from '#src/gui/dialogs/login/CharacterSelectDialog';
import type { CharacterRoom } from './CharacterRoom';

const DOUBLE_TAP_MS = 400;

/** For as long as the window exists, a press on a character selects it, and a double one starts the game. */
export function enableCharPicking(room: CharacterRoom, select: CharacterSelectDialog): void {
  const canvas = renderer.domElement;
  let lastTap = Number.NEGATIVE_INFINITY;

  select.listen(canvas, 'mousedown', (event: MouseEvent) => select.setSelected(room._pickChar(event)));

  select.listen(canvas, 'dblclick', (event: MouseEvent) => {
    if (room._pickChar(event) === select.selectedIndex()) select._selectCharacter();
  });

  select.listen(canvas, 'touchend', (event: TouchEvent) => {
    if (event.touches.length > 0) return;
    // Or a mouse press would follow the tap.
    if (event.cancelable) event.preventDefault();
    const index = room._pickChar(event.changedTouches[0]);
    if (index < 0) return;
    if (index === select.selectedIndex() && event.timeStamp - lastTap < DOUBLE_TAP_MS) {
      select._selectCharacter();
    } else {
      lastTap = event.timeStamp;
      select.setSelected(index);
    }
  });
}
