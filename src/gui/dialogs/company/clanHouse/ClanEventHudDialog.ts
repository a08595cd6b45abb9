/*
 * Keeps a banner about the clan's run of waves up to date while the player is inside the clan
 * house. It repaints on each 'event' and on a timer, and takes its lines from stripLines, whose
 * null hides the banner. Since paints come several times a second, the banner is placed anew only
 * when its width may have changed.
 */
import '../../events/eventbanner.css';
import './claneventhud.css';
import { Dialog } from '#src/gui/widgets/Dialog';
import { LOW_BANDS, placeBanner } from '../../events/placeBanner';
import { CE_TICK_MS, stripLines } from './runTexts';

ui.loadTemplateFile('claneventhud');

/**
 * These are the values a strip's mark can take, used as classes on the banner. A new mark must be
 * added here too, or its class is never set.
 */
const MARKS = ['fighting', 'waiting', 'ended'];

/** The strip that shows the run of waves to those in the clan's house. It is always there; only its banner hides. */
export class ClanEventHudDialog extends Dialog {
  readonly #house = MC!.clanHouse;
  readonly #banner = this.find('.event-banner');
  readonly #phase = ui.label(this, '.name')!;
  readonly #info = ui.label(this, '.detail')!;
  readonly #clock = ui.label(this, '.clock')!;
  readonly #bar = ui.progressbar(this, '.progressbar')!;

  constructor() {
    super('claneventhud');
    this.listen(this.#house, 'event', () => this.#paint());
    this.onViewportChange(() => this.reposition());
    this.every(CE_TICK_MS, () => this.#paint());
    this.reposition();
    this.#paint();
  }

  reposition(): void {
    placeBanner(this, LOW_BANDS);
  }

  #paint(): void {
    const strip = this.#house.isInside() ? stripLines(this.#house.clanEvent, Date.now()) : null;
    // Compared before anything is written: after the lines below, the banner would be showing and
    // the label would already hold the new text. A tick that moves only the clock leaves the
    // banner where it is.
    const changesWidth = this.#banner.hidden || strip?.info !== this.#info.text();
    this.#banner.toggleAttribute('hidden', !strip);
    if (!strip) return;
    // Goes through all the marks so that the one from the previous phase is taken off.
    for (const mark of MARKS) this.#banner.classList.toggle(mark, mark === strip.mark);
    this.#phase.text(strip.phase);
    this.#info.text(strip.info);
    this.#clock.text(strip.clock);
    this.#bar.value(strip.progress);
    if (changesWidth) this.reposition();
  }
}

declare global {
  interface UI {
    ClanEventHudDialog: typeof ClanEventHudDialog;
    clanEventHudDialog: () => ClanEventHudDialog;
  }
}
ui.ClanEventHudDialog = ClanEventHudDialog;
ui.clanEventHudDialog = () => new ClanEventHudDialog();
