/*
 * Draws the banner of a match from the Match it is handed and from the shared KingOfTheDragon
 * model. The work is split in two: paint brings the rows in step with the roster and writes names,
 * scores and labels, while tick writes the clock, the capture bar and the row markers. Rows and
 * fighters are paired by their index in the roster, so paint has to run after the roster changes
 * and before the next tick. Presses go to KotdWatch, which steps, stops or follows a fighter.
 */
import type { Match, RosterEntry } from '#src/gamedata/arena/throneMatch';
import { DOT, EVENT_NAME, statusText, towerName } from '#src/gamedata/arena/throneTexts';
import { Widget } from '#src/gui/widgets/Widget';
import { PHASE, STATUS, THRONE } from '#src/net/packets/game/arena/kingOfTheDragon';
import { createElement, setText } from '#src/platform/dom';
import { formatTimeLeft } from '#src/util/text/formatClock';
import { wholeSeconds } from './kotdLines';

/**
 * Used both as class names and as positions: tick finds the marker by its class, but paint takes
 * the cells by their order here.
 */
const CELLS = ['crown', 'name', 'marker', 'score'];

/** The banner of a match: its phase and clock, who holds the throne, and a row for each fighter. */
export class Scoreboard extends Widget {
  /** They stay from push to push, so that a press on one isn't lost. */
  readonly #rows: HTMLElement[] = [];

  constructor(banner: HTMLElement) {
    super(banner);
    this.find('.previous').addEventListener('click', () => KotdWatch.step(-1));
    this.find('.next').addEventListener('click', () => KotdWatch.step(1));
    this.find('.stop').addEventListener('click', () => KotdWatch.stop());
  }

