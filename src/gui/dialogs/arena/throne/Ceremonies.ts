/*
 * Stages the two set pieces of a match through Callouts and KotdScene. open() runs while the
 * countdown still has enough time left, shows the title and deals out a card for each active
 * fighter; close() takes the result, plays the victory and then swaps in the table. Both rest on
 * one set of timers, which cancel() empties together with the words on screen, so a result that
 * comes during an opening replaces it. The result is held by the closures in close(), and so the
 * table needs no match in the model.
 */
import { SND } from '#src/audio/SND';
import { categoryFighters, DOT, EVENT_NAME, endText, statusText, towerName } from '#src/gamedata/arena/throneTexts';
import type { ZoneEvents } from '#src/helpers/dispatch/types';
import { END, STATUS } from '#src/net/packets/game/arena/kingOfTheDragon';
import { createElement, createText } from '#src/platform/dom';
import { Timers } from '#src/util/Timers';
import { type Callouts, PRIORITY } from './Callouts';

type Result = ZoneEvents['kotd_result'];

/** Milliseconds. The opening is over well before the last five seconds are counted. */
const OPENING = { longest: 5600, shortest: 3000, spare: 6500, firstCard: 1100, nextCard: 520 };
const VICTORY = { scene: 5600, withoutScene: 2400, table: 7000 };
const CANCELLED_MS = 9000;

/** A match's opening, which presents the fighters, and its end: the victory, then the table. */
export class Ceremonies {
  _openingUntil = 0;
  readonly #callouts: Callouts;
  readonly #timers = new Timers();

  constructor(callouts: Callouts) {
    this.#callouts = callouts;
  }

  get isOpening(): boolean {
    return Date.now() < this._openingUntil;
  }

  open(): void {
    const { match } = KingOfTheDragon;
    // With 10,000 ms left the opening lasts 10,000 - 6500 = 3500 ms; from 12,100 ms it is the full
    // 5600, and under 9500 it is skipped.
    const duration = Math.min(OPENING.longest, KingOfTheDragon.phaseLeftMs() - OPENING.spare);
    if (!match || duration < OPENING.shortest) return;
    this._openingUntil = Date.now() + duration;
    KotdScene.playOpening(thronePoint(), duration);
    ui.playSound(SND.QUEST_START);
    this.#callouts.call(
      PRIORITY.OPENING,
      EVENT_NAME.toUpperCase(),
      `Four ${categoryFighters(match.category)}. One throne.`,
      duration,
    );
    this.#callouts.setCinema();
    match.roster.forEach((_, index) => {
      // The fourth card comes at 1100 + 3 * 520 = 2660 ms, within even the shortest opening of
      // 3000.
      this.#timers.after(OPENING.firstCard + index * OPENING.nextCard, () => this.#present(index));
    });
  }

  close(result: Result): void {
    const { reason, winnerIdx, winnerName, winnerScore, youPlace } = result;
    const say = this.#callouts;
    const showTable = (title: string, subtitle: string, holdMs: number) => {
      say.call(PRIORITY.RESULT, title, subtitle, holdMs);
      say.setTable(result.table.map(rowOf));
    };
    // Stops cards still due from an opening and zeroes _openingUntil, so that onMatchEnded()
    // leaves the result standing.
    this.cancel();
    say.setSuddenDeath(false);
    if (reason === END.CANCELLED || !winnerName) {
      showTable('MATCH CANCELLED', endText(END.CANCELLED), CANCELLED_MS);
      return;
    }
    const holdMs = KotdScene.playVictory(winnerIdx, thronePoint(), VICTORY.scene)
      ? VICTORY.scene
      : VICTORY.withoutScene;
    if (winnerIdx === MC?.serverObjectIdx) {
      say.glow('gold');
      say.call(PRIORITY.RESULT, 'YOU ARE THE DRAGON KING!', 'The throne is yours', holdMs);
    } else say.call(PRIORITY.RESULT, winnerName, 'IS THE DRAGON KING', holdMs);
    say.setCinema();
    const how = `${winnerName} ${endText(reason)} with ${winnerScore} points${youPlace ? `${DOT}You placed #${youPlace}` : ''}`;
    // The table has the same priority as the victory, so it takes the middle even if the hold has
    // not quite run out.
    this.#timers.after(holdMs, () => showTable(`${winnerName} is the Dragon King!`, how, VICTORY.table));
  }

  /** An opening goes with its match; a result outlives it. */
  onMatchEnded(): void {
    if (this.isOpening) this.cancel();
  }

  cancel(): void {
    this.#timers.clear();
    this.#callouts.hide();
    this._openingUntil = 0;
  }

  #present(index: number): void {
    // Looked up afresh when the card is due, since the match may have gone or the fighter left by
    // then.
    const fighter = KingOfTheDragon.match?.roster[index];
    if (fighter?.status !== STATUS.ACTIVE) return;
    const card = createElement('div', `card hud-plate${fighter === KingOfTheDragon.me() ? ' you' : ''}`);
    card.append(createText('small', '', towerName(fighter.tower)), createText('b', '', fighter.name));
    this.#callouts.addCard(card);
    ui.playSound(SND.BUTTON_CLICK);
  }
}

function thronePoint() {
  const throne = KingOfTheDragon.match?.throne;
  // A floor height of 0 counts as missing here and gives way to the player's own height.
  return throne ? { x: throne.x, y: throne.y, z: GZM.map?.kingOfTheDragonWorld.floorZ || MC?.position.z || 0 } : null;
}

function rowOf({ place, name, score, status, kills, deaths }: Result['table'][number]): HTMLElement {
  const row = createElement('div', name === MC?.name ? 'row you' : 'row');
  const note = `${status === STATUS.ACTIVE ? '' : `${statusText(status)}  `}${kills} K / ${deaths} D`;
  // The keys become the cells' class names and their order is that of the columns; a place of 0
  // leaves its cell empty.
  const cells = { place: place ? `#${place}` : '', name, score: String(score), note };
  row.append(...Object.entries(cells).map(([cell, text]) => createText('span', cell, text)));
  return row;
}
