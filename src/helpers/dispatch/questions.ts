/**
 * What the player is asked must not outlive what it is about: in the next zone an object's index is somebody else's,
 * and after the session there is no server to answer to. Every message box closes with the session by itself.
 */
import type { MessageBoxDialog, MessageBoxOptions } from '../../gui/dialogs/questions/MessageBoxDialog';
import type { Dialog } from '../../gui/widgets/Dialog';

const ofZone = new Set<Dialog>();
const ofSession = new Set<Dialog>();

/** A message box whose words go in as text: `ask(`${name} wants to trade.`, ['Accept', 'Refuse']).on('accept', …)`. */
export function ask<Caption extends string = 'OK'>(
  message: string,
  buttons?: readonly Caption[],
  options?: MessageBoxOptions,
): MessageBoxDialog<Caption> {
  return ui.messageBox(message, buttons, { markup: false, ...options });
}

/** The same, about somebody or something in this zone. */
export const askInZone: typeof ask = (...question) => closeWithZone(ask(...question));

interface Answers {
  accept: () => void;
  decline: () => void;
}

/** What another player wants. They wait for the answer, so to send the question away is to decline. */
export function askToAccept(
  message: string,
  { accept, decline }: Answers,
  options?: MessageBoxOptions,
): MessageBoxDialog<'Accept' | 'Decline'> {
  return ask(message, ['Accept', 'Decline'], { ...options, onDismiss: decline })
    .on('accept', accept)
    .on('decline', decline);
}

export const askToAcceptInZone: typeof askToAccept = (...request) => closeWithZone(askToAccept(...request));

/** By what is asked for, and by or about whom. */
const requests = new Map<string, Dialog>();

/** Opens the question unless the same one is open: a player who asks fifty times over fills no screen, nor does a button. */
export function askOnce(request: string, open: () => Dialog): void {
  if (requests.has(request)) return;
  const question = open();
  requests.set(request, question);
  question.atEnd(() => requests.delete(request));
}

/** The request has been answered in another way. */
export const closeRequest = (request: string): void => requests.get(request)?.close();

export const closeWithZone = <Window extends Dialog>(window: Window): Window => keep(ofZone, window);
export const closeWithSession = <Window extends Dialog>(window: Window): Window => keep(ofSession, window);

export function closeZoneWindows(): void {
  close(ofZone);
}

export function closeSessionWindows(): void {
  close(ofSession);
  close([...ui._dialogs].filter((window) => window instanceof ui.MessageBoxDialog));
}

function keep<Window extends Dialog>(windows: Set<Dialog>, window: Window): Window {
  windows.add(window);
  window.atEnd(() => windows.delete(window));
  return window;
}

function close(windows: Iterable<Dialog>): void {
  for (const window of Array.from(windows)) if (window._element) window.close();
}
