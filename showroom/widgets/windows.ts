/*
 * Builds six sample dialogs on the game's widget set and fills them with fixed data, so they can
 * be seen and tried on their own. Each constructor names its dialog to the base class, then turns
 * elements found in that markup into widgets through `ui`. The bag and the bar share one drop
 * handler, so icons can move between the two. Chat goes through `GCM`: its messages are written to
 * a log, and typed text is handed to the selected channel.
 */
import { Dialog } from '#src/gui/widgets/Dialog';
import type { IconSlot } from '#src/gui/widgets/items/IconSlot';
import type { Message } from '#src/helpers/chat/GCM';
import { ITEMS, SKILLS } from './services';

/**
 * Gives undefined when no element has the class, so callers have to allow for a target that is not
 * a slot.
 */
const slotNamed = (name: string) => document.querySelector<HTMLElement>(`.${name}`)?.__widget as IconSlot | undefined;

/** What a window of the game does with a drop: swap the two, or ask before something is thrown away. */
function takeDrops(slot: IconSlot): void {
  slot.on('swap', (target) => {
    // Read when the drop happens, not when the handler is attached, because earlier swaps may have
    // changed what the slot holds.
    const item = slot.icon() as (typeof ITEMS)[number];
    if (target === 'drop') {
      ui.messageBox(`Leave ${item.name} behind?`, ['Leave', 'Keep'], { markup: false }).on('leave', () => slot.clear());
      return;
    }
    const other = slotNamed(target);
    // A target that was not found fails both tests too, so past this line `other` is known to
    // exist. One of the two permissions is enough.
    if (!other?.acceptsItem() && !other?.acceptsAll()) return;
    // Both values are kept before either slot is written; otherwise the next line would overwrite
    // what has to come back to `slot`.
    const [type, content] = [other.type(), other.icon()];
    other.setIcon(slot.type(), item);
    slot.setIcon(type, content);
  });
  slot.on('context', () => GCM.notice(`You look closely at: ${(slot.icon() as (typeof ITEMS)[number]).name}`));
}

export class SampleBag extends Dialog {
  constructor() {
    super('sample-bag');
    const grid = this._element.querySelector('.grid')!;
    for (const element of this._element.querySelectorAll<HTMLElement>('.worn .slot')) takeDrops(ui.iconslot(element));
    for (let i = 0; i < 30; i++) {
      const slot = ui.iconslot(`.inventory-slot-${i}`);
      slot.acceptsItem(true);
      takeDrops(slot);
      grid.append(slot._element);
      // Places past the end of `ITEMS` stay empty, yet still take drops.
      if (ITEMS[i]) slot.setItem(ITEMS[i]);
    }
    ui.label(this, '.coins')!.text((1_284_350).toLocaleString('en'));
  }
}

export class SampleWidgets extends Dialog {
  constructor() {
    super('sample-widgets');
    const tabs = ui.tabpanel(this, '.tabpanel')!;
    ui.radiogroup(this, '.radiogroup');
    for (const box of this._element.querySelectorAll<HTMLElement>('.checkbox')) ui.checkbox(box);
    ui.textbox(this, '.textbox')!.on('returnpressed', () => GCM.system('The boat has a name.'));
    // Sets the maximum before the value, so that a value is given against its own scale: 1840 of
    // 2360 fills about 78 percent.
    const bar = (name: string, value: number, max: number) => {
      const gauge = ui.progressbar(this, name)!;
      gauge.max(max);
      gauge.value(value);
    };
    bar('.health', 1840, 2360);
    bar('.mana', 412, 980);
    bar('.exp', 67, 100);
    const buttons = [...this._element.querySelectorAll<HTMLElement>('.buttons .button')].map((each) => ui.button(each));
    ui.attachRipple(buttons.map((button) => button._element));
    const list = ui.list(tabs.tab(1), '.list')!;
    for (const name of ['Alder Quay', 'Bell Tower', 'Copper Mill', 'Drowned Gate', 'East Bridge', 'Fen Lights']) {
      const row = ui.listitem();
      row.text(name);
      list.append(row);
    }
    list.index(2, true);
    ui.label(this, '.story')!.text(
      'The lake was here before the village, and the bell was here before the tower.\n\n' +
        'A <b>player</b> may write what he likes: it stays text.',
    );
  }
}

export class SampleLedger extends Dialog {
  constructor() {
    super('sample-ledger');
    ui.button(this, '.collapse')!.on('clicked', () => this._element.classList.toggle('collapsed'));
  }
}

export class SampleBar extends Dialog {
  override backAction = 'none' as const;

  constructor() {
    super('sample-bar');
    const row = this._element.querySelector('.slots')!;
    for (let i = 0; i < 12; i++) {
      const slot = ui.iconslot(`.quick-slot-${i}`);
      slot.acceptsAll(true);
      takeDrops(slot);
      row.append(slot._element);
      // A skill goes before an item. With two skills, places 0 and 1 show those, 2 and 3 show
      // `ITEMS[2]` and `ITEMS[3]`, and the rest stay empty.
      if (SKILLS[i]) slot.setSkill(SKILLS[i]);
      else if (i < 4) slot.setItem(ITEMS[i]);
    }
  }
}

export class SampleChat extends Dialog {
  override backAction = 'none' as const;
  /**
   * A place in the filtered `channels` list below, not in `GCM.types`; the two can differ for the
   * entry named `server`.
   */
  #channel = 0;

  constructor() {
    super('sample-chat');
    const log = ui.label(this, '.log')!;
    const show = ({ type, message, sender, world }: Message) => {
      const line = document.createElement('div');
      line.className = GCM.types[type].name;
      // Set as text, so markup in a message shows as typed characters. World and sender are left
      // out with their punctuation when absent.
      line.textContent = `${world ? `[${world}] ` : ''}${sender ? `${sender.name}: ` : ''}${message}`;
      log.append(line);
      // Has to follow the append, so that the height includes the new line; the browser limits the
      // value to the lowest scroll position.
      log._element.parentElement!.scrollTop = log._element.scrollHeight;
    };
    this.listen(GCM, 'game_message', show);
    this.listen(GCM, 'system_message', show);

    const channels = GCM.types.filter(({ name }, i) => i < 7 || name === 'server');
    const button = ui.button(this, '.channel')!;
    button.on('clicked', () => {
      // The remainder leads from the last channel back to the first.
      this.#channel = (this.#channel + 1) % channels.length;
      button.text(channels[this.#channel].name);
    });
    const field = ui.textbox(this, '.textbox')!;
    field.on('returnpressed', () => {
      // The field is emptied only if the channel's function answers truthy, so a message that was
      // not accepted stays there to be edited.
      if (channels[this.#channel].sendFunc(field.text())) field.text('');
    });
  }
}

export class SampleTitle extends Dialog {
  override backAction = 'none' as const;

  constructor() {
    super('sample-title');
    ui.button(this, '.button')!.on('clicked', () => this.close());
    ui.autoFitDialog(this, 330, 220, { maxScale: 1 });
  }
}
