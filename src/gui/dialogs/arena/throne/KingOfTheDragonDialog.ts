/*
 * Builds the match HUD and joins the KingOfTheDragon model to its parts. Model events come in
 * through the listeners: state goes to #rebuild(), moments to the herald, the countdown and the
 * result to the ceremonies, and herald and ceremonies speak through one shared Callouts. A tick
 * every 100 ms moves what depends on the clock, such as the respawn count and the bell.
 * match_started has to come before countdown_started, since it cancels a running opening and
 * clears the herald's record.
 */
import '../../events/biglayer.css';
import '../../events/eventbanner.css';
import './kingofthedragon.css';
import './kotdscreen.css';
import { SND } from '#src/audio/SND';
import { callText, DOT, EVENT_NAME } from '#src/gamedata/arena/throneTexts';
import { Dialog } from '#src/gui/widgets/Dialog';
import { Widget } from '#src/gui/widgets/Widget';
import { askInZone } from '#src/helpers/dispatch/questions';
import type { ZoneEvents } from '#src/helpers/dispatch/types';
import { FX, PHASE, STATE } from '#src/net/packets/game/arena/kingOfTheDragon';
import { replayAnimation } from '#src/platform/replayAnimation';
import { placeBanner, TALL_BANDS } from '../../events/placeBanner';
import { Briefing } from './Briefing';
import { Callouts } from './Callouts';
import { Ceremonies } from './Ceremonies';
import { Herald } from './Herald';
import { KotdReadyDialog } from './KotdReadyDialog';
import { kotdQueueLine, wholeSeconds } from './kotdLines';
import { Scoreboard } from './Scoreboard';

ui.loadTemplateFile('kingofthedragon');

const TICK_MS = 100;
const CALL_MS = 7000;
const OPEN_MARK = 'kotd-banner-open';

/** All of Vado za rad Izudur that the HUD shows, for fighters and spectators alike. It hands the model's news to its parts. */
export class KingOfTheDragonDialog extends Dialog {
  _readyDialog: KotdReadyDialog | null = null;
  /** What belongs to the whole screen lies beside the windows. */
  readonly #screen = new Widget(ui._element.appendChild(this.find('.kotd-screen')));
  /**
   * Fields are built in order: #banner comes before the board and the briefing that take it,
   * #callouts before the two that speak through it.
   */
  readonly #banner = this.find('.kotd-banner');
  readonly #board = new Scoreboard(this.#banner);
  readonly #briefing = new Briefing(this.#screen.find('.kotd-brief'), this.#banner);
  readonly #callouts = new Callouts(this.#screen);
  readonly #herald = new Herald(this.#callouts);
  readonly #ceremonies = new Ceremonies(this.#callouts);
  readonly #callTimer = this.timers();
  #leaveQuestion: Dialog | null = null;

