import { loadRecord } from '../../loaders/loadRecord';
import type { FailureCallback } from '../../loaders/types';
import type { GroundPoint } from '../../maps/types';
import type { BinaryReader } from '../../util/BinaryReader';

export interface ZonePoint extends GroundPoint {
  /** The zone's number. */
  map: number;
}

/** What only the server knows of a world. Whoever makes the world writes it down, as JSON. */
export interface QuestTargets {
  /** Where people stand, by their row of the NPC table. */
  npcSpots: Record<number, ZonePoint[]>;
}

/** Empty until the data key `quest_targets` has been loaded, and in a world without the file. */
export const QuestTargetData: QuestTargets = { npcSpots: {} };

export function loadQuestTargets(
  path: string,
  callback: (data: QuestTargets) => void,
  errorCallback?: FailureCallback,
): void {
  const parse = ({ buffer }: BinaryReader): Partial<QuestTargets> => JSON.parse(new TextDecoder().decode(buffer));
  loadRecord(
    path,
    parse,
    (tables) => callback(Object.assign(QuestTargetData, tables)),
    (reason) => (reason === 404 ? callback(QuestTargetData) : errorCallback?.(reason)),
  );
}

declare global {
  var QuestTargetData: QuestTargets;
}
globalThis.QuestTargetData = QuestTargetData;
