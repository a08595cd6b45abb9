import { QuestLogicData } from '../../loaders/quests/QuestLogicData';
import { DataTable } from '../../loaders/tables/DataTable';
import { insist } from '../../loaders/transfer/insist';
import { MultiWait } from '../../util/MultiWait';
import { normalizePath } from '../../util/normalizePath';
import { once } from '../../util/once';
import type { TriggerIndex } from './TriggerIndex';

/** The list names them, but only the server has them. */
const knownServerOnlyQsds = new Set([
  '3DDATA/QUESTDATA/SERVER/SOLDIER.QSD',
  '3DDATA/QUESTDATA/SERVER/MUSE.QSD',
  '3DDATA/QUESTDATA/SERVER/COMBAT.QSD',
  '3DDATA/QUESTDATA/SERVER/HAWKER.QSD',
  '3DDATA/QUESTDATA/SERVER/DEALER.QSD',
  '3DDATA/QUESTDATA/NPC/QN-350.QSD',
  '3DDATA/QUESTDATA/NPC/QN-070.QSD',
  '3DDATA/QUESTDATA/NPC/QN-380.QSD',
  '3DDATA/QUESTDATA/NPC/QN-2247.QSD',
  '3DDATA/QUESTDATA/NPC/QN-2254.QSD',
]);

/**
 * Registers the triggers of all scripts that a list names, and calls back once: what can't be had is left out. Without
 * them no place would ever move a quest on, so they are asked for again behind the scenes.
 */
export function loadTriggers(index: TriggerIndex, listPath: string, done?: () => void): void {
  let waiter = done;
  const arrived = (list: DataTable) => loadScripts(index, list).wait(waiter);
  const missed = (reason: number | Error) => {
    console.warn(`The list of quest scripts \`${listPath}\` could not be read (${reason})`);
    waiter = undefined;
    done?.();
  };
  insist({ arrived, missed }, (loaded, failed) => DataTable.load(listPath, loaded, failed));
}

function loadScripts(index: TriggerIndex, list: DataTable): MultiWait {
  const files = new MultiWait();
  for (let row = 0; row < list.rowCount; row++) {
    const [path, isLeftOut] = list.row(row);
    if (!path || isLeftOut || knownServerOnlyQsds.has(normalizePath(path).toUpperCase())) continue;
    const done = once(files.one());
    const arrived = ({ scripts }: QuestLogicData) => {
      for (const { triggers } of scripts) for (const trigger of triggers) index._registerTrigger(trigger);
      done();
    };
    const missed = () => {
      console.warn(`Skipping missing quest script \`${path}\``);
      done();
    };
    insist({ arrived, missed }, (loaded, failed) => QuestLogicData.load(path, loaded, failed));
  }
  return files;
}
