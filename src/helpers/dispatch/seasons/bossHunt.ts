/*
 * Stores what the server reports of a Boss Hunt in BossHunt and words it for the chat. State is
 * updated before anything is said, because the wording reads the roster's settings back from
 * BossHunt. The line for a result joins placing, damage and a single ending, which tells what was
 * paid or why nothing was.
 */
import type { BossRanking, BossResult } from '#src/gamedata/seasons/BossHunt';
import { creatureAt } from '../actors';
import type { ZoneEvents } from '../types';

const say = (words: string) => GCM.notice(`[Boss Hunt] ${words}`);

/**
 * The listener is attached for the length of the update only, so a fall in rank is told just when
 * this ranking causes it.
 */
export function onRanking(ranking: BossRanking): void {
  BossHunt.on('rank_left', tellRankLeft);
  BossHunt.updateRanking(ranking);
  BossHunt.removeEventListener('rank_left', tellRankLeft);
}

/** The scene is for those who have hit the boss; everybody near sees its frenzy. */
export function onRage(rage: ZoneEvents['boss_hunt_rage']): void {
  // The boss may be unknown here. Its speed and frenzy are then skipped, but a scene still starts.
  const boss = creatureAt(rage.objectIdx);
  if (boss) boss.bossRageSpeedPct = rage.speedPct;
  if (rage.scene) BossRageScene.start(rage, boss);
  else boss?.pawn?.playRageFrenzy(rage.sceneMs);
}

export function onResult(result: BossResult): void {
  BossHunt.setResult(result);
  const { name, myRank, myDamage, drawWinners, wonDraw } = result;
  // Rank 0 means that the player has no placing, so neither damage nor pay is mentioned.
  if (!myRank) say(`${name} has been defeated.`);
  else say(`${name} defeated! You placed #${myRank} with ${BossHunt.formatDamage(myDamage)} damage${payText(result)}`);
  if (drawWinners.length > 0 && !wonDraw) say(`Random participation winners: ${drawWinners.join(', ')}.`);
}

function tellRankLeft(rank: number): void {
  const solace = BossHunt.randomWinners > 0 ? ', but still in the random participation draw' : '';
  say(`You have dropped to #${rank} -- out of the Top ${BossHunt.TOP_N} reward places${solace}.`);
}

/**
 * The order of the checks matters: payments come first, then the reasons for getting none. With 0
 * points and 250 Ruze the line blames the daily cap.
 */
function payText(result: BossResult): string {
  const { rewardPoints, ruzePaid } = result;
  const [points, money] = [`${rewardPoints} Reward Points`, `${ruzePaid.toLocaleString()} Ruze`];
  const outside = ` -- outside the Top ${BossHunt.TOP_N}`;
  if (result.wonDraw && rewardPoints) return `${outside}, but you WON the random participation draw: ${points}!`;
  if (rewardPoints) return ruzePaid ? ` -- ${points} and ${money} earned.` : ` -- ${points} earned.`;
  if (ruzePaid) return ` -- ${money} earned (today's Boss Hunt Reward Point cap is already used up).`;
  if (result.underMinDamage) {
    const [floor, share] = [BossHunt.formatDamage(BossHunt.requiredDamageFor(result)), BossHunt.minDamageLabel()];
    // The label is empty when the floor is a flat number, and the bracketed share then drops out.
    return ` -- but ${floor} damage${share && ` (${share} of this boss)`} is required to earn anything.`;
  }
  if (result.missedDraw) return `${outside}, and you were not drawn in the random participation raffle this time.`;
  return result.cappedOut ? " -- but you have hit today's Boss Hunt Reward Point cap." : '.';
}
