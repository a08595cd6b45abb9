/*
 * Shows the talk with Vodu in one tab and the rewards in another. The conversation owns the story:
 * it announces "changed", and the dialog redraws from its current page, while clicks on the
 * answers go back to it. Closing works both ways: the end of the talk closes the window, and the
 * end of the window ends the talk. Importing the module also loads the template and registers the
 * dialog on ui.
 */
import '#src/gamedata/seasons/SeasonEvent';
import '../../events/storycard.css';
import './zombieoutbreak.css';
import { SND } from '#src/audio/SND';
import type { OutbreakConversation } from '#src/events/outbreak/OutbreakConversation';
import { OPT } from '#src/events/outbreak/outbreakPage';
import { Dialog } from '#src/gui/widgets/Dialog';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import { createText } from '#src/platform/dom';
import { isTextField } from '#src/platform/isTextField';
import { RewardsView } from './RewardsView';

ui.loadTemplateFile('zombieoutbreak');

/** Vodu's card: what he says, and what he trades. It lives exactly as long as the talk. */
export class ZombieOutbreakDialog extends Dialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  readonly #talk: OutbreakConversation;
  /**
   * Field initialisers run right after super() returns, so the template's elements can already be
   * found here.
   */
  readonly #rewards = new RewardsView(this, this.find('.zo-rewards'));

  constructor(talk: OutbreakConversation) {
    super('zombieoutbreak');
    this.#talk = talk;
    if (talk.npc.name) this.write('.story-subtitle', talk.npc.name);
    ui.button(this, '.zo-close')!.on('clicked', () => talk.end());
    for (const tab of this.findAll('.zo-tab')) {
      tab.addEventListener('click', () => this.#switchTo(tab));
    }
    this.listen(talk, 'changed', () => this.#drawStory());
    this.listen(talk, 'closed', () => {
      // After a back press or with the zone, the window went first.
      if (ui._dialogs.includes(this)) this.close();
    });
    this.listen(InputManager, 'keydown', (event) => this.#onKey(event));
    // Walking out of the NPC's range abandons the talk instead of ending it. What watchNpcRange
    // returns is run when the window ends.
    this.atEnd(ui.watchNpcRange(talk.npc, () => talk.abandon()));
    // However the window goes, the talk goes with it.
    this.atEnd(() => talk.end());
    closeWithZone(this);
    // The page may have been set before the listener was added, so it is drawn once without
    // waiting for a change.
    this.#drawStory();
  }

  #onKey(event: KeyboardEvent): void {
    const { target, keyCode } = event;
    // Escape typed into a text field belongs to that field.
    if (isTextField(target) || keyCode !== ui.KEY_CODES.ESCAPE) return;
    event.preventDefault();
    // A held key does nothing more, or a single long press would close the fitting room and then
    // the talk. The first press closes the room if it is open, the next ends the talk.
    if (!InputManager.isHeldPress(event) && !this.#rewards.closeFittingRoom()) this.#talk.end();
  }

  #switchTo(tab: HTMLElement): void {
    // A click on the open tab must not play the sound or open the rewards again.
    if (tab.classList.contains('on')) return;
    ui.playSound(SND.BUTTON_CLICK);
    this.find('.zo-tab.on').classList.remove('on');
    tab.classList.add('on');
    const isRewards = tab.dataset.tab === 'rewards';
    this.find('.zo-quest').hidden = isRewards;
    this.find('.zo-rewards').hidden = !isRewards;
    if (isRewards) this.#rewards.open();
    this.center();
  }

  #drawStory(): void {
    const { page } = this.#talk;
    // Without a page the last drawing stays as it is.
    if (!page) return;
    const { paragraphs, wait, progress, note, noteKind, buttons, busy } = page;
    this.find('.story-body').replaceChildren(...paragraphs.map((text) => createText('p', wait ? 'wait' : '', text)));
    this.find('.zo-progress').hidden = !progress;
    // Kills beyond the goal are capped: 12 of 10 shows as "10 / 10", and the bar stays within its
    // frame.
    if (progress) this.#drawProgress(Math.min(progress.kills, progress.need), progress.need);
    // The whole class name is replaced, so the kind of the previous note doesn't linger.
    Object.assign(this.find('.zo-quest .story-note'), { textContent: note, className: `story-note ${noteKind}` });
    this.find('.story-answers').replaceChildren(
      ...buttons.map(({ id, label, primary }) => {
        const button = createText('div', `button ${primary ? 'primary' : ''} ${busy ? 'disabled' : ''}`, label);
        // Leaving is handled here by ending the talk; the other answers are passed on by their id.
        ui.button(button).on('clicked', () => (id === OPT.LEAVE ? this.#talk.end() : this.#talk.pickOption(id)));
        return button;
      }),
    );
    this.center();
  }

  #drawProgress(kills: number, need: number): void {
    this.write('.zo-count', `${kills} / ${need}`);
    // A need of 0 gives a width of 0% instead of a division by zero. 12 of 30 gives 40%.
    this.find('.zo-fill').style.width = `${need && (100 * kills) / need}%`;
    this.find('.zo-progress').classList.toggle('done', kills >= need);
  }
}

declare global {
  interface UI {
    ZombieOutbreakDialog: typeof ZombieOutbreakDialog;
    zombieOutbreakDialog: (talk: OutbreakConversation) => ZombieOutbreakDialog;
  }
}
ui.ZombieOutbreakDialog = ZombieOutbreakDialog;
ui.zombieOutbreakDialog = (talk) => new ZombieOutbreakDialog(talk);
