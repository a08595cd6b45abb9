import { IndexedCache } from '#src/datamanagers/IndexedCache';
import { TREE_ART_PATH } from '#src/gamedata/skills/skillTrees';
import { attachTooltip } from '#src/gui/pointer/attachTooltip';
import { createElement } from '#src/platform/dom';
import { SkillPanel } from './SkillPanel';

/** How long a finger rests on a skill that isn't learned, before that tells of itself. */
const PREVIEW_PRESS_MS = 550;

/** A page of job skills. Its art shows the whole tree in grey, and what is learned lies over that in colour. */
export class SkillTree extends SkillPanel {
  /** Each picture as an address, null for one that hasn't come yet; asked for once in a run. */
  static readonly _art = new IndexedCache<string | null>((name, done) =>
    DDS.loadCanvas(`${TREE_ART_PATH}${name}.DDS`, (art) => done(art ? art.toDataURL() : null, !art)),
  );

  _artName: string | undefined;
  readonly #art = createElement('div', 'tree-art');
  /** The first level of what isn't learned yet, by its cell. */
  readonly #previews = new Map<number, number>();

  constructor(element: HTMLElement) {
    super(element);
    element.prepend(this.#art);
    for (const [cell, { _element }] of this.slots.entries()) {
      attachTooltip(_element, () => this.#describe(cell), { holdMs: PREVIEW_PRESS_MS });
    }
  }

  static loadArt(name: string, callback: (url: string | null) => void): void {
    SkillTree._art.get(name, callback);
  }

  setArt(name: string | undefined): void {
    if (name === this._artName) return;
    this._artName = name;
    this.#art.style.backgroundImage = '';
    if (!name) return;
    SkillTree.loadArt(name, (url) => {
      // The job may have changed on the way.
      if (url && name === this._artName) this.#art.style.backgroundImage = `url("${url}")`;
    });
  }

  /** After `fill`. Cells that hold neither a skill nor the offer of one don't show. */
  placeUnlearnedPreviews(offered: ReadonlyMap<number, number>, isLearnable: (skillIdx: number) => boolean): void {
    this.#previews.clear();
    for (const [cell, slot] of this.slots.entries()) {
      const skillIdx = slot.icon() ? undefined : offered.get(cell);
      if (skillIdx !== undefined) this.#previews.set(cell, skillIdx);
      slot._element.classList.toggle('unlearned', skillIdx !== undefined);
      slot._element.classList.toggle('skill-learnable', skillIdx !== undefined && isLearnable(skillIdx));
      slot._element.classList.toggle('vacant', !slot.icon() && skillIdx === undefined);
    }
  }

  #describe(cell: number): HTMLElement | null {
    const skillIdx = this.#previews.get(cell);
    return skillIdx === undefined ? null : tooltipManager.getSkillTooltip({ skillIdx });
  }

  static override Create = (): HTMLElement => createElement('div', 'skill-tree');
}

declare global {
  interface UI {
    SkillTree: typeof SkillTree;
    skilltree: WidgetFactory<SkillTree>;
  }
}
ui.SkillTree = SkillTree;
ui.skilltree = ui.widgetConstructor('skill-tree', SkillTree);
