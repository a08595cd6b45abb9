import './IconSlot.css';
import { HOT_ICON_TYPE } from '#src/gamedata/skills/shortcuts/HOT_ICON_TYPE';
import type { LearnedSkill } from '#src/gamedata/skills/types';
import type { Item } from '#src/net/packets/values/packedItem';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { createElement } from '#src/platform/dom';
import { attachTooltip, dropTooltip } from '../../pointer/attachTooltip';
import type { Drag } from '../../pointer/Drag';
import { Widget } from '../Widget';
import { CooldownSweep } from './CooldownSweep';
import { attachGestures } from './iconGestures';

interface SlotItem {
  itemType: number;
  itemNo: number;
}

/** The slot's type says which of these its content really is. */
type AnyContent = SlotItem & LearnedSkill;

/** What the icon and tooltip services call each kind, in the order of `HOT_ICON_TYPE`. */
const KINDS = [null, 'Item', 'Command', 'Skill', 'Emote', 'Dialog', 'ClanSkill'] as const;

/**
 * The square cell that shows an item, a skill or an emote. It owns every gesture on its icon and moves nothing by
 * itself: the window decides what `activate`, `context` (both with the slot) and `swap` (with the target's name) mean.
 */
export class IconSlot extends Widget<{ activate: [IconSlot]; context: [IconSlot]; swap: [target: string] }> {
  /** The level of an icon while it is dragged. */
  static readonly MOVE_Z = 9999;
  /** Items, as "itemType:itemNo", that wear the emerald and the blood-red frame. */
  static readonly FANCY_FRAME_ITEMS = new Set(['7:490', '7:491', '7:492']);
  static readonly CURSED_FRAME_ITEMS = new Set(['7:493']);
  static _duelWatched = false;

  _iconElement: HTMLElement | null = null;
  /** False when activating only reports and uses nothing. */
  _usable = true;
  _activateOnClick = false;
  _clickHandler: ((event?: MouseEvent) => void) | null = null;
  _tooltipsDisabled = false;
  _lastTapTime = Number.NEGATIVE_INFINITY;
  /** The press under way on the icon. */
  _gesture: Drag | null = null;
  #type = HOT_ICON_TYPE.EMPTY as number;
  #content: object | null = null;
  /** What `showItem` last drew; null once something else was put in. */
  #look: string | null = '';
  /** What only the tooltip tells of that item. */
  #finePrint = '';
  #sweep: CooldownSweep | null = null;

