/*
 * Lists the day's events as blocks of text, one for each entry object, and keeps them current. The
 * entries read global models and return plain strings; the dialog alone touches the DOM. A change
 * in a model rewrites every block through `_rebuild`, while a tick each second rewrites just the
 * countdowns.
 */
import './events.css';
import { Dialog } from '#src/gui/widgets/Dialog';
import { createElement, createText, setText } from '#src/platform/dom';
import { cursedMonster, expRush, mapOfTheDay, serverGoals } from './dailyEntries';
import type { Entry } from './Entry';
import { bossHunt, dragonEgg, redLight, tugOfWar } from './hostedEntries';

ui.loadTemplateFile('events');

/**
 * The order here is the order on screen, since the map of blocks keeps it.
 */
const ENTRIES = [bossHunt, tugOfWar, redLight, dragonEgg, cursedMonster, expRush, mapOfTheDay, serverGoals];
const TICK_MS = 1000;
const PLACE = { right: 10, top: 90 };

/** What is on today, at a glance. There is nothing to press. */
export class EventsDialog extends Dialog {
  readonly #blocks = new Map(ENTRIES.map((entry) => [entry, blockOf(entry)]));
  readonly #goal = ui.progressbar(createElement('div', 'progressbar absolute'))!;

  constructor() {
    super('events');
    this.find('.entries').append(...this.#blocks.values());
    // The bar sits beside the status line and not inside it, because `_rebuild` replaces that
    // line's text.
    this.#blocks.get(serverGoals)!.querySelector('.status')!.after(this.#goal._element);
    const rebuild = () => this._rebuild();
    for (const model of [EventState, BossHunt, TugOfWar, RedLight, DragonEgg]) this.listen(model, 'changed', rebuild);
    // Unasked, only those on a run hear of the escort.
    netGame?.eggRequestState();
    this.every(TICK_MS, () => this._tick());
    // The listeners tell only of later changes, so what the models already hold is drawn here.
    this._rebuild();
    this.alignRightEdge(PLACE.right);
    this.alignTopEdge(PLACE.top);
  }

  /** Nothing tells of a walk onto the bonus map. */
  override show(): void {
    this._rebuild();
    super.show();
  }

  _rebuild(): void {
    for (const [entry, block] of this.#blocks) {
      // Only an explicit false hides a block: an entry without `isShown` yields undefined and
      // stays visible.
      block.hidden = entry.isShown?.() === false;
      const [text, isOn] = entry.status();
      const status = block.querySelector('.status')!;
      status.className = `status ${isOn ? 'active' : 'inactive'}`;
      setText(status, text);
      setText(block.querySelector('.schedule')!, entry.schedule?.() ?? '');
    }
    const { goalsMonster, goalsRequired, goalsProgress } = EventState;
    // The maximum is at least 1, so a goal that requires 0 still gives the bar a valid range.
    if (goalsMonster) this.#goal.fill(goalsProgress, Math.max(1, goalsRequired));
    else this.#goal.fill(0, 1);
    this._tick();
  }

  _tick(): void {
    // Hidden blocks are written too, and an entry without a countdown gets an empty line.
    for (const [entry, block] of this.#blocks) setText(block.querySelector('.countdown')!, entry.countdown?.() ?? '');
  }
}

function blockOf({ title }: Entry): HTMLElement {
  const block = createElement('section', 'entry');
  const lines = ['schedule', 'status', 'countdown'].map((name) => createElement('div', name));
  block.append(createText('div', 'title', title), ...lines);
  return block;
}

declare global {
  interface UI {
    EventsDialog: typeof EventsDialog;
    eventsDialog: () => EventsDialog;
  }
}
ui.EventsDialog = EventsDialog;
ui.eventsDialog = () => new EventsDialog();
