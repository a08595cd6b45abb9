/** The rules of shortcuts, for every window that shows or assigns them. */
import { HOT_ICON_TYPE } from './HOT_ICON_TYPE';
import type { HotIcons } from './HotIcons';

/** The ids on the combat cluster's arc. */
export const ARC = { START_INDEX: 15, SLOTS: 6 } as const;

const NOTHING = { type: HOT_ICON_TYPE.EMPTY, slot: 0 } as const;

export function isSkillOnlySlot(id: number): boolean {
  return id >= ARC.START_INDEX && id < ARC.START_INDEX + ARC.SLOTS;
}

export function acceptsIcon(id: number, type: number): boolean {
  return !isSkillOnlySlot(id) || type === HOT_ICON_TYPE.SKILL || type === HOT_ICON_TYPE.EMPTY;
}

/** The id of the socket that an icon was dropped on, if it was one. */
export function shortcutIdOf(target: string): number | undefined {
  const digits = target.match(/^quick-slot-(\d+)$/)?.[1];
  return digits === undefined ? undefined : Number(digits);
}

/** It shows at once; the server only keeps it for the next login. The arc refuses what is no skill, and says so. */
export function setShortcut(hotIcons: HotIcons, id: number, type: number, slot: number): void {
  if (!acceptsIcon(id, type)) {
    refuse();
    return;
  }
  hotIcons.setIcon(id, type, slot);
  netGame?.setHotIcon(id, type, slot);
}

export function clearShortcut(hotIcons: HotIcons, id: number): void {
  setShortcut(hotIcons, id, NOTHING.type, NOTHING.slot);
}

/** Dropped on the world, a shortcut is forgotten; dropped on another, the two change places. */
export function swapShortcut(hotIcons: HotIcons, id: number, target: string): void {
  // Copies, for the model changes its entries in place.
  const dragged = { ...(hotIcons.icons[id] ?? NOTHING) };
  if (dragged.type === HOT_ICON_TYPE.EMPTY) return;
  if (target === 'drop') clearShortcut(hotIcons, id);
  const otherId = shortcutIdOf(target);
  if (otherId === undefined || otherId === id) return;
  const other = { ...(hotIcons.icons[otherId] ?? NOTHING) };
  if (acceptsIcon(otherId, dragged.type) && acceptsIcon(id, other.type)) {
    setShortcut(hotIcons, otherId, dragged.type, dragged.slot);
    setShortcut(hotIcons, id, other.type, other.slot);
  } else {
    refuse();
  }
}

function refuse(): void {
  GCM.system('The combat slots hold skills only.');
}
