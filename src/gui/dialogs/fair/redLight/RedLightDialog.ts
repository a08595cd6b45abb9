/*
 * Shows the red light, green light race as a banner that is painted from the shared RedLight
 * state. Each tick also follows what changes with time alone: the grace after a flip, the runner's
 * progress and the way Rodido faces. Runners who drop out and the player's own result arrive as
 * events and become flashes or ticker lines. Towards the server the banner only asks to join,
 * reports a stop or requests the state again. The light last drawn is remembered, so that a flip
 * is animated once however often the banner is painted.
 */
import './redlight.css';
import { SND } from '#src/audio/SND';
import { percentAlong } from '#src/gamedata/fair/percentAlong';
import { stopEventCombat } from '#src/helpers/dispatch/combat/stopEventCombat';
import { LIGHT, RACE_PHASE, RUNNER } from '#src/net/packets/game/fair/redLight';
import { ActorObject } from '#src/objects/ActorObject';
import { CharObject } from '#src/objects/CharObject';
import { createElement } from '#src/platform/dom';
import { replayAnimation } from '#src/platform/replayAnimation';
import { FloorBanner, RESULT_HOLD_MS } from '../FloorBanner';
import { phaseText, resultText, stopHint } from './raceTexts';

ui.loadTemplateFile('redlight');

/** Short, for the time to react is half a second. */
const TICK_MS = 60;
const OUT_HOLD_MS = 2600;
/**
 * Least time between two requests for the state while an ended race stays on screen.
 */
const ENDED_RECHECK_MS = 3000;
/** Radians. */
const LEAST_TURN = 0.01;

/** The race's banner. A runner has one thing to decide, so the light and STOP take most of it. */
export class RedLightDialog extends FloorBanner {
  /**
   * Hangs under the UI's root element and not in the banner, so it has to be removed separately
   * when the banner ends.
   */
  readonly #wash = createElement('div', 'rl-wash');
  /**
   * The light the word was last animated for. Starting from NONE lets a banner that opens in the
   * middle of a round play the flip once.
   */
  #paintedLight: number = LIGHT.NONE;
  /**
   * Zero lets the next check ask at once, for any clock time is past it.
   */
  #endedRecheckAt = 0;

