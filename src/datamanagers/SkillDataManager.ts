import { DataTable } from '../loaders/tables/DataTable';
import { StringTable } from '../loaders/tables/StringTable';
import type { FailingReader } from '../loaders/types';
import { MultiWait } from '../util/MultiWait';
import { SKILL_TABLE_PATH, textsOf } from './dataPaths';

/** Every skill at every level, a row each, with its name and description. */
export class SkillDataManager {
  data: DataTable | null = null;
  strings: StringTable | null = null;

  /** Nobody can play without skills, so both files are asked for until they come, in the end by the player. */
  static load(_path: string, callback: (skills: SkillDataManager) => void): void {
    const skills = new SkillDataManager();
    const join = new MultiWait();
    const fetch = <T>(reader: FailingReader<T>, path: string, store: (table: T) => void) => {
      const release = join.one();
      const arrived = (table: T) => {
        store(table);
        release();
      };
      NeededLoads.load(skills, path, (done, failed) => reader.load(path, done, failed), arrived);
    };
    fetch(DataTable, SKILL_TABLE_PATH, (table) => (skills.data = table));
    fetch(StringTable, textsOf(SKILL_TABLE_PATH), (table) => (skills.strings = table));
    join.wait(() => callback(skills));
  }

  /** The cells of a skill's row; null for a skill that the table lacks. */
  getData(skillIdx: number): readonly string[] | null {
    const { data } = this;
    return data && skillIdx >= 0 && skillIdx < data.rowCount ? data.row(skillIdx) : null;
  }

  getName(skillIdx: number): string {
    return this.#entry(skillIdx)?.text ?? '';
  }

  getDescription(skillIdx: number): string {
    return this.#entry(skillIdx)?.comment ?? '';
  }

  #entry(skillIdx: number) {
    return this.strings?.getByKey(this.getData(skillIdx)?.at(-1) ?? '');
  }
}

declare global {
  var SkillDataManager: typeof import('./SkillDataManager').SkillDataManager;
}
globalThis.SkillDataManager = SkillDataManager;
