import './tooltips.css';
import type { ItemDataManager } from '../../datamanagers/ItemDataManager';
import type { SkillTable } from '../../gamedata/skills/learning';
import { block, type Markup } from '../../platform/markup';
import { describeItem } from './describeItem';
import { describeSkill } from './describeSkill';
import type { DescribedItem } from './itemRuntime';
import { description } from './markup';

/** Screen pixels between pointer and panel: on its right, where the arrow lies, and on its left. */
const TOOLTIP_CURSOR_CLEAR = 22;
const TOOLTIP_CURSOR_GAP_LEFT = 12;

interface DescribedSkill {
  skillIdx: number;
}

interface DescribedStatus {
  name: string;
  isDebuff: boolean;
  /** On the wall clock; none for a status without an end. */
  endTime?: number | null;
}

/**
 * Describes things, and shows one description at a time beside the pointer. A description holds for the moment in which
 * it is made; a thing that the tables lack has none. To give an element a tooltip, use `attachTooltip`.
 */
export class _TooltipManager {
  itemData: ItemDataManager | null = null;
  skillData: SkillTable | null = null;
  _tooltipElement: HTMLElement | null = null;
  /** While a button is held on the world: the pointer turns the camera, and points at nothing. */
  _disableTooltips = false;

  constructor() {
    document.addEventListener('mousedown', (event) => this._onGlobalMouseDown(event), true);
    document.addEventListener('mouseup', () => this._onGlobalMouseUp(), true);
  }

  /** The point is in screen pixels. */
  showTooltip(content: HTMLElement | null | undefined, x: number, y: number): void {
    if (!content || this._disableTooltips) return;
    this._tooltipElement ??= block('tooltip');
    const panel = this._tooltipElement;
    if (!panel.isConnected) ui._element.append(panel);
    if (panel.firstChild !== content) panel.replaceChildren(content);
    panel.hidden = false;
    this.moveTooltip(x, y);
  }

  moveTooltip(x: number, y: number): void {
    const panel = this._tooltipElement;
    if (!panel) return;
    const scale = ui.scale();
    const screen = ui.screenViewportSize();
    const room = screen.height - 1;
    // Nobody can scroll a tooltip: one that is taller than the screen is painted smaller.
    const fit = Math.min(1, room / (panel.offsetHeight * scale));
    const width = panel.offsetWidth * scale * fit;
    const height = panel.offsetHeight * scale * fit;
    const fitsRight = x + TOOLTIP_CURSOR_CLEAR + width <= screen.width;
    const beside = fitsRight ? x + TOOLTIP_CURSOR_CLEAR : x - TOOLTIP_CURSOR_GAP_LEFT - width;
    const left = Math.max(0, Math.min(beside, screen.width - width));
    const top = Math.max(0, Math.min(y - ui._top, room - height)) + 1;
    panel.style.transform = `translate(${left / scale}px, ${top / scale}px) scale(${fit})`;
  }

  hideTooltip(): void {
    if (this._tooltipElement) this._tooltipElement.hidden = true;
  }

  getItemTooltip(item: DescribedItem): HTMLElement | null {
    this.itemData ??= GDM.getIfLoaded('item_data');
    const items = this.itemData;
    const row = items?._hasType(item.itemType) ? items.getData(item.itemType, item.itemNo) : null;
    return items && row && block('', this.addItemDescription(item, describeItem(items, item, row)));
  }

  getSkillTooltip(skill: DescribedSkill): HTMLElement | null {
    const skills = this._skills();
    const row = skills?.getData(skill.skillIdx);
    return skills && row
      ? block('', this.addSkillDescription(skill, describeSkill(skills, skill.skillIdx, row)))
      : null;
  }

  getEmoteTooltip(emote: DescribedSkill | null | undefined): HTMLElement | null {
    return emote ? this.getSkillTooltip(emote) : null;
  }

  /** Of a status or a medal. */
  getStatusTooltip({ name, isDebuff, endTime }: DescribedStatus): HTMLElement {
    const left = endTime ? ` — ${Math.max(0, Math.round((endTime - Date.now()) / 1000))}s remaining` : '';
    return block('', block('status name', name), block('status description', isDebuff ? 'Debuff' : 'Buff', left));
  }

  /** Shortcuts of these three kinds have no icon to point at. */
  getCommandTooltip(_command: object): null {
    return null;
  }

  getDialogTooltip(_dialog: object): null {
    return null;
  }

  getClanSkillTooltip(_skill: object): null {
    return null;
  }

  addItemDescription({ itemType, itemNo }: DescribedItem, markup: Markup): Markup {
    return [markup, description(this.itemData?.getDescription(itemType, itemNo))];
  }

  addSkillDescription({ skillIdx }: DescribedSkill, markup: Markup): Markup {
    return [markup, description(this._skills()?.getDescription(skillIdx))];
  }

  _skills(): SkillTable | null {
    this.skillData ??= GDM.getIfLoaded('skill_data');
    return this.skillData;
  }

  _onGlobalMouseDown({ target }: MouseEvent): void {
    this._disableTooltips = target instanceof HTMLCanvasElement && !target.closest('.ui');
    if (this._disableTooltips) this.hideTooltip();
  }

  _onGlobalMouseUp(): void {
    this._disableTooltips = false;
  }
}

declare global {
  var tooltipManager: _TooltipManager;
}
globalThis.tooltipManager = new _TooltipManager();
