/*
 * Runs one talk about the Halloween quest as a cycle of request and answer. `_send` marks the talk
 * as waiting and starts a timer; the server's answer or the timer then leads to `#turnTo`, which
 * settles the wait and draws the next page, or an acceptance ends the talk. Page numbers are
 * chosen here from the quest's state, while `outbreakPage` supplies the words.
 */
import { HALLOWEEN } from '../../gamedata/seasons/SEASON_EVENTS';
import type { GroundPoint } from '../../maps/types';
import { QUEST_OP, QUEST_RESULT } from '../../net/packets/game/seasons/season';
import { EventEmitter } from '../../util/EventEmitter';
import { OPT, type OutbreakPage, outbreakPage, PAGE } from './outbreakPage';

/** A server without the quest never answers. */
const ANSWER_TIMEOUT_MS = 5000;
const NOTHING_FOR_YOU = 'Vodu has nothing for you right now.';

interface Speaker {
  name?: string | null;
  position: GroundPoint;
}

let runningTalk: OutbreakConversation | null = null;

/** The talk with Vodu, whose page follows the server's state of his quest. It emits `changed`, and once `closed`. */
export class OutbreakConversation extends EventEmitter<{ changed: []; closed: [] }> {
  readonly npc: Speaker;
  page: OutbreakPage | null = null;
  dialog: object | null = null;
  readonly _event = HALLOWEEN;
  _page: number = PAGE.WAIT;
  _notice = '';
  _waiting = false;
  _timer: ReturnType<typeof setTimeout> | undefined;
  _ended = false;
  /**
   * Kept in a field because `end` must remove the very function that the constructor registered; a
   * second arrow function would not match it.
   */
  readonly #hear = (id: number, result: number) => this._answered(id, result);

  static begin(npc: Speaker): OutbreakConversation {
    runningTalk?.end();
    const talk = new OutbreakConversation(npc);
    runningTalk = talk;
    talk._send(QUEST_OP.ASK);
    talk._render();
    return talk;
  }

  constructor(npc: Speaker) {
    super();
    this.npc = npc;
    SeasonEvent.on('quest', this.#hear);
  }

  /** The page stays, with its buttons busy, until the answer. */
  pickOption(optionId: number): void {
    if (this._waiting || this._ended) return;
    // AGAIN sends the same request as ACCEPT. Any other id, LEAVE included, sends nothing.
    if (optionId === OPT.ACCEPT || optionId === OPT.AGAIN) this._send(QUEST_OP.ACCEPT);
    else if (optionId === OPT.REPORT) this._send(QUEST_OP.CLAIM);
    else return;
    this._render();
  }

  end(): void {
    if (this._ended) return;
    // Set before `closed` goes out, so a listener that calls `end` again returns at once.
    this._ended = true;
    clearTimeout(this._timer);
    SeasonEvent.removeEventListener('quest', this.#hear);
    if (runningTalk === this) runningTalk = null;
    this.emit('closed');
  }

  abandon(): void {
    this.end();
  }

  _send(op: number): void {
    this._waiting = true;
    clearTimeout(this._timer);
    this._timer = setTimeout(() => this.#turnTo(PAGE.NOTICE, NOTHING_FOR_YOU), ANSWER_TIMEOUT_MS);
    // Without a `netGame` nothing is sent, and the timer brings the notice after five seconds.
    netGame?.seasonQuest(this._event, op);
  }

  _pageFor(): number {
    const quest = SeasonEvent.quest(this._event);
    // An active quest comes before `running`: with a need of 10, 9 kills give HUNTING and 10 give
    // READY, even while the outbreak pauses.
    if (quest?.active) return quest.kills >= SeasonEvent.questNumbers(this._event)!.need ? PAGE.READY : PAGE.HUNTING;
    return quest?.running ? PAGE.STORY : PAGE.QUIET;
  }

  /** Of what comes unasked, only a kill moves the page that the player reads. */
  _answered(id: number, result: number): void {
    if (id !== this._event || this._ended) return;
    if (result === QUEST_RESULT.PROGRESS) {
      const showsCount = this._page === PAGE.HUNTING || this._page === PAGE.READY;
      // Skipped during a wait, since `#turnTo` would stop the timer and free the buttons before
      // the real answer.
      if (showsCount && !this._waiting) this.#turnTo(this._pageFor());
      return;
    }
    // After a timeout nothing is awaited, so a late answer is dropped here and the notice stays.
    if (!this._waiting) return;
    if (result === QUEST_RESULT.STATE) this.#turnTo(this._pageFor());
    else if (result === QUEST_RESULT.ACCEPTED) this.end();
    else if (result === QUEST_RESULT.CLAIMED) this.#turnTo(PAGE.THANKS);
    else if (result === QUEST_RESULT.NOT_RUNNING)
      this.#turnTo(SeasonEvent.quest(id)?.active ? this._pageFor() : PAGE.QUIET);
    else this.#turnTo(PAGE.NOTICE, SeasonEvent.questResultText(id, result) || NOTHING_FOR_YOU);
  }

  _render(): void {
    this.page = outbreakPage(this._page, this._notice, this._waiting);
    if (this.dialog) this.emit('changed');
    else this.dialog = ui.zombieOutbreakDialog(this);
  }

  #turnTo(page: number, notice = ''): void {
    // All fields are settled before `_render`, which reads them. Without a `notice` argument the
    // former text is wiped.
    clearTimeout(this._timer);
    this._waiting = false;
    this._page = page;
    this._notice = notice;
    this._render();
  }
}

declare global {
  var OutbreakConversation: typeof import('./OutbreakConversation').OutbreakConversation;
}
globalThis.OutbreakConversation = OutbreakConversation;
