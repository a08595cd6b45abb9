/*
 * Turns the state of the race into the banner's short texts. phaseText() chooses a title and a
 * detail line by phase, and leaves a runner in the round to runnerText(), which looks at the
 * runner's own state before the light. Nothing is kept between calls: the functions read RedLight
 * afresh, so a text is only as current as the last call.
 */
import type { RaceResult } from '#src/gamedata/fair/RedLight';
import { LIGHT, RACE_PHASE, RUNNER } from '#src/net/packets/game/fair/redLight';

type Lines = [title: string, detail: string];

export function phaseText(): Lines {
  const { phase, total, minPlayers, aliveCount, qualifiedCount, winnerCap } = RedLight;
  const isRunner = RedLight.isRunner();
  switch (phase) {
    case RACE_PHASE.REGISTER: {
      if (isRunner) return ['LINING UP', 'You are on the line. Wait for the countdown...'];
      const offer = RedLight.canJoin() ? 'CLICK HERE TO JOIN' : 'the field is full';
      return ['LINING UP', `${total}/${minPlayers} runners  ·  ${offer}`];
    }
    case RACE_PHASE.COUNTDOWN:
      if (isRunner) return ['GET SET', 'Green light: run. Red light: STOP, or you are out.'];
      return ['GET SET', `${total} runners are on the line.`];
    case RACE_PHASE.ROUND:
      if (isRunner) return runnerText();
      return ['RACING', `${aliveCount} still running  ·  ${qualifiedCount}/${winnerCap} places taken`];
    case RACE_PHASE.ENDED:
      if (qualifiedCount > 0) return ['ROUND OVER', `${qualifiedCount} runner(s) reached Mayor Rodido.`];
      return ['ROUND OVER', 'Rodido caught the whole field.'];
    // A phase without a text blanks both lines, so nothing of the phase before stays visible.
    default:
      return ['', ''];
  }
}

function runnerText(): Lines {
  const { yourState, yourPlace, yourOutReason, light, finalRush } = RedLight;
  const isTouch = ui.isTouchInput();
  // Finished and out are tested before the light, or a runner whose race is over would still be
  // told to run or stop.
  if (yourState === RUNNER.QUALIFIED) return ['FINISHED', `You made it -- position #${yourPlace}. Enjoy the view.`];
  if (yourState === RUNNER.OUT) return ['OUT', RedLight.outText(yourOutReason)];
  if (light === LIGHT.RED) {
    // While the grace lasts there is still time to let go, so the text urges; after it any input
    // is warned against.
    if (RedLight.graceMsLeft() > 0) return ['RED LIGHT', 'STOP NOW -- you still have a moment'];
    return ['RED LIGHT', isTouch ? 'DO NOT MOVE. DO NOT CLICK.' : 'DO NOT MOVE. HANDS OFF W A S D.'];
  }
  // The final rush outranks the advice on controls, whichever way the player steers.
  if (finalRush) return ['GREEN LIGHT', 'Short greens now -- go, but be ready to stop'];
  if (isTouch) return ['GREEN LIGHT', 'Run! Short clicks so you can stop in time.'];
  return ['GREEN LIGHT', 'Run! Hold W -- let go the instant it turns red.'];
}

export function stopHint(): string {
  // No light at all is treated like green here.
  if (RedLight.light !== LIGHT.RED) return 'halts you where you stand';
  return ui.isTouchInput() ? 'clicking the ground is an elimination' : 'or just let go of the keys';
}

/**
 * With bestPercent 87.6, points 12 and ruze 0 the detail reads '88% of the track  ·  12 RP'.
 */
export function resultText({ state, placement, bestPercent, points, ruze }: RaceResult): Lines {
  const parts = [`${Math.round(bestPercent)}% of the track`];
  if (points > 0) parts.push(`${points} RP`);
  if (ruze > 0) parts.push(`${ruze.toLocaleString()} ruze`);
  // A single part means that neither points nor ruze were paid, so the line tells what would have
  // earned some.
  if (parts.length === 1) parts.push(`no reward -- ${RedLight.minProgress}% of the track is needed`);
  // Whoever neither qualified nor was put out was still running when the race closed.
  const unplaced = state === RUNNER.OUT ? 'ELIMINATED' : 'TIME';
  return [state === RUNNER.QUALIFIED ? `FINISHED #${placement}` : unplaced, parts.join('  ·  ')];
}
