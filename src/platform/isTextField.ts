const TEXT_FIELD = 'textarea, input:not([type=button], [type=checkbox], [type=radio], [type=range])';

/** Whether a key that went to this element was typed into a text. A slider that kept the focus is none. */
export const isTextField = (target: EventTarget | null): boolean =>
  target instanceof HTMLElement && (target.matches(TEXT_FIELD) || target.isContentEditable);
