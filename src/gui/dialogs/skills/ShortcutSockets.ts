import { FIRST_COSTUME_INDEX } from '#src/gamedata/bag/CarriedItems';
import { HOT_ICON_TYPE } from '#src/gamedata/skills/shortcuts/HOT_ICON_TYPE';
import type { HotIcons } from '#src/gamedata/skills/shortcuts/HotIcons';
import { swapShortcut } from '#src/gamedata/skills/shortcuts/shortcuts';
import type { LearnedSkill } from '#src/gamedata/skills/types';
import type { Dialog } from '../../widgets/Dialog';
import type { IconSlot } from '../../widgets/items/IconSlot';

/** The sockets of one window that shows shortcuts. They follow the models for as long as the window exists. */
export class ShortcutSockets {
  /** In the order of their ids; the window gives them their places. */
  readonly slots: readonly IconSlot[];
  readonly #ids: readonly number[];
  readonly #hotIcons: HotIcons;
  /** A skill that rises a level keeps its object: only this tells. */
  readonly #shownSkillIdx: (number | undefined)[] = [];

  constructor(window: Dialog, hotIcons: HotIcons, ids: readonly number[]) {
    this.#hotIcons = hotIcons;
    this.#ids = ids;
    this.slots = ids.map((id) => {
      const slot = ui.iconslot(`.quick-slot-${id}`);
      slot.acceptsAll(true);
      // On a phone the first tap would be spent on it.
      slot.disableTooltip();
      slot.on('swap', (target) => swapShortcut(hotIcons, id, target));
      return slot;
    });
    for (const model of [MC!.skills, MC!.inventory, hotIcons]) window.listen(model, 'changed', () => this._update());
    this._update();
  }

  /** A socket whose content is the same is left alone, and its cooldown sweeps on. */
  _update(): void {
    for (const [i, socket] of this.slots.entries()) {
      const { type = HOT_ICON_TYPE.EMPTY, slot = 0 } = this.#hotIcons.icons[this.#ids[i]] ?? {};
      const content = resolve(type, slot);
      const skillIdx = (content as LearnedSkill | null)?.skillIdx;
      if (content === socket.icon() && skillIdx === this.#shownSkillIdx[i]) continue;
      this.#shownSkillIdx[i] = skillIdx;
      if (content) socket.setIcon(type, content);
      else socket.clear();
    }
  }
}

function resolve(type: number, slot: number): object | null {
  if (type === HOT_ICON_TYPE.SKILL) return MC?.skills.findBySlot(slot) ?? null;
  // The server's word has room for slots that no bag has.
  if (type === HOT_ICON_TYPE.ITEM) return (slot < FIRST_COSTUME_INDEX && MC?.inventory.findBySlot(slot)) || null;
  if (type !== HOT_ICON_TYPE.EMPTY) console.warn('Unhandled HOT_ICON_TYPE', type);
  return null;
}
