/*
 * Shows how the clan's run of waves stands and lets those with the right start or stop it. The
 * window holds no copy of the run: it draws from the clan house's shared event object, on each
 * 'event' and on a short timer that keeps the clock moving. The wave field is the exception, as it
 * belongs to the player once the first status has filled it. The step buttons, Enter and the start
 * button all pass through one method that forces the field into the allowed range.
 */
import './clanevent.css';
import { SND } from '#src/audio/SND';
import { currentWave, EVENT_PHASE } from '#src/gamedata/company/clan/clanRules';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import { askYesNo } from '../../questions/askCount';
import { CE_TICK_MS, hallLines } from './runTexts';

ui.loadTemplateFile('clanevent');

/** The keeper's window for the Event Hall: how the run stands, and for the officers its start and stop. */
export class ClanEventDialog extends TransientDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  /**
   * The fields read the player's clan house while the window is being built, so a player character
   * must exist before it opens.
   */
  readonly #run = MC!.clanHouse.clanEvent;
  readonly #state = ui.label(this, '.state')!;
  readonly #detail = ui.label(this, '.detail')!;
  readonly #record = ui.label(this, '.record')!;
  readonly #hint = ui.label(this, '.hint')!;
  readonly #wave = ui.textbox(this, '.wave')!;
  /** The first status proposes a wave; later ones leave what the player typed. */
  #isFilled = false;

  constructor() {
    super('clanevent');
    this.#wave.text(1);
    // Cleared before the first paint, so a flag left over from an earlier opening can't fill the
    // field before the status requested below has come.
    this.#run.received = false;
    for (const element of this.findAll('.step')) {
      const step = ui.button(element);
      // The button's label is also its step, so Number() must be able to read it: '+5' moves the
      // wave by 5, '-5' by -5, and a label with words in it would give NaN.
      step.on('clicked', () => this.#chooseWave(Number(step.text())));
    }
    const start = () => netGame?.clanEventStart(this.#chooseWave());
    this.#wave.on('returnpressed', start);
    ui.button(this, '.start')!.on('clicked', start);
    ui.button(this, '.stop')!.on('clicked', () => {
      const text = 'Stop the Clan Event run? The monsters in the hall will vanish.';
      askYesNo(text, () => netGame?.clanEventStop());
    });

    this.listen(MC!.clanHouse, 'event', () => this.#paint());
    this.every(CE_TICK_MS, () => this.#paint());
    this.#paint();
    this.center();
    netGame?.clanEventStatus();
    this.stayNearServiceNpc();
  }

  /** Makes a wave of what the field holds, moved by a step, and writes that back. */
  #chooseWave(step = 0): number {
    // The range runs from 1 to the current wave, which follows from the clan's record.
    const allowed = (wave: number) => Math.max(1, Math.min(currentWave(this.#run.clanBest), wave));
    // Clamped both before and after the step. With a current wave of 8, a typed 50 and a step of
    // -1 give 8 and then 7; without the first clamp, 49 would end at 8 and the step would seem to
    // do nothing. Empty text, words and 0 count as 1.
    const wave = allowed(allowed(Number.parseInt(this.#wave.text(), 10) || 1) + step);
    this.#wave.text(wave);
    return wave;
  }

  #paint(): void {
    const { phase, received, clanBest, canControl } = this.#run;
    const isGoing = phase !== EVENT_PHASE.IDLE;
    const [state, detail] = hallLines(this.#run, Date.now());
    this.#state.text(state);
    this.#detail.text(detail);
    this.#record.text(
      clanBest > 0 ? `Clan record: wave ${clanBest} completed.` : 'Clan record: no wave completed yet.',
    );
    // The start controls and the stop button exclude each other, while '.controls' follows the
    // player's right alone.
    const shown = { '.controls': canControl, '.start-row': !isGoing, '.start': !isGoing, '.stop': isGoing };
    for (const [selector, isShown] of Object.entries(shown)) {
      this.find(selector).hidden = !isShown;
    }
    this.#hint.text(this.#advice(isGoing));
    // Until the first status the field keeps the 1 from the constructor, because the record isn't
    // known yet.
    if (received && !this.#isFilled) {
      this.#isFilled = true;
      this.#wave.text(currentWave(clanBest));
      // The controls may have come with it.
      ui.recenterDialog(this);
    }
  }

  #advice(isGoing: boolean): string {
    // The right is tested first, so a member without it reads the same line whether or not a run
    // is going.
    if (!this.#run.canControl)
      return 'Only the clan Master and Deputy Masters can start or stop a run. Anyone can fight.';
    if (isGoing) return 'Stopping ends the run; the monsters in the hall vanish.';
    return `Start at the current wave (${currentWave(this.#run.clanBest)}) or replay a wave already beaten. Only beating the current wave raises the clan record.`;
  }
}

declare global {
  interface UI {
    ClanEventDialog: typeof ClanEventDialog;
    clanEventDialog: () => ClanEventDialog;
  }
}
ui.ClanEventDialog = ClanEventDialog;
ui.clanEventDialog = () => closeWithZone(ui.openAnew(ClanEventDialog));
