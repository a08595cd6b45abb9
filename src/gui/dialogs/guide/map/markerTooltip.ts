/*
 * Builds the tooltip of a map marker: its name in the marker's colour, then the level and the
 * quest hint where it has them.
 */
import type { QuestMarkerState } from '#src/pawns/npc/QuestMarker';
import { block } from '#src/platform/markup';
import type { Marker } from './MapSheet';

export const QUEST_HINTS: Record<QuestMarkerState, string> = {
  new: 'Has a quest for you',
  special: 'Has a special quest',
  daily: 'Has a daily quest',
  complete: 'Quest ready to hand in',
  inprogress: 'Quest in progress',
  unavailable: 'Quest not available yet',
};

export function markerTooltip({ name, colour, level, questState }: Marker): HTMLElement {
  const title = block('name', name);
  title.style.color = colour;
  return block(
    'map-tooltip',
    title,
    level ? block('tt-type', `Level ${level}`) : null,
    questState ? block('tt-quest', QUEST_HINTS[questState]) : null,
  );
}
