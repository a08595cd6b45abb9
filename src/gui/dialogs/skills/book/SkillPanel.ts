import { TREE_CELLS } from '#src/gamedata/skills/skillTrees';
import type { LearnedSkill } from '#src/gamedata/skills/types';
import type { IconSlot } from '#src/gui/widgets/items/IconSlot';
import { Widget } from '#src/gui/widgets/Widget';
import { createElement } from '#src/platform/dom';

/** The level that a skill can be raised to now. */
type Raise = { skillIdx: number; cost: number } | null;

/**
 * A page of the skill book. Emits `swap` with a skill and the target that it was dropped on, and `levelup` with a skill
 * and the row of its next level.
 */
export class SkillPanel extends Widget<{
  swap: [skill: LearnedSkill, target: string];
  levelup: [skill: LearnedSkill, nextIdx: number];
}> {
  readonly slots: IconSlot[] = [];
  /** The "+" on each cell. */
  readonly upgrades: HTMLElement[] = [];
  /** A skill that rises a level keeps its object: only this tells. */
  readonly #shownIdx: (number | undefined)[] = [];
  readonly #raises: Raise[] = [];

  constructor(element: HTMLElement) {
    super(element);
    for (let cell = 0; cell < TREE_CELLS; cell++) {
      const slot = ui.iconslot().on('swap', (target) => this.emit('swap', skill(), target));
      const skill = () => slot.icon() as LearnedSkill;
      const upgrade = createElement('div', 'skill-levelup');
      upgrade.textContent = '+';
      upgrade.hidden = true;
      upgrade.addEventListener('click', () => this.emit('levelup', skill(), this.#raises[cell]!.skillIdx));
      slot._element.append(upgrade);
      this.append(slot);
      this.slots.push(slot);
      this.upgrades.push(upgrade);
    }
  }

  /** Skill by skill into the cells. One that is as before is left alone, and its cooldown sweeps on. */
  fill(skills: readonly (LearnedSkill | undefined)[], raiseOf: (skill: LearnedSkill) => Raise): void {
    for (const [cell, slot] of this.slots.entries()) {
      const skill = skills[cell];
      if ((skill ?? null) !== slot.icon() || skill?.skillIdx !== this.#shownIdx[cell]) {
        if (skill) slot.setSkill(skill);
        else slot.clear();
        this.#shownIdx[cell] = skill?.skillIdx;
      }
      const raise = skill ? raiseOf(skill) : null;
      this.#raises[cell] = raise;
      this.upgrades[cell].hidden = !raise;
      if (raise) this.upgrades[cell].title = `Level up (${raise.cost} SP)`;
    }
  }

  static Create = (): HTMLElement => createElement('div', 'skill-panel');
}

declare global {
  interface UI {
    SkillPanel: typeof SkillPanel;
    skillpanel: WidgetFactory<SkillPanel>;
  }
}
ui.SkillPanel = SkillPanel;
ui.skillpanel = ui.widgetConstructor('skill-panel', SkillPanel);
