/*
 * Keeps `LastManStanding` in step with the server and announces the tournament's start and each
 * round's result.
 */
import { stopEventCombat } from '../combat/stopEventCombat';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

const TAG = '[Last Man Standing]';

export function onState(state: ZoneEvents['lms_state'], { player }: Session): void {
  // Read before the update, so the banner hint comes once at the start and not with every state.
  const wasActive = LastManStanding.active;
  LastManStanding.updateState(state);
  // Runs on each state that blocks combat, not just on the first.
  if (LastManStanding.blocksLocalCombat()) stopEventCombat(player);
  if (state.active && !wasActive) {
    GCM.notice(
      `${TAG} The weekly tournament has begun! Tap the banner at the top of the screen to enter your bracket.`,
    );
  }
}

export function onResult(result: ZoneEvents['lms_result']): void {
  LastManStanding.setResult(result);
  // A tier without a crown still names the winner; without a winner's name the round counts as
  // undecided.
  const crown = LastManStanding.CROWNS[result.tier];
  if (crown) GCM.notice(`${TAG} ${result.winner} is the last one standing, and wins the ${crown.name} crown!`);
  else if (result.winner) GCM.notice(`${TAG} ${result.winner} is the last one standing!`);
  else GCM.notice(`${TAG} The round ends without a winner.`);
}

/** At the portal the server says it in its own words. */
export function onDenied({ reason }: ZoneEvents['lms_denied']): void {
  if (LastManStanding.consumeJoinRequest()) GCM.system(LastManStanding.denyText(reason));
}
