import { SND } from '../audio/SND';
import { MissingTemplateError } from './templates';
import type { Dialog } from './widgets/Dialog';
import type { Widget } from './widgets/Widget';

/** What a window shows may make it grow over the edge while it is open. One that has its size stays where it is. */
const growth = new ResizeObserver((reports) => {
  for (const dialog of ui._dialogs) {
    const { _element } = dialog;
    if (!reports.some(({ target }) => target === _element) || sizes.get(_element) === sizeOf(_element)) continue;
    sizes.set(_element, sizeOf(_element));
    ui.clampDialogToViewport(dialog);
  }
});
const sizes = new WeakMap<HTMLElement, string>();
const sizeOf = ({ offsetWidth, offsetHeight }: HTMLElement) => `${offsetWidth} ${offsetHeight}`;

/** The live windows: stacking, first placement, sounds, the back press, and opening one without risk. */
export const registry = {
  /** Every live window in stacking order, the top one last. */
  _dialogs: [] as Dialog[],
  /** The HUD silences its own layout work with it. */
  suppressSounds: false,

  addDialog(dialog: Dialog): void {
    ui._element.append(dialog._element);
    ui._dialogs.push(dialog);
    ui._updateDialogOrder();
    ui.playOpenSound(dialog);
    // Once its maker has filled it, its size is known.
    setTimeout(() => {
      ui._autoCenterDialog(dialog);
      if (!dialog._element) return;
      sizes.set(dialog._element, sizeOf(dialog._element));
      growth.observe(dialog._element);
    });
  },

  removeDialog(dialog: Dialog): void {
    if (!ui._dialogs.includes(dialog)) {
      console.warn('Attempted to remove an unregistered dialog');
      return;
    }
    ui.playSound(SND.WINDOW_CLOSE);
    discard(dialog);
  },

  /** Clears the half-built windows of a factory that threw: the newest ones, wherever they stand in the stack. */
  discardDialogsAfter(length: number): void {
    const newest = [...ui._dialogs].sort((a, b) => b._serial - a._serial);
    for (const dialog of newest.slice(0, Math.max(0, newest.length - length))) discard(dialog);
  },

  /** The live window of a class, seen or hidden. */
  findDialog<Window extends Dialog>(Kind: abstract new (...args: never) => Window): Window | undefined {
    return ui._dialogs.find((each): each is Window => each instanceof Kind);
  },

  /** For a window of which there is one at most: the live one, or else a new one. */
  openOnce<Window extends Dialog>(Kind: new () => Window): Window {
    return ui.findDialog(Kind) ?? new Kind();
  },

  /** The same where the live one is out of date: a new one takes its place. */
  openAnew<Window extends Dialog, Args extends unknown[]>(Kind: new (...args: Args) => Window, ...args: Args): Window {
    ui.findDialog(Kind)?.close();
    return new Kind(...args);
  },

  bringToTop(dialog: Dialog): void {
    const at = ui._dialogs.indexOf(dialog);
    if (at < 0) return;
    ui._dialogs.splice(at, 1);
    ui._dialogs.push(dialog);
    ui._updateDialogOrder();
  },

  /** Puts a window that was raised for a while back under those that it went past. */
  putBackUnder(dialog: Dialog, others: readonly Dialog[]): void {
    const at = ui._dialogs.indexOf(dialog);
    const lowest = ui._dialogs.findIndex((each) => others.includes(each));
    if (at < 0 || lowest < 0 || lowest > at) return;
    ui._dialogs.splice(at, 1);
    ui._dialogs.splice(lowest, 0, dialog);
    ui._updateDialogOrder();
  },

  /** Questions in front. Levels from 1 up: below the shared tooltip (999) and a dragged icon (9999). */
  _updateDialogOrder(): void {
    ui._dialogs.sort((one, other) => Number(one.isQuestion) - Number(other.isQuestion));
    for (const [i, { _element }] of ui._dialogs.entries()) {
      const level = String(i + 1);
      if (_element.style.zIndex !== level) _element.style.zIndex = level;
    }
  },

  /** A plain window opens in the middle; one that placed itself meanwhile stays where it is. */
  _autoCenterDialog(dialog: Dialog): void {
    if (!dialog._element || dialog._centreX || dialog._centreY || ui.isSelfPlaced(dialog)) return;
    const { left, top, right, bottom } = dialog._element.style;
    if (left || top || right || bottom) return;
    dialog._centreX = dialog._centreY = true;
    ui.recenterDialog(dialog);
  },

  recenterDialog(dialog: Dialog): void {
    if (dialog._centreX) dialog.centerX();
    if (dialog._centreY) dialog.centerY();
  },

  /** After every change of the viewport: centred windows stay centred, dragged ones come back over the edge. */
  recenterDialogs(): void {
    for (const dialog of ui._dialogs.slice()) {
      if (!dialog._element?.checkVisibility()) continue;
      ui.recenterDialog(dialog);
      ui.clampDialogToViewport(dialog);
    }
  },

  /** Offers a press of the hardware back button to the windows, top first; tells whether one took it. */
  handleBackPress(): boolean {
    return [...ui._dialogs].reverse().some((dialog) => dialog._element?.checkVisibility() && dialog.dismiss());
  },

  playSound(row: number): void {
    if (!ui.suppressSounds) SoundManager.play(row);
  },

  playOpenSound(dialog: Dialog): void {
    ui.playSound((dialog.constructor as typeof Dialog).openSoundIdx);
  },

  playCloseSound(): void {
    ui.playSound(SND.WINDOW_CLOSE);
  },

  /** Opens a window so that its failure costs the player one chat line. The label begins a sentence. */
  safeOpen<T>(label: string, factory: () => T): T | null {
    const before = [...ui._dialogs];
    try {
      return factory();
    } catch (error) {
      // The factory may have closed a window that the new one was to replace.
      ui.discardDialogsAfter(before.filter((dialog) => dialog._element).length);
      console.error(`UI: the "${label}" window failed to open.`, error);
      if (error instanceof MissingTemplateError) {
        ui.notifyPlayer(`${label} is still loading -- try again in a moment.`);
        ui.ensureTemplate(error.templateName);
      } else {
        ui.notifyPlayer(`${label} could not be opened.`, true);
      }
      return null;
    }
  },

  notifyPlayer(message: string, isError = false): void {
    try {
      if (isError) GCM.error(message);
      else GCM.system(message);
    } catch {
      console.warn(`UI: ${message}`);
    }
  },
};

function discard(dialog: Dialog): void {
  ui._dialogs.splice(ui._dialogs.indexOf(dialog), 1);
  const element = dialog._element;
  growth.unobserve(element);
  for (const child of element.querySelectorAll<HTMLElement & { __widget?: Widget }>('*')) child.__widget?.dispose();
  dialog.dispose();
  // Taken away with the focus in it, a field would neither say so nor let go of the soft keyboard.
  if (element.contains(document.activeElement)) (document.activeElement as HTMLElement).blur();
  element.remove();
  (dialog as { _element: HTMLElement | null })._element = null;
  ui._updateDialogOrder();
}