  constructor(element: HTMLElement) {
    super(element);
    attachTooltip(element, () => this.#describe());
  }

  type(): number;
  type(type: number): void;
  type(type?: number): number | undefined {
    if (type === undefined) return this.#type;
    this.setIcon(type, this.#content);
  }

  icon(): object | null;
  icon(content: object | null): void;
  icon(content?: object | null): object | null | undefined {
    if (content === undefined) return this.#content;
    this.setIcon(this.#type, content);
  }

  /** Builds the icon anew even for the same content, which restarts its cooldown sweep. */
  setIcon(type: number, content: object | null): void {
    this.#type = type;
    this.#content = content;
    this.#look = null;
    this.#rebuild();
  }

  setItem(item: SlotItem): void {
    this.setIcon(HOT_ICON_TYPE.ITEM, item);
  }

  /** As `setItem` or `clear`, but an icon that would look the same is left alone, with all that is under way on it. */
  showItem(item: Item | null | undefined): void {
    const look = item ? `${itemKey(item)} ${item.quantity} ${item.refine} ${item.gem} ${item.socketed}` : '';
    const finePrint = item ? `${item.appraised} ${item.statsOpt} ${item.durability} ${item.lifespan}` : '';
    if (finePrint !== this.#finePrint) dropTooltip(this._element);
    this.#finePrint = finePrint;
    if (look === this.#look) {
      this.#content = item ?? null;
      return;
    }
    // The second tap would be the first on this item.
    this._lastTapTime = Number.NEGATIVE_INFINITY;
    if (item) this.setItem(item);
    else this.clear();
    this.#look = look;
  }

  setCommand(command: object): void {
    this.setIcon(HOT_ICON_TYPE.COMMAND, command);
  }

  setSkill(skill: Pick<LearnedSkill, 'slot'>): void {
    this.setIcon(HOT_ICON_TYPE.SKILL, skill);
  }

  setEmote(emote: object): void {
    this.setIcon(HOT_ICON_TYPE.EMOTE, emote);
  }

  setDialog(dialog: object): void {
    this.setIcon(HOT_ICON_TYPE.DIALOG, dialog);
  }

  setClanSkill(skill: object): void {
    this.setIcon(HOT_ICON_TYPE.CLAN_SKILL, skill);
  }

  clear(): void {
    this.setIcon(HOT_ICON_TYPE.EMPTY, null);
  }

  disableTooltip(): void {
    this._tooltipsDisabled = true;
    dropTooltip(this._element);
  }

  dragEnabled(): boolean;
  dragEnabled(flag: boolean): void;
  dragEnabled(flag?: boolean): boolean | undefined {
    if (flag === undefined) return !this._element.classList.contains('nodrag');
    this._element.classList.toggle('nodrag', !flag);
  }

  /** For a picture of a thing: it is neither dragged nor used. */
  lookOnly(): this {
    this._usable = false;
    this.dragEnabled(false);
    return this;
  }

  /** The markers of what a slot takes; the window that hears `swap` decides by them. */
  acceptsAll(flag?: boolean): boolean {
    return this.#marker('accepts-all', flag);
  }

  acceptsSkill(flag?: boolean): boolean {
    return this.#marker('accepts-skill', flag);
  }

  acceptsItem(flag?: boolean): boolean {
    return this.#marker('accepts-item', flag);
  }

  activateOnClick(flag = true): void {
    this._activateOnClick = flag;
  }

  /** One press or tap runs the handler; the details then show on a long press. */
  onClick(handler: (event?: MouseEvent) => void): void {
    if (!this._clickHandler) this._element.addEventListener('click', (event) => this._clickHandler?.(event));
    this._clickHandler = handler;
  }

  activate(): void {
    this.emit('activate', this);
    if (this._usable) this.use();
  }

  use(): void {
    if (this.#type === HOT_ICON_TYPE.ITEM) {
      MC?.inventory?.useItem(this.#content as PlacedItem);
    } else if (this.#type === HOT_ICON_TYPE.SKILL || this.#type === HOT_ICON_TYPE.EMOTE) {
      MC?.skills.useSkill(this.#content as LearnedSkill);
    } else if (this.#type !== HOT_ICON_TYPE.EMPTY) {
      console.warn('Unimplemented hot icon type in IconSlot.use', this.#type);
    }
  }

  override dispose(): void {
    this._gesture?.cancel();
    this.#sweep?.stop();
  }

  #marker(name: string, flag?: boolean): boolean {
    if (flag !== undefined) this._element.classList.toggle(name, flag);
    return this._element.classList.contains(name);
  }

  #describe(): HTMLElement | null {
    const kind = KINDS[this.#type];
    if (!kind || !this.#content || !this._iconElement || this._tooltipsDisabled) return null;
    return tooltipManager[`get${kind}Tooltip`](this.#content as AnyContent);
  }

  #rebuild(): void {
    // What the player held is no longer there: no drop, tap or long press follows.
    this._gesture?.cancel();
    this.#sweep?.stop();
    this.#sweep = null;
    this._iconElement?.remove();

    const kind = KINDS[this.#type];
    const content = this.#content;
    this._iconElement = kind && content ? iconManager[`get${kind}Icon`](content as AnyContent) : null;

    const key = this.#type === HOT_ICON_TYPE.ITEM && content ? itemKey(content as SlotItem) : '';
    this._element.classList.toggle('fancy-frame', IconSlot.FANCY_FRAME_ITEMS.has(key));
    this._element.classList.toggle('cursed-frame', IconSlot.CURSED_FRAME_ITEMS.has(key));

    const icon = this._iconElement;
    if (!icon) return;
    if (this.#type === HOT_ICON_TYPE.SKILL) {
      if (MC?.skills.isDuelOnly(content as LearnedSkill)) {
        icon.classList.add('duel-only');
        watchDuels();
      }
      this.#sweep = CooldownSweep.ofSkill(icon, (content as LearnedSkill).slot);
    } else if (this.#type === HOT_ICON_TYPE.ITEM && MC?.inventory?.isConsumable(content as SlotItem)) {
      this.#sweep = CooldownSweep.ofConsumables(icon);
    }
    attachGestures(this, icon);
    this._element.append(icon);
  }

  static Create = (): HTMLElement => createElement('div', 'slot');
}

function itemKey({ itemType, itemNo }: SlotItem): string {
  return `${itemType}:${itemNo}`;
}

/** One listener for the page: the style greys duel-only skills while the body lacks the class. */
function watchDuels(): void {
  if (IconSlot._duelWatched) return;
  IconSlot._duelWatched = true;
  const apply = () => document.body.classList.toggle('duel-fighting', Duel.isFighting());
  Duel.on('changed', apply);
  apply();
}

declare global {
  interface UI {
    IconSlot: typeof IconSlot;
    iconslot: WidgetFactory<IconSlot>;
  }
}
ui.IconSlot = IconSlot;
ui.iconslot = ui.widgetConstructor('slot', IconSlot);
