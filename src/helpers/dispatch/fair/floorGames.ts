/** The two games on the fairground's floor: Boss Tug-of-War, and Red Light, Green Light. */
import { SND } from '#src/audio/SND';
import { LIGHT, RACE_PHASE } from '#src/net/packets/game/fair/redLight';
import { TUG_NEWS } from '#src/net/packets/game/fair/tugOfWar';
import { stopEventCombat } from '../combat/stopEventCombat';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

const TUG = '[Tug-of-War]';
const RACE = '[Red Light]';

/** Sessions whose runner has been shown the rules since joining. */
const rlglGuideShown = new WeakSet<Session>();

export function onTugState(state: ZoneEvents['tow_state'], { player }: Session): void {
  // Remembered before the update, as the notice belongs to the change from inactive to active.
  const wasActive = TugOfWar.active;
  TugOfWar.updateState(state);
  // Placed ahead of the early return so that it applies to each state: a participant may not go on
  // attacking while the fight is not live.
  if (TugOfWar.isParticipant() && !TugOfWar.combatLive()) stopEventCombat(player);
  if (!state.active || wasActive) return;
  GCM.notice(
    `${TUG} Registration is open! Take the event portal in Divid Uzodu -- two teams, one boss, push it into the enemy goal.`,
  );
  // Reached only with the state that opens the game, and then only for a player already on the
  // arena who has not seen this guide.
  if (TugOfWar.onArena() && !ui.tutorialSeen('tugofwar')) ui.tutorialDialog('tugofwar');
}

export function onTugModifier(news: ZoneEvents['tow_modifier']): void {
  TugOfWar.setModifier(news);
  // False for other news and undefined for an unknown number; in both cases no notice follows.
  const modifier = news.kind === TUG_NEWS.MODIFIER && TugOfWar.MODIFIERS[news.modifier];
  if (modifier) GCM.notice(`${TUG} ${modifier.name.toUpperCase()} -- ${modifier.blurb}`);
}

export function onTugDenied({ reason }: ZoneEvents['tow_denied']): void {
  GCM.system(`${TUG} ${TugOfWar.denyText(reason)}`);
}

export function onRaceState(state: ZoneEvents['rlgl_state'], session: Session): void {
  // Copied out first, because `updateState` changes the same object.
  const { active: wasActive, phase: previous } = RedLight;
  RedLight.updateState(state);
  // Covers runners who are still waiting as well as those already out.
  if (RedLight.isRunner() && !RedLight.isRacing()) stopEventCombat(session.player);
  if (state.active && !wasActive) {
    GCM.notice(`${RACE} Mayor Rodido is calling runners! Green Light: run. Red Light: STOP MOVING or you are out.`);
  }

  const isWaiting = state.phase === RACE_PHASE.REGISTER || state.phase === RACE_PHASE.COUNTDOWN;
  // The order of the branches matters. Whoever is no runner is forgotten, so joining again shows
  // the rules again; the start of a round closes them; and only a waiting runner on the arena gets
  // them opened, once.
  if (!RedLight.isRunner()) rlglGuideShown.delete(session);
  else if (state.phase === RACE_PHASE.ROUND && previous !== RACE_PHASE.ROUND) ui.closeTutorial('redlight');
  else if (isWaiting && RedLight.onArena() && !rlglGuideShown.has(session)) {
    // States keep coming during the wait, and without this mark each would open the dialog again.
    rlglGuideShown.add(session);
    ui.tutorialDialog('redlight');
  }
}

export function onLight(flip: ZoneEvents['rlgl_light']): void {
  RedLight.setLight(flip);
  // The light is kept for onlookers too, but only those still racing are called to.
  if (!RedLight.isRacing()) return;
  if (flip.light === LIGHT.RED) call(SND.CLICK_FORBIDDEN, 'RED LIGHT -- STOP!');
  else if (flip.light === LIGHT.GREEN) call(SND.BUTTON_CLICK, 'Green light -- go!');
}

/** The others are left to the ticker: a whole field caught at once would bury the chat. */
export function onOut({ objectIdx, reason }: ZoneEvents['rlgl_out'], { player }: Session): void {
  // Recorded for any runner before the check below, so the model knows of the others as well.
  RedLight.addOut(objectIdx, reason);
  if (objectIdx !== player.serverObjectIdx) return;
  call(SND.CLICK_FORBIDDEN, `OUT -- ${RedLight.outText(reason)}`);
  stopEventCombat(player);
}

export function onRaceDenied({ reason }: ZoneEvents['rlgl_denied']): void {
  GCM.system(`${RACE} ${RedLight.denyText(reason)}`);
}

function call(sound: number, words: string): void {
  SoundEvents.ui(sound);
  GCM.notice(`${RACE} ${words}`);
}
