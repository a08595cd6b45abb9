/*
 * Ties the controls of the settings window to `Settings` in both directions. What the player does
 * goes through `choose`, which stores a value that differs and then runs the hook of its key. The
 * way back is the `changed` event, which runs the repaint functions that the binders returned, so
 * a reset shows up like a choice made here. The rows with a button are wired separately and act on
 * the client rather than on one setting.
 */
import '#src/helpers/staff/FreeCam';
import './options.css';
import { Dialog } from '#src/gui/widgets/Dialog';
import { clearSiteData, updateClient } from '#src/helpers/shell/maintenance';
import type { SettingKey } from '#src/helpers/shell/Settings';
import { HelpNotes } from './HelpNotes';

ui.loadTemplateFile('options');

const percent = (value: number) => `${Math.round(value * 100)}%`;

/** Their ranges are the settings' own. */
const SLIDERS: { [Key in SettingKey]?: { step: number; format(value: number): string } } = {
  viewDistance: { step: 25, format: (metres) => `${Math.round(metres)}m` },
  brightness: { step: 0.05, format: percent },
  musicVolume: { step: 0.05, format: percent },
  soundVolume: { step: 0.05, format: percent },
};

/** What follows the player's own choice here, and neither a reset nor a change made elsewhere. */
const HOOKS: { [Key in SettingKey]?: () => void } = {
  fullscreenOnPlay: applyFullscreen,
  textureQuality: offerReload,
};

/**
 * The player's preferences: a control for each `data-setting` of its markup, which always shows what `Settings` holds.
 * It emits `select-server`.
 */
export class OptionsDialog extends Dialog<{ 'select-server': [] }> {
  readonly #repaints: (() => void)[] = [];
  readonly #help: HelpNotes;

  constructor() {
    super('options');
    // An input is bound as a slider and a `checkbox` as a box. Whatever is left is taken for a
    // radio group, so another kind of control needs its case before that.
    for (const control of this.findAll('[data-setting]')) {
      const bind =
        control instanceof HTMLInputElement ? bindSlider : control.matches('.checkbox') ? bindBox : bindGroup;
      this.#repaints.push(bind(control, control.dataset.setting as SettingKey));
    }
    this.#bindActions();
    this.#help = new HelpNotes(this._element);
    this.listen(Settings, 'changed', () => this._refresh());
    this.listen(Settings, 'changed:hudScale', () => ui.refreshHudBoost());
    // The binders only return their repaints, so the controls show no stored value until this
    // first pass, which has to follow the loop.
    this._refresh();
    this._refreshAdminRow();
    this.center();
  }

  override show(): void {
    this.#help.close();
    this._refreshAdminRow();
    super.show();
  }

  _refresh(): void {
    for (const repaint of this.#repaints) repaint();
  }

  /** The rank may come after the window was built, and the layout may change. */
  _refreshAdminRow(): void {
    this.find('.free-camera').hidden = !FreeCam.canUseCamera();
  }

  #bindActions(): void {
    const on = (row: string, act: () => void) => ui.button(this.find(`.${row} > .button`)).on('clicked', act);
    on('select-server', () => this.emit('select-server'));
    on('hide-interface', () => {
      this.hide();
      FreeCam.enterHud();
    });
    // The window makes room first and comes back only if the camera didn't start.
    on('free-camera', () => {
      this.hide();
      if (!FreeCam.enterCamera()) this.show();
    });
    on('update', updateClient);
    on('reset', () => Settings.reset());
    on('wipe', clearSiteData);
    // The packaged app updates itself.
    if (AndroidShell.isNativeApp()) for (const part of ['.update + .note', '.update']) this.find(part).remove();
    // A guest gets the `second-screen` row in place of `wipe`: the two conditions are opposites.
    this.find('.wipe').hidden = DualClient.isGuest();
    this.find('.second-screen').hidden = !DualClient.isGuest();
  }
}

function choose(key: SettingKey, value: unknown): void {
  // An equal value ends here, without a write or a hook. Otherwise the write has to precede the
  // hook, because `applyFullscreen` reads the setting back.
  if (Settings.get(key) === value) return;
  Settings.set(key, value);
  HOOKS[key]?.();
}

/** Like the two below, it answers how the control is repainted. */
function bindBox(element: HTMLElement, key: SettingKey): () => void {
  const box = ui.checkbox(element);
  element.addEventListener('click', () => choose(key, box.checked()));
  return () => box.checked(Boolean(Settings.get(key)));
}

function bindSlider(element: HTMLElement, key: SettingKey): () => void {
  // Each slider in the markup needs its entry in `SLIDERS`: without one this throws and the window
  // isn't built.
  const { step, format } = SLIDERS[key]!;
  // Limits and step must be set before the first repaint. A range input snaps its value to them,
  // and with the default step of 1 a brightness of 0.55 would become 1.
  const input = Object.assign(element as HTMLInputElement, Settings.limits(key), { step });
  input.addEventListener('input', () => choose(key, input.valueAsNumber));
  return () => {
    input.valueAsNumber = Number(Settings.get(key));
    input.nextElementSibling!.textContent = format(Number(Settings.get(key)));
  };
}

function bindGroup(element: HTMLElement, key: SettingKey): () => void {
  // A button's position among the children stands for its value, so the element may hold nothing
  // but the choices.
  const values = [...element.children].map((button) => button.getAttribute('data-value'));
  const group = ui.radiogroup(element).on('itemclicked', (position) => choose(key, values[position]));
  // Attributes are text, so the setting is compared as text. A value that no button carries gives
  // -1, which is raised to 0, the first button.
  return () => group.index(Math.max(0, values.indexOf(String(Settings.get(key)))), true);
}

function applyFullscreen(): void {
  const on = Settings.get('fullscreenOnPlay');
  const page = DualClient.topWindow().document;
  // `exitFullscreen` rejects when nothing is in fullscreen, hence the check. A rejection that
  // comes all the same is dropped.
  if (on) ui.enterFullscreen();
  else if (page.fullscreenElement) page.exitFullscreen().catch(() => {});
  AndroidShell.setFullscreen(on);
}

function offerReload(): void {
  const question =
    'Texture quality is applied while textures load, so the ones already in memory keep their current detail.\n\n' +
    'Reload the client now to apply it?';
  // The setting is already stored when this is asked, so `Later` merely puts off the reload.
  ui.messageBox(question, ['Reload', 'Later']).on('reload', () => location.reload());
}

declare global {
  interface UI {
    OptionsDialog: typeof OptionsDialog;
    optionsDialog: () => OptionsDialog;
  }
}
ui.OptionsDialog = OptionsDialog;
ui.optionsDialog = () => new OptionsDialog();
