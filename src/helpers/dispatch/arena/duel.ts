/*
 * Passes the server's duel packets on to `Duel` and tells the player about them in chat, by sound
 * and in a question box. State changes are found by comparing `Duel` before and after an update,
 * so a repeated state announces nothing. A challenge opens a box whose answer goes back over the
 * game connection, and the next invite packet closes that box if it is still open.
 */
import { SND } from '#src/audio/SND';
import type { DuelInvite, DuelResult } from '#src/gamedata/arena/Duel';
import type { Dialog } from '#src/gui/widgets/Dialog';
import { DUEL_END, DUEL_OUTCOME } from '#src/net/packets/game/arena/duel';
import { stopEventCombat } from '../combat/stopEventCombat';
import { askToAcceptInZone } from '../questions';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

/**
 * Kept outside the handlers because a later packet has to close it; null while no question is
 * open.
 */
let challengeBox: Dialog | null = null;

export function onState(state: ZoneEvents['duel_state'], { player }: Session): void {
  // Both must be read before the update overwrites them. Combat stops when fighting turns to not
  // fighting, and the notice appears when inactive turns to active.
  const [wasActive, wasFighting] = [Duel.isActive(), Duel.isFighting()];
  Duel.updateState(state);
  if (wasFighting && !Duel.isFighting()) stopEventCombat(player);
  if (wasActive || !Duel.isActive()) return;
  const [stake, pot] = amountsOf(state.stake);
  GCM.notice(`[Duel] ${state.opponentName} -- ${stake} ruridu each, winner takes ${pot}.`);
}

export function onInvite(invite: ZoneEvents['duel_invite'], session: Session): void {
  // A stake of 0 withdraws a challenge, so it passes this block and can still close an open box.
  if (invite.stake && Settings.get('blockDuelRequests')) {
    session.gn.duelDecline(invite.fromIdx);
    return;
  }
  // Read before the close, because the box's end callback sets `challengeBox` to null.
  const wasAsked = challengeBox !== null;
  challengeBox?.close();
  Duel.setInvite(invite);
  if (invite.stake) askToFight(invite, session);
  else if (wasAsked) GCM.system('The duel challenge was withdrawn.');
}

export function onResult(result: DuelResult): void {
  Duel.setResult(result);
  GCM.notice(`[Duel] ${resultText(result)}`);
  // An outcome that is neither won nor lost plays no sound.
  if (result.outcome === DUEL_OUTCOME.WON) SoundEvents.ui(SND.LEVEL_UP);
  if (result.outcome === DUEL_OUTCOME.LOST) SoundEvents.ui(SND.CLICK_FORBIDDEN);
}

export function onDenied({ reason, minStake, maxStake }: ZoneEvents['duel_denied']): void {
  Duel.setBounds(minStake, maxStake);
  GCM.system(Duel.denyText(reason));
}

/**
 * A stake of 500 gives 500 and 1000, both formatted. `map` calls the formatter without `Duel` as
 * its `this` and with the index as a second argument, so it must not depend on either.
 */
const amountsOf = (stake: number): string[] => [stake, 2 * stake].map(Duel.formatRuridu);

function askToFight({ fromIdx, fromName, stake }: DuelInvite, { gn }: Session): void {
  // It comes unasked and runs on a clock: more than a window's chime.
  SoundEvents.ui(SND.QUEST_START);
  const [each, pot] = amountsOf(stake);
  // The box renders markup, so the name is escaped: a `<` in it would otherwise be read as a tag.
  const challenge = `${ui.escapeHtml(fromName)} challenges you to a duel!`;
  const terms = `Stake: <b>${each}</b> ruridu each<br>Winner takes <b>${pot}</b> ruridu`;
  // Builds a callback for each answer; nothing is sent until the box calls one of them.
  const reply = (answer: 'duelAccept' | 'duelDecline') => () => {
    Duel.clearInvite();
    gn[answer](fromIdx);
  };
  const answers = { accept: reply('duelAccept'), decline: reply('duelDecline') };
  challengeBox = askToAcceptInZone(`${challenge}<br><br>${terms}`, answers, { markup: true });
  challengeBox.atEnd(() => (challengeBox = null));
}

function resultText({ outcome, reason, pot, winnerName }: DuelResult): string {
  const amount = Duel.formatRuridu(pot);
  if (outcome === DUEL_OUTCOME.WON) return `You win! ${amount} ruridu are yours.`;
  if (outcome === DUEL_OUTCOME.LOST) {
    return reason === DUEL_END.FORFEIT
      ? `You forfeited the duel -- ${winnerName} takes the ${amount} ruze pot.`
      : `${winnerName} wins the duel and takes ${amount} ruridu.`;
  }
  // Reached when the duel was neither won nor lost. Every reason but a cancellation reads as time
  // running out.
  const why = reason === DUEL_END.CANCELLED ? 'The duel was called off.' : 'Time is up -- the duel is a draw.';
  return `${why} Your stake has been returned.`;
}