  constructor() {
    super('redlight', RedLight, {
      prefix: 'rl',
      countdown: RACE_PHASE.COUNTDOWN,
      fight: RACE_PHASE.ROUND,
      tickMs: TICK_MS,
      countLine: 'Green light: run. Red light: STOP.',
      goLine: 'Green light -- run!',
      ticker: { most: 4, lifeMs: 3200, fading: 'rl-ticker-fade', newest: 'prepend' },
      join: () => netGame?.rlglJoin(),
    });
    ui._element.prepend(this.#wash);
    this.atEnd(() => this.#wash.remove());
    // The click is kept from bubbling, so that whatever listens further up does not take STOP for
    // a click of its own.
    this.find('.rl-stop').addEventListener('click', (event) => {
      event.stopPropagation();
      stopHere();
    });
    this.listen(RedLight, 'out', (objectIdx, reason) => this._onSomeoneOut(objectIdx, reason));
    this.listen(RedLight, 'result', (result) => {
      // Only a runner who qualified gets the winning look; being out and running out of time both
      // count as lost.
      this.flash(...resultText(result), RESULT_HOLD_MS, result.state === RUNNER.QUALIFIED ? 'win' : 'lose');
    });
    this.start();
  }

  /**
   * The light is painted apart from paint(), because _tick() must be able to change it without a
   * whole rebuild.
   */
  protected override _rebuild(): void {
    this.#paintLight();
    super._rebuild();
  }

  /**
   * Covers what follows from the state alone. The grace bar and the progress move between two
   * states and are left to _tick().
   */
  protected override paint(): void {
    const { aliveCount, outCount, qualifiedCount, winnerCap, light } = RedLight;
    const [title, detail] = phaseText();
    this.write('.rl-phase', title);
    this.write('.rl-detail', detail);
    this.write('.rl-count-alive', `${aliveCount} running`);
    this.write('.rl-count-out', `${outCount} out`);
    this.write('.rl-count-done', `${qualifiedCount}/${winnerCap} home`);
    // This flag also steers _tick(), which measures the progress only while the track is visible.
    this.find('.rl-track').hidden = !RedLight.isRunner() || RedLight.phase === RACE_PHASE.REGISTER;
    const stop = this.find('.rl-stop');
    stop.hidden = !RedLight.isRacing();
    stop.classList.toggle('rl-stop-urgent', light === LIGHT.RED);
    this.write('.rl-stop-hint', stopHint());
  }

  protected override canBeUrgent(): boolean {
    return RedLight.phase === RACE_PHASE.REGISTER || RedLight.phase === RACE_PHASE.ROUND;
  }

  protected override _tick(): void {
    this.#recheckEnded();
    super._tick();
    // The player may have been sent away under a red light, and would hear of no other.
    if (shownLight() !== this.#paintedLight) this.#paintLight();
    // Share of the reaction time that is left. With 500 ms to react and 125 ms left it is 0.25, so
    // the bar is 25% wide. The test for a positive reactionMs avoids a division by zero, and
    // Math.min keeps the bar from growing past its full width.
    const grace = RedLight.reactionMs > 0 ? Math.min(1, RedLight.graceMsLeft() / RedLight.reactionMs) : 0;
    this.find('.rl-grace').hidden = grace === 0;
    this.find('.rl-grace-fill').style.width = `${100 * grace}%`;
    if (!this.find('.rl-track').hidden) this.#paintProgress();
    turnRodido();
  }

  _onSomeoneOut(objectIdx: number, reason: number): void {
    // Without a character the right side is undefined, which equals no index, so the news is then
    // shown as another runner's.
    if (objectIdx === MC?.serverObjectIdx) {
      this.flash('OUT', RedLight.outText(reason), OUT_HOLD_MS, 'lose');
      return;
    }
    const runner = GZM.findByServerObjectIdx(objectIdx);
    // Falls back to 'A runner' when the object is not found here, is no character or has an empty
    // name.
    const name = (runner instanceof CharObject && runner.name) || 'A runner';
    this._addTicker('rl-ticker-line', `${name} ${RedLight.outShort(reason)}`);
  }

  /**
   * The classes are set on each call, the word and its animation only when the light has changed.
   */
  #paintLight(): void {
    const light = shownLight();
    const word = this.find('.rl-light-word');
    this.banner.classList.toggle('rl-red', light === LIGHT.RED);
    this.banner.classList.toggle('rl-green', light === LIGHT.GREEN);
    this.banner.classList.toggle('rl-idle', light === LIGHT.NONE);
    this.#wash.classList.toggle('rl-wash-red', light === LIGHT.RED);
    this.find('.rl-light').hidden = light === LIGHT.NONE;
    // Without this return each rebuild would start the flip animation again.
    if (light === this.#paintedLight) return;
    this.#paintedLight = light;
    // NONE also takes the GREEN LIGHT branch, but .rl-light has been hidden by then.
    word.textContent = light === LIGHT.RED ? 'RED LIGHT' : 'GREEN LIGHT';
    replayAnimation(word, 'rl-flip');
  }

  /** The server's figure, which is the one that pays, comes only now and then. */
  #paintProgress(): void {
    const { startLine, finishLine, yourPercent } = RedLight;
    // Measuring on this side needs a character, both lines and a runner on the arena who is not
    // out.
    const own = MC && startLine && finishLine && RedLight.onArena() && RedLight.yourState !== RUNNER.OUT;
    // The measured position fills the time between the server's figures. If it cannot be had, or
    // percentAlong gives null, yourPercent steps in. With ?? a measured 0 at the start line still
    // counts; || would throw it away.
    const percent = (own ? percentAlong(startLine, finishLine, MC!.position) : null) ?? yourPercent;
    this.find('.rl-track-fill').style.width = this.find('.rl-track-marker').style.left = `${percent.toFixed(1)}%`;
    this.write('.rl-track-end', `${Math.round(percent)}% to Rodido`);
  }

  /** The closing state is sent once; who missed it would keep the banner for good. */
  #recheckEnded(): void {
    // Starting over here means that the next race to end gets its first request without a wait.
    if (RedLight.phase !== RACE_PHASE.ENDED || RedLight.secondsLeft() > 0) this.#endedRecheckAt = 0;
    else if (Date.now() >= this.#endedRecheckAt) {
      // Moved on before asking, or the server would be asked on every tick, 60 ms apart.
      this.#endedRecheckAt = Date.now() + ENDED_RECHECK_MS;
      netGame?.rlglRequestState();
    }
  }
}

/** Only the fairground hears the flips: elsewhere the light would stand frozen. */
function shownLight(): number {
  // Either is enough: taking part in the race, or standing on the arena as a spectator.
  const isAtTrack = RedLight.isRacing() || RedLight.onArena();
  return RedLight.active && RedLight.phase === RACE_PHASE.ROUND && isAtTrack ? RedLight.light : LIGHT.NONE;
}

/** A report of where the player stands is no order to move, and so is safe under red. */
function stopHere(): void {
  // With no character there is nothing to halt, and the button stays silent as well.
  if (!MC) return;
  stopEventCombat(MC);
  ui.playSound(SND.BUTTON_CLICK);
  netGame?.stopChar(MC.position.x, MC.position.y);
}

/** He looks down the track, and under red back at the field. */
function turnRodido(): void {
  const { startLine, finishLine, rodidoObjectIdx, light } = RedLight;
  const rodido = rodidoObjectIdx ? GZM.findByServerObjectIdx(rodidoObjectIdx) : null;
  // Gives up when a line is missing or the index leads to no actor, or to one that is not Rodido.
  if (!startLine || !finishLine || !(rodido instanceof ActorObject) || !RedLight.isRodido(rodido)) return;
  // The angle from start to finish, plus a quarter turn to fit how directions are counted for
  // actors. For a track along +x atan2 gives 0, so he looks away at π/2 and back at 3π/2.
  const away = Math.atan2(finishLine.y - startLine.y, finishLine.x - startLine.x) + Math.PI / 2;
  const facing = light === LIGHT.RED ? away + Math.PI : away;
  // Called on every tick, so an actor who already holds this direction is left alone; the small
  // margin absorbs rounding.
  if (Math.abs(rodido.direction - facing) > LEAST_TURN) rodido.setDirection(facing);
}

declare global {
  interface UI {
    RedLightDialog: typeof RedLightDialog;
    redLightDialog: () => RedLightDialog;
  }
}
ui.RedLightDialog = RedLightDialog;
ui.redLightDialog = () => new RedLightDialog();
