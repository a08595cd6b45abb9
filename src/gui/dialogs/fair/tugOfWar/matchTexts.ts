/*
 * Turns the state of a tug match into the short lines that the banner shows. Phase, entry and
 * own-score texts read the global `TugOfWar` at the moment of the call, so they are only as fresh
 * as the last paint. Push and result texts start from a message and take names, tiers and round
 * numbers from the model. The functions return strings or tuples and leave the writing to the
 * caller.
 */
import type { TugPush, TugResult } from '#src/gamedata/fair/TugOfWar';
import { formatScore } from '#src/gamedata/fair/tugTexts';
import { TUG_PHASE as PHASE, TUG_TEAM as TEAM } from '#src/net/packets/game/fair/tugOfWar';
import { counted } from '#src/util/text/counted';

type Lines = [title: string, detail: string];

/**
 * Callers may pass `condition && text`: false and empty parts drop out together with their
 * separator, and a row of nothing gives an empty string.
 */
const inRow = (...parts: (string | false)[]): string => parts.filter(Boolean).join('  ·  ');
const nameOf = (team: number): string => TugOfWar.teamInfo(team).name;
const winsText = (team: number): string => `${nameOf(team).toUpperCase()} WINS`;
/**
 * Round 2 of 3 has a next one and round 3 of 3 has not. Round 0 counts as no round at all.
 */
const hasNextRound = (): boolean => TugOfWar.round > 0 && TugOfWar.round < TugOfWar.rounds;

export function phaseText(): Lines {
  const { round, rounds } = TugOfWar;
  const [title, detail] = plainPhaseText();
  // The round is named only when there is more than one, so a single match shows the bare title.
  return [inRow(rounds > 1 && round > 0 && `ROUND ${round}/${rounds}`, title), detail];
}

function plainPhaseText(): Lines {
  const { phase, yourTeam, redCount, blueCount, winner, round } = TugOfWar;
  const position = Math.round(TugOfWar.position);
  const takesPart = TugOfWar.isParticipant();
  switch (phase) {
    case PHASE.REGISTER:
      return ['ENTRY OPEN', entryText()];
    case PHASE.PREPARE: {
      if (!takesPart) return ['GET READY', inRow('Teams are set', `Red ${redCount} vs Blue ${blueCount}`)];
      // The goal named is the opponent's, as a team pushes away from its own.
      const goal = yourTeam === TEAM.RED ? 'BLUE' : 'RED';
      return ['GET READY', `You are on the ${nameOf(yourTeam)} team. Push toward the ${goal} goal!`];
    }
    case PHASE.BATTLE:
      if (!takesPart) return ['IN PROGRESS', `Boss at ${position}%`];
      // Must come before the general line, which would otherwise hide the warning from the
      // defending team.
      if (TugOfWar.isDefending())
        return ['HOLD THE LINE', 'The boss is at your goal -- your team has push resistance!'];
      return ['PUSH', 'Stay on your side of the boss or your damage will not count.'];
    case PHASE.OVERTIME:
      return ['OVERTIME', inRow('Sudden death', 'support no longer counts', 'every push is doubled')];
    case PHASE.ENDED: {
      // False after the last round, and `inRow` then leaves it out.
      const next = hasNextRound() && `round ${round + 1} opens next`;
      if (winner === TEAM.NONE) return ['DRAW', inRow('Nobody could break the deadlock.', next)];
      return [winsText(winner), inRow(`Final position ${position}%`, next)];
    }
    default:
      return ['', ''];
  }
}

function entryText(): string {
  const { sittingOut, total, minPlayers } = TugOfWar;
  // The first match wins. Someone sitting out is told so before anything else, and only a player
  // who is neither out nor in gets as far as `canJoin`.
  if (sittingOut) return 'You won an earlier round -- sitting out so others get a chance.';
  if (TugOfWar.isParticipant()) return 'You are in. Waiting for the teams to be drawn...';
  return inRow(`${total}/${minPlayers} registered`, TugOfWar.canJoin() ? 'CLICK HERE TO JOIN' : 'both teams are full');
}

