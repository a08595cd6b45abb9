/*
 * Shows a character's skills as tabbed pages of cells, and turns what the player does there into a
 * shortcut or a request to the server. A change of the skills, or of the points, level or job,
 * leads to `_update`, which sorts the skills by category, fills each page and then gives the job
 * pages their art and previews. The pages only emit `swap` and `levelup`, and this window acts on
 * them. A level-up paints nothing itself: the page follows when the models report a change.
 */
import './skills.css';
import './SkillTree';
import type { SkillTable } from '#src/gamedata/skills/learning';
import { HOT_ICON_TYPE } from '#src/gamedata/skills/shortcuts/HOT_ICON_TYPE';
import { setShortcut, shortcutIdOf } from '#src/gamedata/skills/shortcuts/shortcuts';
import { affordableLevel, canLearn, offeredSkills, TREE_CELLS, treesOf } from '#src/gamedata/skills/skillTrees';
import type { LearnedSkill } from '#src/gamedata/skills/types';
import { centreAboveBars } from '#src/gui/hud/layout/centreAboveBars';
import { openLeftOfBag } from '#src/gui/hud/layout/sideBySide';
import { Dialog } from '#src/gui/widgets/Dialog';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { arrangeSkills, CATEGORIES, type Category, SLOT } from './arrangeSkills';
import type { SkillPanel } from './SkillPanel';

ui.loadTemplateFile('skills');

/** The skill book: what is learned, what could be, and the "+" that raises a skill. From here skills go to the bars. */
export class SkillsDialog extends Dialog {
  static readonly SLOT = SLOT;

  readonly #character: MyCharacter;
  readonly #jobTabs = ui.tabpanel(this, '.tabpanel.job')!;
  readonly #trees = this.findAll('.skill-tree').map((element) => ui.skilltree(element));
  readonly #pages: [Category, SkillPanel[]][];
  readonly #points = ui.label(this, '.skill-points')!;
  /** What of the character the last repaint went by: it tells of a change with every blow. */
  #shownFigures = '';

  constructor(character: MyCharacter) {
    super('skills');
    this.#character = character;
    for (const element of this.findAll('.tabpanel:not(.job)')) ui.tabpanel(element);
    // The job pages must be the very widgets in `#trees`, since `_configureJobTabs` reads the
    // icons that `fill` puts there.
    this.#pages = CATEGORIES.map((category) => [
      category,
      category === 'job' ? this.#trees : this.findAll(`.${category} .skill-panel`).map((each) => ui.skillpanel(each)),
    ]);
    for (const page of this.#pages.flatMap(([, pages]) => pages)) {
      page.on('swap', (skill, target) => this._onSwap(skill, target));
      page.on('levelup', ({ slot }, nextIdx) => netGame?.levelUpSkill(slot, nextIdx));
    }

    const update = this.whenSeen(() => this._update());
    this.listen(character.skills, 'changed', update);
    this.listen(character, 'changed', () => this.#figures() !== this.#shownFigures && update());
    // The HUD hides it at once: icons and art wait until the player opens it.
    this.hide();
    update();
    this.center();
  }

  override centerX(): void {
    super.centerX();
    openLeftOfBag(this);
  }

  override centerY(): void {
    centreAboveBars(this);
  }

  _update(): void {
    const character = this.#character;
    const table = GDM.getNow('skill_data');
    this.#shownFigures = this.#figures();
    this.#points.text(`Skill Points: ${character.skillPoints ?? 0}`);
    const arranged = arrangeSkills(character.skills.skills, table);
    const raiseOf = ({ skillIdx }: LearnedSkill) => affordableLevel(character, table, skillIdx);
    for (const [category, pages] of this.#pages) {
      // Page 1 starts at index `TREE_CELLS`. The slice runs on past its page, but `fill` reads no
      // further than its own cells. A gap reads as undefined and clears its cell.
      for (const [i, page] of pages.entries()) page.fill(arranged[category].slice(i * TREE_CELLS), raiseOf);
    }
    // Last, because previews go only into cells that `fill` left without an icon.
    this._configureJobTabs(table);
  }

  _configureJobTabs(table: SkillTable): void {
    const character = this.#character;
    const trees = treesOf(character.job ?? 0);
    this.find('.no-job').hidden = trees.length > 0;
    // A tab beyond the job's trees is hidden, and its page gives up its art and previews.
    for (const [i, page] of this.#trees.entries()) {
      const tree = trees.at(i);
      this.#jobTabs.button(i).text(tree?.label ?? 'Job');
      this.#jobTabs.visible(i, tree !== undefined);
      page.setArt(tree?.art);
      const offered = tree ? offeredSkills(table, tree) : new Map();
      page.placeUnlearnedPreviews(offered, (skillIdx) => canLearn(character, table, table.getData(skillIdx)!));
    }
  }

  _onSwap({ slot }: LearnedSkill, target: string): void {
    const id = shortcutIdOf(target);
    // 0 is a valid shortcut id, so only undefined means a drop elsewhere. The bars look a skill up
    // by its slot, so the shortcut outlasts a change of level.
    if (id !== undefined) setShortcut(this.#character.hotIcons, id, HOT_ICON_TYPE.SKILL, slot);
  }

  /**
   * What `_update` reads from the character itself belongs in here, or its change alone repaints
   * nothing. 3 points at level 20 with job 1 give `3 20 1`.
   */
  #figures(): string {
    const { skillPoints, level, job } = this.#character;
    return `${skillPoints} ${level} ${job}`;
  }
}

declare global {
  interface UI {
    SkillsDialog: typeof SkillsDialog;
    skillsDialog: (character: MyCharacter) => SkillsDialog;
  }
}
ui.SkillsDialog = SkillsDialog;
ui.skillsDialog = (character) => new SkillsDialog(character);
