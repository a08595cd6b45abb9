import type { MyCharacter } from '../../objects/MyCharacter';
import { MissingTemplateError } from '../templates';
import type { Dialog } from '../widgets/Dialog';
import type { HudFields, HudName, HudWindows } from './types';
import { KINDS, WINDOW_TABLE } from './WINDOW_TABLE';

/** Builds and closes the HUD's windows, each behind a guard of its own: a broken one costs the player only itself. */
export class HeldWindows {
  /** Those that take room on the screen. */
  readonly dialogs: Dialog[] = [];
  readonly #names = Object.keys(WINDOW_TABLE) as HudName[];
  /** What the last try to build a window threw. */
  readonly #failed = new Map<HudName, unknown>();
  /** Their templates are on the way. */
  readonly #recovering = new Set<HudName>();
  readonly #fields: HudFields;
  readonly #character: MyCharacter;
  readonly #wire: (name: HudName) => void;
  #closed = false;

  /** Each window is put into `fields` under its name; `wire` lets the HUD listen to one. */
  constructor(fields: HudFields, character: MyCharacter, wire: (name: HudName) => void) {
    this.#fields = fields;
    this.#character = character;
    this.#wire = wire;
  }

  buildAll(): void {
    const built = this.#names.filter((name) => this.#build(name));
    for (const name of built) this.#register(name);
    for (const name of built) this.#wire(name);
  }

  /** The window, built now if that failed before; else the player is told why it isn't there. */
  open<Name extends HudName>(name: Name): HudWindows[Name] | null {
    if (!this.#fields[name] && !this.#closed) {
      const template = this.#missingTemplate(name);
      const rebuilt = (!template || ui.templateReady(template)) && this.#rebuild(name);
      if (!rebuilt) this.#recover(name);
    }
    return (this.#fields[name] ?? null) as HudWindows[Name] | null;
  }

  closeAll(): void {
    this.#closed = true;
    for (const name of this.#names) {
      try {
        if (this.#fields[name]?._element) this.#fields[name].close();
      } catch (error) {
        console.error(
          `GameUI: the "${name}" window threw while closing; the rest of the HUD is still being torn down.`,
          error,
        );
      }
      this.#fields[name] = null;
    }
    this.dialogs.length = 0;
  }

  #build(name: HudName): boolean {
    const before = ui._dialogs.length;
    try {
      Object.assign(this.#fields, { [name]: WINDOW_TABLE[name][2](this.#character) });
      this.#failed.delete(name);
      return true;
    } catch (error) {
      ui.discardDialogsAfter(before);
      this.#failed.set(name, error);
      this.#fields[name] = null;
      console.error(
        `GameUI: the "${name}" window failed to build and has been skipped; the rest of the HUD is unaffected.`,
        error,
      );
      return false;
    }
  }

  #register(name: HudName): void {
    const window = this.#fields[name]!;
    if (!(window instanceof ui.Dialog)) return;
    const { hiddenAtStart, backAction, takesRoom } = KINDS[WINDOW_TABLE[name][0]];
    if (hiddenAtStart) window.hide();
    if (takesRoom) this.dialogs.push(window);
    window.backAction = backAction;
    // Its rail is drawn over the map where the two touch.
    if (name === 'menu') ui.bringToTop(window);
  }

  #rebuild(name: HudName): boolean {
    if (!this.#build(name)) return false;
    this.#register(name);
    this.#wire(name);
    return true;
  }

  #recover(name: HudName): void {
    const label = WINDOW_TABLE[name][1];
    const template = this.#missingTemplate(name);
    if (!template) {
      ui.notifyPlayer(`${label} is unavailable -- reload the client to get it back.`, true);
      return;
    }
    ui.notifyPlayer(`${label} is still loading -- try again in a moment.`);
    if (this.#recovering.has(name)) return;
    this.#recovering.add(name);
    ui.ensureTemplate(template, (ready) => {
      this.#recovering.delete(name);
      if (!ready || this.#closed || this.#fields[name]) return;
      if (this.#rebuild(name)) ui.notifyPlayer(`${label} is ready now.`);
    });
  }

  #missingTemplate(name: HudName): string | undefined {
    const error = this.#failed.get(name);
    return error instanceof MissingTemplateError ? error.templateName : undefined;
  }
}
