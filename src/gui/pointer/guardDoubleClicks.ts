/**
 * A double click belongs to the window in which it began. When its first click closes that window or opens another,
 * the second would answer a question that the player hasn't read, use what lay below, or ask the same once more: it
 * reaches nobody.
 */
export function guardDoubleClicks(): void {
  /** Weak, since the window may be gone. None for a press outside all windows. */
  let lastPressed: WeakRef<Element> | null = null;
  let lastQuestion = -1;
  let isStray = false;

  const swallow = (event: MouseEvent) => {
    // A click made by a key or by code counts no presses.
    if (!isStray || event.detail === 0) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  const onPress = (event: MouseEvent) => {
    const pressed = event.target instanceof Element ? event.target.closest('.dialog') : null;
    const question = ui._dialogs.findLast(({ isQuestion }) => isQuestion)?._serial ?? -1;
    const isElsewhere = pressed !== (lastPressed ? lastPressed.deref() : null);
    isStray = event.detail > 1 && (isElsewhere || question > lastQuestion);
    lastPressed = pressed && new WeakRef(pressed);
    lastQuestion = question;
    swallow(event);
  };
  window.addEventListener('mousedown', onPress, { capture: true });
  window.addEventListener('click', swallow, { capture: true });
  window.addEventListener('dblclick', swallow, { capture: true });
}