  constructor() {
    super('kingofthedragon');
    for (const name of ['state_changed', 'queue_changed', 'watch_changed'] as const) {
      this.listen(KingOfTheDragon, name, () => this.#rebuild());
    }
    this.listen(KingOfTheDragon, 'ready_opened', () => this.#openReadyCheck());
    this.listen(KingOfTheDragon, 'match_started', () => this.#onMatchStarted());
    this.listen(KingOfTheDragon, 'match_ended', () => this.#ceremonies.onMatchEnded());
    this.listen(KingOfTheDragon, 'countdown_started', () => {
      // Uses the herald's own record, so the opening is tried once until #onMatchStarted() clears
      // it.
      if (this.#herald.isFirst('opening')) this.#ceremonies.open();
    });
    this.listen(KingOfTheDragon, 'fx', (moment) => this.#onMoment(moment));
    this.listen(KingOfTheDragon, 'result', (result) => this.#ceremonies.close(result));
    this.listen(KingOfTheDragon, 'call', (call) => this.#onCall(call));
    this.onViewportChange(() => this.reposition());
    ui.button(this, '.cancel')!.on('clicked', () => netGame?.kotdCancel());
    ui.button(this, '.leave')!.on('clicked', () => this.#askToLeave());
    this.#screen.find('.kotd-call').addEventListener('click', () => this.#hideCall());
    this.every(TICK_MS, () => this.#tick());
    this.atEnd(() => {
      // Hides the words while the screen is still there, and stops the cards; the callouts' other
      // timers go with dispose().
      this.#ceremonies.cancel();
      this.#callouts.dispose();
      this._readyDialog?.close();
      // appendChild moved this element out of the dialog, so it has to be removed by hand.
      this.#screen._element.remove();
      ui._element.classList.remove(OPEN_MARK);
    });
    // The model may already hold a match or a ready check whose events came before this dialog was
    // listening.
    this.#rebuild();
    if (KingOfTheDragon.ready) this.#openReadyCheck();
  }

  reposition(): void {
    // With neither the banner nor the queue line visible there is nothing to place.
    if (this.#banner.hidden && this.find('.kotd-queue').hidden) return;
    placeBanner(this, TALL_BANDS);
    this.#briefing.place();
  }

  #rebuild(): void {
    const { match, queue } = KingOfTheDragon;
    this.find('.kotd-queue').hidden = KingOfTheDragon.inMatch() || queue.yourState !== STATE.QUEUED;
    this.write('.kotd-queue .words', `${EVENT_NAME}${DOT}${kotdQueueLine()}`);
    this.#banner.hidden = !match;
    ui._element.classList.toggle(OPEN_MARK, match !== null && ui.isMobileLayout());
    this.#callouts.setSuddenDeath(match?.phase === PHASE.SUDDEN_DEATH);
    // Its answer must not reach a later match.
    if (!KingOfTheDragon.isLive()) this.#leaveQuestion?.closeIfOpen();
    if (match) {
      this.#board.paint(match);
      this.#herald.checkTension();
      // Fills in the clock's values at once instead of up to 100 ms later; without a match #tick()
      // returns early, so the branch below hides what it would have.
      this.#tick();
    } else this.#screen.find('.kotd-respawn').hidden = this.#screen.find('.kotd-brief').hidden = true;
    // Comes last, as reposition() reads the hidden flags set above.
    this.reposition();
  }

  #tick(): void {
    const model = KingOfTheDragon;
    if (!model.match) return;
    this.#briefing.update(this.#ceremonies.isOpening);
    this.#board.tick(model.match);
    const seconds = wholeSeconds(model.respawnLeftMs());
    // Compares with false, so where me() gives nothing the respawn count stays hidden.
    this.#screen.find('.kotd-respawn').hidden = !model.isLive() || model.me()?.alive !== false;
    this.#screen.write('.kotd-respawn .count', seconds ? `Respawning in ${seconds}` : 'Respawning...');
    this.#herald.ringBell();
  }

  #onMatchStarted(): void {
    this.#ceremonies.cancel();
    // The same names and distances may recur in the next match, and would be taken as already
    // said.
    this.#herald._calls.clear();
    this.#briefing.isDismissed = false;
    this.#hideCall();
  }

  #onMoment(moment: ZoneEvents['kotd_fx']): void {
    if (moment.kind === FX.BATTLE_START) this.#briefing.dismiss();
    // The card has a count of its own.
    if (moment.kind !== FX.COUNTDOWN || !this.#briefing.isShown) this.#herald.tell(moment);
  }

  #openReadyCheck(): void {
    // One dialog at a time: a second ready_opened keeps the open one, and closing it makes room
    // for the next.
    this._readyDialog ??= new KotdReadyDialog(() => {
      this._readyDialog = null;
    });
  }

  #askToLeave(): void {
    // A second click replaces the question instead of stacking another.
    this.#leaveQuestion?.closeIfOpen();
    this.#leaveQuestion = askInZone('Leave the match? You cannot rejoin it.', ['Leave', 'Stay']).on('leave', () =>
      netGame?.kotdLeave(),
    );
  }

  #onCall(call: ZoneEvents['kotd_call']): void {
    if (call.name === MC?.name) return;
    const { headline, detail, chat } = callText(call);
    GCM.system(chat);
    // During a live match the call stays in the chat and does not cover the fight.
    if (KingOfTheDragon.isLive()) return;
    const popUp = this.#screen.find('.kotd-call');
    this.#screen.write('.kotd-call .words', headline);
    this.#screen.write('.kotd-call .hint', detail);
    popUp.hidden = false;
    replayAnimation(popUp, 'arriving');
    ui.playSound(SND.QUEST_START);
    this.#callTimer.only(CALL_MS, () => this.#hideCall());
  }

  #hideCall(): void {
    this.#screen.find('.kotd-call').hidden = true;
  }
}

declare global {
  interface UI {
    KingOfTheDragonDialog: typeof KingOfTheDragonDialog;
    kingOfTheDragonDialog: () => KingOfTheDragonDialog;
  }
}
ui.KingOfTheDragonDialog = KingOfTheDragonDialog;
ui.kingOfTheDragonDialog = () => new KingOfTheDragonDialog();
