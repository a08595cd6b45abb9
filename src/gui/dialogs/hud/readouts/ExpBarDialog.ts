import './expbar.css';
import { Dialog } from '#src/gui/widgets/Dialog';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { DeviceReadouts } from './DeviceReadouts';
import { fill, percentText } from './figures';

ui.loadTemplateFile('expbar');

/** The band along the bottom edge: the way through the level, or past the last one through the Legend level. */
export class ExpBarDialog extends Dialog {
  readonly #percent = ui.label(this, '.xs-percent')!;
  readonly #absolute = ui.label(this, '.xs-absolute')!;
  readonly #level = ui.label(this, '.xs-level')!;
  readonly #bars = [ui.progressbar(this, '.xs-bar')!, ui.progressbar(this, '.xs-levelbar')!];

  constructor(character: MyCharacter) {
    super('expbar');
    this.listen(character, 'changed', () => this.#repaint(character));
    this.#repaint(character);
    new DeviceReadouts(this);
    this.onViewportChange(() => this.#dockSwitch());
    this.#dockSwitch();
  }

  override close(): void {
    DualClient.undock();
    super.close();
  }

  /** On a HUD that is painted small the band is too low for a finger: there the way to the other screen is a chip. */
  #dockSwitch(): void {
    DualClient.dock(ui._element.querySelector('.ui-scaled .currency-bar .chip') ?? this.find('.xs-caption'));
  }

  #repaint({ level, xp = 0, stats, legend }: MyCharacter): void {
    const [have, need] = legend ? [legend.into, legend.need] : [xp, stats.getNeedRawExp()];
    for (const bar of this.#bars) fill(bar, have, need);
    this.#percent.text(percentText(have, need));
    this.#absolute.text(`${have.toLocaleString()} / ${need > 0 ? need.toLocaleString() : '?'}`);
    this.#level.text(legend ? `Legend Lv.${legend.level}` : `Base Lv.${level}`);
  }
}

declare global {
  interface UI {
    ExpBarDialog: typeof ExpBarDialog;
    expBarDialog: (character: MyCharacter) => ExpBarDialog;
  }
}
ui.ExpBarDialog = ExpBarDialog;
ui.expBarDialog = (character) => new ExpBarDialog(character);
