import './combatbar.css';
import { HOT_ICON_TYPE } from '#src/gamedata/skills/shortcuts/HOT_ICON_TYPE';
import type { HotIcons } from '#src/gamedata/skills/shortcuts/HotIcons';
import { ARC, acceptsIcon, clearShortcut, isSkillOnlySlot } from '#src/gamedata/skills/shortcuts/shortcuts';
import type { LearnedSkill } from '#src/gamedata/skills/types';
import { splitName } from '#src/gui/plates/rows/nameRow';
import { Dialog } from '#src/gui/widgets/Dialog';
import type { StickVector } from '#src/types/StickVector';
import { ShortcutSockets } from '../../skills/ShortcutSockets';
import { clusterButton } from './clusterButton';
import { ThumbPad } from './ThumbPad';

ui.loadTemplateFile('combatbar');

const ARC_IDS = Array.from({ length: ARC.SLOTS }, (_, i) => ARC.START_INDEX + i);
const TARGET_NAME_CHARS = 14;

/** From the bottom: clear of the lanes of each layout, or `low`, where the room is needed. */
const BOTTOM = { desktop: 30, portrait: 90, landscape: 76, low: 54 };
const RIGHT = { plain: 10, besideMap: 120 };
/** Up to these heights a phone held sideways has no room for it under the map, and none above the lane. */
const SHORT_SCREEN = { besideMap: 365, low: 340 };

/**
 * The fighting controls under the right thumb. The target is the game state's business, which hears `attack`,
 * `cycle-target` and `auto-attack` (with whether Auto is on now).
 */
export class CombatBarDialog extends Dialog<{ attack: []; 'cycle-target': []; 'auto-attack': [on: boolean] }> {
  static readonly isSkillOnlySlot = isSkillOnlySlot;
  static readonly acceptsIcon = acceptsIcon;

  readonly #hotIcons: HotIcons;
  readonly #target = clusterButton(this, 'target', () => this.emit('cycle-target'));
  readonly #auto = clusterButton(this, 'auto', () => {
    this.setAutoAttack(!this.autoAttack());
    this.emit('auto-attack', this.autoAttack());
  });
  readonly #sit = clusterButton(this, 'sit', () => isAlive() && netGame?.toggleSit());
  readonly #cameraPad = new ThumbPad(this.find('.cb-look'), (isDeflected) =>
    this._element.classList.toggle('looking', isDeflected),
  );
  #isSitting = false;

  constructor(hotIcons: HotIcons) {
    super('combatbar');
    this.#hotIcons = hotIcons;
    clusterButton(this, 'attack', () => this.emit('attack'));
    clusterButton(this, 'pickup', () => isAlive() && MC!.skills._pickupNearestItem());
    this.listen(hotIcons, 'changed', () => this._evictNonSkills());
    this._evictNonSkills();
    for (const [position, slot] of new ShortcutSockets(this, hotIcons, ARC_IDS).slots.entries()) {
      slot.activateOnClick();
      slot._element.classList.add('cb-slot', `cb-slot-${position}`);
      slot._element.style.setProperty('--position', String(position));
      this.find('.cb-skills').append(slot._element);
    }
    this.onViewportChange(() => this.reposition());
    this.atEnd(() => this.#cameraPad.release());
    this.reposition();
  }

  /** What Auto may cast, in the arc's order. */
  skills(): LearnedSkill[] {
    return ARC_IDS.flatMap((id) => {
      const icon = this.#hotIcons.icons[id];
      return (icon?.type === HOT_ICON_TYPE.SKILL && MC?.skills.findBySlot(icon.slot)) || [];
    });
  }

  setTarget(target: { name?: string } | null): void {
    const name = target?.name ?? '';
    // There is no room for a villager's trade as well.
    const { proper } = splitName(name);
    const caption = proper.length > TARGET_NAME_CHARS ? `${proper.slice(0, TARGET_NAME_CHARS - 1)}…` : proper;
    this._element.classList.toggle('has-target', target !== null);
    this.#target.text(caption || 'Target');
    this.#target._element.title = name || 'Next target';
  }

  autoAttack(): boolean {
    return this.#auto.active();
  }

  setAutoAttack(on: boolean): void {
    this._element.classList.toggle('auto-on', on);
    this.#auto.active(on);
  }

  /** Told in every frame. The button follows the stance, not the press. */
  setSitting(isSitting: boolean): void {
    if (isSitting === this.#isSitting) return;
    this.#isSitting = isSitting;
    this._element.classList.toggle('sitting', isSitting);
    this.#sit.active(isSitting);
  }

  setCameraPad(on: boolean): void {
    this._element.classList.toggle('look-pad', on);
    if (!on) this.#cameraPad.release();
  }

  cameraVector(): StickVector | null {
    return this.#cameraPad.vector;
  }

  reposition(): void {
    const { style, classList } = this._element;
    classList.toggle('compact', ui._element.classList.contains('layout-compact'));
    if (!ui.isMobileLayout()) {
      Object.assign(style, { right: '', bottom: ui.safeBottom(BOTTOM.desktop) });
      return;
    }
    const isUpTo = (height: number) => ui.isShortLayout() && ui.viewportHeight() <= height;
    const isLow = ui.controlScheme() === 'joystick' || isUpTo(SHORT_SCREEN.low);
    style.bottom = ui.hudBottom(BOTTOM[isLow ? 'low' : ui.layoutMode()]);
    style.right = ui.safeRight(isUpTo(SHORT_SCREEN.besideMap) ? RIGHT.besideMap : RIGHT.plain);
  }

  /** What an older loadout left on the arc goes, here and on the server. */
  _evictNonSkills(): void {
    for (const id of ARC_IDS) {
      const icon = this.#hotIcons.icons[id];
      if (icon && !acceptsIcon(id, icon.type)) clearShortcut(this.#hotIcons, id);
    }
  }
}

function isAlive(): boolean {
  return MC?.isDead === false;
}

declare global {
  interface UI {
    CombatBarDialog: typeof CombatBarDialog;
    combatBarDialog: (hotIcons: HotIcons) => CombatBarDialog;
  }
}
ui.CombatBarDialog = CombatBarDialog;
ui.combatBarDialog = (hotIcons) => new CombatBarDialog(hotIcons);