/** What a phone shows in place of the detail. */
export function compactText(): string {
  const { phase, total, minPlayers, yourTeam, sittingOut } = TugOfWar;
  const takesPart = TugOfWar.isParticipant();
  // Outside registration, only a participant in PREPARE has a compact text; the other phases give
  // an empty string.
  if (phase === PHASE.PREPARE && takesPart) return `${nameOf(yourTeam).toUpperCase()} TEAM`;
  if (phase !== PHASE.REGISTER) return '';
  const outside = sittingOut ? 'WON · SITTING OUT' : TugOfWar.canJoin() ? 'TAP TO JOIN' : 'FULL';
  return inRow(`${total}/${minPlayers}`, takesPart ? 'IN' : outside);
}

/**
 * Reaching `minActive` exactly is enough. It is false for spectators, so their banner does not get
 * the inactive look.
 */
export const isShortOfTime = (): boolean => TugOfWar.isParticipant() && TugOfWar.yourActive < TugOfWar.minActive;

export function ownText(): string {
  const { yourPush, yourActive, minActive } = TugOfWar;
  if (!TugOfWar.isParticipant()) return '';
  return inRow(`you ${formatScore(yourPush)}`, isShortOfTime() && `${yourActive}/${minActive}s active`);
}

export function gainerOf({ tier, movedCm }: TugPush): number {
  // The tier is tested first: a push of tier 0 belongs to nobody, whatever `movedCm` says.
  if (tier === 0) return TEAM.NONE;
  return movedCm > 0 ? TEAM.RED : TEAM.BLUE;
}

export function pushText(push: TugPush): string {
  const { tier, movedCm, advantage } = push;
  const team = gainerOf(push);
  if (team === TEAM.NONE) return inRow('HELD', `${advantage}% advantage`);
  // The arrow carries the direction, since the sign is dropped from the distance: -250 becomes `◀
  // 2.5m`.
  const way = `${team === TEAM.RED ? '▶' : '◀'} ${(Math.abs(movedCm) / 100).toFixed(1)}m`;
  return inRow(`${nameOf(team)}  ${TugOfWar.TIERS[tier] ?? ''}  ${way}`, `${advantage}%`);
}

export function resultText(result: TugResult): [...Lines, look: 'win' | 'lose' | 'draw'] {
  const { winner, yourTeam } = result;
  const line = yourTeam === TEAM.NONE ? mvpLine(result) : payText(result);
  // The draw has to be settled before the teams are compared. For a spectator of a draw both
  // values are NONE, and the last line would call that a victory.
  if (winner === TEAM.NONE) return ['DRAW', line, 'draw'];
  if (yourTeam === TEAM.NONE) return [winsText(winner), line, 'win'];
  return yourTeam === winner ? ['VICTORY', line, 'win'] : ['DEFEAT', line, 'lose'];
}

function payText(result: TugResult): string {
  const { winner, yourTeam, activeSeconds, pushTotal, points, ruze, tokens, box } = result;
  // For a short match the server asks for less time, so whoever was paid had enough.
  if (activeSeconds < TugOfWar.minActive && points + ruze + tokens === 0) {
    return 'Not enough active time -- no reward this match.';
  }
  // The push is shown even when it is zero, while rewards appear only if there are some.
  const pay = inRow(
    `${formatScore(pushTotal)} push`,
    points > 0 && `${points} RP`,
    ruze > 0 && `${formatScore(ruze)} ruze`,
    tokens > 0 && counted(tokens, 'token'),
    box && 'winner box',
  );
  // Only winners with a round still to come get this line. Empty parts are filtered out, so a
  // match without MVPs leaves no blank line.
  const rest = yourTeam === winner && hasNextRound() && 'You sit out the remaining rounds so others get a chance.';
  return [pay, mvpLine(result), rest].filter(Boolean).join('\n');
}

const mvpLine = ({ mvpAttack, mvpSupport, mvpDefend }: TugResult): string =>
  inRow(mvpAttack && `MVP ${mvpAttack}`, mvpSupport && `Support ${mvpSupport}`, mvpDefend && `Defender ${mvpDefend}`);
