import { DataTable } from '../loaders/tables/DataTable';
import { StringTable } from '../loaders/tables/StringTable';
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
    const tableDone = join.one();
    const stringsDone = join.one();
    const texts = textsOf(SKILL_TABLE_PATH);
    join.wait(() => callback(skills));

    NeededLoads.load<DataTable>(
      skills,
      SKILL_TABLE_PATH,
      (done, failed) => DataTable.load(SKILL_TABLE_PATH, done, failed),
      (table) => {
        skills.data = table;
        tableDone();
      },
    );
    NeededLoads.load<StringTable>(
      skills,
      texts,
      (done, failed) => StringTable.load(texts, done, failed),
      (table) => {
        skills.strings = table;
        stringsDone();
      },
    );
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