  /** What changes only with a push. */
  paint(match: Match): void {
    const model = KingOfTheDragon;
    // While the match is being prepared nobody counts as king, so the holder reads none and no row
    // wears the crown.
    const king = match.phase === PHASE.PREPARING ? null : model.king();
    this.write('.phase', phaseLabel(match));
    this.write('.holder', `♛ Dragon King: ${king?.name ?? 'none'}`);
    this.write('.state', throneLabel(match));
    this.find('.state').dataset.state = String(match.throneState);
    this.find('.watch').hidden = !model.isWatching();
    this.find('.leave').hidden = !model.isLive();
    this.write('.own', ownLine(match));
    const followed = model.followed();
    this.write('.watched', followed ? `${followed === king ? '♛ ' : ''}${followed.name}` : 'No warrior to follow');

    // Cuts the surplus from the list and from the page at once: with 4 rows and a roster of 3, the
    // fourth goes. With too few rows nothing is cut, and the loop below adds the rest.
    for (const row of this.#rows.splice(match.roster.length)) row.remove();
    match.roster.forEach((fighter, index) => {
      const row = this.#rows[index] ?? this.#addRow(index);
      // Compared by identity, so the model has to hand out the very objects of match.roster; an
      // equal copy would mark no row.
      const marks = {
        you: fighter === model.me(),
        king: fighter === king,
        dead: !fighter.alive,
        gone: fighter.status !== STATUS.ACTIVE,
        pickable: model.isWatching(),
        followed: fighter === followed,
      };
      for (const [mark, isSet] of Object.entries(marks)) row.classList.toggle(mark, isSet);
      // A score of 30 towards 120 gives 25%. The floor of 1 prevents a division by zero when
      // winScore is 0.
      row.style.setProperty('--share', `${(100 * fighter.score) / Math.max(1, match.winScore)}%`);
      // The gap skips the marker, which belongs to tick.
      const [crown, name, , score] = row.children;
      setText(crown, marks.king ? '♛' : '');
      setText(name, fighter.name);
      setText(score, String(fighter.score));
    });
  }

  /** What changes with the time. */
  tick(match: Match): void {
    const { phase, countdown, throneState, roster } = match;
    // Preparation has a clock only once its countdown runs, and a match that is over has none. In
    // other phases it shows.
    const hasClock = phase === PHASE.PREPARING ? countdown : phase !== PHASE.FINISHED && phase !== PHASE.CLEANUP;
    this.write('.clock', hasClock ? formatTimeLeft(KingOfTheDragon.phaseLeftMs()) : '');
    const progress = KingOfTheDragon.captureProgress();
    const bar = this.find('.kotd-bar');
    // The bar stays while progress is left, even if nobody is capturing at the moment, and goes
    // when both have ended.
    bar.hidden = throneState !== THRONE.CAPTURING && progress === 0;
    bar.classList.toggle('contested', throneState === THRONE.CONTESTED);
    this.find('.fill').style.width = `${(100 * progress).toFixed(1)}%`;
    for (const [index, row] of this.#rows.entries())
      setText(row.querySelector('.marker')!, markerOf(roster[index], phase));
  }

  #addRow(index: number): HTMLElement {
    const row = this.find('.rows').appendChild(createElement('div', 'row'));
    row.append(...CELLS.map((cell) => createElement('span', cell)));
    // The index can be bound for good because rows are added and removed at the end alone, so a
    // row never changes its place.
    row.addEventListener('click', () => KotdWatch.follow(index));
    this.#rows.push(row);
    return row;
  }
}

function phaseLabel({ phase, countdown, winScore, suddenDeathRound, suddenDeathRounds }: Match): string {
  const labels: Record<number, string> = {
    [PHASE.PREPARING]: countdown ? 'PREPARE -- stay at your tower' : 'WARRIORS ARRIVING',
    [PHASE.ACTIVE]: `BATTLE${DOT}first to ${winScore}`,
    [PHASE.SUDDEN_DEATH]: `SUDDEN DEATH ${suddenDeathRound}/${suddenDeathRounds}`,
    [PHASE.FINISHED]: 'MATCH OVER',
    [PHASE.CLEANUP]: 'RETURNING HOME',
  };
  // A phase without a label shows the name of the event in capitals.
  return labels[phase] ?? EVENT_NAME.toUpperCase();
}

function throneLabel({ throneState, phase }: Match): string {
  const taking = phase === PHASE.SUDDEN_DEATH ? 'Holding' : 'Capturing';
  if (throneState === THRONE.CAPTURING) return `Throne: ${taking} -- ${KingOfTheDragon.capturer()?.name ?? '?'}`;
  if (throneState === THRONE.CONTROLLED) return `Throne: Controlled -- ${KingOfTheDragon.king()?.name ?? '?'}`;
  return throneState === THRONE.CONTESTED ? 'Throne: Contested!' : 'Throne: Neutral';
}

function ownLine({ winScore }: Match): string {
  const me = KingOfTheDragon.me();
  // A player who has an entry of their own sees score and tower; without one the line below speaks
  // to a spectator.
  if (me) return `You: ${me.score} / ${winScore}${DOT}${towerName(me.tower)}`;
  const watchers = KingOfTheDragon.watching?.watchers ?? 0;
  return `Spectating${DOT}${watchers} watching${DOT}${ui.isMobileLayout() ? 'tap' : 'click'} a name to switch`;
}

function markerOf({ status, alive, respawnAt, linkLost, protectUntil, tied }: RosterEntry, phase: number): string {
  const now = Date.now();
  // The first that applies wins, so a fighter who has left shows that status even when dead, and a
  // dead one shows the respawn even with the link lost. With 2300 ms to go it reads "respawn 3s";
  // once the time has passed, the number is dropped.
  if (status !== STATUS.ACTIVE) return statusText(status);
  if (!alive) return respawnAt > now ? `respawn ${wholeSeconds(respawnAt - now)}s` : 'respawning';
  if (linkLost) return 'connection lost';
  if (protectUntil > now) return 'protected';
  return tied && phase === PHASE.SUDDEN_DEATH ? 'tied' : '';
}
