import './radialbar.css';
import { pickMountToRide } from '#src/gamedata/pets/pickMountToRide';
import type { HotIcons } from '#src/gamedata/skills/shortcuts/HotIcons';
import { Subscriptions } from '#src/util/Subscriptions';
import { showSign } from '../../signs';
import { Dialog } from '../../widgets/Dialog';
import { ShortcutSockets } from './ShortcutSockets';

ui.loadTemplateFile('radialbar');

/** The second half of the double press that sent it away doesn't bring it back. */
const JUST_DISMISSED_MS = 500;
const DISMOUNT = 0;

/** The ring around the own character: walk or run, mount, cart, and one shortcut. It closes behind each press. */
export class RadialBarDialog extends Dialog {
  /** The first id behind the quick bar's. The ring's shortcut is the next. */
  static readonly START_INDEX = 12;

  readonly _startIndex = RadialBarDialog.START_INDEX + 1;
  readonly #character = MC!;
  #hiddenAt = Number.NEGATIVE_INFINITY;
  /** Ends the watch for presses and keys that send it away. */
  #watch: AbortController | null = null;

  constructor(hotIcons: HotIcons) {
    super('radialbar');
    const [socket] = new ShortcutSockets(this, hotIcons, [this._startIndex]).slots;
    socket.activateOnClick();
    socket.on('activate', () => this.hide());
    this.find('.socket').append(socket._element);

    this.find('.hub').addEventListener('click', () => this.hide());
    this.find('.walk').addEventListener('click', () => this.#toggleWalk());
    this.find('.mount').addEventListener('click', () => this.#toggleMount());
    this.find('.drive').addEventListener('click', () => this.#toggleCart());
    for (const event of ['walking_changed', 'overweight_changed', 'mount_changed', 'driving_changed'] as const) {
      this.listen(this.#character, event, () => this.#paint());
    }
    this.atEnd(() => this.#watch?.abort());
    this.#paint();
    this.hide();
  }

  /** Around a point of the screen, and wholly on it. */
  showAt(clientX: number, clientY: number): void {
    this.show();
    const { x, y } = ui.pointerPoint({ clientX, clientY });
    const { style, offsetWidth, offsetHeight } = this._element;
    const margin = ui.DIALOG_EDGE_MARGIN;
    const place = (at: number, size: number, room: number) =>
      `${Math.max(margin, Math.min(at - size / 2, room - size - margin))}px`;
    style.left = place(x, offsetWidth, ui.viewportWidth());
    style.top = place(y, offsetHeight, ui.viewportHeight());
  }

  override show(): void {
    super.show();
    if (this.#watch) return;
    this.#watch = new AbortController();
    const { signal } = this.#watch;
    // The press that opened it is still on its way through the page.
    setTimeout(() => signal.aborted || this.#watchForDismissal(signal));
  }

  override hide(): void {
    this.#watch?.abort();
    this.#watch = null;
    this.#hiddenAt = performance.now();
    super.hide();
  }

  wasJustDismissed(): boolean {
    return performance.now() - this.#hiddenAt < JUST_DISMISSED_MS;
  }

  #watchForDismissal(signal: AbortSignal): void {
    // A press in another window may be the start of a drag onto the shortcut.
    const onPress = (event: Event) => event.composedPath().includes(ui._element) || this.hide();
    for (const name of ['mousedown', 'touchstart']) document.addEventListener(name, onPress, { signal, capture: true });
    const keys = new Subscriptions(InputManager, {
      keydown: (event) => {
        if (event.keyCode !== ui.KEY_CODES.ESCAPE) return;
        event.preventDefault();
        this.hide();
      },
    });
    // Taken off the list in the middle of an emit, it would make the next listener miss the key.
    signal.addEventListener('abort', () => queueMicrotask(() => keys.dispose()));
  }

  #toggleWalk(): void {
    if (!this.#character.toggleWalk()) GCM.system('You are carrying too much to run -- drop or store something first.');
    this.hide();
  }

  #toggleMount(): void {
    if (!netGame) return;
    if (this.#character.mountNpcId) netGame.mountRide(DISMOUNT);
    else if (MountData.ownsAny()) netGame.mountRide(pickMountToRide(MountData, this.#character.level));
    else GCM.system('You have no mounts yet. Use a mount whistle or horn to tame one.');
    this.hide();
  }

  #toggleCart(): void {
    if (!netGame) return;
    netGame.toggleMount();
    this.hide();
  }

  /** Each button names what a press does, and is lit by what the server last said. */
  #paint(): void {
    const { walking, overweight, driving, mountNpcId } = this.#character;
    const isLocked = overweight && !driving;
    if (isLocked) this.#paintButton('.walk', '🚶', 'Overweight', walking);
    else this.#paintButton('.walk', walking ? '🏃' : '🚶', walking ? 'Run' : 'Walk', walking);
    this.find('.walk').classList.toggle('locked', isLocked);
    this.#paintButton('.mount', mountNpcId ? '🏇' : '🐎', mountNpcId ? 'Dismount' : 'Mount', mountNpcId !== 0);
    this.#paintButton('.drive', '🛺', driving ? 'Get Off' : 'Ride', driving);
  }

  #paintButton(selector: string, glyph: string, caption: string, isActive: boolean): void {
    showSign(this.find(`${selector} .glyph`), glyph);
    this.write(`${selector} .caption`, caption);
    this.find(selector).classList.toggle('active', Boolean(isActive));
  }
}

declare global {
  interface UI {
    RadialBarDialog: typeof RadialBarDialog;
    radialBarDialog: (hotIcons: HotIcons) => RadialBarDialog;
  }
}
ui.RadialBarDialog = RadialBarDialog;
ui.radialBarDialog = (hotIcons) => new RadialBarDialog(hotIcons);
