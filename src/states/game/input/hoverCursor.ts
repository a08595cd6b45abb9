/** The mouse pointer tells what a click would do. */
import './hoverCursor.css';
import type { ZoneObject } from '#src/objects/ZoneObject';

type WorldCursor = `world-hover-${'use' | 'attack' | 'talk' | 'pvp'}`;

let shown: WorldCursor | null = null;

/** None over the player's own body: a click there is one on the ground behind it. */
export function cursorFor(object: ZoneObject | null | undefined): WorldCursor | null {
  if (!object || object === MC) return null;
  if (object.type === 'npc') return 'world-hover-talk';
  if (!GC.canAttackObj(object)) return 'world-hover-use';
  return object.type === 'char' ? 'world-hover-pvp' : 'world-hover-attack';
}

export function setWorldCursor(cursor: WorldCursor | null): void {
  if (cursor === shown) return;
  if (shown) document.body.classList.remove(shown);
  if (cursor) document.body.classList.add(cursor);
  shown = cursor;
}
