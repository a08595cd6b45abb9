/*
 * Builds a side panel straight from DOM elements and puts it on the page as soon as it is
 * constructed. Groups of buttons, sliders and the log all go through #add, which appends a heading
 * and its content as neighbours; choices and slider later find their heading by that
 * neighbourhood. Values flow out through the callbacks, and a slider can also be set from outside
 * through the function it answers.
 */
import './bench.css';
import { HOURS } from './HOURS';

const LINES = 7;

/** The page's panel: groups of buttons, and a list of what happens. */
export class Bench {
  readonly #panel = document.createElement('aside');
  readonly #list = document.createElement('ol');

  constructor() {
    this.#panel.className = 'bench';
    document.body.append(this.#panel);
  }

  /** One of them is pressed at a time. Answers what takes them away again. */
  choices<T>(title: string, choices: Readonly<Record<string, T>>, choose: (value: T) => void): () => void {
    const group = document.createElement('div');
    group.className = 'choices';
    for (const [name, value] of Object.entries(choices)) {
      const button = document.createElement('button');
      button.textContent = name;
      button.addEventListener('click', () => {
        // Runs over the whole group, this button included, so the former one is released. Until
        // the first click none is pressed and choose has not been called; pressing the same button
        // again calls it again.
        for (const other of group.children) other.setAttribute('aria-pressed', String(other === button));
        choose(value);
      });
      group.append(button);
    }
    this.#add(title, group);
    return () => {
      // The heading goes first, because once the group is out of the panel it has no previous
      // sibling to find.
      group.previousElementSibling?.remove();
      group.remove();
    };
  }

  /** Answers what moves its knob. */
  slider(title: string, [min, max, step]: readonly number[], slide: (value: number) => void): (value: number) => void {
    const input = Object.assign(document.createElement('input'), { type: 'range', min, max, step, ariaLabel: title });
    this.#add(title, input);
    // Works only after #add, which puts the heading in front of the input.
    const heading = input.previousElementSibling!;
    // Writes the knob and the heading only. Setting a value from code fires no input event, so
    // slide is not called.
    const show = (value: number) => {
      input.valueAsNumber = value;
      heading.textContent = `${title}: ${value}`;
    };
    input.addEventListener('input', () => {
      show(input.valueAsNumber);
      slide(input.valueAsNumber);
    });
    return show;
  }

  hours(): void {
    this.choices('Hour', HOURS, (tick) => WorldEnv.syncTime(tick));
  }

  log(title: string): void {
    // Until this is called, tell fills a list that is not on the page.
    this.#add(title, this.#list);
  }

  /** The newest line stands on top. */
  tell(text: string): void {
    const line = document.createElement('li');
    line.textContent = text;
    this.#list.prepend(line);
    while (this.#list.children.length > LINES) this.#list.lastElementChild!.remove();
  }

  #add(title: string, content: HTMLElement): void {
    const heading = document.createElement('h2');
    heading.textContent = title;
    this.#panel.append(heading, content);
  }
}
